/*
 * Buys the gacha's coins for diamonds and handles the server's answer. buyExclusiveCoins only
 * sends the request; the handler then closes the open popup, corrects the shown figures where
 * `tills` says so, and asks for the player's data anew.
 */
#include "gacha/ExclusiveCoins.h"

#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "net/models/GoodsModel.h"
#include "shop/Requests.h"

namespace {

// The popups that sell coins, and what changes at once; the rest comes with the server's next word.
struct Till {
    const char* popup;
    bool countsCoins, countsDiamonds;
};
constexpr Till tills[] = {
    {"BuyGachaCoinsLayout", true, false},
    {"LackGachaCoinLayout", true, true},
    {"popupBuyTicketWindow", false, false},
};

// The goods' entry is used without a check, so the goods data must be loaded before a price is
// asked.
int priceOf(int coins) { return coins * GoodsModel::getRealPrice(*GoodsModel::getGoodsDataByID(ExclusiveCoin)); }

}  // namespace

// False means too few diamonds. True says that they suffice, even when isFreeToBuy held the
// request back; no diamonds are taken here.
bool buyExclusiveCoins(engine::Node& window, int count) {
    if (g_player_diamond < priceOf(count)) return false;
    if (shop::isFreeToBuy()) {
        const GoodsModel::Goods goods = GoodsModel::getGoodsDataByID(ExclusiveCoin);
        requestFor(&window, shop::Ask::Buy, goods->ID, goods->cate, count);
    }
    return true;
}

// The handler keeps a reference to the window, which therefore has to outlive it.
ReplyHandler exclusiveCoinsReply(engine::Node& window) {
    return shop::purchaseReply([&window](const Reply& reply) {
        request(shop::Ask::PlayerData);
        request(shop::Ask::Items);
        const int count = reply.askedNumber(2);
        for (const Till& till : tills) {
            if (!window.child(till.popup)) continue;
            window.removeChild(till.popup);
            // A paid purchase just closes the popup; its figures are left to the data requested
            // above.
            if (reply.isPaid) continue;
            if (till.countsCoins) g_player_lottoTicket_paid += count;
            // Three coins at 20 diamonds each, bought in "LackGachaCoinLayout", add 3 to the
            // tickets and take 60 diamonds.
            if (till.countsDiamonds) g_player_diamond -= priceOf(count);
        }
        dispatchEvent(Events::ItemChange);
        GlobalTipsLayer(getLanTextByCode("gui_Shop_Float_Purchase_Success"));
    });
}
