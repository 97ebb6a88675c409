// What the shop's cards, panels and confirmations have in common: badge, price, the struck-out full price, a tile's
// measures. Whoever shows them has the atlases of "ShopLayout" loaded.
#pragma once

#include "frame/windows/Canvas.h"
#include "shop/goods/Goods.h"

namespace shop {

using Card = std::shared_ptr<Layout>;

inline constexpr Vec2 LeftMiddle{0, 0.5f}, RightMiddle{1, 0.5f}, TopLeft{0, 1}, TopMiddle{0.5f, 1};
inline constexpr Color Brown{173, 74, 14}, TitleBrown{164, 80, 25}, ButtonRed{180, 60, 60};
inline constexpr Color Ink{49, 49, 49}, Plum{96, 32, 52}, CountOrange{228, 113, 63};
inline constexpr float TapRest = 2;          // seconds for which what starts a purchase takes no second tap
inline constexpr int Dimmed = 178;           // the opacity of the black behind a confirmation
inline constexpr float Moment = 0.01f;       // seconds: in the next frame
inline constexpr float OpenCardRoom = 0.3f;  // what an open tall card needs beside it

// A box that takes touches and has no parent yet.
Card newCard(float width, float height);

// One line that becomes smaller, as a whole, when it is wider than `.width`: it keeps its own width, so rows of it
// can be centred.
Label& fittedText(const Canvas& c, std::string name, const std::string& text, Canvas::Spec spec);
void narrowTo(const Canvas& c, Label& label, float width);

// Null, and no fault, when its files aren't there.
Skeleton* optionalFigure(const Canvas& c, std::string name, const std::string& path, const std::string& animation,
                         const Canvas::Spec& spec);
Skeleton* themeFigure(const Canvas& c, const Goods& goods, Vec2 at, float scale);
Skeleton* customerFigure(const Canvas& c, const Goods& goods, Vec2 at, float scale);

void addBadge(Layout& card, const Goods& goods, Vec2 at, float height, Vec2 textAt);

struct PriceRow {
    Vec2 iconAt;
    Vec2 priceAt;  // its left end
    bool centred = true;
    int outline = 2;
    const char* iconName = "currencyIcon";
    float iconHeight = 0.039f;
    bool showsOwned = true;
};
void addPrice(Layout& card, const Goods& goods, const PriceRow& row);
void showOwned(Node& card);  // in place of "buyTxt" or, without one, of the price
void checkAndAddOriPriceTag(Layout& card, const Goods& goods);

// "Buy", or "Owned", and the price: what stands on a buy button. Money has no icon. One that only asks, or says why
// not, costs nothing.
struct BuyButton {
    Vec2 at, iconAt, priceAt, textAt;
};
void addBuyButton(const Canvas& c, const Goods& goods, const BuyButton& places, bool saysOwned, Widget::Click buy,
                  bool costs = true);

// A picture with its number to the right: what a tile adds to the town's score, and the cells that it covers.
void addTileScore(const Canvas& c, int tile, Vec2 iconAt, Vec2 textAt, float height, int outline);
void addTileSize(const Canvas& c, int tile, Vec2 iconAt, Vec2 textAt, float height, int outline);
void addSingleCount(const Canvas& c, Vec2 rightEnd);  // "x1"

// The half hour of endless stamina that comes with a shop or a combo pack.
struct BonusColors {
    Color words, wordsOutline, amount, amountOutline;
};
void addPurchaseBonus(const Canvas& c, const BonusColors& colors);

}  // namespace shop
