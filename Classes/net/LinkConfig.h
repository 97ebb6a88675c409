// Where the game finds its servers, and the values that it shares with them. The host program or a test sets
// them before the first connect.
#pragma once

#include <string>

struct LinkConfig {
    std::string gateHost = "127.0.0.1";
    int gatePort = 660;
    int gamePort = 3308;
    int filesPort = 80;                                       // of the host that the gate names for downloads
    std::string developmentFiles = "http://127.0.0.1:5684/";  // where the debug panel fetches resources
    std::string gateKey = "devGateKey012345";                 // 16 letters and digits: enciphers the gate's answers
    std::string startVector = "devstartvectorab";             // 16 lowercase letters: where every cipher chain begins
};

LinkConfig& linkConfig();
std::string gateUrl(const std::string& path);  // the path without its leading "/"
