// The gift for money beside the energy-lack panel, and its celebration.
#include "data/goods/Products.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/player/Prices.h"
#include "frame/services/Payments.h"
#include "frame/windows/Canvas.h"
#include "net/Message.h"
#include "net/models/GoodsModel.h"
#include "offers/StaminaLackLayout.h"

namespace {

constexpr Color Brown{114, 70, 59};
constexpr Color DarkRed{162, 45, 45};

std::string productId(const char* name) { return RechargePointDataMgr::getInstance()->getIDByName(name); }
// Goes from the product's name to its ID and from there to the price, as termsOf holds names, not
// IDs.
std::string priceText(const char* name) { return getCurrencySymbol() + getPriceByIdentifierStr(productId(name)); }
std::string minutesText() { return "30" + getLanTextByCode("gui_No_Energy_Label_Minutes_2"); }

std::string deadlineText(int seconds) {
    return translateIntSecsToStr2(seconds) + getLanTextByCode("gui_No_Energy_Btn_Watch_Recover");
}

// The tilted note on the left edge: what comes with the gift. Its picture lies at `NotePicture`.
constexpr Vec2 NotePicture{0.062f, 0.448f};
void createNote(const Canvas& c, const char* titleKey, const std::string& content) {
    c.text("secondTitle", getLanTextByCode(titleKey),
           {.at = {0.036f, 0.502f}, .height = 0.032f, .z = 2, .turned = -47, .outline = {2, DarkRed}, .shrink = 0.12f});
    c.text("secondContent", content,
           {.at = {0.104f, 0.436f}, .height = 0.034f, .z = 2, .turned = -47, .outline = {2, DarkRed}, .shrink = 0.12f});
}

}  // namespace

// Rebuilds the offer beside the panel. The discount clock is read, or started, before anything
// else, because createCapOffer and buy depend on discountSecondsLeft. This happens even for
// NoGift, which then shows nothing.
void StaminaLackLayout::createUpStaminaWindow(GiftType type) {
    discountSecondsLeft = beginStaminaDiscount();
    removeChild("upStaminaWindow");
    if (type == GiftType::NoGift) return;

    const Canvas c(
        Canvas(*this).box("upStaminaWindow", {.at = {0.425f, 0.48f}, .height = 0.621f, .width = 0.5f, .z = 9}));
    c.picture("bg", "StaminaLack_BG22.png", {.at = c.middle(), .height = 0.621f});
    const bool raisesCap = type != GiftType::ExtraStaminaTime;
    raisesCap ? createCapOffer(c, type) : createTimeOffer(c);
    c.text("title", getLanTextByCode(raisesCap ? "gui_No_Energy_Label_Limit_Up" : "gui_No_Energy_Label_Right_Now"),
           {.at = {0.27f, 0.553f},
            .height = 0.062f,
            .font = {Fonts::Title},
            .outline = {2, DarkRed},
            .shadow = {DarkRed, 0.004f},
            .shrink = 0.32f});
}

// Shows the cap before and after, such as 5 and 8 for StaminaCap8; both come from the terms, not
// from the player's present cap. During a discount the full price stays on the button, struck
// through, with the reduced one beside it and the time left below.
void StaminaLackLayout::createCapOffer(const Canvas& c, GiftType type) {
    const StaminaGiftTerms terms = termsOf(type);
    const Canvas step = c.in(c.box("stamLyaout", {.at = {0.275f, 0.355f}, .height = 0.174f, .width = 0.232f}));
    step.picture("staminaUpBase", "StaminaLack_staminaUpBase22.png", {.at = step.middle(), .height = 0.26f});
    step.picture("smallCarrot", "StaminaLack_carrot_small.png", {.at = {0.015f, 0.08f}, .height = 0.09f});
    step.picture("bigCarrot", "StaminaLack_carrot_big.png", {.at = {0.205f, 0.105f}, .height = 0.15f});
    step.text("from", std::to_string(terms.capBefore), {.at = {0.01f, 0.005f}, .height = 0.05f, .color = Brown});
    step.text("to", std::to_string(terms.capAfter), {.at = {0.195f, 0.005f}, .height = 0.08f, .outline = {2, DarkRed}});

    createNote(c, "gui_No_Energy_Label_Right_Now", "+" + minutesText());
    c.picture("staminaSpr", "StaminaLack_stamina22.png", {.at = NotePicture, .height = 0.055f, .z = 1});

    const bool discounted = discountSecondsLeft > 0;
    const Canvas row = c.in(c.box("priceLayout", {.at = {0.25f, 0.145f}, .height = 0.096f, .width = 0.29f}));
    // The button sits further left during a discount, to leave room for the second price.
    const Vec2 button{discounted ? 0.128f : 0.147f, 0.048f};
    createBuyButton(row, button, terms);
    if (!discounted) return;

    row.picture("deleteLine", "StaminaLack_deleteLine.png", {.at = button + Vec2{0, 0.004f}, .height = 0.04f});
    row.picture("curPirceBg", "StaminaLack_currentPriceBg.png", {.at = {0.275f, 0.066f}, .height = 0.135f});
    row.text("curPrice", priceText(terms.discounted),
             {.at = {0.275f, 0.066f}, .height = 0.058f, .turned = 13, .outline = {2, DarkRed}, .shrink = 0.1f});
    c.text("deadLine", deadlineText(discountSecondsLeft), {.at = {0.25f, 0.068f}, .height = 0.032f, .color = Brown});
    Node& offer = *child("upStaminaWindow");
    // The timer is set on the very node its handler refers to, and ticks once a second. The names
    // given above must match those countDiscountDown looks up.
    offer.schedule("discount", 1, [this, &offer](float) { countDiscountDown(offer); });
}

// From 2 to 1 only the text changes; the step from 1 to 0 stops the timer and removes the deadline
// and the discount's three pieces, which lie one level deeper in priceLayout. The button stays
// with its full price, and buy then asks for that price because it tests the same counter.
void StaminaLackLayout::countDiscountDown(Node& offer) {
    if (--discountSecondsLeft > 0) return offer.child<Label>("deadLine")->setText(deadlineText(discountSecondsLeft));
    offer.unschedule("discount");
    offer.removeChild("deadLine");
    for (const char* name : {"curPirceBg", "curPrice", "deleteLine"}) offer.child("priceLayout")->removeChild(name);
}

// Has no discount display. If the product also contains an item, the first one found goes into the
// note; otherwise the note is left out.
void StaminaLackLayout::createTimeOffer(const Canvas& c) {
    const StaminaGiftTerms terms = termsOf(GiftType::ExtraStaminaTime);
    c.picture("staminaSprBase", "StaminaLack_staminaSprBase22.png", {.at = {0.26f, 0.36f}, .height = 0.3f});
    c.picture("staminaSpr", "StaminaLack_staminaSpr22.png", {.at = {0.26f, 0.36f}, .height = 0.19f});
    c.text("timeLabel", minutesText(), {.at = {0.25f, 0.232f}, .height = 0.056f, .outline = {2, DarkRed}});
    createBuyButton(c, {0.25f, 0.12f}, terms);

    const std::vector<RewardItemType> content = GoodsModel::getInstance()->getGoodsContent(productId(terms.product));
    const auto item = std::ranges::find(content, EGameRes::Item, &RewardItemType::type);
    if (item == content.end()) return;
    createNote(c, "gui_No_Energy_Label_Additional", "X" + std::to_string(item->num));
    c.item("itemSpr", item->icon, {.at = NotePicture, .height = 0.055f, .z = 1, .turned = -60});
}

void StaminaLackLayout::createBuyButton(const Canvas& c, Vec2 at, const StaminaGiftTerms& terms) {
    c.button("oriPriceBg", "StaminaLack_formerPriceBg22.png",
             {.at = at, .height = 0.096f, .zoom = true, .sound = Sounds::Click, .rest = 1, .costly = true},
             [this, terms] { buy(terms); });
    c.text("oriPrice", priceText(terms.product),
           {.at = at + Vec2{0, 0.004f}, .height = 0.056f, .outline = {2, DarkRed}, .shrink = 0.16f});
}

void StaminaLackLayout::buy(const StaminaGiftTerms& terms) {
    // Chosen at the tap, not when the button is made, as the discount may have run out in between.
    // Reading the first character tells whether there is a reduced product at all, so `discounted`
    // must point to a string and not be null.
    const std::string product =
        productId(discountSecondsLeft > 0 && *terms.discounted ? terms.discounted : terms.product);
    // The ID is enough to find the gift again: the products StaminaUp and StaminaUpHalf both lead
    // to StaminaCap8.
    const auto celebrate = whileOnStage(*this, [this, product] {
        popupStaminaUpAnimLayout(getGiftTypeByGid(product), [this] { removeFromParent(); });
    });
    buyWithMoney(product, [celebrate] {
        // Stands outside the guard, so the request goes out even if the window has left during the
        // payment; only the celebration is dropped.
        request(200);
        celebrate();
    });
}

void StaminaLackLayout::popupStaminaUpAnimLayout(GiftType type, std::function<void()> done) {
    constexpr const char* Overlay = "popupStaminaUpAnimLayout";
    const Canvas c(Canvas(*this).panel(Overlay, {.z = 9}));
    c.shade(178);
    // The z values put the shine at 0 behind the figure at 1 and the stars at 2 in front. A
    // particle system that can't be made is skipped.
    const auto shine = [&c](const char* name, const char* plist, const char* picture, int z) {
        Particles* const particles = c.particles(name, plist, {.at = c.middle(), .z = z, .scale = 0.00075f});
        if (!particles) return;
        particles->setPicture(picture);
        particles->settings.blend = Additive;
        particles->setRemovesSelf(true);
    };
    shine("particle1", "P_Shine.plist", "Shine_01.png", 0);
    shine("particle2", "P_Star.plist", "Star_01.png", 2);

    // The enum's number picks the animations, so renumbering StaminaGift would need matching names
    // in the skeleton: value 1 shows idle1, then appear1 after half a second.
    const std::string number = std::to_string(int(type));
    if (Skeleton* const figure =
            c.figure("StaminaUp", "StaminaUp", "idle" + number, {.at = c.middle(), .z = 1, .scale = 0.0005f}))
        utils::runInDelay([figure, number] { figure->setAnimation(0, "appear" + number, false); }, 0.5f, figure);
    // The appear animation starts at 0.5 seconds, which leaves it about 2.47 seconds on screen.
    utils::runInDelay(
        [this, done = std::move(done)] {
            // The overlay goes before done is called, since done may remove the whole window, as
            // it does in buy. Nothing after that call may touch this object.
            removeChild(Overlay);
            if (done) done();
        },
        2.97f, this);
}
