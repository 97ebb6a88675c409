/*
 * Builds the book's frame once and then swaps the two panes inside it whenever the player moves.
 * Where the player is lives in `place`: button handlers change it and then call createPanes, which
 * removes both panes and draws either the overview or an open page from it. An open page first
 * fills shownEntries on the left, and the right side then tells of one of those entries. The
 * tables and atlases are loaded before any of this, because the drawing code reads them.
 */
#include "profile/book/IllustratedLayout_UI.h"

#include "events/meet/MeetInTown.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/shieldLayer.h"

bool IllustratedLayout_UI::init(Contents listed) {
    if (!BaseLayout::init()) return false;
    // Has to be stored first: the loading needs the shop IDs for its atlases, and the drawing
    // needs them for the shop list.
    contents = std::move(listed);
    loadFixedResources();
    createContent();
    return true;
}

void IllustratedLayout_UI::loadFixedResources() {
    appearSemicates = readAppearSemicateJson("MapEditLayout_UI_AppearSemicate.json");
    // The emptiness check matters, since pop_back on an empty list is undefined.
    if (!appearSemicates.empty()) appearSemicates.pop_back();  // the shops have pages of their own
    semicates = readSemicateJson(languageFile("MapEditLayout_UI_Semicate"));
    entries = readIllustratedInfoJson(languageFile("collectionInfo"));
    tileStages = loadTileIDStageIDRelationship("tileStageID.json");
    _atlasGroup = "IllustratedLayout";
    // Each shop adds three atlases of its own, so shop 3 brings upgradeMaterial3, gameItem3 and
    // upgradeMachine3. They must be in the list before loadAssets is called.
    for (const int shop : contents.shopIDs) {
        for (const char* atlas : {"upgradeMaterial", "gameItem", "upgradeMachine"})
            _extraAtlases.push_back(atlas + std::to_string(shop));
    }
    loadAssets();
}

// The node found is dereferenced at once, so the path must name one that has already been created.
Canvas IllustratedLayout_UI::canvasAt(std::string_view path) { return Canvas(*find(path)).with({Fonts::Plain, 10}); }

void IllustratedLayout_UI::createContent() {
    constexpr Vec2 Right{1, 0.5f};
    Layout& content = Canvas(*this).box("illustratedLayout", {.at = {0.951f, 0.5f}, .height = 0.958f, .width = 1.4f});
    const Canvas c = canvasAt("illustratedLayout");
    createShieldLayer(&content, 0, "shieldLayer", contentSize().center());
    c.picture("createBase", "IllustratedLayout_base.png", {.at = {0.663f, 0.45625f}, .height = 0.9125f, .z = 1});
    c.picture("createBase1", "IllustratedLayout_base1.png", {.at = {0.682f, 0.446f}, .height = 0.84f, .z = 2});
    c.button("closeBtn", "IllustratedLayout_closeBtn.png", {.at = {1.258f, 0.894f}, .height = 0.102f, .z = 9},
             [this] { vanish(showHubInterface); });
    c.picture("createDecorate", "IllustratedLayout_bear.png",
              {.at = {1.318f, 0.47f}, .height = 0.118f, .anchor = {1, 1}, .z = 1});
    c.button("shareBtn", "IllustratedLayout_shareBtn.png",
             {.at = {1.36f, 0.75f}, .height = 0.1f, .anchor = Right, .z = 1},
             [] { MeetInTown::opneShareLayout(ShareSource::Book); });
    c.button("backBtn", "IllustratedLayout_backBtn.png",
             {.at = {1.36f, 0.62f}, .height = 0.1f, .anchor = Right, .z = 1}, [this] {
                 // Resets the whole place, filter and page included, and looks at the old value:
                 // on the overview already, nothing is rebuilt.
                 if (std::exchange(place, {}).onPage) createPanes();
             });
    const Canvas tab =
        c.in(c.box("classifyBtnLayout", {.at = {0.364f, 0.912f}, .height = 0.098f, .width = 0.478f, .z = 3}));
    tab.picture("classifyBtn", "IllustratedLayout_classifybtnChoosed.png",
                {.at = {0.117f, 0.04f}, .height = 0.1125f, .z = 1});
    tab.text("classifyBtnLabel", getLanTextByCode("gui_Illustrated_classifybtnLable1"),
             {.at = {0.122f, 0.038f}, .height = 0.05f, .z = 3, .color = Ink});
    // Comes after the frame, because the panes are put into illustratedLayout.
    createPanes();
}

void IllustratedLayout_UI::createPanes() {
    // Both panes are rebuilt under the same names; without the removal the old ones would stay
    // beneath, and a lookup by path could find the wrong one.
    for (const char* pane : {"leftLayout", "rightLayout"}) detectAndRemoveChild(child("illustratedLayout"), pane);
    const Canvas c = canvasAt("illustratedLayout");
    const Canvas left = c.in(c.box("leftLayout", {.at = {0.424f, 0.446f}, .height = 0.808f, .width = 0.56f, .z = 3}));
    const Canvas right =
        c.in(c.box("rightLayout", {.at = {0.922f, 0.446f}, .height = 0.808f, .width = 0.636f, .z = 3}));
    if (!place.onPage) {
        createLeftOpenType0(left);
        return createRightOpenType0(right);
    }
    // Fills shownEntries, which createRightShopInfo below depends on, so the left side has to be
    // drawn first.
    onTilePage() ? createTileIllustrated(left) : createShopIllutrated(left);
    createFilters(left);
    right.picture("createShopBase",
                  onTilePage() ? "IllustratedLayout_shopDetailBase2.png" : "IllustratedLayout_shopDetailBase.png",
                  {.at = {0.366f, 0.404f}, .height = 0.766f});
    // Index 0 is the first entry of the first page. That matches the left side, since each way to
    // this point leaves place.page at 0.
    createRightShopInfo(0);
}

// --- The overview ---------------------------------------------------------------------------------------------------

void IllustratedLayout_UI::createLeftOpenType0(const Canvas& c) {
    // Draws one titled section with one or two buttons. Section 0 sits at y 0.675 and section 1 at
    // 0.299.
    const auto section = [&](int index, const std::string& key, float firstButton, bool hasSecond) {
        const float y = 0.675f - 0.376f * float(index);
        c.picture("createSecondBase", "IllustratedLayout_secondTitle.png",
                  {.at = {0.256f, y + 0.021f}, .height = 0.1685f, .z = 1});
        c.item("createSecondLogo", "IllustratedLayout_secondLogo" + std::to_string(index) + ".png",
               {.at = {0.125f, y}, .height = 0.068f, .z = 1});
        c.text("createSecondLabel", getLanTextByCode(key),
               {.at = {0.304f, y}, .height = 0.048f, .z = 3, .outline = {1, {216, 110, 0}}});
        for (int i = 0; i < (hasSecond ? 2 : 1); ++i) {
            // Numbers the kinds across both sections: the shops get 0 and 1, the tiles 2 and 3.
            // onTilePage relies on this split at FirstTileKind.
            const int kind = index * FirstTileKind + i;
            const bool chosen = kind == place.kind;
            const Vec2 at{0.25f, firstButton - 0.1f * float(i)};
            c.button("classifyBtn",
                     chosen ? "IllustratedLayout_secondTitleBtnChoosed.png" : "IllustratedLayout_secondTitleBtn.png",
                     {.at = at, .height = chosen ? 0.1055f : 0.0955f, .z = 1},
                     [this, kind] {
                         // Assigning a whole new Place also sets filter and page back to 0, so the
                         // page opens at its start.
                         place = {.kind = kind, .onPage = true};
                         createPanes();
                     })
                .setTouchEnabled(kind >= FirstTileKind);
            c.text("createSecondLabel", getLanTextByCode(key + "Btn" + std::to_string(i + 1)),
                   {.at = at, .height = 0.042f, .z = 3, .color = chosen ? White : Color{184, 90, 27}});
        }
    };
    section(0, "gui_Illustrated_secondTitle_shop", 0.556f, contents.showSecondShopKind);
    section(1, "gui_Illustrated_secondTitle_tile", 0.182f, contents.showSecondTileKind);
}

void IllustratedLayout_UI::createRightOpenType0(const Canvas& c) {
    constexpr Vec2 Left{0, 0.5f};
    constexpr float Row = 0.165f;
    const auto shops = float(contents.shopIDs.size());
    // The share of opened shops, 0 when there are none to divide by. With 2 of 3 shops opened the
    // value is 66.7, and the label, which cuts off the fraction, says 66%.
    const float percent = shops == 0 ? 0 : float(SplitString(g_player_shopOpened, ",").size()) / shops * 100;
    c.text("createCollectLabel", getLanTextByCode("gui_Illustrated_collectTitle"),
           {.at = {0.226f, 0.765f}, .height = 0.038f, .anchor = Left, .z = 3, .color = Ink, .shrink = 0.115f});
    c.text("createCollectNumLabel", std::to_string(int(percent)) + "%",
           {.at = {0.346f, 0.765f}, .height = 0.038f, .anchor = Left, .z = 3, .color = Ink});
    c.picture("progressCase", "IllustratedLayout_collectLoadBase.png",
              {.at = {0.324f, 0.72f}, .height = 0.036f, .z = 3});
    const LoadingBar& bar = c.bar("progressSpr", "IllustratedLayout_collectLoad.png", percent,
                                  {.at = {0.324f, 0.72f}, .height = 0.02f, .z = 4});
    // The logo rides on the end of the bar: its x runs from 0.09 at 0% to 0.554 at 100%, so 25%
    // puts it at 0.206.
    c.picture("progressLogo", "IllustratedLayout_loadLogo.png",
              {.at = {0.09f + bar.percent() / 100 * 0.464f, 0.72f}, .height = 0.058f, .z = 5});
    c.picture("rightBase", "IllustratedLayout_rightBase.png", {.at = {0.324f, 0.358f}, .height = 0.644f});

    ScrollView& view = c.scroll("shopBtnSv", {.at = {0.326f, 0.346f}, .height = 0.61f, .width = 0.54f, .z = 9});
    // The scrolled area grows by one Row for each shop; 10 shops need a height of 1.65, of which
    // 0.61 is visible.
    view.setInnerSize(c.size(0.54f, Row * shops));
    const Canvas list = c.in(view);
    // The first row's centre lies half a button's height, 0.146 / 2, below the top, and each
    // further row is one Row lower.
    float y = list.room().height - 0.073f;
    for (const int shop : contents.shopIDs) {
        const int tile = lookUp(tileStages, &tileIDStageID::stageID, shop, &tileIDStageID::tileID, 0);
        // A shop without a tile, or with one that tileKind doesn't know, falls back to a fixed
        // name.
        const std::string name = tileKind(tile) ? tileKind(tile)->name : "汉堡店";
        list.button("shopBtn", "IllustratedLayout_shopBtn.png", {.at = {0.27f, y}, .height = 0.146f, .z = 1},
                    [this, shop, name] {
                        // Both fields must be set before createPanes, which uses the ID to choose
                        // the entries and the name for the text of a locked one. Only onPage has
                        // to change in place, as its other fields are 0 on the overview.
                        selectedShopID = shop;
                        selectedShopName = name;
                        place.onPage = true;
                        createPanes();
                    });
        list.text("shopName", name, {.at = {0.196f, y}, .height = 0.044f, .z = 3, .color = Ink});
        list.item("shopLogo", "tile" + std::to_string(tile) + ".png", {.at = {0.404f, y}, .height = 0.118f, .z = 3});
        y -= Row;
    }
}
