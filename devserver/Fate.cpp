/*
 * Gives the server its clock and its chance. now() is the followed clock, or else the machine's,
 * plus a settable lead; the texts for messages take that lead off again. Draws come from one
 * shared generator, which repeats its sequence from run to run until it is seeded.
 */
#include "devserver/Fate.h"

#include <ctime>
#include <numeric>
#include <random>

namespace devserver {
namespace {

std::function<int64_t()> followed;
int64_t ahead = 0;
std::mt19937_64 luck;

std::tm localDate(std::time_t time) {
    std::tm date{};
    localtime_r(&time, &date);
    return date;
}

}  // namespace

int64_t now() { return (followed ? followed() : std::time(nullptr)) + ahead; }
// The zone's offset is added before dividing, so that the number changes at local midnight: at
// UTC+8 that is 28800 seconds.
int64_t today() { return (now() + localDate(now()).tm_gmtoff) / Day; }
std::string milliseconds(int64_t time) { return std::to_string((time - ahead) * 1000); }
std::string inDays(int days) { return milliseconds(now() + days * Day); }

std::string dateText(int64_t time) {
    const std::tm date = localDate(time - ahead);
    char text[32];
    return {text, std::strftime(text, sizeof text, "%Y-%m-%d-%H-%M", &date)};
}

int64_t roll(int64_t sides) { return sides > 0 ? int64_t(luck() % uint64_t(sides)) : 0; }

// Weights 2, 18 and 80 give a roll from 0 to 99; a 5 leaves 3 after the first and -15 after the
// second, so index 1 is drawn.
size_t drawByWeight(const std::vector<int64_t>& weights) {
    int64_t left = roll(std::accumulate(weights.begin(), weights.end(), int64_t(0)));
    for (size_t i = 0; i < weights.size(); ++i) {
        if ((left -= weights[i]) < 0) return i;
    }
    // An empty list or one of zeros ends here, and for the empty one 0 is no valid index.
    return 0;
}

void fate::follow(std::function<int64_t()> clock) { followed = std::move(clock); }
void fate::setAhead(int64_t seconds) { ahead = seconds; }
void fate::seed(uint64_t seed) { luck.seed(seed); }

}  // namespace devserver
