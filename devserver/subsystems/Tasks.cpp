// The day's tasks, the main line and the achievements. Their tables name the deed that each counts.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

constexpr int CountsStars = 999;
constexpr const char* AchievementsRedPoint = "M_4";
// A task that is done but unclaimed is still sent as Open; the progress beside it shows that it is
// complete.
enum DailyState { Open = 0, Claimed = 2 };

// The names must match the "deed" column of the tables, and they are the keys in the lists of
// deeds, which the story's tasks read as well. A kind that is absent here, such as Built or
// Reported, is not counted.
const std::map<Deed::Kind, std::string> DeedNames{
    {Deed::CameToday, "CameToday"},       {Deed::WonLevel, "WonLevel"}, {Deed::WonStars, "WonStars"},
    {Deed::EarnedCoins, "EarnedCoins"},   {Deed::Upgraded, "Upgraded"}, {Deed::Bought, "Bought"},
    {Deed::ServedGuests, "ServedGuests"}, {Deed::Cleaned, "Cleaned"},   {Deed::Renovated, "Renovated"},
    {Deed::Visited, "Visited"},           {Deed::SignedIn, "SignedIn"},
};

// The lists "deeds" and "today.deeds" count them.
int64_t reached(const Player& player, const std::string& deeds, const Row& task) {
    // Capped at the goal, so twelve deeds towards ten show as 10. The comparison for equality in
    // isDone depends on this cap.
    return std::min(player.count(deeds, task.text("deed")), task.number("count"));
}
bool isDone(const Player& player, const std::string& deeds, const Row& task) {
    return reached(player, deeds, task) == task.number("count");
}

// --- The day's tasks ------------------------------------------------------------------------------------------------

Answer dailyTasks(Player& player, const Request&) {
    Texts states;
    for (const Row& task : rows("DailyTaskInfoLan")) {
        const std::string id = task.text("ID");
        states.push_back(joined('-', id, reached(player, "today.deeds", task),
                                player.has("today.claimedTasks", id) ? Claimed : Open));
    }
    return ok(list(',', states));
}

Answer claimDailyTask(Player& player, const Request& request) {
    const Row* const task = findRow("DailyTaskInfoLan", request.text(0));
    // This has to come before the include below, or an early claim would mark the task as claimed
    // and use up its reward.
    if (!task || !isDone(player, "today.deeds", *task)) return fail("任务还没有完成");
    // Tests and marks in one step: include yields false when the id is already in the list.
    if (!player.include("today.claimedTasks", request.text(0))) return fail("已经领取过了");
    const Reward reward{.diamonds = task->number("diamond"),
                        .coins = task->number("gold"),
                        .stamina = task->number("stamina"),
                        .staminaMinutes = task->number("unlimitedStamina"),
                        .items = task->text("rewardItem"),
                        .tiles = task->text("rewardTile")};
    grant(player, reward);
    return ok(reward.coins, reward.diamonds, reward.stamina, reward.staminaMinutes, reward.tiles, reward.items);
}

// --- The main line --------------------------------------------------------------------------------------------------

// They join the story's "finishedTasks"; "unclaimedTasks" are those whose reward waits.
void finishMainTasks(Player& player) {
    // Takes the tasks in table order and stops at the first unmet one, so a later task stays
    // unfinished even if its own goal is reached.
    for (const Row& task : rows("MainTaskInfoLan")) {
        const std::string id = task.text("ID"), target = task.text("target");
        // For a task that counts stars the goal is the second part of the target, so a target
        // ending in "-25" needs 25 stars. Otherwise the target names a level, which is met once
        // its record is above zero.
        const bool met = task.number("type") == CountsStars
                             ? player.number("stars") >= toNumber(split(target, '-').at(1))
                             : player.number("level" + target) > 0;
        if (!met) return;
        // Only a task that is new to the finished ones becomes claimable. This runs again and
        // again as time passes, and without the condition a claimed reward would return.
        if (player.include("finishedTasks", id)) player.include("unclaimedTasks", id);
    }
}

Answer claimMainTask(Player& player, const Request& request) {
    if (!player.has("unclaimedTasks", request.text(0))) return fail("没有可以领取的奖励");
    player.exclude("unclaimedTasks", request.text(0));
    // The row is used without a test because finishMainTasks puts only ids from this table into
    // "unclaimedTasks".
    const Reward reward{.diamonds = findRow("MainTaskInfoLan", request.text(0))->number("rewardDiamond")};
    grant(player, reward);
    return ok(request.text(0), 0, reward.diamonds);
}

// --- Achievements ---------------------------------------------------------------------------------------------------

bool isClaimable(const Player& player, const Row& achievement) {
    const std::string before = achievement.text("preID");
    // Achievements form chains: one can be claimed only after its predecessor has been, and "0"
    // marks the start of a chain.
    return isDone(player, "deeds", achievement) && !player.has("achievements", achievement.text("ID")) &&
           (before == "0" || player.has("achievements", before));
}

Answer achievements(Player& player, const Request&) {
    Texts running, finished;
    for (const Row& achievement : rows("AchievementinfoLan")) {
        const std::string id = achievement.text("ID");
        // One that is done but whose predecessor is unclaimed appears in neither list. It moves
        // into the finished ones once that predecessor is claimed.
        if (isClaimable(player, achievement)) finished.push_back(id);
        if (!isDone(player, "deeds", achievement))
            running.push_back(joined('-', id, reached(player, "deeds", achievement)));
    }
    return ok(list(',', running), list(',', finished), player.text("achievements"));
}

Answer claimAchievement(Player& player, const Request& request) {
    const Row* const achievement = findRow("AchievementinfoLan", request.text(0));
    if (!achievement || !isClaimable(player, *achievement)) return fail("没有可以领取的奖励");
    player.include("achievements", request.text(0));
    grant(player, {.diamonds = achievement->number("reward")});
    return ok(achievement->number("reward"));
}

// --- Counting -------------------------------------------------------------------------------------------------------

void hear(Player& player, const Deed& deed) {
    const auto name = DeedNames.find(deed.kind);
    if (name == DeedNames.end()) return;
    // Read before the counts grow, since the loop below needs to know which goals this deed has
    // just crossed.
    const int64_t before = player.count("deeds", name->second);
    // The lasting list feeds the achievements, today's list the daily tasks. Both grow by the
    // deed's own count, so buying three of something counts as three.
    for (const char* deeds : {"deeds", "today.deeds"}) player.add(deeds, name->second, deed.count);
    for (const Row& achievement : rows("AchievementinfoLan")) {
        // With a goal of 10, going from 8 to 11 raises the red point, while going from 11 to 12
        // does not. A goal crossed while the predecessor is unclaimed raises none.
        const bool isNew = achievement.text("deed") == name->second && before < achievement.number("count");
        if (isNew && isClaimable(player, achievement)) player.include("redPoints", AchievementsRedPoint);
    }
}

void veteran(Player& player) {
    player.set("deeds", "ServedGuests-140,WonStars-38,EarnedCoins-3200,Upgraded-2,Renovated-1,SignedIn-3");
    player.include("achievements", "1");
    // Finished in advance, these never pass through "unclaimedTasks", so the veteran has no reward
    // waiting for them.
    for (const char* claimed : {"20001", "20002"}) player.include("finishedTasks", claimed);
}

const Serve served({
    .replies = {{1004, dailyTasks},
                {1001, claimDailyTask},
                {1009, claimMainTask},
                {1002, achievements},
                {1003, claimAchievement}},
    .veteran = veteran,
    .timePasses = finishMainTasks,
    .hear = hear,
});

}  // namespace
}  // namespace devserver
