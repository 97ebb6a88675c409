// Ads, and what was bought for money.
#include "data/goods/Products.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Player.h"
#include "frame/player/Ownership.h"
#include "frame/services/AdManager.h"
#include "hub/replies/Readers.h"

void readAdPlaces(const Reply& reply) {
    for (const std::string& entry : utils::strSplit(reply.text(4), ".")) {
        const std::vector<std::string> parts = utils::strSplit(entry, "&");
        const std::optional<int> place = utils::toInt(entry);
        if (place && parts.size() >= 2) AdManager::getInstance()->fillAdData(*place, parts[1]);
    }
}

// The check for reply 9621 asks for ten fields, so indices 0 to 9 can be read freely here and
// field 10 has to be looked for first.
void readRecharges(const Reply& reply) {
    if (reply.size() == 11) g_rechargeRec = utils::strSplit(reply.text(10), ",");
    // With "0" in field 9 both recharge lists keep what they held before.
    if (reply.text(9) != "0") {
        std::vector<std::string> bought = utils::strSplit(reply.text(9), ",");
        // Only what stands before the dash is kept, so "12-3,7" becomes "12,7". Without a dash
        // find gives npos, and substr then takes the whole entry.
        for (std::string& entry : bought) entry = entry.substr(0, entry.find('-'));
        g_player_rechargeInfo = g_player_totalRechargeInfo = utils::strVecJoin(bought, ",");
    }
    g_player_todayRechargeInfo = reply.text(5);

    const auto products = RechargePointDataMgr::getInstance();
    g_bank_isPurchase = isGoodsPurchased(products->getIDByName("SavingPot"));
    g_firstDiamdond_isPurcha = isGoodsPurchased(products->getIDByName("FirstRecharge"));
}
