/*
 * Runs both festival windows from one class: a Kind holds what differs, and the subclasses add the
 * tiers and how the figure first stands. begin reads count and flags from the kind's globals and
 * draws the content. A tap on a claimable tier sends a request, update collects the reply, and
 * receiveClaim stores the new flags before it shows the gains. When that reward window closes,
 * rewardBtnTouch redraws the tier, feeds the figure and opens the next tier if the count reaches
 * it. Tiers are claimed in order, so the single number _claimedTiers stands for the flags.
 */
#include "events/festival/CollectionFestival.h"

#include "data/Records.h"
#include "engine/base/Log.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/AudioMgr.h"
#include "net/OpenRequests.h"
#include "net/SharedReplies.h"

// The count and the flags are references to globals, so a Kind made at startup still gives their
// present values whenever readState runs. The window keeps a reference to its Kind, which
// therefore has to outlive it; the two below last as long as the program.
struct CollectionFestival::Kind {
    EventFrame frame;
    int activity;
    const int& count;
    std::string& claimedFlags;
    // The reply is numbered ten times this plus 1: 901 is answered by 9011.
    int claimRequest;
    size_t replyFields;  // the last is the new flags
    bool givesLooks;     // outfits, pets and frames
    Vec2 boardAt;
    float boardHeight;
    bool hasCountBoard;  // and a cloud
    Color periodColor, periodRim;
    const char* figure;
    Vec2 figureAt;
    const char* countKey;
};

namespace {

// The feedings of the one figure and the steps of the other play on this track, so a new animation
// takes the place of the one before.
constexpr int FeedingTrack = 1;

// Both kinds use the same IceCreamDay picture names; the atlas group and the language atlas given
// here are what differ.
EventFrame frameOf(const char* atlasGroup, const char* languageAtlas, const char* task, const char* explanation) {
    return {.atlasGroup = atlasGroup,
            .languageAtlas = languageAtlas,
            .task = task,
            .rules = {"IceCreamDay_descWindow_bg.png",
                      "IceCreamDay_descWindow_dashLine.png",
                      "IceCreamDay_confirmWindow_closeBtn.png",
                      "gui_Activtiy_3_Title_Explanation",
                      {{explanation}},
                      Sounds::ShowWindow,
                      Sounds::HideWindow},
            .shieldOpacity = 128,
            .shieldSeconds = 0.5f};
}

const CollectionFestival::Kind iceCreamDay{
    .frame = frameOf("IceCreamDay", "IceCreamDayLayout_Lan", "ActivityIceCreamDay", "gui_Activity_3_Label_Explanation"),
    .activity = 6,
    .count = g_iceCream_partNum,
    .claimedFlags = g_iceCream_finishBase,
    .claimRequest = 901,
    .replyFields = 10,
    .givesLooks = false,
    .boardAt = {0.9025f, 0.459f},
    .boardHeight = 0.9025f,
    .hasCountBoard = false,
    .periodColor = {182, 55, 19},
    .periodRim = {255, 249, 227},
    .figure = "Activity_3_Icecream",
    .figureAt = {0.92f, 0.23f},
    .countKey = "gui_Activtiy_3_Requirement",
};

const CollectionFestival::Kind foodFestival{
    .frame =
        frameOf("QixiFestival", "QixiFestivalLayout_Lan", "ActivityFoodFestival", "gui_Activity_11_Label_Explanation"),
    .activity = 11,
    .count = g_foodFestival_partNum,
    .claimedFlags = g_foodFestival_finishBase,
    .claimRequest = 1016,
    .replyFields = 15,
    .givesLooks = true,
    .boardAt = {0.899f, 0.497f},
    .boardHeight = 0.986f,
    .hasCountBoard = true,
    .periodColor = {255, 234, 161},
    .periodRim = {134, 54, 54},
    .figure = "Activity_FoodFestival",
    .figureAt = {0.894f, 0.263f},
    .countKey = "gui_colorfulStarNum",
};

}  // namespace

CollectionFestival::CollectionFestival(const Kind& kind) : EventWindow(kind.frame), _kind(kind) {}

// The tiers have to be in place before createContent, which takes the fill of the bar and the
// targets on the buttons from them. False means that the window could not be set up, and the init
// of the subclass then stops too.
bool CollectionFestival::begin(FestivalTiers tiers) {
    if (!EventWindow::init()) return false;
    _tiers = std::move(tiers);
    readState();
    AudioMgr::playEffect(Sounds::ShowWindow);
    createContent();
    scheduleUpdate();
    return true;
}

void CollectionFestival::readState() {
    _partNum = _kind.count;
    _claimedTiers = claimedTiers(_kind.claimedFlags);
}

void CollectionFestival::stateRenewed() {
    readState();
    createRewardBtns();
}

void CollectionFestival::receiveIceInfo(const std::vector<std::string>& fields) {
    if (fields.size() != 6) return;
    // A count that can't be read becomes -1, which lies below a target of 0 or more and so locks
    // the tiers.
    _partNum = utils::safeStoi(fields[4], -1);
    _claimedTiers = claimedTiers(fields[5]);
    createContent();
}

// With one tier claimed and a count that reaches the three targets, tier 1 is Claimed, tier 2
// Claimable and tier 3 Locked, since 3 > 1 + 1. So at most one tier is Claimable at a time, and at
// most one bubble stands open for it.
CollectionFestival::State CollectionFestival::stateOf(int tier) const {
    if (_partNum < _tiers.getTarget(tier) || tier > _claimedTiers + 1) return Locked;
    return tier <= _claimedTiers ? Claimed : Claimable;
}

void CollectionFestival::createContent() {
    const Canvas c = newContent();
    c.picture("bg", "IceCreamDay_bg.png", {.at = _kind.boardAt, .height = _kind.boardHeight});
    c.picture("title", languagePicture("IceCreamDay_title_Lan"), {.at = {0.806f, 0.8f}, .height = 0.3635f});
    createPeriod(c);
    c.button("descBtn", "IceCreamDay_descBtn.png", {.at = {0.935f, 0.827f}, .height = 0.049f},
             [this] { popupDescWindow(); });
    c.button("closeBtn", "IceCreamDay_closeBtn.png",
             {.at = {1.288f, 0.848f}, .height = 0.1045f, .z = 99, .sound = Sounds::Click},
             [this] { disAppearAction(); });
    // New content brings a new figure, so the pointer is set again here, and whoever uses it tests
    // it for null.
    _skeleton = c.figure("iceCream", _kind.figure, "", {.at = _kind.figureAt, .z = 1, .scale = 0.0005f});
    if (_kind.hasCountBoard) {
        c.picture("countBg", "IceCreamDay_countBg.png", {.at = {0.495f, 0.208f}, .height = 0.412f, .z = 1});
        c.picture("cloud", "IceCreamDay_cloud.png", {.at = {1.206f, 0.254f}, .height = 0.238f, .z = 1});
    }
    createCount(c);
    c.picture("progressBg", "IceCreamDay_progressBg.png", {.at = {0.996f, 0.1375f}, .height = 0.028f, .z = 1});
    c.bar("progressBar", "IceCreamDay_progressBar.png", 100 * _tiers.fill(_partNum),
          {.at = {0.996f, 0.1375f}, .height = 0.02f, .z = 1});
    // createARewardBtn looks this box up by its name and uses it without a test, so it has to come
    // before the buttons.
    c.box("rewardLayout", {.at = {1.094f, 0.197f}, .height = 0.22f, .width = 0.644f, .z = 1});
    createRewardBtns();
}

// Sets the letters from right to left, so that the line ends at a fixed place whatever its length.
// A letter takes 0.7 of its scaled width: at width 100 and scale 0.5 it sits 17.5 left of the
// edge, and the edge moves on by 35. The letters overlap, so z falls from count for the first to 1
// for the last, and the earlier one lies on top.
void CollectionFestival::createPeriod(const Canvas& content) const {
    Node& row = content.put("timeLayout", Layout::create(), {.at = {0.94f, 0.827f}, .z = 1});
    const std::vector<std::string> characters = utils::strSplit(periodText(_kind.activity), "");
    const int count = int(characters.size());
    float right = -0.03f * content.unit();
    for (int i = count - 1; i >= 0; --i) {
        Label& letter = Canvas(row).text(
            numbered("time", i), characters[i],
            {.height = 0.046f, .z = count - i, .color = _kind.periodColor, .outline = {3, _kind.periodRim}});
        const float advance = 0.7f * letter.width() * letter.scale();
        letter.setX(right - advance / 2);
        right -= advance;
    }
    bowAString(row, 0.42f * content.unit());
}

void CollectionFestival::createCount(const Canvas& content) const {
    const Canvas c(content.box("Layout", {.at = {0.5725f, 0.244f}, .height = 0.264f, .width = 0.1565f, .z = 1}));
    c.picture("star", "IceCreamDay_star.png", {.at = c.middle() + Vec2{0, 0.0382f}, .height = 0.139f});
    c.text("passNumLabel", getLanTextByCode(_kind.countKey),
           {.at = c.middle() - Vec2{0, 0.058f}, .height = 0.047f, .z = 1, .shrink = 0.2f});
    c.text("num", std::to_string(_partNum),
           {.at = c.middle() - Vec2{0, 0.106f}, .height = 0.0667f, .z = 1, .shrink = 0.08f});
}

void CollectionFestival::createRewardBtns() {
    detectAndRemoveChild(this, RewardFloat::UsualName);  // of a tier that may be claimed by now
    for (int tier = 1; tier <= int(_tiers.all.size()); ++tier) createARewardBtn(tier, stateOf(tier));
}

// Replaces the button of one tier and leaves the others as they are. The number of the state picks
// the background picture: 1 for Claimed, 2 for Claimable, 3 for Locked. A Claimable tier also
// blinks and opens its bubble, which stays.
void CollectionFestival::createARewardBtn(int tier, State state) {
    constexpr Color Dark{51, 51, 51};
    constexpr float Blink = 1 / 3.f;
    Node& row = *find("content/rewardLayout");
    row.removeChild(numbered("item", tier));
    const Canvas c(
        Canvas(row).box(numbered("item", tier),
                        {.at = {0.211f * (tier - 1) + 0.11f, 0.11f}, .height = 0.205f, .width = 0.2005f, .z = 1}));
    // The tap asks stateOf afresh instead of keeping the drawn state, for _claimedTiers changes
    // before the button is redrawn.
    c.button("bg", numberedPicture("IceCreamDay_rewardBg", state), {.at = c.middle(), .height = 0.205f},
             [this, tier] { tapTier(tier, stateOf(tier)); });
    c.picture("icon", numberedPicture("IceCreamDay_material", tier),
              {.at = {c.middle().x, 0.11f}, .height = 0.125f, .z = 1});
    Label& label = c.text(
        "label",
        state == Locked ? std::to_string(_tiers.getTarget(tier))
                        : getLanTextByCode(state == Claimed ? "gui_Activity_3_Btn_Received" : "gui_Activity_3_Btn_Get"),
        {.at = {c.middle().x, 0.042f},
         .height = 0.0427f,
         .z = 1,
         .color = state == Claimable ? Color{190, 58, 18} : Dark,
         .sample = "占个位"});
    if (state != Claimed) label.setOutline(White, 2);
    if (state != Claimable) return;
    // One blink takes four thirds of a second: fade out, stay dark, fade in, stay lit.
    c.picture("light", "IceCreamDay_light.png", {.at = c.middle(), .height = 0.264f, .z = 9})
        .runAction(forever(sequence(fadeOut(Blink), delay(Blink), fadeIn(Blink), delay(Blink))));
    popupFloatWindow(tier, true);
}

void CollectionFestival::tapTier(int tier, State state) {
    if (state != Claimable) return popupFloatWindow(tier, false);
    // Until the answer is in, further taps send nothing, so a tier isn't asked for twice.
    if (isAnswerOwed(this, _kind.claimRequest)) return;
    log::debug("chakan index %s", std::to_string(tier - 1));
    requestFor(this, _kind.claimRequest, tier);
}

void CollectionFestival::popupFloatWindow(int tier, bool keepOpen) {
    AudioMgr::playEffect(Sounds::Click);
    // The tip moves by 0.211 a tier, the same step as the buttons, so it keeps to its own button.
    const RewardFloat bubble(*this, {.tip = {0.88f + 0.211f * (tier - 1), 0.31f},
                                     .beside = keepOpen ? RewardFloat::Stays : RewardFloat::Closes});
    const auto record = findBy(_tiers.all, &IceCreamDay_class::ID, tier);
    const std::vector<RewardRow> rows = record ? record->rows() : std::vector<RewardRow>();
    if (rows.empty()) return;
    // The board grows with the rows: two need 0.146 + 2 * 0.094 = 0.334, and they sit at 0.124 and
    // 0.218.
    bubble.board("IceCreamDay_floatWindow_bg.png", 0.146f + 0.094f * float(rows.size()), 0.4285f);
    for (int i = 0; i < int(rows.size()); ++i)
        bubble.row(i, 0.124f + 0.094f * i, rows[i], {"IceCreamDay_floatWindow_itemBg.png", "item", "numLabel"});
}

void CollectionFestival::update(float) {
    dropStrayLevelStart();
    takeReplies(this, {{_kind.claimRequest * 10 + 1, [this](const Reply& reply) { receiveClaim(reply); }}});
}

void CollectionFestival::receiveClaim(const Reply& reply) {
    static const std::map<std::string, const char*> refusals{
        {"2", "没有该档位奖励可领"}, {"3", "奖励已经被领取"}, {"4", "通关数不够"}};
    if (const auto* why = findIn(refusals, reply.text(1))) log::debug(*why);
    // The exact size is tested before the fields are read by number and the last one is taken as
    // the flags.
    if (!reply.ok() || reply.size() != _kind.replyFields) return;
    // The global gets the flags as well as _claimedTiers, so a later readState agrees with this
    // claim.
    _kind.claimedFlags = reply.fields().back();
    _claimedTiers = claimedTiers(_kind.claimedFlags);
    g_main_refreshStamina = true;

    Gains gains{.diamonds = reply.integer(4),
                .coins = reply.integer(5),
                .stamina = reply.integer(6),
                .staminaMinutes = reply.integer(7),
                .items = reply.text(8)};
    // The ice-cream reply has 10 fields and doesn't reach as far as 12, so the looks are read from
    // the longer reply alone.
    if (_kind.givesLooks) {
        gains.cloth = reply.integer(9);
        gains.pet = reply.integer(10);
        gains.avatarFrame = reply.integer(12);
    }
    ActivityGetRewardLayout* const shown = ActivityGetRewardLayout::popupGetRewardWindow(gains);
    const int tier = reply.askedNumber(0);
    // With no reward window there is no closing to wait for, so the feeding starts at once.
    if (!shown) return rewardBtnTouch(tier);
    // The callback works on this window, so whileOnStage ties it to the window's time on stage.
    shown->setOnCloseCb(whileOnStage(*this, [this, tier] { rewardBtnTouch(tier); }));
}

void CollectionFestival::rewardBtnTouch(int tier) {
    static const std::map<int, int> feedingFrames{{1, 25}, {2, 32}, {3, 30}};
    if (tier < 1) return;  // the window has claimed none
    // The bubble of the claimed tier was opened to stay, so it has to be taken away here.
    detectAndRemoveChild(this, RewardFloat::UsualName);
    createARewardBtn(tier, Claimed);
    AudioMgr::playEffect("se_cookButton_addCheese_tolvane.mp3");
    if (_skeleton) _skeleton->setAnimation(FeedingTrack, numbered("Feeding", tier), false);

    // getTarget gives 0 for a tier that isn't there, which a count of 0 would already reach, so
    // the number of tiers is tested first.
    if (tier >= int(_tiers.all.size()) || _partNum < _tiers.getTarget(tier + 1)) return;
    createARewardBtn(tier + 1, Claimable);
    // createARewardBtn has just opened this bubble, which is why it is used without a test.
    Node& bubble = *child(RewardFloat::UsualName);  // it would cover the feeding
    bubble.setVisible(false);
    // The frames run at 30 a second: the bubble waits 25 / 30, about 0.83 seconds, after the first
    // feeding and 32 / 30, about 1.07, after the second.
    bubble.runAction(sequence(delay(float(lookUp(feedingFrames, tier, 0)) / 30), show()));
}

// --- The two --------------------------------------------------------------------------------------------------------

IceCreamDay::IceCreamDay() : CollectionFestival(iceCreamDay) {}

bool IceCreamDay::init() {
    if (!begin(FestivalTiers::readIceCreamDay_classInfo("IceCreamDay_reward.json"))) return false;
    Skeleton* const sundae = _skeleton;
    if (!sundae) return true;
    // It stands as the last feeding left it, or as the first will find it.
    sundae->setAnimation(FeedingTrack, numbered("Feeding", std::max(claimed(), 1)), false);
    if (claimed() == 0) {
        // The first feeding is started and dropped again after a thousandth of a second, so the
        // figure hardly moves from its beginning.
        utils::runInDelay([sundae] { sundae->clearTracks(); }, 0.001f, sundae);
        return true;
    }
    // At a hundredfold speed, 0.1 seconds pass through 10 seconds of animation, so a feeding up to
    // that length is at its end almost as the window opens. The normal speed has to come back, or
    // the next feeding would flash by.
    sundae->setTimeScale(100);
    utils::runInDelay([sundae] { sundae->setTimeScale(1); }, 0.1f, sundae);
    return true;
}

FoodFestival::FoodFestival() : CollectionFestival(foodFestival) {}

bool FoodFestival::init() {
    if (!begin(FestivalTiers::parseRewardInfo(g_foodFestivalRewardInfo))) return false;
    // Loops the step for the number of claims, "step0" before the first.
    if (_skeleton) _skeleton->setAnimation(FeedingTrack, numbered("step", claimed()), true);
    utils::runInDelay([] { g_currentLayout = "QixiLayout"; }, 1, this);
    return true;
}

// Takes back the name that init sets one second after the opening.
void FoodFestival::closed() { g_currentLayout = "mainScene"; }
