// Before and after a level: starting it, stamina, upgrades, the shop's coins, and what a won level's video brings.
#include "desktop/Cook.h"
#include "desktop/DesktopActivity.h"
#include "engine/nodes/Label.h"
#include "fates/Surprises.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/LiveEvents.h"
#include "frame/services/AdManager.h"
#include "levelselect/ChoosePartLayout_UI.h"

namespace {

// Both windows and inner nodes are named by path; Settlement lies inside Result, so it can still
// be missing when Result is already open.
constexpr const char *Chooser = "ChoosePartLayout_UI", *Challenge = "RandomChallengeLayout";
constexpr const char *Result = "ResultLayout_UI", *Settlement = "ResultLayout_UI/SettlementLayout";

bool isOpen(const char* window) { return runningScene()->find(window); }
// The result window opens over the same gameScene, so the scene's name alone would also count a
// level that is over.
bool isInLevel() { return runningScene()->name() == "gameScene" && !isOpen(Result); }

// Asks done() before each step of 0.1 seconds, so a condition that already holds costs no time. It
// throws instead of using ASSERT, because a fatal assertion would only return from this helper and
// let the caller go on tapping in the wrong place.
void until(Fates& f, const std::function<bool()>& done, float seconds = 20) {
    for (float waited = 0; !done(); waited += 0.1f) {
        if (waited > seconds) throw std::runtime_error("waited in vain:\n" + f.tree().substr(0, 3000));
        f.play(0.1f);
    }
}

// --- Starting -----------------------------------------------------------------------------------------------------

void visitShop(Fates& f) {
    f.hub().openSpecificDrinkShop(1);
    until(f, [] { return isOpen(Chooser); });
    f.play(1);
}

// The gift is held off before the visit, as it may pop up on the way in. Whoever wants the gift
// calls visitShop directly, as meetTheGift does.
void openChooser(Fates& f) {
    AdManager::getInstance()->setRestTimes(0);  // no gift over it
    visitShop(f);
}

void openChallenge(Fates& f) {
    f.press("FunctionBtn5");
    f.play(2);
}

// Does nothing if the window is gone, as when the player is already in the level or has left for
// the hub. A lack window that is still open is closed first, so that it doesn't catch the tap
// meant for the button.
void start(Fates& f, const char* window, const char* button) {
    if (!isOpen(window)) return;
    if (f.shows("energyLackWindow")) f.tap("energyLackWindow/energyLackWindow/closeBtn");
    f.tap(button);
    until(f, isInLevel);
}

// Who has paid is in the level, or got the stamina back while away; else it can be started now.
auto begins(const char* window, const char* button) {
    // For Refused, happened is false: the player must still be outside, and start then has to get
    // in with a second try. For CutAtTheReply the server has heard the request, so the player must
    // be inside although the reply was lost, and start returns at once.
    return [=](Fates& f, bool happened) {
        if (f.fate.name != "HoursAway") {
            EXPECT_EQ(isInLevel(), happened);
        }
        start(f, window, button);
    };
}

// Used as a deed's prepare, which runs before the arrival, so the game starts out with the empty
// stamina.
void lackStamina(Fates& f) { f.server().player().set("stamina", 0); }

// Taps the button without the stamina for it and waits for the offer to buy some. All this belongs
// to open, so the deed itself is only the purchase.
auto askInVain(void (*open)(Fates&), const char* button) {
    return [=](Fates& f) {
        open(f);
        f.tap(button);
        until(f, [&] { return f.shows("diamondBaseBtn"); });
        f.play(1);
    };
}

// It comes every other time.
void meetTheGift(Fates& f) {
    // A chooser left from the round before is closed first, for the gift can only come with a new
    // visit. The flag is raised again before each visit, so no round depends on what the last one
    // did to it.
    startDesktopActivity();
    while (!f.shows("specialGfitLayout")) {
        if (isOpen(Chooser)) f.closeFront(), f.play(1);
        g_ad_couldMysteryGiftShow = true;
        visitShop(f);
    }
}

// --- Upgrades and coins -------------------------------------------------------------------------------------------

auto openTab(int tab, std::string entry = "") {
    // The captures are copies, because the returned function is kept in a deed and runs long after
    // openTab has returned. Without an entry it stops at the tab; with one it scrolls first, since
    // the entry may be out of view.
    return [=](Fates& f) {
        openChooser(f);
        f.tap("createClassify" + std::to_string(tab) + "/classifyBtn");
        if (entry.empty()) return;
        f.scrollTo(entry);
        f.tap(entry);
    };
}

std::string shopCoins(Fates& f) { return f.node<Label>("materialUpInfoLayout/createCoinLabel").text(); }

// The next step is on sale at once, and the coins that are shown are there; also in a chooser that is opened anew.
Deed improves(std::string name, int request, std::string list, int tab, std::string entry = "") {
    // The same function serves as the deed's open and as the way back for goesOn, so both end at
    // the same entry with its lvlUpBtn.
    const auto open = openTab(tab, entry);
    const auto goesOn = [=](Fates& f, bool happened) {
        // After the player has left, the chooser is closed, and the coin label can only be read
        // once it is open again.
        if (!isOpen(Chooser)) open(f);
        EXPECT_EQ(shopCoins(f), f.server().player().text("currency1"));
        // A missing button is right only if the step was bought and was the last one. A step that
        // was refused must still be on sale.
        if (!f.shows("lvlUpBtn")) {
            EXPECT_TRUE(happened) << "it isn't on sale any more";
            return;
        }
        // Buying once more proves that the game's idea of the next step is also the server's: if
        // the two disagreed, the entry would stay as it was.
        const std::string before = f.server().player().text(list);
        f.tap("lvlUpBtn");
        f.play(2);
        EXPECT_NE(f.server().player().text(list), before) << "what is on sale can't be bought";
    };
    return {.name = std::move(name),
            .request = request,
            .open = open,
            .act = [](Fates& f) { f.tap("lvlUpBtn"); },
            .then = goesOn,
            .changes = {list, "currency1"},
            .isOneOfMany = true};
}

// The whole way through the exchange window is in one function, so that repeats can walk it again
// from the material tab.
void sellOneCoin(Fates& f) {
    f.tap("exchangeBtn");
    f.tap("addBtn");
    f.tap("exchangeWindow/rightBtn");
}

// Works only while the coins don't pay for the step, for else no goldLackWindow opens for the
// second tap. The deed sees to that by setting currency1 to 1.
void buyMissingCoins(Fates& f) {
    f.tap("lvlUpBtn");
    f.tap("goldLackWindow/buyBtn");
}

// Does the same deed a second time and expects the coins to change again. If BuysShopCoins was
// refused, currency1 is still 1, the lack window opens as before, and this time the text must
// become something other than "1".
auto repeats(void (*act)(Fates&)) {
    return [=](Fates& f, bool happened) {
        if (!isOpen(Chooser)) openTab(ChoosePartLayout_UI::MaterialTab)(f);
        EXPECT_EQ(shopCoins(f), f.server().player().text("currency1"));
        // After a purchase that went through, act would find no lack window, so the step itself is
        // bought instead and nothing more is compared.
        if (act == buyMissingCoins && happened) return f.tap("lvlUpBtn");  // there are enough now
        const std::string before = f.server().player().text("currency1");
        act(f);
        f.play(2);
        EXPECT_NE(f.server().player().text("currency1"), before);
    };
}

// Each entry's open must stop just before the request that it names, for the books are compared
// from there on. Starting a level and starting the challenge both send 301 and differ only in the
// window they come from.
const std::vector<Deed> before{
    {.name = "StartsALevel",
     .request = 301,
     .open = openChooser,
     .act = [](Fates& f) { f.tap("beginBtn"); },
     .then = begins(Chooser, "beginBtn"),
     .changes = {"stamina"}},
    {.name = "StartsTheChallenge",
     .request = 301,
     .open = openChallenge,
     .act = [](Fates& f) { f.tap("beginBtn"); },
     .then = begins(Challenge, "beginBtn"),
     .changes = {"stamina"}},
    {.name = "BuysStamina",
     .request = 963,
     .open = askInVain(openChooser, "beginBtn"),
     .act = [](Fates& f) { f.tap("diamondBaseBtn"); },
     .then =
         [](Fates& f, bool happened) {
             // If nothing was bought, stamina is still 0 and there is no level to start.
             if (happened) start(f, Chooser, "beginBtn");
         },
     .changes = {"stamina", "diamonds"},
     .prepare = lackStamina},
    {.name = "BuysStaminaForTheChallenge",
     .request = 963,
     .open = askInVain(openChallenge, "beginBtn"),
     .act = [](Fates& f) { f.tap("diamondBaseBtn"); },
     .then =
         [](Fates& f, bool happened) {
             // The label can be read only while the player is still at the challenge. It is
             // compared before start, which spends stamina and would change the number.
             if (!isOpen(Challenge)) return;
             EXPECT_EQ(f.node<Label>("randomChallenge/staminaLabel").text(), f.server().player().text("stamina"));
             if (happened) start(f, Challenge, "beginBtn");
         },
     .changes = {"stamina", "diamonds"},
     .prepare = lackStamina},
    improves("ImprovesAMaterial", 320, "materials1", ChoosePartLayout_UI::MaterialTab),
    improves("SpeedsAMachineUp", 321, "machines1", ChoosePartLayout_UI::MachineTab),
    improves("AddsAMachine", 322, "machines1", ChoosePartLayout_UI::MachineTab, "createMaterialGrop0/createMaterial1"),
    improves("AddsADish", 323, "dishes1", ChoosePartLayout_UI::MachineTab, "createMaterialGrop3/createMaterial0"),
    {.name = "SellsShopCoins",
     .request = 1006,
     .open = openTab(ChoosePartLayout_UI::MaterialTab),
     .act = sellOneCoin,
     .then = repeats(sellOneCoin),
     .changes = {"coins", "currency1"}},
    {.name = "BuysShopCoins",
     .request = 1007,
     .open = openTab(ChoosePartLayout_UI::MaterialTab),
     .act = buyMissingCoins,
     .then = repeats(buyMissingCoins),
     .changes = {"diamonds", "currency1"},
     .prepare = [](Fates& f) { f.server().player().set("currency1", 1); }},
    {.name = "TakesTheMysteryGift",
     .request = 501,
     .open = meetTheGift,
     .act =
         [](Fates& f) {
             // The count is taken before the tap and waited for afterwards, because the request
             // needn't go out at once, and the Deeds test allows only about half a second more
             // before it insists that it was sent.
             const int asked = f.timesAsked(501);
             f.tap("specialGfitLayout/adbtn");
             until(f, [&] { return f.timesAsked(501) > asked; });
         },
     .changes = {"coins", "items"}},
};

// Chooser is here the prefix of the tests' names, taken as a bare word by the macro, and not the
// constant above.
INSTANTIATE_TEST_SUITE_P(Chooser, Deeds, testing::ValuesIn(before), nameOfDeed);

// Undoes the 0 from openChooser, which kept the gift away. The UpgradeLayout of each vain try is
// removed before the next, so they don't pile up, and the loop itself plays no time between tries.
void popUpTheGift(Fates& f) {
    AdManager::getInstance()->setRestTimes(10);
    while (!player::find("specialGfitLayout")) {
        f.scene().removeChild("UpgradeLayout");
        g_ad_couldMysteryGiftShow = true;
        ChoosePartLayout_UI::popupUpgradeLayout();
    }
}

// Where come is given, it brings up the window at the last moment; the entries without it already
// have it in front when open is done. Most places are points on the screen, so they must be
// measured anew if a window's layout changes.
const std::vector<Surprise> surprises{
    {.name = "DismissesTheGift",
     .open = [](Fates& f) { startDesktopActivity(), openChooser(f); },
     .come = popUpTheGift,
     .place = "20,150",
     .seconds = 0,
     .closes = "specialGfitLayout"},
    {.name = "StartsALevel", .open = meetTheGift, .place = "317,37", .seconds = 0, .changes = {"stamina"}},
    {.name = "TakesABoosterAlong",  // where stamina is bought
     .open = askInVain(openChooser, "beginBtn"),
     .place = "303,77",
     .seconds = 0,
     .changes = {"items"},
     .then = [](Fates& f) { f.tap("beginBtn"), until(f, isInLevel), f.play(1); },
     .prepare = lackStamina},
    {.name = "StartsTheChallengeDespiteTheWarning",
     .open = [](Fates& f) { openChallenge(f), g_player_extraRewardTime = 0; },
     .come = [](Fates& f) { f.tap("beginBtn"); },
     .place = "236,77",
     .seconds = 0,
     .changes = {"stamina"}},
    {.name = "Improves",
     .open = meetTheGift,
     .come = [](Fates&) { ChoosePartLayout_UI::popupUpgradeLayout(); },
     .place = "323,38",
     .seconds = 0,
     .changes = {"materials1"}},
    {.name = "SellsShopCoins",
     .open = openTab(ChoosePartLayout_UI::MaterialTab),
     .come = [](Fates& f) { f.tap("exchangeBtn"), f.tap("addBtn"); },
     .place = "279,90",
     .seconds = 0,
     .changes = {"coins"}},
    {.name = "BuysShopCoins",
     .open = openTab(ChoosePartLayout_UI::MaterialTab),
     .come = [](Fates& f) { f.tap("lvlUpBtn"); },
     .place = "240,97",
     .seconds = 0,
     .changes = {"diamonds"},
     .prepare = [](Fates& f) { f.server().player().set("currency1", 1); }},
};

// The prefix may be the same as for the deeds above, because it has to be unique only within one
// suite.
INSTANTIATE_TEST_SUITE_P(Chooser, Surprises, testing::ValuesIn(surprises), nameOfSurprise);

// --- After a level ------------------------------------------------------------------------------------------------

// One that has all its stars: others are counted in the town only.
void winALevel(Fates& f) {
    // Plays as far as the settlement in a real level, so the level's own 301 has been sent before
    // the deed begins. PlaysAgain is therefore judged by how much the count rises, not by the
    // count itself.
    startDesktopActivity();
    openChooser(f);
    f.scrollTo("createPart3");
    f.tap("createPart3");
    f.tap("beginBtn");
    // The scene can be there before play has begun, so g_game_start must be set as well before the
    // counters are touched.
    until(f, [] { return isInLevel() && g_game_start; });
    AdManager::getInstance()->setRestTimes(10);
    Cook::join(f.scene());
    // The four counters get 5000 and nothing remains of the limit, so the level can end as won
    // without being played through.
    g_earnedCoins = g_finishedCups = g_finishedCustomers = g_satisfiedCustomers = 5000, g_game_limitRemains = 0;
    // The end of a level may take far longer than the usual 20 seconds, hence 200.
    until(
        f, [] { return isOpen(Settlement); }, 200);
    f.play(3);
}

void leaveResult(Fates& f) { f.tap("SettlementLayout/closeBtn"); }

// Both the window and the level behind it must be left before the hub is reached, so each entry
// brings its own leave. For DoublesTheCoins the ad button must be gone if the coins were doubled
// and still be there if not; once the result is closed, nothing is left to check.
const std::vector<Deed> after{
    {.name = "PlaysAgain",
     .request = 301,
     .open = winALevel,
     .act = [](Fates& f) { f.tap("playAgainBtn"); },
     .leave = leaveResult,
     .then = begins(Result, "playAgainBtn"),
     .changes = {"stamina"}},
    {.name = "BuysStaminaToPlayAgain",
     .request = 963,
     .open = askInVain(winALevel, "playAgainBtn"),
     .act = [](Fates& f) { f.tap("diamondBaseBtn"); },
     .leave =
         [](Fates& f) {
             // The offer lies over the result and has to go first, but only if it is still there.
             if (f.shows("energyLackWindow")) f.tap("energyLackWindow/energyLackWindow/closeBtn");
             leaveResult(f);
         },
     .then =
         [](Fates& f, bool happened) {
             // Nothing is tapped here, so the purchase itself must lead into the next level. The
             // stamina of 1 in prepare is enough for the level that winALevel starts and too
             // little for another; with 0 it couldn't even begin.
             if (f.fate.isLeft) return;
             EXPECT_EQ(isInLevel(), happened);
         },
     .changes = {"stamina", "diamonds"},
     .prepare = [](Fates& f) { f.server().player().set("stamina", 1); }},
    {.name = "DoublesTheCoins",
     .request = 930,
     .open = winALevel,
     .act =
         [](Fates& f) {
             // As with the gift, the request may follow the tap with some delay, so act ends only
             // when it is out.
             f.tap("adBtnLayout");
             until(f, [&] { return f.timesAsked(930) > 0; });
         },
     .leave = leaveResult,
     .then = [](Fates& f, bool happened) { EXPECT_TRUE(!isOpen(Result) || f.shows("adBtnLayout") != happened); },
     .changes = {"currency1"}},
};

INSTANTIATE_TEST_SUITE_P(Result, Deeds, testing::ValuesIn(after), nameOfDeed);

}  // namespace
