#include "engine/base/Luck.h"

namespace engine::luck {
namespace {

constinit Stream forLots(0), forLooks(~uint64_t(0));

}  // namespace

// A counter, stirred until each of its bits bears on all the others.
uint64_t Stream::next() {
    constexpr uint64_t Odd = 0x9e3779b97f4a7c15;
    uint64_t bits = _state += Odd;
    for (int round = 0; round < 3; ++round) bits = (bits ^ (bits >> 31)) * Odd;
    return bits ^ (bits >> 31);
}

void seed(uint64_t seed) { forLots = Stream(seed), forLooks = Stream(~seed); }
Stream& lots() { return forLots; }
Stream& looks() { return forLooks; }

}  // namespace engine::luck
