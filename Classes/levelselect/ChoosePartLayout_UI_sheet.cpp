// The chosen level's sheet: its limit, goal and star targets, the props, and Start.
#include "data/level/LevelKinds.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/player/Activities.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "levelselect/ChoosePartLayout_UI.h"
#include "levelselect/Look.h"
#include "net/OpenRequests.h"

namespace {

constexpr int ShowStartStep = 12;

struct ComboLook {
    const char* icon;
    Color outline;
};
// A hard target has its own look whatever its length. Otherwise 3 takes the first look, 5 or 8 the
// second, and 9 or more the third.
ComboLook comboLook(int length, bool isHard) {
    if (isHard) return {"goalTrait4-4.png", {201, 82, 193}};
    if (length == 3) return {"goalTrait4-1.png", {31, 69, 126}};
    if (length < 9) return {"goalTrait4-2.png", {91, 31, 126}};
    return {"goalTrait4-3.png", {112, 40, 0}};
}

// The four parts are made at x 0 and then spread as one centred row, so the brackets close around
// an amount of any width. setNodesHCenter() works in the nodes' own units, hence the factor
// unit().
void createGoalRow(const Canvas& c, int kind, int amount) {
    constexpr float Y = 0.695f;
    const Canvas::Spec words{.at = {0, Y}, .height = 0.042f, .z = 2, .font = {Fonts::Title}, .color = look::Brown};
    c.picture("goalInfoBase", "ChoosePartLayout_goalInfoBase2.png", {.at = {0.318f, Y}, .height = 0.07f, .z = 1});
    utils::setNodesHCenter(
        {&c.text("secondTitleLabel1", getLanTextByCode("gui_Select_Level_Label_Goal") + ":[", words),
         &c.item("goalLogo", levels::goalIcon(kind, levels::shopCoin()), {.at = {0, Y}, .height = 0.05f, .z = 2}),
         &c.text("goalNumLabel", "+" + std::to_string(amount),
                 {.at = {0, Y}, .height = 0.046f, .z = 2, .outline = {2, look::Amber}}),
         &c.text("secondTitleLabel2", "]", words)},
        0.008f * c.unit(), 0.318f * c.unit());
}

// A bubble that stays while the finger does.
void holdBubble(Node& sheet, const char* name, Widget::Press press, Vec2 at, const std::string& text) {
    // The end or the cancelling of a touch removes the bubble. Other phases than Began change
    // nothing, and the test for an existing child keeps a second touch from stacking another
    // bubble of the same name.
    if (press == Widget::Press::Ended || press == Widget::Press::Cancelled) sheet.removeChild(name);
    if (press != Widget::Press::Began || sheet.child(name)) return;
    const Canvas c(Canvas(sheet).box(name, {.at = at, .height = 0.148f, .width = 0.24f, .z = 9}));
    c.picture("windowBase", "ChoosePartLayout_goalTraitWindow222.png", {.at = c.middle(), .height = 0.148f});
    c.text("wordLabel", text,
           {.at = {0.12f, 0.088f},
            .height = 0.026f,
            .z = 1,
            .color = {204, 75, 68},
            .align = Align::Center,
            .wrap = 0.185f});
}

}  // namespace

// Builds the sheet for any stage and level passed in, which is how setGameContinueLayout() uses it
// without the level list. It may be called repeatedly, since the former sheet is removed first.
void ChoosePartLayout_UI::createPartInfoPart(int stage, int level) {
    const PlayerStageLvlInfo record = levels::getPlayerStageLvlInfoByID(stage, level);
    const auto found = levels::definition(stage, level);
    // A level without a definition yields a default-made one, so the sheet is still built.
    const stageLvlInfoClass definition = found ? *found : stageLvlInfoClass{};
    const std::vector<levels::StarTarget> targets = levels::starTargets(definition.targetInfo);
    // The first star's target serves as the level's goal and as the measure for the grade. Without
    // targets the goal row falls back to `targetNum`, and the grade is asked with 0.
    const int firstTarget = targets.empty() ? 0 : targets.front().value;

    page()->removeChild("partInfoLayout");
    const Canvas c(
        Canvas(*page()).box("partInfoLayout", {.at = {0.944f, 0.432f}, .height = 0.846f, .width = 0.682f, .z = 1}));
    c.picture("rightInfoBase", "ChoosePartLayout_rightInfoBase22.png",
              {.at = {0.314f, 0.423f}, .height = 0.8375f, .z = 1});
    c.picture("rightLogo", "ChoosePartLayout_rightLogo22.png", {.at = {0.55f, 0.105f}, .height = 0.16f, .z = 9});
    c.picture("titleBase", "ChoosePartLayout_partInfoTitleBase22.png",
              {.at = {0.272f, 0.778f}, .height = 0.08f, .z = 1});
    c.text("titleLabel",
           getLanTextByCode("gui_Select_Level_Label_Level_No._Splicing_2") + std::to_string(level) +
               getLanTextByCode("gui_Select_Level_Label_Level_No._Splicing_3"),
           {.at = {0.272f, 0.785f}, .height = 0.051f, .z = 2, .font = {Fonts::Title}, .outline = {2, look::Clay}});
    createLimitCase(c, definition.limitType == Limit::Time, definition.limitNum);
    createGoalRow(c, definition.targetType, targets.empty() ? definition.targetNum : firstTarget);
    createFailLogo(c, definition.failType);
    // No grade, no logo.
    if (const std::optional<int> rate = levels::grade(record.bestResult, firstTarget))
        c.item("levelLogo", "rate" + std::to_string(*rate) + ".png", {.at = {0.066f, 0.795f}, .height = 0.1f, .z = 9});

    // The flags hold one digit per star. Only when the first three are won does the sheet turn to
    // the fourth target; with "1100" it still shows the usual ones.
    const bool showsHardTarget = isHardMode && (record.starFlags == "1110" || record.starFlags == "1111");
    for (int star = 0; star < int(targets.size()); ++star) {
        // Lets through either the fourth target alone or all but the fourth. The usual three stand
        // at x 0.128, 0.316 and 0.504 after the shift below, and the single hard one takes the
        // middle place.
        if (showsHardTarget != (star == levels::UsualStars)) continue;
        const float x = showsHardTarget ? 0.326f : 0.138f + 0.188f * float(star);
        createStarTarget(c, x - 0.01f, targets[size_t(star)], levels::hasStar(record, star), showsHardTarget);
    }

    createItem({0.318f, 0.261f});
    createStartButton(c.with({Fonts::Title}), {0.306f, 0.113f}, "ChoosePartLayout_beginBtn222.png",
                      "ChoosePartLayout_beginStamina22.png", [this] { beginBtnTouch(); });
    // Comes after createStartButton(), so that the button it points at exists.
    if (g_tutorialIndex == ShowStartStep) pointAtStart(c);
}

void ChoosePartLayout_UI::createLimitCase(const Canvas& sheet, bool isTime, int value) {
    constexpr Vec2 At{0.496f, 0.782f};
    Layout& box = sheet.panel("createLimit", {.at = At, .height = 0.062f, .width = 0.13f, .z = 2});
    // A time limit of 60 reads as 60 with the word for seconds, a guest limit of 20 as "x20". The
    // same text ends the sentence in the bubble.
    const std::string amount = isTime ? std::to_string(value) + getLanTextByCode("gui_Select_Level_Label_Second")
                                      : "x" + std::to_string(value);
    const std::string info =
        getLanTextByCode(isTime ? "gui_Select_Info_TimeLimit" : "gui_Select_Info_GuestLimit") + amount;
    // Captures copies, because the handler runs long after this call has returned.
    box.onPress([=, this](Press press, const Touch&) { appearInfoTouch(press, At + Vec2{0.1f, 0}, info); });

    const Canvas c(box);
    c.picture("limitBase", "ChoosePartLayout_limitBase22.png", {.at = {0.075f, 0.031f}, .height = 0.056f});
    c.item("limitLogo", isTime ? "Temp_ChoosePartLayout_time.png" : "Temp_ChoosePartLayout_limitLogo1.png",
           {.at = {0.022f, 0.031f}, .height = 0.054f, .z = 1});
    c.text("limitNumLabel", amount,
           {.at = {0.094f, 0.031f}, .height = 0.038f, .z = 2, .color = look::Coral, .shrink = 0.082f});
}

void ChoosePartLayout_UI::createFailLogo(const Canvas& c, const std::string& failType) {
    // "0" means that nothing makes the level fail, so there is no logo.
    if (failType == "0") return;
    constexpr Vec2 At{0.32f, 0.626f};
    const std::vector<int> rules = utils::strSplitToInt(failType, ",");
    std::vector<std::string> lines;
    // A rule outside the known range adds no line. If none is left, the joined text is empty and
    // appearInfoTouch() shows no bubble.
    for (const int rule : rules) {
        if (rule >= Fail::Discarded && rule <= Fail::Spoiled)
            lines.push_back(getLanTextByCode("gui_Select_Info_Fail" + std::to_string(rule)));
    }
    // A single rule has its own icon; several share the one for 0. The size test also keeps
    // front() from being called on an empty list.
    const std::string icon = levels::failIcon(rules.size() == 1 ? rules.front() : 0);
    // The click handler is left empty: the button reacts to the press itself, so that the bubble
    // can last as long as the finger stays.
    c.button("failLogo", getSafeSpriteFrameName(icon), {.at = At, .height = 0.056f, .z = 2}, {})
        .onPress([=, this, info = utils::strVecJoin(lines, "\n")](Press press, const Touch&) {
            appearInfoTouch(press, At, info);
        });
}

// Shows one target with its star below. Combos get a base of their own and a word under the
// number, so the other kinds return early.
void ChoosePartLayout_UI::createStarTarget(const Canvas& c, float x, levels::StarTarget target, bool isEarned,
                                           bool isHard) {
    const char* const litStar =
        isHard && !isActivityShop(g_game_stage) ? "ChoosePartLayout_star222.png" : levels::litStar();
    c.picture("starSpr", isEarned ? litStar : levels::DarkStar, {.at = {x, 0.378f}, .height = 0.042f, .z = 2});

    const bool isCombo = target.kind == Goal::Combo;
    const Vec2 at{x, 0.478f};
    c.button("goalBase", isCombo ? "ChoosePartLayout_starGoalBase.png" : "ChoosePartLayout_starGoalBase2.png",
             {.at = at, .height = 0.153f, .z = 2}, {})
        .onPress([=, this](Press press, const Touch&) { goalTraitTouch(press, at, target); });

    const std::string value = std::to_string(target.value);
    if (!isCombo) {
        c.item("goalLogo",
               target.kind == Goal::Coins ? levels::shopCoin() : "goalTrait" + std::to_string(target.kind) + ".png",
               {.at = {x, 0.497f}, .longer = 0.08f, .z = 3});
        // Kinds numbered below Combo are amounts to reach, such as "x5"; those above it are limits
        // to stay under, such as "<5".
        c.text("goalNumLabel", (target.kind < Goal::Combo ? "x" : "<") + value,
               {.at = {x, 0.434f}, .height = 0.038f, .z = 9, .color = look::Orange, .outline = {2, White}});
        return;
    }
    const ComboLook combo = comboLook(target.value, isHard);
    c.item("goalLogo", combo.icon, {.at = {x, 0.49f}, .longer = 0.105f, .z = 3});
    c.text("goalNumLabel", value, {.at = {x, 0.474f}, .height = 0.05f, .z = 9, .outline = {2, combo.outline}});
    c.text("goalWordLabel", getLanTextByCode("gui_Select_Level_Label_Level_No._Splicing_8"),
           {.at = {x, 0.434f}, .height = 0.032f, .z = 9, .outline = {2, combo.outline}});
}

void ChoosePartLayout_UI::appearInfoTouch(Press press, Vec2 at, const std::string& text) {
    // The offset sets the bubble up and to the right of the touched icon, so the finger doesn't
    // cover it.
    if (!text.empty()) holdBubble(*startPanel(), "infoWindow", press, at + Vec2{0.089f, 0.1f}, text);
}

void ChoosePartLayout_UI::goalTraitTouch(Press press, Vec2 at, levels::StarTarget target) {
    // The value is added to the end of the description. A kind that isn't in the table gives an
    // empty description, and the bubble then holds the number alone.
    const std::string description =
        lookUp(g_goalTraitInfoCls, &goalTraitInfo::type, target.kind, &goalTraitInfo::des, "");
    holdBubble(*startPanel(), "goalTraitInfoWindow", press, at + Vec2{0.089f, 0.16f},
               description + std::to_string(target.value));
}

// --- Start --------------------------------------------------------------------------------------------------------

// Without stamina the server is asked all the same: the pet may pay, and else its refusal opens the offers.
void ChoosePartLayout_UI::beginBtnTouch() {
    // Only the sound depends on the stamina; the request is made either way.
    AudioMgr::playEffect(lacksStamina() ? Sounds::ShowWindow : look::StartSound);
    g_game_lvl = chosenPartIndex + 1;  // an opener may have put its own level back
    requestStart();
}

// Reads the globals at the moment of sending, so beginBtnTouch() must have set `g_game_lvl` before
// it calls requestStart().
void ChoosePartLayout_UI::sendStartRequest() { requestFor(this, 301, g_game_stage, g_game_lvl); }

void ChoosePartLayout_UI::prepareLevel() {
    LevelPropsLayout::prepareLevel();
    const int stars = levels::getPlayerStageLvlInfoByID(g_game_stage, g_game_lvl).stars;
    // The hard entry needs both the shop's hard mode and the usual stars on this very level. With
    // two stars the level is entered as normal even in hard mode.
    g_game_enterType = isHardMode && stars >= levels::UsualStars ? Entry::Hard : Entry::Normal;
}

void ChoosePartLayout_UI::levelEntered() {
    LevelPropsLayout::levelEntered();
    // Depends on the shop's hard mode alone, so a level entered as normal is stored too.
    if (isHardMode) levels::storeHardLevel(g_game_stage, g_game_lvl);
}
