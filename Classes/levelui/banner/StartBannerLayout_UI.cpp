/*
 * Builds a strip from the level's definition and lets one sequence on it time the whole opening:
 * it unfolds, starts the skills, waits for the shown one and two seconds more, folds up, and at
 * last sets g_game_start and removes the shield. The figure and the flying icons have sequences of
 * their own, stretched by the same length of the shown skill. The strip's parts must exist before
 * these start, since they are looked up by name.
 */
#include "levelui/banner/StartBannerLayout_UI.h"

#include "frame/basics/Placing.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/windows/shieldLayer.h"
#include "level/rules/Goals.h"

namespace {

constexpr Vec2 Left{0, 0.5f};
constexpr Color Grey{153, 153, 153};

std::string art(const std::string& name) { return "StartBannerLayout_UI_" + name + ".png"; }
std::string words(const std::string& name) { return getLanTextByCode("gui_Start_Screen_Label_" + name); }

std::string conditionIconPng(int goalKind) {
    if (goalKind == Goal::Cups) return art("orderIcon");
    if (goalKind == Goal::Customers) return art("guestIcon");
    return goalKind == Goal::Satisfied ? art("greatIcon") : coinPicture(art("goldIcon"));
}

// The kind is the index, so the order of Names must match the values of the kinds. Kind 1 gives
// "gui_Start_Screen_Label_Order_Limitation", and a kind outside 0 to 3 an empty text.
std::string conditionLabel(int goalKind) {
    constexpr const char* Names[]{"Gold", "Order", "Customer", "Like"};
    return goalKind >= 0 && goalKind < std::ssize(Names) ? words(Names[goalKind] + std::string("_Limitation")) : "";
}

std::string limitIconPng(int limitKind) { return art(limitKind == Limit::Time ? "timeIcon" : "guestIcon"); }

// Whatever is neither Spoiled nor CustomerLeft gets the third picture, Fail::None included.
// flyIcons does ask for that one, but drops the flight because the strip then has no such icon.
std::string failIconPng(int failKind) {
    return art(failKind == Fail::Spoiled        ? "specialCondition3"
               : failKind == Fail::CustomerLeft ? "specialCondition1"
                                                : "specialCondition2");
}

std::string failLabel(int failKind) {
    return words(failKind == Fail::Spoiled        ? "Banned_Overcooked"
                 : failKind == Fail::CustomerLeft ? "Banned_Losing_Customers"
                                                  : "Banned_Waste");
}

}  // namespace

bool StartBannerLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    const auto level = currentLevelDefinition();
    // With no level to announce there is no sequence to open the game later, so it is opened here
    // at once.
    if (!level) {
        g_game_start = true;
        return true;
    }
    loadFixedResources();
    createStartBannerLayout(*level);
    createShieldLayer(this, 0, "shieldLayer", contentSize().center());
    return true;
}

void StartBannerLayout_UI::loadFixedResources() {
    _atlasGroup = "StartBannerLayout";
    _extraAtlases = {"StartBannerLayout_Sprite0"};
    loadAssets();
}

void StartBannerLayout_UI::createStartBannerLayout(const stageLvlInfoClass& level) {
    const std::vector<std::string> rules = utils::strSplit(level.failType, ",");
    // A rule counts when it stands alone: "2" gives 2, while "1,2" or a text that is no number
    // gives Fail::None.
    const int failKind = rules.size() == 1 ? utils::toInt(rules[0]).value_or(Fail::None) : Fail::None;
    const int goal = firstGoalValue(g_game_stageTargetInfo).value_or(level.targetNum);

    // The skills find the limit's number by the path "startBannerLayout/timeNumLabel", so both
    // names must stay in step with ownLimit.
    Layout& strip =
        Canvas(*this).box("startBannerLayout", {.at = {0.889f, 0.486f}, .height = 0.315f, .width = 1.778f, .z = 9});
    const Canvas c(strip);
    c.picture("bgBase", art("startBannerBase222"), {.at = c.middle(), .height = 0.315f, .width = 2.5f, .z = 1});
    c.item("npc", "Game_user_" + g_player_usingSkin + ".png",
           {.at = {-0.3f, 0}, .height = 0.66f, .anchor = {}, .z = 2});

    c.item("conditionIcon", conditionIconPng(level.targetType), {.at = {0.928f, 0.216f}, .height = 0.092f, .z = 2});
    const Label& task = c.text("conditionLabel", conditionLabel(level.targetType),
                               {.at = {0.988f, 0.208f},
                                .height = 0.054f,
                                .anchor = Left,
                                .z = 2,
                                .color = {49, 59, 77},
                                .outline = {1, White}});
    Label& amount = c.text(
        "conditionLabel2", std::to_string(goal),
        {.at = {0, 0.208f}, .height = 0.063f, .anchor = Left, .z = 2, .color = {228, 73, 62}, .outline = {1, White}});
    // The amount's x of 0 is a mere start. Its real place depends on how wide the translated task
    // text is, so this must follow both texts.
    utils::rightTo(&amount, &task, 0.025f * c.unit());

    // With a rule the limit moves right, from 0.953 to 1.215, to leave room for the rule's icon at
    // 0.754 and its text.
    const float x = failKind == Fail::None ? 0.953f : 1.215f;
    c.picture("timeIcon", limitIconPng(level.limitType), {.at = {x, 0.106f}, .height = 0.08f, .z = 2});
    const Label& title = c.text("timeLabel", words(level.limitType == Limit::Time ? "TitleTime" : "TitleGuest"),
                                {.at = {x + 0.047f, 0.11f}, .height = 0.044f, .anchor = Left, .z = 2, .color = Grey});
    Label& limit = c.text("timeNumLabel", std::to_string(level.limitNum),
                          {.at = {0, 0.11f}, .height = 0.05f, .anchor = Left, .z = 2, .color = {41, 62, 84}});
    utils::rightTo(&limit, &title, 0.03f * c.unit());

    if (failKind != Fail::None) {
        c.picture("specialConditionIcon", failIconPng(failKind), {.at = {0.754f, 0.106f}, .height = 0.078f, .z = 2});
        c.text("specialConditionLabel", failLabel(failKind),
               {.at = {0.808f, 0.11f}, .height = 0.044f, .anchor = Left, .z = 2, .color = Grey, .shrink = 0.35f});
    }
    startbanneraction(strip, level.limitType, level.targetType, failKind);
}

void StartBannerLayout_UI::startbanneraction(Node& strip, int limitKind, int goalKind, int failKind) {
    const StartSkills skills = chooseStartSkills(g_game_limitType);
    const float show = skills.shown ? skills.shown->seconds : 0;
    // Takes `skills` by copy, since it runs from the sequence, long after this method and its
    // locals are gone.
    const auto useSkills = [this, skills] {
        if (skills.shown) playAnim(*skills.shown);
        for (const BuffInfo& skill : skills.others) skillWithoutAnim(skill);
    };
    const auto letPlay = [this] {
        g_game_start = true;
        removeChild("shieldLayer");
    };

    strip.setOpacity(0);
    strip.setScaleY(0.5f);
    // The skills start after 0.396 seconds. If the shown one lasts 3, the strip stands 5 seconds
    // more, folds up by 5.693, and play begins at 6.793. During the last 1.1 seconds the strip is
    // invisible but still there, so its labels can be found until removeSelf.
    strip.runAction(sequence(
        delay(0.132f), spawn(fadeIn(0.066f), scaleTo(0.066f, 1, 0.75f)), scaleTo(0.066f, 1, 1.1f),
        scaleTo(0.132f, 1, 1), call(useSkills), delay(show + 2), spawn(fadeTo(0.132f, 150), scaleTo(0.132f, 1, 1.1f)),
        spawn(fadeOut(0.165f), scaleTo(0.165f, 1, 0.5f)), delay(1.1f), call(letPlay), removeSelf()));

    const Canvas c(strip);
    // Slides in a little too far and settles at 0. It leaves 2.324 seconds plus the show after the
    // start, just ahead of the strip, which begins to fold at 2.396 plus the show.
    strip.child("npc")->runAction(sequence(delay(0.165f), spawn(fadeIn(0.244f), moveTo(0.244f, c.point({0.06f, 0}))),
                                           moveTo(0.165f, {}), delay(show + 1.75f),
                                           spawn(fadeOut(0.198f), moveBy(0.198f, c.point({0.05f, 0})))));
    flyIcons(strip, limitKind, goalKind, failKind, show);
}

// Copies of the strip's icons go to their places in the level's top panel.
void StartBannerLayout_UI::flyIcons(const Node& strip, int limitKind, int goalKind, int failKind, float wait) {
    struct Flight {
        const char *name, *source;
        std::string picture;
        float height, landingHeight;
        std::optional<Vec2> bend;
        Vec2 target;
    };
    const Flight flights[]{
        {"conditionIcon1", "timeIcon", limitIconPng(limitKind), 0.08f, 0.08f, std::nullopt, {1.365f, 0.95f}},
        {"conditionIcon",
         "conditionIcon",
         conditionIconPng(goalKind),
         0.08f,
         0.07f,
         Vec2{0.95f, 0.755f},
         {0.83f, 0.96f}},
        {"specialConditionIcon",
         "specialConditionIcon",
         failIconPng(failKind),
         0.1f,
         0.064f,
         Vec2{0.65f, 0.755f},
         {0.524f, 0.945f}},
    };
    constexpr float Travel = 0.462f, Beat = 0.099f;
    const Canvas c(*this);
    for (const Flight& flight : flights) {
        const Node* const source = strip.child(flight.source);
        // Without a rule the strip has no specialConditionIcon, and that flight falls away here.
        if (!source) continue;
        // The source's position counts from the strip's corner. A strip centred at 0.486 and 0.315
        // high has its lower edge at about 0.33, which is added. `from` is in unit heights, as the
        // item wants it, but `to` is already converted for the actions.
        const Vec2 from = source->position() / c.unit() + Vec2{0, 0.33f}, to = c.point(flight.target);
        // The copy belongs to this layout and not to the strip, so it neither fades nor folds with
        // it.
        Sprite& icon =
            c.item(flight.name, flight.picture, {.at = from, .height = flight.height, .z = 10, .opacity = 0});
        // Keeps the picture's own scale in proportion: for the goal's icon, 0.07 / 0.08 makes it
        // 0.875 of its size at the start.
        const float landed = icon.scale() * flight.landingHeight / flight.height;
        ActionPtr way = flight.bend ? bezierTo(Travel, c.point(from), c.point(*flight.bend), to) : moveTo(Travel, to);
        icon.runAction(sequence(delay(wait), fadeIn(0), spawn(std::move(way), scaleTo(Travel, landed)),
                                scaleTo(Beat, 0.9f * landed), scaleTo(Beat, 1.2f * landed), scaleTo(Beat, landed),
                                fadeOut(0.4f), removeSelf()));
    }
}
