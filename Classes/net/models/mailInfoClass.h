// A mail in the player's mailbox, with what is attached to it: 0 or "0" where nothing is.
#pragma once

#include <string>

struct mailInfoClass {
    int id = 0;
    std::string title;
    std::string content;
    std::string note;   // kept, never shown
    std::string items;  // id-count
    std::string date;
    std::string expiry;  // milliseconds since 1970
    int state = 0;       // 0 unread, 1 read, else claimed
    std::string tiles;
    int gold = 0;
    int diamond = 0;
    int stamina = 0;
    int endlessStamina = 0;
    int cloth = 0;
    int pet = 0;
    int avatar = 0;
    int avatarFrame = 0;
};
