/*
 * Runs the life of an event window over the hub as its EventFrame says, and gives derived windows
 * helpers for layout and text. init() loads the atlases and listens for renewed state, onEnter()
 * sets the shade, and closeLayout() plays the way out and ends the window's task in the popup
 * queue. Once set, _closing stays set, so a window closes only once.
 */
#include "events/EventWindow.h"

#include <numbers>

#include "frame/basics/Language.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/player/Activities.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/TaskQueue.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/Popups.h"
#include "frame/windows/RulesPage.h"
#include "frame/windows/shieldLayer.h"

namespace {

constexpr float FadeSeconds = 1 / 6.f;

// The keys of a paragraph are joined without a gap, so a space between them has to be in the
// texts; only paragraphs get a line break.
std::string explanation(const EventRules& rules) {
    std::string text;
    for (const auto& keys : rules.paragraphs) {
        if (!text.empty()) text += '\n';
        for (const char* key : keys) text += getLanTextByCode(key);
    }
    return text;
}

}  // namespace

// Each letter's own y is overwritten: ByLength ignores it, ByDirection lets it count for the angle
// only. With radius 100, a letter at (100, 0) turns by 90 degrees and lands at (100, -100) by
// length, or by 45 degrees at about (71, -29) by direction.
void bowAString(const Node& row, float radius, Bow bow) {
    constexpr float Pi = std::numbers::pi_v<float>;
    for (const auto& letter : row.children()) {
        const Vec2 at = letter->position();
        const float angle = bow == Bow::ByLength ? at.x / radius * Pi / 2 : std::atan2(at.x, at.y + radius);
        letter->setRotation(angle * 180 / Pi);
        letter->setPosition(radius * std::sin(angle), radius * (std::cos(angle) - 1));
    }
}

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
    listen(Events::StatesRenewed, [this](const EventData&) {
        if (!_closing) stateRenewed();
    });
    return true;
}

void EventWindow::onEnter() {
    BaseLayout::onEnter();
    // The shield is looked up beside the window, so this has to wait until the window has a
    // parent.
    shieldLayer* const shield = shieldLayer::frontOneIn(parent());
    if (!shield || _frame.shieldOpacity == 255) return;
    shield->stopAllActions();
    shield->runAction(fadeTo(FadeSeconds, _frame.shieldOpacity));
}

void EventWindow::closeLayout(std::function<void()> onClosed) {
    // A second call returns here, and its onClosed is dropped.
    if (std::exchange(_closing, true)) return;
    utils::blockTouch(this, -1);
    if (shieldLayer* const shield = shieldLayer::frontOneIn(parent())) {
        shield->stopAllActions();
        if (!_frame.shieldFades) shield->setOpacity(0);
        shield->leaveOver(_frame.shieldSeconds);
    }
    // Runs after the animation but before removeSelf(), so closed() and onClosed still find the
    // window in place.
    const auto finish = [this, onClosed = std::move(onClosed)] {
        closed();
        autoEvent();
        showHubInterface();
        if (onClosed) onClosed();
    };
    runAction(
        sequence(_frame.pops ? sequence(swell(0.3f, 1.2f), spawn(swell(0.2f, 0), fadeOut(0.2f))) : fadeOut(FadeSeconds),
                 call(finish), removeSelf()));
}

void EventWindow::autoEvent() { TaskQueue::getInstance()->finishTask(_frame.task); }

// The old content goes first, so a derived window must set anew the pointers that it keeps into
// it.
Canvas EventWindow::newContent() {
    detectAndRemoveChild(this, "content");
    return Canvas(Canvas(*this).box("content", {.z = 1}));
}

// A node's position is in its parent's space, hence the way through the parent.
Vec2 EventWindow::placeOf(const Node& node) const {
    return toLocal(node.parent()->toWorld(node.position())) * (1 / unitHeight());
}

void EventWindow::popupDescWindow() {
    if (child("popupDescWindow")) return;
    const EventRules& rules = _frame.rules;
    if (rules.openSound) AudioMgr::playEffect(rules.openSound);
    popupRulesPage(*this, {.title = getLanTextByCode(rules.titleKey),
                           .text = explanation(rules),
                           .board = rules.board,
                           .closeButton = rules.closeBtn,
                           .line = rules.line,
                           .titleFont = rules.titleFont,
                           .closeSound = rules.closeSound,
                           .keepsToRuling = true});
}
