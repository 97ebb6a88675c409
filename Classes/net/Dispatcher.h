// Looks at each message of the server first: what concerns no single screen is done at once, the rest goes to the
// inbox.
#pragma once

#include <string>

void gotoConsumeGeneralServerMsg(const std::string& message);

// That a request of the start-up was answered. The hub's loading screen waits for these before it goes on.
struct serverMsgStatus {
    int msgId = 0;  // the request's
    int status = 1;
};
void changeServerMsgStatus(int id);
