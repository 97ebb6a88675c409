#include "level/gameScene.h"

#include "account/AntiAddictionLayout_UI.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/services/AdManager.h"
#include "frame/services/AssetsMgr.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/TipsLayout.h"
#include "frame/windows/shieldLayer.h"
#include "kitchen/GameMgr.h"
#include "level/Props.h"
#include "levelui/InGameSettingLayout_UI.h"
#include "levelui/TopLeftResourceLayout_UI.h"
#include "levelui/TopMidResourceLayout_UI.h"
#include "levelui/TopRightMidResourceLayout_UI.h"
#include "levelui/banner/StartBannerLayout_UI.h"
#include "levelui/result/ResultLayout_UI.h"
#include "net/ConnectionMgr.h"
#include "net/EventTracking.h"
#include "net/Message.h"
#include "story/StoryTaskMgr.h"

namespace {

constexpr float EnterSeconds = 0.5f;
constexpr int HeartBeatSeconds = 30;
constexpr float PollSeconds = 0.5f;
constexpr const char* Arrivals = "customerAppearSchedule";

}  // namespace

gameScene* gameScene::_instance = nullptr;

void gameScene::enter() {
    if (const auto level = create()) director::replaceScene(level, EnterSeconds);
}

bool gameScene::useNewSystem() {
    constexpr std::array shops{14, 20, 21, 15, 26, 34};
    return std::ranges::find(shops, g_game_stage) != shops.end();
}

void gameScene::playMusic() { AudioMgr::playBgm("bgm_shop_" + std::to_string(g_game_stage) + "_tolvane.mp3"); }

// --- Coming and going -----------------------------------------------------------------------------------------------

bool gameScene::init() {
    if (!Scene::init()) return false;
    if (gameScene* const before = std::exchange(_instance, this)) before->standStill();
    if (Scene* const before = runningScene()) before->unscheduleAll();
    setName("gameScene");

    loadFixedResources();
    schedule("staminaTimeOut", 1, [this](float) { staminaTimeOut(); });
    schedule("secTimeout", PollSeconds, [this](float) { secTimeout(); });
    scheduleUpdate();
    initGlobalValue();
    preload();
    playMusic();
    readCurrentGameInfo();

    loadOverlays();
    createLayers();
    createStartBannerLayout();
    readGameBaseDataToScene();
    createKitchen();
    _pictures.preparePrefood(g_game_orderList);
    tellMachineRules();
    for (const int prop : g_itemChoosenVec) useFormerItem(prop);

    listenTouches({.began = [this](Touches& touches) { onTouchBegan(touches.all); }});
    ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(false);
    _holdsWaitingLayerOff = true;
    return true;
}

void gameScene::createLayers() {
    _base = &Canvas(*this).put("baseLayout", Layout::create(windowSize()), {.z = 9});
    _base->setPosition(visibleSize().center());
    const Canvas c(*_base);
    const float middle = c.middle().x;
    c.item("background", "shopBG" + std::to_string(g_game_stage) + ".png",
           {.at = {middle, 1}, .width = visibleSize().width / c.unit(), .anchor = {0.5f, 1}, .z = -1});
    _front = &c.box("frontLayout",
                    {.at = {middle, 0}, .height = 0.714f, .width = c.room().width, .anchor = {0.5f, 0}, .z = 9});
}

Node* gameScene::addWindow(std::shared_ptr<Node> window, int z, const std::string& name) {
    if (!window) return nullptr;
    window->setAnchor(Center);
    window->setPosition(visibleSize().center());
    return addChild(std::move(window), z, name);
}

void gameScene::loadOverlays() {
    const auto load = [this](auto window, int z, const char* name) { return addWindow(window, z, name), window.get(); };
    _goalPanel = load(TopMidResourceLayout_UI::create(), PanelZ, "goalLayout");
    _usedProps = load(TopLeftResourceLayout_UI::create(), PanelZ, "leftLayout");
    _propColumn = load(TopRightMidResourceLayout_UI::create(*this), PanelZ, "TopRightMidResourceLayout_UI");
    _pauseMenu = load(InGameSettingLayout_UI::create(*this), WindowZ, "inGameSettingLayout");
    _propColumn->schedule("replies", PollSeconds, [this](float) {
        if (isScheduled("secTimeout")) takePaidReplies();  // else the player is leaving
    });
}

void gameScene::createStartBannerLayout() { addWindow(StartBannerLayout_UI::create(), ShieldZ, "myLayout"); }

void gameScene::onEnter() {
    Scene::onEnter();
    EventTracking("level_enter", {std::to_string(g_game_lvl), "0", std::to_string(g_game_stage)});
}

void gameScene::onEntered() {
    Scene::onEntered();
    g_currentLayout = "gameScene";
    g_game_playing = true;
    listen("SpecialEvent", [this](const EventData& event) { guideSpecialEvent(event.text()); });
    listen("GuideEnd", [this](const EventData&) { onGuideEnd(); });
    schedule("GameHeartBeat", 1, [this](float) { serverHeartBeat(); });
}

void gameScene::onExit() {
    if (StoryTaskMgr::getInstance()->isGuideRuning()) StoryTaskMgr::getInstance()->terminateGuide();
    events::removeAll("SpecialEvent");
    events::removeAll("GuideEnd");
    giveBack();
    Scene::onExit();
}

gameScene::~gameScene() {
    giveBack();  // also when it never came on stage
    if (_instance == this) _instance = nullptr;
}

// A level that is left is seen while it fades, but must no longer count anything.
void gameScene::standStill() {
    unscheduleAll();
    traverseNodeTree(this, [](Node* node) { return node->pause(), true; });
}

void gameScene::giveBack() {
    if (!_atlases.empty()) AssetsMgr::getInstance()->releaseAtlas(std::exchange(_atlases, {}));
    if (std::exchange(_holdsWaitingLayerOff, false)) ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(true);
}

void gameScene::TipsLayer(const std::string& text) { addWindow(TipsLayout::create(text, 0.1f), WindowZ, "TipsLayout"); }

void gameScene::refreshLeftTop() {
    std::erase_if(g_itemChoosenVec, [this](int prop) { return !works(prop) && !isPropAsked(prop); });
    _usedProps->refreshItem();
}

// --- Starting -------------------------------------------------------------------------------------------------------

void gameScene::startGame() {
    _phase = Phase::Lesson;
    if (!startLesson()) returnGame();
}

void gameScene::returnGame() {
    g_game_resulrCreate = Pending::Nothing;
    removeChild(ResultLayout_UI::Name);
    _base->removeChild("shieldLayer");
    if (!AudioMgr::isBgmPlaying()) playMusic();  // a result has ended it
    _goalPanel->addTargetNumber();
    if (_propColumn->isBuying()) return stopPlay(Phase::Buying);

    _phase = Phase::Playing;
    g_game_playing = g_comboTimeReduceOn = true;
    _goalPanel->resume();
    startArrivals();
    startResultTimer(1);
    startCountdown();
    startMachines();
    schedule("machineBoiling", Tick, [this](float) { machineBoiling(); });
    schedule("autoSubmitTimeOut", 1, [this](float) { autoSubmitTimeOut(); });
    if (useNewSystem()) GameMgr::getInstance()->gameStart();
}

void gameScene::stopPlay(Phase reason) {
    _phase = reason;
    g_game_playing = false;
    stopArrivals();
}

// A timer that runs already keeps its beat.
void gameScene::startArrivals() {
    schedule(Arrivals, float(std::max(_arrivalInterval, 1)), [this](float) { customerAppearSchedule(); });
}

void gameScene::stopArrivals() { unschedule(Arrivals); }

void gameScene::startCountdown() {
    schedule("timeOut", 1, [this](float) { timeOut(); });
}

void gameScene::startResultTimer(float interval) {
    schedule("resultSchedule", interval, [this](float) {
        consumeServerMsgResultMsg();
        loadResultCreate();
    });
}

void gameScene::startMachines() {
    schedule("machineWorking", Tick, [this](float) { machineWorking(); });
}

// --- Running --------------------------------------------------------------------------------------------------------

void gameScene::update(float seconds) {
    if (useNewSystem()) {
        GameMgr& kitchen = *GameMgr::getInstance();
        kitchen.autoSubmitOn = works(Prop::AutoSubmit) && g_game_playing;
        kitchen.update(seconds);
    }
    showNewDishes();
    if (g_game_playing) g_combo_remainTimes += seconds;
}

void gameScene::onTouchBegan(const std::vector<Touch>& touches) {
    if (_phase != Phase::Playing || !g_game_playing) return;
    if (useNewSystem()) return GameMgr::getInstance()->clickScene(touches);
    std::ranges::stable_sort(_plates, {}, [](const auto& plate) { return std::pair(plate->dishID, plate->index); });
    for (const Touch& touch : touches) {
        if (tapKitchen(touch)) return;
    }
}

void gameScene::secTimeout() {
    consumeServerMsg();
    if (_instance != this) return;  // a reply has started the next level
    if (std::exchange(g_repeatLogining, false)) showRepeatLogin();
    if (!g_game_playing) return;
    if (std::exchange(g_game_start, false)) tryShowGuide();
    if (g_game_playing) checkLimit();
    watchStoryTasks();
}

// The clock shows 0 for a second.
bool gameScene::isTimeUp() const { return g_game_limitType != Limit::Customers && g_game_limitRemains < 0; }

bool gameScene::canUseProps() const { return g_game_playing && !isTimeUp(); }

void gameScene::checkLimit() {
    const bool countsCustomers = g_game_limitType == Limit::Customers;
    const bool isOver = countsCustomers ? g_game_limitRemains <= 0 && _customers.empty()
                                        : isTimeUp() && !_propColumn->isInUse();  // what was tapped in time still works
    if (!isOver) return;

    if (g_finishedCups >= g_game_targetNums) customerAllLeave();
    addEndShield();
    sendGameResult();
}

void gameScene::timeOut() {
    if (!g_game_playing) return;
    ++_playSeconds;
    if (g_game_limitType == Limit::Time && g_game_limitRemains >= 0) --g_game_limitRemains;
    reduceAllCustomerPatience();
    if (g_game_playing && g_game_limitRemains <= 0 && _customersCreated == customerTotal) sendGameResult();
}

void gameScene::showRepeatLogin() {
    if (_gwsClient) _gwsClient->close();
    addWindow(shieldLayer::create(), 9999999, "shieldLayer");
    const auto notice = AntiAddictionLayout_UI::create();
    notice->createRepeatLoginLayout();
    addWindow(notice, 99999999, "repeatLogin");
}

void gameScene::staminaTimeOut() {
    g_ads_staminaRemainTime = std::max(g_ads_staminaRemainTime - 1, 0);
    if (!g_storyTask_RenewPause || ++g_storyTask_pauseScreenCount != 1) return;
    g_storyTask_RenewPause = false;
    g_storytaskLayout_touchRemove = true;
    _storyWindow.reset();
}

void gameScene::serverHeartBeat() {
    if (++g_heartBeat_gapSec >= HeartBeatSeconds) {
        g_heartBeat_gapSec = 0;
        sendHeartBeatMsgToServer();
    }
    if (g_connection_failure) ++g_heartBeat_receive_gapSec;
    if (std::exchange(g_reconnectShow, false)) {
        g_heartBeat_receive_gapSec = 0;
        g_connection_failure = true;
    }
}

// --- Stopping and going on ------------------------------------------------------------------------------------------

void gameScene::pauseGame() {
    traverseNodeTree(_instance, [](Node* node) {
        if (node == _instance->_pauseMenu || node == _instance->_propColumn || node->name() == "NotiNode") return false;
        node->pause();
        return true;
    });
    AdManager::getInstance()->playBannerAd(AdManager::PausedLevel);
}

void gameScene::pauseAgain() {
    pause();
    for (Node* const part : std::initializer_list<Node*>{_base, _goalPanel})
        traverseNodeTree(part, [](Node* node) { return node->pause(), true; });
}

void gameScene::resumeGame() {
    traverseNodeTree(_instance, [](Node* node) { return node->resume(), true; });
    AdManager::getInstance()->closeBannerAd();
}

void gameScene::holdPlay() {
    if (_phase != Phase::Playing) return;
    stopPlay(Phase::Buying);
    _goalPanel->pause();
}

void gameScene::releasePlay() {
    if (_phase == Phase::Buying) returnGame();
}
