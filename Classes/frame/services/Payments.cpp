#include "frame/services/Payments.h"

#include "frame/basics/Texts.h"
#include "frame/windows/Popups.h"

PaymentProvider paymentProvider;

void buyWithMoney(const std::string& productId, std::function<void()> onPaid) {
    if (!paymentProvider || productId.empty()) return GlobalTipsLayer(getLanTextByCode("gui_Payment_Unavailable"));
    paymentProvider(
        productId, onPaid ? std::move(onPaid) : [] {});
}
