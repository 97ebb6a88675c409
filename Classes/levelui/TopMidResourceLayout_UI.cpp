/*
 * Draws the top bar of a level and keeps its limit up to date. init takes the level's definition
 * and goals, builds the bar and the combo ring, and only then starts two clocks: timeOut once a
 * second for the limit, and the frame update for the combo. The time or number left comes from
 * g_game_limitRemains, which the limit's methods read and don't change. Labels and icons are found
 * again by name under _top, so createTopLayout has to run before those methods and the names must
 * stay the same.
 */
#include "levelui/TopMidResourceLayout_UI.h"

#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/player/Picks.h"

namespace {

constexpr int LastSeconds = 5;
constexpr const char* GreyBase = "TopMidResourceLayout_UI_timeGreyBase.png";

const char* failIcon(int kind) {
    if (kind == Fail::CustomerLeft) return "TopMidResourceLayout_UI_specialCondition1.png";
    if (kind == Fail::Spoiled) return "TopMidResourceLayout_UI_specialCondition3.png";
    return "TopMidResourceLayout_UI_specialCondition2.png";
}

}  // namespace

bool TopMidResourceLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    _atlasGroup = "TopMidResourceLayout";
    _extraAtlases = {"TopMidResourceLayout_Sprite0", "PlayInterfaceLayout_action", "GameLayout_newSprite",
                     "TopMidResourceLayout_effect"};
    loadAssets();
    const auto level = currentLevelDefinition();
    // Without a definition the target and the limit come from the globals, and the other fields
    // keep their defaults.
    _level = level
                 ? *level
                 : stageLvlInfoClass{
                       .targetNum = g_game_targetNums, .limitType = g_game_limitType, .limitNum = g_game_limitRemains};
    _goals = starGoals(g_game_stageTargetInfo);
    _comboEndurance = getComboEndurance();

    createTopLayout();
    createComboLayout();
    schedule("timeOut", 1, [this](float) { timeOut(); });
    scheduleUpdate();
    return true;
}

void TopMidResourceLayout_UI::createTopLayout() {
    const Canvas panel = Canvas(*this).with({Fonts::Plain, 10});
    _top = &panel.box("topLayout", {.at = {0.968f, 1}, .height = 0.12f, .width = 1.258f, .anchor = {0.5f, 1}, .z = 9});
    const Canvas c = panel.in(*_top);
    c.picture("bgBase", "TopMidResourceLayout_UI_topBase222.png", {.at = {0.629f, 0.072f}, .height = 0.096f, .z = 1});

    c.picture("completeBase", "TopMidResourceLayout_UI_completeBase.png", {.at = BarAt, .height = 0.049f, .z = 2});
    c.bar("targetLoading", "TopMidResourceLayout_UI_completeFull.png", 0, {.at = BarAt, .height = 0.049f, .z = 3});
    c.figure("fire", "TopMidResourceLayout_UI_frame", "animation",
             {.at = BarAt, .z = 3, .hidden = true, .scale = 0.0005f, .track = 1});
    c.picture("glow", "TopMidResourceLayout_effect_glow.png", {.at = BarAt, .height = 0.1f, .z = 3, .opacity = 0});
    c.picture("flash", "TopMidResourceLayout_effect_flash.png", {.at = BarAt, .height = 0.19f, .z = 9, .opacity = 0});
    if (Particles* const sparks =
            c.particles("particle", "particle_score.plist", {.at = BarAt, .z = 9, .scale = 0.0005f}))
        sparks->stop();
    c.picture("light", "TopMidResourceLayout_UI_light.png", {.at = BarAt, .height = 0.069f, .z = 4});
    setBar(0);

    int target = g_game_enterType == Entry::Hard ? _level.resultValue : _level.targetNum;
    // If there is a first goal, its value replaces the level's own number, hard or not.
    if (!_goals.empty() && _goals[0]) target = _goals[0]->value;
    c.text("completeLabel", "0",
           {.at = {0.5f, 0.068f}, .height = 0.03f, .anchor = {1, 0.5f}, .z = 4, .outline = {1, Brown}});
    c.text("completeLabel1", "/" + std::to_string(target),
           {.at = {0.502f, 0.068f}, .height = 0.03f, .anchor = {0, 0.5f}, .z = 4, .outline = {1, Brown}});
    // The star starts out fully transparent; its place, turned from the bar's coordinates into
    // those of this layout, becomes that of loadLogo.
    const Sprite& star =
        c.item("rateSpr", "rate1.png", {.at = {0.292f, 0.068f}, .height = 0.07f, .z = 9, .opacity = 0});
    // Where a customer's payment flies to.
    addChild(Node::create(), 0, "loadLogo")->setPosition(toLocal(_top->toWorld(star.position())));

    const bool timed = _level.limitType == Limit::Time;
    c.picture("limitIcon", timed ? "TopMidResourceLayout_UI_timeIcon.png" : "TopMidResourceLayout_UI_guestIcon.png",
              {.at = {1.028f, 0.068f}, .height = 0.072f, .z = 3});
    c.picture("limitGreyBase", GreyBase, {.at = {1.028f, 0.068f}, .height = 0.052f, .anchor = {0, 0.5f}, .z = 2});
    const std::string limit = timed ? calculateTime(_level.limitNum) : std::to_string(_level.limitNum);
    // Kept because the label is fitted to a height, so its resting scale need not be 1, and the
    // shake has to return to it.
    _limitLabelScale = c.text("limitLabel", limit, {.at = {1.13f, 0.068f}, .height = 0.03f, .z = 3}).scale();

    float x = 0.188f;
    for (const std::string& kind : utils::strSplit(_level.failType, ",")) {
        if (kind != "0")
            c.picture("limitCondition", failIcon(utils::safeStoi(kind, 0)),
                      {.at = {x, 0.07f}, .height = 0.072f, .z = 2});
        // The place moves on for a "0" too, so with "0,2" the only icon stands at 0.188 + 0.075 =
        // 0.263 and the first place stays empty.
        x += 0.075f;
    }

    const std::vector<size_t> shown = shownGoals();
    // g_game_playerTargetInfo is read at the goal's place in _goals, not at its place on the bar.
    // A goal beyond the end of the string counts as not achieved.
    for (size_t i = 0; i < shown.size(); ++i)
        createGoalCase(i, shown[i] < g_game_playerTargetInfo.size() && g_game_playerTargetInfo[shown[i]] != '0');
}

// --- The limit ------------------------------------------------------------------------------------------------------

std::string TopMidResourceLayout_UI::calculateTime(int seconds) {
    const auto twoDigits = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    seconds = std::max(seconds, 0);
    return twoDigits(seconds / 60) + ":" + twoDigits(seconds % 60);
}

// Reads from the end, so the minutes may have more than two digits: "01:30" splits into "01" and
// "30" and gives 90, "100:05" gives 6005. Fewer than three characters give 0.
int TopMidResourceLayout_UI::calculateTime(const std::string& text) {
    constexpr size_t Seconds = 2, Behind = 3;  // characters, with the colon
    if (text.size() < Behind) return 0;
    return utils::safeStoi(text.substr(0, text.size() - Behind), 0) * 60 +
           utils::safeStoi(text.substr(text.size() - Seconds), 0);
}

void TopMidResourceLayout_UI::reduceLimitNum() {
    const bool timed = _level.limitType == Limit::Time;
    _top->child<Label>("limitLabel")
        ->setText(timed ? calculateTime(g_game_limitRemains) : std::to_string(g_game_limitRemains));
}

void TopMidResourceLayout_UI::timeOut() {
    if (g_game_pause == 1 || _level.limitType != Limit::Time) return;
    reduceLimitNum();
    // Restoring the grey base each second also ends the alarm when the time left has grown again.
    if (g_game_limitRemains > LastSeconds) return showLimitBase(false);
    limitConditionAction(Red, calculateTime(g_game_limitRemains));
}

void TopMidResourceLayout_UI::showLimitBase(bool urgent) {
    Sprite& base = *_top->child<Sprite>("limitGreyBase");
    base.setPicture(urgent ? "TopMidResourceLayout_UI_timeRedBase.png" : GreyBase);
    Canvas(*_top).fit(base, urgent ? 0.068f : 0.052f);
}

void TopMidResourceLayout_UI::limitConditionAction(Warning kind, const std::string& text) {
    if (_level.limitType != Limit::Time) return;
    // The base follows the time in the text and not the kind, so a green warning with 5 seconds or
    // fewer still gets the red base.
    showLimitBase(calculateTime(text) <= LastSeconds);
    Node* const icon = _top->child("limitIcon");
    const auto wiggle = [&](float height, float degrees) {
        // Turns a height in unit heights into a scale of the icon. The four wiggles and the pause
        // take 4 * 0.2 + 0.05 = 0.85 seconds, so they fit between two calls of timeOut.
        return spawn(scaleTo(0.2f, height * unitHeight() / icon->height()),
                     sequence(rotateBy(0.1f, degrees), rotateBy(0.1f, -degrees)));
    };
    icon->runAction(sequence(wiggle(0.092f, 9), wiggle(0.072f, 9), wiggle(0.092f, 8), wiggle(0.072f, 6), delay(0.05f),
                             rotateTo(0, 0)));

    Label* const label = _top->child<Label>("limitLabel");
    const auto shake = [&](float first, float second, float larger) {
        return spawn(sequence(rotateTo(0.05f, first), rotateTo(0.05f, second)),
                     scaleTo(0.1f, _limitLabelScale + larger));
    };
    label->setText(text);
    label->setTextColor(kind == Red ? Color{243, 19, 0} : Color{0, 161, 11});
    // The scales are absolute and the last steps set angle, scale and colour back, so the shakes
    // don't add up from one second to the next.
    label->runAction(sequence(shake(4, -6, 0.2f), shake(-4, 4, 0.15f), shake(4, -6, 0.1f), shake(-4, 4, 0.05f),
                              delay(0.05f), rotateTo(0, 0), scaleTo(0, _limitLabelScale),
                              call([label] { label->setTextColor(White); })));
}
