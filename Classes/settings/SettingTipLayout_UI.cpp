/*
 * Shows two windows for linking an account: a choice of icons, and a question that names the other
 * account with its level and diamonds. Taps on an icon or on the green button put a message into
 * g_messageReceived and leave the window open. The rest happens in update(), which passes replies
 * numbered 20031 and 20041 to their handlers: the first can open the question or end the matter,
 * the second can end it. Ending goes through finish(), which also has the settings panel redrawn.
 * init() has to run first, because it schedules update().
 */
#include "settings/SettingTipLayout_UI.h"

#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Screens.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/shieldLayer.h"
#include "net/Inbox.h"

namespace {

constexpr const char* YesSound = "se_ui_btn_1.mp3";
constexpr const char* NoSound = "se_ui_btn_2.mp3";
constexpr Color Ink{81, 47, 29};

void createTitle(const Canvas& c) {
    constexpr Color Brown{148, 90, 64};
    // 0.034 is half of the title's height of 0.068, so both layers are centred in it.
    constexpr Vec2 left{0, 0.034f}, anchor{0, 0.5f};
    c.layeredText("titleLayout", getLanTextByCode("gui_Option_Title_Link_Confirm"),
                  {.at = {0.365f, 0.466f}, .height = 0.068f, .width = 0.223f, .z = 3, .font = {Fonts::Title, 10}},
                  0.05f,
                  {{"createLabel1",
                    {.at = left,
                     .anchor = anchor,
                     .z = 3,
                     .color = Brown,
                     .outline = {2, White},
                     .shadow = {{218, 179, 169}, 0.005f}}},
                   {"createbaseLabel1",
                    {.at = left,
                     .anchor = anchor,
                     .z = 1,
                     .color = {116, 75, 54},
                     .outline = {3, White},
                     .shadow = {White, 0.005f},
                     .letters = Brown}}});
}

// The name stands in it twice, in blue.
void createMessage(const Canvas& c, const std::string& name) {
    constexpr Color Blue{50, 115, 184};
    const auto piece = [](const char* number) {
        return getLanTextByCode(std::string("gui_Option_Label_Link_Confirm_Splicing_") + number);
    };
    // The pieces are joined in two stages because the lengths of the parts say where the name
    // stands. With the pieces "Is " and " you? " and the name "Bo", before has 3 letters and
    // between has 3 + 2 + 6 = 11, so the name starts at letters 3 and 11.
    const std::string before = piece("1"), between = before + name + piece("2");
    Label& label = c.text("textLabel", between + name + piece("3"),
                          {.at = {0.358f, 0.35f},
                           .height = 0.033f,
                           .anchor = {0.5f, 1},
                           .z = 2,
                           .font = Fonts::Title,
                           .align = Align::Center,
                           .wrap = 0.563f,
                           .sample = "A"});
    // The whole text gets its ink first and the name its blue afterwards. The other way round, the
    // blue would be painted over.
    for (int i = 0; i < label.letterCount(); ++i) label.setLetterColor(i, Ink);
    // Positions are counted from 0 with utils::strLen(), which has to count in the same way as the
    // label's letters, or the blue would shift for names beyond plain Latin.
    for (const int start : {utils::strLen(before), utils::strLen(between)})
        for (int i = 0; i < utils::strLen(name); ++i) label.setLetterColor(start + i, Blue);
}

void createAnswer(const Canvas& c, const std::string& name, const char* key, float x, Color rim, const char* sound,
                  Widget::Click click) {
    // The name serves both as the node's name and as part of the picture's: greenBtn uses
    // SettingTipLayout_greenBtn.png.
    Button& button =
        c.button(name, "SettingTipLayout_" + name + ".png",
                 {.at = {x, 0.1f}, .height = 0.073f, .z = 2, .zoom = true, .sound = sound}, std::move(click));
    // Ties the label to the button, since it is a separate node and would otherwise stay still
    // while the button is pressed.
    c.pressTogether(button, c.text("logoutBtnLabel", getLanTextByCode(key),
                                   {.at = {x, 0.1f},
                                    .height = 0.043f,
                                    .anchor = {0.5f, 0.45f},
                                    .z = 3,
                                    .font = {Fonts::Title, 16},
                                    .color = {253, 244, 221},
                                    .outline = {1, rim}}));
}

}  // namespace

bool SettingTipLayout_UI::init() {
    if (!Layout::init()) return false;
    loadAtlas("SettingTipLayout_Base");
    setContentSize(windowSize());
    setAnchor(Center);
    // Replies are taken in update(), so without this a tap on an icon would lead to nothing.
    scheduleUpdate();
    return true;
}

void SettingTipLayout_UI::createChooseBind(int mode) {
    const Canvas window(*this),
        c(window.box("chooseBindLayout", {.at = window.middle(), .height = 0.41f, .width = 0.85f, .z = 9}));
    c.picture("base", "SettingTipLayout_windowBase2.png", {.at = {0.425f, 0.205f}, .height = 0.407f, .z = 1});
    c.button("closeBtn", "SettingTipLayout_closeBtn.png",
             {.at = {0.766f, 0.335f}, .height = 0.052f, .z = 2, .sound = NoSound}, [this] { close(); });
    c.text("titleLabel", getLanTextByCode("gui_Option_Label_Select"),
           {.at = {0.425f, 0.292f}, .height = 0.04f, .z = 2, .font = {Fonts::Title, 16}, .color = {103, 69, 54}});
    // The start is chosen so that the row stays centred near 0.425, the middle of the window.
    // Three icons lie at 0.263, 0.424 and 0.585, four at 0.182, 0.343, 0.504 and 0.665.
    float x = mode == 1 ? 0.263f : 0.182f;
    // Mode 1 leaves out icon 2, and each other mode shows all four. The numbers also select the
    // pictures.
    for (const int type : mode == 1 ? std::vector{1, 3, 4} : std::vector{1, 2, 3, 4}) {
        c.button("iconBtn" + std::to_string(type), "SettingTipLayout_icon_" + std::to_string(type) + ".png",
                 {.at = {x, 0.16f}, .height = 0.117f, .z = 2, .sound = YesSound}, [type] {
                     log::debug("点击的图标ID%d", type);
                     g_messageReceived.push_back("20031:1:playerID:seversID:0:0,0-0,0");
                 });
        x += 0.161f;
    }
}

void SettingTipLayout_UI::createBindingLayout(const std::string& name, const std::string& level, int diamonds) {
    constexpr Vec2 left{0, 0.5f};
    // The icon window isn't removed when this one opens. Both are children of this layout and go
    // together in close().
    const Canvas window(*this),
        c(window.box("bindingLayout", {.at = window.middle(), .height = 0.53f, .width = 0.716f, .z = 9}));
    c.picture("base", "SettingTipLayout_windowBase1.png", {.at = {0.358f, 0.265f}, .height = 0.528f, .z = 1});
    c.button("closeBtn", "SettingTipLayout_closeBtn.png",
             {.at = {0.645f, 0.46f}, .height = 0.052f, .z = 2, .sound = NoSound}, [this] { close(); });
    createTitle(c);
    // Confirming doesn't close the window. That happens when update() receives a 20041 with a 1 in
    // its last field, while cancelling closes at once.
    createAnswer(c, "greenBtn", "gui_Option_Btn_Confirm", 0.507f, {57, 108, 48}, YesSound,
                 [] { g_messageReceived.push_back("20041:1:playerID:seversID:1"); });
    createAnswer(c, "yellowBtn", "gui_Option_Btn_Cancel", 0.214f, {89, 44, 12}, NoSound, [this] { close(); });
    createMessage(c, name);
    c.picture("infoBase", "SettingTipLayout_tipBase.png", {.at = {0.358f, 0.22f}, .height = 0.065f, .z = 2});
    c.text("infolabel1", getLanTextByCode("gui_Option_Label_Level"),
           {.at = {0.096f, 0.22f}, .height = 0.032f, .anchor = left, .z = 3, .color = Ink});
    c.text("infolabel2", level, {.at = {0.18f, 0.218f}, .height = 0.022f, .anchor = left, .z = 3, .color = Ink});
    c.picture("diamondsIcon", "SettingTipLayout_diamondsIcon.png", {.at = {0.42f, 0.22f}, .height = 0.038f, .z = 3});
    c.text("infolabel1", std::to_string(diamonds),
           {.at = {0.473f, 0.218f}, .height = 0.022f, .anchor = left, .z = 3, .color = Ink});
}

void SettingTipLayout_UI::update(float) {
    takeReplies({
        {20031, [this](const Reply& reply) { receiveBinding(reply); }},
        {20041,
         [this](const Reply& reply) {
             // The size is tested before field 4 is read. A reply of another length or with
             // another value changes nothing, and the window stays open.
             if (reply.size() == 5 && reply.text(4) == "1") finish();
         }},
    });
}

void SettingTipLayout_UI::receiveBinding(const Reply& reply) {
    if (reply.size() != 6) return;
    // A 0 in field 4 ends the matter without a question. With another value, field 5 describes the
    // other account.
    if (reply.text(4) == "0") return finish();
    const std::vector<std::string> other = SplitString(reply.text(5), ",");
    if (other.size() != 4) return;
    // Field 5 holds four parts divided by commas: "Ann,3,12,50" gives the name Ann, the level 3-12
    // and 50 diamonds. If the last part is not a number, no window opens.
    if (const std::optional<int> diamonds = utils::toInt(other[3]))
        createBindingLayout(other[0], other[1] + "-" + other[2], *diamonds);
}

void SettingTipLayout_UI::finish() {
    // Picked up by SettingLayout_UI::update(), which clears it and builds its panel anew. It is
    // set before close(), after which this window may be gone.
    g_settingLayoutRefresh = 1;
    close();
}

void SettingTipLayout_UI::close() {
    removeShieldBeside(*this);
    // Comes last, because leaving the parent can release the window's last owner. Nothing may use
    // its members after this.
    removeFromParent();
}
