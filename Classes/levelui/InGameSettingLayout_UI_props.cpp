// The pause menu's row of props that last for the rest of the level.
#include "data/Unlocks.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "frame/player/Picks.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Popups.h"
#include "frame/windows/SmallBoard.h"
#include "level/Props.h"
#include "level/gameScene.h"
#include "levelui/InGameSettingLayout_UI.h"

namespace {

constexpr const char* CellBase = "TopRightMidResourceLayout_UI_itemBase22.png";
constexpr const char* UnlockDialog = "UnlockLayout";

bool isBanned(int prop) { return prop == Prop::AutoSubmit && isNeedBanAutoSubmit(g_game_stage); }
bool has(const std::vector<int>& props, int prop) { return std::ranges::count(props, prop) > 0; }

}  // namespace

// Draws the cell in the first state that fits, and the order of the tests is the rule: banned or
// locked, already at work, none owned, picked, then free to pick. A locked prop with a count of 0
// thus shows the lock and no buy button.
void InGameSettingLayout_UI::createPropLayout(const Canvas& panel, size_t index) {
    const int prop = Prop::Lasting[index], count = getItemNum(prop);
    const std::string id = std::to_string(prop);
    // The index into Prop::Lasting also sets the column: index 0 lies at x 0.223, index 2 at 0.223
    // + 2 * 0.152 = 0.527. propTouch removes the cell by this name, so the two must stay alike.
    Layout& cell = panel.panel(
        "prop" + id, {.at = {0.223f + 0.152f * float(index), 0.25f}, .height = 0.114f, .width = 0.114f, .z = 4},
        [this, index] { propTouch(index); });
    const Canvas c = panel.in(cell);
    const Vec2 middle = c.middle(), badge{0.108f, 0.016f};
    const auto darken = [&] {
        c.picture("clip", CellBase, {.at = middle, .height = 0.114f, .z = 4, .opacity = 153, .tint = Black});
    };
    c.picture("bgBase", CellBase, {.at = middle, .height = 0.114f, .z = 1});
    c.item("propIcon", "item" + id + ".png", {.at = middle, .longer = 0.065f, .z = 2});

    // The cell keeps its touch here, so that a tap can reach propTouch and be told why the prop is
    // not to be had.
    if (isBanned(prop) || !isPropUnlocked(prop)) {
        darken();
        c.picture("lockIcon", "InGameSettingLayout_UI_lockIcon.png", {.at = middle, .height = 0.062f, .z = 5});
    } else if (has(g_itemChoosenVec, prop)) {
        cell.setTouchEnabled(false);
        c.picture("checkIcon" + id, "InGameSettingLayout_UI_propFinish.png", {.at = middle, .height = 0.12f, .z = 5});
        c.text("numberLabel", getLanTextByCode("gui_Pause_Window_Label_Using"),
               {.at = middle, .height = 0.034f, .z = 3, .outline = {1, {26, 97, 112}}});
    } else if (count <= 0) {
        // The cell itself takes no tap now, so propTouch can't pick a prop of which there are
        // none; the button on it leads to the purchase instead.
        cell.setTouchEnabled(false);
        darken();
        pulse(c.button("addBTn", "InGameSettingLayout_UI_buyIcon.png", {.at = {0.1f, 0.016f}, .height = 0.046f, .z = 5},
                       [this, prop] { _dialogs->createQuickBuyLayout(prop); }));
    } else if (has(_picked, prop)) {
        c.picture("numberBase", "InGameSettingLayout_UI_checkIcon.png", {.at = badge, .height = 0.043f, .z = 3});
    } else {
        cell.setCostly();
        c.picture("numberBase", "InGameSettingLayout_UI_numberIcon222.png", {.at = badge, .height = 0.038f, .z = 3});
        c.text("numberLabel", std::to_string(count),
               {.at = badge, .height = 0.026f, .z = 3, .font = Fonts::Plain, .outline = {1, {146, 62, 0}}});
    }
}

void InGameSettingLayout_UI::propTouch(size_t index) {
    const int prop = Prop::Lasting[index];
    if (isBanned(prop)) return GlobalTipsLayer(getLanTextByCode("gui_thisShopDisableThisItem"));
    if (!isPropUnlocked(prop))
        return createUnlockLayout(
            lookUp(g_item_unlockInfoClass, &itemUnlockInfo::itemID, prop, &itemUnlockInfo::unlockStage, "1-5"));

    // std::erase tells how many it removed, so one call both takes the prop out and shows whether
    // it was in. With _picked {a, b} a tap on a gives 1 and leaves {b}; the next tap gives 0 and
    // adds a at the end. A prop is thus in the list at most once.
    const bool putBack = std::erase(_picked, prop) > 0;
    if (!putBack) _picked.push_back(prop);
    AudioMgr::playEffect(putBack ? "se_normalButton_getSometing_tolvane.mp3"
                                 : "se_normalButton_giveSometing_tolvane.mp3");
    Node& panel = *child(Panel);  // the other props stay as they are, and can be picked at once
    // The old cell must go before the new one is drawn, or two nodes would bear one name. The new
    // cell reads _picked, so the list has to be changed by now.
    panel.removeChild("prop" + std::to_string(prop));
    createPropLayout(Canvas(panel).with({Fonts::Title, 10}), index);
}

void InGameSettingLayout_UI::createUnlockLayout(const std::string& unlockLabel) {
    // A second tap while the dialog is open changes nothing, so boards don't pile up.
    if (child(UnlockDialog)) return;
    AudioMgr::playEffect(Sounds::ShowWindow);
    const SmallBoard board{UnlockDialog};
    const Canvas c = Canvas(openSmallBoard(*this, board, getLanTextByCode("gui_Pause_Window_Label_Locked") + "..."))
                         .with(board.font);
    c.text("textLabel_1",
           getLanTextByCode("gui_Pause_Window_Label_Item_Unlock_Splicing_1") + unlockLabel +
               getLanTextByCode("gui_Pause_Window_Label_Item_Unlock_Splicing_2"),
           {.at = {0.286f, 0.272f},
            .height = 0.042f,
            .anchor = {0.5f, 1},
            .z = 5,
            .color = {49, 49, 49},
            .align = Align::Center});
    wordButton(c,
               {"confirmBtn",
                "AdvertisementLayout_UI_redBtn223.png",
                "gui_Pause_Window_Btn_Ok",
                {0.29f, 0.098f},
                0.082f,
                0.055f,
                {164, 80, 25}},
               [this] { removeChild(UnlockDialog); });
}

void InGameSettingLayout_UI::usePickedProps() {
    if (_picked.empty()) return;
    // std::exchange empties _picked before the first prop is used, so a second call finds nothing
    // and one pick is not used twice.
    for (const int prop : std::exchange(_picked, {})) {
        g_itemChoosenVec.push_back(prop);
        _level->askToUseProp(prop);
    }
    _level->refreshLeftTop();
}
