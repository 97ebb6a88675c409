/*
 * Drives the task window from opening to removal. `init` asks the server how the tasks stand and
 * `update` polls for answers; the first good one builds the frame, draws the main tab and starts
 * the entrance. From then on a tab tap replaces the page under `content/contentLayout`, while
 * later replies change `_unclaimed` or `dailyTaskList` and redraw from them. `_tab` tells a reply
 * about the daily tasks whether their page is in view. `_closing` keeps a late first reply from
 * building the frame, and any reply from giving touches back, once the window is on its way out.
 */
#include "tasks/TaskLayout.h"

#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/player/Ownership.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/windows/Popups.h"
#include "net/OpenRequests.h"

namespace {

// A reply bears its request's number with a 1 behind it: 661 is answered by 6611 and 1004 by
// 10041, as listed in `consumeServerMsg`.
constexpr int AskTasks = 661, AskDailyTasks = 1004;
constexpr float FirstReplySeconds = 3, ReplySeconds = 10;
constexpr const char* TabTitles[] = {"gui_Task_Btn_Main_Task", "gui_Task_Btn_Daily_Task", "gui_Task_Btn_Others_Shop"};
constexpr float TabX = 0.3f, SelectedTabX = 0.273f;
constexpr const char* SecondMapTask = "1035";

std::string tabName(int tab) { return "tabbarLayout" + std::to_string(tab); }

// Unseen and that far to the right, for a start.
void setAside(Node& node, float way) {
    node.setOpacity(0);
    node.setX(node.position().x + way * unitHeight());
}

// A negative `way` moves to the right, which the bear's rebound makes use of.
ActionPtr toTheLeft(float seconds, float way) { return easeSineOut(moveBy(seconds, {-way * unitHeight(), 0})); }

// The node is set aside at once, not after the delay, so it stays unseen while it waits. The move
// undoes exactly the shift of `setAside`, so the node must already stand at its final place when
// this is called.
void slideIn(Node& node, float way, float after) {
    setAside(node, way);
    node.runAction(sequence(delay(after), spawn(toTheLeft(1 / 3.f, way), easeSineOut(fadeIn(1 / 3.f)))));
}

}  // namespace

bool TaskLayout::init() {
    if (!BaseLayout::init()) return false;
    loadFixedResources();
    const Canvas c(*this);
    // Starts transparent; `onEnterAction` fades it in when there is something to show.
    Layout& mask = c.panel("mask", {.at = c.middle(), .height = 2, .width = 3.556f, .opacity = 0});
    mask.setBackground(Black, 178);
    utils::blockGestures(mask, false);
    request(AskTasks);
    // An empty list means there is nothing to renew yet: the daily tab asks for itself when it is
    // first opened.
    listen(Events::StatesRenewed, [this](const EventData&) {
        if (!dailyTaskList.empty()) request(AskDailyTasks);
    });
    scheduleUpdate();
    // Runs until `receiveTasks` cancels it. A failed or short first reply leaves it running, so
    // the player isn't kept in front of an empty window.
    autoExitLayout(FirstReplySeconds);
    return true;
}

void TaskLayout::loadFixedResources() {
    _atlasGroup = "TaskLayout";
    _extraAtlases = {"dailyTaskAvatar"};
    loadAssets();
    // The tables must be there before any reply is handled: `receiveDailyTasks` parses against
    // `_dailyTable`, and the main page picks its task from `_mainTasks`.
    _dailyTable = readDailyTaskJsonFile(languageFile("DailyTaskInfo"));
    _mainTasks = readMainTaskJsonFile(languageFile("MainTaskInfo"));
    shopInfoList = readShopInfoClass(languageFile("allShop"));
}

void TaskLayout::createContent() {
    removeChild("content");
    const Canvas c(Canvas(*this).box("content", {.z = 1}));
    c.picture("bg", "TaskLayout_bg.png", {.at = {0.869f, 0.517f}, .height = 0.932f});
    c.text("title", getLanTextByCode("gui_Task_Title_Task"),
           {.at = {0.902f, 0.902f}, .height = 0.117f, .outline = {2, {164, 80, 25}}});
    for (int tab = 0; tab < TabCount; ++tab) createTabbarLayout(c, tab);
    if (taskFinish(SecondMapTask)) {
        c.button("changeMapBtn", "TaskLayout_changeMapBtn.png", {.at = {0.264f, 0.338f}, .height = 0.189f},
                 [this] { popupChangeMapLayout(); });
        c.text("changeMapTxt", getLanTextByCode("gui_changeMap"),
               {.at = {0.268f, 0.242f}, .height = 0.053f, .outline = {2, {221, 133, 75}}});
    }
    c.picture("bear", "TaskLayout_kuma.png", {.at = {0.334f, 0.155f}, .height = 0.11f});
    // The background belongs to the panel, not to the page, so it outlasts the page changes of
    // `beginPage`.
    c.in(c.panel("contentLayout", {.at = {1.008f, 0.462f}, .height = 0.764f, .width = 1.291f}))
        .picture("bg", "TaskLayout_content_bg.png", {.at = {0.645f, 0.382f}, .height = 0.764f});
    c.button("closeBtn", "TaskLayout_closeBtn.png", {.at = {1.593f, 0.834f}, .height = 0.107f},
             [this] { closeLayout(); });
}

// --- Tabs -----------------------------------------------------------------------------------------------------------

void TaskLayout::createTabbarLayout(const Canvas& content, int tab) {
    // Tabs stand 0.124 apart from the top down: 0.748, 0.624, 0.5.
    const Canvas c(content.panel(tabName(tab),
                                 {.at = {TabX, 0.748f - 0.124f * float(tab)}, .height = 0.109f, .width = 0.273f},
                                 [this, tab] { onClickTabBar(tab); }));
    const std::string title = getLanTextByCode(TabTitles[tab]);
    c.picture("tabbarBg", "TaskLayout_tabbar_normal.png", {.at = {0.136f, 0.054f}, .height = 0.109f});
    c.text("nameOutline", title, {.at = {0.113f, 0.057f}, .height = 0.061f, .hidden = true, .outline = {4, White}});
    c.text("name", title, {.at = {0.113f, 0.057f}, .height = 0.053f, .outline = {2, {233, 150, 95}}});
    c.picture("star", "TaskLayout_tabbar_star.png", {.at = {0.013f, 0.095f}, .height = 0.053f, .hidden = true});
}

void TaskLayout::onClickTabBar(int tab) {
    // Visits the tab being left and then the one entered, and stores the new one on the way: from
    // 0 to 1 the list is {0, 1} and `_tab` is 1. A tap on the open tab gives the same number
    // twice, which just selects it again.
    for (const int changed : {std::exchange(_tab, tab), tab}) {
        Node& panel = *child("content")->child(tabName(changed));
        const bool selected = changed == tab;
        panel.stopAllActions();  // it may still be sliding in
        // A slide cut short leaves the tab half faded and off its place, so opacity and x are set
        // outright rather than adjusted.
        panel.setOpacity(255);
        panel.setX((selected ? SelectedTabX : TabX) * unitHeight());
        panel.child("star")->setVisible(selected);
        panel.child("nameOutline")->setVisible(selected);
        panel.child<Sprite>("tabbarBg")
            ->setPicture(selected ? "TaskLayout_tabbar_selected.png" : "TaskLayout_tabbar_normal.png");
    }
    if (tab == MainTasks) return createMainTaskLayout();
    if (tab == OtherShops) return createOtherShopLayout();
    // Tasks already fetched are drawn without asking again. Otherwise the page stays empty, with
    // touches blocked, until `receiveDailyTasks` fills it or the block runs out.
    if (!dailyTaskList.empty()) return createDailyTaskLayout();
    beginPage();
    request(AskDailyTasks);
    blockUntilReply();
}

// An empty page, in place of the one before.
Canvas TaskLayout::beginPage() {
    Node& area = *find("content/contentLayout");
    detectAndRemoveChild(&area, "content");
    return Canvas(Canvas(area).panel("content", {.at = {0.645f, 0.382f}, .height = 0.764f, .width = 1.291f}));
}

// --- Coming and going -----------------------------------------------------------------------------------------------

void TaskLayout::onEnterAction() {
    child("mask")->runAction(fadeIn(1 / 6.f));

    // The frame grows past its size to 1.1 and settles at 1 after half a second, while its parts
    // slide in with delays of their own.
    Node& content = *child("content");
    content.setScale(0);
    content.setOpacity(0);
    content.runAction(
        spawn(sequence(easeSineOut(scaleTo(0.3f, 1.1f)), easeSineOut(scaleTo(0.2f, 1))), easeSineOut(fadeIn(0.3f))));
    slideIn(*content.child("contentLayout"), 0.1f, 0.4f);
    for (int tab = 0; tab < TabCount; ++tab) slideIn(*content.child(tabName(tab)), 0.2f, float(10 + tab) / 30);

    // Starts 0.085 to the right, goes 0.095 left and comes 0.01 back, so it ends where
    // `createContent` put it. A change to one of these numbers needs a change to the others.
    Node& bear = *content.child("bear");
    setAside(bear, 0.085f);
    bear.runAction(sequence(delay(0.7f), fadeIn(1 / 30.f), toTheLeft(0.2f, 0.095f), toTheLeft(2 / 15.f, -0.01f)));

    // Ends at the first number without a card, so it relies on `createMainTaskShopMapLayout`
    // numbering the cards from 0 without gaps.
    for (int i = 0; Node* const card = tabContent().find("mapLayout/mainTaskShopLayout" + std::to_string(i)); ++i) {
        card->setScale(0);
        card->runAction(
            sequence(delay(float(12 + i) / 30), easeSineOut(scaleTo(0.2f, 1.2f)), easeSineInOut(scaleTo(2 / 15.f, 1))));
    }
}

void TaskLayout::closeLayout(std::function<void()> onClosed) {
    // The first call wins; a later one is dropped together with its `onClosed`.
    if (std::exchange(_closing, true)) return;
    utils::blockTouch(this, -1);
    // There is no content yet if the window closes before the first good reply.
    if (Node* const content = child("content")) {
        content->runAction(
            sequence(easeSineIn(scaleTo(0.3f, 1.2f)), spawn(easeSineIn(scaleTo(0.2f, 0)), easeSineIn(fadeOut(0.2f)))));
    }
    child("mask")->runAction(sequence(delay(0.3f), easeSineIn(fadeOut(0.2f))));
    // Half a second matches the length of both fades above. `onClosed` runs before the window
    // removes itself, so it should capture what it needs by value.
    runAction(sequence(delay(0.5f), onClosed ? call(std::move(onClosed)) : delay(0), removeSelf()));
}

// --- Replies --------------------------------------------------------------------------------------------------------

// Not for ever: a reply may be lost.
void TaskLayout::blockUntilReply() { utils::blockTouch(this, ReplySeconds); }

// While closing, the block set by `closeLayout` must hold, or a late reply would let the player
// tap a vanishing window.
void TaskLayout::unblock() {
    if (!_closing) utils::enableTouch(this);
}

void TaskLayout::consumeServerMsg() {
    takeReplies(this, {
                          {6611, [this](const Reply& r) { receiveTasks(r); }},
                          {10041, [this](const Reply& r) { receiveDailyTasks(r); }},
                          {10011, [this](const Reply& r) { receiveDailyReward(r); }},
                          {10091, [this](const Reply& r) { receiveMainReward(r); }},
                      });
}

void TaskLayout::receiveTasks(const Reply& reply) {
    if (!reply.ok() || reply.size() < 7 || _closing) return;
    _unclaimed = utils::strSplitToInt(reply.text(5), ",");
    // The order counts: `onClickTabBar` needs the tabs of `createContent`, and `onEnterAction`
    // shifts the tabs from their selected or normal places and looks for the cards of the main
    // page.
    createContent();
    onClickTabBar(MainTasks);
    onEnterAction();
    cancelAutoExitLayout();
}

void TaskLayout::receiveDailyTasks(const Reply& reply) {
    // Comes before the checks, so that a failed reply frees the player too.
    unblock();
    if (!reply.ok() || reply.size() < 5) return;
    dailyTaskList = parseDailyTaskMsg(reply.text(4), _dailyTable);
    if (_tab != DailyTasks) return;
    // After trouble they are told anew, and the player reads on at the same place.
    const auto list = [this] { return tabContent().child<ScrollView>("sv"); };
    // Read before the redraw, which destroys the old scroll view. On the first visit there is
    // none, and the list starts at {0, 0}.
    const Vec2 place = list() ? list()->percent() : Vec2{};
    createDailyTaskLayout();
    list()->jumpTo(place.x, place.y);
}

void TaskLayout::receiveDailyReward(const Reply& reply) {
    if (!reply.ok()) return;

    // The task is known by the id sent with the request, not by anything in the answer. Marking it
    // here saves asking for the whole list again.
    for (DailyTask& task : dailyTaskList) task.claimed |= task.info->ID == reply.askedNumber(0);
    sortDailyTask(dailyTaskList);
    if (_tab == DailyTasks) createDailyTaskLayout();
    ActivityGetRewardLayout::popupGetRewardWindow({.diamonds = reply.integer(5),
                                                   .coins = reply.integer(4),
                                                   .stamina = reply.integer(6),
                                                   .staminaMinutes = reply.integer(7),
                                                   .items = reply.text(9),
                                                   .tiles = reply.text(8)});
}

void TaskLayout::receiveMainReward(const Reply& reply) {
    unblock();
    if (!reply.ok()) return GlobalTipsLayer(reply.text(4));
    // Must precede the redraw, or the map would offer the same reward once more. Switching to the
    // main tab also picks the next task to show.
    std::erase(_unclaimed, reply.askedNumber(0));
    onClickTabBar(MainTasks);
    ActivityGetRewardLayout::popupGetRewardWindow({.diamonds = reply.integer(6)});
}
