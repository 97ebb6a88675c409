// The kinds of limits, losses, ways in and goals, as the server numbers them.
#pragma once

namespace Limit {
enum Kind { Time = 0, Customers = 1 };
}
namespace Fail {
enum Kind { None = 0, Discarded = 3, CustomerLeft = 4, Spoiled = 5 };
}
namespace Entry {
enum Kind { Normal = 0, Hard = 1, Challenge = 2 };
}

struct Goal {
    enum Kind { Coins, Cups, Customers, Satisfied, Combo, Angry, OverCooked, Discarded };
    int kind = Coins;
    int value = 0;

    bool isToAvoid() const { return kind > Combo; }  // kept while its counter stays below the value
    bool operator==(const Goal&) const = default;
};
