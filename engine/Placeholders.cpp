// Stands in for parts that are being written; gone when they are here.
#include "engine/Touch.h"

namespace engine {
namespace touches {
[[gnu::weak]] void cancelAll() {}
}  // namespace touches
namespace audio {
void step(float);
[[gnu::weak]] void step(float) {}
}  // namespace audio
}  // namespace engine
