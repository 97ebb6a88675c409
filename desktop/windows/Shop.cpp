// The shop's tabs and confirmations, and the offer of one drink shop.
#include "desktop/Gallery.h"
#include "shop/QuickBuyShopLayout.h"
#include "shop/ShopLayout.h"

namespace {

// Opens the shop on a chosen tab, starts the purchase of one article, or shows the offer of a
// drink shop. For a tab, the main button is clicked before the sub-button, because the second
// choice lies within the first; at(Gifts) takes button 0 and at(Gifts, 2) the third. The longest
// script goes on from the offer to the town, where the building is placed.
gallery::Opener at(int tab, int button = 0) {
    return [=] {
        ShopLayout* const window = ShopLayout::openLayout();
        window->onClickMainClassBtn(tab, false);
        window->onClickSubClassBtn(button, ShopLayout::IdAtIndex, false);
    };
}

// Goes straight to the purchase by the article's number, with no tab to choose first.
gallery::Opener buying(int goods) {
    return [=] { ShopLayout::openAndBuy(goods); };
}

// From the offer to the town's free lot.
const std::string PutUp =
    "tap QuickBuyShopLayout/content/buyBtn; gone QuickBuyShopLayout; wait 2; tap FunctionBtn3; wait 2;"
    "tap buildingLayout0; wait 2; dragby rangeLayout/circle -190,0; wait 1; tap settleBtn; wait 1.5; tap "
    "StorehouseCloseBtn; wait 2;";

using namespace shop::Tab;

// PutUp ends in a semicolon, so the last entry can append its own steps to it. Profile theme and
// shop are bought by a tap on their tab instead of through buying. The pet's entry waits until
// petAnimationShield has gone, so the animation is not in the way.
const gallery::Lines lines{
    {"ShopLayout", at(Recommended)},
    {"ShopLayout/gifts", at(Gifts)},
    {"ShopLayout/gems", at(Gifts, 1)},
    {"ShopLayout/packs", at(Gifts, 2)},
    {"ShopLayout/comboPack", at(Skins)},
    {"ShopLayout/outfits", at(Skins, 2)},
    {"ShopLayout/decorations", at(Decorations)},
    {"ShopLayout/tiles", at(Decorations, 1)},
    {"ShopLayout/props", at(Props)},
    {"ShopLayout/shop", at(Shops)},
    {"ShopLayout/shops", at(Shops, 1)},
    {"ShopLayout/pets", at(Pets, 2)},
    {"ShopLayout/guests", at(Customers)},
    {"ShopLayout/themes", at(ProfileThemes, 1)},
    {"ShopLayout/buyDecoration", buying(4006)},
    {"ShopLayout/buyGift", buying(110001)},
    {"ShopLayout/buyOutfit", buying(103)},
    {"ShopLayout/buyPet", buying(200003), "gone petAnimationShield"},
    {"ShopLayout/buyGuest", buying(5)},
    {"ShopLayout/buyProp", buying(100001)},
    {"ShopLayout/buyTheme", at(ProfileThemes, 1), "tap profileThemeGoodsLayout1"},
    {"ShopLayout/buyWeekCard", buying(110015)},
    {"ShopLayout/buyComboPack", buying(300)},
    {"ShopLayout/lackOfCoins", buying(6001), "tap confirmBuyLayout/buyBtn"},
    {"ShopLayout/buyShop", at(Shops), "tap buyBtn"},
    {"ShopLayout/ownShop", gallery::owning(20, at(Shops)), "until ShopLayout_Pos 60"},
    {"QuickBuyShopLayout", [] { QuickBuyShopLayout::openSpecificShop(1022); }},
    {"QuickBuyShopLayout/onArrival", QuickBuyShopLayout::checkAndOpenLayout},
    {"MapLayout/boughtShop", QuickBuyShopLayout::checkAndOpenLayout, PutUp},
    {"NewShopInfoLayout_UI/boughtShop", QuickBuyShopLayout::checkAndOpenLayout,
     PutUp + "trytap shopTitle20; until YellowBtn"},
};

}  // namespace
