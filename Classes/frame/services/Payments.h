// Buying for real money: every offer's buy button ends here.
//
//     buyWithMoney(productId, whileOnStage(*this, [this] { celebrate(); }));
#pragma once

#include <functional>
#include <string>

// Takes the player's money, and calls back only when it has it. No build has one yet.
using PaymentProvider = std::function<void(const std::string& productId, std::function<void()> onPaid)>;
extern PaymentProvider paymentProvider;

// Without a provider, or for a product that isn't sold here (""), a tip says so and `onPaid` is never called.
// What was paid for is announced by `Events::PurchasedSomething`, also when its window has gone meanwhile.
void buyWithMoney(const std::string& productId, std::function<void()> onPaid = {});
