/*
 * Shows the achievements as a scrolling list and claims their rewards from the server. init loads
 * the table and builds the list, and update then looks for replies. A tap on a claimable reward
 * sends 1003; its reply leads to finishAchievement, which asks for the player's state with 1002
 * and puts up the reward window. The list is always rebuilt whole, from the table and the player's
 * current lists. Whether the child "AchievementLayer" exists tells receiveAchievementInfo if there
 * is a list to redraw.
 */
#include "tasks/AchievementLayout_UI.h"

#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/Player.h"
#include "frame/globals/Story.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/StrokedText.h"
#include "net/LinkHooks.h"
#include "net/OpenRequests.h"

namespace {

// The pitch runs from one row's middle to the next, which leaves a gap of 0.03 between rows.
constexpr float RowPitch = 0.21f, RowHeight = 0.18f;
constexpr float ClaimRest = 2, ClaimBlock = 1;
constexpr Color TitleBrown{164, 80, 25}, FinishedRed{229, 112, 96};

void createTitleLabel(const Canvas& c) {
    windowTitle(c, "achievementLabel", getLanTextByCode("gui_Achievement_Title_Achievement"),
                {.at = {0.722f, 0.718f}, .z = 3, .outline = {1, TitleBrown}});
}

// Shows what it holds inside the reward's base.
Canvas clipToReward(const Canvas& c, float height, int z) {
    return c.in(
        c.mask("clip", "AchievementLayout_itemBase.png", {.height = height, .anchor = {0, 0}, .z = z, .threshold = 0}));
}

// A gleam that sweeps across the reward. The picture is anchored at its right edge and starts at x
// 0, so it waits wholly outside the mask. It crosses in 1 s, rests 1.1 s out of sight, jumps back
// and waits 3.9 s: one sweep every 6 s.
void ItemlightAciton(const Canvas& c) {
    const Vec2 start = c.point({0, 0.07f});
    clipToReward(c, 0.14f, 9)
        .picture("btnLight", "AchievementLayout_witheLight.png",
                 {.at = {0, 0.07f}, .height = 0.194f, .anchor = {1, 0.5f}, .opacity = 190})
        .runAction(forever(sequence(moveTo(1, c.point({0.6f, 0.07f})), delay(1.1f), place(start), delay(3.9f))));
}

void badgeIconLightAction(const Canvas& c) {
    for (const Vec2 at : {Vec2{0.166f, 0.136f}, Vec2{0.067f, 0.068f}}) {
        Sprite& spark =
            c.picture("icon", "AchievementLayout_shakeIcon.png", {.at = at, .height = 0.076f, .z = 9, .opacity = 0});
        // The full scale is read here, while the sequence is built, and the spark is shrunk to 0
        // only afterwards. The other way round it would grow to 0 and never show. One twinkle
        // lasts 0.5 + 0.4 + 0.5 = 1.4 s.
        spark.runAction(forever(sequence(spawn(fadeIn(0.5f), scaleTo(0.5f, spark.scale())), delay(0.4f),
                                         spawn(fadeOut(0.5f), scaleTo(0.5f, 0)))));
        spark.setScale(0);
    }
}

void createRewardLayout(Node& window, const Canvas& row, const Achievement& achievement) {
    const bool claimable = achievement.stage == Achievement::Claimable;
    const Canvas::Spec spec{.at = {1.052f, 0.09f}, .height = 0.142f, .width = 0.142f, .z = 4, .rest = ClaimRest};
    // Captures the id and not the achievement, which lives in a vector local to
    // createAchievementLayer and is gone by the time of a tap. The window may be held by
    // reference, since the row is part of it.
    const auto claim = [&window, id = achievement.info->ID] {
        // While a claim for this same id awaits its answer, further taps do nothing, so one reward
        // isn't asked for twice.
        if (isAnswerOwed(&window, 1003, std::to_string(id))) return;
        requestFor(&window, 1003, id);
        utils::blockTouch(nullptr, ClaimBlock);
    };
    // Only a claimable reward takes taps; the others get a plain box in the same place.
    const Canvas c(claimable ? row.panel("reward", spec, claim) : row.box("reward", spec));
    c.picture("itemBase", "AchievementLayout_itemBase22.png", {.at = {0.071f, 0.071f}, .height = 0.142f, .z = 1});
    c.picture("itemSpr", "AchievementLayout_diamondIcon.png", {.at = {0.071f, 0.08f}, .height = 0.08f, .z = 3});
    c.text("tileNumLabel", "X" + std::to_string(achievement.info->reward),
           {.at = {0.124f, 0.032f},
            .height = 0.03f,
            .anchor = {1, 0.5f},
            .z = 4,
            .font = {Fonts::Plain, 10},
            .color = {241, 237, 203},
            .outline = {2, {172, 122, 0}}});
    if (claimable) {
        // The gleam belongs to the reward, but the sparks are placed around the badge, so they
        // need the row's canvas.
        ItemlightAciton(c);
        badgeIconLightAction(row);
    } else {
        // Black at 153 of 255, so 60 percent, cut to the shape of the base. At z 8 it also covers
        // the icon and the number.
        clipToReward(c, 0.142f, 8)
            .fill("dimming", {0, 0, 0, 153}, {.height = 0.142f, .width = 0.142f, .anchor = {0, 0}});
    }
}

void createRow(Node& window, const Canvas& c, const Achievement& achievement) {
    const Canvas small = c.with({Fonts::Plain, 10});
    const TaskProgress& progress = achievement.progress;
    c.picture("achievementCaseSpr", "AchievementLayout_achievementFrameBase22.png",
              {.at = c.middle(), .height = RowHeight});
    // Claimable and rewarded rows come from sortTaskVec with the goal as their progress, so their
    // bar is full.
    c.bar("progressSpr", "AchievementLayout_loadingBarBase22.png", progress.percent(),
          {.at = {0.554f, 0.064f}, .height = 0.033f, .z = 3});
    c.picture("progressCase", "AchievementLayout_progressCase.png",
              {.at = {0.554f, 0.064f}, .height = 0.0455f, .z = 4});
    c.text("createName", achievement.info->des,
           {.at = {0.554f, 0.12f},
            .height = 0.049f,
            .z = 3,
            .color = {255, 251, 241},
            .outline = {2, {210, 94, 87}},
            .shrink = 0.615f});
    small.text(
        "progressLabel", std::to_string(progress.reached) + " / " + std::to_string(progress.goal),
        {.at = {0.554f, 0.064f}, .height = 0.03f, .z = 3, .color = {240, 100, 91}, .outline = {2, {255, 250, 245}}});
    c.picture("achievementSpr",
              achievement.stage == Achievement::InProgress ? "AchievementLayout_badgeIcon22.png"
                                                           : "AchievementLayout_badgeIconBase22.png",
              {.at = {0.111f, 0.088f}, .height = 0.157f, .z = 2});
    // The reward's place is filled in one of two ways: a reward still to be had is drawn by
    // createRewardLayout, a taken one gets the words below.
    if (achievement.stage != Achievement::Rewarded) return createRewardLayout(window, c, achievement);

    const std::string finished = getLanTextByCode("gui_Achievement_Label_Finished");
    // The same words twice in one place: the upper ones have a thin white outline, the lower ones
    // a wider red one that shows around it, which makes a double border.
    small.text("finishLabel", finished,
               {.at = {1.052f, 0.086f}, .height = 0.042f, .z = 3, .color = FinishedRed, .outline = {1, White}});
    small.text("finishLabel2", finished,
               {.at = {1.052f, 0.086f}, .height = 0.042f, .z = 2, .outline = {2, FinishedRed}});
}

}  // namespace

bool AchievementLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    setContentSize(Canvas(*this).size(1.372f, 0.864f));
    // Must come before createAchievementLayer, which draws with the loaded pictures and goes
    // through allAchievementVec.
    loadFixedResources();
    scheduleUpdate();
    createAchievementLayer();
    setTouchEnabled(true);
    return true;
}

void AchievementLayout_UI::loadFixedResources() {
    // loadAssets takes no argument, so the group has to be set before the call.
    _atlasGroup = "AchievementLayout";
    loadAssets();
    allAchievementVec = readAchievementInfoJsonFile(languageFile("Achievementinfo"));
}

void AchievementLayout_UI::createAchievementLayer() {
    // Removing the former layer first lets this method serve for every redraw as well as for the
    // first one.
    removeChild("AchievementLayer");
    const Canvas c(Canvas(*this).box("AchievementLayer", {.at = {0.686f, 0.432f}, .height = 0.766f, .width = 1.4f}));
    c.picture("achievementBaseSpr", "AchievementLayout_bgBase22.png", {.at = {0.696f, 0.3545f}, .height = 0.709f});
    createTitleLabel(c);
    ScrollView& view = c.scroll("svAchievement", {.at = {0.72f, 0.35f}, .height = 0.6f, .width = 1.294f, .z = 9});
    c.button("closeBtn", "AchievementLayout_closeBtn22.png",
             {.at = {1.352f, 0.668f}, .height = 0.1015f, .z = 9, .zoom = true, .sound = Sounds::HideWindow},
             [this] { vanish(showHubInterface); });

    const std::vector<Achievement> rows = sortTaskVec(allAchievementVec);
    // One pitch for each row but the last, which adds its own height: 5 rows make 4 × 0.21 + 0.18
    // = 1.02. The count becomes a float before 1 is taken off, since an unsigned 0 would wrap
    // around to a huge height.
    view.setInnerSize(c.size(1.294f, (float(rows.size()) - 1) * RowPitch + RowHeight));
    const Canvas list(c.in(view).box("myWorkLayout", {.anchor = {0, 0}, .z = 2}));
    for (size_t i = 0; i < rows.size(); ++i) {
        // Rows are counted down from the top, while y runs upwards. Row 0 has its middle 0.09
        // below the upper edge, row 2 has it 0.09 + 0.42 = 0.51 below.
        const Vec2 at{list.middle().x, list.room().height - RowHeight / 2 - RowPitch * float(i)};
        createRow(
            *this,
            list.in(list.box("myLayout" + std::to_string(i), {.at = at, .height = RowHeight, .width = 1.15f, .z = 1})),
            rows[i]);
    }
}

void AchievementLayout_UI::consumeServerMsg() {
    // A claim that stays unanswered leaves open whether the server took it, so the state is asked
    // for again.
    takeReplies(this, {{10021, [this](const Reply& r) { receiveAchievementInfo(r); }, 7},
                       {.id = 10031,
                        .handle = [this](const Reply& r) { finishAchievement(r); },
                        .unanswered = [] { request(1002); }}});
}

// While a reward shows, the list isn't there, and comes back with this.
void AchievementLayout_UI::receiveAchievementInfo(const Reply& reply) {
    // Read even when the list is away, because the list that comes back after the reward is drawn
    // from the state as it is then.
    linkHooks.readState(reply);
    if (reply.ok() && child("AchievementLayer")) createAchievementLayer();
}

// The list makes way for the reward, and comes back as the server has told it meanwhile.
void AchievementLayout_UI::finishAchievement(const Reply& reply) {
    if (!reply.ok()) return;
    // Sent before the reward window is tried, so the list gets its fresh state even if no window
    // opens.
    request(1002);
    g_main_refreshStamina = true;
    request(200);
    AudioMgr::playEffect(Sounds::Click);

    ActivityGetRewardLayout* const reward =
        ActivityGetRewardLayout::popupGetRewardWindow({.diamonds = reply.integer(4)});
    // Without a reward window nothing would bring the list back, so it is left in place and the
    // reply to 1002 redraws it.
    if (!reward) return;
    removeChild("AchievementLayer");
    // The callback uses this window, which may be gone by the time the reward is closed; hence
    // whileOnStage.
    reward->setOnCloseCb(whileOnStage(*this, [this] {
        AudioMgr::playEffect(Sounds::ShowWindow);
        createAchievementLayer();
    }));
}
