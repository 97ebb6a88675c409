/*
 * Lets the player exchange stamps for goods, with one tab for each listed kind that has any. init
 * fixes the tabs, builds the content and opens the first tab; onClickTab then fills one of two
 * shelves, a grid of small cards or a row of big ones. A tapped card passes the checks and a
 * confirm popup before the request goes out, and update hands the answer to onExchanged. Balance,
 * prices and owned marks are read while the widgets are made, so a change shows through rebuild,
 * which needs the content and the current tab to exist already.
 */
#include "gacha/machine/GachaShopLayout.h"

#include "data/town/NpcDataMgr.h"
#include "frame/basics/Json.h"
#include "frame/basics/Language.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/windows/Popups.h"
#include "gacha/machine/GachaPopups.h"
#include "net/models/GoodsModel.h"
#include "shop/Requests.h"

namespace {

// update waits for the answer under 10261, this number with a 1 behind it, so the two change
// together.
constexpr int Exchange = 1026;
// Both the height of the grid and the place of its cards come from this. A card is 0.277 high,
// which leaves a gap of 0.003.
constexpr float RowHeight = 0.28f;
constexpr Color Ochre{205, 116, 0};

constexpr std::pair<const char*, EGameRes> TabKinds[] = {
    {"gui_shopLayout_Tab6", EGameRes::Tile},          {"gui_shopLayout_Tab3", EGameRes::Cloth},
    {"gui_shopLayout_Tab7", EGameRes::Pet},           {"gui_shopLayout_Tab8", EGameRes::Customer},
    {"gui_shopLayout_Tab10", EGameRes::ProfileTheme}, {"gui_Personal_Card_Btn_Avatar_Frame", EGameRes::PortraitWin},
};

// Picks the shelf as well as the card. A kind added here also needs its branch in addFigure, whose
// last one takes whatever is left for a customer.
bool hasBigCards(EGameRes kind) {
    return kind == EGameRes::Customer || kind == EGameRes::Cloth || kind == EGameRes::Pet;
}

std::string nameOf(const GachaGoodsInfo& goods) { return getLanTextByCode("ExchangeShop_" + goods.ID); }

void addNameAndPrice(const Canvas& c, const GachaGoodsInfo& goods, Vec2 name, Vec2 stamp, Vec2 price) {
    const bool owned = GoodsModel::checkIsOwned(goods.reward);
    c.text(
        "nameLabel", nameOf(goods),
        {.at = name, .height = 0.031f, .font = Fonts::Title, .color = Ochre, .outline = {2, White}, .shrink = 0.28f});
    c.picture("exchangePoint", "GachaShop_exchangePoint.png", {.at = stamp, .height = 0.049f, .hidden = owned});
    // The price starts at its left edge, next to the stamp. For owned goods the stamp is hidden
    // and the text replaced, so the label is centred instead, once its new text is set.
    Label& label = c.text("activeLabel", std::to_string(goods.exchangeCount),
                          {.at = price, .height = 0.04f, .anchor = {0, 0.5f}, .outline = {2, Ochre}});
    if (!owned) return;
    label.setText(getLanTextByCode("gui_owned"));
    utils::setNodeHCenter(&label);
}

void tellOfExchange() { GlobalTipsLayer(getLanTextByCode("gui_gachaShopLayout_purchaseSuccessfulTips")); }

void addFigure(const Canvas& c, const RewardItemType& reward) {
    const std::string id = std::to_string(reward.id);
    if (reward.type == EGameRes::Cloth)
        c.figure("sp", "Usher_" + id, "normal", {.at = {0.135f, 0.251f}, .scale = 0.0000715f, .track = 1});
    else if (reward.type == EGameRes::Pet)
        c.figure("sp", "pet-" + id, "breath", {.at = {0.138f, 0.176f}, .scale = 0.000144f, .track = 1});
    else
        c.figure("sp", NpcDataMgr::getInstance()->getSpineNameById(reward.id), "normal",
                 {.at = {0.146f, 0.061f}, .scale = 0.000144f, .track = 1});
}

}  // namespace

bool GachaShopLayout::init() {
    if (!BaseLayout::init()) return false;
    loadFixedResources();
    if (_tabs.empty()) return false;
    createContent();
    onClickTab(_tabs.front());
    scheduleUpdate();
    listen(Events::StatesRenewed, [this](const EventData&) { rebuild(); });
    return true;
}

void GachaShopLayout::loadFixedResources() {
    _atlasGroup = "GachaShopLayout";
    _extraAtlases = {"GachaShopLayout_Sprite0", inLanguage("GachaShopLayout_Sprite_Lan")};
    loadAssets();
    // Counted up for skipped kinds too, so an id belongs to a kind: without any Cloth goods the
    // ids run 1, 3, 4 and on.
    int id = 0;
    for (const auto& [title, kind] : TabKinds) {
        ++id;
        // _tabs must not grow after this loop: _currentTab and the tab buttons point at its
        // elements.
        if (!GachaModel::getInstance()->getGoodsByType(kind).empty())
            _tabs.push_back({id, getLanTextByCode(title), kind});
    }
}

void GachaShopLayout::update(float) {
    takeReplies(this, {{.id = 10261,
                        .handle = [this](const Reply& reply) { onExchanged(reply); },
                        .paid = [](const Reply&) { tellOfExchange(); }}});
}

void GachaShopLayout::createContent() {
    removeChild("content");
    Layout& content = Canvas(*this).box("content", {.z = 1});
    utils::addBlockTouchLayer(&content, 128);
    const Canvas c(content);
    c.picture("bg", "GachaShop_bg.png", {.at = {0.936f, 0.475f}, .height = 0.715f});
    c.button("closeBtn", "GachaShop_closeBtn.png", {.at = {1.295f, 0.81f}, .height = 0.117f},
             [this] { closeLayout(); });
    c.picture("title", languagePicture("GachaShop_titleLan"), {.at = {0.824f, 0.821f}, .height = 0.233f});
    createResLayout(c);
    createTabSvLayout(c);
    const Canvas::Spec shelves{.at = {0.921f, 0.398f}, .height = 0.486f, .width = 0.797f};
    c.scroll("goodsSv", shelves);
    c.list("bigSv", shelves, Canvas::Direction::Horizontal).setGap(0.002f * c.unit());
    c.picture("deco2", "GachaShop_deco2.png", {.at = {0.275f, 0.249f}, .height = 0.267f});
    c.picture("deco1", "GachaShop_deco1.png", {.at = {1.319f, 0.189f}, .height = 0.116f});
    c.text("tips", getLanTextByCode("gui_gachaShopLayout_Stamp_Tips"),
           {.at = {0.889f, 0.099f}, .height = 0.026f, .font = Fonts::Title});
}

void GachaShopLayout::createResLayout(const Canvas& content) {
    const Canvas c(content.panel("resLayout", {.at = {1.477f, 0.954f}, .height = 0.091f, .width = 0.28f}));
    c.picture("bg", "GachaShop_exchangePointBg.png", {.at = {0.143f, 0.038f}, .height = 0.045f});
    c.picture("exchangePoint", "GachaShop_exchangePoint.png", {.at = {0.065f, 0.046f}, .height = 0.081f});
    c.text("numLabel", std::to_string(g_gacha_exchangePoint),
           {.at = {0.166f, 0.035f}, .height = 0.048f, .color = {235, 64, 84}});
}

void GachaShopLayout::createTabSvLayout(const Canvas& content) {
    ListView& column = content.list("tabSv", {.at = {0.432f, 0.404f}, .height = 0.494f, .width = 0.18f});
    column.setPadding(0.034f * content.unit(), 0, 0, 0);
    column.setGap(0.025f * content.unit());
    for (const TabInfo& tab : _tabs) createTabbarLayout(Canvas(column), tab);
}

void GachaShopLayout::createTabbarLayout(const Canvas& column, const TabInfo& tab) {
    const Canvas c =
        Canvas(column.panel("tabbar" + std::to_string(tab.id), {.height = 0.07f, .width = 0.144f}, [this, &tab] {
            onClickTab(tab);
        })).with(Fonts::Title);
    c.picture("normal", "GachaShop_tabbar_normal.png", {.at = {0.063f, 0.035f}, .height = 0.067f});
    c.picture("active", "GachaShop_tabbar_active.png", {.at = {0.071f, 0.035f}, .height = 0.067f});
    c.text("normalLabel", tab.title, {.at = {0.063f, 0.036f}, .height = 0.028f, .color = Ochre});
    c.text("activeLabel", tab.title, {.at = {0.063f, 0.036f}, .height = 0.034f, .outline = {2, {172, 97, 0}}});
}

void GachaShopLayout::onClickTab(const TabInfo& tab) {
    _currentTab = &tab;
    for (const TabInfo& each : _tabs) {
        // A part shows when being an "active" one agrees with its tab being chosen: the chosen tab
        // shows active and activeLabel, the others normal and normalLabel. A part with any other
        // name would count as normal.
        for (const auto& part : find("content/tabSv/tabbar" + std::to_string(each.id))->children())
            part->setVisible(part->name().starts_with("active") == (&each == &tab));
    }
    // The cards copy their goods into their callbacks, as this list ends with the method.
    const std::vector<GachaGoodsInfo> goods = GachaModel::getInstance()->getGoodsByType(tab.kind);
    const bool big = hasBigCards(tab.kind);
    ScrollView& view = shelves();
    find(big ? "content/goodsSv" : "content/bigSv")->setVisible(false);
    view.setVisible(true);
    view.removeAllChildren();
    const Canvas c(view);
    // Odd numbers round up: 5 goods need 3 rows, 0.84 in height. The size is set before the cards,
    // which measure their place down from the top of the room.
    if (!big) view.setInnerSize(c.size(0, float((goods.size() + 1) / 2) * RowHeight));
    for (size_t i = 0; i < goods.size(); ++i)
        big ? createGoodsItemBigLayout(c, goods[i]) : createGoodsItemLayout(c, goods[i], i);
}

void GachaShopLayout::createGoodsItemLayout(const Canvas& grid, const GachaGoodsInfo& goods, size_t place) {
    const size_t row = place / 2;
    // Rows run down while y runs up. The card at place 3 is in row 1 on the right, at x 0.585 and
    // 0.42 below the top.
    const Vec2 at{float(place % 2) * 0.39f + 0.195f, grid.room().height - (float(row) + 0.5f) * RowHeight};
    const Canvas c(grid.panel("goodsItem" + std::to_string(row), {.at = at, .height = 0.277f, .width = 0.384f},
                              [this, goods] { onConfirmExchangeGoods(goods); }));
    c.picture("bg", "GachaShop_itemBg_m.png", {.at = {0.192f, 0.139f}, .height = 0.264f});
    c.item("goodsIcon", goods.reward.icon, {.at = {0.185f, 0.172f}, .height = 0.165f});
    addNameAndPrice(c, goods, {0.192f, 0.094f}, {0.149f, 0.044f}, {0.183f, 0.041f});
}

void GachaShopLayout::createGoodsItemBigLayout(const Canvas& list, const GachaGoodsInfo& goods) {
    const Canvas c(
        list.panel("item", {.height = 0.486f, .width = 0.316f}, [this, goods] { onConfirmExchangeGoods(goods); }));
    c.picture("bg", "GachaShop_itemBg_b.png", {.at = {0.158f, 0.249f}, .height = 0.466f});
    Layout& mask = c.box("maskLayout", {.at = {0.158f, 0.28f}, .height = 0.389f, .width = 0.299f});
    mask.setClipping(true);
    addFigure(Canvas(mask), goods.reward);
    addNameAndPrice(c, goods, {0.159f, 0.122f}, {0.124f, 0.054f}, {0.159f, 0.051f});
}

// Ownership is asked first, so an owned piece never brings the message about missing stamps.
// Having exactly the price is enough.
void GachaShopLayout::onConfirmExchangeGoods(const GachaGoodsInfo& goods) {
    if (GoodsModel::checkIsOwned(goods.reward)) return GlobalTipsLayer(getLanTextByCode("gui_owned"));
    if (g_gacha_exchangePoint < goods.exchangeCount)
        return GlobalTipsLayer(getLanTextByCode("gui_gachaShopLayout_Stamp_Insufficient"));
    createConfirmBuyLayout(goods);
}

void GachaShopLayout::createConfirmBuyLayout(const GachaGoodsInfo& goods) {
    // Hangs on the layout and not on the content, so a rebuild leaves the open question standing.
    Layout& popup = gacha::cover(*this, "confimrBuyLayout", 999);
    gacha::ask(popup,
               {.title = getLanTextByCode("gui_gachaShopLayout_confirmBuyTips"),
                .text = filledText(getLanTextByCode("gui_gachaShopLayout_confirmConsumptionTips"),
                                   {{"{{num}}", std::to_string(goods.exchangeCount)}, {"{{name}}", nameOf(goods)}}),
                .yes = getLanTextByCode("gui_Mail_Btn_Sure"),
                .no = getLanTextByCode("gui_Edit_Btn_Cancel"),
                .closeButton = "GachaShop_closeBtn.png",
                .closeHeight = 0.117f,
                .costly = true},
               [this, &popup, goods] {
                   if (shop::isFreeToBuy(Exchange)) requestFor(this, Exchange, goods.ID, 3, 1);
                   // Must be last: the popup holds the button whose callback this is, and with it
                   // the captured goods.
                   popup.removeFromParent();
               });
}

// A failed answer changes nothing here, and one whose body is no object falls back on renewAfter.
// A missing lotteryStamp keeps the balance, and missing items pass on an empty list.
void GachaShopLayout::onExchanged(const Reply& reply) {
    if (!reply.ok()) return;
    const rapidjson::Document result = reply.json();
    if (!result.IsObject()) return renewAfter(reply);
    g_gacha_exchangePoint = utils::getInt(result, "lotteryStamp", g_gacha_exchangePoint);
    std::vector<RewardItemType> items;
    if (result.HasMember("items")) items = GoodsModel::parseRewardItem(result["items"]);
    ActivityGetRewardLayout::requestNewData(items);
    tellOfExchange();
    // Comes after the balance is set, because the number label reads it while being built.
    rebuild();
}

// Needs a current tab and finished content, as neither pointer is tested.
ScrollView& GachaShopLayout::shelves() const {
    return *find<ScrollView>(hasBigCards(_currentTab->kind) ? "content/bigSv" : "content/goodsSv");
}

void GachaShopLayout::rebuild() {
    // Taken before createContent throws the old shelf away, and given back only after onClickTab
    // has filled the new one, for an empty shelf has no length to scroll.
    const Vec2 place = shelves().percent();
    createContent();
    onClickTab(*_currentTab);
    shelves().jumpTo(place.x, place.y);
}
