/*
 * Works out how far the player is with shops, main tasks and the day's tasks, from global player
 * data and the tables that callers pass in. Main task progress builds on the count of passed
 * levels in a shop. The server's text becomes a sorted list of daily tasks, which the avatar
 * lookup then needs as a whole, since the first question of a day deals out faces for the entire
 * list. That deal is the one thing written to the settings here.
 */
#include "tasks/TaskRules.h"

#include "data/Unlocks.h"
#include "data/level/LevelDefinitions.h"
#include "data/level/PlayerLevels.h"
#include "engine/base/Clock.h"
#include "engine/system/Settings.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Story.h"
#include "net/Message.h"

namespace {

// Task types from 1 to LastShop name a shop; MainTaskClass::CountsStars, 999, lies outside that
// range, so the two can't clash.
constexpr int LastShopOfFirstPage = 9, LastShop = 98;
constexpr int HardStar = 4;
constexpr int Claimed = 2;  // a daily task's state on the server
// Holds the day and the faces dealt on it, as "<today>:7-104,9-112" for tasks 7 and 9.
constexpr const char* AvatarSetting = "DailyTaskClientAvatar";
constexpr int Avatars[] = {101, 102, 104, 105, 108, 109, 110, 111, 112, 113, 114, 115, 116, 117, 118, 119};

// The numbers aren't padded, so month 5 and day 3 end the text in "53". It serves for comparing
// with the stored day, not for sorting.
std::string today() {
    const std::tm date = wallclock::localDate();
    return utils::intVecJoin({date.tm_year + 1900, date.tm_mon + 1, date.tm_mday}, "");
}

// Gives nothing when the setting is empty, was written on another day or lacks the task. Old faces
// thus expire without being deleted.
std::optional<int> storedAvatar(int taskId) {
    const std::vector<std::string> stored = SplitString(settings::getText(AvatarSetting), ":");
    if (stored.size() < 2 || stored[0] != today()) return std::nullopt;
    for (const utils::IdNumber& entry : utils::idNumbers(stored[1])) {
        if (entry.id == std::to_string(taskId)) return entry.number;
    }
    return std::nullopt;
}

void assignAvatars(const std::vector<DailyTask>& tasks) {
    std::vector<int> pool(std::begin(Avatars), std::end(Avatars));
    randomShuffle(pool);
    std::vector<std::string> entries;
    // The number of entries so far serves as the task's index into the shuffled pool. Sixteen
    // tasks get different faces; the seventeenth wraps round to the first one.
    for (const DailyTask& task : tasks)
        entries.push_back(utils::intVecJoin({task.info->ID, pool[entries.size() % pool.size()]}, "-"));
    settings::setText(AvatarSetting, today() + ":" + utils::strVecJoin(entries, ","));
}

}  // namespace

// --- Shops and main tasks -------------------------------------------------------------------------------------------

ShopProgress getShopProgress(int shop) {
    ShopProgress progress;
    for (const auto& level : g_playerStageLvlInfos) {
        if (level->stage != shop || level->unlocked == 0 || level->stars <= 0) continue;
        ++progress.passed;
        // A level with 4 stars adds three here and one to hardStars. Levels with 2, 3 and 4 stars
        // give passed 3, stars 8 and hardStars 1.
        progress.stars += std::min(level->stars, HardStar - 1);
        progress.hardStars += level->stars == HardStar;
    }
    return progress;
}

int getUnlockShopStar(int shop) {
    using Row = shopUnlockStarNumInfoClass;
    return lookUp(g_shopUnlockStarInfo, &Row::stage, std::to_string(shop), &Row::unlockStar, 0);
}

// The keys begin with the user's ID, so players on one device don't mix. Only a won last level
// leads on to the next shop; where none follows, the current shop is taken.
int getContinueGameShop() {
    const int shop = settings::getInt(g_userID + "lastPlayShop", -1),
              level = settings::getInt(g_userID + "lastPlayLvl", -1);
    const int current = GameShopDataMgr::getInstance()->getCurShop();
    if (shop == -1 || level == -1) return current;
    if (level != LevelsPerShop || !settings::getBool(g_userID + "lastPlaySuccess", false)) return shop;
    const int next = GameShopDataMgr::getInstance()->getNextShopOfMainShop(shop);
    return next == -1 ? current : next;
}

std::string getShopName(const RefList<ShopInfoClass>& shops, int shop) {
    return lookUp(shops, &ShopInfoClass::ID, shop, &ShopInfoClass::name, "");
}

std::shared_ptr<MainTaskClass> getMainTaskById(const RefList<MainTaskClass>& tasks, int id) {
    return findBy(tasks, &MainTaskClass::ID, id);
}

// Type 3 with target "3-20" and 12 levels passed gives 12 of 20. A target without a second number
// has goal 0 and counts as done. The count is capped, so the text never shows more than the goal.
TaskProgress getMainTaskProgress(const MainTaskClass& task) {
    const std::vector<int> target = utils::strSplitToInt(task.target, "-");
    const int goal = target.size() < 2 ? 0 : std::max(target[1], 0);
    const int count = task.type == MainTaskClass::CountsStars   ? g_player_allStars
                      : task.type >= 1 && task.type <= LastShop ? getShopProgress(task.type).passed
                                                                : 0;
    return {std::min(count, goal), goal};
}

// The first task not yet in g_playerUnlockTaskList, so the order of the list decides; PreID isn't
// looked at.
std::shared_ptr<MainTaskClass> getOngoingMainTask(const RefList<MainTaskClass>& tasks) {
    for (const auto& task : tasks) {
        if (std::ranges::count(g_playerUnlockTaskList, std::to_string(task->ID)) == 0) return task;
    }
    return nullptr;
}

std::shared_ptr<MainTaskClass> getAnUnclaimedMainTask(const RefList<MainTaskClass>& tasks,
                                                      const std::vector<int>& unclaimed) {
    // The order of the unclaimed ids decides, not that of the table, and tasks without diamonds
    // are passed over.
    for (const int id : unclaimed) {
        for (const auto& task : tasks) {
            if (task->ID == id && task->rewardDiamond != 0) return task;
        }
    }
    return nullptr;
}

bool shouldMapShopShow(const RefList<MainTaskClass>& tasks) {
    return std::ranges::any_of(tasks,
                               [](const auto& task) { return table::toInt(task->target) > LastShopOfFirstPage; });
}

// --- The day's tasks ------------------------------------------------------------------------------------------------

std::string DailyTask::description() const {
    std::string text = info->des;
    const std::string count = std::to_string(info->count);
    // The capital is tried only when there is no small x. "Pass x levels" with 2 of 5 done becomes
    // "Pass 5 levels(2/5)".
    if (!StringReplace(text, "x", count)) StringReplace(text, "X", count);
    return text + progress().text();
}

std::vector<DailyTask> parseDailyTaskMsg(const std::string& text, const RefList<DailyTaskClass>& table) {
    std::vector<DailyTask> tasks;
    for (const std::string& entry : SplitString(text, ",")) {
        const std::vector<int> numbers = utils::strSplitToInt(entry, "-");
        if (numbers.size() < 3 || numbers[1] < 0 || numbers[2] < 0) continue;
        // An id that the table lacks is dropped, so info is set in each task returned, and
        // DailyTask's methods can rely on it.
        if (auto info = findBy(table, &DailyTaskClass::ID, numbers[0]))
            tasks.push_back({std::move(info), numbers[1], numbers[2] == Claimed});
    }
    sortDailyTask(tasks);
    return tasks;
}

void sortDailyTask(std::vector<DailyTask>& tasks) {
    // Sorts downwards. Claimed tasks get -1 and so fall below those at 0 percent; 5/5 and 7/5 both
    // count as 100 and keep the order they came in.
    std::ranges::stable_sort(tasks, std::greater(), [](const DailyTask& task) {
        return task.claimed ? -1.f : std::min(task.progress().percent(), 100.f);
    });
}

// The task has to be in the list: otherwise each call deals all faces anew and answers with the
// first of Avatars.
std::string getDailyClientAvatar(int taskId, const std::vector<DailyTask>& tasks) {
    if (!storedAvatar(taskId)) assignAvatars(tasks);
    return "avatar_" + std::to_string(storedAvatar(taskId).value_or(Avatars[0])) + ".png";
}

std::optional<RewardIcon> getDailyRewardIconAndNum(const DailyTaskClass& task) {
    // Only one reward is shown: item before tile, then the amounts below in their order. An item
    // "12-3" gives item12.png and "3".
    for (const auto& [kind, reward] : {std::pair{"item", task.rewardItem}, {"tile", task.rewardTile}}) {
        const std::vector<std::string> pieces = SplitString(reward, "-");
        if (pieces.size() >= 2) return RewardIcon{kind + pieces[0] + ".png", pieces[1]};
    }
    for (const auto& [icon, amount] : {std::pair{"coin.png", task.gold},
                                       {"diamond.png", task.diamond},
                                       {"stamina.png", task.stamina},
                                       {"staminaUnlimited.png", task.unlimitedStamina}}) {
        if (amount >= 1) return RewardIcon{icon, std::to_string(amount)};
    }
    return std::nullopt;
}
