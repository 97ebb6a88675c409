// What stamina costs today, which stamina offer the player is shown, and how long its daily discount lasts.
#pragma once

#include <string>

class Reply;

int staminaPriceToday();  // in diamonds: it rises with each purchase of the day

// Books a purchase that the server has agreed to (9631). A number that can't be read leaves the old one.
void bookStaminaPurchase(const Reply& reply);

enum class StaminaGift { NoGift, StaminaCap8, StaminaCap12, ExtraStaminaTime };

struct StaminaGiftTerms {
    const char* product = "";  // by the names of their recharge points
    const char* discounted = "";
    int capBefore = 0;
    int capAfter = 0;
};
StaminaGiftTerms termsOf(StaminaGift gift);

StaminaGift dueStaminaGift();
StaminaGift getGiftTypeByGid(const std::string& productId);

// Seconds left of the player's discount of today, which begins with the day's first call.
int beginStaminaDiscount();
