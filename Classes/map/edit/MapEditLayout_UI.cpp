/*
 * Shows the player's stock as a sliding panel of cases, filtered by group, and hands a tapped tile
 * to the map. Stock flows from g_player_tiles into _owned, through the group filter into _shown,
 * and from there into cases whose names carry their index in _shown. Small changes of number are
 * written straight onto a case; whatever changes more rereads the stock and builds the cases
 * again. init leaves the panel below the screen and without cases, so CreateStorehouseLayout and
 * RunEnterAction have to follow.
 */
#include "map/edit/MapEditLayout_UI.h"

#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "frame/basics/Later.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Touches.h"
#include "frame/globals/TownMap.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/HubInterface.h"
#include "map/MapLayout.h"

namespace {

// Both the starting place and the goal of RunExitAction. The panel is 0.426 high and anchored at
// its lower corner, so its top ends at -0.374, out of sight.
constexpr float BelowTheScreen = -0.8f;
constexpr Size List{1.68f, 0.284f};
constexpr float CaseStep = 0.204f;
// Follows from the two sizes above: 8 cases take 8 * 0.204 = 1.632 of the 1.68 in the list, while
// 9 would need 1.836. Change them together.
constexpr size_t CasesThatFit = 8;
constexpr Color Brown{164, 80, 25};

// 99 still reads X99; from 100 on it is X99+.
std::string countText(int count) { return count > 99 ? "X99+" : "X" + std::to_string(count); }
// changeCount finds a case again by this name, so building and looking up must both go through
// here.
std::string caseName(size_t index) { return "buildingLayout" + std::to_string(index); }

// The cases slide in one after another.
void tileCaseAction(Node& tileCase, size_t index) {
    // The final place is read before the case is shifted left, since the move has to end there.
    // Each index waits a thirtieth of a second longer: case 6 starts after 0.2 seconds.
    const Vec2 place = tileCase.position();
    tileCase.setX(place.x - 0.1f * unitHeight());
    tileCase.setOpacity(0);
    tileCase.runAction(
        sequence(delay(float(index) / 30), spawn(easeOut(moveTo(0.5f, place), 2), easeOut(fadeIn(0.5f), 2))));
}

// A missing file gives an empty list instead of a failed read; without shown categories there are
// simply no group buttons.
template <class Record>
RefList<Record> readIfThere(const Table<Record>& read, const std::string& file) {
    return files::exists(file) ? read(file) : RefList<Record>();
}

}  // namespace

bool MapEditLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    _atlasGroup = "MapEditLayout";
    loadAssets();
    _categories = readIfThere(readSemicateJson, languageFile("MapEditLayout_UI_Semicate"));
    _shownCategories = readIfThere(readAppearSemicateJson, "MapEditLayout_UI_AppearSemicate.json");
    // Fills only the lists, so it can run before _panel exists.
    consumePlayerOwnedTiles();

    _panel = &Canvas(*this).box("StorehouseLayout",
                                {.at = {0, BelowTheScreen}, .height = 0.426f, .width = 1.778f, .anchor = {}, .z = 9});
    const Canvas c(*_panel);
    const Sprite& base =
        c.picture("StorehouseBaseSpr", "MapEditLayout_UI_Base222.png", {.height = 0.3825f, .anchor = {}, .z = 1});
    // The bounding box is in the engine's own measure, while Canvas takes widths in its unit,
    // hence the division.
    c.panel("StorehouseBaseTouchLayout", {.height = 0.3f, .width = base.boundingBox().width / c.unit(), .anchor = {}},
            [] { log::debug("checkMap 4"); })
        .onPress([](Press, const Touch&) { log::debug("checkMap 3"); });
    c.button("StorehouseCloseBtn", "MapEditLayout_UI_CloseBtn222.png",
             {.at = {1.73f, 0.284f}, .height = 0.09f, .z = 9, .zoom = true, .sound = Sounds::HideWindow},
             [this] { backBtnTouch(); });
    return true;
}

// --- What is in stock -----------------------------------------------------------------------------------------------

void MapEditLayout_UI::consumePlayerOwnedTiles() {
    // The stock text starts again as a copy of what the player owns, each time this is called.
    g_player_stockTiles = g_player_tiles;
    _owned.clear();
    for (const utils::IdNumber& entry : utils::idNumbers(g_player_tiles)) {
        // An entry whose id isn't a number is left out.
        if (const std::optional<int> id = utils::toInt(entry.id))
            _owned.push_back(std::make_shared<itemBagClass>(itemBagClass{*id, entry.number}));
    }
    sortTiles();
}

// _shown shares its records with _owned, so a count changed through one is seen through the other
// and survives a change of group. With filter 0 everything passes, even a tile without a record;
// with a group chosen such a tile is logged and dropped.
void MapEditLayout_UI::sortTiles() {
    _shown.clear();
    for (const auto& entry : _owned) {
        const auto kind = tileKind(entry->tileId);
        if (_filter && !kind) log::debug("0928 %d", entry->tileId);
        if (!_filter || (kind && kind->semiCate == _filter)) _shown.push_back(entry);
    }
}

// A rebuild doesn't use delta but reads g_player_tiles, so that text must already hold the new
// number when this is called.
void MapEditLayout_UI::addTileCaseNum(int tileId, int delta) {
    if (!changeCount(tileId, delta)) rebuild();
}

void MapEditLayout_UI::reduceTileCaseNum(int tileId, int delta) {
    // One that the chosen group hides counts too, for when it shows again.
    if (!changeCount(tileId, -delta) && _panel->child("StoreHouseTempsLayout")) rebuild();
}

// False when a new number on its case isn't enough.
bool MapEditLayout_UI::changeCount(int tileId, int delta) {
    // Works only while the count stays above zero on both sides. From 3, a delta of -1 just writes
    // X2; from 1 it would reach 0, and from 0 a gain would revive the case, and both need the case
    // built anew, since its touch and its zero picture are set only then.
    const auto entry = findBy(_shown, &itemBagClass::tileId, tileId);
    if (!entry || entry->count <= 0 || entry->count + std::int64_t(delta) <= 0) return false;
    const size_t index = size_t(std::ranges::find(_shown, entry) - _shown.begin());
    // The path repeats the names given in CreateTempsLayout and CreateOneBuildingLayout; renaming
    // one there makes the lookup fail and costs a full rebuild on each change.
    auto* const label =
        _panel->find<Label>("StoreHouseTempsLayout/ArchitectureScrollView/" + caseName(index) + "/TempNumberLabel");
    if (!label) return false;
    // Changed only once the label is found, so a false return leaves the record untouched. The sum
    // is taken in 64 bits and capped, so a huge delta can't overflow the int.
    entry->count = int(std::min<std::int64_t>(entry->count + std::int64_t(delta), std::numeric_limits<int>::max()));
    label->setText(countText(entry->count));
    return true;
}

void MapEditLayout_UI::rebuild() {
    consumePlayerOwnedTiles();
    CreateStorehouseLayout();
}

// --- Cases and groups -----------------------------------------------------------------------------------------------

void MapEditLayout_UI::CreateStorehouseLayout() {
    log::debug("111801 CreateStorehouseLayout");
    // The old layouts go first, or changeCount could find a label in a case that is no longer
    // current.
    _panel->removeChild("StoreHouseTempsLayout");
    _panel->removeChild("StoreHouseBtnLayout");
    const Canvas panel = Canvas(*_panel).with(Fonts::Title);
    CreateTempsLayout(panel);
    CreateStorehouseButtonLayout(panel);
}

void MapEditLayout_UI::CreateTempsLayout(const Canvas& panel) {
    Layout& holder = panel.box("StoreHouseTempsLayout",
                               {.at = {0.905f, 0.142f}, .height = List.height, .width = List.width, .z = 1});
    ScrollView& list = panel.in(holder).scroll("ArchitectureScrollView", {.anchor = {}}, Canvas::Direction::Horizontal);
    // Ten cases make the inside 2.04 wide, which scrolls within the visible 1.68.
    list.setInnerSize(panel.size(float(_shown.size()) * CaseStep, List.height));
    list.setTouchEnabled(_shown.size() > CasesThatFit);
    for (size_t i = 0; i < _shown.size(); ++i) {
        if (const auto kind = tileKind(_shown[i]->tileId))
            tileCaseAction(CreateOneBuildingLayout(panel.in(list), i, *kind), i);
    }
}

Layout& MapEditLayout_UI::CreateOneBuildingLayout(const Canvas& list, size_t index, const tileClass& kind) {
    const int count = _shown[index]->count;
    // The places are centres: index 0 stands at 0.105 and index 2 at 0.513. The action keeps the
    // tile's id rather than the index, which shifts when the filter changes.
    Layout& tileCase = list.panel(
        caseName(index), {.at = {0.105f + float(index) * CaseStep, 0.136f}, .height = 0.245f, .width = 0.196f, .z = 1},
        [this, id = kind.ID] { tileCaseTouch(id); });
    // Lets the list underneath receive the touch as well, so that a drag starting on a case can
    // scroll.
    tileCase.setSwallowTouches(false);
    // A case at zero stays visible but can't be tapped.
    tileCase.setTouchEnabled(count != 0);

    const Canvas c = list.in(tileCase);
    const Canvas small = c.with({nullptr, 10});
    c.picture("StoreHouseBaseSpr", "MapEditLayout_UI_AchitectureBase222.png", {.height = 0.245f, .anchor = {}});
    c.item("tempSpr", "tile" + std::to_string(kind.ID) + ".png", {.at = {0.098f, 0.084f}, .longer = 0.1f});
    c.text("createNameLabel", kind.name, {.at = {0.098f, 0.212f}, .height = 0.03f, .color = Brown, .shrink = 0.17f});
    small.text("TempNumberLabel", countText(count),
               {.at = {0.17f, 0.023f}, .height = 0.028f, .anchor = {1, 0}, .outline = {1, {210, 94, 87}}});
    c.picture("scoreSpr", "MapEditLayout_UI_scoreSpr.png", {.at = {0.099f, 0.162f}, .height = 0.0275f});
    small.text("scoreLabel", std::to_string(kind.score),
               {.at = {0.116f, 0.162f}, .height = 0.022f, .anchor = {0, 0.5f}, .color = {58, 164, 25}});
    c.picture("TempSizeBaseSpr", "MapEditLayout_UI_AchitectureSizeBase22.png",
              {.at = {0.005f, 0.021f}, .height = 0.036f, .anchor = {}});
    small.text("TempSizeLabel", cellText({kind.occupiedX, kind.occupiedY}, 'X'),
               {.at = {0.082f, 0.025f}, .height = 0.026f, .anchor = {0.5f, 0}, .font = Fonts::Plain, .color = Brown});
    if (count == 0)
        c.picture("StorehouseZeroBaseSpr", "MapEditLayout_UI_AchitectureZeroBase.png",
                  {.height = 0.245f, .anchor = {}});
    return tileCase;
}

void MapEditLayout_UI::CreateStorehouseButtonLayout(const Canvas& panel) {
    const Canvas c =
        panel.in(panel.box("StoreHouseBtnLayout", {.at = {0.897f, 0.295f}, .height = 0.282f, .width = 1.604f}));
    for (size_t i = 0; i < _shownCategories.size(); ++i) {
        const bool chosen = i == _selected;
        const float x = float(i) * 0.162f;
        using Category = MapEditLayout_UI_semicateClass;
        const std::string name = lookUp(_categories, &Category::ID, _shownCategories[i]->ID, &Category::info, "");
        c.button("StorehouseTypeBtn",
                 chosen ? "MapEditLayout_UI_TypeBtnSelected222.png" : "MapEditLayout_UI_TypeBtnNormal22.png",
                 {.at = {x, chosen ? 0.282f : 0.228f}, .height = chosen ? 0.225f : 0.221f, .anchor = {0, 1}}, {});
        // The button below has an empty action; this panel, higher in z, is what takes the press
        // for the group.
        c.panel("BaseLayout2", {.at = {x, 0.22f}, .height = 0.11f, .width = 0.215f, .anchor = {0, 0.5f}, .z = 9},
                [this, i] { buidingCateBTnEvent(i); });
        c.text("createSemicate", name, {.at = {x + 0.08f, chosen ? 0.2f : 0.185f}, .height = 0.038f, .shrink = 0.12f});
    }
}

void MapEditLayout_UI::buidingCateBTnEvent(size_t index) {
    log::debug("%d", index);
    // Stores the new choice and compares the old one in a single step, so tapping the chosen group
    // again neither clicks nor rebuilds.
    if (std::exchange(_selected, index) == index) return;
    AudioMgr::playEffect(Sounds::Click);
    _filter = _shownCategories[index]->ID;
    sortTiles();
    log::debug("111801 building butn ");
    CreateStorehouseLayout();
}

void MapEditLayout_UI::tileCaseTouch(int tileId) {
    log::debug("tileCaseTouch");
    // Nothing is handed out when the count is used up. The count isn't lowered here; that comes
    // through reduceTileCaseNum.
    for (const auto& entry : findAll(_shown, &itemBagClass::tileId, tileId)) {
        if (entry->count <= 0) return;
    }
    if (auto* const map = parent()->child<MapLayout>("MapLayout")) map->addNewTileIntoMap(tileId);
    log::debug("111802 tile case touched?");
    RunExitAction();
    AudioMgr::playEffect("se_normalButton_giveSometing_tolvane.mp3");
}

// --- Coming and going -----------------------------------------------------------------------------------------------
// The blocks end by themselves: the hub may replace the storehouse in the middle of a slide.

void MapEditLayout_UI::RunEnterAction() {
    log::debug("112605 %0.2f,%0.2f", _panel->position().x, _panel->position().y);
    // As long as both moves together, 0.4 and 0.2 seconds: the panel rises slightly too far and
    // then settles at zero.
    utils::blockTouch(nullptr, 0.6f);
    _panel->stopAllActions();
    _panel->runAction(sequence(moveTo(0.4f, {0, 0.05f * unitHeight()}), moveTo(0.2f, {})));
}

void MapEditLayout_UI::RunExitAction() {
    utils::blockTouch(nullptr, 1);
    // A slide still under way would otherwise pull the panel against the new one.
    _panel->stopAllActions();
    _panel->runAction(moveTo(0.5f, {0, BelowTheScreen * unitHeight()}));
}

void MapEditLayout_UI::backBtnTouch() {
    constexpr float LeavingSeconds = 0.3f;
    RunExitAction();
    const Canvas c(*this);
    // Covers the screen until the leaving is done and then removes itself.
    c.panel("baseLayout", {.at = c.middle(), .height = 1, .width = 3, .z = 9999999})
        .runAction(sequence(delay(LeavingSeconds), removeSelf()));
    g_map_mapEditVisible = false;
    showHubInterface();
    // Captures nothing, so it doesn't matter whether this storehouse still exists when the delay
    // has passed.
    const auto leave = [] {
        g_mapLayout_btnType = MapLayout::SaveAndLeave;
        g_isEditorLayoutShowAll = false;
    };
    utils::runInDelay(leave, LeavingSeconds, parent());
}
