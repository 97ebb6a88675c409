// The capsule machine, its stamp shop and the wheel. A prize is tapped away over the button that has brought it.
#include "desktop/SampleWheel.h"
#include "fates/Surprises.h"
#include "gacha/wheel/LuckyWheel.h"

namespace {

void openMachine(Fates& f) { f.ask(OpenLayout::Gacha); }
// Filling comes first, as the wheel is opened on the sample prizes.
void openWheel(Fates& f) {
    fillSampleWheel();
    f.open<LuckyWheel>();
}

// A place may be a node's name instead of a point, here the very button that open has tapped. The
// 5 and 10 seconds in open give the capsule and the wheel time to bring their prize, so that it
// lies in front. BuysATicketForTheWheel empties the items, so the paid button has to offer a
// ticket.
const std::vector<Surprise> surprises{
    {.name = "DrawsAnotherCapsule",
     .open = [](Fates& f) { openMachine(f), f.tap("onceBtn"), f.play(5); },
     .place = "onceBtn",
     .seconds = 0,
     .changes = {"exclusiveDraws"}},
    {.name = "BuysCapsuleCoins",
     .open = openMachine,
     .come = [](Fates& f) { f.tap("buyCoin2Btn"); },
     .place = "282,74",
     .seconds = 0,
     .changes = {"diamonds"}},
    {.name = "TradesStamps",
     .open = [](Fates& f) { openMachine(f), f.tap("exchangeBtn"), f.play(1), f.tap("tabbar2"); },
     .place = "287,90",
     .seconds = 0,
     .changes = {"gachaPoints"}},
    {.name = "TurnsTheWheelAgain",
     .open = [](Fates& f) { openWheel(f), f.tap("freeLottoBtnLayout"), f.play(10); },
     .place = "freeLottoBtnLayout",
     .seconds = 0.2f,
     .changes = {"wheelTurns"}},
    {.name = "BuysATicketForTheWheel",
     .open = openWheel,
     .come = [](Fates& f) { f.tap("paidLottoBtnLayout"); },
     .place = "283,90",
     .seconds = 0,
     .changes = {"diamonds"},
     .prepare = [](Fates& f) { f.server().player().set("items", "0"); }},
};

// Shares the prefix Gacha with the deeds of the machine, which is allowed because Surprises is
// another suite.
INSTANTIATE_TEST_SUITE_P(Gacha, Surprises, testing::ValuesIn(surprises), nameOfSurprise);

}  // namespace
