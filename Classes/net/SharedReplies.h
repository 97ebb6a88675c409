// Replies that mean the same to several screens: whichever looks first takes them, with these handlers.
//
//     takeReplies({{5011, showAdReward}, {9901, receiveItems}, ...});
#pragma once

#include "net/Inbox.h"

void dropStrayLevelStart();             // 3011, when nobody has asked for a level
void showAdReward(const Reply& reply);  // what a watched ad has brought, in the reward window
void receiveItems(const Reply& reply);  // the player's props and tickets; the loading screen hears of it
