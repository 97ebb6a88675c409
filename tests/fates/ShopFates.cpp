/*
 * Buys things in the shop and checks afterwards that the question, the offer and the windows show
 * what the server has decided. Rows open the shop at one article, confirm near the edge of the
 * button, and are judged by whether the purchase happened. Two of them look further: one at the
 * outfit that is put on after it was bought, one at the exchange that is offered when coins run
 * short. The checks allow for a shop that has been closed meanwhile.
 */
#include "fates/Fates.h"
#include "shop/QuickBuyShopLayout.h"
#include "shop/ShopLayout.h"

namespace {

constexpr int Prop = 100001, Outfit = 102, Bench = 4001, Carpet = 6001, CoffeeBar = 1022, Holiday = 301;

// Opens the shop with the question for this article already asked, and plays a second so that its
// button lies still when it is tapped.
std::function<void(Fates&)> openAt(int goods) {
    return [goods](Fates& f) {
        ShopLayout::openAndBuy(goods);
        f.play(1);
    };
}
// Closes the shop through its node and not by a tap, so it must be open; callers that can't be
// sure ask first.
void closeShop(Fates& f) {
    f.node<ShopLayout>(ShopLayout::NodeName).closeLayout();
    f.play(1);
}

// At the lower left, where more of the shop lies under a button than in the middle.
auto tapsEdge(const char* button) {
    // The box is measured when the finger falls, not when the table is built, as there is no
    // button yet at that time. A button at 200,80 that is 80 wide and 32 high is tapped at 220,84.
    return [=](Fates& f) {
        const Rect box = f.node(button).worldBox();
        f.tap(std::to_string(box.x + box.width / 4) + "," + std::to_string(box.y + box.height / 8));
    };
}
const auto buy = tapsEdge("confirmBuyLayout/buyBtn");

// A finger that taps on may have the next card ask.
void questionClosesWhenBought(Fates& f, bool bought) {
    // With the shop gone there is nothing to see, and with a finger that taps on, an open question
    // may be a new one.
    if (f.shows(ShopLayout::NodeName) && !f.fate.isTappedOn) {
        EXPECT_EQ(f.shows("confirmBuyLayout"), !bought);
    }
}

// In the shop as it stands, and in the next one.
std::function<void(Fates&, bool)> isNoLongerOffered(int goods) {
    // Closes the shop if it still stands and opens it anew, so the last check reads a freshly
    // built offer. The article must be marked as owned exactly if it was bought.
    return [goods](Fates& f, bool bought) {
        questionClosesWhenBought(f, bought);
        if (f.shows(ShopLayout::NodeName)) closeShop(f);
        openAt(goods)(f);
        EXPECT_EQ(f.sees("已拥有"), bought);
    };
}

// The changes name the purse too: furniture costs coins, the other articles diamonds.
// PutsOnWhatItBought watches request 113, which the game sends by itself after the purchase, so
// buying is merely the way there.
const std::vector<Deed> deeds{
    {.name = "BuysAProp",
     .request = 980,
     .open = openAt(Prop),
     .act = buy,
     .leave = closeShop,
     .then = questionClosesWhenBought,
     .changes = {"items", "diamonds"}},
    {.name = "BuysFurniture",
     .request = 980,
     .open = openAt(Bench),
     .act = buy,
     .leave = closeShop,
     .then = questionClosesWhenBought,
     .changes = {"tiles", "coins"}},
    {.name = "BuysAPack",
     .request = 980,
     .open = openAt(Holiday),
     .act = buy,
     .leave = closeShop,
     .then = questionClosesWhenBought,
     .changes = {"skins", "pets", "diamonds"}},
    {.name = "BuysAnOutfit",
     .request = 980,
     .open = openAt(Outfit),
     .act = buy,
     .leave = closeShop,
     .then = isNoLongerOffered(Outfit),
     .changes = {"skins", "diamonds"}},
    {.name = "PutsOnWhatItBought",
     .request = 113,
     .open = openAt(Outfit),
     .act = buy,
     .leave = closeShop,
     .changes = {"skin"},
     .except = {"DeadLine"}},  // it doesn't get to buying
    {.name = "ExchangesDiamonds",
     .request = 964,
     .open = [](Fates& f) { openAt(Carpet)(f), buy(f); },
     .act = tapsEdge("popupLackGoldWindow/buyBtn"),
     .leave = closeShop,
     .then =
         [](Fates& f, bool paid) {
             // If it was paid the window must be gone, and if not it must still be there for
             // another try.
             if (f.shows(ShopLayout::NodeName)) {
                 EXPECT_EQ(f.shows("popupLackGoldWindow"), !paid);
             }
         },
     .changes = {"coins", "diamonds"}},
    {.name = "BuysTheOfferedShop",
     .request = 980,
     .open =
         [](Fates& f) {
             QuickBuyShopLayout::openSpecificShop(CoffeeBar);
             f.play(1);
         },
     .act = [](Fates& f) { f.tap("QuickBuyShopLayout/content/buyBtn"); },
     .then =
         [](Fates& f, bool bought) {
             // Checks one direction only: after a purchase the offer is closed, while for a failed
             // one nothing is asked of the window.
             if (bought) {
                 EXPECT_FALSE(f.shows("QuickBuyShopLayout"));
             }
         },
     .changes = {"tiles", "diamonds"}},
};

INSTANTIATE_TEST_SUITE_P(Shop, Deeds, testing::ValuesIn(deeds), nameOfDeed);

}  // namespace
