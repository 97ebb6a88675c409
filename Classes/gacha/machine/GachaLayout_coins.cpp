// Exclusive coins for diamonds, and what is offered when coins or diamonds are short.
#include "engine/system/Settings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Time.h"
#include "frame/globals/Player.h"
#include "gacha/ExclusiveCoins.h"
#include "gacha/machine/GachaLayout.h"
#include "gacha/machine/GachaPopups.h"
#include "net/Message.h"
#include "net/models/GoodsModel.h"
#include "shop/ShopLayout.h"

using gacha::Amber;
using gacha::Rose;

namespace {

constexpr int MostCoins = 99;
constexpr Vec2 Left{0, 0.5f};

// The user id is part of the key, so players who share a device each keep their own choice.
std::string noReminderKey() { return g_userID + "-UseLimitCoinDontRemaindDay"; }

void addNoReminderBox(const Canvas& c) {
    // Ticking stores today's local date, which createLackGachaCoinLayout() compares with the
    // current one. The choice therefore lapses by itself when the date changes, and unticking
    // overwrites it.
    c.put("checkBox",
          CheckBox::create("Gacha_lackDiamond_checkbox_normal.png", "Gacha_lackDiamond_checkbox_selected.png"),
          {.at = {0.969f, 0.399f}, .height = 0.035f})
        .onChange([](bool ticked) { settings::setText(noReminderKey(), ticked ? utils::getLocalDate() : ""); });
    c.text("tipsLabel", "今日不再提示",
           {.at = {0.992f, 0.402f}, .height = 0.043f, .anchor = Left, .font = Fonts::Round, .color = Amber});
}

}  // namespace

void GachaLayout::createBuyGachaCoinsLayout() {
    const GoodsModel::Goods goods = GoodsModel::getGoodsDataByID(ExclusiveCoin);
    // Without the coin's goods data there is neither a name nor a price to show, so no popup
    // opens.
    if (!goods) return;
    // The count is a member and outlives the popup. It has to start at 1 again to agree with the
    // "1" and the single price that the labels begin with.
    _buyCount = 1;
    Layout& popup = gacha::cover(*this, "BuyGachaCoinsLayout", 9999);
    const Canvas c = Canvas(popup).with(Fonts::Title);
    c.picture("bg", "Gacha_buyGachaCoin_bg.png", {.at = {0.875f, 0.505f}, .height = 0.612f});
    gacha::addCloseButton(popup, {1.308f, 0.764f});
    c.text("title", "道具详情",
           {.at = {0.532f, 0.743f}, .height = 0.096f, .anchor = Left, .font = Fonts::Round, .outline = {3, Amber}});
    c.picture("coin", "Gacha_coin2.png", {.at = {0.66f, 0.533f}, .height = 0.177f});
    c.text("name", goods->name, {.at = {0.664f, 0.363f}, .height = 0.033f, .outline = {2, Amber}});
    c.text("confirmBuyLabel",
           filledText(getLanTextByCode("gui_gachaLayout_confirmBuyTips"),
                      {{"{{name}}", getLanTextByCode("gui_gachaLayout_exclusiveGacha")}}),
           {.at = {0.822f, 0.648f}, .height = 0.037f, .anchor = Left, .color = Amber});
    c.text("contentLabel", goods->desc,
           {.at = {0.82f, 0.608f},
            .height = 0.03f,
            .anchor = {0, 1},
            .color = {49, 49, 49},
            .wrap = 0.48f,
            .sample = "A"});

    c.picture("changeNameBg", "Gacha_buyGachaCoin_changeNameBg.png", {.at = {1.047f, 0.36f}, .height = 0.064f});
    c.text("numLabel", "1", {.at = {1.048f, 0.355f}, .height = 0.047f, .font = Fonts::Plain, .outline = {2, Amber}});
    // Makes the click handler for one step up or down. The price is held in 64 bits so that the
    // product is computed in 64 bits too. The popup may be captured by reference because the
    // buttons that hold these handlers are its children.
    const auto counting = [this, &popup, price = std::int64_t{GoodsModel::getRealPrice(*goods)}](int change) {
        return [this, &popup, price, change] {
            // The count stays between 1 and 99: a step down from 1 gives 1, a step up from 99
            // gives 99. At a price of 30, going from 2 to 3 writes "3" and "90".
            _buyCount = std::clamp(_buyCount + change, 1, MostCoins);
            // Both labels are looked up by name at the click, so their names must match the ones
            // used in this method. The price label is created only after the handlers.
            popup.child<Label>("numLabel")->setText(std::to_string(_buyCount));
            popup.child<Label>("priceLabel")->setText(std::to_string(_buyCount * price));
        };
    };
    c.button("decBtn", "Gacha_buyGachaCoin_decBtn.png", {.at = {0.974f, 0.36f}, .height = 0.054f}, counting(-1));
    c.button("incBtn", "Gacha_buyGachaCoin_incBtn.png", {.at = {1.119f, 0.358f}, .height = 0.054f}, counting(1));
    // The count is read when the button is clicked, not when it is made, so the purchase matches
    // the number on show.
    c.button("buyBtn", "Gacha_buyGachaCoin_buyBtn.png", {.at = {1.046f, 0.274f}, .height = 0.087f, .costly = true},
             [this] { buyCoins(_buyCount); });
    c.picture("diamond", "diamond.png", {.at = {0.942f, 0.275f}, .height = 0.041f});
    c.text("priceLabel", GoodsModel::getRealPriceStr(*goods),
           {.at = {1.021f, 0.272f}, .height = 0.047f, .font = Fonts::Plain, .outline = {2, Rose}});
    c.text("buyLabel", "购买", {.at = {1.15f, 0.28f}, .height = 0.068f, .font = Fonts::Round, .outline = {2, Rose}});
    createDiamondResLayout(c);
}

void GachaLayout::buyCoins(int count) {
    // The purchase reports false when the diamonds are short, and the player is then offered the
    // way to the shop.
    if (!buyExclusiveCoins(*this, count)) createLackDiamondLayout();
}

void GachaLayout::createDiamondResLayout(const Canvas& popup) {
    // The click belongs to the whole panel; addBtn is just a picture on it. The number is the
    // balance at the moment the popup is built.
    const Canvas c(popup.panel("diamondResLayout", {.at = {0.179f, 0.948f}, .height = 0.071f, .width = 0.279f, .z = 9},
                               [this] { close(), ShopLayout::openBuyDiamondLayout(); }));
    c.picture("bg", "Gacha_resLayout_bg.png", {.at = {0.125f, 0.034f}, .height = 0.047f});
    c.picture("diamond", "Gacha_resLayout_diamond.png", {.at = {0.043f, 0.033f}, .height = 0.051f});
    c.picture("addBtn", "Gacha_resLayout_addBtn.png", {.at = {0.214f, 0.033f}, .height = 0.045f});
    c.text("numLabel", std::to_string(g_player_diamond),
           {.at = {0.127f, 0.03f}, .height = 0.039f, .color = {118, 75, 25}});
}

void GachaLayout::createLackDiamondLayout() {
    gacha::ask(gacha::cover(*this, "LackDiamondLayout", 999999),
               {"钻石不足", "钻石数量不足，\n是否前往商城购买？", "前 往"},
               [this] { ShopLayout::openBuyDiamondLayout(), close(); });
}

// Offers a way out of a shortage, where count is the number of coins missing and not the number of
// draws. Only CoveredByExclusive comes with a callback. The other kinds leave it empty, and
// calling an empty std::function throws, so it must not be used for them.
void GachaLayout::createLackGachaCoinLayout(Shortage kind, int count, std::function<void()> callback) {
    // If the player ticked the box today, the draw goes ahead without a question. This comes
    // before the popup is created, so nothing flashes up.
    if (kind == Shortage::CoveredByExclusive && settings::getText(noReminderKey()) == utils::getLocalDate())
        return callback();
    const GoodsModel::Goods goods = GoodsModel::getGoodsDataByID(ExclusiveCoin);
    const std::string missing = std::to_string(count), common = getLanTextByCode("gui_gachaLayout_commonGacha"),
                      exclusive = getLanTextByCode("gui_gachaLayout_exclusiveGacha");

    Layout& popup = gacha::cover(*this, "LackGachaCoinLayout", 99999);
    const auto offer = [&popup, kind](std::string text, Widget::Click onYes) {
        gacha::ask(popup,
                   {.title = getLanTextByCode("gui_gachaLayout_Gacha_Insufficient"),
                    .text = std::move(text),
                    .yes = "确 定",
                    .costly = kind != Shortage::CommonCoins},
                   std::move(onYes));
    };
    if (kind == Shortage::CoveredByExclusive) {
        // The callback has to run before the popup is removed: it is stored in the handler of a
        // button inside that popup, and the removal may destroy it.
        offer(filledText(getLanTextByCode("gui_gachaLayout_alternativeTips"),
                         {{"{{num}}", missing}, {"{{type1}}", common}, {"{{type2}}", exclusive}}),
              [&popup, callback] { callback(), popup.removeFromParent(); });
        addNoReminderBox(Canvas(popup));
    } else if (kind == Shortage::ExclusiveCoins && goods) {
        // The count is widened before the multiplication so that a large product does not overflow
        // an int. Three missing coins at a price of 30 are offered for "90".
        const std::string price = std::to_string(std::int64_t{count} * GoodsModel::getRealPrice(*goods));
        // Consent buys exactly the missing coins. It does not start the draw, so the player has to
        // press the button again.
        offer(filledText(getLanTextByCode("gui_gachaLayout_diamondSupplementTips"),
                         {{"{{num}}", missing}, {"{{type}}", exclusive}, {"{{price}}", price}}),
              [this, count] { buyCoins(count); });
    } else {
        // Reached for common coins, and also for exclusive ones when their goods data is missing
        // and no price can be named. Both lead to the ticket shop.
        offer(filledText(getLanTextByCode("gui_gachaLayout_gacha_Insufficient_go_confirm"),
                         {{"{{type}}", kind == Shortage::CommonCoins ? common : exclusive}}),
              [this] { ShopLayout::openBuyTicketLayout(), close(); });
    }
    createDiamondResLayout(Canvas(popup));
}
