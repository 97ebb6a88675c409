/*
 * Offers gifts for real money in three windows. Each init calls prepare, which finds the gift and
 * loads the pictures of the window's look, and builds the content only when there is a gift. Two
 * windows share createRowOffer, the third has a layout of its own, and both layouts rest on
 * createRoot and createPrice. The id kept by prepare decides both which contents are shown and
 * what the buy button pays for.
 */
#include "offers/GiftOffers.h"

#include "data/goods/Products.h"
#include "engine/base/Clock.h"
#include "engine/stage/Director.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/PerPlayer.h"
#include "frame/globals/Player.h"
#include "frame/player/Ownership.h"
#include "frame/player/Prices.h"
#include "frame/services/Payments.h"
#include "frame/services/TaskQueue.h"

namespace {

constexpr const char* DailyGift = "SixYuanGiftThree";
// Counted in the units of wallclock::now(), and it only holds back the offer after a lost level:
// shown at 1000, the gift can return for a loss once the clock is past 1900, not at 1900 itself.
constexpr double RestAfterLoss = 900;
// One below the largest 32-bit int, so the window lies over anything with an ordinary z.
constexpr int OverAll = 2147483646;
constexpr Color Brown{143, 43, 0};

std::string goodsIdOf(const char* name) { return RechargePointDataMgr::getInstance()->getIDByName(name); }
std::string times(const RewardItemType& reward) { return "x" + std::to_string(reward.num); }

}  // namespace

// Null when the server's goods don't have the id. The window has then been told to exit by itself
// shortly, and the caller builds nothing but still returns true from init.
const GiftOfferLayout::Gift* GiftOfferLayout::prepare(const std::string& look, const std::string& goodsId) {
    _goodsId = goodsId;
    const Gift* const gift = GoodsModel::getInstance()->getServerGoodsInfo(goodsId);
    if (!gift) return autoExitLayout(0.01f), nullptr;
    // The look gives the atlases their names, so these are set before loadAssets:
    // "DailyGiftLayout" brings "DailyGiftLayout_Sprite0" and one for the language.
    _atlasGroup = look;
    _extraAtlases = {look + "_Sprite0", inLanguage(look + "_Lan")};
    loadAssets();
    return gift;
}

Canvas GiftOfferLayout::createRoot(int shade) {
    const Canvas c = Canvas(Canvas(*this).box("content", {.z = 1})).with(Fonts::Round);
    c.shade(shade);
    return c;
}

void GiftOfferLayout::createPrice(const Canvas& c, const Gift& gift, Vec2 at, float tilt, int outline) {
    // The former price stands right of the button's middle and the present one left of it. For a
    // button at {0.889, 0.225}, the former price and the line through it are at {0.964, 0.221}.
    const Vec2 former = at + Vec2{0.075f, -0.004f};
    // The tap comes long after this call, so the handler takes the id from the window and not from
    // the gift, which is only a reference here.
    c.button("buyBtn", frame("buyBtn"), {.at = at, .height = 0.1f, .zoom = true, .costly = true},
             [this] { buyWithMoney(_goodsId, whileOnStage(*this, [this] { closeAnim(); })); });
    c.text("curPrice", getCurrencySymbol() + GoodsModel::getRealPriceStr(gift.price),
           {.at = at + Vec2{-0.055f, 0.006f},
            .height = 0.07f,
            .turned = tilt,
            .outline = {outline, Brown},
            .align = Align::Center,
            .shrink = 0.09f});
    // Despite its name, pricePercent is an amount in the same unit as price: what the gift cost
    // before the discount.
    c.text("oriPrice", getCurrencySymbol() + GoodsModel::getRealPriceStr(gift.pricePercent),
           {.at = former, .height = 0.042f, .outline = {outline, Brown}});
    c.picture("deleteLine", frame("deleteLine"), {.at = former, .height = 0.005f, .turned = -10});
}

void GiftOfferLayout::createRowOffer(const Gift& gift, const std::string& icon) {
    constexpr float Card = 0.088f, Gap = 0.012f, Width = 0.547f;
    const Canvas c = createRoot(128);
    c.picture("bg", frame("bg"), {.at = {0.889f, 0.48f}, .height = 0.72f});
    c.picture("title", frame(inLanguage("titleLan")), {.at = {0.889f, 0.83f}, .height = 0.13f, .z = 1});
    c.picture("tagBg", frame("tagBg"), {.at = {0.64f, 0.68f}, .height = 0.16f});
    c.text("tagTxt", getLanTextByCode("gui_Shop_Label_Crazy-good"),
           {.at = {0.64f, 0.68f}, .height = 0.05f, .turned = -20, .outline = {2, Brown}, .shrink = 0.125f});
    c.button("closeBtn", frame("closeBtn"), {.at = {1.25f, 0.81f}, .height = 0.09f, .z = 3, .zoom = true},
             [this] { closeAnim(); });
    c.picture("giftIcon", icon, {.at = {0.889f, 0.59f}, .height = 0.29f});
    createPrice(c, gift, {0.889f, 0.225f}, 20, 0);

    const std::vector<RewardItemType> rewards = GoodsModel::getInstance()->getGoodsContent(_goodsId);
    ScrollView& view =
        c.scroll("svLayout", {.at = {0.889f, 0.36f}, .height = Card, .width = Width}, Canvas::Direction::Horizontal);
    // As many cards, with one gap fewer: five take 0.488 and fit into the view's 0.547, six take
    // 0.588 and have to be scrolled.
    view.setInnerSize(c.size(float(rewards.size()) * (Card + Gap) - Gap, Card));
    std::vector<Node*> cards;
    for (const RewardItemType& reward : rewards) {
        cards.push_back(&c.in(view).panel("itemLayout", {.at = {0, Card / 2}, .height = Card, .width = Card}));
        const Canvas card(*cards.back());
        card.picture("itemBg", frame("itemBg"), {.at = card.middle(), .height = Card});
        card.item("item", reward.icon, {.at = card.middle(), .height = 0.06f});
        // Anchored at its right edge, just inside the card's 0.088, so a longer number grows to
        // the left.
        card.text("num", times(reward),
                  {.at = {0.086f, 0.018f}, .height = 0.032f, .anchor = {1, 0.5f}, .outline = {3, Brown}});
    }
    // The cards were all made at x 0; this sets them side by side.
    c.row(cards, Gap);
    openAnim();
}

// --- On arrival ---------------------------------------------------------------------------------------------------

bool DailyGiftLayout::isSatisfyTimeLimit() { return wallclock::now() - _lastTimeShowAds > RestAfterLoss; }

bool DailyGiftLayout::canPopupToday() {
    // These two come before any reason to show the gift: bought today, or the level not passed
    // yet, and it stays away.
    if (isGoodsPurchasedToday(goodsIdOf(DailyGift)) || !isLevelPassed(1, 13)) return false;
    // A false result means a loss only if some level has been played at all.
    const bool justLost = g_game_isPlayAnyLv && !g_game_result && isSatisfyTimeLimit();
    // One reason is enough. The rest applies to the loss alone, so running out of stamina can
    // bring the gift back right after it was shown.
    return g_today_signed == "0" || justLost || (!g_endLess_power && g_player_stamina <= 0);
}

bool DailyGiftLayout::init() {
    if (!BaseLayout::init()) return false;
    const Gift* const gift = prepare("DailyGiftLayout", goodsIdOf(DailyGift));
    // Not a failure: the window has to exist until the exit that prepare has arranged, and onExit
    // then ends the task.
    if (!gift) return true;
    createRowOffer(*gift, frame(inLanguage("giftIconLan")));
    // Static, so the variable is handed over only once, however often the window opens.
    static const PerPlayer ofPlayer(_lastTimeShowAds);
    // Reached only when a gift was found, so a window without one doesn't start the rest.
    _lastTimeShowAds = wallclock::now();
    return true;
}

void DailyGiftLayout::onExit() {
    // Reported on leaving rather than by the buttons, so the task ends in the same way after a
    // purchase, a plain close or a missing gift.
    TaskQueue::getInstance()->finishTask("DailyGift");
    BaseLayout::onExit();
}

// --- Behind the hub's button --------------------------------------------------------------------------------------

bool RecommendGiftLayout::init(const std::string& goodsId) {
    if (!BaseLayout::init()) return false;
    // The picture's name comes from the product's name: "NineYuanGift" would give
    // "Activity_UI_2_NineYuanGift_Lan".
    if (const Gift* const gift = prepare("RecommendGiftLayout", goodsId))
        createRowOffer(*gift, languagePicture("Activity_UI_2_" +
                                              RechargePointDataMgr::getInstance()->getNameByID(goodsId) + "_Lan"));
    return true;
}

// --- After an ad --------------------------------------------------------------------------------------------------

void AdFreeGiftLayout::offer(std::function<void()> goOn) {
    const std::shared_ptr<AdFreeGiftLayout> window = create();
    window->openLayout("AdFreeGfitLayout", OverAll);
    // What comes next waits for the end of the frame in which the window exits. The scene is held
    // weakly so as not to keep it alive, and goOn is dropped if another scene runs by then, so a
    // caller can't count on it being called.
    window->setExitCallback([scene = runningScene()->weak(), goOn = std::move(goOn)] {
        director::atFrameEnd([scene, goOn] {
            if (runningScene() && scene.lock().get() == runningScene()) goOn();
        });
    });
}

bool AdFreeGiftLayout::init() {
    if (!BaseLayout::init()) return false;
    const Gift* const gift = prepare("AdFreeGiftLayout", goodsIdOf("NineYuanGift"));
    if (!gift) return true;

    // The present price in tenths of the former one, rounded down: 600 against 900 gives 6000 /
    // 900 = 6. The 64 bits keep the multiplication from overflowing, and a former price of 0 gives
    // 0 instead of a division by zero.
    const std::int64_t tenths = gift->pricePercent == 0 ? 0 : std::int64_t{gift->price} * 10 / gift->pricePercent;
    const Canvas c = createRoot(178);
    c.picture("bg", frame("bg"), {.at = {0.889f, 0.48f}, .height = 0.76f});
    c.picture("title", frame(inLanguage("title_Lan")), {.at = {0.889f, 0.85f}, .height = 0.13f});
    c.picture("tagBg", frame("discountTag"), {.at = {0.38f, 0.76f}, .height = 0.17f});
    c.text("tagTxt", std::to_string(tenths) + getLanTextByCode("gui_Shop_Label_Discount_Unit"),
           {.at = {0.38f, 0.76f},
            .height = 0.06f,
            .turned = -20,
            .font = Fonts::Plain,
            .outline = {2, Brown},
            .shrink = 0.125f});
    c.button("closeBtn", frame("closeBtn"), {.at = {1.46f, 0.83f}, .height = 0.09f, .zoom = true},
             [this] { closeLayout(); });
    c.picture("giftIcon", frame("icon"), {.at = {0.6f, 0.55f}, .height = 0.34f});
    c.picture("giftDesc", frame(inLanguage("giftDesc_Lan")), {.at = {0.6f, 0.37f}, .height = 0.09f});
    c.picture("plusMark", frame("plusMark"), {.at = {0.86f, 0.52f}, .height = 0.08f});
    createContentLayout(c, GoodsModel::getInstance()->getGoodsContent(_goodsId));
    createPrice(c, *gift, {0.889f, 0.195f}, 15, 1);
    openAnim();
    return true;
}

// Takes its own copy of the rewards, because the diamonds are removed from it to be shown large
// above the others.
void AdFreeGiftLayout::createContentLayout(const Canvas& content, std::vector<RewardItemType> rewards) {
    constexpr size_t Columns = 3;
    constexpr float Step = 0.11f;
    const Canvas c(content.panel("contentLayout", {.at = {1.17f, 0.52f}, .height = 0.477f, .width = 0.456f}));
    c.picture("bg", frame("contentBg"), {.at = c.middle(), .height = 0.477f});
    if (const auto diamonds = std::ranges::find(rewards, EGameRes::Diamond, &RewardItemType::type);
        diamonds != rewards.end()) {
        c.picture("diamondIcon", frame("diamondIcon"), {.at = {0.228f, 0.39f}, .height = 0.119f});
        c.text("diamondNum", times(*diamonds), {.at = {0.228f, 0.31f}, .height = 0.046f, .color = Brown});
        // Comes after the number is written, as erasing makes the iterator invalid. Only the first
        // entry of diamonds is taken out.
        rewards.erase(diamonds);
    }
    for (size_t i = 0; i < rewards.size(); ++i) {
        // The last row may be shorter: of five rewards, the second row has min(3, 5 - 3) = 2.
        const size_t row = i / Columns, inRow = std::min(Columns, rewards.size() - row * Columns);
        // Each row is centred by itself: three cards stand at -0.11, 0 and 0.11 from the middle,
        // two at -0.055 and 0.055. Each further row lies 0.11 lower.
        const Vec2 at =
            c.middle() + Vec2{(float(i % Columns) - float(inRow - 1) / 2) * Step, -0.03f - float(row) * Step};
        const Canvas card(c.panel("item" + std::to_string(row), {.at = at, .height = 0.106f, .width = 0.093f}));
        card.item("itemIcon", rewards[i].icon, {.at = {0.0465f, 0.067f}, .height = 0.074f});
        card.text("itemNum", times(rewards[i]), {.at = {0.0465f, 0.015f}, .height = 0.03f, .color = Brown});
    }
}
