// What a guide does in the hub on the player's behalf. Its steps read "x-code-argument-argument...".
#include "data/level/LevelDefinitions.h"
#include "data/level/PlayerLevels.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Screens.h"
#include "frame/globals/TownMap.h"
#include "hub/MainScene.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "levelselect/ChoosePartLayout_UI.h"
#include "map/MapLayout.h"
#include "map/edit/MapEditLayout_UI.h"
#include "map/windows/DismantleBuildingLayout_UI.h"
#include "map/windows/NewShopInfoLayout_UI.h"
#include "net/Message.h"

namespace {

// Carries out one guide step in the hub. The text is split at its dashes, the second field is
// looked up as a code in a table, and the function found there gets the remaining fields as
// arguments. Functions reach their window as a named child of the hub, so a step for a window that
// is not there leaves that window's work undone. Afterwards the code goes back to the guide as
// "GuideNext", except for rows marked `Later`, which the dispatcher leaves unreported.
constexpr int WhiteHouse = 4019;

struct Step {
    MainScene& hub;
    std::vector<std::string> arguments;

    // Falls back to -1. `place` is not checked here, so it has to lie below the argument count
    // that the step's row in `deeds` demands.
    int number(size_t place) const { return utils::safeStoi(arguments[place], -1); }

    // Nothing where the hub has no such child.
    template <class Part, class Act>
    void with(const char* name, Act act) const {
        // std::invoke takes a lambda and a pointer to a member function alike, which is why the
        // table can pass either as `act`.
        if (Part* const part = hub.child<Part>(name)) std::invoke(act, *part);
    }
    void onMap(auto act) const { with<MapLayout>("MapLayout", act); }
    void inStorehouse(auto act) const { with<MapEditLayout_UI>("MapEditLayout_UI", act); }
    void inChooser(auto act) const { with<ChoosePartLayout_UI>("ChoosePartLayout_UI", act); }
    void onInterface(auto act) const { with<MainInterfaceLayout_UI>(MainInterfaceLayout_UI::Name, act); }

    // The one that the arguments name: id, x, y.
    void withTile(auto act) const {
        // "x-102-4019-64-74" leaves the arguments 4019, 64 and 74: the tile with id 4019 at (64,
        // 74). Without a map or such a tile, `act` isn't called.
        onMap([&](MapLayout& map) {
            if (const auto tile = map.getTileByIdAndPos(number(0), {float(number(1)), float(number(2))}, false))
                act(map, tile);
        });
    }
};

void tapTile(const Step& step) {
    // Set before the tile is looked up, so it holds the id even when the map has no such tile.
    g_dismantleChooseTileID = step.number(0);
    step.withTile([](MapLayout& map, const MapLayout::Tile& tile) { map.singleTouchTile(tile); });
}

void liftTile(const Step& step) {
    step.withTile([](MapLayout& map, const MapLayout::Tile& tile) { map.setEditingTile(tile, false); });
}

int getFirstFourStarShop() {
    // Takes the first match in list order, not the lowest shop number; one star on the shop's last
    // level is enough. With no match it returns the present `g_game_stage`, so the assignment in
    // `openShop` then changes nothing.
    const auto finished = std::ranges::find_if(
        g_playerStageLvlInfos, [](const auto& record) { return record->level == LevelsPerShop && record->stars >= 1; });
    return finished == g_playerStageLvlInfos.end() ? g_game_stage : (*finished)->stage;
}

void openShop(const Step& step) {
    // The row for 103 demands no argument, so both forms get here. "x-103" picks a shop from the
    // records and stores it; "x-103-5" opens shop 5 without storing it here.
    if (step.arguments.empty()) g_game_stage = getFirstFourStarShop();
    step.hub.openSpecificDrinkShop(step.arguments.empty() ? g_game_stage : step.number(0));
}

void fakeTaskButton(MainInterfaceLayout_UI& interface) {
    interface.createMissionBtn();
    // Hidden, not removed; `realTaskButton` later deletes the fake one and calls
    // `createMissionBtn` again.
    if (Node* const real = interface.child("missionBtn")) real->setVisible(false);
    interface.createFakeMissionBtn();
}

void realTaskButton(MainInterfaceLayout_UI& interface) {
    interface.deleteFakeMissionBtn();
    interface.createMissionBtn();
    interface.UIActionIn();
}

void clearWindows(const Step& step) {
    step.hub.closeChoosePartLayout();
    for (const char* name : {"ActivityLayout_signIn", "shieldLayer"}) detectAndRemoveChild(&step.hub, name);
    g_ad_couldMysteryGiftShow = false;
}

void askForNewShop(const Step& step) {
    g_game_stage = step.number(0);
    request(607, step.arguments[0]);
}

void unlockNewShop(const Step& step) {
    step.with<NewShopInfoLayout_UI>("NewShopInfoLayout_UI", [&](NewShopInfoLayout_UI& window) {
        g_game_stage = step.number(0);
        window.UnlockWindowTouch(NewShopInfoLayout_UI::Ready);
        // Sent from inside the lambda, so without the window the guide gets no report from here.
        // The row is `Later`, or the code would be sent twice.
        dispatchEvent("GuideNext", "135");
    });
}

void slideInterface(const Step& step) {
    step.onInterface(step.arguments[0] == "1" ? &MainInterfaceLayout_UI::UIActionIn
                                              : &MainInterfaceLayout_UI::UIActionOut);
}

void travel(const Step& step) {
    // Without this window no request goes out, yet the step is reported as done, since its row
    // reports at once.
    if (step.hub.child("ChangeMapLayout")) request(108, 1);
}

void startLevel(const Step& step) {
    // Both choices are stored before the chooser is asked and stay even if it isn't open.
    // "x-999-3-2" means shop 3, level 2.
    g_game_stage = step.number(0);
    g_game_lvl = step.number(1);
    step.inChooser(&ChoosePartLayout_UI::requestStart);
}

// Whether the guide hears the step's code at once; else from what the step has begun, or never.
enum Report { Later, AtOnce };

// `arguments` is the least number that a step must bring. More are let through, which is how 103
// gets its optional shop.
struct Deed {
    int code;
    size_t arguments;
    void (*act)(const Step&);
    Report report = AtOnce;
};

// clang-format off
constexpr Deed deeds[] = {
    {102, 3, tapTile},
    {103, 0, openShop, Later},
    {104, 3, liftTile},
    {105, 0, [](const Step& s) { s.with<DismantleBuildingLayout_UI>(DismantleBuildingLayout_UI::Name, &DismantleBuildingLayout_UI::confirm); }},
    {106, 0, [](const Step&) { g_layout_specialCode = 3; }, Later},
    {107, 0, [](const Step& s) { s.inStorehouse([](MapEditLayout_UI& panel) { panel.tileCaseTouch(WhiteHouse); }); }},
    {108, 0, [](const Step& s) { s.onMap(&MapLayout::tileSettleConfirm); }},
    {109, 0, [](const Step& s) { s.inStorehouse(&MapEditLayout_UI::backBtnTouch); }},
    {111, 0, [](const Step& s) { s.onInterface(fakeTaskButton); }},
    {112, 0, [](const Step& s) { s.onInterface(realTaskButton); }},
    {121, 1, [](const Step& s) { s.inChooser([&](auto& chooser) { chooser.classifyBtnTouch(s.number(0)); }); }},
    {131, 1, [](const Step& s) { s.inChooser([&](auto& chooser) { chooser.createGuideFakeProp(s.number(0)); }); }},
    {132, 1, [](const Step& s) { s.inChooser([&](auto& chooser) { chooser.useGuideFakeProp(s.number(0)); }); }},
    {133, 0, clearWindows},
    {134, 1, askForNewShop, Later},
    {135, 1, unlockNewShop, Later},
    {136, 0, [](const Step& s) { s.inChooser(&ChoosePartLayout_UI::guideItemLevelUp); }},
    {137, 1, slideInterface},
    {140, 0, [](const Step& s) { s.onMap(&MapLayout::openChangeMapLayout); }},
    {141, 0, travel},
    {142, 0, [](const Step& s) { s.onMap(&MapLayout::tilePutIntoStock); }},
    {143, 0, [](const Step&) { dispatchEvent(Events::ShowMainUI); }},
    {144, 0, [](const Step& s) { s.with<BaseLayout>("FoodFestival", [](BaseLayout& window) { window.closeLayout(); }); }},
    {145, 0, [](const Step& s) { s.hub.openWindow(OpenLayout::Shop, false); }, Later},
    {999, 2, startLevel, Later},
};
// clang-format on

}  // namespace

// A text with too few fields, an unknown code or too few arguments is dropped without a report.
// "x-121-2" finds the row for 121 with the one argument it demands, calls `classifyBtnTouch(2)` on
// the chooser and reports "121".
void MainScene::guideSpecialEvent(const std::string& text) {
    const std::vector<std::string> fields = utils::strSplit(text, "-");
    if (fields.size() < 2) return;
    // Relies on the size check above: with fewer than two fields, `begin() + 2` would lie past the
    // end.
    const Step step{*this, {fields.begin() + 2, fields.end()}};
    // A code that can't be read becomes -1, which no row has, so it ends like an unknown one.
    const auto deed = std::ranges::find(deeds, utils::safeStoi(fields[1], -1), &Deed::code);
    if (deed == std::end(deeds) || step.arguments.size() < deed->arguments) return;

    deed->act(step);
    if (deed->report == AtOnce) dispatchEvent("GuideNext", std::to_string(deed->code));
}
