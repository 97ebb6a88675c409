#include "fates/Fates.h"
#include "shop/ShopLayout.h"

namespace {

const std::vector<Deed> deeds{
    {.name = "BuysAProp",
     .request = 980,
     .open =
         [](Fates& f) {
             ShopLayout::openAndBuy(100001);
             f.play(1);
         },
     .act = [](Fates& f) { f.tap("confirmBuyLayout/buyBtn"); },
     .changes = {"items"}},
};

INSTANTIATE_TEST_SUITE_P(Shop, Fates, everyFateOf(deeds), nameOfFate);

}  // namespace
