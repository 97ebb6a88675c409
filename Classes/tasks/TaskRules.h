// How far the player has come with tasks and shops, and in which order the day's tasks stand.
#pragma once

#include "tasks/TaskTables.h"

// So much of so much. Where nothing is asked, it is done.
struct TaskProgress {
    int reached = 0;
    int goal = 0;

    bool isDone() const { return reached >= goal; }
    float percent() const { return goal > 0 ? 100.f * float(reached) / float(goal) : 100; }
    std::string text() const { return "(" + std::to_string(reached) + "/" + std::to_string(goal) + ")"; }
};

// --- Shops and main tasks --------------------------------------------------------------------------------------------

struct ShopProgress {
    int passed = 0;  // levels
    int stars = 0;   // three a level at most
    int hardStars = 0;
};
ShopProgress getShopProgress(int shop);
int getUnlockShopStar(int shop);
int getContinueGameShop();  // where the player played last, or the next shop when that one is through

std::string getShopName(const RefList<ShopInfoClass>& shops, int shop);  // "" for one that isn't there

std::shared_ptr<MainTaskClass> getMainTaskById(const RefList<MainTaskClass>& tasks, int id);
TaskProgress getMainTaskProgress(const MainTaskClass& task);
std::shared_ptr<MainTaskClass> getOngoingMainTask(const RefList<MainTaskClass>& tasks);
std::shared_ptr<MainTaskClass> getAnUnclaimedMainTask(const RefList<MainTaskClass>& tasks,
                                                      const std::vector<int>& unclaimed);
bool shouldMapShopShow(const RefList<MainTaskClass>& tasks);  // whether any leads to the map's second page

// --- The day's tasks -------------------------------------------------------------------------------------------------

struct DailyTask {
    std::shared_ptr<DailyTaskClass> info;
    int current = 0;
    bool claimed = false;

    TaskProgress progress() const { return {current, info->count}; }
    std::string description() const;
};

// Those of the table that the server names, as "id-count-state,...", sorted.
std::vector<DailyTask> parseDailyTaskMsg(const std::string& text, const RefList<DailyTaskClass>& table);
void sortDailyTask(std::vector<DailyTask>& tasks);  // to be claimed, nearly done, just begun, claimed

// The face of who has asked for it. It stays for the day, and differs from the others' as long as there are faces.
std::string getDailyClientAvatar(int taskId, const std::vector<DailyTask>& tasks);

struct RewardIcon {
    std::string icon;
    std::string amount;
};
std::optional<RewardIcon> getDailyRewardIconAndNum(const DailyTaskClass& task);
