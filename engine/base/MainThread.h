// Hands work from other threads to the main thread, where it runs at the start of a later frame, in order.
#pragma once

#include <functional>

namespace engine {

void runOnMainThread(std::function<void()> work);

// For the director: runs what was queued before this call, and no more.
void runQueuedWork();
void dropQueuedWork();

}  // namespace engine
