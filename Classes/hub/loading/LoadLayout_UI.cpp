/*
 * Sends the startup requests one at a time and shows how many are answered. Once the layout has
 * entered, each frame moves the background, sends the awaited request if it is new or overdue, and
 * then looks for its answer in g_severMsgStatus, the list through which replies reach this screen.
 * An answer moves _awaited on and the bar with it. After the last one the screen fades, raises its
 * two flags, sends the event and removes itself.
 */
#include "hub/loading/LoadLayout_UI.h"

#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Language.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Screens.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/shieldLayer.h"
#include "net/ConnectionMgr.h"
#include "net/Dispatcher.h"

namespace {

constexpr float HeartBeatSeconds = 10;
// Counted from the latest sending of the awaited request; it is repeated at this pace until an
// answer comes, with no limit on the tries.
constexpr float ResendSeconds = 10;
constexpr float FadeSeconds = 1;
constexpr float Drift = 0.3f;  // of the background, in units a second
constexpr Size Bar{1.48f, 0.068f};

constexpr const char* Backgrounds[] = {"LoadLayout_greenBack.png", "LoadLayout_pinkBack.png", "LoadLayout_blueBack.png",
                                       "LoadLayout_yellowBack.png"};

// Tiles overlap by a hair, or their seam would show.
float strideOf(const Node& tile) { return tile.boundingBox().width - 1; }

void logoSpineAction(const Canvas& c) {
    AudioMgr::playEffect("se_mainLoadingAnima_Logo_tolvane.mp3");
    const std::string own = inLanguage("LogoLan");
    // The skeleton needs both files, so a language that has just one of them gets LogoLan0 too.
    const bool hasOwn = files::exists(own + ".json") && files::exists(own + ".atlas");
    Skeleton* const logo = c.figure("logo", hasOwn ? own : "LogoLan0", "circulation", {.at = {0.889f, 0.5f}, .z = 6});

    const auto shape = [](Size size) { return size.width / size.height; };
    // Equal shapes of window and visible area give 0.1; a window of shape 2.0 over a visible area
    // of 1.6 gives 0.125.
    if (logo) logo->setScale(0.1f * shape(windowSize()) / shape(visibleSize()));
}

}  // namespace

bool LoadLayout_UI::init(std::vector<serverMsgSentCls> requests) {
    if (!Layout::init()) return false;
    sendHeartBeatMsgToServer();
    schedule("sentHeartBeatMsg", HeartBeatSeconds, [](float) { sendHeartBeatMsgToServer(); });

    // Answers are matched by message id and status alone, so those left from an earlier arrival
    // would pass for answers to the new requests.
    g_severMsgStatus.clear();
    // Both stay false until finish has faded the screen out.
    g_sceneInited = g_loadingTipLayoutExit = false;
    _requests = std::move(requests);

    setAnchor(Center);
    setContentSize(windowSize());
    loadAtlas("LoadLayuot_Sprite");
    loadAtlas("LoadResourceLayout_sprite_new2");
    createMainLayout();
    createLoadingBarLayout();
    return true;
}

void LoadLayout_UI::onEnter() {
    Layout::onEnter();
    // Switched off only while this screen is up, as it shows the waiting itself; onExit must
    // switch it on again.
    ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(false);
}

void LoadLayout_UI::onEntered() {
    // With no requests, update must not start: it would index an empty vector.
    if (_requests.empty()) return finish();
    _sendNext = true;
    scheduleUpdate();
}

void LoadLayout_UI::onExit() {
    ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(true);
    Layout::onExit();
}

// --- What the player sees -------------------------------------------------------------------------------------------

void LoadLayout_UI::createMainLayout() {
    const Canvas screen(*this);
    // Divided by the unit because fill takes units; twice the visible size also covers what lies
    // around the visible area.
    const Size twice = visibleSize() * (2 / screen.unit());
    screen.fill("backdrop", {43, 43, 43},
                {.at = screen.middle(), .height = twice.height, .width = twice.width, .z = -1});
    createShieldLayer(this, 0, "harvestShieldLayer", visibleSize().center());

    const Canvas c = screen.in(screen.box("SceneLayout", {}));
    const char* const picture = Backgrounds[randomInt(0, int(std::size(Backgrounds)) - 1)];
    for (int i = 0; i < 3; ++i) {
        Sprite& tile = c.picture("bg" + std::to_string(i), picture, {.at = c.middle(), .height = 1, .z = 1});
        // The three tiles start one stride to the left, in the middle and one stride to the right.
        tile.setX(tile.position().x + float(i - 1) * strideOf(tile));
        _background.push_back(&tile);
    }
    logoSpineAction(c);
}

void LoadLayout_UI::createLoadingBarLayout() {
    const Canvas screen(*this);
    const Canvas c = screen.in(screen.box("LoadingBarLayout", {.z = 2}));
    constexpr Vec2 left{0.212f, 0.0762f}, middle = left + Vec2{Bar.width / 2, 0};
    c.picture("baseSpr", "LoadResourceLayout_loadingBase22.png",
              {.at = middle, .height = 0.078f, .width = 1.5f, .z = 1});
    c.picture("boxSpr", "LoadResourceLayout_loadingBox22.png", {.at = middle, .height = 0.09f, .width = 1.51f, .z = 5});
    c.picture("lemonSpr", "LoadLayout_lemon.png", {.height = 0.077f, .z = 6});
    c.picture("juiceSpr", "LoadLayout_juice.png", {.at = {0.16f, 0.115f}, .height = 0.19f, .z = 9});

    ScrollView& strip =
        c.scroll("loadSv", {.at = left, .height = Bar.height, .width = Bar.width, .anchor = {0, 0.5f}, .z = 3},
                 Canvas::Direction::Horizontal);
    strip.setTouchEnabled(false);
    // The inner size stays at full width while showPercent narrows only the view, so the juice is
    // uncovered from the left rather than squeezed.
    strip.setInnerSize(c.size(Bar.width, Bar.height));
    c.in(strip).figure("rodAnimation", "LoginLayout_progress", "normal",
                       {.at = Bar.center(), .height = 0.1429f, .z = 2});

    screen.text(
        "loadLabel", "0%",
        {.at = {0.2855f, 0.077f}, .height = 0.0385f, .z = 4, .font = {Fonts::Title, 16}, .outline = {1, {78, 27, 11}}});
    // Looks up the strip, the lemon and the label by name, so all three must exist by now.
    showPercent(0);
}

void LoadLayout_UI::showPercent(int percent) {
    const Canvas c(*this);
    find("LoadingBarLayout/loadSv")->setContentSize(c.size(Bar.width * float(percent) / 100, Bar.height));
    // The lemon rides on the end of the juice: at 0 it stands at 0.215, at 50 near 0.949, at 100
    // near 1.683.
    find("LoadingBarLayout/lemonSpr")->setPosition(c.point({0.014675f * float(percent) + 0.215f, 0.077f}));
    child<Label>("loadLabel")->setText(std::to_string(percent) + "%");
}

void LoadLayout_UI::moveBackground(float seconds) {
    for (Node* const tile : _background) {
        const float wide = strideOf(*tile), x = tile->position().x + Drift * unitHeight() * seconds;
        tile->setX(x > wide + width() / 2 ? x - 2 * wide : x);
    }
}

// --- The requests ---------------------------------------------------------------------------------------------------

void LoadLayout_UI::update(float seconds) {
    moveBackground(seconds);

    _sinceSent += seconds;
    // Takes the flag and clears it in one step, so a request goes out once as new and after that
    // only when the time is up.
    const bool isNew = std::exchange(_sendNext, false);
    if (isNew || _sinceSent >= ResendSeconds) {
        if (!isNew) log::debug("消息重发");
        _requests[_awaited].send();
        _sinceSent = 0;
    }
    passAnswered();
}

// A reply that came early counts as well: its request may never be sent.
void LoadLayout_UI::passAnswered() {
    for (const auto& answered : g_severMsgStatus) {
        // Tested on each round, because one pass can answer several requests and reach the end,
        // where _requests[_awaited] would be out of range.
        if (_awaited == _requests.size()) return;
        // The list is gone through once, in its own order. While 520 and then 306 are awaited, a
        // list with 520 before 306 passes both at once; the other way round, 306 has to wait for
        // the next frame.
        if (answered->msgId == _requests[_awaited].messageId && answered->status == 1) sequencePointerAdd();
    }
}

void LoadLayout_UI::sequencePointerAdd() {
    // Multiplied before the whole-number division: with three requests the steps are 33, 66 and
    // 100.
    const int percent = int((_awaited + 1) * 100 / _requests.size());
    showPercent(percent);
    log::debug("221112 %d %d", _awaited, percent);
    _sendNext = true;
    if (++_awaited == _requests.size()) finish();
}

void LoadLayout_UI::finish() {
    // Stops update before it can use _awaited, which now equals the number of requests; the
    // background stands still during the fade.
    unscheduleUpdate();
    runAction(sequence(fadeOut(FadeSeconds), call([] {
                           // Raised before the event, so that its listeners already find both
                           // flags true.
                           g_loadingTipLayoutExit = g_sceneInited = true;
                           dispatchEvent(Events::LoadingFinish);
                       }),
                       removeSelf()));
}
