// Nothing is lost or doubled, whatever becomes of a reply or of the link: each thing that a player can do meets each
// fate.
//
//     const std::vector<Deed> deeds{
//         {.name = "BuysAnOutfit",
//          .request = 980,
//          .open = [](Fates& f) { f.ask(OpenLayout::Shop); ... },
//          .act = [](Fates& f) { f.tap("confirmBuyLayout/buyBtn"); },
//          .then = [](Fates& f, bool happened) { EXPECT_EQ(f.sees("owned"), happened); }},
//     };
//     INSTANTIATE_TEST_SUITE_P(Shop, Deeds, testing::ValuesIn(deeds), nameOfDeed);
//
//     ONLY=Tunnel ./check fates -R BuysAnOutfit     plays one of them alone
//
// Each begins with the veteran in the free hub. After the deed time passes, in which other frames of the server lift
// the waiting layer and a broken link comes back. Then, on the spot, the deed was sent once, the server's books have
// changed if it was heard and not refused, and the game holds what they hold. At last the player gets back into a free
// hub. A finger that goes on tapping the same place changes nothing more.
#pragma once

#include "support/LinkedHub.h"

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
    bool isSaved = false;                      // the game tells it anew until the server has heard it
    bool isOneOfMany = false;                  // the same button offers the next one, and each tap chooses that
    std::vector<std::string> except = {};      // fates that can't meet it; say why in a comment
    std::function<void(Fates&)> prepare = {};  // the server's player, before the arrival
};

struct Fate {
    std::string name;
    std::function<void(Fates&, int request)> befall = {};  // before the deed
    std::function<void(Fates&)> after = {};                // while its reply is under way
    float seconds = 35;                                    // until all has come to rest
    bool isLeft = false;                                   // the player goes away while the reply is out
    bool happens = true;
    bool isAnswered = true;   // in the end
    bool isTappedOn = false;  // the finger doesn't wait for the answer, nor stops with it
};

// What the deeds can do.
class Fates : public LinkedHub {
  public:
    using LinkedHub::ask;
    using LinkedHub::closeFront;
    using LinkedHub::dismissPopups;
    using LinkedHub::hub;
    using LinkedHub::link;
    using LinkedHub::open;
    using LinkedHub::play;
    using LinkedHub::press;
    using LinkedHub::scene;
    using LinkedHub::scrollTo;
    using LinkedHub::sees;
    using LinkedHub::server;
    using LinkedHub::shows;
    using LinkedHub::tap;
    using LinkedHub::tree;
    using LinkedHub::tryTap;
    using LinkedHub::type;
    template <class T = Node>
    T& node(std::string_view path) const {
        return LinkedHub::node<T>(path);
    }

    void arriveGreeted() { arrive(WithPopups); }
    void pass(float seconds);  // while the server says something now and then
    void takeRewards();        // the windows that show them ask for what they have changed when they close
    int timesAsked(int request) { return link().timesSent(request); }

    Fate fate;
};

class Deeds : public Fates, public testing::WithParamInterface<Deed> {};

inline std::string nameOfDeed(const testing::TestParamInfo<Deed>& deed) { return deed.param.name; }
