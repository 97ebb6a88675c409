// Where all chance comes from: with the same seed a game goes the same way. Not for keys or passwords.
#pragma once

#include <cstdint>

namespace engine::luck {

class Stream {
  public:
    constexpr explicit Stream(uint64_t seed) : _state(seed) {}
    uint64_t next();
    uint64_t below(uint64_t end) { return end == 0 ? 0 : next() % end; }
    float part() { return float(next() >> 40) / float(1 << 24); }  // from 0 to just below 1

  private:
    uint64_t _state;
};

void seed(uint64_t seed);
Stream& lots();   // what the game draws
Stream& looks();  // what only the eye gets, apart, so that sparks don't change the lots

}  // namespace engine::luck
