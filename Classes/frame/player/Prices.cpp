/*
 * Finds the price text of a product in two steps: its identifier leads to a price level, and the
 * level to the text in the country's table. loadPriceTables has to fill both tables first. Apart
 * from that, players are sorted by stars and money spent.
 */
#include "frame/player/Prices.h"

#include "data/Records.h"
#include "data/goods/Products.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Build.h"
#include "frame/globals/Player.h"

void loadPriceTables() {
    g_allInAppPurchase = readInAppPurchase("inAppPurchase-0.json");
    g_allCountryCurrency = readInAppPurchaseCurrency("countryPricing-" + std::to_string(g_countryCode) + ".json");
}

std::string getCurrencyUnit() { return getLanTextByCode("gui_Topup_Rebate_Label_Unit"); }

std::string getCurrencySymbol() { return g_allCountryCurrency.empty() ? "" : g_allCountryCurrency.front()->info; }

std::string getPriceByIdentifierStr(const std::string& product) {
    const auto sold = findBy(g_allInAppPurchase, &inAppPurchaseClass::identifier, product);
    if (!sold) return "未知";
    return lookUp(g_allCountryCurrency, &inAppPurchaseCurrency::priceLvl, sold->priceLvl, &inAppPurchaseCurrency::info,
                  "未知");
}

int getRechargePlayerType() {
    constexpr float MuchMoney = 9;
    constexpr int ExperiencedStars = 200;
    // The order decides: with 150 stars, someone who paid 9 is a 4, but someone who paid 5 is
    // still a 1. Only from 200 stars on do smaller payments separate 3 from 2.
    if (g_player_rechargeMoney >= MuchMoney) return 4;
    if (g_player_allStars + g_player_allHardStar < ExperiencedStars) return 1;
    return g_player_rechargeMoney > 0 ? 3 : 2;
}
