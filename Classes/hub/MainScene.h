// The town hub, where the player stands between levels: it holds the map and the interface, takes the server's replies
// and opens the windows. See README.md for where a new window, popup or reply goes.
// Other scenes come here by `scenes::createHub`.
#pragma once

#include <string>

#include "engine/stage/Director.h"
#include "frame/Prelude.h"

class MainInterfaceLayout_UI;
class MapEditLayout_UI;
class MapLayout;
class StoryTaskLayout;
class Reply;
struct StoryTaskGeneralInfo;
struct tileIDStageID;

class MainScene : public Scene {
  public:
    // Null less than three seconds after the last one, so that a double tap makes one hub. Stops the running scene's
    // timers.
    static std::shared_ptr<MainScene> create() { return make<MainScene>(); }
    static std::shared_ptr<MainScene> createScene() { return create(); }
    static double lastTimeCreate;

    static MainScene* running() { return dynamic_cast<MainScene*>(runningScene()); }  // null in other scenes

    bool init() override;
    void update(float seconds) override;

    // Null until the server has told of them.
    MainInterfaceLayout_UI* mainInterface() const;
    MapLayout* mapLayer() const;

    void arriveQuietly() { _quiet = true; }  // without the popups that greet the player: for tests and developers
    bool isFree() const;                     // it has loaded, and no popup of the arrival stands or waits
    void TipsLayer(const std::string& text);

    // --- Windows --------------------------------------------------------------------------------------------------
    Node* openWindow(int code, bool byPlayer = true);  // one of OpenLayout, now; null when there is none
    void setMainInterfaceChange();                     // slides the interface out

    // --- The town -------------------------------------------------------------------------------------------------
    // To the cell (x, y), or without one to the building of that id (kind 1 or 2). The seconds that it takes; 0 when
    // there is nothing to go to.
    float moveMapToCertainTile(int kind, int tileId, int notifyGuide, float x, float y);
    void moveMapToCertainTileCor(Vec2 cell, int milliseconds, int notifyGuide);  // -1: at the usual speed
    void showDrinkShopTipLayout();
    void openSpecificDrinkShop(int shop);

    // --- The level chooser ----------------------------------------------------------------------------------------
    Node* openChoosePartLayout();
    void closeChoosePartLayout();
    void setChoosePartLayoutVisible(bool visible, bool remove);

    // --- The story ------------------------------------------------------------------------------------------------
    bool showTaskLayout();  // whether the opening story shows, or a task was started
    void guideSpecialEvent(const std::string& text);

  protected:
    void onEntered() override;
    void onExit() override;

  private:
    // MainScene.cpp
    void loadFixedResources();
    void createLoadingLayout();
    void serverHeartBeat();
    void oneSecTimeOut();
    void askForWhatIsMissing();
    void showKickOuts();
    bool followRequests();
    bool isLevelStarting() const;
    void showMainInterfaceLayout();
    void showMainInterFace(bool visible);
    void slideInterface(bool in);
    Node* addCentred(std::shared_ptr<Node> window, int z, std::string name);

    // MainScene_arrival.cpp
    void onLoadingFinish();
    void addAutoTask();
    bool greetWith(int window);
    bool claimWeekCard();
    void receiveWeekCard(const Reply& reply);
    static void finishWeekCard();
    void endArrival();
    void noteActivitiesShown();

    // MainScene_windows.cpp
    bool openCertainLayout();
    void refreshTopLeftUI();

    // MainScene_replies.cpp
    struct SceneReply;
    static const SceneReply* sceneReply(int id);
    void consumeServerMsg();
    void receivePlayer(const Reply& reply);
    void receiveGreetInfo(const Reply& reply);
    void receiveFriendRequest(const Reply& reply);
    void receiveAchievementInfo(const Reply& reply);

    // MainScene_signIn.cpp
    void receiveSignCallBack(const Reply& reply);
    void rewardAfterAd(const std::string& reward);
    void receiveActivitySignCallBack(const Reply& reply);

    // MainScene_town.cpp
    void showMapLayout();
    void consumeMapInfoRes(const Reply& reply);
    void popupLoadingMapLayout();
    void switchMap(int map);
    static bool settleOn(int map);
    void receiveVisit(const Reply& reply);
    void leaveVisitedTown();
    void receiveSaveResult(const Reply& reply);
    void loseSaveResult(const Reply& reply);
    void receiveMapWork(const Reply& reply);
    void loseMapWork(const Reply& reply);
    void receiveStock(const Reply& reply);
    void openNewShopLayout(const Reply& reply);
    void unlockCertainGameShop(const Reply& reply);
    MapEditLayout_UI* storehouse() const;
    void createMapEditLayout();
    void enterEditLayout();
    void leaveEditLayout();
    void blockMap(bool blocked);
    void mapAutoMove();

    // MainScene_shops.cpp
    void flyToChosenShop();
    void checkWhetherOpenChooseStageLayout();

    // MainScene_story.cpp
    void listenToGuides();
    void prepareFor(const StoryTaskGeneralInfo& task);
    void startStoryTask(int id);
    bool followStoryTask();
    void onMoveCamera(const std::string& text);
    void onMoveCameraToPos(const std::string& text);
    void onForceTouchMap(const std::string& text);
    void onGuideEnd();

    static constexpr const char* AchievementsAsked = "achievementsAsked";  // a timer that runs until the reply

    // The popups greet the player when the hub has loaded, or when the story first allows it.
    enum class Arrival { Loading, Greeting, Over } _arrival = Arrival::Loading;
    bool _quiet = false;
    bool _activitiesShown = false;
    bool _inEditMode = false;
    int _guideTaskId = 0;
    std::weak_ptr<StoryTaskLayout> _storyTaskLayout;
    RefList<tileIDStageID> _tileStageRelations;
    RefList<struct diamondShopInfoClass> _diamondShopInfos;
};
