/*
 * Finds the first way out of the current state for an event and carries it out through callbacks
 * found by name, where a missing one does nothing.
 */
#include "kitchen/objects/Fsm.h"

#include "data/Records.h"
#include "engine/base/Log.h"

std::function<void()> Fsm::callback(const std::string& callbackName) const {
    return lookUp(callbacks, callbackName, std::function<void()>([] {}));
}

void Fsm::onEvent(const std::string& event, const std::string& argument) {
    log::debug("状态机: %s 收到事件: %s 参数:%s", name, event, argument);
    eventArg = argument;
    const auto way = std::find_if(stateNodes.begin(), stateNodes.end(),
                                  [&](const StateNode& node) { return node.state == state && node.event == event; });
    if (way == stateNodes.end() || way->nextState.empty()) return;

    const std::string oldState = state, newState = way->nextState;
    const auto enter = callback("enter_" + newState), leave = callback("leave_" + oldState);
    enter();
    // This also overwrites any state that an event sent from within enter() has set.
    state = newState;
    leave();
    afterStateChange(oldState, newState);
}

void Fsm::update(float) { callback("on_" + state)(); }
