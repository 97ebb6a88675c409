/*
 * Plays the capsule machine, its stamp shop, the wheel and the recharge gifts through the fates,
 * and checks that each window shows what the server's books hold. Most deeds share their last
 * step: showsThePrizes looks for the prize and passes on to showsTheServersCounts, while closes
 * checks a purchase by whether its question is gone. The last steps must cope with a player who
 * has left, so they either open the window again or skip what can't be seen. Draws from the
 * machine and turns of the wheel send the same request, 897, so open decides which one is meant.
 */
#include "desktop/SampleWheel.h"
#include "fates/Fates.h"
#include "frame/globals/Player.h"
#include "gacha/machine/GachaLayout.h"
#include "gacha/wheel/LuckyWheel.h"

namespace {

// The key of these coins in the items entry, where it stands before the amount, as in "100009-4".
constexpr const char* ExclusiveCoins = "100009";

void openMachine(Fates& f) { f.ask(OpenLayout::Gacha); }

// The bar, and the turns until the promised prize.
void showsTheServersCounts(Fates& f, bool) {
    // Whether the deed happened doesn't matter here: the labels must agree with the books either
    // way, also in a machine that is opened anew.
    if (!f.shows("GachaLayout")) openMachine(f);
    devserver::Player& player = f.server().player();
    EXPECT_EQ(f.node<Label>("resLayout/numLabel1").text(), player.text("freeTickets"));
    EXPECT_EQ(f.node<Label>("resLayout/numLabel2").text(), std::to_string(player.count("items", ExclusiveCoins)));
    while (f.shows("GachaLayout/BuyGachaCoinsLayout")) f.closeFront();
    const auto turnsLeft = [&] { return f.node<Label>("restTimesLabel").text(); };
    // The blanks on both sides belong to the match: after 3 exclusive draws it looks for " 37 ",
    // and a bare "7" couldn't pass for it.
    const auto promised = [&](const char* counter, int promise) {
        return " " + std::to_string(promise - player.number(counter)) + " ";
    };
    // The two counters belong to different pools, so the right one must be in front before its
    // text is read. The next tap leads from there to the common pool, whose promise is 60.
    if (!f.shows("Pool2Layout")) f.tap("nextPoolBtn");
    EXPECT_THAT(turnsLeft(), testing::HasSubstr(promised("exclusiveDraws", 40)));
    f.tap("nextPoolBtn");
    EXPECT_THAT(turnsLeft(), testing::HasSubstr(promised("draws", 60)));
}

// They fall out of the machine, or stand in the list where nobody has told them.
void showsThePrizes(Fates& f, bool happened) {
    const auto shown = [&] { return f.shows("GetPrizeLayout") || f.shows("RecordLayout"); };
    // A finger that taps on may have closed the prize already, so only the counts are checked
    // then.
    if (f.shows("GachaLayout") && !f.fate.isTappedOn) {
        EXPECT_EQ(shown(), happened);
    }
    // Prizes lie over the machine and are closed before its buttons are tapped.
    for (int popups = 0; popups < 3 && shown(); ++popups) f.closeFront();
    showsTheServersCounts(f, happened);
}

// The question must stay open if nothing was bought, so that the player can try again. If neither
// machine nor wheel is in front, the player has left and there is nothing to check.
std::function<void(Fates&, bool)> closes(const char* question) {
    return [question](Fates& f, bool bought) {
        if (f.shows("GachaLayout") || f.shows("LuckyWheel")) {
            EXPECT_EQ(f.shows(question), !bought);
        }
    };
}

// The wheel is filled before it is opened, so that it finds its prizes when it is built.
void openWheel(Fates& f) {
    fillSampleWheel();
    f.open<LuckyWheel>();
}
void closeWheel(Fates& f) { f.node<Widget>("LuckyWheel/content/closeBtn").click(), f.play(1); }

void closeGifts(Fates& f) { f.node<Widget>("giftLayout/closeLayout").click(), f.play(1); }

// BuysTheMissingCoins starts with 4 exclusive coins, too few for ten draws, so tenceBtn leads to
// the question instead of drawing.
const std::vector<Deed> deeds{
    {.name = "DrawsACapsule",
     .request = 897,
     .open = openMachine,
     .act = [](Fates& f) { f.tap("onceBtn"); },
     .then = showsThePrizes,
     .changes = {"exclusiveDraws", "items"}},
    {.name = "DrawsForCommonCoins",
     .request = 897,
     .open = [](Fates& f) { openMachine(f), f.tap("nextPoolBtn"); },
     .act = [](Fates& f) { f.tap("tenceBtn"); },
     .then = showsThePrizes,
     .changes = {"draws", "freeTickets"}},
    {.name = "BuysCapsuleCoins",
     .request = 980,
     .open = [](Fates& f) { openMachine(f), f.tap("buyCoin2Btn"); },
     .act = [](Fates& f) { f.tap("BuyGachaCoinsLayout/buyBtn"); },
     .then = [](Fates& f, bool bought) { closes("BuyGachaCoinsLayout")(f, bought), showsTheServersCounts(f, bought); },
     .changes = {"diamonds", "items"}},
    {.name = "BuysTheMissingCoins",
     .request = 980,
     .open = [](Fates& f) { openMachine(f), f.tap("tenceBtn"); },
     .act = [](Fates& f) { f.tap("yesBtn"); },
     .then = closes("LackGachaCoinLayout"),
     .changes = {"diamonds", "items"},
     .prepare = [](Fates& f) { f.server().player().set("items", "100009-4"); }},
    {.name = "ExchangesStamps",
     .request = 1026,
     .open =
         [](Fates& f) {
             openMachine(f), f.tap("exchangeBtn"), f.play(1);
             f.tap("tabbar4"), f.tap("bigSv/item");
         },
     .act = [](Fates& f) { f.tap("yesBtn"); },
     .then =
         [](Fates& f, bool exchanged) {
             // The points are compared first, then the tab is tapped again so that the list is in
             // front when the mark for an owned item is looked for.
             if (!f.shows("GachaShop")) return;
             EXPECT_EQ(f.node<Label>("GachaShop/content/resLayout/numLabel").text(),
                       f.server().player().text("gachaPoints"));
             f.tap("tabbar4");
             EXPECT_EQ(f.sees("已拥有"), exchanged);
         },
     .changes = {"gachaPoints", "customers"}},
    {.name = "TurnsTheWheel",
     .request = 897,
     .open = openWheel,
     .act = [](Fates& f) { f.tap("freeLottoBtnLayout"); },
     .leave = closeWheel,
     .then =
         [](Fates& f, bool happened) {
             if (!f.shows("LuckyWheel")) return;
             EXPECT_EQ(f.node<Label>("freeLottoBtnLayout/numLabel").text(), f.server().player().text("freeTickets"));
             // Without an answer the wheel can't stop at a prize, so a turn that did happen must
             // be told by the record window, and one that didn't must not be.
             if (!f.fate.isAnswered && f.fate.name != "KeptForTheNextLink") {  // which brings the answer after all
                 EXPECT_EQ(f.shows("popupRecordWindow"), happened);
             }
         },
     .changes = {"freeTickets", "wheelTurns"}},
    {.name = "ClaimsThreeMarks",
     .request = 898,
     .open =
         [](Fates& f) {
             openWheel(f);
             LuckyWheel& wheel = f.node<LuckyWheel>("LuckyWheel");
             // Puts one mark of each of three colors straight into the wheel, without turning it,
             // and then refreshes the layout that holds claimBtn.
             for (const int color : {1, 2, 3}) wheel.updateRecordedPrize(0, color);
             wheel.updateRewardLayout();
         },
     .act = [](Fates& f) { f.tap("claimBtn"); },
     .leave = closeWheel,
     .changes = {"diamonds"}},
    {.name = "BuysATicketForTheWheel",
     .request = 980,
     .open =
         [](Fates& f) {
             openWheel(f);
             f.tap("paidLottoBtnLayout");
         },
     .act = [](Fates& f) { f.tap("popupBuyTicketWindow/buyBtn"); },
     .leave = closeWheel,
     .then =
         [](Fates& f, bool bought) {
             // closes only makes the check; the second pair of brackets runs it.
             closes("popupBuyTicketWindow")(f, bought);
             if (f.shows("LuckyWheel")) {
                 EXPECT_EQ(f.node<Label>("paidLottoBtnLayout/numLabel").text(),
                           std::to_string(f.server().player().count("items", ExclusiveCoins)));
             }
         },
     .changes = {"diamonds", "items"},
     .prepare = [](Fates& f) { f.server().player().set("items", "0"); }},
    {.name = "ClaimsARechargeGift",
     .request = 805,
     .open = [](Fates& f) { f.ask(OpenLayout::RechargeRewards), f.play(2); },
     .act = [](Fates& f) { f.tap("oneGiftLayout[4]"); },
     .leave = closeGifts,
     .then =
         [](Fates& f, bool claimed) {
             // Whoever has left opens the list again, so the claimed gift is looked up in either
             // case. Its "clip" child must be there exactly if the claim went through.
             if (!f.shows("giftLayout")) f.ask(OpenLayout::RechargeRewards), f.play(2);
             EXPECT_EQ(f.node("oneGiftLayout[4]").child("clip") != nullptr, claimed);
             closeGifts(f);
         },
     .changes = {"rechargeClaims"}},
};

// Each entry becomes a test named after the deed, so names must differ within this list.
INSTANTIATE_TEST_SUITE_P(Gacha, Deeds, testing::ValuesIn(deeds), nameOfDeed);

}  // namespace
