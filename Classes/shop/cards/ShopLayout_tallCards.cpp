// Tall cards, on which somebody stands: outfits, pets, guests. In a row of them the first tap slides a card's details
// out, and the second asks whether to buy.
#include "data/goods/Cosmetics.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/services/Pictures.h"
#include "shop/ShopLayout.h"

using namespace shop;

namespace {

constexpr Size TallSize{0.377f, 0.742f};
// Worked out against TallSize: the detail is 0.349 wide, so at DetailIn it lies wholly behind the
// card. At DetailOut it spans 0.3215 to 0.6705: its left edge is still under the card, which ends
// at 0.377, and it sticks out by about 0.294, just within OpenCardRoom's 0.3.
constexpr Vec2 DetailIn{TallSize.width / 2, 0.344f}, DetailOut{0.496f, 0.344f};
constexpr float SlideSeconds = 1 / 3.f;
constexpr float FigureScale = 0.000175f, LoneFigureScale = 0.000225f;

// Its figure goes into the child "mask".
Card newTallCard(const Goods& goods, bool isInARow, Card detail = nullptr) {
    const Card card = newCard(TallSize.width, TallSize.height);
    const Canvas c(*card);
    // Put in before the board, so that the board covers it until slideDetail brings it out.
    if (detail) c.put("skinDetailLayout", std::move(detail), {.at = DetailIn});
    c.picture("bg", "ShopLayout_recommendLayout_cardBig0.png", {.at = c.middle(), .height = TallSize.height});
    c.mask("mask", "ShopLayout_kanbanMask.png", {.at = {0.188f, 0.399f}, .height = 0.635f});
    if (const std::string frame = frameOf("ShopLayout_skinFrame", goods->ID); !isInARow && frames::has(frame))
        c.picture("skinFrame", frame, {.at = c.middle(), .height = 1});
    addBadge(*card, goods, {0.053f, 0.661f}, 0.105f, {0.035f, 0.674f});
    fittedText(
        c, "name", goods->name,
        {.at = {0.189f, 0.113f}, .height = 0.047f, .width = 0.22f, .color = {233, 102, 95}, .outline = {2, White}});
    addPrice(*card, goods, {.iconAt = {0.063f, 0.043f}, .priceAt = {0.095f, 0.044f}, .centred = isInARow});
    checkAndAddOriPriceTag(*card, goods);
    return card;
}

Canvas stageOf(const Card& card) { return Canvas(*card->child("mask")); }

// The name "kanban" is what slideDetail and createTallCard look for, as "mask/kanban", to pause
// and resume the figure; under another name it would keep moving in a closed card.
void standOn(const Card& card, const std::string& figure, const char* animation, float scale = FigureScale) {
    stageOf(card).figure("kanban", figure, animation, {.at = {0, -0.05f}, .scale = scale, .track = 1});
}

// Without pack data the stage stays empty. slideDetail and createTallCard allow for that: they
// test the figure for null before they pause or resume it.
void showComboPack(const Card& card, const Goods& goods) {
    const auto pack = ComboPackDataMgr::getInstance()->getDataById(goods->ID);
    if (!pack) return;
    standOn(card, "Usher_" + pack->clothID, "normal");
    stageOf(card).picture("pet", frameOf("ShopLayout_limitedPacks_mainView1_", goods->ID),
                          {.at = {-0.095f, -0.142f}, .height = 0.218f, .z = 1});
}

Card newDetail(const char* headingKey, const std::string& description) {
    const Card panel = newCard(0.349f, 0.651f);
    const Canvas c(*panel);
    c.picture("bg", "ShopLayout_skinDetailBg.png", {.at = {0.174f, 0.324f}, .height = 0.651f});
    fittedText(c, "name", getLanTextByCode(headingKey),
               {.at = {0.185f, 0.613f}, .height = 0.052f, .width = 0.24f, .outline = {2, {169, 82, 60}}});
    c.text("desc", description,
           {.at = {0.17f, 0.546f}, .height = 0.028f, .anchor = TopMiddle, .color = Plum, .sample = "属性"})
        .setDimensions(200, 0);
    return panel;
}

void slideDetail(Node& card, bool out) {
    // Canvas takes places as shares of the unit height, but an action takes real coordinates,
    // hence the factor. The child has to exist, so only cards that were given a detail may come
    // here.
    card.child("skinDetailLayout")
        ->runAction(easeSineInOut(moveTo(SlideSeconds, (out ? DetailOut : DetailIn) * unitHeight())));
    // Raised above its neighbours while open, so that the next card doesn't cover its detail.
    card.setZ(out ? 10 : 0);
    if (Node* const figure = card.find("mask/kanban")) out ? figure->resume() : figure->pause();
}

}  // namespace

// --- On their own -------------------------------------------------------------------------------------------------

Card ShopLayout::createBigCardLayout(const Goods& goods) {
    const Card card = newTallCard(goods, false);
    standOn(card, "Usher_" + std::to_string(goods->ID), "normal", LoneFigureScale);
    if (!checkIsOwned(goods)) card->onClick([this, goods, card = card.get()] { popupBuySkinLayout(goods, card); });
    return card;
}

Card ShopLayout::createWeekCardBigLayout(const Goods& goods) {
    if (!goods) return newCard(TallSize.width, TallSize.height);
    // Passes true although the card stands alone: that leaves out the skin frame and centres the
    // price. It has no detail, so it must not be given to slideDetail.
    const Card card = newTallCard(goods, true);
    const Canvas c = stageOf(card);
    c.picture("goods", "ShopLayout_weekCard_icon.png", {.at = {0, 0.1f}, .longer = 0.29f});
    c.text("desc", goods->desc,
           {.at = {0, -0.06f},
            .height = 0.033f,
            .anchor = TopMiddle,
            .color = Plum,
            .align = Align::Center,
            .wrap = 0.28f,
            .sample = "周卡"});
    opensCommonWindow(*card, goods);
    return card;
}

// --- In a row -----------------------------------------------------------------------------------------------------

Card ShopLayout::createTallCard(int index, const Goods& goods, Card detail) {
    const Card card = newTallCard(goods, true, std::move(detail));
    Layout* const tapped = card.get();
    Canvas(*card).panel("ClickHelper", {.z = 10}, [=, this] { onClickSkinLayout(index, goods, tapped); });
    // A figure needs a frame to take its pose.
    const auto standStill = [=, this] {
        // Looked up when the delay ends, not before: the callers add the figure after
        // createTallCard has returned. A card that is the selected one by then keeps moving.
        Node* const figure = tapped->find("mask/kanban");
        if (figure && _selectedCardIndex != index) figure->pause();
    };
    utils::runInDelay(standStill, Moment, tapped);
    return card;
}

Card ShopLayout::createSkinGoodsLayout(int index, const Goods& goods) {
    const Card card = createTallCard(index, goods, createSkinDetailLayout(goods));
    if (goods->cate == Cate::ComboPack)
        showComboPack(card, goods);
    else
        standOn(card, "Usher_" + std::to_string(goods->ID), "normal");
    return card;
}

Card ShopLayout::createPetGoodsLayout(int index, const Goods& goods) {
    if (goods->cate == Cate::ComboPack) return createSkinGoodsLayout(index, goods);
    const Card card = createTallCard(index, goods, createPetDetailLayout(goods));
    standOn(card, "pet-" + std::to_string(goods->ID), "breath");
    return card;
}

Card ShopLayout::createCustomerGoodsLayout(int index, const Goods& goods) {
    const Card card = createTallCard(index, goods, createCustomerDetailLayout(goods));
    customerFigure(stageOf(card), goods, {0, -0.16f}, FigureScale);
    return card;
}

Card ShopLayout::createSkinDetailLayout(const Goods& goods) {
    // Skins and combo packs have headings of their own. Whatever is left gets the pet heading, but
    // only goods of the pet kind take their text from getPetDesc.
    const Card panel = goods->cate == Cate::Skin ? newDetail("gui_Shop_Text_Cloth_Peculiarity", getSkinDesc(goods))
                       : goods->cate == Cate::ComboPack
                           ? newDetail("gui_comboPackProp", goods->desc)
                           : newDetail("gui_petProp", goods->cate == Cate::Pet ? getPetDesc(goods) : goods->desc);
    const Canvas c(*panel);
    // An avatar or frame ID that is empty or "0" counts as none.
    const auto isOne = [](const std::string& id) { return !id.empty() && id != "0"; };
    if (const std::string avatar = getGoodsAvatar(goods); isOne(avatar)) {
        c.button("avatar", getSafeSpriteFrameName("avatar_" + avatar + ".png"),
                 {.at = {0.193f, 0.239f}, .height = 0.109f}, {});
    }
    const std::string frame = getGoodsAvatarFrame(goods);
    // The moving frame is tried first; the still picture follows only if there is a frame ID and
    // optionalFigure gave null.
    if (isOne(frame) &&
        !optionalFigure(c, "avatarFrame", "avatarFrame_" + frame, "normal", {.at = {0.196f, 0.23f}, .scale = 0.00048f}))
        c.item("avatarFrame", "avatarFrame_" + frame + ".png", {.at = {0.195f, 0.243f}, .height = 0.195f});
    return panel;
}

Card ShopLayout::createPetDetailLayout(const Goods& goods) { return createSkinDetailLayout(goods); }

Card ShopLayout::createCustomerDetailLayout(const Goods& goods) {
    const Card panel = newDetail("gui_customerDetail", goods->desc);
    panel->setTouchEnabled(false);
    return panel;
}

void ShopLayout::onClickSkinLayout(int index, const Goods& goods, Layout* card) {
    const int open = _selectedCardIndex;
    // A tap on the open card doesn't close it. The kind of goods picks the window: one for packs
    // and sets, one for guests, and the outfit window for the rest.
    if (index == open) {
        if (goods->cate == Cate::ComboPack || goods->cate == Cate::Set) return popupBuyGiftLayout(goods, card);
        return goods->cate == Cate::Customer ? popupBuyCustomerLayout(goods, card) : popupBuySkinLayout(goods, card);
    }
    // Whoever fills the row must name the cards "skin0", "skin1" and so on under this path; a card
    // that isn't found gives null.
    const auto cardAt = [this](int i) { return _contentLayout->find("mainLayout/sv/skin" + std::to_string(i)); };
    if (!cardAt(index)) return;
    slideDetail(*cardAt(index), true);
    // With no card open `open` is -1, and the lookup of "skin-1" finds nothing to slide back.
    if (Node* const before = cardAt(open)) slideDetail(*before, false);

    // The cards behind the open one stand aside.
    for (int i = 0; i < _cardCount; ++i) {
        // A card stands aside while it is behind the open one, so it moves by the difference
        // between new and old. Card 1 open and 3 tapped: cards 2 and 3 get 0 - 1 and go left, card
        // 4 gets 1 - 1 and stays. None open and 1 tapped: the cards from 2 on go right.
        const int steps = int(i > index) - int(open != -1 && i > open);
        if (Node* const other = steps != 0 ? cardAt(i) : nullptr)
            other->runAction(easeExponentialOut(moveBy(SlideSeconds, {float(steps) * OpenCardRoom * unitHeight(), 0})));
    }
    _selectedCardIndex = index;
}
