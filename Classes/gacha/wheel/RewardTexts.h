// Rewards as one text, "D-20,G-500,S-30,item-100004-1": diamonds, coins, stamina, props. Nothing in the game asks for
// these; whoever opens the wheel may.
#pragma once

#include <string>

#include "frame/rewards/ActivityGetRewardLayout.h"

std::string getRewardString(const Gains& gains);

// Of a single one.
std::string getRewardImgPath(const std::string& reward);
int getRewardNum(const std::string& reward);  // -1 without a count
int getRewardType(const std::string& type);   // "D" is 3

// Adds them to what the player has, here only; props only to those that the player knows already.
void addRes(const std::string& rewards);
