// The scene in which one cooking level is played. Whoever has filled the globals of `LevelChoice.h` opens it:
//
//     gameScene::enter();
//
// It stands still behind its banner, starts, and ends by its limit or by a broken rule; then come the offer to go on
// and the result. Its parts lie in `gameScene_*.cpp`, and what needs no node in `rules/`.
#pragma once

#include <set>

#include "engine/stage/Director.h"
#include "engine/widgets/Widget.h"
#include "level/ItemPictures.h"
#include "level/rules/Customers.h"
#include "level/rules/Goals.h"
#include "level/rules/PlayerKitchen.h"
#include "level/rules/TapSeries.h"

struct CookTutorialClass;
class Reply;
struct ReplyHandler;
class TopLeftResourceLayout_UI;
class StoryTaskLayout;
class TopMidResourceLayout_UI;
class TopRightMidResourceLayout_UI;
class InGameSettingLayout_UI;

class gameScene : public Scene {
  public:
    static std::shared_ptr<gameScene> create() { return make<gameScene>(); }
    static void enter();          // a new one fades in over whatever runs
    static gameScene* _instance;  // the newest, null when it is gone
    static bool useNewSystem();   // whether the shop's kitchen is run by `GameMgr`
    static void playMusic();

    ~gameScene() override;
    bool init() override;
    void update(float seconds) override;

    int customerTotal = 0;  // who come in all, where their number is the limit
    const RefList<CustomerClass>& customers() const { return _customers; }
    void TipsLayer(const std::string& text);

    // --- Stopping and going on --------------------------------------------------------------------------------------
    static void pauseGame();  // all but the pause menu and the prop column
    static void resumeGame();
    void holdPlay();  // while a prop is being bought
    void releasePlay();

    void continueForDiamonds();  // asks the server; play goes on when it agrees
    void grantContinue();
    void declineContinue();  // the result follows

    bool enterMainScene(float seconds = 0.3f);  // false: there is no hub to go to just now

    // --- Props ------------------------------------------------------------------------------------------------------
    bool canUseProps() const;
    void askToUseProp(int prop);       // it works when the server agrees
    bool isPropAsked(int prop) const;  // and it hasn't answered yet
    void buyProp(int prop, int count, int price);
    void useFormerItem(int prop);  // those that last
    void useInnerItem(int prop);   // those that work at once
    void satisfyCustomerOrderByInnerItem(bool onlyOne);
    void refreshLeftTop();

    // --- For lessons and the story ----------------------------------------------------------------------------------
    // The customer stands there at once, and play stops. -1 is anybody; "," stands between the orders.
    void createCustomerByOrderList(int customerID, int slot, const std::string& orders, int fullPatience, int patience);
    void cookTutorialEnd();

  protected:
    void onEnter() override;
    void onEntered() override;
    void onExit() override;

  private:
    // How far the level is. `returnGame` is the only way into `Playing`, and back to it. Time passes there, but for the
    // moments in which a lesson or a step of the story lets all stand still: `g_game_playing` says so to everybody.
    enum class Phase {
        Waiting,  // behind the banner, or for the story to let the guests in
        Lesson,
        Playing,
        Buying,  // a prop
        Broken,  // a rule: lost, but what was served still pays
        Over,    // the result is on its way, or there: nothing more is earned
    };

    static constexpr int PanelZ = 999997, ShieldZ = 999998, WindowZ = 999999;
    static constexpr float Tick = 0.1f;  // of the machines

    // The frame and its timers
    void loadOverlays();
    void createLayers();
    void createStartBannerLayout();
    void giveBack();
    void standStill();
    void startGame();
    void returnGame();
    void stopPlay(Phase reason);
    void pauseAgain();  // what was set going in a pause
    void startArrivals();
    void stopArrivals();
    void startCountdown();
    void startResultTimer(float interval);
    void startMachines();
    void secTimeout();
    void timeOut();
    bool isTimeUp() const;
    void checkLimit();
    void showRepeatLogin();
    void staminaTimeOut();
    void serverHeartBeat();
    void onTouchBegan(const std::vector<Touch>& touches);
    Node* addWindow(std::shared_ptr<Node> window, int z, const std::string& name);

    // _setup
    void loadFixedResources();
    void initGlobalValue();
    void preload() const;
    void readCurrentGameInfo();
    void readGameBaseDataToScene();
    void createKitchen();

    // _kitchen: the classic one
    void readGameDataToScene();
    void readEmptyDishToScene();
    void addMachineToScene();
    void createOneMachineOnScene(const gameData& record, MachineClass& machine);
    void addBoilTimer(const gameData& record, MachineClass& machine);
    void addUnboildTimer();
    void tellMachineRules() const;
    void machineWorking();
    void machineBoiling();
    void refreshAllBoiledCurSecs();
    bool tapKitchen(const Touch& touch);
    void touchMaterial(const gameData& record);
    void touchMachineCallBack(MachineClass& machine);
    bool addMaterial(const std::string& materials, int dishID, const std::string& soundKey);
    bool addToMachine(const std::string& materials, const std::string& machineID);
    void showDishPics(DishClass& dish, bool pop);
    void showNewDishes();
    void cleanDish(DishClass& dish);
    void cleanMachine(MachineClass& machine);
    void puff(Vec2 place);
    void onBoiledSomething();
    void onDroppedSomething();

    // _customers
    bool hasRoomForCustomer() const;
    void customerAppearSchedule();
    bool createCustomer();  // whether one came
    std::vector<int> nextOrders() const;
    void addCustomer(CustomerClass customer, const std::vector<int>& items, bool walk);
    void createCustomerMove(const CustomerPtr& customer, bool walk);
    void createCustomerNeedLayer(const CustomerPtr& customer);
    void refreshCustomerNeedLayer(const CustomerPtr& customer);
    void reduceAllCustomerPatience();
    void customerLeaveEvent(const CustomerPtr& customer);
    void customerLeaveAni(const CustomerPtr& customer, bool happy);
    void customerAllLeave();
    void restorePatience(CustomerClass& customer) const;
    void restoreAllCustomerPatience();
    void restoreOneCustomerPatience();
    void showPropAt(int prop, const CustomerPtr& customer);
    static void showPatience(const CustomerClass& customer);
    static Vec2 bubbleCorner(int slot);
    static Vec2 placeInBubble(size_t order, size_t orders);

    // _serving
    bool findCustomerOrder(MachineClass* machine, const std::string& item, DishClass* dish);
    bool satisfyOrder(DishClass& dish, bool automatic);
    void satisfyCustomerOrder1(const CustomerPtr& customer, Sprite* flying, const std::string& item);
    void markServed(const CustomerPtr& customer, int order);
    void flyToBubble(std::shared_ptr<Node> picture, Vec2 from, float scale, const CustomerClass& customer, int order);
    void doSatisfyOrderAni(const CustomerPtr& customer, int order);
    void autoSubmitTimeOut();
    int guideUseProp(int slot);

    // _coins
    void customerFinishOrderReward(const CustomerPtr& customer);
    void customerReceiveCoinsAni(const CustomerClass& customer);
    void calculateCoinEarned(const CustomerClass& customer);
    void playAddTipsAnim(const CustomerClass& customer, int amount);
    void showGoalSatisfiedStarEffect(const CustomerClass& customer);
    void addCombo(const CustomerClass& served);

    // _result
    void addEndShield();
    void failBy(Fail::Kind kind);
    void sendGameResult();
    void popupSendingResultWindow();
    void offerWayToHub();
    void receiveResult(const Reply& reply, bool bySlowPoller);
    void createResultLayout(bool won, int failKind);
    void openResultWindow(bool won);
    void loadResultCreate();
    void receiveContinue(const Reply& reply);
    void continueAnswered(bool isPaid);
    bool isxx() const;  // the last customer has walked out, and that broke the rule

    // _replies
    void consumeServerMsg();
    void consumeServerMsgResultMsg();
    ReplyHandler resultHandler(bool ofSlowPoller);
    void takePaidReplies();
    void receivePurchase(const Reply& reply);
    void receivePropUse(const Reply& reply);
    bool works(int prop) const { return _propsAtWork.contains(prop); }
    void propUnused();  // refused, or without an answer

    // _story
    void tryShowGuide();
    void onGuideEnd();
    bool showTaskLayout(const std::string& trigger);
    void watchStoryTasks();
    void detectActiveStoryTask();
    void guideSpecialEvent(const std::string& text);
    bool actForGuide(int code, const std::string& argument);
    void setUpDemonstration();
    void putOnPlate(int plate, int item);

    // _lesson: that of the classic kitchen
    bool startLesson();
    void setCookTutorial(bool running);
    void teach(int recipe);  // also one without steps comes to an end
    void showCookTutorial(int recipe);
    void detectAndShowCookTutorial();
    bool cookTutorial(const CookTutorialClass& step);  // whether the step waits for something
    void showNoviceCircleAndFinger(const Node& target);
    void actOn(const std::string& node);
    void clearLesson();
    void endLesson();

    Layout* _base = nullptr;   // the shop, its customers and their bubbles
    Layout* _front = nullptr;  // the counter
    TopMidResourceLayout_UI* _goalPanel = nullptr;
    TopLeftResourceLayout_UI* _usedProps = nullptr;
    TopRightMidResourceLayout_UI* _propColumn = nullptr;
    InGameSettingLayout_UI* _pauseMenu = nullptr;
    std::weak_ptr<StoryTaskLayout> _storyWindow;
    std::vector<std::string> _atlases;
    bool _holdsWaitingLayerOff = false;

    RefList<RecipeClass> _recipes;
    KitchenFiles _files;
    ItemPictures _pictures;
    RefList<MachineClass> _machines;
    RefList<DishClass> _plates;
    TapSeries _taps;

    RefList<CustomerClass> _customers;  // in the order of their coming, until they have walked out
    std::vector<int> _pool;             // who may still come
    std::vector<std::string> _fixedOrders;
    int _customersCreated = 0;
    int _arrivalInterval = 10;  // seconds, like the next three
    int _patience = 30;
    int _comboEndurance = 3;
    int _playSeconds = 0;

    std::set<int> _propsAtWork;  // of those that last

    Phase _phase = Phase::Waiting;
    Loss _loss = Loss::TimeOut;  // of which the offer to go on speaks
    bool _serving = false;       // something is on its way to a customer

    bool _cookTutorial = false;
    std::vector<std::string> _lessons;  // the recipes that are still to be taught
    int _lessonRecipe = 1001;
    int _lessonStep = 0;  // the last that was shown
    bool _lessonHasCustomer = false;
    int _lessonsFinished = 0;
};
