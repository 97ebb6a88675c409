#include "fates/Surprises.h"
#include "shop/ShopLayout.h"

namespace {

constexpr int Prop = 100001, Carpet = 6001;

const std::vector<Surprise> surprises{
    {.name = "BuysAProp",
     .open = [](Fates& f) { ShopLayout::openAndBuy(Prop), f.play(1), f.tap("confirmBuyLayout/closeBtn"), f.play(1); },
     .come = [](Fates&) { ShopLayout::openAndBuy(Prop); },
     .place = "254,83",
     .changes = {"diamonds"}},
    {.name = "ExchangesDiamonds",
     .open = [](Fates& f) { ShopLayout::openAndBuy(Carpet), f.play(1); },
     .place = "254,83",
     .changes = {"diamonds"}},
};

INSTANTIATE_TEST_SUITE_P(Shop, Surprises, testing::ValuesIn(surprises), nameOfSurprise);

}  // namespace
