// The window's frame, its ways out, and the small panels over it.
#include "social/RankLayout_Pos.h"

#include "frame/basics/Later.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/Social.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/TaskQueue.h"
#include "frame/services/Visits.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/shieldLayer.h"
#include "net/Message.h"
#include "net/models/RankModel.h"
#include "social/SocialWindow.h"

namespace {

// The task that stands for this window in the queue. Every way out below finishes it, and a new
// one must do so too.
constexpr const char* Task = "Rank";
constexpr const char* PanelSound = "se_ui_btn_1.mp3";

// Indexed by the value of Ranking, so the order has to follow that enum.
constexpr const char* TabKeys[RankingCount] = {"gui_Rank_Tab_Likes", "gui_Rank_Tab_Stars", "gui_Rank_Tab_Challenge",
                                               "gui_Rank_Tab_Town"};

constexpr int RewardColumns = 3;
constexpr float RewardRow = 0.072f;

// A section of the reward panel is as high as its rows need, of which one is always there.
float sectionHeight(const std::vector<std::string>& rewards) {
    // Up to three rewards need 0.1, and four to six need 0.172. A second row is the most it makes
    // room for.
    return 0.1f + (int(rewards.size()) > RewardColumns ? RewardRow : 0);
}

// What is no diamonds leaves its place empty.
void createRewardSection(const Canvas& c, int section, const char* titleKey, const std::vector<std::string>& rewards,
                         float top) {
    constexpr float Column = 0.145f;
    c.text("secondTitleLabel" + std::to_string(section), getLanTextByCode(titleKey),
           {.at = {0.2075f, top - (section == 1 ? 0.036f : 0.037f)}, .height = 0.022f, .z = 1, .color = SocialInk});
    // The width of a full row, by which the rewards are centred. Two stand at 0.19 - 0.0725 and
    // 0.19 + 0.0725. With four, the last goes to the second row and starts at its left, at 0.045,
    // under the first.
    const int columns = std::min(int(rewards.size()), RewardColumns);
    for (int i = 0; i < int(rewards.size()); ++i) {
        const std::vector<std::string> parts = utils::strSplit(rewards[size_t(i)], "-");
        // An entry counts as diamonds only in the form "d-50", which is shown as "x50".
        if (parts.size() != 2 || parts[0] != "d") continue;
        const Vec2 at{0.19f + Column * (float(i % RewardColumns) - float(columns - 1) / 2),
                      top - 0.087f - RewardRow * float(i / RewardColumns)};
        c.picture("diamond", "RankLayout_diamond.png", {.at = at, .height = 0.04f, .z = 1});
        c.text(
            "diamondLabel", "x" + parts[1],
            {.at = at + Vec2{0.03f, 0}, .height = 0.022f, .anchor = {0, 0.5f}, .z = 1, .outline = {1, {53, 15, 15}}});
    }
}

}  // namespace

bool RankLayout_Pos::init() {
    if (!BaseLayout::init()) return false;
    // Set before loadAssets().
    _atlasGroup = "SocialLayout";
    // With the flag off the window exists but stays empty: nothing is loaded or drawn, and init()
    // still succeeds.
    if (!g_rankWindowAppear) return true;
    loadAssets();
    createRankLayer();
    appearSoftly();
    return true;
}

// --- Ways out -----------------------------------------------------------------------------------------------------

void RankLayout_Pos::leave() {
    showHubInterface();
    TaskQueue::getInstance()->finishTask(Task);
    removeFromParent();
}

void RankLayout_Pos::closeBtnTouch() {
    // Touches are blocked first, so that a second tap during the half second of the animation
    // can't start it again and leave twice.
    utils::blockTouch(this, -1);
    // Swells by a tenth, then shrinks and fades at once. The shield is removed before leave(),
    // since it is found beside the window and leave() takes the window off its parent.
    runAction(sequence(easeOut(scaleBy(0.3f, 1.1f), 2), spawn(easeOut(scaleTo(0.2f, 0), 2), easeOut(fadeOut(0.2f), 2)),
                       call([this] { removeShieldBeside(*this), leave(); })));
}

// The visit button of a profile card over the list closes it from outside.
void RankLayout_Pos::closeLayout(std::function<void()> onClosed) {
    TaskQueue::getInstance()->finishTask(Task);
    BaseLayout::closeLayout(std::move(onClosed));
}

// The hub's interface stays out for the visit, but the hub would never come back from it with a task still open.
void RankLayout_Pos::visit(const std::string& userId) {
    // Unlike leave(), this doesn't bring the hub's interface back. The window is removed last:
    // `userId` may belong to the handler of a button inside it, and has to be used before that
    // goes.
    removeShieldBeside(*this);
    askToVisit(userId);
    TaskQueue::getInstance()->finishTask(Task);
    removeFromParent();
}

// --- The frame ----------------------------------------------------------------------------------------------------

void RankLayout_Pos::createRankLayer() {
    // Makes the method repeatable: a change of tab runs it again, and the old layer must not stay
    // beneath the new one.
    removeChild("RankLayout");
    const Canvas c = Canvas(*this).in(Canvas(*this).box("RankLayout", {}));
    c.picture("bg", "SocialLayout_bg.png",
              {.at = {0.87f, 0.48f}, .height = 0.86f, .width = 1.33f, .slices = Thirds, .slicedHeight = 0.42f});
    c.picture("titleBase", "SocialLayout_titleBase.png", {.at = {0.538f, 0.82f}, .height = 0.11f});
    c.text(
        "title", getLanTextByCode("gui_Rank_Title"),
        {.at = {0.538f, 0.831f}, .height = 0.058f, .font = Fonts::Title, .outline = {1, SocialInk}, .shrink = 0.33f});
    c.picture("trophy", "RankLayout_trophy.png", {.at = {0.538f, 0.675f}, .height = 0.19f});
    c.button("closeBtn", "RankLayout_closeBtn222.png",
             {.at = {1.52f, 0.895f}, .height = 0.09f, .z = 5, .zoom = true, .sound = Sounds::HideWindow},
             [this] { closeBtnTouch(); });
    createTabs(c);

    const std::vector<rankInfo> entries = readRanking(_tab);
    const Canvas left =
        c.in(c.box("leftContent", {.at = {0.258f, 0.1f}, .height = 0.48f, .width = 0.56f, .anchor = {}}));
    // The entries are read once and used twice: places below FirstRowPlace get a case on the left,
    // while createRankInfo() is given them all.
    for (const rankInfo& entry : entries)
        if (entry.place < FirstRowPlace) createLeftInfoCase(left, entry);
    createRankInfo(c, entries);
}

void RankLayout_Pos::createTabs(const Canvas& c) {
    for (int i = 0; i < RankingCount; ++i) {
        const Vec2 at{0.935f + 0.15f * float(i), 0.795f};
        const bool chosen = Ranking(i) == _tab;
        c.button("rankBtn" + std::to_string(i), chosen ? "RankLayout_rankBtn222Touch.png" : "RankLayout_rankBtn222.png",
                 {.at = at, .height = 0.07f}, [this, i, chosen] {
                     // Known when the button is built. That is enough, because a change of tab
                     // rebuilds the buttons too; a tap on the open tab thus costs neither a redraw
                     // nor a sound.
                     if (chosen) return;
                     g_rankWindowAppear = true;
                     _tab = Ranking(i);
                     refreshContent();
                 });
        c.text("rankLabel" + std::to_string(i), getLanTextByCode(TabKeys[i]),
               {.at = at, .height = 0.032f, .color = SocialInk, .shrink = 0.125f});
    }
}

void RankLayout_Pos::refreshContent() {
    // Has to come before the scale and opacity are set, or an action still running would overwrite
    // them in the next frame.
    stopAllActions();
    setScale(1);  // a quick tap may have stopped its coming
    setOpacity(255);
    AudioMgr::playEffect(PanelSound);
    createRankLayer();
}

// --- Over the list ------------------------------------------------------------------------------------------------

void RankLayout_Pos::openProfileLayout(const rankInfo& entry) const {
    if (entry.userID == g_userID) return;
    AudioMgr::playEffect("se_playerPageWindow_open_tolvane.mp3");
    // RankModel may hold the player's full details. Failing that, a profile is put together from
    // the row, with "0" for the theme and the skin.
    if (const RankInfo* const known = RankModel::getInstance()->findPlayer(entry.userID)) return showProfile(*known);
    showProfile({.userId = entry.userID,
                 .name = entry.nickname,
                 .avatar = std::to_string(entry.avatar),
                 .avatarFrame = std::to_string(entry.avatarFrame),
                 .profileTheme = "0",
                 .greet = entry.likes,
                 .skin = "0",
                 .coloredName = entry.coloredName});
}

void RankLayout_Pos::createRewardPanel() {
    const std::vector<std::string> first = utils::strSplit(firstRewards, ",");
    // The word "null" stands for no second rewards. Their section is still drawn, with its title
    // and the height of one row.
    const std::vector<std::string> second =
        secondRewards == "null" ? std::vector<std::string>() : utils::strSplit(secondRewards, ",");
    // Four first rewards and no second ones make 0.056 + 0.172 + 0.1 = 0.328.
    const float height = 0.056f + sectionHeight(first) + sectionHeight(second);
    AudioMgr::playEffect(PanelSound);
    const Canvas window = Canvas(*this).with(Fonts::Title);
    // Three times as wide as it is high and above everything else, this panel catches a tap beside
    // the rewards, and removing it takes the rewards along.
    const Canvas over = window.in(window.panel("tempLayout", {.at = window.middle(), .height = 1, .width = 3, .z = 999},
                                               [this] { removeChild("tempLayout"); }));
    const Canvas c = over.in(
        over.panel("tempBaseLayout", {.at = {1.958f, 0.254f}, .height = height, .width = 0.415f, .anchor = {0.5f, 0}}));
    c.picture("base", "RankLayout_rewardBase222.png", {.at = c.middle(), .height = height, .width = 0.45f});
    createRewardSection(c, 1, "gui_Leaderboard_Container_Reward", first, height);
    // Starts where the first section ends, so the two stack whatever the first one's height.
    createRewardSection(c, 2, "gui_Leaderboard_Container_Reward_2", second, height - sectionHeight(first));
}

void RankLayout_Pos::createPortraitDetailInfoCase(const rankInfo& player) {
    constexpr float AddFriendRest = 2;
    // One card at a time: opening another replaces it.
    removeChild("portraitDetailInfoCase");
    const Canvas window(*this);
    const Canvas c = window.in(
        window.panel("portraitDetailInfoCase", {.at = window.middle(), .height = 0.3f, .width = 0.5f, .z = 99}));
    c.picture("bg", "SocialLayout_bg.png",
              {.at = c.middle(), .height = 0.3f, .width = 0.5f, .slices = Thirds, .slicedHeight = 0.3f});
    playerFace(c, "avatar", player.avatar, player.avatarFrame, {.at = {0.11f, 0.2f}, .height = 0.12f});
    playerName(c, player.nickname, player.coloredName,
               {.at = {0.19f, 0.225f}, .height = 0.04f, .anchor = {0, 0.5f}, .shrink = 0.27f});
    scoreBadge(c, "likes", "RankLayout_likes.png", player.likes, {0.21f, 0.17f}, 0.045f);

    // The handlers below run later, when `player` may be gone, so they keep this copy.
    const std::string id = player.userID;
    // Worked out once, when the card is built. The button keeps its colour and its effect until
    // the card is opened again.
    const bool stranger = id != g_userID && !utils::listHas(g_rank_friendList, id);
    Button& add = c.button("btn1", stranger ? "RankLayout_redBtn.png" : "RankLayout_greyBtn.png",
                           {.at = {0.145f, 0.085f}, .height = 0.07f}, [this, id, stranger] {
                               // The exchange sets the lock and tells whether it was set already,
                               // so a second tap within two seconds sends nothing. The lock
                               // belongs to the window, not the card, so opening another card
                               // doesn't lift it. For a friend or the player the test stops
                               // earlier and leaves the lock alone.
                               if (!stranger || std::exchange(_addFriendLocked, true)) return;
                               request(524, id);
                               utils::runInDelay([this] { _addFriendLocked = false; }, AddFriendRest, this);
                           });
    c.title(add, getLanTextByCode("gui_Rank_Btn_AddFriend"), {.height = 0.034f, .outline = {1, SocialInk}});
    Button& go = c.button("btn2", "RankLayout_blueBtn.png",
                          {.at = {0.355f, 0.085f}, .height = 0.07f, .sound = PanelSound}, [this, id] { visit(id); });
    c.title(go, getLanTextByCode("gui_Rank_Btn_Visit"), {.height = 0.034f, .outline = {1, SocialInk}});
}
