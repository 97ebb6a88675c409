// What costs something may come up under a finger that taps on. Then nothing is spent; who looks first buys with one
// tap.
//
//     const std::vector<Surprise> surprises{
//         {.name = "ExchangesDiamonds",
//          .open = [](Fates& f) { ShopLayout::openAndBuy(Carpet), f.play(1); },
//          .place = "254,83",
//          .changes = {"diamonds"}},
//     };
//     INSTANTIATE_TEST_SUITE_P(Shop, Surprises, testing::ValuesIn(surprises), nameOfSurprise);
#pragma once

#include "fates/Fates.h"

struct Surprise {
    std::string name;
    std::function<void(Fates&)> open;          // from the free hub to just before it comes up
    std::function<void(Fates&)> come = {};     // what brings it, at once; left out: a tap on the same place does
    std::string place;                         // where it costs something
    float seconds = 1;                         // until it has come to rest there
    std::vector<std::string> changes = {};     // entries of the books, for who looks first
    std::string closes = {};                   // the window that is given up with it
    std::function<void(Fates&)> then = {};     // what brings it into the books
    std::function<void(Fates&)> prepare = {};  // the server's player, before the arrival
};

class Surprises : public Fates, public testing::WithParamInterface<Surprise> {};

inline std::string nameOfSurprise(const testing::TestParamInfo<Surprise>& surprise) { return surprise.param.name; }
