// The hub's life: how it comes, what it does each frame and each second, and how it goes.
#include "hub/MainScene.h"

#include "account/AntiAddictionLayout_UI.h"
#include "data/AtlasDepDataMgr.h"
#include "data/StoryTasks.h"
#include "data/level/LevelRules.h"
#include "data/town/TownTables.h"
#include "engine/base/Log.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
#include "frame/services/AssetsMgr.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/services/TaskQueue.h"
#include "frame/windows/TipsLayout.h"
#include "frame/windows/shieldLayer.h"
#include "hub/HubCodes.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "hub/loading/FixedData.h"
#include "hub/loading/LoadLayout_UI.h"
#include "levelselect/LevelStartLayout.h"
#include "login/changeLanguageScene.h"
#include "map/rules/TownOnServer.h"
#include "net/ConnectionMgr.h"
#include "net/Message.h"
#include "shop/GoodsFiles.h"
#include "story/StoryTaskMgr.h"

namespace {

constexpr double SecondsBetweenHubs = 3;
constexpr int HeartBeatPeriod = 15, FirstHeartBeat = 3;
constexpr float AskAgainSeconds = 10;
constexpr int EditByGuide = 3;  // of `g_layout_specialCode`

// Loading and onExit both take their list from here, so that what is released matches what was
// loaded.
std::vector<std::string> hubAtlases() { return AtlasDepDataMgr::getInstance()->getAtlasByLayoutName("MainScene"); }

void onLanguageChange() {
    for (const auto& task : g_allStoryTaskInfos) task->steps.clear();
    readTaskDetailFromServer(g_storyTaskList);
}

void changeLanguage() {
    // Both flags go down before the scene is replaced; followRequests looks at the first one each
    // frame and would otherwise start the change again.
    g_refreshLanguage = g_refreshLanguage_isSetting = false;
    if (const auto transit = changeLanguageScene::create()) director::replaceScene(transit);
}

}  // namespace

// Starts a full gap before zero, so that the first hub passes the check in init even when the
// clock still stands at 0.
double MainScene::lastTimeCreate = -SecondsBetweenHubs;

bool MainScene::init() {
    // A refused try returns before the time is noted, so it doesn't lengthen the wait: after a hub
    // at second 10, a try at 12 fails and one at 13 succeeds. A negative gap doesn't count as too
    // soon.
    const double since = director::time() - lastTimeCreate;
    if (since >= 0 && since < SecondsBetweenHubs) return false;
    lastTimeCreate = director::time();
    if (!Scene::init()) return false;

    setName("MainScene");
    if (Scene* const leaving = runningScene()) leaving->unscheduleAll();
    log::debug("账号ID %s", g_userID);
    g_labelChangeScale = director::contentScale();
    // These flags and the queue outlive a hub, so whatever the former one left in them is cleared
    // before this one starts.
    g_main_choosePartShield = g_isVisitOtherTown = g_map_mapEditVisible = false;
    TaskQueue::getInstance()->clear();
    loadFixedResources();

    schedule("serverHeartBeat", 1, [this](float) { serverHeartBeat(); });
    schedule("oneSecTimeOut", 1, [this](float) { oneSecTimeOut(); });
    listen(Events::LoadingFinish, [this](const EventData&) { onLoadingFinish(); });
    listen(Events::LanguageChange, [](const EventData&) { onLanguageChange(); });
    listen(Events::StatesRenewed, [this](const EventData&) {
        if (isFree() && !_inEditMode) showDrinkShopTipLayout();
    });
    AudioMgr::stopBgm(false);
    return true;
}

void MainScene::loadFixedResources() {
    // One figure a frame, once the hub stands: the first level then has them at hand.
    float wait = 1;
    for (const auto& customer : CustomerDataMgr::getInstance()->getAllCustomerInfoByLockType(0)) {
        // The id is copied into the closure, which runs long after this loop has ended.
        const auto warmUp = [id = customer->ID] {
            utils::preLoadSpine("customer_" + std::to_string(id));
            log::debug("customer%d 预加载成功", id);
        };
        // The exchange hands out the present wait and then moves it on, so the figures load after
        // 1, 1.017, 1.034 seconds and so on instead of all in one frame.
        utils::runInDelay(warmUp, std::exchange(wait, wait + 0.017f), this);
    }

    AssetsMgr::getInstance()->loadAtlas(hubAtlases());
    if (!frames::isLoaded("checkItem.plist")) loadAtlas("checkItem");
    loadFixedTables();
    _tileStageRelations = loadTileIDStageIDRelationship("tileStageID.json");
    _diamondShopInfos = readDiamondShopJsonFile("diamondNumShopInfo.json");
}

void MainScene::onEntered() {
    scheduleUpdate();
    if (!g_mapInfo.empty()) settleOn(townOnServer.map);  // a journey may have ended after the last hub
    createLoadingLayout();
    listenToGuides();
    // With map data already at hand the map is shown at once; otherwise it has to wait for the
    // server.
    if (!g_mapInfo.empty() && !mapLayer()) showMapLayout();
}

void MainScene::onExit() {
    log::debug("清除MainScene引导监听");
    removeEventListeners(this);
    AssetsMgr::getInstance()->releaseAtlas(hubAtlases());
}

void MainScene::createLoadingLayout() {
    // A loading screen that still stands goes first, so that only one bears this name.
    detectAndRemoveChild(this, "loadingLayout");
    addCentred(LoadLayout_UI::create(startupRequests()), HubZ::Loading, "loadingLayout");
    for (const serverMsgSentCls& asked : unawaitedStartupRequests()) asked.send();
    schedule("askForWhatIsMissing", AskAgainSeconds, [this](float) { askForWhatIsMissing(); });
}

// The loading screen takes a refusal for an answer, but without these there is nothing to play.
void MainScene::askForWhatIsMissing() {
    if (!g_loadingTipLayoutExit) return;
    const std::pair<bool, serverMsgSentCls> needs[] = {
        {!mainInterface(), {200}},
        {!mapLayer(), {108, ":" + std::to_string(g_map_currentID)}},
        {g_allStageLvlInfos.empty(), {302}},
        {g_playerStageLvlInfos.empty(), {306}},
    };
    // Only what is still missing is asked for again: with the map and the interface up and the
    // table read, but the player's levels empty, 306 alone goes out. Once nothing is missing the
    // timer removes itself.
    for (const auto& [missing, asked] : needs) {
        if (missing) asked.send();
    }
    if (std::ranges::none_of(needs, [](const auto& need) { return need.first; })) unschedule("askForWhatIsMissing");
}

// --- Each second ----------------------------------------------------------------------------------------------------

void MainScene::serverHeartBeat() {
    // The beat goes out when the counter reaches 3, 18, 33 and so on, so the first one needn't
    // wait for a full period.
    if (++g_heartBeat_gapSec % HeartBeatPeriod == FirstHeartBeat) sendHeartBeatMsgToServer();

    if (g_connection_failure) {
        ++g_heartBeat_receive_gapSec;
        if (g_DEBUG_SHOW) {
            log::debug("g_heartBeat_receive_gapSec %d", g_heartBeat_receive_gapSec);
            TipsLayer("断线重连倒计时 第" + std::to_string(g_connection_failTimes) + "次" +
                      std::to_string(g_heartBeat_receive_gapSec));
        }
    }
    // Comes after the counting above, so the count stands at 0 for this second and reaches 1 in
    // the next. Taking the flag down at once makes each raised flag restart the count a single
    // time.
    if (std::exchange(g_reconnectShow, false)) {
        g_heartBeat_receive_gapSec = 0;
        g_connection_failure = true;
    }
}

void MainScene::oneSecTimeOut() {
    // Stops at 0: 5 becomes 4, while 1 and anything below become 0.
    g_ads_staminaRemainTime = std::max(g_ads_staminaRemainTime, 1) - 1;

    if (!g_storyTask_RenewPause) return;
    ++g_storyTask_pauseScreenCount;
    log::debug("20230425 %d", g_storyTask_pauseScreenCount);
    // The pause ends in the second that brings the count to exactly 1: from 0 that is the next
    // one, from -2 the third. The count must therefore be below 1 when a pause begins.
    if (g_storyTask_pauseScreenCount != 1) return;
    g_storyTask_RenewPause = false;
    g_storytaskLayout_touchRemove = true;
    // The pointer is weak, so this forgets the layout without closing it.
    _storyTaskLayout.reset();
}

// --- Each frame -----------------------------------------------------------------------------------------------------

void MainScene::update(float) {
    // Kick-outs and replies are handled during loading too, since the hub is built from those
    // replies. What the windows ask for waits until the loading screen has gone.
    showKickOuts();
    consumeServerMsg();
    if (g_loadingTipLayoutExit) {
        openCertainLayout();
        // While a queued task is unfinished, followRequests isn't called and the requests stay in
        // their globals for a later frame. Either way out also skips the two steps at the end.
        if (!TaskQueue::getInstance()->isAllTaskFinished() || !followRequests()) return;
    }
    noteActivitiesShown();
    if (std::exchange(g_choosePart_isFinishEnter, false)) dispatchEvent("GuideNext", "103");
}

void MainScene::showKickOuts() {
    const auto kickOut = [this](void (AntiAddictionLayout_UI::*tell)(), const char* name) {
        // The shield lies at Loading height, above the interface and the ordinary windows but
        // below the notice at Warning, so the hub can be seen but no longer used.
        createShieldLayer(this, HubZ::Loading, "shieldLayer", contentSize().center());
        const auto notice = AntiAddictionLayout_UI::create();
        (*notice.*tell)();
        addCentred(notice, HubZ::Warning, name);
        if (_gwsClient) _gwsClient->close();
    };
    if (std::exchange(g_repeatLogining, false))
        kickOut(&AntiAddictionLayout_UI::createRepeatLoginLayout, "repeatLogin");
    if (std::exchange(g_deleteAccountCB, false))
        kickOut(&AntiAddictionLayout_UI::deleteAccountSuccessCB, "deleteAccountSuccessCB");
}

// What the map and the windows have left in the globals. False when the frame ends here.
bool MainScene::followRequests() {
    if (g_gameShopStageChoosenOpen != 0) flyToChosenShop();
    if (g_mapLayout_autoMove_tileID != 0) mapAutoMove();
    if (std::exchange(g_exitOtherPlayerMap, false)) leaveVisitedTown();
    if (std::exchange(g_mainScene_LayoutShow, false)) slideInterface(false);
    if (_inEditMode && !g_mainScene_UI) leaveEditLayout();
    if (g_layout_specialCode == EditByGuide) {
        // Taken down before editing starts, or the same request would be followed again in the
        // next frame.
        g_layout_specialCode = 0;
        enterEditLayout();
    }

    // The order of these tests matters: showTaskLayout may start a task, so it comes after the
    // conditions that forbid one, and followStoryTask is asked only when it has returned true.
    if (isFree() && !_inEditMode && !StoryTaskMgr::getInstance()->isGuideRuning() && g_storyTaskList != "0" &&
        !isLevelStarting() && showTaskLayout() && !followStoryTask())
        return false;

    // The flag is taken down only once the arrival is over; raised earlier, it waits. Until then
    // isFree stays false, which also holds back the story above for one more frame.
    if (_arrival == Arrival::Over && std::exchange(g_sceneInited, false)) {
        g_currentLayout = "mainScene";
        showDrinkShopTipLayout();
    }
    if (g_currentLayout == "mainScene") checkWhetherOpenChooseStageLayout();
    // Stands last because it may replace this scene.
    if (g_refreshLanguage) changeLanguage();
    return true;
}

// The story would close the window that has paid for it.
bool MainScene::isLevelStarting() const {
    // Both names belong to a LevelStartLayout. A window that isn't open gives null and counts as
    // not waiting.
    return std::ranges::any_of(std::array{"ChoosePartLayout_UI", "RandomChallengeLayout"}, [this](const char* name) {
        const auto* const window = child<LevelStartLayout>(name);
        return window && window->isWaiting();
    });
}

// --- The interface --------------------------------------------------------------------------------------------------

MainInterfaceLayout_UI* MainScene::mainInterface() const {
    return child<MainInterfaceLayout_UI>(MainInterfaceLayout_UI::Name);
}

void MainScene::showMainInterfaceLayout() {
    // An interface that already stands is kept and only brought up to date, so that calling this
    // again doesn't add a second one.
    if (mainInterface()) {
        mainInterface()->additionRes();
    } else {
        addCentred(MainInterfaceLayout_UI::create(), HubZ::Interface, MainInterfaceLayout_UI::Name);
    }
    // An open bank keeps the interface hidden, even one that has just been made.
    if (child("BankLayout_UI")) mainInterface()->setUIShown(false);
}

void MainScene::showMainInterFace(bool visible) {
    if (Node* const interface = mainInterface()) interface->setVisible(visible);
}

void MainScene::slideInterface(bool in) {
    if (MainInterfaceLayout_UI* const interface = mainInterface())
        in ? interface->UIActionIn() : interface->UIActionOut();
}

void MainScene::setMainInterfaceChange() {
    slideInterface(false);
    log::debug("112605 setMainInterfaceChange %d %d", mainInterface() && mainInterface()->isUIShown(),
               mainInterface() && mainInterface()->isVisible());
}

void MainScene::TipsLayer(const std::string& text) {
    addCentred(TipsLayout::create(text, 0.1f), HubZ::Warning, "mainUILayout");
}

Node* MainScene::addCentred(std::shared_ptr<Node> window, int z, std::string name) {
    // A null window is passed over and gives null, so callers can hand in the result of a create
    // without checking it. Otherwise the window's middle is laid on the scene's.
    if (!window) return nullptr;
    window->setAnchor(Center);
    window->setPosition(contentSize().center());
    return addChild(std::move(window), z, std::move(name));
}
