// What is on offer for money: gifts, the week card, and what the player has paid for.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// A gift of outfits, diamonds, coins and props; its price is what is left after the discount.
std::string gift(const std::string& product, const std::string& name, const std::string& outfits, int diamonds,
                 int coins, const std::string& props, int price, int percent) {
    std::ostringstream text;
    text << "0&" << outfits << "&0&0&0&0&0&" << diamonds << '&' << coins << "&0&0&" << props << "&0&" << product
         << "&0&0&" << name << '&' << price << "&0&0&" << percent;
    return text.str();
}

Answer gifts(Player&, const Request&) {
    return ok(gift("sampleFirst", "FirstRecharge", "0", 60, 1000, "0", 1, 10) + "." +
              gift("sampleSix", "SixYuanGiftThree", "0", 60, 2000, "100001-2,100004-3", 6, 30) + "." +
              gift("sampleNine", "NineYuanGift", "101", 90, 0, "100002-3", 9, 50) + "." +
              gift("sampleStaminaTime", "ExtraStamina", "0", 0, 0, "100002-1", 1, 100));
}

// What was bought for money, each as "product.time": today's, the products alone, and all.
Answer purchases(Player& player, const Request&) {
    Record products;
    for (const std::string& purchase : player.ids("purchases")) products.add("all", split(purchase, '.')[0], 1);
    return ok(0, player.text("today.purchases"), 0, 0, 0, products.text("all"), player.text("purchases"));
}

Answer weekCardGift(Player& player, const Request&) {
    const Reward daily{.diamonds = 10, .coins = 200};
    const int64_t secondsLeft = player.number("weekCardUntil") - now();
    if (secondsLeft <= 0) return fail("没有周卡");
    if (player.knows("today.weekCardGift")) return withStatus(2, secondsLeft);
    player.set("today.weekCardGift", 1);
    grant(player, daily);
    return ok(daily.diamonds, daily.coins, secondsLeft);
}

const Serve served({.replies = {{1018, gifts}, {962, purchases}, {1008, weekCardGift}}});

}  // namespace
}  // namespace devserver
