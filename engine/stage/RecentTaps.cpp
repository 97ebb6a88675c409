#include "engine/stage/RecentTaps.h"

#include <deque>

#include "engine/stage/Director.h"

namespace engine::recentTaps {
namespace {

constexpr double Glance = 0.45;       // seconds that a player needs to see what is there; who taps on is quicker
constexpr double LongestBurst = 3.5;  // of a finger that taps on without looking

struct Tap {
    Touch touch;
    double at;
    std::weak_ptr<const Node> taker;
    bool hadTaker;

    bool hasTakerGone() const {
        const std::shared_ptr<const Node> node = taker.lock();
        return hadTaker && (!node || !node->isShown());
    }
};
std::deque<Tap> taps;  // oldest first

}  // namespace

void note(const Touch& touch, Node* taker) {
    const double now = director::time();
    while (!taps.empty() && now - taps.front().at > LongestBurst + Glance) taps.pop_front();
    taps.push_back({touch, now, taker ? taker->weak() : std::weak_ptr<Node>(), taker != nullptr});
}

void forget() { taps.clear(); }

bool canMean(const Touch& touch, const Pressable& widget, double inSightSince) {
    std::vector<const Tap*> there;  // latest first
    for (auto tap = taps.rbegin(); tap != taps.rend(); ++tap) {
        if (widget.ownBox().contains(widget.toLocal(tap->touch.position))) there.push_back(&*tap);
    }
    // What lay over it has hidden it until that tap.
    for (const Tap* tap : there) {
        if (tap->hasTakerGone()) inSightSince = std::max(inSightSince, tap->at);
    }
    double next = touch.time;
    bool wasTappingBefore = false;
    for (const Tap* tap : there) {
        if (next - tap->touch.time >= Glance) break;
        next = tap->touch.time;
        wasTappingBefore |= tap->at <= inSightSince;
    }
    return director::time() - inSightSince >= (wasTappingBefore ? LongestBurst : Glance);
}

}  // namespace engine::recentTaps
