// The main line: a map with a card for each shop, and below it the task in hand.
#include "data/level/LevelDefinitions.h"
#include "engine/base/Log.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/windows/Popups.h"
#include "net/OpenRequests.h"
#include "tasks/TaskLayout.h"

namespace {

// A shop's id and the place of its card on the map page.
struct ShopOnMap {
    int shop;
    Vec2 at;
};

// The order matters: it numbers the cards, which sets the order in which they pop up, and the
// first entry is selected when the current shop isn't on the page. Ids need not be consecutive.
const std::vector<ShopOnMap> FirstPage{
    {1, {0.162f, 0.402f}}, {3, {0.28f, 0.635f}},  {4, {0.417f, 0.484f}}, {5, {0.606f, 0.63f}},
    {6, {0.648f, 0.378f}}, {7, {0.845f, 0.539f}}, {8, {1.044f, 0.381f}}, {9, {1.026f, 0.634f}},
};
// `pageOfCurrentShop` looks a shop up here; one that is in neither list counts as being on the
// first page.
const std::vector<ShopOnMap> SecondPage{
    {10, {0.172f, 0.393f}}, {13, {0.276f, 0.627f}}, {11, {0.407f, 0.472f}}, {14, {0.662f, 0.377f}},
    {15, {0.605f, 0.623f}}, {16, {1.022f, 0.38f}},  {17, {0.911f, 0.591f}},
};

constexpr Color Locked{166, 166, 166}, Selected{255, 0, 0}, StarOutline{193, 67, 35};
constexpr float SelectedWidth = 0.004f;
constexpr float ClaimRest = 2;

void tip(const char* key) { GlobalTipsLayer(getLanTextByCode(key)); }

const GameShopDataMgr& shops() { return *GameShopDataMgr::getInstance(); }

// Where the task in hand stands, whatever map the player is on.
int pageOfCurrentShop() { return std::ranges::count(SecondPage, shops().getCurShop(), &ShopOnMap::shop) > 0 ? 1 : 0; }

// An open shop shows the stars from its progress and how many levels are passed. A closed one
// shows the number from `getUnlockShopStar` in the same spot and stops there.
void showStars(const Canvas& c, int shop, bool open) {
    const ShopProgress progress = getShopProgress(shop);
    Node& star = c.picture("shopStar", "TaskLayout_main_shopStar.png", {.at = {0.064f, 0.162f}, .height = 0.032f});
    Node& stars = c.text("starNum", std::to_string(open ? progress.stars : getUnlockShopStar(shop)),
                         {.at = {0.104f, 0.16f}, .height = 0.032f, .outline = {2, StarOutline}});
    if (!open) return;
    c.row({&star, &stars}, 0.01f);
    c.picture("progressBg", "TaskLayout_main_shopProgressBg.png", {.at = {0.09f, 0.018f}, .height = 0.033f});
    c.text("progress", utils::intVecJoin({progress.passed, LevelsPerShop}, "/"),
           {.at = {0.091f, 0.017f}, .height = 0.025f, .color = {204, 99, 73}});
    // The second row of stars appears with the first hard star, so a shop without any doesn't show
    // a zero.
    if (progress.hardStars == 0) return;
    c.row({&c.picture("shopHardStar", "star_p.png", {.at = {0.064f, 0.132f}, .height = 0.032f}),
           &c.text("hardStarNum", std::to_string(progress.hardStars),
                   {.at = {0.082f, 0.129f}, .height = 0.032f, .outline = {2, StarOutline}})},
          0.01f);
}

void showProgressAndReward(const Canvas& c, const MainTaskClass& task) {
    const TaskProgress progress = getMainTaskProgress(task);
    c.picture("progressBg", "TaskLayout_main_progressBg.png", {.at = {0.421f, 0.108f}, .height = 0.048f, .z = 1});
    c.bar("progressBar", "TaskLayout_main_progressBar.png", progress.percent(),
          {.at = {0.421f, 0.108f}, .height = 0.044f});
    c.text(
        "progress", task.des + progress.text(),
        {.at = {0.423f, 0.108f}, .height = 0.039f, .color = {240, 100, 91}, .outline = {2, White}, .shrink = 0.578f});
    // Drawn as a button but given no action: a main task is claimed through `goBtn` below it.
    c.button("rewardBtn", "TaskLayout_main_rewardFrame.png", {.at = {0.91f, 0.103f}, .height = 0.147f}, {});
    c.picture("rewardIcon", "diamond.png", {.at = {0.908f, 0.112f}, .height = 0.06f});
    c.text("rewardNum", "x" + std::to_string(task.rewardDiamond),
           {.at = {0.969f, 0.06f}, .height = 0.035f, .anchor = {1, 0.5f}, .outline = {2, {172, 122, 0}}});
}

}  // namespace

void TaskLayout::createMainTaskLayout() {
    const Canvas c = beginPage();
    // The arrows must exist before the map is drawn, since `createMainTaskShopMapLayout` looks
    // them up by name to show or hide them.
    c.button("leftArrow", "TaskLayout_main_arrow.png", {.at = {0.034f, 0.507f}, .height = 0.111f},
             [this] { createMainTaskShopMapLayout(0); });
    c.button(
        "rightArrow", "TaskLayout_main_arrow.png", {.at = {1.168f, 0.507f}, .height = 0.111f, .mirrored = true},
        [this] { shouldMapShopShow(_mainTasks) ? createMainTaskShopMapLayout(1) : tip("gui_newAreaInPreparation"); });
    createMainTaskShopMapLayout(pageOfCurrentShop());
}

// Draws page 0 or 1 and selects a shop on it. Only the map is replaced; the arrows belong to the
// page and stay.
void TaskLayout::createMainTaskShopMapLayout(int page) {
    Node& content = tabContent();
    content.child("leftArrow")->setVisible(page != 0);
    content.child("rightArrow")->setVisible(page != 1);
    detectAndRemoveChild(&content, "mapLayout");
    const Canvas c(Canvas(content).box("mapLayout", {.z = 1}));
    c.picture("map", "TaskLayout_main_map" + std::to_string(page) + ".png", {.at = {0.602f, 0.502f}, .height = 0.465f});

    // The shop that the player works on, or else the page's first.
    std::pair<Node*, int> chosen;
    // Counts places on this page, not shop ids: on the second page shop 10 gets card 0 and shop 13
    // card 1.
    int place = 0;
    for (const auto& [shop, at] : page == 0 ? FirstPage : SecondPage) {
        Layout& card = createMainTaskShopLayout(c, "mainTaskShopLayout" + std::to_string(place++), shop, at);
        // The first card is taken because nothing is chosen yet, and gives way only to the current
        // shop. With shop 5 current, page 0 chooses 1 and then 5; with shop 14 current it stays at
        // 1.
        if (!chosen.first || shop == shops().getCurShop()) chosen = {&card, shop};
    }
    // Calls the selection directly, past the checks in the card's own click, so a locked first
    // shop is selected without a tip. It counts on the page having at least one shop.
    onClickMainTaskShop(*chosen.first, chosen.second);
}

Layout& TaskLayout::createMainTaskShopLayout(const Canvas& map, const std::string& name, int shop, Vec2 at) {
    const std::string picture = "TaskLayout_shop" + std::to_string(shop) + ".png";
    // A shop without a picture counts as not made yet, whatever its unlock state. One with a
    // picture is either open, or shown darkened with a lock and its stars.
    const bool exists = frames::has(picture), open = shops().isShopUnlocked(shop);
    Layout& card = map.panel(name, {.at = at, .height = 0.178f, .width = 0.183f});
    // The handler holds `card` by reference, which is sound because the card itself keeps the
    // handler. The rest is copied, since the locals are gone by the time of a tap.
    card.onClick([=, this, &card] {
        !exists ? tip("gui_comingSoon") : !open ? tip("gui_Unlock_Float_Finish") : onClickMainTaskShop(card, shop);
    });

    const Canvas c(card);
    if (exists && shop == shops().getCurShop()) {
        // Sixty degrees a second, so a full turn takes six seconds.
        c.picture("light", "TaskLayout_main_light.png", {.at = {0.092f, 0.089f}, .height = 0.449f})
            .runAction(forever(rotateBy(1, 60)));
    }
    c.picture("shop", exists ? picture : "TaskLayout_shopLocked.png",
              {.at = {0.09f, 0.089f}, .height = 0.2f, .tint = exists && !open ? Locked : White});
    if (exists && !open) c.picture("lock", "TaskLayout_main_lock.png", {.at = {0.091f, 0.092f}, .height = 0.052f});
    if (exists) showStars(c, shop, open);
    return card;
}

void TaskLayout::onClickMainTaskShop(Node& card, int shop) {
    log::debug("点击主线任务地图上id:%d", shop);
    // The earlier picture may have gone with its map page, hence the weak pointer. Clearing before
    // setting also makes a second tap on the same card come out right.
    if (const auto before = _selectedShop.lock()) before->setOutline(Selected, 0);
    Sprite& picture = *card.child<Sprite>("shop");
    // The width is divided by the picture's scale so that the outline looks equally thick on each
    // card: at scale 0.5 it is set twice as wide.
    picture.setOutline(Selected, SelectedWidth * unitHeight() / picture.scale());
    _selectedShop = picture.weak<Sprite>();

    // Tasks are offered in the current shop alone; another shop gets the panel without a task.
    if (shop != shops().getCurShop()) return createMainTaskDetailLayout(nullptr, false, shop);
    const auto unclaimed = getAnUnclaimedMainTask(_mainTasks, _unclaimed);
    // A finished task whose reward is still waiting goes before the ongoing one. `claimable` is
    // therefore true only with a task present, which the button below relies on. If there is
    // neither, the panel falls back to free play.
    createMainTaskDetailLayout(unclaimed ? unclaimed : getOngoingMainTask(_mainTasks), unclaimed != nullptr, shop);
}

// Without a task it offers free play in that shop.
void TaskLayout::createMainTaskDetailLayout(const std::shared_ptr<MainTaskClass>& task, bool claimable, int shop) {
    // Each selection builds the panel anew, so the old one has to go first. It hangs on the page
    // rather than on the map, and so isn't removed with a map page.
    tabContent().removeChild("mainTaskDetailLayout");
    const Canvas c(
        Canvas(tabContent())
            .panel("mainTaskDetailLayout", {.at = {0.602f, 0.128f}, .height = 0.212f, .width = 1.067f, .z = 3}));
    c.picture("bg", "TaskLayout_main_taskDetailBg.png", {.at = {0.534f, 0.106f}, .height = 0.212f});
    c.picture("titleBg", "TaskLayout_main_taskTitleBg.png", {.at = {0.219f, 0.214f}, .height = 0.054f});
    c.picture("bear", "TaskLayout_main_bear.png", {.at = {1.06f, 0.21f}, .height = 0.103f});
    c.text("title", task ? task->title : getLanTextByCode("gui_freeManange"),
           {.at = {0.215f, 0.214f}, .height = 0.046f, .shrink = 0.29f});
    c.text("desc", task ? task->info : getLanTextByCode("gui_noTaskThisShop"),
           {.at = {0.421f, 0.162f},
            .height = 0.042f,
            .color = {255, 251, 241},
            .outline = {2, {210, 95, 88}},
            .shrink = 0.809f});
    if (task) showProgressAndReward(c, *task);
    // The handler copies the shared pointer, so the task lives as long as the button, even though
    // `task` was passed by reference.
    c.button("goBtn", claimable ? "TaskLayout_btnOrange.png" : "TaskLayout_btnOrangeDeeper.png",
             {.at = {0.418f, 0.048f}, .height = 0.059f, .rest = claimable ? ClaimRest : 0}, [=, this] {
                 claimable ? onClickClaimGetMainTaskRewardBtn(*task) : onClickMainTaskGoBtn(task.get(), shop);
             });
    c.text("goTxt", getLanTextByCode(claimable ? "gui_Topup_Rebate_Label_Received" : "gui_Task_Btn_Go"),
           {.at = {0.421f, 0.048f}, .height = 0.049f, .outline = {2, {147, 34, 0}}, .shrink = 0.2f});
}

void TaskLayout::onClickClaimGetMainTaskRewardBtn(const MainTaskClass& task) {
    // Asked without an id, so one main claim at a time is let through, whichever task it is for.
    if (isAnswerOwed(this, 1009)) return;
    log::debug("领取主线任务奖励");
    // Touches come back with `receiveMainReward`, whether the claim succeeds or fails, or after
    // the time limit if no answer arrives.
    blockUntilReply();
    requestFor(this, 1009, task.ID);
}

void TaskLayout::onClickMainTaskGoBtn(const MainTaskClass* task, int shop) {
    if (!task) return goToShop(shop);
    // A target reads shop, dash, level: "3-12" sets level 12 and goes to shop 3. With fewer than
    // two numbers the tap does nothing.
    const std::vector<int> target = utils::strSplitToInt(task->target, "-");
    if (target.size() < 2) return;
    g_game_lvl = target[1];
    goToShop(target[0]);
}

// The checks run from the general to the particular, and the first that fails gives its tip and
// leaves the window open. A shop must have a tile, lie on the current map and be unlocked.
void TaskLayout::goToShop(int shop) {
    if (shop == 0) shop = getContinueGameShop();
    if (shops().getTileIdById(shop) == -1) return tip("gui_comingSoon");
    if (!shops().isShopInCurMap(shop)) return tip("gui_shopNotInCurMap");
    if (!shops().isShopUnlocked(shop)) return tip("gui_shopLocked");
    // The choice is written when the closing animation has played, just before the window is
    // removed. If the window is already closing, `closeLayout` drops this callback and the globals
    // stay as they were.
    closeLayout([shop] {
        g_refreshPlayerStageLvlInfo = false;
        g_game_stage = shop;
        g_gameShopStageChoosenOpen = shops().getTileIdById(shop);
    });
}
