// The goals in their cases, and the score's bar with its stars.
#include "data/level/LevelWindows.h"
#include "engine/base/Log.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/services/Pictures.h"
#include "levelui/TopMidResourceLayout_UI.h"

namespace {

constexpr int HardStars = 4;
constexpr int FillTag = 1;
constexpr const char* AvoidMask = "TopMidResourceLayout_UI_mask23.png";

bool isHard() { return g_game_enterType == Entry::Hard; }
std::string caseName(size_t shown) { return "createGoal" + std::to_string(shown); }

// Longer combos have a picture and a colour of their own.
size_t comboClass(int length) { return isHard() ? 3 : length == 3 ? 0 : length < 9 ? 1 : 2; }
// Indexed by comboClass, so the order matters: length 3 takes the first colour, other lengths
// below 9 the second, 9 and more the third, and a Hard level the fourth whatever the length.
constexpr std::array<Color, 4> ComboColors{{{31, 69, 126}, {91, 31, 126}, {112, 40, 0}, {201, 82, 193}}};

// A combo's picture ends in comboClass plus one: on a level that isn't Hard, length 5 is class 1
// and gives "-2.png".
std::string iconOf(const Goal& goal) {
    const std::string stem = "goalTrait" + std::to_string(goal.kind);
    if (goal.kind == Goal::Combo) return stem + "-" + std::to_string(comboClass(goal.value) + 1) + ".png";
    return goal.kind == Goal::Coins ? coinPicture(stem + ".png") : stem + ".png";
}

std::vector<float> starRates() {
    std::vector<float> rates;
    for (const auto& grade : g_game_rateNumInfoCls) rates.push_back(grade->num);
    return rates;
}

}  // namespace

// Gives indexes into _goals, while the place in this list is the number of the case: HardGoal
// stands in case 0. Without goals the list is empty, and the loops over it do nothing.
std::vector<size_t> TopMidResourceLayout_UI::shownGoals() const {
    if (_goals.empty()) return {};
    return isHard() ? std::vector{HardGoal} : std::vector<size_t>{0, 1, 2};
}

// Replaces the whole case, since an achieved one has other parts than an open one. `shown` must be
// below the size of shownGoals(), or the indexing below runs past the end.
void TopMidResourceLayout_UI::createGoalCase(size_t shown, bool achieved) {
    const std::vector<size_t> all = shownGoals();
    const Goal goal = _goals[all[shown]].value_or(Goal{});
    // Centres the row on 0.885 in steps of 0.092: three cases stand at 0.793, 0.885 and 0.977, a
    // single one at 0.885.
    const float x = 0.885f - 0.046f * float(all.size() - 1) + 0.092f * float(shown);
    _top->removeChild(caseName(shown));
    const Canvas top = Canvas(*_top).with({Fonts::Plain, 10});
    const Canvas c = top.in(top.box(caseName(shown), {.at = {x, 0.07f}, .height = 0.08f, .width = 0.08f, .z = 9}));

    // All of it stands on the case's left edge, clear of the limit's icon.
    const Vec2 at{0.04f / c.unit(), 0.04f};
    const bool isCombo = goal.kind == Goal::Combo;
    const char* const mask = goal.isToAvoid() ? AvoidMask : "TopMidResourceLayout_UI_mask22.png";
    const std::string value = std::to_string(goal.value);
    c.picture("goalBase", "TopMidResourceLayout_UI_goalBase22.png", {.at = at, .height = 0.08f, .z = 2});
    c.item("goalTrait", iconOf(goal), {.at = at, .height = 0.058f, .z = 3, .opacity = achieved && isCombo ? 0 : 255});
    if (achieved) {
        if (!isCombo) c.picture("mask", mask, {.at = at, .height = 0.08f, .z = 8});
        c.picture("starSpr", isHard() ? "TopMidResourceLayout_UI_star223.png" : "TopMidResourceLayout_UI_star22.png",
                  {.at = at, .height = 0.063f, .z = 9});
        return;
    }
    // A combo's case has neither a finishLabel nor a cover, so showWhatIsLeft changes nothing in
    // it: it goes on showing the combo's length.
    if (isCombo) {
        const Canvas::Outline outline{1, ComboColors[comboClass(goal.value)]};
        c.text("goalNumLabel", value, {.at = {at.x, 0.042f}, .height = 0.028f, .z = 9, .outline = outline});
        c.text("goalWordLabel", getLanTextByCode("gui_Select_Level_Label_Level_No._Splicing_8"),
               {.at = {at.x, 0.026f}, .height = 0.018f, .z = 9, .outline = outline});
        return;
    }
    ProgressTimer& cover = c.put("maskProgressTimer", ProgressTimer::create(mask, ProgressTimer::Kind::Bar),
                                 {.at = at, .height = 0.08f, .z = 8});
    // The cover changes in height alone. The midpoint's y picks the end it holds on to, so for a
    // goal to avoid it shrinks the opposite way from the others.
    cover.setMidpoint({0, goal.isToAvoid() ? 1.f : 0});
    cover.setBarRate({0, 1});
    cover.setPercent(100);
    c.text("finishLabel", value, {.at = at, .height = 0.032f, .z = 9, .outline = {1, {161, 61, 53}}});
    if (!goal.isToAvoid()) return;
    // Made now but kept invisible: when the goal fails, changeGoal just swaps opacities and builds
    // nothing.
    c.picture("failMask", AvoidMask, {.at = at, .height = 0.08f, .z = 8, .opacity = 0});
    c.picture("failSpr", "TopMidResourceLayout_UI_maskFail.png", {.at = at, .height = 0.055f, .z = 9, .opacity = 0});
}

// A goal that an earlier play has met shows its star and nothing else.
void TopMidResourceLayout_UI::showWhatIsLeft(size_t shown, const Goal& goal, int counter) {
    // The case must exist already, but the two parts may be absent, as in an achieved case or a
    // combo's. With a value of 20 and a counter of 5 the label reads 15 and the cover stands at 75
    // percent.
    const Node& box = *_top->child(caseName(shown));
    if (auto* const label = box.child<Label>("finishLabel")) label->setText(std::to_string(goal.value - counter));
    if (auto* const cover = box.child<ProgressTimer>("maskProgressTimer"))
        cover->setPercent(100 - 100.f * float(counter) / float(goal.value));
}

void TopMidResourceLayout_UI::changeGoal() {
    const std::vector<size_t> shown = shownGoals();
    for (size_t i = 0; i < shown.size(); ++i) {
        const std::optional<Goal>& goal = _goals[shown[i]];
        if (!goal || !goal->isToAvoid()) continue;
        if (const int counter = goalCounter(goal->kind); counter < goal->value) {
            showWhatIsLeft(i, *goal, counter);
            continue;
        }
        for (const auto& part : _top->child(caseName(i))->children()) {
            if (part->name() == "finishLabel" || part->name() == "maskProgressTimer") part->setOpacity(0);
            if (part->name() == "failMask" || part->name() == "failSpr") part->setOpacity(255);
        }
    }
}

// The stars that this play has reached.
int TopMidResourceLayout_UI::countGoals() {
    const std::vector<size_t> shown = shownGoals();
    int reached = 0;
    for (size_t i = 0; i < shown.size(); ++i) {
        const std::optional<Goal>& goal = _goals[shown[i]];
        const bool isFirst = shown[i] == 0;  // always one of coins
        if (!goal || (goal->isToAvoid() && !isFirst)) continue;
        if (const int counter = goalCounter(isFirst ? Goal::Coins : goal->kind); counter < goal->value) {
            showWhatIsLeft(i, *goal, counter);
            continue;
        }
        // A Hard level has one goal, which brings 4 stars at once. Elsewhere there are three cases
        // with one star each, so the result is 0 to 3.
        reached += isHard() ? HardStars : 1;
        // The star in the case marks it as done, so later calls count the goal without building
        // its case again.
        if (!_top->child(caseName(i))->child("starSpr")) createGoalCase(i, true);
    }
    return reached;
}

void TopMidResourceLayout_UI::addTargetNumber() {
    // Comes before the check for an unchanged score below, so the cases also follow goals that
    // move without the score.
    const int reached = countGoals();
    const int before = std::exchange(_score, g_game_finishNum);
    const StarBar bar =
        starBar(_score, !_goals.empty() && _goals[0] ? _goals[0]->value : _level.targetNum, starRates());
    if (bar.passed > _highestStar) {
        _highestStar = bar.passed;
        Sprite& star = *_top->child<Sprite>("rateSpr");
        star.setPicture(getSafeSpriteFrameName("rate" + std::to_string(bar.passed) + ".png"));
        star.setOpacity(255);
    }
    if (_score == before) return;

    moveBar(bar);
    if (reached > 0) g_game_finishStar = reached;
    if (g_game_enterType == Entry::Normal)
        _top->child<Label>("completeLabel1")->setText("/" + std::to_string(bar.target));
    _top->child<Label>("completeLabel")->setText(std::to_string(_score));
}

void TopMidResourceLayout_UI::moveBar(const StarBar& bar) {
    log::debug("上一阶段目标:%d, 当前阶段目标:%d,当前分数: %d, 当前阶段进度: %f", bar.lower, bar.upper, _score,
               bar.fraction);
    Node& glow = *_top->child("glow");
    glow.stopAllActions();
    glow.setOpacity(255);
    glow.runAction(fadeOut(1 / 3.f));
    if (auto* const sparks = _top->child<Particles>("particle"))
        utils::runInDelay([sparks] { sparks->start(); }, 0.2f, sparks);
    if (!bar.full) return setBar(100 * bar.fraction);

    LoadingBar& filling = *_top->child<LoadingBar>("targetLoading");
    // Read here so that the slide goes on from where the bar stands, even in the middle of an
    // earlier fill. The speed is 300 percent a second: from 40 it takes (100 - 40) / 300 = 0.2
    // seconds.
    const float from = filling.percent();
    filling.stopActions(FillTag);
    filling.runAction(tween((100 - from) / 300, [this, from](float part) { setBar(std::lerp(from, 100.f, part)); }),
                      FillTag);
    if (Node* const fire = _top->child("fire"); fire && !fire->isVisible()) {
        log::debug("显示火焰");
        fire->runAction(sequence(delay(0.3f), show()));
    }
}

void TopMidResourceLayout_UI::setBar(float percent) {
    LoadingBar& bar = *_top->child<LoadingBar>("targetLoading");
    bar.setPercent(percent);
    // The light sits on the end of the filling: with the box at 100, a width of 200 and 25
    // percent, its x becomes 150.
    const Rect box = bar.boundingBox();
    _top->child("light")->setX(box.x + box.width * bar.percent() / 100);
}
