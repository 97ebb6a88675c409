/*
 * Places two signs on a layout as large as the window and opens a popup when either is tapped.
 * Both taps go through CreateUnlockPopLayout, where the Sign value picks the texts and the
 * buttons. The child names carry the control from there: closing looks up "PopLayout", and
 * accepting the offer also takes away "unlockLayout1". No field records that outcome, so a newly
 * created layout shows both signs again.
 */
#include "map/windows/MapUnlockLayout_UI.h"

#include "frame/basics/Texts.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"

namespace {

constexpr const char* Tap = "se_ui_btn_1.mp3";
constexpr const char* Appear = "se_ui_appear_1.mp3";
constexpr const char* Close = "se_ui_close_1.mp3";
constexpr Color Ink{102, 65, 39};

// Stacks three copies of the same text at one point. The top copy, z 3, has the brown fill. The
// two below have a fill of alpha 0, so what they add is their outlines, 2 wide against 1, and
// their shadows.
void createTitleLabel(const Canvas& c, const std::string& text) {
    constexpr Color Grey{159, 154, 154}, Clear = White.withAlpha(0);
    constexpr Vec2 At{0.15f, 0.046f};
    c.layeredText(
        "titelLayout", text,
        {.at = {0.166f, 0.591f}, .height = 0.084f, .width = 0.3f, .z = 2, .font = {Fonts::Title, 30}, .shrink = 0.28f},
        0.078f,
        {{"createLabel1", {.at = At, .z = 3, .color = {146, 90, 64}, .outline = {1, White.withAlpha(251)}}},
         {"create222",
          {.at = At, .z = 2, .color = Clear, .outline = {2, Grey}, .shadow = {Grey.withAlpha(120), 0.006f}}},
         {"create222",
          {.at = At,
           .z = 1,
           .color = Clear,
           .outline = {2, White},
           .shadow = {White, 0.007f},
           .letters = Color{72, 39, 25}}}});
}

}  // namespace

bool MapUnlockLayout_UI::init() {
    if (!Layout::init()) return false;
    setContentSize(windowSize());
    setAnchor(Center);
    for (const char* atlas :
         {"MapUnlockLayout_UI_Base", "MapUnlockLayout_UI_Btn", "MapUnlockLayout_UI_Sprite", "Temp_MapUnlockLayout_UI"})
        loadAtlas(atlas);

    // The font set here is the default for the texts below, so their specs name only what differs.
    const Canvas c = Canvas(*this).with({Fonts::Title, 10});
    // Returns a canvas inside the new sign, so the caller's positions count from the sign and not
    // from the window.
    const auto addSign = [&](Sign sign, const char* name, const char* base, Vec2 at, Size size) {
        // The handler copies `sign`, because it runs on a later tap, when this parameter no longer
        // exists.
        const Canvas inside = c.in(
            c.panel(name, {.at = at, .height = size.height, .width = size.width, .anchor = {}, .z = 1, .sound = Tap},
                    [this, sign] { CreateUnlockPopLayout(sign); }));
        inside.picture("base", base, {.height = size.height, .anchor = {}});
        return inside;
    };
    const Canvas unlock =
        addSign(Sign::Unlock, "unlockLayout1", "MapUnlockLayout_unlockBtnBase.png", {0.281f, 0.84f}, {0.218f, 0.112f});
    unlock.picture("lockSpr", "MapUnlockLayout_unlockonbutton.png", {.at = {0.034f, 0.058f}, .height = 0.037f});
    // The text stands at x 0.128, to the right of the sign's middle at 0.109 (half of 0.218),
    // which leaves room for the lock picture at 0.034.
    unlock.text("BtnLabel", getLanTextByCode("gui_Unlock_Label_Click_Unlock"),
                {.at = {0.128f, 0.058f},
                 .height = 0.042f,
                 .color = {244, 247, 243},
                 .outline = {1, {72, 100, 67}},
                 .wrap = 0.148f});
    const Canvas locked =
        addSign(Sign::Locked, "unlockLayout2", "MapUnlockLayout_lockBtnBase.png", {0.8f, 0.5f}, {0.384f, 0.16f});
    locked.text("BtnLabel", getLanTextByCode("gui_Unlock_Container_Finish_Level_1"),
                {.at = locked.middle(),
                 .height = 0.042f,
                 .color = {254, 242, 220},
                 .outline = {1, {124, 60, 0}},
                 .align = Align::Center,
                 .wrap = 0.34f});
    return true;
}

void MapUnlockLayout_UI::CreateUnlockPopLayout(Sign sign) {
    AudioMgr::playEffect(Appear);
    const bool unlocks = sign == Sign::Unlock;
    // The name is what the closing handlers search for, so a new name has to be changed there too.
    // At z 9 the popup lies over the signs, which are at z 1.
    Layout& popup = Canvas(*this).box(
        "PopLayout", {.at = {0.889f, 0.176f}, .height = 0.65f, .width = 0.91f, .anchor = {0.5f, 0}, .z = 9});
    const Canvas c = Canvas(popup).with({Fonts::Title, 10});
    c.picture("PopBaseSpr", "MapUnlockLayout_PopBase.png", {.height = 0.505f, .anchor = {}});
    c.picture("PopTitleBaseSpr", "MapUnlockLayout_PopTitleBase.png",
              {.at = {0, 0.65f}, .height = 0.125f, .anchor = {0, 1}});
    createTitleLabel(
        c, getLanTextByCode(unlocks ? "gui_Unlock_Title_Congratulations" : "gui_Unlock_Label_Insufficient_Progress"));
    c.text("PopContentLabel", getLanTextByCode(unlocks ? "gui_Unlock_Label_Unlock" : "gui_Unlock_Label_Finish_Level_1"),
           {.at = {0.437f, 0.375f},
            .height = 0.051f,
            .anchor = {0.5f, 1},
            .color = Ink,
            .align = Align::Center,
            .wrap = 0.55f});

    // Makes a click handler that plays the given sound and removes the popup. The handler outlives
    // this call, so it keeps `this` and the sound's pointer by value; the pointer stays good
    // because the sounds are string literals.
    const auto closeWith = [this](const char* sound) {
        return [this, sound] {
            AudioMgr::playEffect(sound);
            removeChild("PopLayout");
        };
    };
    // Holds the canvas by reference, which works because it is called only while this function
    // runs. The label is a node of its own, named after the button: "PopYesBtn" gets
    // "PopYesBtnLabel".
    const auto addButton = [&c](const std::string& name, const char* picture, const char* key, float x, Color outline,
                                Click click) {
        c.button(name, picture, {.at = {x, 0.06f}, .height = 0.11f, .zoom = true, .sound = Tap}, std::move(click));
        c.text(name + "Label", getLanTextByCode(key), {.at = {x, 0.064f}, .height = 0.06f, .outline = {1, outline}});
    };
    c.button("CloseBtn", "MapUnlockLayout_closeBtn.png",
             {.at = {0.807f, 0.438f}, .height = 0.117f, .zoom = true, .sound = Tap}, closeWith(Appear));
    if (unlocks) {
        // A single button stands at 0.437, under the text. The pair in the other popup stands
        // evenly around the same point: 0.26 and 0.614 are each 0.177 away.
        return addButton("PopYesBtn", "MapUnlockLayout_PopBtnBase.png", "gui_Unlock_Btn_Ok", 0.437f, Ink,
                         [this, close = closeWith(Close)] {
                             close();
                             AudioMgr::playEffect("se_play_combo_2.mp3");
                             // With the sign gone, this popup can't be opened again from this
                             // layout.
                             removeChild("unlockLayout1");
                         });
    }
    addButton("PopCancelBtn", "MapUnlockLayout_PopGreenBtnBase.png", "gui_Unlock_Btn_Cancel", 0.26f, {104, 104, 104},
              closeWith(Close));
    addButton("PopGoBtn", "MapUnlockLayout_PopBtnBase.png", "gui_Unlock_Btn_Go", 0.614f, Ink, closeWith(Close));
}
