// The story's tasks: those that are open, and those that the player has finished.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// The opening has no steps, and so no row. After it the story begins, and the waffle lesson waits in its level.
constexpr const char* OpeningStory = "10000";
constexpr const char* FirstTask = "10001";
constexpr const char* WaffleLesson = "1004";

// The finished ones come in two lists: main tasks whose reward waits, and the rest.
Answer storyTasks(Player& player, const Request&) {
    Texts settled = player.ids("finishedTasks");
    std::erase_if(settled, [&](const std::string& id) { return player.has("unclaimedTasks", id); });
    return ok(player.text("storyTasks"), player.text("unclaimedTasks"), list(',', settled));
}

// Perhaps without being asked, or without hearing the last word.
bool hasDone(const Player& player, const Row& task) { return player.count("deeds", task.text("deed")) > 0; }

// The first that isn't finished: for some players the story began in another order.
void goOn(Player& player) {
    const Row* task = findRow("taskInfo", FirstTask);
    while (task && (player.has("finishedTasks", task->text("ID")) || hasDone(player, *task))) {
        player.include("finishedTasks", task->text("ID"));
        task = findRow("taskInfo", task->text("unlockTaskID"));
    }
    if (task) player.include("storyTasks", task->text("ID"));
}

Answer finishTask(Player& player, const Request& request) {
    const std::string id = request.text(0);
    const Row* const task = findRow("taskInfo", id);
    if (!task && id != OpeningStory) return fail("没有这个任务");
    player.exclude("storyTasks", id);
    if (player.include("finishedTasks", id)) {
        goOn(player);
        if (id == OpeningStory) player.include("storyTasks", WaffleLesson);
        announce(player, {Deed::FinishedStoryTask, 1, id});
    }
    return ok(player.text("storyTasks"), player.text("finishedTasks"));
}

// A lesson whose level is won has nothing left to teach.
void dropOutgrownLessons(Player& player) {
    for (const std::string& id : player.ids("storyTasks")) {
        const Row* const task = findRow("taskInfo", id);
        if (!task) continue;
        const bool isDone = hasDone(player, *task);
        if (isDone || player.number("level" + task->text("finishCondition")) > 0) player.exclude("storyTasks", id);
        if (isDone) goOn(player);
    }
}

void newPlayer(Player& player) {
    player.set("storyTasks", OpeningStory);
    grant(player, {.tools = 1});  // for the lesson in renovating
}

void veteran(Player& player) {
    player.forget("storyTasks");
    player.add("tools", -1);
    player.include("finishedTasks", OpeningStory);
    for (const Row& task : rows("taskInfo")) player.include("finishedTasks", task.text("ID"));
}

const Serve served({
    .replies = {{661, storyTasks}, {662, finishTask}},
    .newPlayer = newPlayer,
    .veteran = veteran,
    .timePasses = dropOutgrownLessons,
});

}  // namespace
}  // namespace devserver
