// The story's tasks: those that are open, and those that the player has finished.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// Features open with these, whether the sample world tells their story or not.
constexpr const char* FeatureTasks[] = {"10002", "1002", "1003", "1006", "1016",
                                        "1029",  "1035", "4000", "4001", "4003"};

constexpr const char* OpeningStory = "10000";

// The finished ones come in two lists: those whose reward waits, and the rest.
Answer storyTasks(Player& player, const Request&) {
    return ok(player.text("storyTasks"), 0, player.text("finishedTasks"));
}

Answer finishTask(Player& player, const Request& request) {
    const std::string id = request.text(0);
    const Row* const task = findRow("taskInfo", id);
    if (!task) return fail("没有这个任务");
    player.exclude("storyTasks", id);
    if (player.include("finishedTasks", id)) {
        for (const std::string& next : task->ids("unlockTaskID")) {
            if (!player.has("finishedTasks", next)) player.include("storyTasks", next);
        }
        announce(player, {Deed::FinishedStoryTask, 1, id});
    }
    return ok(player.text("storyTasks"), player.text("finishedTasks"));
}

void veteran(Player& player) {
    player.forget("storyTasks");
    for (const Row& task : rows("taskInfo")) player.include("finishedTasks", task.text("ID"));
    for (const char* task : FeatureTasks) player.include("finishedTasks", task);
}

const Serve served({
    .replies = {{661, storyTasks}, {662, finishTask}},
    .newPlayer = [](Player& player) { player.set("storyTasks", OpeningStory); },
    .veteran = veteran,
});

}  // namespace
}  // namespace devserver
