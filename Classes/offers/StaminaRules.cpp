/*
 * Decides which stamina gift is due, what the daily purchases cost and how long a discount still
 * lasts. Gifts are tied to product names in termsOf, which both the purchase check and the way
 * back from a product ID use. The discount's start is kept per user in one settings text, so it
 * outlasts a restart.
 */
#include "offers/StaminaRules.h"

#include "data/goods/Products.h"
#include "engine/base/Clock.h"
#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Player.h"
#include "frame/player/Ownership.h"
#include "net/Inbox.h"
#include "net/Message.h"

using enum StaminaGift;

namespace {

constexpr const char* DiscountSetting = "upStaminaDate";
constexpr int DiscountSeconds = 1800;

bool isBought(StaminaGift gift) {
    const auto bought = [](const char* name) {
        return isGoodsPurchased(RechargePointDataMgr::getInstance()->getIDByName(name));
    };
    // Either product counts, since the full-price and the reduced one stand for the same gift.
    return bought(termsOf(gift).product) || bought(termsOf(gift).discounted);
}

// Year, month, day, hour, minute, second.
std::vector<int> localMoment() {
    const std::tm now = wallclock::localDate();
    return {now.tm_year + 1900, now.tm_mon + 1, now.tm_mday, now.tm_hour, now.tm_min, now.tm_sec};
}

std::int64_t secondOfDay(const std::vector<int>& moment) { return moment[3] * 3600LL + moment[4] * 60LL + moment[5]; }

}  // namespace

int staminaPriceToday() {
    const int purchases = g_player_todayPurchaseStaminaTime;
    return purchases == 0 ? 60 : purchases == 1 ? 80 : 120;
}

void bookStaminaPurchase(const Reply& reply) {
    // The price depends on today's count, so it must be taken off before the count changes: at
    // count 1 it is 80, but after a rise to 2 it would be 120.
    g_player_diamond -= staminaPriceToday();
    g_player_todayPurchaseStaminaTime = reply.integer(3, g_player_todayPurchaseStaminaTime);
    if (const std::optional<int> stamina = utils::toInt(reply.text(4))) g_player_stamina = float(*stamina);
}

StaminaGiftTerms termsOf(StaminaGift gift) {
    switch (gift) {
        case StaminaCap8:
            return {"StaminaUp", "StaminaUpHalf", 5, 8};
        case StaminaCap12:
            return {"StaminaGiftFour", "StaminaGiftThree", 8, 12};
        case ExtraStaminaTime:
            return {"ExtraStamina"};
        default:
            return {};
    }
}

StaminaGift dueStaminaGift() {
    // A cap of 5 with nothing bought gives StaminaCap8. A cap of 8 or more, or StaminaCap8 already
    // bought, leads on to StaminaCap12, and once that is bought, to ExtraStaminaTime.
    if (!isBought(StaminaCap8) && g_maxStamina < termsOf(StaminaCap8).capAfter) return StaminaCap8;
    return isBought(StaminaCap12) ? ExtraStaminaTime : StaminaCap12;
}

StaminaGift getGiftTypeByGid(const std::string& productId) {
    const std::string name = RechargePointDataMgr::getInstance()->getNameByID(productId);
    if (name.empty()) return NoGift;
    for (const StaminaGift gift : {StaminaCap8, StaminaCap12, ExtraStaminaTime}) {
        if (name == termsOf(gift).product || name == termsOf(gift).discounted) return gift;
    }
    return NoGift;
}

int beginStaminaDiscount() {
    std::vector<std::string>& entries = g_upStaminaDiscountDate;
    entries = utils::strSplit(settings::getText(DiscountSetting, "0"), ",");
    const auto own = std::ranges::find_if(
        entries, [](const std::string& entry) { return entry.substr(0, entry.find('-')) == g_userID; });

    const std::vector<int> now = localMoment();
    if (own != entries.end()) {
        const std::vector<std::string> parts = utils::strSplit(*own, "-");
        const std::vector<int> start = utils::strSplitToInt(parts.size() == 2 ? parts[1] : "", ".");
        // Only a start on the same date counts, so another day begins a new half hour. Started at
        // 10:00:00 and read at 10:20:00, 37200 - 36000 = 1200 seconds have passed and 600 are
        // left. The clamp gives 0 once the half hour is over, and 1800 if the clock was set back
        // to before the start.
        if (start.size() == now.size() && std::equal(now.begin(), now.begin() + 3, start.begin())) {
            const std::int64_t elapsed = secondOfDay(now) - secondOfDay(start);
            return DiscountSeconds - int(std::clamp<std::int64_t>(elapsed, 0, DiscountSeconds));
        }
    }

    (own != entries.end() ? *own : entries.emplace_back()) = g_userID + "-" + utils::intVecJoin(now, ".");
    // Writes the whole list back, so other users' entries are kept.
    settings::setText(DiscountSetting, utils::strVecJoin(entries, ","));
    return DiscountSeconds;
}
