// What becomes of the player's belongings by each request that may change them: the states to ask for again, and what
// it costs. After a request that isn't listed here nothing is asked for again.
#pragma once

#include <string>
#include <vector>

namespace requestTable {

// States, by the request that asks for them.
enum State : int {
    Player = 200,
    Progress = 306,
    Props = 990,
    Stock = 411,
    Town = 108,
    Ads = 500,
    Levels = 302,
    Looks = 111,
    Pets = 112,
    Customers = 1014,
    Themes = 1021,
    SignInDays = 923,
    EventSignInDays = 890,
    StampCard = 892,
    IceCreamTiers = 900,
    FestivalTiers = 1015,
    MeetInTown = 800,
    WeeklyShare = 806,
    DrawsLeft = 899,
    Achievements = 1002,  // read by their own window while that is open
    Tasks = 661,          // read on arrival
};
bool isState(int request);

bool isListed(int request);
const std::vector<int>& statesAfter(int request);  // what it may have changed; none when it isn't listed
bool mayChange(int request, int state);
bool isCutShort(const std::string& reply);  // a success that lacks fields

// What the player pays with: diamonds, stamina, each kind of prop, ... A request may cost one of several.
std::vector<int> pursesFor(int request, const std::vector<std::string>& arguments);
int heldIn(int purse);
int stateThatTells(int purse);

}  // namespace requestTable
