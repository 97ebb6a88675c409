// What is offered for money.
#include "data/goods/ClothesPetDataMgr.h"
#include "desktop/Gallery.h"
#include "frame/globals/Screens.h"
#include "offers/FixedGifts.h"
#include "offers/GiftOffers.h"
#include "offers/NewInShopLayout.h"
#include "offers/QuickBuyPetLayout.h"

namespace {

// Opens the windows that offer something for money. Some come through the hub or over a shield,
// some have an opening call of their own, and the rest are created here and passed to show, which
// opens them under the given name. Its z-order of 2147483646 is one below the largest 32-bit int.
void show(const std::shared_ptr<BaseLayout>& window, const char* name) { window->openLayout(name, 2147483646); }

// One opener shared by the seven RechargeGiftLayout_UI entries, which differ in their scripts.
const gallery::Opener rewards = gallery::byHub(OpenLayout::RechargeRewards);

const gallery::Lines lines{
    {"AdFreeGiftLayout", [] { AdFreeGiftLayout::offer([] {}); }},
    {"BankLayout_UI", gallery::byHub(OpenLayout::SavingPot)},
    {"DailyGiftLayout", [] { show(DailyGiftLayout::create(), "DailyGiftLayout"); }},
    {"NewInShopLayout", [] { show(NewInShopLayout::create(), "NewInShopLayout"); }},
    {"QuickBuyPetLayout",
     [] {
         // Looked up when the entry is opened, not while the table is built. The result is
         // dereferenced, so pet 200002 has to be in the data.
         show(QuickBuyPetLayout::create(*ClothesPetDataMgr::getPetInstance()->getDataById(200002)),
              "QuickBuyPetLayout");
     }},
    {"RechargeGiftLayout_UI", rewards, "wait 2"},
    {"RechargeGiftLayout_UI/gift", rewards, "wait 2; tap oneGiftLayout[6]"},
    {"RechargeGiftLayout_UI/preview", rewards, "tap previewLayout"},
    {"RechargeGiftLayout_UI/rules", rewards, "tap helpLayout"},
    {"RechargeGiftLayout_UI/track", rewards, "tap arrowRight"},
    {"RechargeGiftLayout_UI/tier", rewards, "tap arrowRight; wait 1; tap progressItemLayout[3]"},
    {"RechargeGiftLayout_UI/tierGifts", rewards, "tap arrowRight; wait 1; tap progressItemLayout[3]; tap magnifier"},
    {"RecommendGiftLayout", [] { show(RecommendGiftLayout::create("sampleNine"), "RecommendGiftLayout"); }},
    {"giftRewardLayout", gallery::overShield<giftRewardLayout>()},
    {"oneGiftLayout", gallery::overShield<oneGiftLayout>()},
};

}  // namespace
