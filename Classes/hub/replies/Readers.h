// What each reply writes. All of these may take the fields for granted that their row in StateReplies.cpp asks for.
#pragma once

#include "net/Inbox.h"

// PlayerReplies.cpp
void readPlayer(const Reply& reply);
void readOwnedLooks(const Reply& reply);
void readNewName(const Reply& reply);
void readStoredStamina(const Reply& reply);
void readRedPoints(const Reply& reply);
void readAchievements(const Reply& reply);                  // also a refusal, which changes nothing
std::vector<std::string> listIn(const std::string& field);  // "0" is an empty one
int credit(int& balance, const std::string& amount);        // what was added: nothing for what is no amount

// LevelReplies.cpp
void readLevelDefinitions(const Reply& reply);
void readLevelRanks(const Reply& reply);
void readLevelProgress(const Reply& reply);
void readChallenge(const Reply& reply);

// TownReplies.cpp
void readOwnTown(const Reply& reply);
void readStock(const Reply& reply);
void readVisitedTown(const Reply& reply);
void readNextShop(const Reply& reply);

// FriendReplies.cpp
void readMail(const Reply& reply);
void readFriends(const Reply& reply);
void readRankings(const Reply& reply);

// ActivityReplies.cpp
void readActivities(const Reply& reply);
void readDailySignIn(const Reply& reply);
void readEventSigned(const Reply& reply);
void readFoodCollector(const Reply& reply);

// GoodsReplies.cpp
void readAdPlaces(const Reply& reply);
void readRecharges(const Reply& reply);
