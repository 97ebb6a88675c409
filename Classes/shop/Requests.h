// What the shop's windows ask of the server.
#pragma once

#include "frame/basics/Texts.h"
#include "frame/windows/Popups.h"
#include "net/OpenRequests.h"

namespace shop {

namespace Ask {
enum : int {
    Looks = 111,
    Pets = 112,
    WearSkin = 113,
    UseAvatar = 114,
    UseAvatarFrame = 115,
    PlayerData = 200,
    ReportStamina = 300,
    Stock = 411,
    AdReward = 501,
    BuyCoins = 964,
    Buy = 980,
    Items = 990,
    WeekCardGift = 1008,
    Customers = 1014,
    Themes = 1021,
};
}

inline constexpr const char* NoSuchGoods = "查无此物品";  // comes as a success, and is none

// One purchase at a time, whoever makes it, or one of these goods. Else a tip asks the player to wait.
inline bool isFreeToBuy(int request = Ask::Buy, const std::string& goods = {}) {
    if (!isAnswerOwed(nullptr, request, goods)) return true;
    GlobalTipsLayer(getLanTextByCode("gui_Shop_Label_Purchase_Pending"));
    return false;
}

// For who buys: the server's words when it refuses, and `onSold` when it doesn't, also where that is all one knows. The
// price is still to be taken then, unless the reply `isPaid`.
inline ReplyHandler purchaseReply(const std::function<void(const Reply&)>& onSold) {
    return {.id = 9801,
            .handle =
                [onSold](const Reply& reply) {
                    if (reply.text(1) == "0") return GlobalTipsLayer(reply.text(4));
                    if (reply.ok() && reply.text(4) != NoSuchGoods) onSold(reply);
                },
            .fields = 5,
            .paid = onSold};
}

}  // namespace shop
