// Whether another thread or program is likely to answer in a moment. A game that runs as fast as it can slows down
// meanwhile, or its patience would be over before any answer could come.
#pragma once

#include <atomic>
#include <chrono>
#include <memory>

namespace engine::traffic {

inline std::atomic<std::chrono::steady_clock::time_point> last;

inline void note() { last = std::chrono::steady_clock::now(); }
inline bool isRecent() { return std::chrono::steady_clock::now() - last.load() < std::chrono::milliseconds(60); }

// The frames of a websocket: who also knows the other side's counts can tell when nothing is under way.
struct Tally {
    std::atomic<int> sent = 0;
    std::atomic<int> received = 0;  // the next frame of the game takes them
};
inline std::shared_ptr<Tally> ofNewestLink;  // the main thread's

}  // namespace engine::traffic
