/*
 * Decides whether the event's window is due, builds it, and reports to the task queue when it
 * closes. canOpen and `init` work together through one stored time: `init` writes it and canOpen
 * compares it with now.
 */
#include "frame/windows/WoxletActivityLayout.h"

#include "data/ActivityButtons.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Time.h"
#include "frame/player/Activities.h"
#include "frame/services/GameHelper.h"
#include "frame/services/TaskQueue.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/Popups.h"
#include "net/Message.h"
#include "net/models/UrlModel.h"

namespace {

constexpr int Event = 14;
constexpr int EventPage = 1;
constexpr std::int64_t TwoDays = 48 * 60 * 60;

// The user's ID is part of the key, so players who share a device have separate waits.
std::string lastShownKey() { return "WoxletActivityLastTimeOpen-" + g_userID; }

}  // namespace

bool WoxletActivityLayout::canOpen() {
    if (!isActivityOpening(Event)) return false;
    const auto record = findBy(readActivityJson("ActivityInfo.json"), &activityClass::ID, Event);
    // Without a record for the event, the channel isn't checked.
    if (record && !isChannelMatch(record->channel)) return false;
    // Shown at 1,000,000, it may open again from 1,172,801 on, as the comparison is strict. A
    // player with no stored time starts from 0 and needn't wait.
    return std::atoll(settings::getText(lastShownKey(), "0").c_str()) + TwoDays < utils::getNow();
}

bool WoxletActivityLayout::init() {
    if (!BaseLayout::init()) return false;
    files::addSearchPath("WoxletActivityLayout");
    _atlasGroup = "WoxletActivityLayout";
    _extraAtlases.push_back("WoxletActivityLayout_Sprite0");
    // Loads what the group and the list above name, so both are filled in first, and the pictures
    // are there before the content is built.
    loadAssets();
    createContent();
    // The wait counts from the opening, however long the window stays open.
    settings::setText(lastShownKey(), std::to_string(utils::getNow()));
    return true;
}

void WoxletActivityLayout::createContent() {
    // Takes an earlier content away, so that a second call replaces it instead of laying another
    // on top.
    detectAndRemoveChild(this, "content");
    const Canvas window(*this);
    Layout& content = window.box("content", {.z = 1});
    utils::addBlockTouchLayer(&content, 178);

    const Canvas c = window.in(content);
    c.picture("bg", "WoxletActivityLayout_bg.png", {.at = {0.889f, 0.5f}, .height = 1});
    c.button("closeBtn", "WoxletActivityLayout_closeBtn.png", {.at = {1.351f, 0.78f}, .height = 0.102f},
             [this] { closeLayout(); });
    c.text("timeLabel", getActivityStartDate(Event, true) + "~" + getActivityEndDate(Event, true),
           {.at = {1.061f, 0.604f}, .height = 0.045f, .font = Fonts::Round});
    c.button("goBtn", "WoxletActivityLayout_goBtn.png", {.at = {1.067f, 0.512f}, .height = 0.071f},
             [] { GameHelper::openWebPage(UrlModel::getInstance()->getUrlById(EventPage)); });
}

// The callback has no name because it is dropped; the queue hears of the end through finishTask
// instead.
void WoxletActivityLayout::closeLayout(std::function<void()>) {
    BaseLayout::closeLayout();
    TaskQueue::getInstance()->finishTask("WoxletActivity");
}
