/*
 * Runs the pause button of a level and the windows behind it: the pause panel with its switches
 * and props, and the question whether to leave. g_game_pause is the state that they share; it
 * decides what the button shows and does. pauseBtnTouch sets it and opens the panel, and
 * resumeFrom is the way back from either window, clearing away the shield and starting the game
 * again. Windows aren't updated in place but removed and built anew, so whatever they show must be
 * stored before they are rebuilt.
 */
#include "levelui/InGameSettingLayout_UI.h"

#include "engine/base/Log.h"
#include "engine/system/Settings.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Screens.h"
#include "frame/services/AdManager.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/shieldLayer.h"
#include "level/Props.h"
#include "level/gameScene.h"
#include "net/ConnectionMgr.h"
#include "story/StoryTaskMgr.h"

namespace {

constexpr const char* LeaveDialog = "OutLayout";
constexpr const char* TapsToDrop = "ClickTimesToDrop";
constexpr float VolumeSteps = 6;
constexpr float HeartBeatSeconds = 30;

}  // namespace

// Puts a picture button and its caption on the canvas and links them, so that they are pressed as
// one. The caption is named after the button with "Label" added, which makes "backBtn" into
// "backBtnLabel".
Button& wordButton(const Canvas& c, const WordButton& words, Widget::Click click) {
    Button& button = c.button(words.name, words.picture,
                              {.at = words.at, .height = words.height, .z = 4, .zoom = true, .sound = words.sound},
                              std::move(click));
    // The bounding box is in scene units and shrink in canvas units, hence the division. A button
    // 200 wide on a canvas with unit 1000 leaves the caption 0.84 * 0.2 = 0.168.
    const float room = 0.84f * button.boundingBox().width / c.unit();
    c.pressTogether(button, c.text(words.name + "Label", getLanTextByCode(words.textKey),
                                   {.at = words.at + Vec2{0, 0.003f},
                                    .height = words.textHeight,
                                    .z = 5,
                                    .outline = {1, words.outline},
                                    .shrink = room}));
    return button;
}

bool InGameSettingLayout_UI::init(gameScene& level) {
    if (!BaseLayout::init()) return false;
    // Set before anything is placed, since the corner for the pause button is worked out from the
    // room of this window.
    setContentSize(getSafeSize());
    _atlasGroup = "InGameSettingLayout";
    _extraAtlases = {"InGameSettingLayout_Sprite0", "item0"};
    loadAssets();

    _level = &level;
    _dialogs.emplace(*this, level, PurchaseDialogs::PauseMenu);
    // A purchase made from the pause panel ends the pause as its continue button would.
    _dialogs->onBought = [this] { resumeFrom(Panel); };
    listen(Events::ItemChange, [this](const EventData&) {
        log::debug("InGameSettingLayout_UI 监听到item变化事件");
        refreshItem();
    });
    createPauseBtnLayout();
    // The level's own stands still in a pause.
    schedule("heartBeat", HeartBeatSeconds, [](float) { sendHeartBeatMsgToServer(); });
    return true;
}

// --- Pausing --------------------------------------------------------------------------------------------------------

void InGameSettingLayout_UI::createPauseBtnLayout() {
    // Called again at each change of the pause, so the old box goes first. It reads g_game_pause,
    // which callers must therefore set beforehand.
    removeChild("PauseBtnLayout");
    const Canvas window = Canvas(*this).with({Fonts::Title, 10});
    const Vec2 corner{window.room().width, window.room().height};
    const Canvas c = window.in(
        window.box("PauseBtnLayout", {.at = corner, .height = 0.15f, .width = 0.12f, .anchor = {1, 1}, .z = 9}));
    const bool paused = g_game_pause == 1;
    c.text("starLabel", getLanTextByCode(paused ? "gui_Game_Scene_Label_Continue" : "gui_Pause_Window_Title_Pause"),
           {.at = {0.04f, 0.03f}, .height = 0.038f, .z = 1, .outline = {1, {103, 69, 54}}});
    c.button("pauseBtn", paused ? "InGameSettingLayout_UI_startBtn.png" : "InGameSettingLayout_UI_pauseBtn.png",
             {.at = {0.04f, 0.095f}, .height = 0.078f, .z = 4, .zoom = true}, [this] { pauseBtnTouch(); });
}

void InGameSettingLayout_UI::pauseBtnTouch() {
    // While the player is being guided the button changes nothing, neither pausing nor resuming,
    // and only a tip appears.
    if (g_tutorialLayout_on || StoryTaskMgr::getInstance()->isGuideRuning() || _level->child("CookTutorialLayoutNew"))
        return _level->TipsLayer(getLanTextByCode("gui_Game_Scene_Float_Guiding"));

    if (g_game_pause == 0) {
        gameScene::pauseGame();
        // Must precede createPauseBtnLayout, which would otherwise draw the pause picture again
        // instead of the one for going on.
        g_game_pause = 1;
        createPauseBtnLayout();
        createShieldLayer(this, 0, "shieldLayer", contentSize().center());
        AudioMgr::playEffect(Sounds::ShowWindow);
        createPauseLayout();
    } else {
        resumeFrom(Panel);
    }
    // Looked up by its path because both branches have replaced the button that was tapped. The
    // half second keeps quick taps from flipping the pause back and forth.
    limitClick(find<Button>("PauseBtnLayout/pauseBtn"), 0.5f);
}

// The name says which window to close, the pause panel or the question about leaving; the rest of
// the way back is the same for both. The flag is cleared before the button is rebuilt, so that it
// shows the pause picture again.
void InGameSettingLayout_UI::resumeFrom(const char* window) {
    removeChild(window);
    removeChild("ResLayout");
    detectAndRemoveChild(this, "shieldLayer");
    gameScene::resumeGame();
    usePickedProps();
    g_game_pause = 0;
    createPauseBtnLayout();
}

void InGameSettingLayout_UI::createPauseLayout() {
    // Lets the switches and refreshItem call this while the panel is open, to show new values.
    removeChild(Panel);
    // Below the dialogs that it opens, also when it is built anew under one of them.
    const Canvas c =
        largeBoard(*this, {Panel, getLanTextByCode("gui_Pause_Window_Title_Pause"), 8}, [this] { resumeFrom(Panel); });
    c.picture("bgBase2", "InGameSettingLayout_UI_promptLabelBase222.png",
              {.at = {0.452f, 0.312f}, .height = 0.3255f, .z = 2});
    for (const Switch which : {Music, Effects, ThreeTaps}) createSwitch(c, which);
    for (size_t i = 0; i < Prop::Lasting.size(); ++i) createPropLayout(c, i);
    wordButton(c,
               {"returntownBtn",
                "InGameSettingLayout_UI_purpleBtn222.png",
                "gui_Pause_Window_Btn_Exit",
                {0.304f, 0.086f},
                0.0875f,
                0.058f,
                {90, 41, 189},
                Sounds::ShowWindow},
               [this] { createOutLayout(); });
    wordButton(c,
               {"continueBtn",
                "AdvertisementLayout_UI_redBtn223.png",
                "gui_Pause_Window_Btn_Continue",
                {0.632f, 0.086f},
                0.0875f,
                0.058f,
                {143, 43, 0}},
               [this] { resumeFrom(Panel); });
}

void InGameSettingLayout_UI::refreshItem() {
    // Items can change while no panel is open, and without this check such a change would open the
    // pause panel in the middle of play.
    if (child(Panel)) createPauseLayout();
}

// --- Switches -------------------------------------------------------------------------------------------------------

void InGameSettingLayout_UI::createSwitch(const Canvas& c, Switch which) {
    constexpr std::array captions{"gui_Pause_Window_Label_Music", "gui_Pause_Window_Label_Sound_Effect",
                                  "gui_Pause_Window_Label_Click"};
    // The value of Switch is both the column and the index into captions: the boxes stand at
    // 0.182, 0.37 and 0.558.
    const float x = 0.182f + 0.188f * float(which);
    const bool on = isOn(which);
    c.button("checkBtn", on ? "InGameSettingLayout_UI_checkBtn222.png" : "InGameSettingLayout_UI_uncheckBtn222.png",
             {.at = {x, 0.398f}, .height = on ? 0.061f : 0.054f, .z = 4, .zoom = true}, [this, which] {
                 // The order matters: the panel is rebuilt from the changed setting, and the click
                 // comes last, so it is played at the new volume. Turning the effects off is
                 // therefore silent, and turning them on is heard.
                 changeMusicBtnTouch(which);
                 createPauseLayout();
                 AudioMgr::playEffect(Sounds::Click);
             });

    constexpr Color Clear = White.withAlpha(0), Sand{218, 197, 169};
    const bool wide = which == ThreeTaps;
    // The third caption gets more room, and its centre moves right to match: 0.12 - 0.17 / 2 and
    // 0.092 - 0.115 / 2 both leave about 0.035 between the middle of the box and the text.
    const float room = wide ? 0.17f : 0.115f;
    c.layeredText(
        "caption", getLanTextByCode(captions[which]),
        {.at = {x + (wide ? 0.12f : 0.092f), 0.398f},
         .height = 0.046f,
         .width = room,
         .z = 5,
         .font = {Fonts::Title, 30},
         .shrink = room},
        0.046f,
        {{"createLabel1", {.z = 5, .color = {164, 80, 25}, .outline = {1, White}}},
         {"create222", {.z = 4, .color = Clear, .outline = {2, Sand}, .shadow = {Sand, 0.002f}}},
         {"create2224",
          {.z = 3, .color = Clear, .outline = {2, White}, .shadow = {White, 0.003f}, .letters = Color{131, 93, 71}}}});
}

bool InGameSettingLayout_UI::isOn(Switch which) {
    // With nothing saved the value is 2, which counts as off. The sound switches are judged by the
    // volume now in force, not by a saved setting.
    if (which == ThreeTaps) return settings::getInt(TapsToDrop, 2) != 2;
    return (which == Music ? g_music_bg : g_music_effect) > 0;
}

void InGameSettingLayout_UI::changeMusicBtnTouch(Switch which) {
    // The state to change to, so volume gives 0 when the sound is being turned off.
    const bool on = !isOn(which);
    // The town's settings keep how loud it was; a step of 0 would switch nothing on.
    const auto volume = [on](const char* key) {
        // Saved volumes run in steps up to 6: a saved 3 gives 0.5, and nothing saved gives 6 / 6 =
        // 1. A saved 0 also gives 1.
        const float step = settings::getFloat(key, VolumeSteps);
        return !on ? 0 : step > 0 ? step / VolumeSteps : 1;
    };
    if (which == Effects) return AudioMgr::setEffectVolume(volume("formerVolume"));
    if (which == Music) {
        AudioMgr::setBgmVolume(volume("formerBackground"));
        // Started only after the volume is set, and only when music is being turned on.
        if (on) gameScene::playMusic();
        return;
    }
    // The global serves the level in play and the setting is what isOn reads, so the two have to
    // be written together.
    g_clickTimesToDrop = on ? 3 : 2;
    settings::setInt(TapsToDrop, int(g_clickTimesToDrop));
}

// --- Leaving --------------------------------------------------------------------------------------------------------

void InGameSettingLayout_UI::createOutLayout() {
    // With the panel gone, refreshItem has nothing to rebuild and can't bring it back over the
    // question. The game stays paused and the shield stays up.
    removeChild(Panel);
    removeChild("ResLayout");
    // A second call keeps the dialog that is already open instead of adding another.
    if (child(LeaveDialog)) return;
    const Canvas window = Canvas(*this).with({Fonts::Title, 10});
    const Canvas c =
        window.in(window.box(LeaveDialog, {.at = window.middle(), .height = 0.582f, .width = 0.93f, .z = 9}));
    // Staying goes straight back into the game, not to the pause panel.
    const auto stay = [this] { resumeFrom(LeaveDialog); };
    c.picture("bgBase", "InGameSettingLayout_UI_promptBase33.png", {.at = {0.465f, 0.291f}, .height = 0.582f, .z = 1});
    c.text("titleLabel", getLanTextByCode("gui_Network_Loading_Title_Warning"),
           {.at = {0.222f, 0.468f}, .height = 0.058f, .z = 3, .outline = {1, {157, 164, 170}}});
    c.button("closeBtn", "InGameSettingLayout_UI_closeBtn22.png",
             {.at = {0.82f, 0.476f}, .height = 0.0615f, .z = 9, .zoom = true, .sound = Sounds::HideWindow}, stay);
    Label& question = c.text("strengthLabel", getLanTextByCode("gui_Exit_Window_Label_Confirm_Exit_Infinite_Energy2"),
                             {.at = {0.466f, 0.315f},
                              .height = 0.042f,
                              .z = 3,
                              .font = Fonts::Plain,
                              .color = {41, 62, 84},
                              .align = Align::Center,
                              .wrap = 0.452f});
    // Spacing is set in the label's own units, before its scale, so the scale is divided out: at a
    // scale of 0.5 the 0.014 becomes 0.028 of a unit.
    question.setLineSpacing(0.014f * c.unit() / question.scale());
    wordButton(c,
               {"returnBtn",
                "InGameSettingLayout_UI_leftBtn12.png",
                "gui_Option_Btn_Cancel",
                {0.308f, 0.13f},
                0.08f,
                0.05f,
                {46, 60, 71}},
               stay);
    wordButton(c,
               {"backBtn",
                "InGameSettingLayout_UI_rightBtn12.png",
                "gui_Activtiy_2_Btn_Confirm",
                {0.61f, 0.13f},
                0.08f,
                0.05f,
                {180, 60, 60}},
               [this] { leave(); })
        .setCostly();
}

// The server hears nothing of it, nor of the props that were picked.
void InGameSettingLayout_UI::leave() {
    // If the change of scene is refused, the dialog stays and none of the globals below are
    // touched, so the player can try again.
    if (!_level->enterMainScene(0.5f)) return;
    removeChild(LeaveDialog);
    AdManager::getInstance()->closeBannerAd();
    g_choosePartClassifyBtnIndex = 0;
    g_touchOpenStageChooseLvlLayout = true;
}
