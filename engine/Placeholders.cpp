// Stands in for parts that are being written; gone when they are here.
namespace engine {
namespace audio {
void step(float);
[[gnu::weak]] void step(float) {}
}  // namespace audio
}  // namespace engine
