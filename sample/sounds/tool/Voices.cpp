/*
 * Mixes notes into a buffer of samples and packs the buffer as a WAV file. For each sample, add
 * works out the moment within the note, asks the voice for its value and adds that to what is
 * already there. Overlapping notes may therefore exceed full volume, which asWav evens out at the
 * end.
 */
#include "Voices.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <map>
#include <numbers>

namespace {

constexpr float Turn = 2 * std::numbers::pi_v<float>;

// What an instrument gives at one moment: `turns` counts its waves, `time` its seconds, `part` runs from 0 to 1.
struct Moment {
    float turns, time, part, pitch;
};

// Only the fraction of a turn matters; dropping the whole turns keeps the sine's argument small
// and precise in a long note.
float wave(float turns) { return std::sin(Turn * (turns - std::floor(turns))); }

// Noise around a pitch, by a filter that rings a little.
class Breath {
  public:
    float operator()(float pitch) {
        _seed = _seed * 1664525 + 1013904223;
        const float noise = float(int32_t(_seed)) / 2147483648.f;
        // The cap on the pitch keeps tune at 2 * sin(30°) = 1 or below; with a much larger one the
        // two sums would grow without end.
        const float tune = 2 * std::sin(Turn / 2 * std::min(pitch, Rate / 6.f) / Rate);
        _low += tune * _band;
        _band += tune * (noise - _low - .5f * _band);
        return _band;
    }

  private:
    // Each note starts with a fresh Breath, so the same note gives the same noise every time.
    uint32_t _seed = 1;
    float _low = 0, _band = 0;
};

using Voice = float (*)(const Moment&, Breath&);
const std::map<std::string, Voice> voices{
    // A wooden bar, struck softly.
    {"wood",
     [](const Moment& now, Breath&) {
         // The overtone fades by seconds, to about 5% after 0.1, but the whole note by its part,
         // so a longer note rings longer.
         return (wave(now.turns) + .3f * wave(4 * now.turns) * std::exp(-30 * now.time)) * std::exp(-5 * now.part);
     }},
    {"bell",
     [](const Moment& now, Breath&) {
         return std::sin(Turn * now.turns + 1.2f * std::exp(-5 * now.part) * wave(3.5f * now.turns)) *
                std::exp(-4.5f * now.part);
     }},
    // A small mouth that says "hm" and "oh".
    {"voice",
     [](const Moment& now, Breath&) {
         // The root moves the peak to a quarter of the note: a quick rise, then a slow fall.
         const float swell = std::sin(Turn / 2 * std::sqrt(now.part));
         return (wave(now.turns) + .5f * wave(2 * now.turns) + .3f * wave(3 * now.turns) + .1f * wave(5 * now.turns)) *
                swell * .6f;
     }},
    {"motor",
     [](const Moment& now, Breath& breath) {
         // Rises over 0.12 seconds and falls over the last sixth of the note.
         const float swell = std::min({1.f, now.time / .12f, (1 - now.part) * 6});
         return (wave(now.turns) + .4f * wave(2.01f * now.turns) + .25f * breath(now.pitch * 6)) * swell * .7f;
     }},
    {"air", [](const Moment& now, Breath& breath) { return breath(now.pitch) * std::sin(Turn / 2 * now.part); }},
    {"rustle", [](const Moment& now, Breath& breath) { return breath(now.pitch) * std::exp(-5 * now.part); }},
};

// Lowest byte first, as WAV wants: 0x1234 in two bytes is 34 12.
void put(std::string& bytes, uint32_t value, int count) {
    for (int i = 0; i < count; ++i) bytes += char(value >> 8 * i);
}

}  // namespace

bool isVoice(const std::string& name) { return voices.contains(name); }

void add(std::vector<float>& sound, const Note& note, bool loops) {
    const Voice voice = voices.at(note.voice);
    const auto first = size_t(note.start * Rate), count = size_t(note.length * Rate);
    // A looping sound keeps its length, so it must have one before the call; a note that runs past
    // the end goes on at the start.
    if (!loops && sound.size() < first + count) sound.resize(first + count);
    constexpr float Edge = .004f * Rate;  // a wave that begins or ends at once is heard as a click
    Breath breath;
    float turns = 0;
    for (size_t i = 0; i < count; ++i) {
        const float part = float(i) / float(count);
        // Glides by equal ratios: from 200 to 800 it passes 400 halfway. Both pitches must be
        // above zero.
        const float pitch = note.from * std::pow(note.to / note.from, part);
        // Summed up step by step, so the wave stays unbroken while the pitch changes.
        turns += pitch / Rate;
        const float edges = std::min({1.f, float(i) / Edge, float(count - i) / Edge});
        sound[(first + i) % sound.size()] += voice({turns, float(i) / Rate, part, pitch}, breath) * edges * note.volume;
    }
}

std::string asWav(const std::vector<float>& sound) {
    // Sounds that peak below .8 keep their level; louder ones are scaled down to it, so a peak of
    // 1.6 is written as 26214.
    float loudest = .8f;
    for (const float sample : sound) loudest = std::max(loudest, std::abs(sample));
    std::string bytes = "RIFF";
    const auto size = uint32_t(sound.size() * 2);
    // The size counts what follows it: 4 bytes for "WAVE", 24 for the format, 8 for the data's
    // head, then the samples.
    put(bytes, 36 + size, 4);
    bytes += "WAVEfmt ";
    put(bytes, 16, 4);
    put(bytes, 1, 2);  // plain samples
    put(bytes, 1, 2);  // one channel
    put(bytes, Rate, 4);
    put(bytes, Rate * 2, 4);
    put(bytes, 2, 2);
    put(bytes, 16, 2);
    bytes += "data";
    put(bytes, size, 4);
    // Negative samples wrap to two's complement in the cast: -1 is written as FF FF.
    for (const float sample : sound) put(bytes, uint32_t(std::lround(sample / loudest * .8f * 32767)), 2);
    return bytes;
}
