// A thing that is always in one named state, and goes to another when an event comes for which its table has a way.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "frame/Prelude.h"

struct StateNode {
    std::string state;
    std::string nextState;  // "": the event leads nowhere
    std::string event;
};

class Fsm {
  public:
    virtual ~Fsm() = default;

    void init(std::vector<StateNode> transitions) { stateNodes = std::move(transitions); }
    const std::string& getState() const { return state; }
    virtual void setState(const std::string& newState) { state = newState; }  // calls nobody

    // Takes the first way that fits: calls "enter_" + the new state while the old one still holds, then "leave_" + the
    // old state, then `afterStateChange`.
    virtual void onEvent(const std::string& event, const std::string& argument = {});
    void update(float seconds);  // calls "on_" + the state

    std::string name;  // for the log

  protected:
    virtual void afterStateChange(const std::string& /*oldState*/, const std::string& /*newState*/) {}

    std::string state;
    std::vector<StateNode> stateNodes;
    std::map<std::string, std::function<void()>> callbacks;
    std::string eventArg;  // of the latest event, also of one that led nowhere

  private:
    std::function<void()> callback(const std::string& callbackName) const;
};
