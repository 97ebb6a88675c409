/*
 * Builds the pieces that shop cards have in common: the empty card, fitted labels, figures, badge,
 * price, buy button and small print. The functions keep no state and draw on the card or canvas
 * they are given. Children are tied together by name: addPrice, addBuyButton and
 * checkAndAddOriPriceTag create the labels, icon and tag that showOwned later finds, to mark a
 * card as owned without rebuilding it. A child renamed in one place must be renamed in the other.
 */
#include "shop/cards/CardPieces.h"

#include "data/goods/Cosmetics.h"
#include "data/town/NpcDataMgr.h"
#include "engine/base/Missing.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Texts.h"
#include "frame/player/Picks.h"

namespace shop {
namespace {

constexpr int FullPrice = 100;  // percent

}  // namespace

// Takes its size in units of unitHeight(). The centred anchor makes the position given to a card
// its middle, which the grids and tall lists count on.
Card newCard(float width, float height) {
    const Card card = Layout::create(Size{width, height} * unitHeight());
    card->setAnchor(Center);
    card->setTouchEnabled(true);
    return card;
}

Label& fittedText(const Canvas& c, std::string name, const std::string& text, Canvas::Spec spec) {
    // The width is taken out of the spec, so that the label is first made at its full height and
    // then only narrowed if too long. A width of 0 would count as a limit, not as the absence of
    // one.
    const float width = std::exchange(spec.width, 0);
    Label& label = c.text(std::move(name), text, spec);
    narrowTo(c, label, width);
    return label;
}

void narrowTo(const Canvas& c, Label& label, float width) {
    // Compares the width as drawn, scale included. With a unit of 1000 and a width of 0.1 the
    // limit is 100: a label 250 wide at scale 0.5 takes 125 and is fitted, while one 180 wide
    // takes 90 and is left alone.
    if (label.width() * label.scaleX() > width * c.unit()) c.fit(label, 0, width);
}

// --- Figures ------------------------------------------------------------------------------------------------------

Skeleton* optionalFigure(const Canvas& c, std::string name, const std::string& path, const std::string& animation,
                         const Canvas::Spec& spec) {
    // Needs its name, since a nameless temporary would be gone before the figure is loaded. The
    // result may be null, which callers have to expect.
    const missing::Probe somethingElseStandsIn;
    return c.figure(std::move(name), path, animation, spec);
}

Skeleton* themeFigure(const Canvas& c, const Goods& goods, Vec2 at, float scale) {
    const std::string theme = ProfileThemeDataMgr::getInstance()->getIDByGoodsID(goods->ID);
    return optionalFigure(c, "sp", "profileThemeShop_" + theme, "normal", {.at = at, .scale = scale, .track = 1});
}

Skeleton* customerFigure(const Canvas& c, const Goods& goods, Vec2 at, float scale) {
    const Canvas::Spec spec{.at = at, .scale = scale, .track = 1};
    const std::string own = NpcDataMgr::getInstance()->getSpineNameById(goods->ID);
    // Tries the customer's own figure first and falls back to a common one, with the same child
    // name and place, so the card need not know which it got.
    Skeleton* const figure = optionalFigure(c, "kanban", own, "happy", spec);
    return figure ? figure : c.figure("kanban", "customer_1", "happy", spec);
}

// --- Badge and price ----------------------------------------------------------------------------------------------

void addBadge(Layout& card, const Goods& goods, Vec2 at, float height, Vec2 textAt) {
    const std::string picture = getBadgePath(goods);
    // Without a picture there is no text either.
    if (picture.empty()) return;
    const Canvas c(card);
    c.picture("badge", picture, {.at = at, .height = height});
    fittedText(c, "badgeTxt", getBadgeTxt(goods),
               {.at = textAt, .height = 0.03f, .width = height * 0.72f, .turned = -45});
}

void addPrice(Layout& card, const Goods& goods, const PriceRow& row) {
    const Canvas c(card);
    Label& price = c.text("price", getPriceTxt(goods),
                          {.at = row.priceAt, .height = 0.047f, .anchor = LeftMiddle, .outline = {row.outline, Brown}});
    // Ownership comes before the currency: the word takes the place of the price, and no icon is
    // added.
    if (row.showsOwned && checkIsOwned(goods)) {
        price.setText(getLanTextByCode("gui_owned"));
        return utils::setNodeHCenter(&price);
    }
    if (goods->CurrencyType == Currency::Money && !isPaidByAd(goods)) return utils::setNodeHCenter(&price);
    // showOwned removes only an icon called "currencyIcon"; under another name it stays beside the
    // word.
    Sprite& icon = c.item(row.iconName, getCurrencyIconPath(goods), {.at = row.iconAt, .height = row.iconHeight});
    if (row.centred) c.row({&icon, &price}, 0.01f);
}

void showOwned(Node& card) {
    const std::string owned = getLanTextByCode("gui_owned");
    card.removeChild("oriPriceLayout");
    // A card with a buy button changes only the button's word and keeps its price and icon.
    if (Label* const buyTxt = card.child<Label>("buyTxt")) return buyTxt->setText(owned);
    Label* const price = card.child<Label>("price");
    if (!price) return;
    price->setText(owned);
    // Without this icon the label is left where it is; with it, the label has to be centred again
    // once the icon is gone.
    if (!card.child("currencyIcon")) return;
    card.removeChild("currencyIcon");
    utils::setNodeHCenter(price);
}

void checkAndAddOriPriceTag(Layout& card, const Goods& goods) {
    // The discount is the percentage still to be paid. Refusing 0 and below also keeps the
    // division further down from dividing by zero.
    if (goods->discount == FullPrice || goods->discount <= 0 || goods->price == 0 || checkIsOwned(goods)) return;
    const Canvas onCard(card);
    const Canvas c = onCard.in(onCard.panel(
        "oriPriceLayout", {.at = {onCard.room().width - 0.044f, 0.089f}, .height = 0.131f, .width = 0.131f, .z = 99}));
    const auto line = [&](const char* name, const std::string& text, Vec2 at) {
        fittedText(c, name, text,
                   {.at = at, .height = 0.031f, .width = 0.075f, .turned = 20, .outline = {2, {193, 123, 0}}});
    };
    c.picture("originPriceBg", "ShopLayout_originPriceBg.png", {.at = {0.066f, 0.065f}, .height = 0.131f});
    line("oriPriceTxt", getLanTextByCode("gui_oriPrice"), {0.072f, 0.081f});
    // Works back from the reduced price and drops the fraction: 50 at 30 percent gives 5000 / 30 =
    // 166.67, shown as 166.
    line("oriPriceNum", std::to_string(std::int64_t(goods->price * FullPrice / float(goods->discount))),
         {0.062f, 0.053f});
    c.picture("deleteLine", "ShopLayout_deleteLine.png", {.at = {0.063f, 0.053f}, .height = 0.035f});
}

void addBuyButton(const Canvas& c, const Goods& goods, const BuyButton& places, bool saysOwned, Widget::Click buy,
                  bool costs) {
    c.button("buyBtn", "ShopLayout_buySkinWindow_buyBtn.png",
             {.at = places.at, .height = 0.087f, .rest = costs ? TapRest : 0, .costly = costs}, std::move(buy));
    c.text("buyTxt", getLanTextByCode(saysOwned ? "gui_owned" : "gui_Shop_Btn_Buy"),
           {.at = places.textAt, .height = 0.058f, .outline = {1, ButtonRed}, .shrink = 0.11f});
    const bool forMoney = goods->CurrencyType == Currency::Money && !isPaidByAd(goods);
    if (!forMoney) c.item("currencyIcon", getCurrencyIconPath(goods), {.at = places.iconAt, .height = 0.038f});
    // A money price has no icon, so it moves left into the icon's place.
    const Vec2 priceAt = forMoney ? Vec2{places.iconAt.x - 0.015f, places.priceAt.y} : places.priceAt;
    // The room for the price ends 0.058 before the middle of the button's text. With the text at
    // 0.4 and the price at 0.12 that leaves 0.222; a price moved left gains room accordingly.
    c.text("price", getPriceTxt(goods),
           {.at = priceAt,
            .height = 0.047f,
            .anchor = LeftMiddle,
            .z = 1,
            .outline = {2, Brown},
            .shrink = places.textAt.x - 0.058f - priceAt.x});
}

// --- Small print --------------------------------------------------------------------------------------------------

void addTileScore(const Canvas& c, int tile, Vec2 iconAt, Vec2 textAt, float height, int outline) {
    c.picture("paintbrush", "ShopLayout_paintbrush.png", {.at = iconAt, .height = 0.029f, .z = 1});
    // Anchored on the left, so textAt is where the number begins and longer ones grow away from
    // the icon.
    c.text("score", std::to_string(getTileScore(tile, -1)),
           {.at = textAt,
            .height = height,
            .anchor = LeftMiddle,
            .z = 1,
            .color = {58, 164, 25},
            .outline = {outline, White}});
}

void addTileSize(const Canvas& c, int tile, Vec2 iconAt, Vec2 textAt, float height, int outline) {
    c.picture("tile", "ShopLayout_tile.png", {.at = iconAt, .height = 0.028f, .z = 1});
    c.text("tileSize", getTileSize(tile),
           {.at = textAt,
            .height = height,
            .anchor = LeftMiddle,
            .z = 1,
            .color = {93, 93, 93},
            .outline = {outline, White}});
}

void addSingleCount(const Canvas& c, Vec2 rightEnd) {
    // Anchored on the right, so the text ends at the given point.
    c.text(
        "num", "x1",
        {.at = rightEnd, .height = 0.037f, .anchor = RightMiddle, .z = 1, .color = CountOrange, .outline = {2, White}});
}

void addPurchaseBonus(const Canvas& c, const BonusColors& colors) {
    Label& words = c.text("moreLabel", getLanTextByCode("gui_purchaseExtraGet"),
                          {.at = {0.094f, 0.101f},
                           .height = 0.046f,
                           .color = colors.words,
                           .outline = {2, colors.wordsOutline},
                           .align = Align::Center,
                           .lineSpacing = -8,
                           .sample = "购买加赠"});
    // Only ever shrinks, so a short translation keeps its full height.
    narrowTo(c, words, 0.1f);
    c.picture("rewardBg", "ShopLayout_rmdShop_rewardBg.png", {.at = {0.205f, 0.104f}, .height = 0.108f});
    c.picture("rewardIcon", "stamina.png", {.at = {0.204f, 0.109f}, .height = 0.07f});
    // The amount is fixed here and not read from any goods, so this piece suits only cards whose
    // bonus is exactly this.
    c.text("rewardNum", "30Min",
           {.at = {0.208f, 0.073f}, .height = 0.04f, .color = colors.amount, .outline = {2, colors.amountOutline}});
}

}  // namespace shop
