/*
 * Warns of a repeated login and offers two ways out. The cross and the green button both go to
 * `closeBtnTouch`, which ends the game; the yellow one goes to `yellowBtnTouch`, which starts a
 * new login scene. `init` loads the atlas before the layout that uses its pictures.
 */
#include "login/notices/RepeatLoginLayout_UI.h"

#include "frame/basics/Texts.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/NameBox.h"
#include "login/LoginScene.h"

namespace {

// Lays three copies of one text over each other. The top one, at z 3, has the visible brown
// letters; the two below have a clear text colour and add the wider grey and white edges with
// their shadows.
void createTitleLayout(const Canvas& c, const std::string& text) {
    constexpr Color Clear{255, 255, 255, 0}, Grey{159, 154, 154};
    c.layeredText(
        "titleWord", text, {.at = {0.184f, 0.61f}, .height = 0.09f, .width = 0.16f, .z = 2, .shrink = 0.28f}, 0.07f,
        {{"createLabel1", {.z = 3, .color = {146, 90, 64}, .outline = {2, White}}},
         {"createbaseLabel2", {.z = 2, .color = Clear, .outline = {2, Grey}, .shadow = {Grey, 0.006f}}},
         {"createLabel3",
          {.z = 1, .color = Clear, .outline = {2, White}, .shadow = {White, 0.007f}, .letters = Color{72, 39, 25}}}});
}

}  // namespace

bool RepeatLoginLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    loadAtlas("RepeatLoginLayout_Base");
    createMainLayout();
    return true;
}

void RepeatLoginLayout_UI::createMainLayout() {
    // Sets the font that the labels take unless they name their own, as the green button's does
    // with size 20.
    const Canvas window = Canvas(*this).with({Fonts::Title, getLabelSize()});
    const Canvas c =
        window.in(window.box("repeatLayout", {.at = window.middle(), .height = 0.662f, .width = 0.876f, .z = 9}));
    c.button(
        "closeBtn", "RepeatLoginLayout_closeBtn.png",
        {.at = {0.876f, 0.566f}, .height = 0.116f, .anchor = {1, 1}, .z = 9, .zoom = true, .sound = "se_ui_btn_2.mp3"},
        [this] { closeBtnTouch(); });
    c.picture("titleBase", "RepeatLoginLayout_titleBase.png", {.at = {0.184f, 0.6f}, .height = 0.121f, .z = 1});
    createTitleLayout(c, getLanTextByCode("gui_Network_Loading_Title_Warning"));
    c.picture("base", "RepeatLoginLayout_windowBase.png", {.at = {0.425f, 0.264f}, .height = 0.528f, .z = 1});
    c.text("tipLabel", getLanTextByCode("gui_Repeated_Login_Window_Label_Repeated_Login"),
           {.at = {0.425f, 0.316f},
            .height = 0.05f,
            .z = 2,
            .color = {103, 69, 54},
            .align = Align::Center,
            .wrap = 0.453f,
            .sample = "行"});

    Button& quit =
        c.button("greenBtn", "RepeatLoginLayout_greenBtn.png",
                 {.at = {0.195f, 0.102f}, .height = 0.102f, .z = 2, .zoom = true, .sound = "se_ui_btn_3.mp3"},
                 [this] { closeBtnTouch(); });
    // The label is a node of its own laid over the button, so the two have to be tied together to
    // answer a press as one.
    c.pressTogether(
        quit,
        c.text(
            "greenBtnLabel", getLanTextByCode("gui_Pause_Window_Btn_Ok"),
            {.at = {0.195f, 0.105f}, .height = 0.055f, .z = 3, .font = {nullptr, 20}, .outline = {1, {27, 73, 33}}}));
    Button& retry =
        c.button("yellowBtn", "RepeatLoginLayout_yellowBtn.png",
                 {.at = {0.592f, 0.102f}, .height = 0.103f, .z = 2, .zoom = true, .sound = "se_ui_btn_1.mp3"},
                 [this] { yellowBtnTouch(); });
    c.pressTogether(retry, c.text("yellowBtnLabel", getLanTextByCode("gui_Repeated_Login_Window_Btn_Retry"),
                                  {.at = {0.592f, 0.105f}, .height = 0.055f, .z = 3, .outline = {1, {89, 44, 12}}}));
}

void RepeatLoginLayout_UI::closeBtnTouch() {
    // Nothing of this object is used after this line, since leaving the parent may give up the
    // last hold on it.
    removeFromParent();
    director::end();
}

void RepeatLoginLayout_UI::yellowBtnTouch() {
    // The new scene is asked for while this layout is still in place; leaving the parent comes
    // last for the same reason as in `closeBtnTouch`.
    director::replaceScene(LoginScene::createScene(LoginScene::Normal), 1);
    removeFromParent();
}
