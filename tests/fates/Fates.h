// Nothing is lost or doubled, whatever becomes of a reply: each thing that a player can do meets each fate.
//
//     const std::vector<Deed> deeds{
//         {.name = "BuysAnOutfit",
//          .request = 980,
//          .open = [](Fates& f) { f.ask(OpenLayout::Shop); ... },
//          .act = [](Fates& f) { f.tap("confirmBuyLayout/buyBtn"); },
//          .then = [](Fates& f, bool happened) { EXPECT_EQ(f.sees("owned"), happened); }},
//     };
//     INSTANTIATE_TEST_SUITE_P(Shop, Fates, everyFateOf(deeds), nameOfFate);
//
// Each begins with the veteran in the free hub. After the deed 35 seconds pass, in which other frames of the server
// lift the waiting layer. Then, on the spot, the deed was sent once, the server's books have changed unless it was
// refused, and the game holds what they hold. At last the player gets back into a free hub.
#pragma once

#include "support/Hub.h"

class Fates;

struct Deed {
    std::string name;
    int request = 0;
    std::function<void(Fates&)> open;        // from the free hub to where it is done
    std::function<void(Fates&)> act;         // the tap that sends the request
    std::function<void(Fates&)> leave = {};  // instead of closing what is in front
    // What the player sees afterwards, in the same place or, where they have left, in the free hub or the next level.
    std::function<void(Fates&, bool happened)> then = {};
    std::vector<std::string> changes = {};     // entries of the books; empty: any will do
    std::vector<std::string> except = {};      // fates that can't meet it; say why in a comment
    std::function<void(Fates&)> prepare = {};  // the server's player, before the arrival
};

struct Fate {
    const char* name;
    const char* command;  // for the stand-in
    bool isLeft = false;  // the player goes away while the reply is out
    bool happens = true;
};

class Fates : public BeforeHub, public testing::WithParamInterface<std::pair<Deed, Fate>> {
  public:
    using BeforeHub::ask;
    using BeforeHub::closeFront;
    using BeforeHub::dismissPopups;
    using BeforeHub::hub;
    using BeforeHub::open;
    using BeforeHub::play;
    using BeforeHub::press;
    using BeforeHub::scene;
    using BeforeHub::scrollTo;
    using BeforeHub::sees;
    using BeforeHub::server;
    using BeforeHub::shows;
    using BeforeHub::tap;
    using BeforeHub::tree;
    using BeforeHub::tryTap;
    using BeforeHub::type;
    template <class T = Node>
    T& node(std::string_view path) const {
        return BeforeHub::node<T>(path);
    }

    void arriveGreeted() { arrive(WithPopups); }
    void pass(float seconds);  // while the server says something now and then
    void takeRewards();        // the windows that show them ask for what they have changed when they close
    int timesAsked(int request);
};

auto everyFateOf(const std::vector<Deed>& deeds) -> decltype(testing::ValuesIn(std::vector<std::pair<Deed, Fate>>()));
std::string nameOfFate(const testing::TestParamInfo<std::pair<Deed, Fate>>& info);
