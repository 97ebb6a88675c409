// The server's time and its luck. Commands set both, so that tomorrow and a draw can be played again.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace devserver {

inline constexpr int64_t Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

int64_t now();    // seconds since 1970
int64_t today();  // days since then, in this machine's time zone

// Times for messages. No command moves the game's own clock, so they are told by that: what has ended here lies in
// the game's past too.
std::string milliseconds(int64_t time);
std::string inDays(int days);        // in milliseconds
std::string dateText(int64_t time);  // as activities give them: "2024-05-01-10-00"

int64_t roll(int64_t sides);                               // from 0 to sides - 1
size_t drawByWeight(const std::vector<int64_t>& weights);  // an index

namespace fate {

void follow(std::function<int64_t()> clock);  // null: the machine's
void setAhead(int64_t seconds);               // of that clock
void seed(uint64_t seed);

}  // namespace fate
}  // namespace devserver
