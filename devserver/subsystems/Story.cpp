// The story's tasks: those that are open, and those that the player has finished.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// Features open with these, whether the sample world tells their story or not.
constexpr const char* FeatureTasks[] = {"10002", "1002", "1003", "1006", "1016",
                                        "1029",  "1035", "4000", "4001", "4003"};

Answer storyTasks(Player& player, const Request&) {
    return ok(player.text("storyTasks"), player.text("finishedTasks"), 0);
}

void veteran(Player& player) {
    for (const Row& task : rows("taskInfo")) player.include("finishedTasks", task.text("ID"));
    for (const char* task : FeatureTasks) player.include("finishedTasks", task);
}

const Serve served({.replies = {{661, storyTasks}}, .veteran = veteran});

}  // namespace
}  // namespace devserver
