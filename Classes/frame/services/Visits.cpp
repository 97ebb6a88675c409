/*
 * Asks for another player's town and sets a timer that brings the hub's interface back, unless
 * `visitIsAnswered` stops it first.
 */
#include "frame/services/Visits.h"

#include "engine/stage/Director.h"
#include "frame/globals/Social.h"
#include "frame/globals/TownMap.h"
#include "frame/windows/HubInterface.h"
#include "net/Message.h"

namespace {

constexpr const char* Awaited = "visitAwaited";
constexpr float Patience = 10;

}  // namespace

void askToVisit(const std::string& userId) {
    g_visit_userID = userId;
    request(109, userId, g_map_currentID);
    runningScene()->scheduleOnce(Awaited, Patience, [](float) { showHubInterface(); });
}

void visitIsAnswered() {
    // The timer belongs to a scene, so without a running one there is nothing to stop.
    if (runningScene()) runningScene()->unschedule(Awaited);
}
