// The town, the days and the events.
#include "engine/base/Clock.h"
#include "engine/nodes/Sprite.h"
#include "fates/Surprises.h"
#include "frame/globals/LiveEvents.h"
#include "map/MapLayout.h"

namespace {

constexpr int Cottage = 6004;

// Only leaves the window's number in a global, so the window comes up while the test plays on and
// not within the call.
auto opens(int window) {
    return [window](Fates&) { g_openSpecificLayout = window; };
}

const std::vector<Surprise> surprises{
    {.name = "RenovatesAHouse",
     .open =
         [](Fates& f) {
             MapLayout& map = *f.hub().mapLayer();
             const auto ruin = findBy(map.placedTiles(), &mapTileClass::tileId, Cottage);
             // Brings the middle of the house to 243,99, which has to agree with place below, as
             // the finger taps there. A house seen at 300,150 moves the map by -57,-51.
             map.setPosition(map.position() + Vec2{243, 99} - ruin->sprite->worldBox().center());
         },
     .place = "243,99",
     .seconds = 0,
     .changes = {"tools"},
     .prepare = [](Fates& f) { f.server().player().set("map0", "0|0|6004--64-64-0-0-2-0|0"); }},
    {.name = "SignsInWithoutTheVideo",
     .open =
         [](Fates& f) {
             // A day passes on the server, and the client's own notes of having signed in are
             // wiped before the player arrives again, so that signing in is due once more.
             f.server().command("clock +1d");
             g_signedStatus.clear();
             g_dailySignFinish = false;
             f.arriveGreeted();
             f.play(2);
         },
     .come =
         [](Fates& f) {
             // A sign-in window left from the greeting is taken away first, so that the one tapped
             // is the one opened here.
             f.hub().removeChild("SignLayout_UI");
             f.hub().openWindow(OpenLayout::DailySignIn, false);
         },
     .place = "ItemBaseBtn",
     .seconds = 0,
     .changes = {"signedDays"}},
    {.name = "Stamps",
     .open = [](Fates&) {},
     .come = opens(OpenLayout::FoodCollector),
     .place = "159,28",
     .seconds = 0.3f,
     .changes = {"stampedCells"}},
    {.name = "BuysAnOfferOfTheTown",
     .open = [](Fates&) {},
     .come = opens(OpenLayout::MeetInTown),
     .place = "372,176",
     .seconds = 0.5f,
     .changes = {"meetPoints"},
     .prepare = [](Fates& f) { f.server().player().set("meetPoints", 8); }},
};

INSTANTIATE_TEST_SUITE_P(Town, Surprises, testing::ValuesIn(surprises), nameOfSurprise);

}  // namespace
