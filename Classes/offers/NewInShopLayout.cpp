/*
 * Builds the window that shows an arriving player one large outfit, one large pet and two shelves
 * of smaller goods. GoodsModel supplies them while the window is created, and a tap on goods runs
 * one shared handler, which opens the shop at that item. canOpen relies on a flag that
 * createContent raises, and both closeLayout and onExit finish the window's task so that the queue
 * can go on.
 */
#include "offers/NewInShopLayout.h"

#include "data/AtlasDepDataMgr.h"
#include "data/goods/ClothesPetDataMgr.h"
#include "frame/basics/Language.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/PerPlayer.h"
#include "frame/player/Ownership.h"
#include "frame/player/Prices.h"
#include "frame/services/TaskQueue.h"
#include "net/models/GoodsModel.h"
#include "shop/ShopLayout.h"

namespace {

constexpr const char* Task = "NewInShop";
constexpr Vec2 Foot{0.5f, 0};

std::string frame(const std::string& name) { return "NewInShop_" + name + ".png"; }
std::string priceOf(const GoodsData& goods) { return getCurrencySymbol() + utils::floatPriceToString(goods.price, 0); }

// Copies only the ID into the handler, since the goods object may be gone by the time of the tap.
Widget::Click buying(const GoodsData& goods) {
    return [id = goods.ID] { ShopLayout::openAndBuy(id); };
}

// The text may be longer than its box, so it scrolls. The view gets the same handler as the panel
// around it, and a tap on the text also leads to the shop.
void createDescription(const Canvas& c, const GoodsData& goods) {
    const auto table =
        goods.cate == GoodsDataMgr::Pet ? ClothesPetDataMgr::getPetInstance() : ClothesPetDataMgr::getClothInstance();
    std::string text = utils::readLine(table->getDescById(goods.ID), 1, true);
    std::erase(text, '*');
    ScrollView& view = c.scroll("labelSv", {.at = {0.109f, 0.068f}, .height = 0.097f, .width = 0.151f});
    view.onClick(buying(goods));
    Label& label =
        c.in(view).text("descLabel", text, {.height = 0.031f, .align = Align::Center, .wrap = 0.155f, .sample = "A"});
    // The order matters: the wrapped label gives the height, and the inner area must have that
    // height before its centre can place the label.
    view.setInnerSize({view.width(), label.boundingBox().height});
    label.setPosition(view.innerSize().center());
}

// When no goods of the category are found, this place in the window stays empty.
void createBigGoodsLayout(const Canvas& content, int cate, float x) {
    const GoodsModel::Goods goods = GoodsModel::getDataByCateNotPurchased(cate, true);
    if (!goods) return;
    const Canvas c =
        content.in(content.panel("clothLayout", {.at = {x, 0.413f}, .height = 0.48f, .width = 0.221f}, buying(*goods)));
    const std::string id = std::to_string(goods->ID);
    if (cate == GoodsDataMgr::Pet)
        c.figure("sp", "pet-" + id, "breath", {.at = {0.11f, 0.281f}, .scale = 0.0001325f, .track = 1});
    else
        c.figure("sp", "Usher_" + id, "normal", {.at = {0.126f, 0.369f}, .scale = 0.0000935f, .track = 1});
    c.picture("bg", frame("goodsDetailBg"), {.at = {0.111f, -0.006f}, .height = 0.182f, .anchor = Foot});
    c.button("priceBg", frame("priceBg"), {.at = {0.24f, 0.044f}, .height = 0.101f}, buying(*goods));
    c.text("priceLabel", priceOf(*goods),
           {.at = {0.243f, 0.047f}, .height = 0.045f, .turned = -12, .color = {62, 175, 255}, .outline = {3, White}});
    c.text("nameLabel", goods->name,
           {.at = {0.111f, 0.145f}, .height = 0.046f, .color = {216, 117, 0}, .align = Align::Center, .shrink = 0.18f});
    c.picture("descBg", frame("goodsDetailDescBg"), {.at = {0.111f, 0.014f}, .height = 0.105f, .anchor = Foot});
    createDescription(c, *goods);
}

// Two shelves of two.
void createOtherGoodsLayout(const Canvas& content) {
    constexpr float Height = 0.419f, Shelf = 0.208f;
    const Canvas c(content.panel("otherGoodsLayout", {.at = {1.111f, 0.488f}, .height = Height, .width = 0.427f}));
    c.picture("shelf1", frame("goodsShelf"), {.at = {0.221f, 0.244f}, .height = 0.062f});
    c.picture("shelf2", frame("goodsShelf"), {.at = {0.22f, 0.044f}, .height = 0.062f});
    c.picture("deco1", frame("deco3"), {.at = {0.029f, 0.264f}, .height = 0.053f});
    c.picture("deco2", frame("deco3"), {.at = {0.029f, 0.062f}, .height = 0.053f});
    int index = 0;
    // Fills the upper shelf from left to right, then the lower one. Index 3 gives row 1, column 1,
    // so x is 0.1205 + 0.183 = 0.3035 and y is 0.419 - 0.208 * 1.5 = 0.107. A fifth entry would
    // land at y -0.101, below the panel, so the list should hold four at most, none of them null.
    for (const GoodsModel::Goods& goods : GoodsModel::getNewInShopGoods()) {
        const int row = index / 2, column = index++ % 2;
        const Vec2 at{0.1205f + 0.183f * float(column), Height - Shelf * (float(row) + 0.5f)};
        const Canvas item(
            c.panel("item" + std::to_string(row), {.at = at, .height = Shelf, .width = 0.164f}, buying(*goods)));
        item.item("icon", GoodsModel::getGoodsIcon(*goods), {.at = {0.082f, 0.104f}, .height = 0.117f});
        item.text("priceLabel", priceOf(*goods),
                  {.at = {0.078f, 0.031f}, .height = 0.051f, .font = Fonts::Title, .outline = {3, {234, 126, 0}}});
    }
}

}  // namespace

bool NewInShopLayout::canOpen() { return !_isOpened && taskFinish("10002"); }

bool NewInShopLayout::init() {
    if (!BaseLayout::init()) return false;
    _atlasGroup = "NewInShopLayout";
    // Assigned first and extended afterwards, as the reverse order would overwrite the window's
    // own atlases. The names must be set before loadAssets, and createContent needs what that
    // loads.
    _extraAtlases = AtlasDepDataMgr::getInstance()->getAtlasByLayoutName("ShopLayout");
    _extraAtlases.insert(_extraAtlases.end(), {"NewInShopLayout_Sprite0", inLanguage("NewInShopLayout_Lan")});
    loadAssets();
    createContent();
    return true;
}

void NewInShopLayout::createContent() {
    // Static, so the flag is handed to PerPlayer once, at the first call and while it is still
    // false.
    static const PerPlayer ofPlayer(_isOpened);
    _isOpened = true;
    const Canvas c = Canvas(Canvas(*this).box("content", {.z = 1})).with(Fonts::Round);
    c.shade(178);
    c.picture("bg", frame("bg"), {.at = {0.871f, 0.507f}, .height = 0.748f});
    c.button("closeBtn", frame("closeBtn"), {.at = {1.301f, 0.859f}, .height = 0.117f}, [this] { closeLayout(); });
    c.picture("title", frame(inLanguage("titleLan")), {.at = {0.826f, 0.854f}, .height = 0.214f});
    c.button("jumpBtn", frame("jumpBtn"), {.at = {0.868f, 0.082f}, .height = 0.08f}, [] { ShopLayout::openLayout(); });
    c.text("jumpLabel", getLanTextByCode("gui_newInShop_openShop"),
           {.at = {0.874f, 0.087f}, .height = 0.066f, .outline = {2, {172, 114, 0}}});
    c.picture("deco1", frame("deco1"), {.at = {0.328f, 0.228f}, .height = 0.126f});
    createBigGoodsLayout(c, GoodsDataMgr::Outfit, 0.49f);
    createBigGoodsLayout(c, GoodsDataMgr::Pet, 0.777f);
    createOtherGoodsLayout(c);
    c.picture("deco2", frame("deco2"), {.at = {1.363f, 0.221f}, .height = 0.226f});
}

// Ignores the callback it is given. The task is finished here and again in onExit, so finishing it
// twice must do no harm.
void NewInShopLayout::closeLayout(std::function<void()>) {
    closeAnim();
    TaskQueue::getInstance()->finishTask(Task);
}

// Covers the ways out that bypass closeLayout; otherwise the queue could go on waiting for a
// window that has left.
void NewInShopLayout::onExit() {
    TaskQueue::getInstance()->finishTask(Task);
    BaseLayout::onExit();
}
