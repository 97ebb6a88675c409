/*
 * Hands a purchase to the installed provider and, once that reports the payment, records a gift,
 * runs the caller's callback and announces the product, in that order.
 */
#include "frame/services/Payments.h"

#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/windows/Popups.h"
#include "net/models/GoodsModel.h"

PaymentProvider paymentProvider;

void buyWithMoney(const std::string& productId, std::function<void()> onPaid) {
    if (!paymentProvider || productId.empty()) return GlobalTipsLayer(getLanTextByCode("gui_Payment_Unavailable"));
    // The lambda owns its id and callback, since the payment may be reported long after this call
    // has returned.
    paymentProvider(productId, [productId, onPaid = std::move(onPaid)] {
        if (GoodsModel::isOneOfRmdGift(productId)) GoodsModel::getInstance()->setTodayPurchasedGift();
        if (onPaid) onPaid();
        dispatchEvent(Events::PurchasedSomething, productId);
    });
}
