// Timers for things that aren't nodes, and the order in which everything that runs on nodes is stepped.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine::scheduler {

// Keyed by the target, usually `this`, and a name. The target unschedules itself before it goes.
void schedule(const void* target, std::string key, float interval, std::function<void(float)> tick);
void scheduleOnce(const void* target, std::string key, float delay, std::function<void(float)> tick);
void unschedule(const void* target, std::string_view key);
void unscheduleAll(const void* target);
bool isScheduled(const void* target, std::string_view key);

// For the director.
void stepActions(float seconds);
void stepUpdates(float seconds);
void stepTimers(float seconds);
void reset();

}  // namespace engine::scheduler
