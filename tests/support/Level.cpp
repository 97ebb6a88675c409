/*
 * Prepares a player for a level and drives the game frame by frame until a condition holds. The
 * constructor loads the fixed tables before it reads the player's state from the server; a test
 * then changes definitions, begins a level and waits. The other waits all go through one loop,
 * which steps the director by `frameTime`.
 */
#include "support/Level.h"

#include "desktop/Cook.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Story.h"
#include "hub/loading/FixedData.h"
#include "hub/replies/StateReplies.h"
#include "level/gameScene.h"

Level::Level() {
    loadFixedTables();
    readPlayer();
    g_openTaskUnlockStatus = true;
}

void Level::readPlayer() {
    for (const int id : {200, 302, 306, 990}) request(id);
    const auto read = [](const Reply& reply) { readStateReply(reply); };
    director::step(frameTime);
    director::step(frameTime);
    // Each reply's id is the request's with a 1 behind it: 302 is answered by 3021.
    takeReplies({{2001, read}, {3021, read}, {3061, read}, {9901, read}});
}

stageLvlInfoClass& Level::define(int shop, int level) {
    for (const auto& definition : g_allStageLvlInfos) {
        // The caller gets the table's own entry, so what it changes there is what later readers of
        // the table find.
        if (definition->stageId == shop && definition->lvlId == level) return *definition;
    }
    throw std::runtime_error("there is no such level");
}

void Level::begin(int shop, int number, Place place) {
    gallery::openLevel(shop, number);
    until([] { return level().isScheduled("timeOut") || !g_game_playing; }, 15, place);
}

void Level::until(const Condition& done, float seconds, Place place) {
    // The condition is asked before the first step, so one that already holds costs no frame. A
    // timeout records a failure and returns, and the caller goes on.
    for (float waited = 0; !done(); waited += frameTime) {
        if (waited > seconds) {
            ADD_FAILURE_AT(place.file_name(), int(place.line())) << "waited in vain:\n" << tree().substr(0, 2500);
            return;
        }
        director::step(frameTime);
    }
}

void Level::untilShown(const std::string& window, float seconds, Place place) {
    until([&] { return scene().find(window) != nullptr; }, seconds, place);
    play(0.6f);
}

void Level::cookUntil(const Condition& done, float seconds, Place place) {
    const std::shared_ptr<Node> kitchen = level().shared();
    Cook::join(*kitchen);
    until(done, seconds, place);
    Cook::leave(*kitchen);
}

std::vector<std::string> Level::sent(int id) {
    std::vector<std::string> found = server().requests();
    std::erase_if(found, [id](const std::string& request) { return messageId(request) != id; });
    return found;
}
