// What a player does in a level. Nobody comes there but who is put there.
#include "desktop/DesktopActivity.h"
#include "fates/Surprises.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "level/gameScene.h"
#include "level/rules/Goals.h"
#include "shop/ShopLayout.h"
#include "support/Books.h"

namespace {

// Dereferences the scene pointer without a check, so it needs a level that has been opened.
// begin() calls it right after openLevel(), before another frame has been played.
gameScene& level() { return *gameScene::_instance; }

// Plays in steps of 0.1 s, at most 300 of them, so it gives up after 30 s of game time. The
// condition is looked at before the first step, and one that already holds costs no time. It is
// asked once more at the end, so it must not change anything. A failure is recorded, but the
// caller goes on.
void until(Fates& f, const std::function<bool()>& done) {
    for (int i = 0; i < 300 && !done(); ++i) f.play(0.1f);
    EXPECT_TRUE(done()) << "waited in vain";
}

constexpr int Late = 17;  // with the whole kitchen
constexpr int Won = 12;

// Opens a level of the first shop in which nothing disturbs the deed, and returns once its clock
// runs. The values are written into the shared table itself, so this must come before openLevel(),
// and a later look at the same entry finds them too.
void begin(Fates& f, int number = Late) {
    constexpr int Shop = 1;
    for (const auto& definition : g_allStageLvlInfos) {
        if (definition->stageId != Shop || definition->lvlId != number) continue;
        // With 999 as interval and limit, neither further guests nor the end of the level get in
        // the way of waits that take up to 30 s. The rule for failing is set as well, since
        // breakTheRule() counts on it.
        definition->customerInterval = 999;
        definition->limitNum = 999;
        definition->failType = std::to_string(Fail::Discarded);
    }
    gallery::openLevel(Shop, number);
    // Before "timeOut" is scheduled the level isn't being played yet, and a tap or an event would
    // come too early.
    until(f, [] { return level().isScheduled("timeOut"); });
}

// begin() keeps guests away, so a deed that needs one puts it there by hand. It also marks the
// game as being played.
void addGuest() {
    level().createCustomerByOrderList(1, 1, "201,206", 999, 999);
    g_game_playing = true;
}

// The order matters: each tap brings up the button that the next one needs, from the level through
// the pause to the question whether to leave.
void leaveByThePauseMenu(Fates& f) {
    for (const char* button : {"pauseBtn", "returntownBtn", "OutLayout/backBtn"}) f.tap(button);
}

// Sends the steps as events instead of cooking them, so no finger is needed. It works on a level
// that begin() has given Fail::Discarded as its rule.
void breakTheRule(Fates&) {
    for (const char* step : {"x-811-0,201", "x-812"}) dispatchEvent("SpecialEvent", step);
}

// Returns with the fail window up. The button can be seen a little before the window has come to
// rest, so 0.6 s more are played before somebody taps there.
void loseByTheRule(Fates& f, int number) {
    begin(f, number);
    breakTheRule(f);
    until(f, [&] { return f.shows("diamondsBtn"); });
    f.play(0.6f);
}

// Sets the state of a won level: 1000 coins earned and a limit already below zero. Nothing happens
// in here; the level notices in the frames after it, so the caller has to play on.
void win(Fates&) {
    g_earnedCoins = 1000;
    g_game_limitRemains = -1;
}

// The level plays, or it is lost and can be tried again.
void expectPlay(Fates& f, bool plays) {
    // A deed may have ended in the hub, where there is no level left to look at.
    if (MainScene::running()) return;
    const int before = g_game_limitRemains;
    f.play(2);
    // Two seconds of play must lower what remains of the limit if the level goes on. In a lost
    // level it stands still, and the button to try again is there instead.
    EXPECT_EQ(g_game_limitRemains < before, plays);
    EXPECT_EQ(f.shows("againBtn"), !plays);
}

// No prop stays dead in the column.
void expectAnotherUse(Fates& f, bool) {
    if (MainScene::running()) return;
    const int asked = f.timesAsked(991);
    f.tap("prop100001");
    f.play(1);
    // Exactly one more request: none would mean a dead prop, two that a single tap was sent twice.
    EXPECT_EQ(f.timesAsked(991), asked + 1);
}

// What works is ticked in the pause menu, and what doesn't can be picked again.
void expectTicked(Fates& f, bool works) {
    if (MainScene::running()) return;
    f.tap("pauseBtn");
    // The tick and the number exclude each other. If the server took the prop, 100003 carries the
    // tick; if not, it shows its number again.
    EXPECT_EQ(f.shows("checkIcon100003"), works);
    EXPECT_EQ(f.shows("prop100003/numberBase"), !works);
}

// In each row open leads up to the moment before the request, act makes the game send it, and then
// looks at the screen once the outcome is known. WinsALevel must stay the last row, because the
// PausedLevel suite below leaves out the last one by position.
const std::vector<Deed> deeds{
    {.name = "CalmsTheGuests",
     .request = 991,
     .open = [](Fates& f) { begin(f), addGuest(), f.play(0.5f); },
     .act = [](Fates& f) { f.tap("prop100001"); },
     .leave = leaveByThePauseMenu,
     .then = expectAnotherUse,
     .changes = {"items"},
     .isOneOfMany = true,
     .prepare = [](Fates& f) { f.server().player().set("items", "100001-9"); }},
    {.name = "UsesAPropFromThePause",
     .request = 991,
     .open = [](Fates& f) { begin(f), f.tap("pauseBtn"), f.tap("prop100003"); },
     .act = [](Fates& f) { f.tap("continueBtn"); },
     .leave = leaveByThePauseMenu,
     .then = expectTicked,
     .changes = {"items"}},
    {.name = "BuysAPropInTheLevel",
     .request = 980,
     .open = [](Fates& f) { begin(f), f.tap("prop100004/addBTn"); },
     .act = [](Fates& f) { f.tap("QuickBuyLayout/prop100004[2]/buyBtn"); },
     .leave = leaveByThePauseMenu,
     .then = [](Fates& f,
                bool happened) { EXPECT_TRUE(MainScene::running() || f.shows("prop100004/addBTn") == !happened); },
     .changes = {"items", "diamonds"},
     .prepare = [](Fates& f) { f.server().player().set("items", "100001-3,100003-2"); }},
    {.name = "BuysAPropInThePause",
     .request = 980,
     .open = [](Fates& f) { begin(f), f.tap("pauseBtn"), f.tap("PauseLayout/prop100006/addBTn"); },
     .act = [](Fates& f) { f.tap("QuickBuyLayout/prop[2]/buyBtn"); },
     .leave = leaveByThePauseMenu,
     .changes = {"items", "diamonds"},
     .prepare = [](Fates& f) { f.server().player().set("items", "100001-3,100003-2"); }},
    {.name = "GoesOnForDiamonds",
     .request = 921,
     .open = [](Fates& f) { loseByTheRule(f, Late); },
     .act = [](Fates& f) { f.tap("diamondsBtn"); },
     .leave = leaveByThePauseMenu,
     .then = expectPlay,
     .changes = {"diamonds"}},
    {.name = "WinsALevel",
     .request = 310,
     .open = [](Fates& f) { begin(f, Won); },  // once more: the hub asks for new stars only when the player is back
     .act = [](Fates& f) { win(f), f.play(0.6f); },
     .leave =
         [](Fates& f) {
             // The way back to town is offered some time after the win, so the button is awaited
             // for up to 30 s before it is tapped.
             until(f, [&] { return f.shows("loadingPage/townBtn"); });
             f.tap("townBtn");
         }},
};

INSTANTIATE_TEST_SUITE_P(Level, Deeds, testing::ValuesIn(deeds), nameOfDeed);

// --- Under the finger of who is still cooking ------------------------------------------------------------------------

void beginToWin(Fates& f) { begin(f, Won); }
void pause(Fates& f) { begin(f), f.tap("pauseBtn"); }

// Here come brings a window up over a level in play, and place is a fixed point on the screen, so
// a button that moves in its layout must be followed here. A button that spends something has its
// row name that in changes; one that merely shuts a window names the window in closes. Windows
// that follow a win take the longest to arrive, hence 2.6 and 3.1 s against 0 for those that a tap
// opens.
const std::vector<Surprise> surprises{
    {.name = "GoesOnForDiamonds",
     .open = [](Fates& f) { begin(f); },
     .come = breakTheRule,
     .place = "270,90",
     .seconds = 1.4f,
     .changes = {"diamonds"}},
    {.name = "GivesUp",
     .open = [](Fates& f) { begin(f); },
     .come = breakTheRule,
     .place = "350,202",
     .seconds = 1.4f,
     .closes = "FailLayout"},
    {.name = "TriesAgain",
     .open = [](Fates& f) { loseByTheRule(f, Won); },
     .come = [](Fates& f) { f.tap("FailLayout/closeBtn"); },
     .place = "252,45",
     .seconds = 1,
     .changes = {"stamina"}},
    {.name = "PlaysAgain", .open = beginToWin, .come = win, .place = "240,48", .seconds = 2.6f, .changes = {"stamina"}},
    {.name = "LeavesTheResult",
     .open = beginToWin,
     .come = win,
     .place = "350,48",
     .seconds = 3.1f,
     .closes = "SettlementLayout"},
    {.name = "BuysABooster",
     .open = [](Fates& f) { begin(f); },
     .come = [](Fates& f) { f.tap("prop100004/addBTn"); },
     .place = "279,86",
     .seconds = 0,
     .changes = {"diamonds"},
     .prepare = [](Fates& f) { f.server().player().set("items", "100001-3"); }},
    {.name = "PicksABooster",
     .open = [](Fates& f) { begin(f); },
     .come = [](Fates& f) { f.tap("pauseBtn"); },
     .place = "217,120",
     .seconds = 0,
     .changes = {"items"},
     .then = [](Fates& f) { f.tap("continueBtn"), f.play(1); }},
    {.name = "LeavesTheLevel",
     .open = pause,
     .come = [](Fates& f) { f.tap("returntownBtn"); },
     .place = "279,92",
     .seconds = 0,
     .closes = "OutLayout"},
};

INSTANTIATE_TEST_SUITE_P(Level, Surprises, testing::ValuesIn(surprises), nameOfSurprise);

// --- In a pause -----------------------------------------------------------------------------------------------------

auto askInThePausedShop(int goods) {
    // The number is captured by value, because the function is kept in a table and runs long after
    // this call has returned.
    return [goods](Fates& f) {
        startDesktopActivity();
        begin(f), f.tap("pauseBtn");
        // The level is paused first and the shop opened above it, so the purchase is answered
        // while the level stands still.
        ShopLayout::openAndBuy(goods), f.play(1);
    };
}

// These rows have no leave, then or changes, since the test below uses just prepare, open and act.
const std::vector<Deed> shopping{
    {.name = "BuysInTheShop",
     .request = 980,
     .open = askInThePausedShop(100006),
     .act = [](Fates& f) { f.tap("confirmBuyLayout/buyBtn"); }},
    {.name = "WatchesAVideoInTheShop",
     .request = 501,
     .open = askInThePausedShop(shop::GoodsId::RandomItem),
     .act =
         [](Fates& f) {
             f.tap("confirmBuyLayout/buyBtn");
             // The request follows the video, not the tap. Without this wait the test would look
             // for an outstanding answer before anything had been asked.
             until(f, [&] { return f.timesAsked(501) > 0; });
         }},
};

// Adds nothing to its base. A type of its own gives these rows their own test, and the tests
// written for Deeds don't run on them.
struct PausedLevel : Deeds {};

// The answer takes 0.6 s. After 0.3 s the level is paused, and game and server must still differ,
// which shows that the answer is on its way. Another 1.5 s pass in the pause, and by then the game
// must have counted it without being continued.
TEST_P(PausedLevel, CountsAtOnceWhatIsAnsweredThere) {
    const Deed& deed = GetParam();
    if (deed.prepare) deed.prepare(*this);
    arrive();
    deed.open(*this);
    link().answerAfter(0.6f);
    deed.act(*this);
    play(0.3f);
    // Some deeds end in a pause already, such as those in the shop, and need no second tap on the
    // button.
    if (g_game_pause == 0) tap("pauseBtn");
    EXPECT_NE(differencesFrom(server().player()), "") << "it was answered before the pause";
    play(1.5f);
    EXPECT_EQ(differencesFrom(server().player()), "");
}

// But for the win, after which there is nothing to pause.
INSTANTIATE_TEST_SUITE_P(Level, PausedLevel, testing::ValuesIn(deeds.begin(), deeds.end() - 1), nameOfDeed);
INSTANTIATE_TEST_SUITE_P(Shop, PausedLevel, testing::ValuesIn(shopping), nameOfDeed);

}  // namespace
