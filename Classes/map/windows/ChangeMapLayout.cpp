/*
 * Lays out a window over a dark mask, in one of two forms. If mayTravel() says no, it shows a
 * warning whose button just closes it; otherwise it names the other map and offers to cancel or
 * go. Going sends a request and leaves the window open, and the MapChange event removes it.
 */
#include "map/windows/ChangeMapLayout.h"

#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Ownership.h"
#include "frame/windows/Canvas.h"
#include "net/Message.h"
#include "story/StoryTaskMgr.h"

namespace {

constexpr int OwnMap = 108;
constexpr int TravelLesson = 1035;
constexpr Color Ink{118, 78, 51}, ConfirmOutline{143, 43, 0};

// The task counts once it is finished, and also while it is the current one, so travelling is
// possible during the task itself.
bool mayTravel() {
    return taskFinish(std::to_string(TravelLesson)) || StoryTaskMgr::getInstance()->currentTaskId == TravelLesson;
}

}  // namespace

bool ChangeMapLayout::init() {
    if (!BaseLayout::init()) return false;
    _atlasGroup = "ChangeMapLayout";
    loadAssets();

    const Canvas content = Canvas(Canvas(*this).box("content", {.z = 1})).with(Fonts::Round);
    content.panel("mask", {.at = content.middle(), .height = 2, .width = 2 * 1.778f}).setBackground(Black, 178);
    createConfirmWindowLayout(content);
    // Any change of the map closes the window, whether or not it was asked for here.
    listen(Events::MapChange, [this](const EventData&) { removeFromParent(); });
    return true;
}

void ChangeMapLayout::createConfirmWindowLayout(const Canvas& content) {
    const Canvas c = content.in(content.panel("confirmWindowLayout", {}));
    const auto close = [this] { removeFromParent(); };
    // It holds the canvas by reference, so it may be used while this method runs but not be kept
    // for a click.
    const auto caption = [&c](const char* name, const char* key, float x, Color outline) {
        c.text(name, getLanTextByCode(key),
               {.at = {x, 0.346f}, .height = 0.061f, .outline = {2, outline}, .shrink = 0.2f});
    };
    c.picture("bg", "ChangeMapLayout_bg.png", {.at = {0.889f, 0.478f}, .height = 0.486f});
    c.button("closeBtn", "ChangeMapLayout_closeBtn.png", {.at = {1.218f, 0.678f}, .height = 0.089f}, close);
    c.text("title", getLanTextByCode("gui_Network_Loading_Title_Warning"),
           {.at = {0.617f, 0.664f}, .height = 0.071f, .anchor = {0, 0.5f}, .outline = {2, {164, 80, 25}}});

    if (!mayTravel()) {
        // The fourteen characters are there to be measured: their width becomes the line width of
        // the warning.
        Label& warning = c.text("txt", "一二三四五六七八九十一二三四",
                                {.at = {0.889f, 0.541f}, .height = 0.052f, .color = Ink, .align = Align::Center});
        // The width must be fixed before the real text is set, which then wraps within it; height
        // 0 leaves the number of lines open.
        warning.setDimensions(warning.width(), 0);
        warning.setText(getLanTextByCode("gui_changeMapNotReadyWarning"));
        c.button("confirmBtn", "ChangeMapLayout_confirmBtn.png", {.at = {0.889f, 0.343f}, .height = 0.091f}, close);
        return caption("confirmTxt", "gui_Network_Loading_Btn_Retry", 0.889f, ConfirmOutline);
    }
    // Reads the current map at each call, so a click asks for the map that is the other one at
    // that moment. Map 0 leads to 1, any other to 0.
    const auto otherMap = [] { return g_map_currentID == 0 ? 1 : 0; };
    c.text("txt", getLanTextByCode("gui_comfimAhead"), {.at = {0.889f, 0.541f}, .height = 0.052f, .color = Ink});
    c.text("mapName", getLanTextByCode(otherMap() ? "gui_mapName1" : "gui_mapName0"),
           {.at = {0.889f, 0.475f}, .height = 0.065f, .color = {229, 112, 96}});
    c.button("cancelBtn", "ChangeMapLayout_cancelBtn.png", {.at = {0.743f, 0.343f}, .height = 0.091f}, close);
    caption("cancelTxt", "gui_Network_Loading_Btn_Cancel", 0.748f, {172, 114, 0});
    c.button("confirmBtn", "ChangeMapLayout_confirmBtn.png", {.at = {1.027f, 0.343f}, .height = 0.091f, .rest = 2},
             [otherMap] { request(OwnMap, otherMap()); });
    caption("confirmTxt", "gui_Diamond_Insufficient_Btn_Go", 1.029f, ConfirmOutline);
}
