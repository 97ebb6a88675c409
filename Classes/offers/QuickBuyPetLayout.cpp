/*
 * Counts a player's plays per level and, once a level reaches the configured threshold, offers a
 * pet for money. checkAndPopup counts and opens the window; init builds it, with the price, the
 * buy button and a toggle that switches the offer off for the day. The counts live in one static
 * map, while the toggle's choice goes to the settings.
 */
#include "offers/QuickBuyPetLayout.h"

#include "data/goods/ClothesPetDataMgr.h"
#include "data/goods/MiscConfig.h"
#include "engine/system/Settings.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Time.h"
#include "frame/globals/PerPlayer.h"
#include "frame/player/Prices.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Payments.h"
#include "net/Message.h"
#include "net/models/GoodsModel.h"
#include "net/models/PetModel.h"
#include "shop/QuickBuyPieces.h"

using quickBuy::frame;

namespace {

constexpr int LimitedByTime = 0;
constexpr Color Brown{164, 80, 25};

// User and date are part of the key, so the choice holds for one player on one day. The next day's
// key has no stored value yet and falls back to true.
std::string todaysKey() { return "QuickBuyPet-" + g_userID + "-" + utils::getLocalDate(); }

}  // namespace

void QuickBuyPetLayout::checkAndPopup(int stage, int level, int limitType) {
    static const PerPlayer ofPlayer(_playRecord);
    // Stage 3, level 7 counts under 307; keys stay distinct as long as levels stay below 100. With
    // a threshold of 3, the first two calls for a level end here and the third goes on.
    if (++_playRecord[stage * 100 + level] < MiscConfig::getInstance()->getPopupRecommendPetThreshold()) return;
    // All levels start again from zero, even when the offer is switched off for today or no pet is
    // found.
    _playRecord.clear();
    if (!canPopupToday()) return;
    if (const auto pet = PetModel::getOneUnGotPetHasBuff(limitType == LimitedByTime ? "addTime" : "没得这个buff"))
        create(*pet)->openLayout("QuickBuyPetLayout", 1000001);
}

bool QuickBuyPetLayout::canPopupToday() { return settings::getBool(todaysKey(), true); }
void QuickBuyPetLayout::setCanPopUpToday(bool can) { settings::setBool(todaysKey(), can); }

bool QuickBuyPetLayout::init(const ClothesPetData& pet) {
    if (!BaseLayout::init()) return false;
    _atlasGroup = "QuickBuyPetLayout";
    _extraAtlases = {"QuickBuyShopLayout_Sprite0"};
    loadAssets();

    const Canvas c(Canvas(*this).box("content", {.z = 1}));
    c.shade(178);
    c.picture("bg", frame("bg"), {.at = {0.89f, 0.501f}, .height = 0.715f});
    c.picture("decoStars", frame("decoStars"), {.at = {0.343f, 0.265f}, .height = 0.174f});
    c.text("title", getLanTextByCode("gui_shopQuickBuy_Title"),
           {.at = {0.631f, 0.8f}, .height = 0.075f, .font = Fonts::Title, .outline = {2, Brown}, .shrink = 0.5f});
    c.button("closeBtn", frame("closeBtn"), {.at = {1.429f, 0.806f}, .height = 0.108f}, [this] { removeFromParent(); });
    c.text("petName", pet.name,
           {.at = {0.641f, 0.635f}, .height = 0.056f, .font = Fonts::Title, .color = Brown, .shrink = 0.45f});
    quickBuy::addDescription(c, pet.shopDes, {.at = {0.641f, 0.455f}, .height = 0.25f}, {118, 78, 51});
    createPet(c, std::to_string(pet.ID));
    quickBuy::addToggle(c, {1.13f, 0.218f},
                        {.at = {1.16f, 0.218f},
                         .height = 0.036f,
                         .width = 0.24f,
                         .anchor = {0, 0.5f},
                         .font = Fonts::Round,
                         .color = Brown},
                        [] {
                            // Flips the stored value and then reads it back, so the toggle shows
                            // what the settings now hold.
                            setCanPopUpToday(!canPopupToday());
                            return canPopupToday();
                        });

    const GoodsModel::Goods goods = GoodsModel::getGoodsDataByID(pet.ID);
    // The handler keeps its own copy of `goods`, as the local one ends with init. Closing is
    // skipped if the window has left before the payment ends.
    c.button("buyBtn", frame("buyBtn"), {.at = {0.89f, 0.226f}, .height = 0.087f, .costly = true}, [this, goods] {
        buyWithMoney(goods ? goods->identifier : "", whileOnStage(*this, [this] { removeFromParent(); }));
    });
    c.text("price", goods ? getCurrencySymbol() + GoodsModel::getRealPriceStr(*goods) : "",
           {.at = {0.825f, 0.228f}, .height = 0.047f, .outline = {2, Brown}});
    c.text("buyTxt", getLanTextByCode("gui_Shop_Btn_Buy"),
           {.at = {0.96f, 0.228f}, .height = 0.05f, .font = Fonts::Round, .outline = {2, Brown}});
    openAnim();
    return true;
}

void QuickBuyPetLayout::createPet(const Canvas& c, const std::string& id) {
    Skeleton* const pet = c.figure("pet", "pet-" + id, "breath", {.at = {1.17f, 0.5f}, .z = 9, .scale = 0.00022f});
    c.panel("touchLayout", {.at = {1.17f, 0.52f}, .height = 0.38f, .width = 0.38f, .z = 10}, [this, pet, id] {
        // The click animation plays once, with breath queued behind it. Without a figure the tap
        // still plays the sound.
        if (pet) pet->setAnimation(1, "click", false), pet->addAnimation(1, "breath", true);
        // Ends the previous tap's sound, so quick taps don't pile sounds up.
        AudioMgr::stopEffect(unsigned(_petSound));
        _petSound = AudioMgr::playEffect("se_pet_" + id + "_click.mp3");
    });
}
