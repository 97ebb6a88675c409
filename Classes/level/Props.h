// The props that help in a level, by the numbers that the server and the tables know them by.
#pragma once

#include <array>

namespace Prop {

enum Id {
    CalmAll = 100001,
    InstantComplete = 100002,
    DoubleCoins = 100003,
    CalmOne = 100004,
    ServeOne = 100005,
    AutoSubmit = 100006,
    NeverSpoil = 100007,
};

inline constexpr std::array<int, 3> AtOnce{CalmAll, CalmOne, ServeOne};  // the column's, from its top
inline constexpr std::array<int, 4> Lasting{AutoSubmit, DoubleCoins, NeverSpoil, InstantComplete};  // the pause menu's

}  // namespace Prop
