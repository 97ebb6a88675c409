// What the game says to its server: who plays, the one link, and requests by number.
#pragma once

#include <memory>
#include <sstream>
#include <string>

#include "net/Cipher.h"
#include "net/MyWebSocket.h"

// The session: set by the logins, sent with every request.
extern std::string g_AESKey;      // made at each launch; never written anywhere
extern std::string& g_clientAES;  // deciphers what the gate answers
extern std::string g_userID;      // "0": no account
extern int g_serverID;
extern std::string g_token;
extern std::string g_RMID;
extern std::string g_randKey;
extern std::string g_gameName;
extern int g_age;
extern bool g_login_success;
extern bool g_aeskeyGot;
extern int g_hearBeatCount;
extern int g_hearBeatCount_Login;   // the login's keep-alive; a message with id 0 zeroes it
extern int g_messageReceivedCount;  // frames on the present link; 0: the next one is the server's public key

extern std::shared_ptr<MyWebSocket> _gwsClient;  // the game's link, null while there is none

// Sends a request with its arguments, in order. Without a link nothing happens.
//     request(980, potId, 2, 1);
template <class... Arguments>
void request(int id, const Arguments&... arguments);

// The frame of a request whose body is built by hand; the caller sends it on `_gwsClient`.
std::string messageSent(int id, const std::string& body);
// The same for the account login, which waits for its replies in its own way.
std::string ZuvoLogin_messageSent(int id, const std::string& body);

// There is a link, and its key has gone out. Without that, these two send nothing.
bool canSendRequest();
void sendRequest(int id, const std::string& body);
void sendLoginRequest(int id, const std::string& body);  // without the waiting layer

template <class... Arguments>
std::string requestBody(const Arguments&... arguments) {
    std::ostringstream body;
    body << g_userID << ':' << g_serverID;
    ((body << ':' << arguments), ...);
    return body.str();
}

template <class... Arguments>
void request(int id, const Arguments&... arguments) {
    sendRequest(id, requestBody(arguments...));
}
