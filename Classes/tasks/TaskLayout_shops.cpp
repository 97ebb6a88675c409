// The shops that lie off the main line, and the way to the town's other maps.
#include "data/level/LevelDefinitions.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Screens.h"
#include "frame/globals/TownMap.h"
#include "frame/windows/Labels.h"
#include "frame/windows/Popups.h"
#include "net/Message.h"
#include "net/models/GoodsModel.h"
#include "shop/QuickBuyShopLayout.h"
#include "tasks/TaskLayout.h"

namespace {

// Cards are 0.332 high and rows 0.383 apart, which leaves a gap of 0.051 between rows.
constexpr size_t Columns = 4;
constexpr float RowPitch = 0.383f;
// Maps counts the maps that can be entered, MapCards the cards in the window; cards from index
// Maps on show "coming soon". A higher Maps needs a picture counted from 1 and a gui_mapName text
// counted from 0.
constexpr int Maps = 2, MapCards = 4;

}  // namespace

// Filters a copy, so shopInfoList itself keeps all its shops. Shops won by gacha stay in; bought
// ones drop out once their goods are out of date.
RefList<ShopInfoClass> TaskLayout::getAllOtherShop() const {
    RefList<ShopInfoClass> shops = shopInfoList;
    std::erase_if(shops, [](const auto& shop) {
        return shop->getMethod == ShopSource::MainLine ||
               (shop->getMethod == ShopSource::Bought && GoodsModel::getInstance()->isShopGoodsOutOfDate(shop->tileID));
    });
    return shops;
}

void TaskLayout::createOtherShopLayout() {
    const RefList<ShopInfoClass> shops = getAllOtherShop();
    // Rounds up, so that a half-filled row gets its full height: 9 shops make (9 + 3) / 4 = 3
    // rows, and no shops make 0.
    const size_t rows = (shops.size() + Columns - 1) / Columns;
    const Canvas page = beginPage();
    ScrollView& view = page.scroll("sv", {.at = {0.608f, 0.384f}, .height = 0.698f, .width = 1.182f});
    // For 3 rows the height is 0.383 * 3 + 0.05 = 1.199. The last row's centre then lies at 1.199
    // - 0.2165 - 0.766 = 0.2165, as far from the bottom as the first is from the top. A change to
    // the pitch or the offset has to keep both in step.
    view.setInnerSize(page.size(1.182f, RowPitch * float(rows) + 0.05f));
    const Canvas c(view);
    for (size_t i = 0; i < shops.size(); ++i) {
        const size_t row = i / Columns;
        const Vec2 at{0.147f + 0.294f * float(i % Columns), c.room().height - 0.2165f - RowPitch * float(row)};
        // The name carries the row, not the shop, so the four cards of a row share it and can't be
        // told apart by name.
        createOtherShopItemLayout(
            c.in(c.panel("otherShopItemLayout" + std::to_string(row), {.at = at, .height = 0.332f, .width = 0.261f})),
            *shops[i]);
    }
}

// The buttons hold a reference to the shop, not a copy. It outlives the local list of
// createOtherShopLayout because shopInfoList shares the object, so that list must not let go of it
// while cards are on screen.
void TaskLayout::createOtherShopItemLayout(const Canvas& c, const ShopInfoClass& shop) {
    c.picture("bg", "TaskLayout_otherShop_itemBg.png", {.at = {0.13f, 0.166f}, .height = 0.332f});
    c.item("shopIcon", "tile" + std::to_string(shop.tileID) + ".png", {.at = {0.13f, 0.168f}, .longer = 0.195f});
    utils::setLabelOverflowScroll(
        &c.text("title", shop.name, {.at = {0.132f, 0.301f}, .height = 0.042f, .outline = {2, {165, 82, 0}}}),
        0.216f * c.unit());

    // Shared by the button and the bar, so that the filled part lies exactly on its background.
    const Canvas::Spec action{.at = {0.13f, 0.038f}, .height = 0.061f};
    if (!GameShopDataMgr::getInstance()->isShopOwned(shop.ID)) {
        c.button("progressBg", "TaskLayout_otherShop_getBtn.png", action,
                 [this, &shop] { onClickGetOtherShopBtn(shop); });
        c.text("progress", getLanTextByCode("gui_get"),
               {.at = {0.127f, 0.04f}, .height = 0.042f, .outline = {2, {177, 71, 0}}});
        return;
    }
    const ShopProgress progress = getShopProgress(shop.ID);
    // Bar and text are both fed from this one value and so can't disagree.
    const TaskProgress levels{progress.passed, LevelsPerShop};
    c.picture("shopStar", "TaskLayout_main_shopStar.png", {.at = {0.176f, 0.092f}, .height = 0.032f});
    c.text("starNum", std::to_string(progress.stars),
           {.at = {0.198f, 0.089f}, .height = 0.04f, .anchor = {0, 0.5f}, .outline = {1, {193, 67, 35}}});
    c.button("progressBg", "TaskLayout_otherShop_progressBg.png", action, [this, &shop] { goToShop(shop.ID); });
    c.bar("progressBar", "TaskLayout_otherShop_progressBar.png", levels.percent(), action);
    c.text("progress", getLanTextByCode("gui_Task_Btn_Go") + levels.text(),
           {.at = {0.127f, 0.04f}, .height = 0.038f, .outline = {2, {147, 34, 0}}});
}

// Gacha only leaves a wish in g_openSpecificLayout, while a bought shop opens its purchase window
// at once. Closing comes last, when shop is no longer needed.
void TaskLayout::onClickGetOtherShopBtn(const ShopInfoClass& shop) {
    if (shop.getMethod == ShopSource::Gacha) g_openSpecificLayout = OpenLayout::Gacha;
    if (shop.getMethod == ShopSource::Bought) QuickBuyShopLayout::openSpecificShop(shop.tileID);
    closeLayout();
}

// --- Maps -----------------------------------------------------------------------------------------------------------

void TaskLayout::popupChangeMapLayout() {
    // Takes away an earlier popup first, so that a second call doesn't stack two. The page's own
    // mask is hidden while the popup brings its own shade, and the close button has to show it
    // again.
    removeChild("popupChangeMapLayout");
    child("mask")->setVisible(false);
    const Canvas c(Canvas(*this).panel("popupChangeMapLayout", {.z = 10}));
    c.shade(178).setName("mask");
    c.picture("bg", "TaskLayout_changeMapWindow_bg.png", {.at = {0.889f, 0.496f}, .height = 0.614f});
    c.text("title", getLanTextByCode("gui_selectMap"),
           {.at = {0.555f, 0.742f}, .height = 0.077f, .anchor = {0, 0.5f}, .outline = {1, {164, 80, 25}}});

    ScrollView& view =
        c.scroll("sv", {.at = {0.889f, 0.46f}, .height = 0.457f, .width = 0.742f}, Canvas::Direction::None);
    view.setInnerSize(c.size(0.742f, 0.598f));
    for (int map = 0; map < MapCards; ++map) {
        // Even cards stand left, odd ones right. The test against Maps picks the upper row only
        // because Maps equals the two cards of a row; with 3 maps, card 2 would cover card 0.
        const Vec2 at{map % 2 == 0 ? 0.187f : 0.544f, map < Maps ? 0.436f : 0.162f};
        Layout& card = c.in(view).panel("map" + std::to_string(map / 2), {.at = at, .height = 0.266f, .width = 0.308f},
                                        [this, map] { onClickChangeMapBtn(map); });
        createChooseMapItemLayout(c.in(card), map);
    }
    c.button("closeBtn", "TaskLayout_closeBtn.png", {.at = {1.266f, 0.752f}, .height = 0.107f}, [this] {
        removeChild("popupChangeMapLayout");
        child("mask")->setVisible(true);
    });
}

// Pictures count from 1 but texts from 0: map 0 shows map1.png with gui_mapName0.
void TaskLayout::createChooseMapItemLayout(const Canvas& c, int map) {
    const bool exists = map < Maps;
    c.picture("map", "TaskLayout_changeMapWindow_map" + (exists ? std::to_string(map + 1) : "ComingSoon") + ".png",
              {.at = {0.154f, 0.163f}, .height = 0.198f});
    if (map == g_map_currentID) {
        c.picture("currentTag", "TaskLayout_changeMapWindow_currentTag.png", {.at = {0.08f, 0.237f}, .height = 0.07f});
        c.text("currentTxt", getLanTextByCode("gui_current"),
               {.at = {0.099f, 0.227f}, .height = 0.039f, .color = {94, 141, 197}, .shrink = 0.06f});
    }
    c.picture("nameBg", "TaskLayout_changeMapWindow_nameBg.png", {.at = {0.154f, 0.029f}, .height = 0.051f});
    if (exists) {
        c.text("mapName", getLanTextByCode("gui_mapName" + std::to_string(map)),
               {.at = {0.154f, 0.028f}, .height = 0.042f, .outline = {2, {147, 34, 0}}, .shrink = 0.14f});
    } else {
        c.text("comingSoon", getLanTextByCode("gui_comingSoon"),
               {.at = {0.154f, 0.162f}, .height = 0.049f, .outline = {2, {233, 150, 95}}});
    }
}

// A map yet to come ignores the tap, and the current one gives a tip and leaves the window open.
// Otherwise the choice goes out as a request; g_map_currentID isn't changed here.
void TaskLayout::onClickChangeMapBtn(int map) {
    if (map >= Maps) return;
    if (map == g_map_currentID) return GlobalTipsLayer(getLanTextByCode("gui_youAlreadyInThisMap"));
    request(108, map);
    closeLayout();
}
