// Buying: the checks, the requests, and what follows when the server agrees.
#include "data/goods/Cosmetics.h"
#include "data/goods/Products.h"
#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Sums.h"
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
#include "shop/Requests.h"
#include "shop/ShopLayout.h"

using namespace shop;

namespace {

constexpr int Week = 7 * 24 * 3600;
constexpr int AdRest = 1800;        // seconds
constexpr int TileSubClass = 7;     // in whichever category, such goods go into the storehouse
constexpr float ExchangeBlock = 2;  // seconds

void tip(const char* key) { GlobalTipsLayer(getLanTextByCode(key)); }
bool isInHub() { return runningScene() && runningScene()->name() == "MainScene"; }
void append(std::string& list, const std::string& id) { list += "," + id; }

// Decides both the message after a purchase and whether the stock is asked for, so the two agree.
bool waitsInBuild(const AllShopInfoClass& goods) {
    return goods.cate == Cate::Decoration || goods.semicate == TileSubClass;
}

void askForStock() {
    g_shop_getNew = true;
    askForStates({Ask::Stock});
}

std::function<void(const Reply&)> putsOn(std::string& inUse, const char* event) {
    // Holds the string by reference and the event name by pointer, so both must outlive the
    // handler; pass globals, not locals. If the server refuses, what is in use stays unchanged.
    return [&inUse, event](const Reply& reply) {
        if (!reply.ok()) return;
        inUse = reply.text(4);
        dispatchEvent(event);
    };
}

// The reward is claimed also when the shop has closed meanwhile. The hub shows it; elsewhere the shop does.
void watchAd(Node& shop, AdManager::Place place, std::function<void()> onReward) {
    const std::string id = std::to_string(place);
    // Holds the shop only weakly, so an advert does not keep a closed shop alive; lock() then
    // gives null and the request goes out without an owner.
    AdManager::getInstance()->play(place, AdRest, [shop = shop.weak(), id, onReward = std::move(onReward)] {
        requestFor(isInHub() ? nullptr : shop.lock().get(), Ask::AdReward, g_ad_platform, id);
        EventTracking("ad_watch_end", {id});
        // Runs even if the shop is gone, so whatever touches the shop must be wrapped in
        // whileOnStage by the caller.
        onReward();
    });
    EventTracking("ad_watch", {id});
}

}  // namespace

// --- Asking -------------------------------------------------------------------------------------------------------

void ShopLayout::buyGoods(const Goods& goods, int count) {
    // Ownership and expiry are checked before the currency, so they hold for both ways of paying.
    // Money goes through buyWithMoney and its callback, other currencies through a request whose
    // reply consumeServerMsg takes; both end in onReceiveMsg9801.
    if (checkIsOwned(goods)) return tip("gui_itemOnlySaleOnce");
    if (isTimeLimitGoods(goods) && getGoodsRestTime(goods) <= 0) return tip("gui_itemOutOfDate");
    if (goods->CurrencyType != Currency::Money) return buyByVirtualCurrency(goods, count);
    buyWithMoney(goods->identifier, whileOnStage(*this, [=, this] { onReceiveMsg9801(goods); }));
}

bool ShopLayout::checkCanBuy(const Goods& goods, int count) {
    // The product is cut to a whole number, in 64 bits so that a large count does not overflow an
    // int. A price of 300 and a count of 3 cost 900, so 899 coins are refused. Currencies other
    // than coins and diamonds pass unchecked.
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

void ShopLayout::buyByVirtualCurrency(const Goods& goods, int count) {
    // Nothing is deducted yet; the price is taken when the reply arrives. That handler reads the
    // goods id and the count back as asked numbers 0 and 2, so the order of these arguments
    // matters.
    if (isFreeToBuy() && checkCanBuy(goods, count)) requestFor(this, Ask::Buy, goods->ID, goods->cate, count);
}

void ShopLayout::buyGold(int diamonds) {
    if (!isFreeToBuy(Ask::BuyCoins)) return;
    if (g_player_diamond < diamonds) return tip("gui_Shop_Label_Dia_Insufficient");
    // Set before the request goes out, against a second tap; onGoldBought gives touch back when
    // the reply comes.
    utils::blockTouch(this, ExchangeBlock);
    requestFor(this, Ask::BuyCoins, diamonds);
}

void ShopLayout::playRandomItemAd() {
    // The tab is built again because createPropLayout decides from the state of the ads which
    // goods to list.
    watchAd(*this, AdManager::ShopItem, whileOnStage(*this, [this] { onClickMainClassBtn(Tab::Props, true); }));
}

void ShopLayout::playLottoTicketAd() {
    watchAd(*this, AdManager::LuckyWheel,
            [refresh = whileOnStage(*this, [this] { updateViewWithDelay(false, Moment); })] {
                // The ticket is counted outside the wrapped part, so it is not lost if the shop
                // has closed; only the refresh needs the shop.
                ++g_player_lottoTicket_free;
                refresh();
                askForStates({Ask::PlayerData});
            });
}

// --- Replies ------------------------------------------------------------------------------------------------------

void ShopLayout::consumeServerMsg() {
    const auto drop = [](const Reply&) {};
    takeReplies(this, {
                          purchaseReply([this](const Reply& reply) {
                              const Goods goods = getShopInfoById(reply.askedNumber(0));
                              if (!goods) return;
                              // Goods paid for with money must not also reduce the balance of
                              // coins or diamonds.
                              if (!reply.isPaid) takePrice(goods, reply.askedNumber(2));
                              onReceiveMsg9801(goods);
                          }),
                          {.id = 9641,
                           .handle = [this](const Reply& reply) { onGoldBought(reply); },
                           .paid = [this](const Reply&) { removeChild("popupLackGoldWindow"); }},
                          {9901, receiveItems},
                          {9991, drop},
                          {1131, putsOn(g_player_usingSkin, Events::SkinChange), 5},
                          {1141, putsOn(g_player_usingAvatar, Events::AvatarChange), 5},
                          {1151, putsOn(g_player_usingAvatarFrame, Events::AvatarFrameChange), 5},
                      });
    dropStrayLevelStart();
    if (!isInHub()) {
        takeReplies({{2001, drop}, {4111, drop}});  // older than what the shop has asked for
        takeReplies(this, {{5011, [](const Reply& reply) { showAdReward(reply), renewAfter(reply); }}});
    }
    // Comes after all handlers, so that the bar shows the balances they have changed.
    updateResBar();
}

void ShopLayout::takePrice(const Goods& goods, int count) {
    if (goods->CurrencyType != Currency::Coins && goods->CurrencyType != Currency::Diamonds) return;
    int& balance = goods->CurrencyType == Currency::Coins ? g_player_gold : g_player_diamond;
    // Stores the new balance and keeps the old one for the report below. With 500 diamonds, a
    // price of 60 and a count of 2, the balance becomes 380 and 120 are reported as spent.
    const int before = std::exchange(balance, int(double(balance) - double(goods->price * float(count))));
    dispatchEvent(Events::DiamondChange);
    if (goods->CurrencyType == Currency::Diamonds)
        EventTrackingDiamondVary(EResRaryType::Spend, before - balance, balance, EDiamondVaryAction::Purchase);
}

void ShopLayout::onReceiveMsg9801(const Goods& goods) {
    const Node* const question = child("confirmBuyLayout");  // the player may have gone on to other goods
    // The question carries the goods id as its tag, so only the one about these goods is closed.
    if (question && question->tag() == goods->ID) removeChild("confirmBuyLayout");
    tip(waitsInBuild(*goods) ? "gui_successBuyShop" : "gui_Shop_Float_Purchase_Success");
    g_main_refreshStamina = true;
    askForStates({Ask::PlayerData});
    updateResBar();
    afterSuccessBuyGoods(goods);
}

void ShopLayout::afterSuccessBuyGoods(const Goods& goods) {
    if (goods->ID != GoodsId::WeekCard) {
        receiveGoods(goods);
    } else {
        // Added to what is left, so a card bought while another still runs extends it.
        g_player_weekCardRestTime += Week;
        const std::string product = RechargePointDataMgr::getInstance()->getIDByName("WeeklyCard");
        // In the hub the gift is asked for only when the shop closes. The product id is copied
        // into the callback, which outlives this call.
        if (isInHub()) _onCloseCallback = [product] { request(Ask::WeekCardGift, product); };
    }
    updateBuyingGoodsLayout(goods);
    // Emptied before it is called, so it runs once, and it may set a new callback for the next
    // purchase without losing it.
    if (_afterBuyCallback) std::exchange(_afterBuyCallback, {})();
}

void ShopLayout::receiveGoods(const Goods& goods) {
    const std::string id = std::to_string(goods->ID);
    // These categories are settled first, whatever their subclass. The storehouse test below
    // applies only to the rest, and must come before the second switch so that its goods ask for
    // stock there.
    switch (goods->cate) {
        case Cate::Gift:
            request(Ask::ReportStamina, 1);
            askForStates({Ask::Items, Ask::Themes});
            if (goods->ID == GoodsId::StaminaTo8) g_maxStamina = 8;
            if (goods->ID == GoodsId::StaminaFrom8To12 || goods->ID == GoodsId::StaminaTo12) g_maxStamina = 12;
            return updateViewWithDelay(false, Moment);
        case Cate::Skin:
            // Noted locally at once, so that the rebuilt page can show the skin as owned before
            // the server's lists arrive. The avatar frame has the same id as the skin.
            append(g_player_ownedSkin, id);
            append(g_player_ownedAvatarFrame, id);
            askForStates({Ask::Looks});
            for (const int use : {Ask::WearSkin, Ask::UseAvatar, Ask::UseAvatarFrame}) requestFor(this, use, id);
            return updateViewWithDelay(true, Moment);
        case Cate::Prop:
            return askForStates({Ask::Items});
        case Cate::Pet:
            append(g_player_ownedPets, id);
            askForStates({Ask::Pets, Ask::Looks});
            tip("gui_shopQuickBuy_Buy_successful_Tips");
            return updateViewWithDelay(true, Moment);
    }
    if (waitsInBuild(*goods)) return askForStock();
    switch (goods->cate) {
        case Cate::Customer:
            return askForStates({Ask::Customers});
        case Cate::Ticket:
            // "0" stands for no ticket, so the first id replaces it and later ones are appended.
            if (g_luckyWheel_purchasedTicket == "0")
                g_luckyWheel_purchasedTicket = id;
            else
                append(g_luckyWheel_purchasedTicket, id);
            return updateViewWithDelay(false, Moment);
        case Cate::ProfileTheme:
            // Owned themes are listed by theme id, not by goods id, hence the lookup.
            append(g_player_ownedProfileTheme, ProfileThemeDataMgr::getInstance()->getIDByGoodsID(goods->ID));
            askForStates({Ask::Themes});
            return updateViewWithDelay(true, Moment);
        case Cate::ComboPack:
        case Cate::Set:
            return askForStates({Ask::Looks, Ask::Pets, Ask::Themes});
    }
}

void ShopLayout::updateBuyingGoodsLayout(const Goods& goods) {
    if (goods->refreshType != BoughtOnce) return;
    // Searches the whole page, because the same goods can stand on several cards. It relies on
    // cards bearing the goods id as their tag.
    traverseNodeTree(_contentLayout, [&](Node* node) {
        if (node->tag() == goods->ID) showOwned(*node);
        return true;
    });
}

void ShopLayout::onGoldBought(const Reply& reply) {
    if (reply.ok()) {
        // Both figures are amounts exchanged, not new balances, so they are subtracted and added.
        const int diamonds = reply.integer(4), coins = reply.integer(5);
        g_player_diamond = utils::difference(g_player_diamond, diamonds);
        g_player_gold = utils::sum(g_player_gold, coins);
        dispatchEvent(Events::DiamondChange);
        EventTrackingGoldVary(EResRaryType::Gain, coins, g_player_gold, EGoldVaryAction::BuyWithDiamond);
        EventTrackingDiamondVary(EResRaryType::Spend, diamonds, g_player_diamond, EDiamondVaryAction::Purchase);
        removeChild("popupLackGoldWindow");
    }
    // Done after a failure too: the player's data is fetched again, and the touch that buyGold
    // blocked comes back, unless the shop is closing.
    askForStates({Ask::PlayerData});
    if (!_closing) utils::enableTouch(this);
}
