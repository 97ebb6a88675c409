/*
 * Opens the windows for an update, an outdated client and maintenance. `openWindow` makes the
 * frame for each of them and first removes a window of the same name, so calling again replaces
 * it. `tell` fills the two that only inform, from a `Message`. `needUpdateWindow` is laid out by
 * itself because its buttons decide something: confirming goes on to the download, and the other
 * two end the game.
 */
#include "account/Panels.h"
#include "engine/stage/Director.h"
#include "frame/basics/NodeTree.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Labels.h"
#include "login/ResourceList.h"
#include "login/SingleLoadingBarLayout_UI.h"

namespace {

constexpr Color Blue{50, 115, 184};
constexpr Color DarkBrown{81, 47, 29};
// Heights of a label: the pressed one is about 17 percent taller, 0.05248 / 0.0448 = 1.17.
constexpr float LabelAtRest = 0.0448f, LabelPressed = 0.05248f;

// `parent` must be the node that `screen` draws on, since the old window is looked up there and
// the new one is added through `screen`. The place 0.889 is the middle of a 16:9 screen measured
// in its height, 16 / 9 / 2. The canvas returned is the window's own.
Canvas openWindow(const Canvas& screen, Node& parent, const char* name, Size size, const char* picture) {
    detectAndRemoveChild(&parent, name);
    AudioMgr::playEffect(Sounds::ShowWindow);
    const Canvas c =
        screen.in(screen.box(name, {.at = {0.889f, 0.5f}, .height = size.height, .width = size.width, .z = 9}));
    c.picture("baseSpr", picture, {.at = c.middle(), .height = size.height, .z = 1});
    return c;
}

// Sounds at every step of a touch, and makes its label swell.
void labelSizeChange(Button& button, Label& label, Widget::Click onRelease) {
    // Anything other than the beginning of a touch puts the label back, so one that is cancelled
    // does not leave it swollen. The label is held by reference and must live as long as the
    // button; here both belong to one window.
    button.onPress([&label](Widget::Press press, const Touch&) {
        AudioMgr::playEffect(Sounds::HideWindow);
        Canvas(label).fit(label, press == Widget::Press::Began ? LabelPressed : LabelAtRest);
    });
    button.onClick(std::move(onRelease));
}

// A window that only tells something: each of its buttons closes it.
struct Message {
    // The closing lambda keeps this pointer, so the text behind it must outlive the window, as a
    // string literal does.
    const char* name;
    std::string title, text;
    // Letters from the first number up to, but not including, the second.
    panels::Passage blue;
    bool hasCancel;
};

void tell(const Canvas& screen, Node& parent, const Message& message) {
    const Canvas c = openWindow(screen, parent, message.name, {0.716f, 0.5285f}, "LoadResourceLayout_windowBase.png");
    // `message` is gone once `tell` returns while the buttons live on, so the name is copied into
    // the lambda.
    const auto close = [&parent, name = message.name] { parent.removeChild(name); };
    c.button("closeBtn", "LoadResourceLayout_windowCloseBtn.png",
             {.at = {0.672f, 0.486f}, .height = 0.052f, .z = 9, .zoom = true, .sound = Sounds::HideWindow}, close);
    c.text("titleLabel", message.title,
           {.at = {0.358f, 0.44f},
            .height = 0.06f,
            .z = 2,
            .color = {148, 90, 64},
            .outline = {2, White},
            .shrink = 0.56f});
    Label& content = c.text(
        "contentLabel", message.text,
        {.at = c.middle(), .height = 0.03f, .z = 2, .font = {nullptr, 10}, .align = Align::Center, .wrap = 0.48f});
    // The whole text first, then the blue passage over it; the other way round the brown would
    // cover the blue.
    panels::colorPassage(content, {0, content.letterCount()}, DarkBrown);
    panels::colorPassage(content, message.blue, Blue);

    const auto button = [&](const std::string& name, const char* picture, const char* text, float x) {
        // Made with no click of its own, because `labelSizeChange` sets that along with the press.
        Button& button =
            c.button(name + "Btn", picture, {.at = {x, 0.1f}, .height = 0.0725f, .z = 2, .zoom = true}, {});
        Label& label =
            c.text(name + "Label", text,
                   {.at = {x, 0.1f}, .height = 0.04f, .anchor = {0.5f, 0.45f}, .z = 2, .outline = {1, {89, 44, 12}}});
        labelSizeChange(button, label, close);
    };
    if (message.hasCancel) button("cancel", "LoadResourceLayout_yellowBtn.png", "取 消", 0.21f);
    // Alone it stands in the middle, 0.358 being half the window's width of 0.716; beside a cancel
    // button it moves right to 0.506.
    button("confirm", "LoadResourceLayout_greenBtn.png", "确 定", message.hasCancel ? 0.506f : 0.358f);
}

}  // namespace

void SingleLoadingBarLayout_UI::needUpdateWindow(bool show, std::int64_t size, std::function<void()> onConfirm) {
    if (!show) return;
    detectAndRemoveChild(this, "loadLabel");
    // Kept as soon as the window opens, before the player has chosen.
    downloadSize = size;
    const Canvas c =
        openWindow(canvas(), *this, "needUpdateWindow", {0.732f, 0.486f}, "LoadResourceLayout_windowBase22.png");
    c.button("closeBtn", "LoadResourceLayout_windowCloseBtn22.png",
             {.at = {0.691f, 0.445f}, .height = 0.0895f, .z = 9, .zoom = true, .sound = Sounds::HideWindow},
             director::end);
    c.text("titleLabel", getLanTextByCodeBeforeLogin("gui_Downloading_Title_Need_Update"),
           {.at = {0.045f, 0.436f},
            .height = 0.064f,
            .anchor = {0, 0.5f},
            .z = 2,
            .outline = {1, {164, 80, 25}},
            .shrink = 0.58f});

    // Kept apart so that it can be found again in the finished sentence and coloured, wherever a
    // language's wording puts it.
    const std::string amount = downloadSizeText(size);
    Label& content = c.text("contentLabel",
                            getLanTextByCodeBeforeLogin("gui_Downloading_Label_Update_Detected_Splicing_1") + amount +
                                getLanTextByCodeBeforeLogin("gui_Downloading_Label_Update_Detected_Splicing_2"),
                            {.at = {0.366f, 0.275f},
                             .height = 0.034f,
                             .z = 2,
                             .font = {nullptr, 10},
                             .color = {118, 78, 51},
                             .align = Align::Center,
                             .wrap = 0.62f});
    utils::searchAndChangeColor(&content, amount, Blue);

    Button& cancel = c.button("cancelBtn", "LoadResourceLayout_yellowBtn22.png",
                              {.at = {0.21f, 0.105f}, .height = 0.091f, .z = 2, .zoom = true}, {});
    Label& cancelLabel = c.text("cancelLabel", getLanTextByCodeBeforeLogin("gui_Downloading_Btn_Cancel"),
                                {.at = {0.21f, 0.11f}, .height = 0.05f, .z = 2, .outline = {1, {172, 114, 0}}});
    labelSizeChange(cancel, cancelLabel, [this] {
        removeChild("needUpdateWindow");
        director::end();
    });

    c.button("confirmBtn", "LoadResourceLayout_greenBtn22.png",
             {.at = {0.522f, 0.105f}, .height = 0.091f, .z = 2, .zoom = true, .sound = Sounds::HideWindow},
             [this, onConfirm] {
                 removeChild("needUpdateWindow");
                 // May be empty, as it is from `refreshLoadingBar`. It runs before the download
                 // starts, so a caller can still prepare something.
                 if (onConfirm) onConfirm();
                 startDownloadResources();
             });
    c.text("confirmLabel", getLanTextByCodeBeforeLogin("gui_Downloading_Btn_Ok"),
           {.at = {0.522f, 0.11f}, .height = 0.05f, .z = 2, .outline = {1, {143, 43, 0}}});
}

void SingleLoadingBarLayout_UI::clientExpiredWindow(bool show) {
    if (!show) return;
    tell(canvas(), *this,
         {.name = "clientExpiredWindow",
          .title = getLanTextByCodeBeforeLogin("gui_Downloading_Title_Client_Out_Of_Date"),
          .text = getLanTextByCodeBeforeLogin("gui_Downloading_Label_Client_Out_Of_Date"),
          .blue = {3, 11},
          .hasCancel = true});
}

void SingleLoadingBarLayout_UI::maintainWindow(bool show, const std::string& timeText) {
    if (!show) return;
    tell(canvas(), *this,
         {.name = "maintainWindow",
          .title = getLanTextByCodeBeforeLogin("gui_Downloading_Title_Maintenance"),
          .text = getLanTextByCodeBeforeLogin("gui_Downloading_Label_Maintenance") + timeText,
          .blue = {18, std::numeric_limits<int>::max()},
          .hasCancel = false});
}
