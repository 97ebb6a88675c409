/*
 * Sends what the player does as request 999997, with the event's name and its parameters joined by
 * ";" as arguments. Gold and diamond changes go the same way, as events with one parameter made of
 * four numbers.
 */
#include "net/EventTracking.h"

#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "net/Message.h"

namespace {

// A gain of 50 that leaves 120, with action 5, gives "1;50;120;5".
std::string change(EResRaryType type, int amount, int balance, int action) {
    return utils::intVecJoin({int(type), amount, balance, action}, ";");
}

}  // namespace

void EventTracking(const std::string& event, const std::vector<std::string>& parameters) {
    engine::log::debug("埋点上报 事件: %s", event);
    request(999997, event, utils::strVecJoin(parameters, ";"));
}

void EventTrackingGoldVary(EResRaryType type, int amount, int balance, EGoldVaryAction action) {
    EventTracking("gold_variation", {change(type, amount, balance, int(action))});
}

void EventTrackingDiamondVary(EResRaryType type, int amount, int balance, EDiamondVaryAction action) {
    EventTracking("diamond_variation", {change(type, amount, balance, int(action))});
}
