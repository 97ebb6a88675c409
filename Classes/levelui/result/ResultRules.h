// What a level has brought, and what follows from it for the player's records and the story.
#pragma once

#include <string>
#include <vector>

// "g-350,t-2,tile-7,stamina-1": always the coins, the rest where the level gave it.
std::string levelRewardText(int coins, bool withStamina);

struct LevelReward {
    std::string kind;  // empty for an entry that can't be read: it keeps its place in the row
    int value = 0;
};
std::vector<LevelReward> levelRewards(const std::string& text);
int amountOf(const std::vector<LevelReward>& rewards, const std::string& kind);

// The player's records in the chosen shop. They only ever rise.
bool isFirstClear(int level);  // it has a record without a star
void unlockLevel(int level);
void advanceAfterDoubleReward(int stars);  // and has the hub open the chooser

// Whether a story task wants the player in the town before the next level; one that is for the chooser has that opened.
bool haveGuideInMainScene(int stars);

// One line of the bonus panels.
struct BuffDetail {
    std::string id;  // of the pet or the outfit
    std::string kind;
    int value = 0;

    std::string text() const;
    bool operator==(const BuffDetail&) const = default;
};
std::vector<BuffDetail> getPetBuff();
std::vector<BuffDetail> getClothBuff();

std::string resultVoice(bool won, bool allStars);  // of the outfit, without ".mp3"; "0" for none
