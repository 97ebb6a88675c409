// Buying: the checks, the requests, and what follows when the server agrees.
#include "data/goods/Cosmetics.h"
#include "data/goods/Products.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/services/AdManager.h"
#include "frame/services/Payments.h"
#include "frame/windows/Popups.h"
#include "net/EventTracking.h"
#include "net/SharedReplies.h"
#include "profile/card/ProfileLayout.h"
#include "shop/Requests.h"
#include "shop/ShopLayout.h"

using namespace shop;

namespace {

constexpr int Week = 7 * 24 * 3600;
constexpr int AdRest = 1800;           // seconds
constexpr int TileSubClass = 7;        // in whichever category, such goods go into the storehouse
constexpr float ExchangeBlock = 2;     // seconds
constexpr float ExchangePatience = 5;  // then the reply may be lost

// Stays on a scene that doesn't read the player's data, for the balances that a closed shop has asked for.
constexpr const char* BalanceReader = "shopBalanceReader";
constexpr float BalancePatience = 30;  // seconds

// Fields of the player's data.
constexpr size_t CoinsField = 7, DiamondsField = 8, ToolsField = 13;

void tip(const char* key) { GlobalTipsLayer(getLanTextByCode(key)); }
bool isInHub() { return runningScene() && runningScene()->name() == "MainScene"; }
void append(std::string& list, const std::string& id) { list += "," + id; }

void ask(std::initializer_list<int> requests) {
    for (const int id : requests) request(id);
}

void askForStock() {
    g_shop_getNew = true;
    request(Ask::Stock);
}

void askForBelongings() { ask({Ask::Items, Ask::Stock, Ask::Looks, Ask::Pets, Ask::Customers, Ask::Themes}); }

void takeBalances(const Reply& reply) {
    if (!reply.ok()) return;
    g_player_gold = reply.integer(CoinsField, g_player_gold);
    g_player_diamond = reply.integer(DiamondsField, g_player_diamond);
    g_player_tool = reply.integer(ToolsField, g_player_tool);
    dispatchEvent(Events::DiamondChange);
}

std::function<void(const Reply&)> putsOn(std::string& inUse, const char* event = nullptr) {
    return [&inUse, event](const Reply& reply) {
        if (!reply.ok()) return;
        inUse = reply.text(4);
        if (event) dispatchEvent(event);
    };
}

// The reward is claimed also when the shop has closed meanwhile.
void watchAd(AdManager::Place place, std::function<void()> onReward) {
    const std::string id = std::to_string(place);
    AdManager::getInstance()->play(place, AdRest, [id, onReward = std::move(onReward)] {
        request(Ask::AdReward, g_ad_platform, id);
        EventTracking("ad_watch_end", {id});
        onReward();
    });
    EventTracking("ad_watch", {id});
}

}  // namespace

// --- Asking -------------------------------------------------------------------------------------------------------

void ShopLayout::buyGoods(const Goods& goods, int count) {
    _buyCount = count;
    if (checkIsOwned(goods)) return tip("gui_itemOnlySaleOnce");
    if (isTimeLimitGoods(goods) && getGoodsRestTime(goods) <= 0) return tip("gui_itemOutOfDate");
    const Purchase purchase{goods, count, _buyingGoodsLayout};
    if (goods->CurrencyType != Currency::Money) return buyByVirtualCurrency(purchase);
    buyWithMoney(goods->identifier, whileOnStage(*this, [this, purchase] { onReceiveMsg9801(purchase); }));
}

bool ShopLayout::checkCanBuy(const Goods& goods, int count) {
    const auto cost = std::int64_t(goods->price * float(count));
    if (goods->CurrencyType == Currency::Diamonds && g_player_diamond < cost) {
        tip("gui_Shop_Label_Dia_Insufficient");
        return false;
    }
    if (goods->CurrencyType == Currency::Coins && g_player_gold < cost) {
        tip("gui_Demolition_Title_Gold_Insufficient");
        popupLackGoldWindow(g_player_gold, cost);
        return false;
    }
    return true;
}

void ShopLayout::buyByVirtualCurrency(const Purchase& purchase) {
    const Goods& goods = purchase.goods;
    if (!isFreeToBuy() || !checkCanBuy(goods, purchase.count)) return;
    _buyingGoods = purchase;
    requestFor(this, Ask::Buy, goods->ID, goods->cate, purchase.count);
    _awaitsPurchase = isAnswerOwed(this, Ask::Buy);
}

void ShopLayout::buyGold(int diamonds) {
    if (!isFreeToBuy(Ask::BuyCoins)) return;
    if (g_player_diamond < diamonds) return tip("gui_Shop_Label_Dia_Insufficient");
    utils::blockTouch(this, ExchangeBlock);
    requestFor(this, Ask::BuyCoins, diamonds);
    _awaitsExchange = true;
    scheduleOnce("exchange", ExchangePatience, [this](float) { askForBalances(); });
    _afterExchangeGoldCallback = [this] { removeChild("popupLackGoldWindow"); };
}

void ShopLayout::playRandomItemAd() {
    watchAd(AdManager::ShopItem, whileOnStage(*this, [this] { onClickMainClassBtn(Tab::Props, true); }));
}

void ShopLayout::playLottoTicketAd() {
    watchAd(AdManager::LuckyWheel, [refresh = whileOnStage(*this, [this] { updateViewWithDelay(false, Moment); })] {
        ++g_player_lottoTicket_free;
        refresh();
        request(Ask::PlayerData);
    });
}

void ShopLayout::askForBalances() {
    _askedForBalances = true;
    request(Ask::PlayerData);
}

// The shop goes before it has heard whether the server sold the goods or the coins.
void ShopLayout::settleAfterClosing() {
    if (!_awaitsPurchase && !_awaitsExchange) return;
    askForBalances();
    if (std::exchange(_awaitsPurchase, false)) askForBelongings();
    _awaitsExchange = false;
    if (isInHub()) return;
    Node& reader = Canvas(*runningScene()).put(BalanceReader, Node::create(), {});
    reader.schedule("read", 0, [](float) { takeReplies({{2001, takeBalances}}); });
    reader.runAction(sequence(delay(BalancePatience), removeSelf()));
}

// --- Replies ------------------------------------------------------------------------------------------------------

void ShopLayout::consumeServerMsg() {
    const auto drop = [](const Reply&) {};
    takeReplies(this, {
                          {9801, [this](const Reply& reply) { onPurchaseAnswered(reply); }, 5},
                          {9641, [this](const Reply& reply) { onGoldBought(reply); }},
                          {9901, receiveItems},
                          {9991, drop},
                      });
    takeReplies({{9801, drop}});  // nobody's
    if (!isAnswerOwed(nullptr, Ask::StartLevel))
        takeReplies({{3011, [](const Reply&) { log::debug("bug localRemove"); }}});

    // While the profile card is open, these are its own.
    if (!runningScene()->child(ProfileLayout::NodeName)) {
        takeReplies({
            {1131, putsOn(g_player_usingSkin, Events::SkinChange), 5},
            {1141, putsOn(g_player_usingAvatar, Events::AvatarChange), 5},
            {1151, putsOn(g_player_usingAvatarFrame, Events::AvatarFrameChange), 5},
            {1171, putsOn(g_player_usingPet), 5},
        });
    }

    // The hub reads these. Away from it only the balances count, and not those that lay there before the shop asked.
    if (!isInHub()) {
        const auto takeIfAsked = [this](const Reply& reply) {
            if (_askedForBalances || runningScene()->child(BalanceReader)) takeBalances(reply);
        };
        takeReplies({{2001, takeIfAsked}, {4111, drop}});
    }

    // No reply, or one that can't be read: the server may have sold the goods all the same.
    if (_awaitsPurchase && !isAnswerOwed(this, Ask::Buy)) {
        _awaitsPurchase = false;
        askForBalances();
        askForBelongings();
    }
    updateResBar();
}

void ShopLayout::onPurchaseAnswered(const Reply& reply) {
    const bool refused = reply.text(1) == "0";
    if (!refused && !reply.ok()) return;
    _awaitsPurchase = false;
    if (refused) return GlobalTipsLayer(reply.text(4));
    if (reply.text(4) != NoSuchGoods && _buyingGoods.goods) onReceiveMsg9801(std::exchange(_buyingGoods, {}));
}

void ShopLayout::onReceiveMsg9801(const Purchase& purchase) {
    const Goods& goods = purchase.goods;
    detectAndRemoveChild(this, "confirmBuyLayout");
    tip("gui_Shop_Float_Purchase_Success");
    if (goods->CurrencyType == Currency::Coins || goods->CurrencyType == Currency::Diamonds) {
        int& balance = goods->CurrencyType == Currency::Coins ? g_player_gold : g_player_diamond;
        balance = int(double(balance) - double(goods->price * float(purchase.count)));
        dispatchEvent(Events::DiamondChange);
    }
    g_main_refreshStamina = true;
    askForBalances();
    updateResBar();
    afterSuccessBuyGoods(purchase);
}

void ShopLayout::afterSuccessBuyGoods(const Purchase& purchase) {
    if (purchase.goods->ID != GoodsId::WeekCard) {
        receiveGoods(purchase.goods);
    } else {
        g_player_weekCardRestTime += Week;
        const std::string product = RechargePointDataMgr::getInstance()->getIDByName("WeeklyCard");
        if (isInHub()) _onCloseCallback = [product] { request(Ask::WeekCardGift, product); };
    }
    updateBuyingGoodsLayout(purchase);
    if (_afterBuyCallback) std::exchange(_afterBuyCallback, {})();
}

void ShopLayout::receiveGoods(const Goods& goods) {
    const std::string id = std::to_string(goods->ID);
    switch (goods->cate) {
        case Cate::Gift:
            request(Ask::ReportStamina, 1);
            ask({Ask::Items, Ask::Themes});
            if (goods->ID == GoodsId::StaminaTo8) g_maxStamina = 8;
            if (goods->ID == GoodsId::StaminaFrom8To12 || goods->ID == GoodsId::StaminaTo12) g_maxStamina = 12;
            return updateViewWithDelay(false, Moment);
        case Cate::Skin:
            append(g_player_ownedSkin, id);
            append(g_player_ownedAvatarFrame, id);
            request(Ask::Looks);
            for (const int use : {Ask::WearSkin, Ask::UseAvatar, Ask::UseAvatarFrame}) request(use, id);
            return updateViewWithDelay(true, Moment);
        case Cate::Decoration:
            return askForStock();
        case Cate::Prop:
            return request(Ask::Items);
        case Cate::Pet:
            append(g_player_ownedPets, id);
            ask({Ask::Pets, Ask::Looks});
            tip("gui_shopQuickBuy_Buy_successful_Tips");
            return updateViewWithDelay(true, Moment);
    }
    if (goods->semicate == TileSubClass) return askForStock();
    switch (goods->cate) {
        case Cate::Customer:
            return request(Ask::Customers);
        case Cate::Ticket:
            if (g_luckyWheel_purchasedTicket == "0")
                g_luckyWheel_purchasedTicket = id;
            else
                append(g_luckyWheel_purchasedTicket, id);
            return updateViewWithDelay(false, Moment);
        case Cate::ProfileTheme:
            append(g_player_ownedProfileTheme, ProfileThemeDataMgr::getInstance()->getIDByGoodsID(goods->ID));
            request(Ask::Themes);
            return updateViewWithDelay(true, Moment);
        case Cate::ComboPack:
        case Cate::Set:
            return ask({Ask::Looks, Ask::Pets, Ask::Themes});
    }
}

void ShopLayout::updateBuyingGoodsLayout(const Purchase& purchase) {
    const std::shared_ptr<Node> card = purchase.card.lock();
    if (card && purchase.goods->refreshType == BoughtOnce) showOwned(*card);
}

void ShopLayout::onGoldBought(const Reply& reply) {
    constexpr size_t Fields = 6;
    _awaitsExchange = false;
    const std::function<void()> afterExchange = std::exchange(_afterExchangeGoldCallback, {});
    if (reply.ok() && reply.size() >= Fields) {
        const int diamonds = reply.integer(4), coins = reply.integer(5);
        g_player_diamond -= diamonds;
        g_player_gold += coins;
        dispatchEvent(Events::DiamondChange);
        EventTrackingGoldVary(EResRaryType::Gain, coins, g_player_gold, EGoldVaryAction::BuyWithDiamond);
        EventTrackingDiamondVary(EResRaryType::Spend, diamonds, g_player_diamond, EDiamondVaryAction::Purchase);
        if (afterExchange) afterExchange();
    }
    unschedule("exchange");
    askForBalances();
    if (!_closing) utils::enableTouch(this);
}
