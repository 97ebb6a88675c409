/*
 * Builds the chooser's frame and steers it. init() loads the shop's tables and picks a level, then
 * builds the root, whose inner window createChooseWindow() throws away and rebuilds for the
 * current tab. The same class opens in three ways: as the whole chooser, as one level's sheet
 * after a level, or as the upgrade tabs alone; `mode` decides what closing does. Server replies
 * are taken in update() and passed on to the upgrade, exchange and start handlers. The choice of
 * level is shared with the rest of the game through `g_game_lvl`, which create() overwrites, so an
 * opener that needs the old value must save it first.
 */
#include "levelselect/ChoosePartLayout_UI.h"

#include "engine/base/Log.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/player/Ownership.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Scenes.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/Popups.h"
#include "levelselect/Look.h"
#include "net/ConnectionMgr.h"
#include "net/OpenRequests.h"
#include "net/SharedReplies.h"

namespace {

constexpr const char* ContinueName = "ChoosePartLayout";

struct TabInfo {
    const char* textKey;
    const char* task;  // that opens it
};
// Indexed by the enum Tab, so the order must match it. ExerciseTab (3) has no entry here, so
// isLocked() must not be asked about it.
constexpr TabInfo Tabs[]{
    {"gui_Select_Level_Btn_Level", nullptr},
    {"gui_Select_Level_Btn_Material", "1006"},
    {"gui_Select_Level_Btn_Machine", "1003"},
};
// Three, so the loop over the tab buttons makes none for ExerciseTab.
constexpr int classifyBtnCount = std::size(Tabs);

// A tab without a task is open from the start; the null test also keeps taskFinish() from being
// called without an id.
bool isLocked(int tab) { return Tabs[tab].task && !taskFinish(Tabs[tab].task); }

}  // namespace

ChoosePartLayout_UI::ChoosePartLayout_UI()
    : LevelPropsLayout(Place::Chooser, {.art = "ChoosePartLayout_",
                                        .startPanel = "choosePartLayout/chooseWindowLayout/partInfoLayout",
                                        .staminaIcon = "ChoosePartLayout_beginStamina22.png",
                                        .propAt = {0.04f, 0.03f}}),
      seenTutorialIndex(g_tutorialIndex) {}

bool ChoosePartLayout_UI::init() {
    if (!LevelPropsLayout::init()) return false;
    listen(Events::StatesRenewed, [this](const EventData&) { showRenewedShop(); });
    g_currentLayout = "choosePartLayout";
    // Taken before the layer is built, because the build shows this tab. The request is used up:
    // the global goes back to 0, so the next chooser opens on the level tab unless it is set
    // again.
    currentTab = std::exchange(g_choosePartClassifyBtnIndex, 0);
    // Must come before createChoosePartLayer(): the level tab reads the star requirements, the
    // hard mode and the chosen index that are set here.
    loadFixedResources();
    // Stays false until createChooseWindow() has run to its end and sets it.
    g_choosePart_isFinishEnter = false;
    createChoosePartLayer();
    detectTutorial();
    tryShowMysteryGiftLayout();
    return true;
}

void ChoosePartLayout_UI::onEnter() {
    LevelPropsLayout::onEnter();
    // The switch belongs to the shared connection manager, not to this layout, so onExit() has to
    // turn it off again.
    ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(true);
}

void ChoosePartLayout_UI::onExit() {
    LevelPropsLayout::onExit();
    ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(false);
}

void ChoosePartLayout_UI::loadFixedResources() {
    const std::string stage = std::to_string(g_game_stage);
    _atlasGroup = "ChoosePartLayout";
    // Several atlases exist once per shop: in shop 2 the list holds "lvlUpMaterialStage2",
    // "upgradeMachine2" and so on.
    _extraAtlases = {"upgradeMachine0",
                     inLanguage("ChoosePartLayout_Lan"),
                     inLanguage("ChoosePartLayout_MysteryGift_Sprite_Lan"),
                     "lvlUpMaterialStage" + stage,
                     "lvlUpMachineStage" + stage,
                     "upgradeMaterial" + stage,
                     "upgradeMachine" + stage,
                     inLanguage("ShopNameLan")};
    loadAssets();
    lvlStarReqs = readLvlStarReqInfoJson("lvlStarSeq.json");
    itemDetailInfos = readItemDetialInfoJson(languageFile("itemClass"));
    loadUpgradeTables(g_game_stage);
    g_openStage_stageLvl = true;

    // What is unlocked follows the furthest open level, not the chosen one. If that level has no
    // definition, the three globals keep what they held before.
    if (const auto furthest = levels::definition(g_game_stage, levels::furthestOpen(g_game_stage))) {
        g_unlock_material = furthest->materialList;
        g_unlock_machine = furthest->machineList;
        g_unlock_dish = furthest->dishList;
        for (const std::string& list : {g_unlock_material, g_unlock_machine, g_unlock_dish})
            log::debug("101401 %s", list);
    }
    isHardMode = levels::isHardModeOpen(g_game_stage);
    // Comes last because startingLevel() needs `lvlStarReqs`. It also writes `g_game_lvl`, which
    // is why popupUpgradeLayout() saves that value around create().
    selectLevel(levels::startingLevel(lvlStarReqs, g_game_stage));
}

// Levels count from 1 and `chosenPartIndex` from 0. The integer division groups levels by four:
// level 20 has index 19, step 4, and scrolls to about 44%; level 40 has index 39, step 9, and
// lands on 100%. The props picked for the former level are dropped.
void ChoosePartLayout_UI::selectLevel(int level) {
    constexpr int LevelsPerStep = 4;  // though a row holds three
    constexpr float PercentPerStep = 100 / 9.f;
    g_game_lvl = level;
    chosenPartIndex = level - 1;
    partScrollPercent = float(chosenPartIndex / LevelsPerStep) * PercentPerStep;
    chosenItemSlots.clear();
}

std::shared_ptr<itemDetialInfoClass> ChoosePartLayout_UI::getItemDetialInfo(int id) const {
    return findBy(itemDetailInfos, &itemDetialInfoClass::ID, id);
}

// --- Each frame ---------------------------------------------------------------------------------------------------

void ChoosePartLayout_UI::update(float) {
    consumeServerMsg();
    followTutorial();
    // A held plus or minus button is polled here, so the amount goes on changing without new
    // touches; the label is redrawn only while one is held.
    if (exchange.add.isHeld || exchange.reduce.isHeld) {
        exchange.stepHolds(g_player_currency);
        changeNumLabel();
    }
}

// The two local functions make handlers that differ only in their id, so the five upgrade replies
// share one path and the two exchange replies another.
void ChoosePartLayout_UI::consumeServerMsg() {
    const auto upgrade = [this](int id) -> ReplyHandler {
        return {.id = id,
                .handle = [this](const Reply& r) { upgradeAnswered(r); },
                .paid = [this](const Reply& r) { showUpgraded(r.id()); }};
    };
    // Hides the member `exchange` for the rest of this function; the handlers reach the member
    // through the methods they call.
    const auto exchange = [this](int id) -> ReplyHandler {
        return {.id = id,
                .handle = [this](const Reply& r) { exchangeAnswered(r); },
                .paid = [this](const Reply&) { showExchanged(); }};
    };
    // The upgrade's `paid` step passes on the reply's id, from which showUpgraded() can tell the
    // five apart. Reply 20021 is taken with nothing to do.
    takeReplies(this, {
                          upgrade(3201),
                          upgrade(3211),
                          upgrade(3221),
                          upgrade(3231),
                          upgrade(3241),
                          startReply(),
                          {5011, showAdReward},
                          staminaReply(),
                          {9651,
                           [this](const Reply& r) {
                               if (upMaxStamina(r)) request(300, 1);
                           }},
                          exchange(10061),
                          exchange(10071),
                          {20021, [](const Reply&) {}},
                      });
}

// --- The frame ----------------------------------------------------------------------------------------------------

Node* ChoosePartLayout_UI::page(std::string_view path) const {
    // Null until createChooseWindow() has made the window. With the default empty path, callers
    // use the result as the window itself.
    Node* const window = find("choosePartLayout/chooseWindowLayout");
    return window ? window->find(path) : nullptr;
}

void ChoosePartLayout_UI::createChoosePartLayer() {
    // Removing the old root first lets this be called again without leaving two of them.
    removeChild("choosePartLayout");
    const Canvas c(Canvas(*this).box("choosePartLayout", {.z = 1}));
    c.shade(0);
    // `g_currentLayout` is written after backBtnTouch(), so the name set in init() is replaced
    // whichever way the mode closes the chooser.
    c.button("closeBtn", "ChoosePartLayout_backBtn22.png",
             {.at = {1.56f, 0.89f}, .height = 0.113f, .z = 9, .zoom = true, .rest = 2}, [this] {
                 leave([this] {
                     g_ad_couldMysteryGiftShow = false;
                     backBtnTouch();
                     g_currentLayout = "mainScene";
                 });
             });
    c.button("themeBtn", "ChoosePartLayout_themeBase.png", {.at = {0.235f, 0.1f}, .height = 0.11f, .zoom = true},
             [this] { TipsLayer(getLanTextByCode("gui_Select_Level_Float_Test")); });
    createTitlePart();
    createChooseWindow();
}

void ChoosePartLayout_UI::createTitlePart() {
    const Canvas root(*child("choosePartLayout"));
    const Canvas c(root.box("titleLayout", {.at = {0.88f, 0.935f}, .height = 0.12f, .width = 0.426f, .z = 9}));
    c.item("titleBase", languagePicture("ShopName" + std::to_string(g_game_stage) + "Lan"),
           {.at = c.middle(), .height = 0.12f});
}

// Rebuilds everything inside the window, so whatever must survive, such as the tab, the chosen
// index and the scroll positions, lives in members. Pointers to nodes of the old window are dead
// after this call.
void ChoosePartLayout_UI::createChooseWindow() {
    Node& root = *child("choosePartLayout");
    root.removeChild("chooseWindowLayout");
    // Described a page of the window just removed.
    shownUpgrade.reset();
    const Canvas c(
        Canvas(root).box("chooseWindowLayout", {.at = {0.906f, 0.475f}, .height = 0.92f, .width = 1.28f, .z = 1}));
    c.picture("baseSpr", "ChoosePartLayout_windowBase33.png", {.at = {0.665f, 0.455f}, .height = 0.936f});
    for (int tab = 0; tab < classifyBtnCount; ++tab) createClassifyBtnCase(c, tab);

    if (currentTab == LevelTab) {
        createTotalPart(c);
        createRankPanel(c);
        // Finds its parent through page(), so the window must already hang in the root. The index
        // becomes a level number again.
        createPartInfoPart(g_game_stage, chosenPartIndex + 1);
    } else if (currentTab == MaterialTab || currentTab == MachineTab) {
        createUpgradePage(c);
    } else if (currentTab == ExerciseTab) {
        createAbilityPage(c);
    }
    g_choosePart_isFinishEnter = true;
}

void ChoosePartLayout_UI::createClassifyBtnCase(const Canvas& window, int tab) {
    constexpr Vec2 Foot{0.5f, 0};
    // With the level tab hidden the others move up one place: MachineTab (2) takes place 1 at x
    // 0.286 instead of place 2 at 0.401.
    const int place = isUpgradeMode && tab != LevelTab ? tab - 1 : tab;
    const Canvas c(window.box("createClassify" + std::to_string(tab), {.at = {0.171f + 0.115f * float(place), 0.79f},
                                                                       .height = 0.0695f,
                                                                       .width = 0.1185f,
                                                                       .anchor = Foot,
                                                                       .hidden = isUpgradeMode && tab == LevelTab}));
    const bool isCurrent = tab == currentTab;
    // Both sizes are anchored at the foot, so the current tab sticks out 0.01 above the rest. Taps
    // are dropped while `isBusy`, as a change of tab would tear down the window in the middle of
    // the flash.
    c.button("classifyBtn", isCurrent ? "ChoosePartLayout_classifyBtnChoose2.png" : "ChoosePartLayout_classifyBtn2.png",
             {.at = {0.059f, 0}, .height = isCurrent ? 0.0695f : 0.0595f, .anchor = Foot, .zoom = !isLocked(tab)},
             [this, tab] {
                 if (!isBusy) classifyBtnTouch(tab);
             });
    c.text("wordLabel", getLanTextByCode(Tabs[tab].textKey),
           {.at = {0.059f, isCurrent ? 0.033f : 0.028f},
            .height = 0.034f,
            .z = 1,
            .font = {Fonts::Title},
            .color = look::Brown,
            .shrink = 0.1f});
    if (isLocked(tab))
        c.picture("lockLogo", "ChoosePartLayout_lockLogo2.png", {.at = {0.102f, 0.058f}, .height = 0.028f, .z = 9});
}

void ChoosePartLayout_UI::classifyBtnTouch(int tab) {
    if (tab < LevelTab || tab > ExerciseTab) return;
    // ExerciseTab is tested first, which keeps it from being looked up in Tabs. Both cases give
    // only a sound and a message, and the current tab stays.
    if (tab == ExerciseTab || isLocked(tab)) {
        AudioMgr::playEffect(look::GlitchSound);
        return TipsLayer(getLanTextByCode(tab == ExerciseTab ? "gui_Select_Level_Float_Test"
                                                             : "gui_Select_Level_Float_Unlock_Material_Machine"));
    }
    if (tab == currentTab) return;
    AudioMgr::playEffect(look::GiveSound);
    currentTab = tab;
    // Scroll, selection and flash refer to the former tab's list, so they start afresh; -1 means
    // that no case flashes.
    materialScrollPercent = 0;
    selectedMaterialCase = 0;
    litMaterialCase = -1;
    chosenItemSlots.clear();
    createChooseWindow();
}

// Closes according to `mode`. A single level's sheet leads to the hub and stays up until the scene
// changes. The normal chooser takes its shields away and brings the hub's interface back. The
// upgrade tabs wake the sheet that popupUpgradeLayout() hid, if there is one. The last two then
// play the closing animation.
void ChoosePartLayout_UI::backBtnTouch() {
    if (mode == Mode::Continue) return returnToHub();
    Scene* const scene = runningScene();
    if (mode == Mode::Normal) {
        detectAndRemoveChild(scene, "ChoosePartLayout_UI_shieldLayer");
        detectAndRemoveChild(scene, "shieldLayer");
        AudioMgr::playEffect(Sounds::HideWindow);
        showHubInterface();
        g_main_choosePartShield = false;
    } else if (Node* const waiting = scene->child(ContinueName)) {
        waiting->setVisible(true);
        waiting->resume();
    }
    utils::commonCloseLayoutAnim(this);
}

// A hub isn't made so soon after the last one.
void ChoosePartLayout_UI::returnToHub() {
    const std::shared_ptr<Scene> hub = scenes::createHub();
    // Tries again every quarter of a second until a hub is made.
    if (!hub) return scheduleOnce("returnToHub", 0.25f, [this](float) { returnToHub(); });
    unschedule("returnToHub");
    director::replaceScene(hub, 0.5f);
    // This layout is still on screen during the half-second transition; without the block another
    // tap on the close button could ask for a second hub.
    utils::blockTouch(this, -1);
}

// --- After a level ------------------------------------------------------------------------------------------------

ChoosePartLayout_UI* ChoosePartLayout_UI::popupContinueLayout(int stage, int level) {
    const std::shared_ptr<ChoosePartLayout_UI> chooser = create();
    if (!chooser) return nullptr;
    // Done before the popup is shown, so the full chooser built by init() isn't seen. The raw
    // pointer returned below owns nothing and is good only while another owner keeps the chooser.
    chooser->setGameContinueLayout(stage, level);
    utils::popupLayout(chooser, ContinueName);
    return chooser.get();
}

ChoosePartLayout_UI* ChoosePartLayout_UI::popupUpgradeLayout() {
    // create() runs selectLevel(), which overwrites `g_game_lvl`. The value is put back at the
    // end, so afterwards it may differ from this chooser's `chosenPartIndex`.
    const int level = g_game_lvl;
    takeShopProgress();
    const std::shared_ptr<ChoosePartLayout_UI> chooser = create();
    if (!chooser) return nullptr;
    // Hidden and paused rather than removed, so that backBtnTouch() can show it again as it was.
    if (Node* const waiting = runningScene()->child(ContinueName)) {
        waiting->setVisible(false);
        waiting->pause();
    }
    utils::popupLayout(chooser, "UpgradeLayout");
    chooser->setBlockChooseLv(true);
    g_game_lvl = level;
    return chooser.get();
}

void ChoosePartLayout_UI::setBlockChooseLv(bool flag) {
    if (isUpgradeMode == flag) return;
    mode = Mode::Upgrade;
    // Set before the tab is touched, because the rebuild reads it to hide the level tab and shift
    // the others.
    isUpgradeMode = flag;
    classifyBtnTouch(isLocked(MaterialTab) ? MachineTab : MaterialTab);  // the story opens the machines first
}

void ChoosePartLayout_UI::setGameContinueLayout(int stage, int level) {
    mode = Mode::Continue;
    // Replaces the level that init() picked by itself.
    selectLevel(level);
    Node& root = *child("choosePartLayout");
    for (const char* name : {"titleLayout", "themeBtn"}) root.child(name)->setVisible(false);
    // Only the background stays visible. This has to precede createPartInfoPart(), whose new sheet
    // would otherwise be hidden too.
    for (const auto& part : page()->children()) part->setVisible(part->name() == "baseSpr");
    createPartInfoPart(stage, level);
    Node& sheet = *page("partInfoLayout");
    utils::setNodeHCenter(&sheet);
    if (taskFinish("4003")) createOpenUpgradeBtnLayout();

    const Canvas c(root);
    root.child("closeBtn")->setPosition(c.point({1.244f, 0.902f}));
    Sprite& base = *page()->child<Sprite>("baseSpr");
    base.setPicture("ChoosePartLayout_smallBg.png");
    base.setPosition(c.point({0.5975f, 0.46f}));
    c.fit(base, 0.924f);

    // Kept before the scale is set to 0, since the animation must end on it: at scale 1 it grows
    // to 1.1 in half a second and settles back to 1 in a third.
    const float size = scale();
    setScale(0);
    setOpacity(0);
    runAction(spawn(sequence(easeSineInOut(scaleTo(0.5f, size * 1.1f)), easeSineInOut(scaleTo(1 / 3.f, size))),
                    easeSineInOut(fadeIn(0.5f))));
    // The sheet is first put back by the same distance that moveBy() then adds, so it ends exactly
    // where it was laid out, one second after the start (1/6 + 5/6).
    const Vec2 slide = c.point({0.05f, 0});
    sheet.setPosition(sheet.position() - slide);
    sheet.setOpacity(0);
    sheet.runAction(
        sequence(delay(1 / 6.f), spawn(easeSineInOut(moveBy(5 / 6.f, slide)), easeSineInOut(fadeIn(5 / 6.f)))));
}

// The button starts invisible and is fully shown after one second, together with the end of the
// sheet's slide. Its callback needs no `this`: popupUpgradeLayout() is static and finds the
// waiting sheet by name.
void ChoosePartLayout_UI::createOpenUpgradeBtnLayout() {
    Layout& button = Canvas(*page()).panel("openUpgradeBtn",
                                           {.at = {1.003f, 0.272f}, .height = 0.11f, .width = 0.143f, .opacity = 0},
                                           [] { popupUpgradeLayout(); });
    const Canvas c(button);
    c.picture("bg", "ChoosePartLayout_openUpgradeBtn.png", {.at = {0.072f, 0.055f}, .height = 0.11f});
    c.text("label", getLanTextByCode("gui_Select_Level_Label_Upgrade"),
           {.at = {0.072f, 0.057f},
            .height = 0.052f,
            .font = {Fonts::Round},
            .outline = {1, {177, 100, 94}},
            .shrink = 0.105f});
    button.runAction(sequence(delay(0.5f), fadeIn(0.5f)));
}
