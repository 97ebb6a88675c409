// What the hub asks the server whenever the player arrives; what is known from an earlier arrival isn't asked again.
#pragma once

#include <string>
#include <vector>

struct serverMsgSentCls {
    int messageId = 0;
    std::string arguments;  // each behind a ":"

    void send() const;
};

// Those that the loading screen waits for, in order. Where the town is among them, `g_map_currentID` becomes the map
// on which the player last stood.
std::vector<serverMsgSentCls> startupRequests();

// Those whose replies may come when they like.
std::vector<serverMsgSentCls> unawaitedStartupRequests();

std::string currentMapKey();  // of the stored setting
