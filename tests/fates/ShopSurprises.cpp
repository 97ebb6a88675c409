/*
 * Puts a finger on the place where a button for buying turns up, for windows that open by
 * themselves or show something first. The first three rows have the question on the screen when
 * open returns, and the last two let it arrive through come. The places are fixed points, so they
 * depend on the layouts of these windows.
 */
#include "fates/Surprises.h"
#include "frame/services/Payments.h"
#include "offers/GiftOffers.h"
#include "shop/QuickBuyShopLayout.h"
#include "shop/ShopLayout.h"

namespace {

constexpr int Carpet = 6001, Pet = 200003, CoffeeBar = 1022;

// Whatever is sold for money.
void sellForMoney(Fates& f) {
    // Takes the place of the real payment and notes one on the server's account, which the row
    // then finds as "recharged". The callback isn't called. The function keeps a reference to f,
    // so it is good for the one test that set it.
    paymentProvider = [&f](const std::string&, const std::function<void()>&) {
        f.server().player().add("recharged", 1);
    };
}

// seconds is 0 where the button already rests, and 0.2 where the window has only just been called
// up. The pet gets 1.2 s in open, as it shows itself first.
const std::vector<Surprise> surprises{
    {.name = "BuysAProp",
     .open = [](Fates& f) { ShopLayout::openBuyPropLayout(), f.play(1); },
     .place = "254,83",
     .seconds = 0,
     .changes = {"diamonds"}},
    {.name = "ExchangesDiamonds",
     .open = [](Fates& f) { ShopLayout::openAndBuy(Carpet), f.play(1); },
     .place = "254,83",
     .seconds = 0,
     .changes = {"diamonds"}},
    {.name = "BuysAPetThatShowsItselfOff",
     .open = [](Fates& f) { ShopLayout::openAndBuy(Pet), f.play(1.2f); },
     .place = "251,77",
     .seconds = 0,
     .changes = {"diamonds", "pets"}},
    {.name = "BuysTheOfferedShop",
     .open = [](Fates&) {},
     .come = [](Fates&) { QuickBuyShopLayout::openSpecificShop(CoffeeBar); },
     .place = "240,61",
     .seconds = 0.2f,
     .changes = {"diamonds", "tiles"}},
    {.name = "BuysTheGiftAfterAnAd",
     .open = sellForMoney,
     .come = [](Fates&) { AdFreeGiftLayout::offer([] {}); },
     .place = "240,53",
     .seconds = 0.2f,
     .changes = {"recharged"}},
};

INSTANTIATE_TEST_SUITE_P(Shop, Surprises, testing::ValuesIn(surprises), nameOfSurprise);

}  // namespace
