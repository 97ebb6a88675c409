// "Do you want to buy this?", for goods by the piece, guests and gift packs; and the offer to who lacks coins.
#include "frame/basics/Placing.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/windows/Popups.h"
#include "shop/ShopLayout.h"
#include "shop/confirm/ConfirmFrame.h"

using namespace shop;

namespace {

// Used by describe for both pieces and guests. The values follow ConfirmFrame's field order:
// picture, its place, its height, then the places of the title and the close button. A new picture
// of another shape needs all of them set again.
constexpr ConfirmFrame CommonFrame{
    "ShopLayout_commonBuyWindow_bg.png", {0.927f, 0.509f}, 0.605f, {0.568f, 0.743f}, {1.342f, 0.758f}};
constexpr ConfirmFrame GiftFrame{
    "ShopLayout_buyGiftWindow_bg.png", {0.887f, 0.498f}, 0.721f, {0.444f, 0.793f}, {1.388f, 0.806f}};
constexpr BuyButton CommonButton{{0.943f, 0.275f}, {0.83f, 0.277f}, {0.868f, 0.278f}, {1.039f, 0.277f}};
constexpr BuyButton GiftButton{{0.885f, 0.229f}, {0.78f, 0.231f}, {0.815f, 0.231f}, {0.989f, 0.232f}};
// Splits a gift's content index into column (remainder) and row (quotient) in popupBuyGiftLayout.
constexpr int ContentColumns = 4;

// Titles follow cate alone, except that the week card is told from other gifts by its ID; those
// other gifts get an empty title. A cate without a case shows the "please check" text on the
// board, so a new cate sold by the piece needs a case here.
std::string commonTitle(const Goods& goods) {
    switch (goods->cate) {
        case Cate::PetProp:
            return getLanTextByCode("gui_petProp");
        case Cate::Gift:
            return goods->ID == GoodsId::WeekCard ? getLanTextByCode("gui_Shop_Label_Gift_Details") : "";
        case Cate::Decoration:
            return getLanTextByCode("gui_Shop_Label_Decoration_Details");
        case Cate::Prop:
        case Cate::Ticket:
            return getLanTextByCode("gui_Shop_Label_Property_Details");
        case Cate::Customer:
            return getLanTextByCode("gui_customerDetail");
        default:
            return "请检查";
    }
}

// Props and decorations build the name from their own ID, while tickets of any ID share the
// picture of LottoTicket. An empty result means there is no icon, and createCommonBuyGoodsLayout
// then adds none.
std::string commonIcon(const Goods& goods) {
    if (goods->cate == Cate::Prop) return frameOf("item", goods->ID);
    if (goods->cate == Cate::Decoration) return frameOf("tile", goods->ID);
    if (goods->ID == GoodsId::WeekCard) return "ShopLayout_weekCard_icon.png";
    return goods->cate == Cate::Ticket ? frameOf("item", GoodsId::LottoTicket) : "";
}

constexpr const char* GoodsTile = "ShopLayout_commonBuyWindow_goodsBg.png";

// The ground for both the pieces' and the guests' tile. The picture is as high as the card and
// sits at its middle: 0.131 is half of 0.262, and 0.145 about half of 0.289.
Card newGoodsTile() {
    const Card tile = newCard(0.262f, 0.289f);
    Canvas(*tile).picture("bg", GoodsTile, {.at = {0.131f, 0.145f}, .height = 0.289f});
    return tile;
}

Card createCommonBuyGoodsLayout(const Goods& goods) {
    const Card tile = newGoodsTile();
    const Canvas c(*tile);
    if (const std::string icon = commonIcon(goods); !icon.empty())
        c.item("item", icon, {.at = c.middle(), .longer = 0.207f});
    // Score and size are drawn for decorations only, both looked up by the goods ID.
    if (goods->cate == Cate::Decoration) {
        addTileScore(c, goods->ID, {0.035f, 0.257f}, {0.053f, 0.257f}, 0.033f, 2);
        addTileSize(c, goods->ID, {0.035f, 0.034f}, {0.053f, 0.035f}, 0.033f, 2);
    }
    addSingleCount(c, {0.243f, 0.036f});
    return tile;
}

Card createBuyCustomerGoodsLayout(const Goods& goods) {
    const Card tile = newGoodsTile();
    const Canvas c(*tile);
    // The mask repeats the picture, place and height of the tile's ground, so the guest is cut off
    // along the tile's own outline. Change the ground in newGoodsTile and these values must
    // follow. The figure is placed 0.22 below the mask's origin, and what falls outside the
    // outline is hidden.
    ClippingNode& mask = c.mask("mask", GoodsTile, {.at = {0.131f, 0.145f}, .height = 0.289f, .threshold = 1});
    customerFigure(c.in(mask), goods, {0, -0.22f}, 0.00015f);
    return tile;
}

// What the windows for pieces and for guests both show.
void describe(Layout& window, const Goods& goods, const std::string& title, Card tile, const std::string& question) {
    // Puts in the board, then the tile, which this method takes over by move, then the texts. It
    // adds no buy button: each caller does that afterwards, because the action and the owned state
    // differ.
    addConfirmFrame(window, CommonFrame, title);
    const Canvas c(window);
    c.put("commonBuyGoodsLayout", std::move(tile), {.at = {0.702f, 0.537f}});
    fittedText(c, "name", goods->name,
               {.at = {0.707f, 0.365f}, .height = 0.037f, .width = 0.26f, .outline = {2, Brown}});
    fittedText(c, "tips", question,
               {.at = {0.858f, 0.659f}, .height = 0.039f, .width = 0.45f, .anchor = LeftMiddle, .color = Ink});
    // getGoodsDesc returns text for decorations and props only, so for other goods this label
    // stays empty.
    c.text("descLabel", getGoodsDesc(goods),
           {.at = {0.858f, 0.628f},
            .height = 0.033f,
            .anchor = TopLeft,
            .color = Ink,
            .wrap = 0.44f,
            .sample = "这里是道具描述这里是道具描述这里是道具"});
}

// A combo pack has a picture of its own size. A profile theme is first tried as a figure, and only
// if themeFigure returns false does it fall back to the plain picture. Other goods skip the
// figure, since the first half of the condition already decides.
Card createBuyGiftWindowMainLayout(const Goods& goods) {
    const Card panel = newCard(0.267f, 0.361f);
    const Canvas c(*panel);
    if (goods->cate == Cate::ComboPack)
        c.picture("item", getGiftIconPath(goods), {.at = {0.142f, 0.182f}, .height = 0.387f});
    else if (goods->cate != Cate::ProfileTheme || !themeFigure(c, goods, c.middle(), 0.0001245f))
        c.picture("item", getGiftIconPath(goods), {.at = {0.133f, 0.176f}, .height = 0.202f});
    fittedText(c, "name", goods->name,
               {.at = {0.136f, 0.023f}, .height = 0.037f, .width = 0.26f, .outline = {2, Brown}});
    return panel;
}

Card createBuyGfitWindowGoodsLayout(const ShopLayout_PackageContentInfo& line) {
    const Card cell = newCard(0.175f, 0.175f);
    const Canvas c(*cell);
    // These kinds nearly fill the cell, 0.165 of 0.175; other icons take 0.10875, which leaves
    // more room around them.
    const bool isLarge = line.kind == "avatarFrame" || line.kind == "clothes" || line.kind == "pet";
    const std::string count = std::to_string(line.count);
    // "stamina" shows a fixed text and ignores the count, "staminaLast" shows the count followed
    // by the minute unit, and the rest show it as a multiple: a count of 3 gives "x3".
    const std::string amount = line.kind == "stamina" ? getLanTextByCode("gui_fullRecovery")
                               : line.kind == "staminaLast"
                                   ? count + getLanTextByCode("gui_Main_Interface_Label_Minute")
                                   : "x" + count;
    c.picture("bg", "ShopLayout_buyGiftWindow_goodsBg.png", {.at = c.middle(), .height = 0.175f});
    c.item("item", line.icon, {.at = c.middle(), .longer = isLarge ? 0.165f : 0.10875f});
    c.text(
        "num", amount,
        {.at = {0.164f, 0.024f}, .height = 0.027f, .anchor = RightMiddle, .color = CountOrange, .outline = {2, White}});
    return cell;
}

}  // namespace

// Adds the board to a window the caller has already made. The window must outlive the button,
// which holds a reference to it; as the button is part of the window, it does. onClose runs only
// on a press of this button, not when openConfirmation's listener removes the window after a
// purchase.
void shop::addConfirmFrame(Layout& window, const ConfirmFrame& frame, const std::string& title,
                           std::function<void()> onClose) {
    const Canvas c(window);
    c.picture("bg", frame.picture, {.at = frame.at, .height = frame.height});
    fittedText(
        c, "title", title,
        {.at = frame.titleAt, .height = 0.084f, .width = 0.68f, .anchor = LeftMiddle, .outline = {2, TitleBrown}});
    c.button("closeBtn", "ShopLayout_closeBtn_round.png", {.at = frame.closeAt, .height = 0.108f},
             [&window, onClose = std::move(onClose)] {
                 // onClose may be empty, and calling an empty std::function throws. It runs while
                 // the window still exists; the removal comes last because it can destroy the
                 // button and this closure with it.
                 if (onClose) onClose();
                 window.removeFromParent();
             });
}

// The common start of every confirmation here: it resets the count, opens the window and dims what
// lies behind. Callers fill the returned window. The card, which may be null, and the window both
// carry the goods ID as tag.
Layout& ShopLayout::openConfirmation(const Goods& goods, Layout* card) {
    if (card) card->setTag(goods->ID);
    // Without this the count chosen in an earlier window would carry over, while the "num" label
    // starts at "1".
    _buyCount = 1;
    Layout& window = Canvas(*this).box("confirmBuyLayout", {.z = 9});
    window.setTag(goods->ID);
    // This is how a window closes after a successful purchase: no buy action removes it. goods is
    // captured by copy, since the caller's reference may be gone when the event comes. Goods that
    // never count as owned leave the window open.
    window.listen(Events::StatesRenewed, [&window, goods](const EventData&) {
        if (checkIsOwned(goods)) window.removeFromParent();
    });
    const Canvas c(window);
    // Twice the room's width and 2 high, so it reaches past the edges. popupBuySkinLayout finds it
    // by the name "mask" and makes it clickable.
    c.panel("mask", {.at = c.middle(), .height = 2, .width = 2 * c.room().width}).setBackground(Black, Dimmed);
    return window;
}

// --- By the piece -------------------------------------------------------------------------------------------------

void ShopLayout::popupCommonBuyLayout(const Goods& goods, Layout* card) {
    Layout& window = openConfirmation(goods, card);
    describe(window, goods, commonTitle(goods), createCommonBuyGoodsLayout(goods),
             getLanTextByCode("gui_Shop_Btn_Buy2") + "[" + goods->name + "]?");
    // Only goods that can be bought in numbers get the plus and minus buttons; the name tag is a
    // prop but is sold singly.
    if ((goods->cate == Cate::Decoration || goods->cate == Cate::Prop) && goods->ID != GoodsId::NameTag)
        addCountChanger(window, goods);
    // Goods paid by watching an ad never reach buyGoods, and their count is ignored. isPaidByAd is
    // true for just two IDs, so whatever is not the lotto ticket here is the random item.
    _confirmBuyAction = [this, goods](int count) {
        if (!isPaidByAd(goods)) return buyGoods(goods, count);
        goods->ID == GoodsId::LottoTicket ? playLottoTicketAd() : playRandomItemAd();
    };
    // _buyCount is read at the press, not when the window is built, so the changes made by
    // addCountChanger count.
    addBuyButton(Canvas(window), goods, CommonButton, false, [this] { _confirmBuyAction(_buyCount); });
}

// Both buttons hold a copy of one change function. It looks the labels up at each press, so
// "price" need not exist yet when this method runs; popupCommonBuyLayout adds the buy button
// afterwards.
void ShopLayout::addCountChanger(Layout& window, const Goods& goods) {
    const auto change = [this, &window, goods](int by) {
        // At either limit a further press leaves the count as it is. The clamp needs _minBuyCount
        // to be no greater than _maxBuyCount.
        _buyCount = std::clamp(_buyCount + by, _minBuyCount, _maxBuyCount);
        window.child<Label>("num")->setText(std::to_string(_buyCount));
        window.child<Label>("price")->setText(getPriceTxt(goods, _buyCount));
    };
    const Canvas c(window);
    c.picture("changeNumBg", "ShopLayout_changeNumBtnBg.png", {.at = {1.075f, 0.425f}, .height = 0.062f});
    c.text("num", "1", {.at = {1.075f, 0.425f}, .height = 0.05f, .color = TitleBrown});
    c.button("minusBtn", "ShopLayout_minusBtn.png", {.at = {0.955f, 0.425f}, .height = 0.078f},
             [change] { change(-1); });
    c.button("plusBtn", "ShopLayout_plusBtn.png", {.at = {1.195f, 0.425f}, .height = 0.078f}, [change] { change(1); });
}

// --- Guests and gift packs ----------------------------------------------------------------------------------------

void ShopLayout::popupBuyCustomerLayout(const Goods& goods, Layout* card) {
    Layout& window = openConfirmation(goods, card);
    describe(window, goods, getLanTextByCode("gui_customerDetail"), createBuyCustomerGoodsLayout(goods),
             getLanTextByCode("gui_confirmBuyCustomer_1") + goods->name + getLanTextByCode("gui_confirmBuyCustomer_2"));
    // Guests are bought one at a time, so _buyCount plays no part. The owned state is taken once,
    // at opening; a later change closes the window through openConfirmation's listener.
    addBuyButton(Canvas(window), goods, CommonButton, checkIsOwned(goods), [this, goods] { buyGoods(goods, 1); });
}

void ShopLayout::popupBuyGiftLayout(const Goods& goods, Layout* card, std::function<void()> onClose) {
    Layout& window = openConfirmation(goods, card);
    addConfirmFrame(window, GiftFrame, getLanTextByCode("gui_Shop_Label_Gift_Details"), std::move(onClose));
    const Canvas c(window);
    c.text("tips", getLanTextByCode("gui_confirmBuyGift"),
           {.at = {0.449f, 0.726f}, .height = 0.046f, .anchor = LeftMiddle, .color = Ink});

    const std::vector<ShopLayout_PackageContentInfo> lines = getPackageContentById(goods->PackageContent);
    // A pack without listed contents shows its picture in the middle; otherwise the picture moves
    // aside for the grid.
    c.put("buyGiftWindowMainLayout", createBuyGiftWindowMainLayout(goods),
          {.at = lines.empty() ? c.middle() : Vec2{0.531f, 0.488f}});
    for (int i = 0; i < int(lines.size()); ++i) {
        // Fills rows from the left, then downwards. Index 5 is column 1 of row 1: x = 0.758 +
        // 0.181 = 0.939 and y = 0.582 - 0.181 = 0.401. The integer division must happen before the
        // cast to float, or rows would slide down gradually.
        const Vec2 at{0.758f + 0.181f * float(i % ContentColumns), 0.582f - 0.181f * float(i / ContentColumns)};
        c.put("buyGfitWindowGoodsLayout" + std::to_string(i), createBuyGfitWindowGoodsLayout(lines[i]), {.at = at});
    }

    const bool owned = checkIsOwned(goods);
    // Three outcomes: owned with restNum at 1 shows a plain text and no button; owned with another
    // restNum keeps a button that only explains the gift is sold once; not owned buys one.
    if (owned && goods->restNum == 1) {
        c.text("price", getLanTextByCode("gui_owned"),
               {.at = {c.middle().x, 0.231f}, .height = 0.047f, .outline = {2, Brown}});
    } else if (owned) {
        addBuyButton(
            c, goods, GiftButton, false, [] { GlobalTipsLayer(getLanTextByCode("gui_giftOnlySaleOnce")); }, false);
    } else {
        addBuyButton(c, goods, GiftButton, false, [this, goods] { buyGoods(goods, 1); });
    }
}

// --- Too few coins ------------------------------------------------------------------------------------------------

void ShopLayout::popupLackGoldWindow(int have, std::int64_t need) {
    constexpr int CoinsForADiamond = 100;
    constexpr Color Cocoa{118, 78, 51};
    constexpr const char* NumberBg = "ShopLayout_LackGoldWindow_currencyNumBg.png";
    // Rounds up, so the diamonds always cover the gap. With 1000 coins of 1250, (250 + 99) / 100
    // gives 3; a gap of exactly 200 gives 299 / 100 = 2. Callers should come here only when need
    // exceeds have.
    const int diamonds = int((need - have + CoinsForADiamond - 1) / CoinsForADiamond);

    Layout& window = Canvas(*this).panel("popupLackGoldWindow", {.z = 99});
    // Closes as soon as the player has enough coins, wherever they came from. The buy button below
    // relies on this, as it only calls buyGold and leaves the window alone.
    window.listen(Events::StatesRenewed, [&window, need](const EventData&) {
        if (g_player_gold >= need) window.removeFromParent();
    });
    const Canvas c(window), round = c.with(Fonts::Round);
    c.shade(Dimmed);
    c.picture("bg", "ShopLayout_LackGoldWindow_bg.png", {.at = {0.944f, 0.482f}, .height = 0.44f});
    fittedText(round, "title", getLanTextByCode("gui_Demolition_Title_Gold_Insufficient"),
               {.at = {0.95f, 0.657f}, .height = 0.065f, .width = 0.36f, .outline = {2, TitleBrown}});
    c.button("closeBtn", "ShopLayout_LackGoldWindow_closeBtn.png", {.at = {1.165f, 0.653f}, .height = 0.044f},
             [&window] { window.removeFromParent(); });

    Sprite& strip =
        c.picture("goldNumBg", NumberBg,
                  {.at = {0.964f, 0.567f}, .height = 0.049f, .slices = {0.25f, 0, 0.5f, 1}, .slicedHeight = 0.049f});
    Sprite& coin = c.picture("coin", "coin.png", {.at = {0.886f, 0.567f}, .height = 0.046f});
    Label& coins = c.text("coinNum", std::to_string(have) + "/" + std::to_string(need),
                          {.at = {1.034f, 0.567f}, .height = 0.033f, .anchor = RightMiddle, .color = Cocoa});
    const float gap = 0.01f * c.unit(), line = coin.boundingBox().width + coins.boundingBox().width;
    // Short numbers keep their places. When coin, number and gap outgrow the strip, the two are
    // lined up around it and the strip is widened. Content size is measured before scaling, hence
    // the division: a line of 180 with gaps of 10 at scale 0.5 needs 200 / 0.5 = 400.
    if (line + gap > strip.boundingBox().width) {
        utils::setNodesHCenter({&coin, &coins}, gap, strip.position().x - gap);
        strip.setContentSize((line + 2 * gap) / strip.scaleX(), strip.height());
    }

    fittedText(round, "content", getLanTextByCode("gui_Select_Window_tip"),
               {.at = {0.95f, 0.504f}, .height = 0.046f, .width = 0.44f, .color = Cocoa});
    c.picture("diamondNumBg", NumberBg, {.at = {0.96f, 0.432f}, .height = 0.049f});
    c.picture("diamond", "diamond.png", {.at = {0.89f, 0.433f}, .height = 0.049f});
    c.text("diamondNum", std::to_string(diamonds),
           {.at = {1.03f, 0.431f}, .height = 0.033f, .anchor = RightMiddle, .color = Cocoa});
    c.button("buyBtn", "ShopLayout_LackGoldWindow_buyBtn.png",
             {.at = {0.952f, 0.343f}, .height = 0.087f, .costly = true}, [this, diamonds] { buyGold(diamonds); });
    round.text("buyLabel", getLanTextByCode("gui_Shop_Btn_Buy"),
               {.at = {0.953f, 0.349f}, .height = 0.058f, .outline = {1, ButtonRed}});
}
