// The cards of the grids and of the first tab, and what a tap on each of them opens.
#include "data/goods/Cosmetics.h"
#include "data/town/GameShopDataMgr.h"
#include "data/town/NpcDataMgr.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "net/models/PlayerModel.h"
#include "profile/card/ProfileLayout.h"
#include "shop/ShopLayout.h"

using namespace shop;

namespace {

// A card's board, and the name across its top.
struct Board {
    const char* picture;
    Size size;
    Vec2 nameAt;
    float nameHeight, nameWidth;
    int nameOutline;
};
constexpr Board SmallBoard{
    "ShopLayout_recommendLayout_cardSmall0.png", {0.251f, 0.319f}, {0.129f, 0.272f}, 0.037f, 0.2f, 3};
// Places are counted from the card's lower left corner, in the same unit as `size`: a name at x
// 0.135 stands in the middle of a board 0.27 wide, and y 0.292 is just below its top edge at
// 0.337.
constexpr Board GridBoard{"ShopLayout_giftLayout_cardSmall.png", {0.27f, 0.337f}, {0.135f, 0.292f}, 0.039f, 0.22f, 2};
constexpr Board MidBoard{
    "ShopLayout_recommendLayout_cardMid0.png", {0.528f, 0.376f}, {0.253f, 0.339f}, 0.037f, 0.34f, 3};
constexpr Board WideBoard{
    "ShopLayout_recommendLayout_cardMidShop.png", {0.616f, 0.376f}, {0.308f, 0.342f}, 0.037f, 0.5f, 3};

constexpr PriceRow SmallPrice{{0.08f, 0.038f}, {0.106f, 0.037f}};
constexpr PriceRow GiftPrice{.iconAt = {0.063f, 0.056f}, .priceAt = {0.135f, 0.056f}, .outline = 1};
constexpr PriceRow MidPrice{.iconAt = {0.183f, 0.055f}, .priceAt = {0.215f, 0.056f}, .centred = false};
constexpr PriceRow WidePrice{{0.242f, 0.055f}, {0.287f, 0.053f}};
// Of what is bought by the piece, and never owned.
constexpr PriceRow PiecePrice{.iconAt = {0.09f, 0.056f},
                              .priceAt = {0.119f, 0.053f},
                              .outline = 1,
                              .iconName = "currency",
                              .iconHeight = 0.038f,
                              .showsOwned = false};

// Lays out what the goods cards share; the makers below add the picture and the click. Later steps
// find children by name: createSmallCardLayout narrows "name" and createPropGoodsLayout rewrites
// "price", so a renamed child breaks them.
Card newGoodsCard(const Board& board, const Goods& goods, const PriceRow& price) {
    const Card card = newCard(board.size.width, board.size.height);
    const Canvas c(*card);
    c.picture("bg", board.picture, {.at = c.middle(), .height = board.size.height});
    fittedText(c, "name", goods->name,
               {.at = board.nameAt,
                .height = board.nameHeight,
                .width = board.nameWidth,
                .z = 10,
                .outline = {board.nameOutline, Brown}});
    addPrice(*card, goods, price);
    checkAndAddOriPriceTag(*card, goods);
    return card;
}

Card newMidCard(const Goods& goods) {
    const Card card = newGoodsCard(MidBoard, goods, MidPrice);
    addBadge(*card, goods, {0.06f, 0.324f}, 0.105f, {0.043f, 0.338f});
    return card;
}

void previewTheme(const Goods& goods) {
    // `info` is a value, so putting the tried theme into it leaves the player model's own record
    // alone; the profile window opens with the changed copy.
    PlayerInfo info = PlayerModel::getInstance()->getSelfInfo();
    info.profileTheme = ProfileThemeDataMgr::getInstance()->getIDByGoodsID(goods->ID);
    ProfileLayout::openLayout(info, 0, true);
}

}  // namespace

// The click is stored in the card, so it holds the card's bare address. A copy of the `Card`
// pointer there would make the card own itself and keep it from being freed. `goods` is copied,
// because the reference may end with the call.
void ShopLayout::opensGiftWindow(Layout& card, const Goods& goods) {
    card.onClick([this, &card, goods] { popupBuyGiftLayout(goods, &card); });
}

void ShopLayout::opensCommonWindow(Layout& card, const Goods& goods) {
    card.onClick([this, &card, goods] {
        limitClick(&card, TapRest);
        popupCommonBuyLayout(goods, &card);
    });
}

// --- The first tab ------------------------------------------------------------------------------------------------

Card ShopLayout::createMidCardLayout(const Goods& goods) {
    if (goods->ID == GoodsId::WeekCard) return createWeekCardMidLayout(goods);
    const Card card = newMidCard(goods);
    const Canvas c(*card);
    // What isn't a pet gets one icon at x 0.264, the middle of a board 0.528 wide, and the gift
    // window. A pet moves left to 0.12, which leaves room for its description, and opens
    // popupBuySkinLayout.
    if (goods->cate != Cate::Pet) {
        c.picture("goods", getGiftIconPath(goods), {.at = {0.264f, 0.2f}, .height = 0.197f, .z = 9});
        opensGiftWindow(*card, goods);
        return card;
    }
    c.item("goods", frameOf("pet_", goods->ID), {.at = {0.12f, 0.21f}, .height = 0.245f});
    c.text("desc", getPetDesc(goods),
           {.at = {0.368f, 0.261f}, .height = 0.033f, .anchor = TopMiddle, .color = Plum, .sample = "衣装特性"})
        .setDimensions(200, 0);
    card->onClick([this, goods, card = card.get()] { popupBuySkinLayout(goods, card); });
    return card;
}

Card ShopLayout::createWeekCardMidLayout(const Goods& goods) {
    const Card card = newMidCard(goods);
    Canvas(*card).picture("goods", "ShopLayout_weekCard_icon.png", {.at = {0.264f, 0.2f}, .height = 0.197f, .z = 9});
    opensCommonWindow(*card, goods);
    return card;
}

Card ShopLayout::createSmallCardLayout(const Goods& goods) {
    const Card card = newGoodsCard(SmallBoard, goods, SmallPrice);
    addBadge(*card, goods, {0.042f, 0.278f}, 0.088f, {0.028f, 0.288f});
    // addBadge has to run before this, for the child "badge" tells whether the goods has one. With
    // a badge the name's limit falls from 0.2 to 0.14, so that it keeps clear of the corner.
    if (card->child("badge")) narrowTo(Canvas(*card), *card->child<Label>("name"), 0.14f);
    Canvas(*card).picture("goods", getGiftIconPath(goods), {.at = {0.129f, 0.148f}, .height = 0.115f});
    // An owned gift gets no click at all: its card still shows, but a tap on it opens nothing.
    if (!checkIsOwned(goods)) opensGiftWindow(*card, goods);
    return card;
}

// --- The grids ----------------------------------------------------------------------------------------------------

Card ShopLayout::createGiftGoodsLayout(const Goods& goods) {
    // Shown when the package has no content lines; the same test keeps `front()` from being called
    // on an empty list.
    constexpr int UnknownCount = 999;
    const Card card = newGoodsCard(GridBoard, goods, GiftPrice);
    const Canvas c(*card);
    const bool countsDiamonds = goods->doubleFlag == 1;
    c.picture("goods", getGiftIconPath(goods), {.at = {0.137f, countsDiamonds ? 0.2f : 0.175f}, .height = 0.115f});
    if (countsDiamonds) {
        const std::vector<ShopLayout_PackageContentInfo> lines = getPackageContentById(goods->PackageContent);
        // Only the first content line is shown: a count of 60 there gives " 60". The leading blank
        // is the gap between picture and number, as the row itself is given none.
        c.row({&c.picture("diamond", "diamond.png", {.at = {0.041f, 0.111f}, .height = 0.029f}),
               &c.text("num", " " + std::to_string(lines.empty() ? UnknownCount : lines.front().count),
                       {.at = {0.095f, 0.111f}, .height = 0.033f, .color = {12, 182, 216}, .outline = {2, White}})},
              0);
    }
    if (!checkIsOwned(goods)) opensGiftWindow(*card, goods);
    return card;
}

Card ShopLayout::createDecorationGoodsLayout(const Goods& goods) {
    const Card card = newGoodsCard(GridBoard, goods, PiecePrice);
    const Canvas c(*card);
    c.item("goods", frameOf("tile", goods->ID), {.at = {0.135f, 0.183f}, .longer = 0.115f});
    addTileScore(c, goods->ID, {0.117f, 0.259f}, {0.132f, 0.259f}, 0.027f, 3);
    addTileSize(c, goods->ID, {0.035f, 0.11f}, {0.053f, 0.113f}, 0.033f, 2);
    addSingleCount(c, {0.247f, 0.115f});
    // There is no check for owned goods here: a piece can be bought again, and PiecePrice has
    // `showsOwned` off to match.
    opensCommonWindow(*card, goods);
    return card;
}

Card ShopLayout::createDecorationGoodsMidLayout(const Goods& goods) {
    const Card card = newGoodsCard(MidBoard, goods, PiecePrice);
    const Canvas c(*card);
    c.item("goods", frameOf("tile", goods->ID), {.at = {0.264f, 0.2f}, .longer = 0.197f});
    addTileScore(c, goods->ID, {0.424f, 0.295f}, {0.438f, 0.296f}, 0.033f, 2);
    addTileSize(c, goods->ID, {0.035f, 0.11f}, {0.053f, 0.113f}, 0.033f, 2);
    addSingleCount(c, {0.51f, 0.115f});
    opensCommonWindow(*card, goods);
    return card;
}

Card ShopLayout::createPropGoodsLayout(const Goods& goods) {
    const Card card = newGoodsCard(GridBoard, goods, PiecePrice);
    const Canvas c(*card);
    // Goods of the ticket kind borrow the lotto ticket's picture; other props are drawn by their
    // own ID.
    c.item("goods", frameOf("item", goods->cate == Cate::Ticket ? GoodsId::LottoTicket : goods->ID),
           {.at = {0.135f, 0.183f}, .height = 0.115f});
    addSingleCount(c, {0.247f, 0.115f});
    if (!isPaidByAd(goods)) {
        opensCommonWindow(*card, goods);
        return card;
    }
    // addPrice has already made "price" and, under the name given in PiecePrice, "currency". The
    // text changes first, then the width limit, and the row comes last, because it places both by
    // the widths they end up with.
    Label& price = *card->child<Label>("price");
    price.setText(getLanTextByCode("gui_Shop_Label_AD"));
    narrowTo(c, price, 0.17f);
    c.row({card->child("currency"), &price}, 0.01f);
    card->onClick([this, goods, card = card.get()] {
        limitClick(card, TapRest);
        goods->ID == GoodsId::LottoTicket ? playLottoTicketAd() : playRandomItemAd();
    });
    return card;
}

Card ShopLayout::createShopGoodsLayout(const Goods& goods) {
    const Card card = newGoodsCard(WideBoard, goods, WidePrice);
    Layout& view = Canvas(*card).box("cn", {.at = {0.308f, 0.202f}, .height = 0.221f, .width = 0.557f});
    // The building (0.285 high) and the portrait (0.391 high) are both taller than this box of
    // 0.221, so the clipping is what keeps them inside the card's window.
    view.setClipping(true);
    const Canvas c(view);
    Sprite& building = c.picture("goods", getGiftIconPath(goods), {.at = {0.184f, 0.076f}, .height = 0.285059f});
    const int shop = GameShopDataMgr::getInstance()->getIdByTileId(goods->ID);
    // Two lookups lead to the keeper: from the tile to its shop, then from the shop to its NPC.
    // Without a keeper the building, placed left at 0.184 to leave room, moves to the middle.
    if (const auto keeper = NpcDataMgr::getInstance()->getDataByShopId(shop))
        c.picture("npc", frameOf("npcPortrait", keeper->ID), {.at = {0.424f, 0.043f}, .height = 0.391f});
    else
        utils::setNodeHCenter(&building);
    opensGiftWindow(*card, goods);
    return card;
}

Card ShopLayout::createProfileThemeGoodsLayout(const Goods& goods) {
    const Card card = newGoodsCard(WideBoard, goods, WidePrice);
    const Canvas c(*card);
    // The still icon stands in when themeFigure gives null, so the card isn't left without a
    // picture.
    if (!themeFigure(c, goods, {0.308f, 0.198f}, 0.0001045f))
        c.picture("goods", getGiftIconPath(goods), {.at = {0.308f, 0.202f}, .height = 0.202f});
    c.button("tryBtn", "ShopLayout_profileTheme_tryBtn.png", {.at = {0.544f, 0.268f}, .height = 0.078f},
             [goods] { previewTheme(goods); });
    fittedText(
        c, "tryLabel", getLanTextByCode("gui_shopLayout_Preview"),
        {.at = {0.544f, 0.246f}, .height = 0.028f, .width = 0.09f, .font = Fonts::Round, .outline = {2, ButtonRed}});
    opensGiftWindow(*card, goods);
    return card;
}
