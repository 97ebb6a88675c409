/*
 * Shows a window for a single shop and sees its purchase through. Both openers look up the goods
 * and hand them to open(), which makes the window, fills it and puts it on show. A purchase for
 * money ends in a callback, any other in a server reply that update() picks up; both lead to
 * afftersuccessBuy(), which closes the window. The popup queue waits for its task to be finished,
 * so each way out of the automatic opener has to end in finishTask().
 */
#include "shop/QuickBuyShopLayout.h"

#include "data/town/GameShopDataMgr.h"
#include "engine/base/Log.h"
#include "engine/system/Settings.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/Time.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/PerPlayer.h"
#include "frame/player/Picks.h"
#include "frame/services/Payments.h"
#include "frame/services/TaskQueue.h"
#include "net/models/GoodsModel.h"
#include "shop/QuickBuyPieces.h"
#include "shop/Requests.h"
#include "shop/ShopLayout.h"

using namespace shop;
using quickBuy::frame;

namespace {

constexpr const char* Task = "QuickBuyShop";
constexpr int WindowZ = 1000001;
constexpr Color TextBrown{164, 81, 26};

// The setting's key holds the player and the local date, so a "no" counts for that account and
// lapses when the date changes. A key that was never written reads as true in canPopupToday().
std::string todaysChoice() { return "QuickBuyShop-" + g_userID + "-" + utils::getLocalDate(); }

}  // namespace

bool QuickBuyShopLayout::canPopupToday() {
    return !_isPopuped && GameShopDataMgr::getInstance()->isAllMainThreadShopUnlocked() &&
           settings::getBool(todaysChoice(), true);
}

void QuickBuyShopLayout::checkAndOpenLayout() {
    if (const Goods goods = GoodsModel::getInstance()->getOneUnpurchasedShop()) return open(goods, OpenMode::Automatic);
    // Without goods there is no window whose closeLayout() could finish the task, so it is
    // finished here.
    TaskQueue::getInstance()->finishTask(Task);
}

void QuickBuyShopLayout::openSpecificShop(int goodsId) {
    if (const Goods goods = GoodsModel::getGoodsDataByID(goodsId)) return open(goods, OpenMode::Manual);
    log::debug("没有找到店铺商店数据%d", goodsId);
}

void QuickBuyShopLayout::open(const Goods& goods, OpenMode mode) {
    const std::shared_ptr<QuickBuyShopLayout> window = make<QuickBuyShopLayout>();
    // Has to come before createContent(), which reads the mode to decide whether the "not again
    // today" toggle is shown.
    window->_openMode = mode;
    window->createContent(goods);
    window->openLayout("QuickBuyShopLayout", WindowZ);
}

bool QuickBuyShopLayout::init() {
    if (!BaseLayout::init()) return false;
    // Replies are taken in update(), so without this a purchase would never be seen to succeed.
    scheduleUpdate();
    loadFixedResources();
    return true;
}

void QuickBuyShopLayout::loadFixedResources() {
    _atlasGroup = "QuickBuyShopLayout";
    _extraAtlases = {"QuickBuyShopLayout_Sprite0", inLanguage("ShopNameLan")};
    loadAssets();
}

void QuickBuyShopLayout::closeLayout(std::function<void()>) {
    // Closing can be asked for more than once, by the button, a purchase or renewed states. Only
    // the first call plays the animation and finishes the task.
    if (std::exchange(_closing, true)) return;
    closeAnim();
    TaskQueue::getInstance()->finishTask(Task);
}

void QuickBuyShopLayout::createContent(const Goods& goods) {
    // A static local, so the flag is registered once, with the first window, however many follow.
    static const PerPlayer ofPlayer(_isPopuped);
    // Set in both modes: a window opened by hand also uses up the automatic one.
    _isPopuped = true;
    const int shop = GameShopDataMgr::getInstance()->getIdByTileId(goods->ID);
    // The lambda holds its own shared_ptr to the goods, so they outlive the caller's reference. It
    // closes the window once the goods turn out to be owned, wherever they were bought.
    listen(Events::StatesRenewed, [this, goods](const EventData&) {
        if (GoodsModel::checkIsOwned(goods)) closeLayout();
    });
    const Canvas c(Canvas(*this).box("content", {.z = 1})), round = c.with(Fonts::Round);
    const auto measure = [&](const char* name, const std::string& text, Vec2 at) {
        c.text(name, text,
               {.at = at, .height = 0.04f, .anchor = LeftMiddle, .color = TitleBrown, .outline = {2, White}});
    };

    c.shade(Dimmed);
    c.picture("bg", frame("bg"), {.at = {0.89f, 0.501f}, .height = 0.715f});
    c.picture("decoStars", frame("decoStars"), {.at = {0.343f, 0.265f}, .height = 0.174f});
    c.picture("title", languagePicture("ShopName" + std::to_string(shop) + "Lan"),
              {.at = {0.631f, 0.818f}, .height = 0.14f});
    c.button("closeBtn", frame("closeBtn"), {.at = {1.429f, 0.806f}, .height = 0.108f}, [this] { closeLayout(); });
    if (goods->tag == Tag::TimeLimited) {
        round.text(
            "restTime",
            getLanTextByCode("gui_restSaleTime") + "：" + timeLeftText(GoodsModel::getInstance()->getEndTime(*goods)),
            {.at = {1.404f, 0.727f}, .height = 0.036f, .anchor = RightMiddle, .outline = {3, {240, 111, 32}}});
    }
    quickBuy::addDescription(c, goods->desc, {.at = {0.641f, 0.488f}, .height = 0.319f}, TextBrown);
    c.item("icon", frameOf("tile", goods->ID), {.at = {1.091f, 0.488f}, .height = 0.336f});
    c.picture("paint", frame("paint"), {.at = {1.273f, 0.372f}, .height = 0.034f});
    measure("score", std::to_string(getTileScore(goods->ID, -1)), {1.309f, 0.371f});
    measure("spaceSize", getTileSize(goods->ID), {1.31f, 0.331f});
    c.picture("sizeIcon", frame("size"), {.at = {1.276f, 0.328f}, .height = 0.036f});
    if (_openMode == OpenMode::Automatic) {
        quickBuy::addToggle(c, {1.171f, 0.218f},
                            {.at = {1.2f, 0.238f},
                             .height = 0.039f,
                             .width = 0.21f,
                             .anchor = TopLeft,
                             .font = Fonts::Round,
                             .color = TextBrown},
                            [this] {
                                // Flips the choice, stores it and returns the new value. The first
                                // tap turns true into false, which is saved for today and ticks
                                // the box; a second tap undoes both.
                                setCanPopUpToday(!_canPopup);
                                return _canPopup;
                            });
    }

    c.button("buyBtn", frame("buyBtn"), {.at = {0.89f, 0.226f}, .height = 0.087f, .costly = true},
             [this, goods] { buy(goods); });
    c.picture("currencyIcon", GoodsModel::getCurrencyIconPath(*goods), {.at = {0.767f, 0.228f}, .height = 0.051f});
    c.text("price", std::to_string(GoodsModel::getRealPrice(*goods)),
           {.at = {0.863f, 0.228f}, .height = 0.047f, .outline = {2, Brown}});
    round.text("buyTxt", getLanTextByCode("gui_Shop_Btn_Buy"),
               {.at = {1.009f, 0.232f}, .height = 0.058f, .outline = {1, ButtonRed}});
    openAnim();
}

void QuickBuyShopLayout::setCanPopUpToday(bool can) {
    settings::setBool(todaysChoice(), can);
    _canPopup = can;
}

// --- Buying -------------------------------------------------------------------------------------------------------

void QuickBuyShopLayout::buy(const Goods& goods) {
    // Money takes a path of its own, without the check for a pending purchase or for the balance.
    // The callback uses this window, so it is wrapped to run only while that is on stage.
    if (goods->CurrencyType == Currency::Money)
        return buyWithMoney(goods->identifier, whileOnStage(*this, [this] { afftersuccessBuy(); }));
    // isFreeToBuy() has already shown its tip when it says no.
    if (!isFreeToBuy()) return;
    if (!GoodsModel::checkCanBuy(goods)) {
        // Only a lack of diamonds also opens the shop at its small pack; the tip below appears for
        // other currencies too.
        if (goods->CurrencyType == Currency::Diamonds) ShopLayout::openBuyBargainDiamondLayout();
        return GlobalTipsLayer(getLanTextByCode("gui_currencyNotEnough"));
    }
    requestFor(this, Ask::Buy, goods->ID, goods->cate, 1);
}

void QuickBuyShopLayout::update(float) {
    // A refusal shows the server's words and leaves the window open for another try.
    takeReplies(this, {purchaseReply([this](const Reply&) { afftersuccessBuy(); })});
}

void QuickBuyShopLayout::afftersuccessBuy() {
    // Balances and stock aren't changed here, so both are asked for anew before the window goes.
    request(Ask::PlayerData);
    request(Ask::Stock);
    GlobalTipsLayer(getLanTextByCode("gui_successBuyShop"));
    closeLayout();
}
