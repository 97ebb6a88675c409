// Meet-in-town's tables, and how far the player and the whole server have come in it.
#pragma once

#include <array>
#include <string>

#include "frame/Prelude.h"

// A gift for everybody, once all players together have assisted so often.
struct MeetInTown_reward {
    int ID = 0;
    int target = 0;
    int diamond = 0;
    int gold = 0;
    int stamina = 0;
    int staminaLast = 0;
    std::string items;
    int skin = 0;
};

struct MeetInTown_task {
    int ID = 0;
    int target = 0;
    std::string des;
};

// What the player's own points buy, one after the other.
struct MeetInTown_singleReward {
    int ID = 0;
    int singlePoints = 0;
    int diamond = 0;
    std::string tile;  // when there are no diamonds
};

struct MeetState {
    static constexpr int Gifts = 4, Tasks = 3;
    enum Gift { Unreached, Claimable, Claimed };

    RefList<MeetInTown_reward> rewardInfos;
    RefList<MeetInTown_task> taskInfos;
    RefList<MeetInTown_singleReward> singleRewardInfos;

    int assistTotal = 0;
    int myPoints = 0;
    int singleRewardStep = Gifts + 1;  // the server numbers gifts and steps in one row
    std::array<int, Tasks> taskProgress{};
    std::array<bool, Tasks> taskDone{};  // when the state was read
    std::array<Gift, Gifts> giftStates{};
    std::string claimedList;

    void readTables();
    void read(const std::string& text);                      // reply 8001; an empty one gives a preview
    std::string writtenInto(const std::string& text) const;  // an empty one stays empty

    // By their index; an empty record for one that the table lacks.
    MeetInTown_reward gift(int index) const;
    MeetInTown_task task(int index) const;
    std::shared_ptr<MeetInTown_singleReward> offer() const;  // null when all are bought
    bool canBuyOffer() const;
    float fill() const;  // of the bar, which begins at the first gift

    // What the server has granted. A state that was read meanwhile may hold it already.
    void assist(int index);
    void claim(int number);  // of a gift or a step
};
