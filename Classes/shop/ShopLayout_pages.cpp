// What each tab lists, and the column of buttons beside it.
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/services/AdManager.h"
#include "shop/ShopLayout.h"

using namespace shop;

// The page's one scroll view takes another shape for each thing that it shows.
struct ShopLayout::ListShape {
    // Position and size are in units of unitHeight(); emptyList multiplies them before they reach
    // the scroll view.
    Vec2 at;
    Size size;
    // When false, a panel may draw past the edges of the view.
    bool clips = true;
    Canvas::Direction direction = Canvas::Direction::Vertical;

    static const ListShape ForGrids, ForGiftPanel, ForWidePanel, ForTallCards;
};
const ShopLayout::ListShape ShopLayout::ListShape::ForGrids{{0.972f, 0.524f}, {1.437f, 0.704f}};
// Copies ForGrids, so it has to stay below it: objects in one source file are initialised in the
// order of their definitions. Grid::SmallByRows depends on Small in the same way.
const ShopLayout::ListShape ShopLayout::ListShape::ForGiftPanel{ForGrids.at, ForGrids.size, false};
const ShopLayout::ListShape ShopLayout::ListShape::ForWidePanel{{0.997f, 0.512f}, {1.563f, 0.679f}, false};
const ShopLayout::ListShape ShopLayout::ListShape::ForTallCards{
    {0.97f, 0.542f}, {1.483f, 0.739f}, true, Canvas::Direction::Horizontal};

// Describes a list of equal cards that fills row by row from the top left. With Small, card 7
// falls in row 1, column 2, so its middle is at x = 0.146 + 2 * 0.287 = 0.72 and 0.182 + 0.34 =
// 0.522 below the top.
struct ShopLayout::Grid {
    int columns;
    Vec2 first;  // the first card's middle, from the upper left corner
    Vec2 pitch;
    float margins;
    // When true, the cards of one row share a name: with five columns, cards 0 to 4 all end in 0
    // and card 5 ends in 1.
    bool numbersRows;  // in the cards' names; else the cards themselves

    static const Grid Small, SmallByRows, Wide;
};
const ShopLayout::Grid ShopLayout::Grid::Small{5, {0.146f, 0.182f}, {0.287f, 0.34f}, 0.024f, false};
const ShopLayout::Grid ShopLayout::Grid::SmallByRows{Small.columns, Small.first, Small.pitch, Small.margins, true};
const ShopLayout::Grid ShopLayout::Grid::Wide{2, {0.385f, 0.2095f}, {0.68f, 0.369f}, 0.05f, true};

namespace {

constexpr float ButtonIn = 0.135f, ButtonOut = 0.174f;  // of the column; the chosen one stands out
constexpr float SlideSeconds = 0.2f;

std::vector<int> joined(std::vector<int> first, const std::vector<int>& more) {
    first.insert(first.end(), more.begin(), more.end());
    return first;
}

// Gives null both for a missing pack and for one out of date, so callers need only one test.
Goods onSale(const Goods& pack) { return pack && !isGoodsOutOfDate(pack) ? pack : nullptr; }

// An empty result lets joined() add nothing, so without a pack the other buttons move up by one
// index. Handlers of such columns therefore compare ids and do not count on index 0.
std::vector<int> buttonFor(const Goods& pack) {
    return pack ? std::vector<int>{SubClass::RecommendedPack} : std::vector<int>{};
}

// Only the Recommended button narrows the list; any other id gets it back unchanged.
GoodsList forButton(int id, const GoodsList& list) {
    return id == SubClass::Recommended ? filterRecommended(list) : list;
}

bool canWatchAd(AdManager::Place place) { return !g_ads_disAppear && AdManager::getInstance()->canPlay(place); }
// These predicates name what stays: filterShopInfo is used with them to drop the one goods id
// while its ad cannot be watched.
bool keepNotAdGoods8(const Goods& goods) { return goods->ID != GoodsId::RandomItem; }
bool keepNotAdGoods2(const Goods& goods) { return goods->ID != GoodsId::LottoTicket; }

// The column hangs over the window's left edge, as far as the screen has room for it.
float columnX() {
    // Half of the screen's width left over beside the window, in units of unitHeight(). With 0.03
    // to spare the column moves from 0.095 to 0.065; from 0.057 upwards it stops at 0.038, and a
    // screen narrower than the window counts as no room.
    const float beside = (visibleSize().width - windowSize().width) / 2 / unitHeight();
    return std::max(0.038f, 0.095f - std::max(beside, 0.f));
}

}  // namespace

void ShopLayout::createPage(int tab) {
    static const std::map<int, void (ShopLayout::*)(Layout&)> builders{
        {Tab::Recommended, &ShopLayout::createRecommendLayout},
        {Tab::Gifts, &ShopLayout::createGiftLayout},
        {Tab::Skins, &ShopLayout::createSkinLayout},
        {Tab::Decorations, &ShopLayout::createDecorationLayout},
        {Tab::Props, &ShopLayout::createPropLayout},
        {Tab::Shops, &ShopLayout::createShopLayout},
        {Tab::Pets, &ShopLayout::createPetLayout},
        {Tab::Customers, &ShopLayout::createCustomerLayout},
        {Tab::ProfileThemes, &ShopLayout::createProfileThemeLayout},
    };
    const auto builder = builders.find(tab);
    // Leaves before anything is removed, so an unknown tab keeps the page that is already there.
    if (builder == builders.end()) return;
    detectAndRemoveChild(_contentLayout, "mainLayout");
    Layout& page = Canvas(*_contentLayout).panel("mainLayout", {.z = 1});
    // The scroll view has to exist before the builder runs, because builders fill it at once,
    // through emptyList, which looks it up by its path and does not check for null. The
    // Recommended tab places its cards straight on the page and has no such view.
    if (tab != Tab::Recommended) {
        Canvas(page).scroll("sv", {});
        emptyList(ListShape::ForGrids);
    }
    (this->*builder->second)(page);
}

void ShopLayout::updateViewWithDelay(bool resetSubClass, float seconds) {
    const auto rebuild = [this, resetSubClass] {
        // Read when the delay ends and before the page is rebuilt: createSubClassLayout sets
        // _curSubClassIndex to -1 and then chooses button 0, which would lose the player's choice.
        const int index = resetSubClass ? 0 : _curSubClassIndex;
        onClickMainClassBtn(_curMainClass, true);
        // Does nothing if that button is already chosen. If the new column is shorter and the
        // index no longer exists, the call is ignored and the first button stays chosen.
        onClickSubClassBtn(index, IdAtIndex, false);
    };
    utils::runInDelay(rebuild, seconds, this);
}

void ShopLayout::showRenewedGoods() {
    // Looked up anew on each call, since the rebuild replaces the whole page and a pointer kept
    // from before would dangle.
    const auto list = [this] { return _contentLayout->find<ScrollView>("mainLayout/sv"); };
    const Vec2 place = list() ? list()->percent() : Vec2{};
    updateViewWithDelay(false, Moment);
    // Has to run after the rebuild, so it is queued second with the same delay; earlier it would
    // only move the list that is about to go.
    const auto scrollBack = [=] {
        if (ScrollView* const goods = list()) goods->jumpTo(place.x, place.y);
    };
    utils::runInDelay(scrollBack, Moment, this);
}

// --- The tabs -----------------------------------------------------------------------------------------------------

void ShopLayout::createRecommendLayout(Layout& page) {
    const Canvas c(page);
    // Shows only the first goods of the given kind; an empty list leaves its place on the page
    // bare.
    const auto showFirst = [&](int special, const char* name, CardMaker card, Vec2 at) {
        const GoodsList list = getRecommondGoodsByType(special);
        if (!list.empty()) c.put(name, (this->*card)(list.front()), {.at = at});
    };
    showFirst(Special::Big, "bigCardLayout", &ShopLayout::createBigCardLayout, {0.423f, 0.549f});
    showFirst(Special::LeftMid, "midCardLayout", &ShopLayout::createMidCardLayout, {0.889f, 0.677f});
    showFirst(Special::RightMid, "midCardLayout", &ShopLayout::createMidCardLayout, {1.419f, 0.677f});

    GoodsList small = getRecommondGoodsByType(Special::Small);
    // Cuts or pads to exactly three, so that the shop added next is always entry 3, at x = 0.761 +
    // 3 * 0.264 = 1.553. With a single small offer the list is offer, null, null, shop, and the
    // loop skips the nulls without closing the gap.
    small.resize(3);
    small.push_back(getHomeRmdShop());
    for (size_t i = 0; i < small.size(); ++i) {
        if (!small[i]) continue;
        c.put("smallCardLayout" + std::to_string(i), createSmallCardLayout(small[i]),
              {.at = {0.761f + float(i) * 0.264f, 0.339f}});
    }
}

void ShopLayout::createGiftLayout(Layout& page) {
    // Recommended is joined first, which is why onGiftSubClass can treat index 0 as the
    // recommendation. createSubClassLayout calls the handler for button 0 before it returns, so
    // the page is filled by then.
    createSubClassLayout(page, joined({SubClass::Recommended}, getSubClasses(Cate::Gift)),
                         [this](int index, int id) { onGiftSubClass(index, id); });
}

void ShopLayout::onGiftSubClass(int index, int id) {
    if (index == 0) return showPanel(ListShape::ForGiftPanel, "recommendLayout", createGiftRecommondLayout());
    GoodsList gifts = getShopInfoByClass(Cate::Gift, id);
    handleGiftData(gifts);
    showGrid(Grid::SmallByRows, "giftPack", gifts, &ShopLayout::createGiftGoodsLayout);
}

void ShopLayout::createSkinLayout(Layout& page) {
    const Goods pack = onSale(getRecommondComboPack());
    // The order is: the pack if one is on sale, Recommended, the skin classes, then the list of
    // all packs if there is one. That last button needs a pack on sale and at least two combo
    // packs.
    std::vector<int> ids = joined(joined(buttonFor(pack), {SubClass::Recommended}), getSubClasses(Cate::Skin));
    const bool hasPackList = pack && getCurrentGoods(Cate::ComboPack).size() >= 2;
    if (hasPackList) ids.push_back(SubClass::AllPacks);
    // The pack list is recognised by its position. With a pack and three skin classes there are
    // six ids and packList is 5; without the list it is -1, which no button has as its index.
    const int packList = hasPackList ? int(ids.size()) - 1 : -1;
    // The handler keeps its own copy of pack, so the button goes on showing the goods chosen here,
    // even if the offer runs out while the page is open.
    createSubClassLayout(page, ids, [=, this](int index, int id) { onSkinSubClass(id, pack, index == packList); });
}

void ShopLayout::onSkinSubClass(int id, const Goods& pack, bool listsPacks) {
    // This button exists only if a pack was on sale when the column was built, so pack is not null
    // here.
    if (id == SubClass::RecommendedPack)
        return showPanel(ListShape::ForWidePanel, "rmdLayout", createRecommondComboPackLayout(pack));
    showTallCards(forButton(id, getCurrentGoods(listsPacks ? Cate::ComboPack : Cate::Skin)),
                  &ShopLayout::createSkinGoodsLayout);
}

void ShopLayout::createDecorationLayout(Layout& page) {
    createSubClassLayout(page, joined({SubClass::Recommended}, getSubClasses(Cate::Decoration)),
                         [this](int index, int id) { onDecorationSubClass(index, id); });
}

void ShopLayout::onDecorationSubClass(int index, int id) {
    if (index == 0)
        return showPanel(ListShape::ForGrids, "recommondDecorationLayout", createDecorationRecommendLayout());
    showGrid(Grid::Small, "decoration", getShopInfoByClass(Cate::Decoration, id),
             &ShopLayout::createDecorationGoodsLayout);
}

void ShopLayout::createPropLayout(Layout&) {
    // This tab has no column of buttons, so the builder fills the grid itself. The filters run
    // after the ticket is put in front, and so apply to it as well.
    GoodsList props = getShopInfoByClass(Cate::Prop);
    if (const Goods ticket = getOneFreeTicketGoods()) props.insert(props.begin(), ticket);
    if (!canWatchAd(AdManager::ShopItem)) {
        log::debug("广告8在cd");
        props = filterShopInfo(props, keepNotAdGoods8);
    }
    if (!canWatchAd(AdManager::LuckyWheel)) props = filterShopInfo(props, keepNotAdGoods2);
    showGrid(Grid::Small, "prop", props, &ShopLayout::createPropGoodsLayout);
}

void ShopLayout::createShopLayout(Layout& page) {
    createSubClassLayout(page, joined({SubClass::Recommended}, getSubClasses(Cate::Shop)),
                         [this](int index, int) { onShopSubClass(index); });
}

void ShopLayout::onShopSubClass(int index) {
    // Every button below the first shows the same list; the handler drops the id on the way here.
    if (index > 0)
        return showGrid(Grid::Wide, "shopGoodsLayout", getCurrentGoods(Cate::Shop), &ShopLayout::createShopGoodsLayout);
    const GoodsList shops = filterRecommended(getShopInfoByClass(Cate::Shop));
    // A copy, because the named shapes are shared constants and only this panel needs clipping.
    ListShape shape = ListShape::ForWidePanel;
    shape.clips = true;  // the keeper stands behind its lower edge
    // A null card is allowed: showPanel then just leaves the list empty.
    showPanel(shape, "rmdLayout", shops.empty() ? nullptr : createRecommondShopLayout(shops.front()));
}

void ShopLayout::createPetLayout(Layout& page) {
    const Goods pack = onSale(getRecommondComboPack());
    createSubClassLayout(page, joined(joined(buttonFor(pack), {SubClass::Recommended}), getSubClasses(Cate::Pet)),
                         [this, pack](int, int id) { onPetSubClass(id, pack); });
}

void ShopLayout::onPetSubClass(int id, const Goods& pack) {
    if (id == SubClass::RecommendedPack)
        return showPanel(ListShape::ForWidePanel, "rmdLayout", createRecommondComboPackLayout(pack));
    showTallCards(forButton(id, getCurrentGoods(Cate::Pet)), &ShopLayout::createPetGoodsLayout);
}

void ShopLayout::createCustomerLayout(Layout&) {
    showTallCards(getCurrentGoods(Cate::Customer), &ShopLayout::createCustomerGoodsLayout);
}

void ShopLayout::createProfileThemeLayout(Layout& page) {
    const Goods pack = onSale(getRecommondComboPack());
    const GoodsList themes = getCurrentGoods(Cate::ProfileTheme);
    // The themes are captured when the page is built, and each button other than the pack's shows
    // that same list until the next rebuild. There is no Recommended button, so without a pack the
    // first theme class comes first.
    createSubClassLayout(page, joined(buttonFor(pack), getSubClasses(Cate::ProfileTheme)),
                         [=, this](int, int id) { onProfileThemeSubClass(id, pack, themes); });
}

void ShopLayout::onProfileThemeSubClass(int id, const Goods& pack, const GoodsList& themes) {
    if (id == SubClass::RecommendedPack)
        return showPanel(ListShape::ForWidePanel, "rmdLayout", createRecommondComboPackLayout(pack));
    showGrid(Grid::Wide, "profileThemeGoodsLayout", themes, &ShopLayout::createProfileThemeGoodsLayout);
}

// --- The list -----------------------------------------------------------------------------------------------------

ScrollView& ShopLayout::emptyList(const ListShape& shape) {
    // Every kind of content goes through here, since one view is reused for all of them: each
    // property that a shape may change is set again, or the last content's direction or clipping
    // would stay. Requires a page that has the scroll view, so not the Recommended tab.
    ScrollView& list = *_contentLayout->find<ScrollView>("mainLayout/sv");
    list.removeAllChildren();
    // A scroll still under way would otherwise carry on and move the new content.
    list.stopScrolling();
    list.setPosition(shape.at * unitHeight());
    list.setContentSize(shape.size * unitHeight());
    // Starts with nothing to scroll; showGrid and showTallCards enlarge the inner size afterwards,
    // and a panel keeps it.
    list.setInnerSize(list.contentSize());
    list.setClipping(shape.clips);
    list.setDirection(shape.direction);
    list.jumpTo(0, 0);
    return list;
}

void ShopLayout::showPanel(const ListShape& shape, const char* name, Card panel) {
    const Canvas c(emptyList(shape));
    if (panel) c.put(name, std::move(panel), {.at = c.middle()});
}

void ShopLayout::showGrid(const Grid& grid, const char* name, const GoodsList& list, CardMaker card) {
    ScrollView& view = emptyList(ListShape::ForGrids);
    const Canvas c(view);
    // Rounds up to whole rows: 11 goods in 5 columns give (11 + 4) / 5 = 3 rows, and no goods give
    // 0. With Small, two rows need 2 * 0.34 + 0.024 = 0.704, exactly the height of ForGrids, so
    // scrolling starts with the third.
    const int count = int(list.size()), rows = (count + grid.columns - 1) / grid.columns;
    view.setInnerSize(c.size(c.room().width, float(rows) * grid.pitch.y + grid.margins));
    for (int i = 0; i < count; ++i) {
        const int row = i / grid.columns, column = i % grid.columns;
        // Heights count from the bottom, so rows are measured down from the top of the room, after
        // the inner size has been set.
        const Vec2 at{grid.first.x + float(column) * grid.pitch.x,
                      c.room().height - grid.first.y - float(row) * grid.pitch.y};
        c.put(name + std::to_string(grid.numbersRows ? row : i), (this->*card)(list[i]), {.at = at});
    }
}

void ShopLayout::showTallCards(const GoodsList& list, TallCardMaker card) {
    constexpr float Pitch = 0.3935f;
    ScrollView& view = emptyList(ListShape::ForTallCards);
    // Both are reset before the early return, so that an empty list does not leave the count or
    // the selection of the previous one behind.
    _cardCount = int(list.size());
    _selectedCardIndex = -1;
    if (list.empty()) return;
    const Canvas c(view);
    // OpenCardRoom is added once, whatever the number of cards, because one opened card takes more
    // width than the pitch gives it.
    view.setInnerSize(c.size(float(_cardCount) * Pitch + OpenCardRoom, c.room().height));
    for (int i = 0; i < _cardCount; ++i)
        c.put("skin" + std::to_string(i), (this->*card)(i, list[i]),
              {.at = {float(i) * Pitch + 0.195f, 0.377f}, .z = 1});
    // Opens the first card unless one has been chosen during the delay. The goods are copied,
    // since the list is only a reference and may be gone by then.
    const auto openFirst = [this, first = list.front()] {
        if (_selectedCardIndex == -1) onClickSkinLayout(0, first, nullptr);
    };
    // Hung on the first card and not on the shop, because emptyList may remove these cards before
    // the delay ends, and the goods belong to this list alone.
    utils::runInDelay(openFirst, Moment, view.child("skin0"));
}

// --- The column ---------------------------------------------------------------------------------------------------

void ShopLayout::createSubClassLayout(Layout& page, std::vector<int> ids, std::function<void(int, int)> handler) {
    constexpr float Pitch = 0.1325f;
    ScrollView& column =
        Canvas(page).scroll("subClassLayout", {.at = {columnX(), 0.472f}, .height = 0.711f, .width = 0.3f, .z = 9});
    const Canvas c(column);
    // Five buttons need 5 * 0.1325 + 0.027 = 0.6895 and fit into the height of 0.711; a sixth
    // makes the column scroll.
    column.setInnerSize(c.size(0.3f, float(ids.size()) * Pitch + 0.027f));
    for (int i = 0; i < int(ids.size()); ++i) {
        c.put("subClassBtn" + std::to_string(i), createSubClassBtn(i, ids[i]),
              {.at = {ButtonIn, c.room().height - float(i) * Pitch - 0.07975f}});
    }
    _curSubClasses = std::move(ids);
    // With no button chosen, the call below is not taken for a repeated click on button 0. Ids and
    // handler must be in place before it too, as it reads the id from the one and calls the other.
    // An empty column ends at its range check.
    _curSubClassIndex = -1;
    _subClassHandler = std::move(handler);
    onClickSubClassBtn(0, IdAtIndex, false);
}

Card ShopLayout::createSubClassBtn(int index, int id) {
    const Card button = newCard(0.225f, 0.12f);
    const std::shared_ptr<ShopSubClassInfo> row = getSubClass(id);
    const std::string title = id == SubClass::RecommendedPack ? getLanTextByCode("gui_comboPack")
                              : id == SubClass::Recommended   ? getLanTextByCode("gui_recommend")
                              : row                           ? row->Name
                                                              : "";
    // An id without a row, other than the two special ones, gives a blank button with no click
    // handler. It still takes its place, so the indices of the others keep matching
    // _curSubClasses.
    if (!row && id != SubClass::RecommendedPack && id != SubClass::Recommended) return button;
    button->onClick([=, this] { onClickSubClassBtn(index, id, false); });

    const Canvas c(*button);
    c.picture("bg", "ShopLayout_subClassBtnBg.png", {.at = {0.112f, 0.06f}, .height = 0.12f});
    const std::string own = frameOf("ShopLayout_subClassIcon", id);
    Sprite& icon = c.picture("icon", frames::has(own) ? own : "ShopLayout_subClassIcon0.png",
                             {.at = {0.071f, 0.058f}, .longer = 0.038f});
    Label& text = fittedText(
        c, "txt", title,
        {.at = {0.128f, 0.057f}, .height = 0.046f, .width = 0.112f, .color = {157, 93, 88}, .outline = {2, White}});
    c.row({&icon, &text}, 0.005f);
    if (id != SubClass::Recommended) {
        // Depends on _curMainClass, which must already name the tab being built.
        c.text("badge", getSubClassBadge(cateOfTab(_curMainClass), id),
               {.at = {0.194f, 0.113f},
                .height = 0.039f,
                .anchor = RightMiddle,
                .color = {30, 216, 101},
                .outline = {2, White}});
    }
    return button;
}

void ShopLayout::onClickSubClassBtn(int index, int id, bool force) {
    // IdAtIndex asks for the id to be looked up, and only then is the index checked against the
    // column.
    if (id == IdAtIndex) {
        if (index < 0 || index >= int(_curSubClasses.size())) return;
        id = _curSubClasses[index];
    }
    // A repeated click is ignored unless forced; a forced one runs the handler again and so
    // refreshes the content.
    if (index == _curSubClassIndex && !force) return;
    const auto slide = [this](int which, float x) {
        Node* const button = _contentLayout->find("mainLayout/subClassLayout/subClassBtn" + std::to_string(which));
        if (!button) return;
        // Ends a slide that is still running, which would otherwise pull the button towards its
        // old target.
        button->stopAllActions();
        button->runAction(moveTo(SlideSeconds, {x * unitHeight(), button->position().y}));
    };
    // Sends the previous button back before the new one comes out. At first the previous index is
    // -1, for which no button is found. On a forced repeat both calls reach the same button, and
    // the second wins, so it ends up standing out.
    slide(std::exchange(_curSubClassIndex, index), ButtonIn);
    slide(index, ButtonOut);
    if (_subClassHandler) _subClassHandler(index, id);
}
