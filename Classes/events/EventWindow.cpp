#include "events/EventWindow.h"

#include "engine/base/Log.h"
#include "frame/basics/Language.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/player/Activities.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/TaskQueue.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/Popups.h"
#include "frame/windows/shieldLayer.h"
#include "net/OpenRequests.h"

namespace {

constexpr float FadeSeconds = 1 / 6.f;
constexpr float RulingPitch = 0.061f;

std::string explanation(const EventRules& rules) {
    std::string text;
    for (const auto& keys : rules.paragraphs) {
        if (!text.empty()) text += '\n';
        for (const char* key : keys) text += getLanTextByCode(key);
    }
    return text;
}

void writeOnRuling(const Canvas& page, const std::string& text, const std::string& dashes) {
    ScrollView& view =
        page.scroll("sv", {.at = page.middle() + Vec2{-0.002f, -0.066f}, .height = 0.35f, .width = 0.783f, .z = 1});
    const Canvas c = page.in(view);
    Label& label = c.text("content", "文本文本文本文本文本文本文本文本文本文",
                          {.height = 0.042f, .anchor = {0.5f, 1}, .z = 1, .color = {41, 62, 84}});
    // The lines must keep to the ruling, whichever font the device has.
    label.setLineSpacing(c.unit() * RulingPitch / label.scale() - label.lineHeight());
    label.setDimensions(std::min(label.width(), view.width() / label.scale()), 0);
    label.setText(text);

    const int lines = label.lineCount();
    view.setInnerSize({view.width(), c.unit() * (RulingPitch * lines + 0.03f)});
    const Vec2 top{c.room().width / 2, c.room().height};
    label.setPosition(c.point(top - Vec2{0, 0.021f}));
    for (int k = 0; k <= lines; ++k)
        c.picture(numbered("line", k), dashes,
                  {.at = top - Vec2{0, 0.014f + RulingPitch * k}, .height = 0.0155f, .z = 2});
}

}  // namespace

std::string numbered(std::string_view stem, int number) { return std::string(stem) + std::to_string(number); }
std::string numberedPicture(std::string_view stem, int number) { return numbered(stem, number) + ".png"; }

std::string periodText(int activity) {
    return getLanTextByCode("gui_Activtiy_2_Subtitle") + ":" + getActivityStartDate(activity, false) + "~" +
           getActivityEndDate(activity, false);
}

bool EventWindow::init() {
    if (!BaseLayout::init()) return false;
    _atlasGroup = _frame.atlasGroup;
    _extraAtlases.push_back(inLanguage(_frame.languageAtlas));
    loadAssets();
    if (_frame.pops) appear();
    return true;
}

void EventWindow::onEnter() {
    BaseLayout::onEnter();
    shieldLayer* const shield = shieldLayer::frontOneIn(parent());
    if (!shield || _frame.shieldOpacity == 255) return;
    shield->stopAllActions();
    shield->runAction(fadeTo(FadeSeconds, _frame.shieldOpacity));
}

void EventWindow::closeLayout(std::function<void()> onClosed) {
    if (std::exchange(_closing, true)) return;
    utils::blockTouch(this, -1);
    if (shieldLayer* const shield = shieldLayer::frontOneIn(parent())) {
        shield->stopAllActions();
        if (!_frame.shieldFades) shield->setOpacity(0);
        shield->leaveOver(_frame.shieldSeconds);
    }
    const auto finish = [this, onClosed = std::move(onClosed)] {
        closed();
        TaskQueue::getInstance()->finishTask(_frame.task);
        showHubInterface();
        if (onClosed) onClosed();
    };
    runAction(
        sequence(_frame.pops ? sequence(swell(0.3f, 1.2f), spawn(swell(0.2f, 0), fadeOut(0.2f))) : fadeOut(FadeSeconds),
                 call(finish), removeSelf()));
}

Canvas EventWindow::newContent() {
    detectAndRemoveChild(this, "content");
    return Canvas(Canvas(*this).box("content", {.z = 1}));
}

Vec2 EventWindow::placeOf(const Node& node) const {
    return toLocal(node.parent()->toWorld(node.position())) * (1 / unitHeight());
}

void EventWindow::dropStrayLevelStart() {
    if (!isAnswerOwed(nullptr, 301)) takeReplies({{3011, [](const Reply&) { log::debug("bug localRemove"); }}});
}

void EventWindow::popupDescWindow() {
    constexpr Color Pale{157, 164, 170};
    if (child("popupDescWindow")) return;
    const EventRules& rules = _frame.rules;
    if (rules.openSound) AudioMgr::playEffect(rules.openSound);
    const std::string stem = rules.pictures;
    const bool parted = stem.ends_with('_');

    Layout& window = Canvas(*this).box("popupDescWindow", {.z = 99});
    const Canvas root(window);
    root.shade(178).setName("mask");
    const Canvas c(
        root.box("layout", {.at = root.middle() - Vec2{0.002f, 0.002f}, .height = 0.5985f, .width = 0.956f, .z = 1}));
    const Vec2 middle = c.middle();
    c.picture("bg", stem + (parted ? "bg.png" : "Bg.png"), {.at = middle + Vec2{0.002f, -0.007f}, .height = 0.5825f});
    c.text("tip", getLanTextByCode(rules.titleKey),
           {.at = middle + Vec2{-0.243f, 0.172f},
            .height = 0.06667f,
            .z = 1,
            .font = {rules.titleFont, 30},
            .color = {254, 254, 254},
            .outline = {1, Pale},
            .shadow = {Pale, 1 / c.unit()}});
    writeOnRuling(c, explanation(rules), stem + (parted ? "dashLine.png" : "DashLine.png"));
    c.button("closeBtn", rules.closeBtn,
             {.at = middle + Vec2{0.359f, 0.176f}, .height = 0.067f, .z = 3, .sound = rules.closeSound},
             [&window] { window.removeFromParent(); });
}
