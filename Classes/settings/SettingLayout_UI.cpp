// The panel with its switches.
#include "settings/SettingLayout_UI.h"

#include "engine/system/Settings.h"
#include "events/meet/MeetInTown.h"
#include "frame/basics/Language.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Build.h"
#include "frame/globals/Channel.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Names.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/GameHelper.h"
#include "frame/windows/Popups.h"
#include "frame/windows/StrokedText.h"
#include "frame/windows/shieldLayer.h"
#include "login/LanguageLayout.h"
#include "profile/card/Renaming.h"
#include "settings/Movements.h"

namespace {

constexpr const char* DropSetting = "ClickTimesToDrop";
// The tick switches between these two values, and 2 is also what loadFixedResources() passes along
// when it reads the setting. Drawing and tapping both test for 2, so a third value would look
// ticked and the next tap would turn it into 2.
constexpr int FewestDropTaps = 2, MostDropTaps = 3;

constexpr size_t Music = 0;
// Volumes are floats from 0 to 1, while the panel works in whole steps from 0 to 6.
// loadFixedResources() turns one into the other on opening, and setStep() turns it back after each
// change.
constexpr int VolumeSteps = 6;

struct SoundRow {
    const char* textKey;
    const char* formerStep;  // the setting that keeps its step while it is off
    // A reference to the global, so the row shows the volume as it stands when it is read and not
    // a copy from the program's start.
    const float& volume;
    void (*setVolume)(float);
};
const SoundRow soundRows[] = {
    {"gui_Option_Label_Music", "formerBackground", g_music_bg, AudioMgr::setBgmVolume},
    {"gui_Option_Label_Sound_Effect", "formerVolume", g_music_effect, AudioMgr::setEffectVolume},
};

// Decides whether createButtons() adds the share button: these three channels get it, and others
// have an empty place there.
bool channelShares() {
    const std::string channel = GameHelper::getChannelId();
    return channel == Channel::Woxlet || channel == Channel::Zuvo || channel == Channel::GoodGame;
}

// Small words that can be tapped.
void createLink(const Canvas& c, int number, Vec2 at, Vec2 anchor, Widget::Click click) {
    const std::string n = std::to_string(number);
    const Label& label = c.text(
        "tipsLabel" + n, getLanTextByCode("gui_Set_Window_Label_Tips" + n),
        {.at = at, .height = 0.038f, .anchor = anchor, .z = 3, .font = {Fonts::Title, 16}, .color = {148, 129, 120}});
    // Text alone takes no taps here, so an invisible panel of the same place and height lies over
    // it. Its width comes from the finished label, which is why the label is made first. Dividing
    // by unit() brings the measured width back to the canvas's own measure.
    c.panel("copyBtn" + n,
            {.at = at, .height = 0.038f, .width = label.boundingBox().width / c.unit(), .anchor = anchor, .z = 3},
            std::move(click));
}

}  // namespace

bool SettingLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    // Must come before createSettingLayout(), which draws from the drop setting, the switches and
    // the steps that are filled in here.
    loadFixedResources();
    scheduleUpdate();
    AudioMgr::playEffect(Sounds::ShowWindow);
    Canvas(*this).shade(153).setName("mask");
    createSettingLayout();
    return true;
}

void SettingLayout_UI::loadFixedResources() {
    _atlasGroup = "SettingLayout";
    _extraAtlases = {inLanguage("SettingLayout_Lan")};
    loadAssets();
    g_clickTimesToDrop = float(settings::getInt(DropSetting, FewestDropTaps));
    for (size_t row = 0; row < _soundOn.size(); ++row) {
        _soundOn[row] = soundRows[row].volume != 0;
        // 100 / 6 is 16 in whole numbers, so each full 16 percent makes a step: 0.5 gives 50 / 16
        // = 3, and 1.0 gives 100 / 16 = 6. The volumes that setStep() produces come back as the
        // same step, for example 5 / 6 as 83 / 16 = 5.
        _volumeSteps[row] = int(soundRows[row].volume * 100) / (100 / VolumeSteps);
    }
}

void SettingLayout_UI::update(float) {
    // The exchange clears the flag as it reads it, so one request leads to one rebuild and not to
    // one in each frame. SettingTipLayout_UI::finish() is a place that sets it.
    if (std::exchange(g_settingLayoutRefresh, 0)) createSettingLayout();
    if (TextField* const field = nameField()) readName(*field);
}

void SettingLayout_UI::createSettingLayout() {
    // A rebuild replaces the old panel. The popups and document pages hang on this window itself,
    // not on the panel, so they outlive it.
    removeChild("SettingLayout");
    Layout& panel = Canvas(*this).box(
        "SettingLayout", {.at = {0.887f, 0.495f}, .height = 0.732f, .width = 1.246f, .z = 1, .opacity = 0});
    LayoutAppear(panel);

    const Canvas c(panel);
    c.picture("baseSpr", "SettingLayout_mainBase22.png", {.at = {0.623f, 0.366f}, .height = 0.732f, .z = 1});
    c.button("closeBtn", "SettingLayout_closeBtn22.png",
             {.at = {1.176f, 0.625f}, .height = 0.112f, .z = 8, .zoom = true}, [this] { close(); });
    windowTitle(c, "titleLayout", getLanTextByCode("gui_Option_Title_Option"),
                {.at = {0.636f, 0.634f}, .z = 3, .outline = {1, {164, 80, 25}}});
    createDropSwitch(c);
    // Looks the panel up by its name, so it can run only once the box above exists.
    createVoiceSettingLayout();
    createButtons(c);
}

void SettingLayout_UI::createDropSwitch(const Canvas& c) {
    constexpr Vec2 at{0.346f, 0.271f};
    Sprite& tick =
        c.picture("deleteTouchTimeSpr", "SettingLayout_tick22.png",
                  {.at = at, .height = 0.034f, .z = 3, .opacity = g_clickTimesToDrop == FewestDropTaps ? 0 : 255});
    // The tick always exists and is merely made visible or invisible, so a tap needs no rebuild.
    // The click may keep a reference to it because tick and button belong to the same panel and go
    // together.
    c.button("deleteTouchTimeBtn", "SettingLayout_tickBase22.png", {.at = at, .height = 0.05f, .z = 2}, [&tick] {
        const int taps = g_clickTimesToDrop == FewestDropTaps ? MostDropTaps : FewestDropTaps;
        // The global changes the running game at once, and the setting keeps the choice for the
        // next time the panel loads.
        g_clickTimesToDrop = float(taps);
        settings::setInt(DropSetting, taps);
        tick.setOpacity(taps == FewestDropTaps ? 0 : 255);
    });
    c.text("deleteTouchTimeLabel", getLanTextByCode("gui_Pause_Window_Label_Click"),
           {.at = {0.402f, 0.271f},
            .height = 0.046f,
            .anchor = {0, 0.5f},
            .z = 3,
            .font = {Fonts::Title, 16},
            .outline = {1, {202, 71, 36}}});
}

void SettingLayout_UI::createButtons(const Canvas& panel) {
    constexpr Color Cream{255, 250, 237};
    const Canvas c = panel.with(Fonts::Round);
    if (channelShares()) {
        c.button("juiceBtn", languagePicture("SettingLayout_shareLogoLan"),
                 {.at = {1.044f, 0.124f}, .height = 0.0845f, .z = 2, .zoom = true},
                 [] { MeetInTown::opneShareLayout(ShareSource::Settings); });
    }
    // The first link is anchored at its right end and the second at its left, so translations of
    // different lengths grow outwards and the gap from 0.599 to 0.663 stays free.
    createLink(c, 1, {0.599f, 0.06f}, {1, 0.5f}, [this] { createReadAgreementLayout(); });
    createLink(c, 2, {0.663f, 0.06f}, {0, 0.5f}, [this] { createReadSecretLayout(); });

    c.button("deleteAccountBtn", "SettingLayout_btn2.png", {.at = {0.274f, 0.127f}, .height = 0.086f, .z = 2},
             [this] { popupDeleteAccountLayout(); });
    c.text("deleteLabel", getLanTextByCode("gui_deleteAccount"),
           {.at = {0.274f, 0.131f}, .height = 0.061f, .z = 2, .outline = {1, {143, 43, 0}}, .shrink = 0.24f});
    c.button("redeemCodeBtn", "SettingLayout_redeemCodeBtn.png", {.at = {1.021f, 0.274f}, .height = 0.051f, .z = 3},
             [this] { popupRedeemCodeLayout(); });
    c.picture("redeemCodeIcon", "SettingLayout_redeemCodeIcon.png", {.at = {0.966f, 0.274f}, .height = 0.03f, .z = 3});
    c.text("redeamLabel", getLanTextByCode("gui_redeemCode"),
           {.at = {1.041f, 0.276f}, .height = 0.044f, .z = 3, .color = Cream, .shrink = 0.11f});

    // What follows is for the overseas game alone. A button meant for all players has to be added
    // above this line.
    if (!g_isOverseas) return;
    c.button("chooseLanBtn", "SettingLayout_redeemCodeBtn.png", {.at = {0.875f, 0.273f}, .height = 0.05661f, .z = 2},
             LanguageLayout::open);
    c.text("chooseLanLabel", getLanTextByCode("gui_Option_Btn_Language"),
           {.at = {0.876f, 0.273f}, .height = 0.052f, .z = 2, .color = Cream, .shrink = 0.16f});
}

void SettingLayout_UI::close() {
    if (TextField* const field = nameField()) field->closeKeyboard();
    removeShieldBeside(*this);
    // Uses the name that readName() last accepted, so the name must still be settled here, before
    // the window starts to leave.
    takeTypedName();
    AudioMgr::playEffect(Sounds::HideWindow);
    // Without this, update() could rebuild the panel or go on reading the field while the window
    // is disappearing.
    unscheduleUpdate();
    LayoutDisappear(*this);
}

// --- The name -----------------------------------------------------------------------------------------------------

void SettingLayout_UI::modifyNickNameBtnTouch() {
    AudioMgr::playEffect(Sounds::Click);
    if (TextField* const field = nameField()) field->openKeyboard();
}

void SettingLayout_UI::readName(TextField& field) {
    // Called in each frame, so the checks below run only when the text differs from the last one
    // accepted.
    if (field.text() == _pendingName) return;
    // A refused length puts the last accepted text back into the field, and the next frame finds
    // nothing changed.
    if (!isShortName(field.text())) return field.setText(_pendingName);
    _pendingName = field.text();
    if (isNameAllowed(_pendingName)) return;
    AudioMgr::playEffect("se_normalTips_interAcitonGlitch_tolvane.mp3");
    GlobalTipsLayer(getLanTextStoryByCode("story_enter_name_16"));
    // Field and pending name are emptied together. That keeps the warning from sounding again in
    // the next frame, and takeTypedName() then has nothing to ask for.
    _pendingName.clear();
    field.setText("");  // the hint is the name that stays
}

void SettingLayout_UI::takeTypedName() const {
    // An empty or unchanged name ends here, before the question of payment comes up.
    if (_pendingName.empty() || _pendingName == g_player_name) return;
    canPayForName() ? askForName(_pendingName) : GlobalTipsLayer(getLanTextByCode("gui_ChangeName_LackTime"));
}

// --- Music and sounds ---------------------------------------------------------------------------------------------

void SettingLayout_UI::createVoiceSettingLayout() {
    const Canvas panel(*child("SettingLayout"));
    // The rows are drawn anew as a whole from _soundOn and _volumeSteps, so a handler must change
    // these first and call this afterwards.
    child("SettingLayout")->removeChild("VoiceSettingLayout");
    const Canvas c =
        panel.in(panel.box("VoiceSettingLayout", {.at = {0.63f, 0.426f}, .height = 0.192f, .width = 0.964f, .z = 2}));
    for (size_t row = 0; row < _soundOn.size(); ++row) {
        const std::string n = std::to_string(row);
        // Row 0 lies at 0.138 and row 1 at 0.138 - 0.078 = 0.06.
        const float y = 0.138f - 0.078f * float(row);
        const auto toggle = [this, row] { tickBtnTouch(row); };
        c.button("tickBtn" + n, "SettingLayout_tickBase22.png", {.at = {0.197f, y}, .height = 0.048f, .z = 2}, toggle);
        if (_soundOn[row])
            c.picture("tickSpr" + n, "SettingLayout_tick22.png", {.at = {0.197f, y}, .height = 0.034f, .z = 3});
        c.text(
            "myLabel" + n, getLanTextByCode(soundRows[row].textKey),
            {.at = {0.302f, y}, .height = 0.04f, .z = 3, .font = {Fonts::Title, 10}, .outline = {1, {233, 102, 95}}});
        // Makes the row's label work like its tick box.
        c.panel("copyBtn", {.at = {0.302f, y}, .height = 0.038f, .width = 0.078f, .z = 3}, toggle);
        for (int cube = 0; cube < VolumeSteps; ++cube) {
            c.button("voiceBtn" + n,
                     cube < _volumeSteps[row] ? "SettingLayout_fullVoice22.png" : "SettingLayout_emptyVoice22.png",
                     {.at = {0.414f + 0.072f * float(cube), y}, .height = 0.06f, .z = 2, .sound = Sounds::Click},
                     [this, row, cube] { voiceChooseTouch(row, cube); });
        }
    }
}

void SettingLayout_UI::setStep(size_t row, int step) {
    _volumeSteps[row] = std::clamp(step, 0, VolumeSteps);
    // The cast keeps this from being a whole-number division, which would give 0 for all steps
    // below 6. Step 3 becomes 0.5.
    soundRows[row].setVolume(float(_volumeSteps[row]) / VolumeSteps);
}

void SettingLayout_UI::tickBtnTouch(size_t row) {
    const bool on = _soundOn[row] = !_soundOn[row];
    // The step has to be stored before setStep() below sets it to 0. Switched off at step 4, the
    // row stores 4 and gets it back when switched on.
    if (!on) settings::setInt(soundRows[row].formerStep, _volumeSteps[row]);
    const int former = settings::getInt(soundRows[row].formerStep);  // the pause menu keeps none
    // With no step stored, or 0, switching on goes to the full 6 steps, so a row that is on is
    // never left silent by this.
    setStep(row, !on ? 0 : former > 0 ? former : VolumeSteps);
    if (on && row == Music) playTownMusic();
    createVoiceSettingLayout();
    AudioMgr::playEffect(Sounds::Click);
}

void SettingLayout_UI::voiceChooseTouch(size_t row, int cube) {
    _soundOn[row] = true;
    // The first cube means step 1, so a tap on a cube always leaves the row audible. Silence comes
    // from the tick box.
    setStep(row, cube + 1);
    // The row isn't looked at: a tap in the sounds row also starts the music if it has a volume
    // but isn't playing.
    if (g_music_bg > 0 && !AudioMgr::isBgmPlaying()) playTownMusic();
    createVoiceSettingLayout();
}
