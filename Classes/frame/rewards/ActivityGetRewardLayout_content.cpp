/*
 * Builds the inside of a reward popup: a dimming mask, ribbon, light and star effects, a title set
 * letter by letter, and later the icons and amounts of what was won. init has the atlases loaded
 * before createContent places its pictures. renderRewards is a separate step and finds the box
 * that createContent named popupGetRewardWindow, so it needs init to have run. Entrances are
 * actions on the nodes themselves, which start from zero scale or zero opacity.
 */
#include "frame/basics/Language.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/rewards/RewardTitle.h"
#include "frame/windows/Popups.h"

namespace {

constexpr size_t IconsInRow = 5;
// Distance between the middles of neighbouring icons, both across and down, in canvas units.
constexpr float IconGap = 0.23f;
constexpr float Moment = 1 / 6.f;

constexpr float ParticleScale = 0.0005f;

void popIcon(Node& node) {
    // Read before the scale goes to 0, because it is what the node must come back to. A scale of
    // 0.5 runs 0, 0.6, 0.5 in a third of a second.
    const float scale = node.scale();
    node.setScale(0);
    node.runAction(sequence(easeSineInOut(scaleTo(Moment, scale * 1.2f)), easeSineInOut(scaleTo(Moment, scale))));
}

void fadeFromNothing(Node& node) {
    node.setOpacity(0);
    node.runAction(fadeIn(Moment));
}

}  // namespace

bool ActivityGetRewardLayout::init() {
    if (!BaseLayout::init()) return false;
    _atlasGroup = "GetRewardLayout";
    _extraAtlases.push_back(inLanguage("ActivityGetRewardLayout_Lan"));
    loadAssets();
    createContent();
    return true;
}

void ActivityGetRewardLayout::createContent() {
    const Canvas window(*this);
    Layout& content =
        window.box("popupGetRewardWindow",
                   {.at = window.middle() + Vec2{0.005f, -0.004f}, .height = 0.5985f, .width = 0.956f, .z = 1});
    utils::addBlockTouchLayer(&content, 0);

    const Canvas c = window.in(content);
    // The content box is smaller than the window and slightly off its middle, so the mask is made
    // twice as wide as the window to reach past every edge: middle().x * 2 is one width.
    Layout& mask = c.box("mask", {.at = c.middle(), .height = 2, .width = 2 * window.middle().x * 2});
    mask.setBackground(Black, 178);
    mask.onClick([this, &mask] {
        close();
        limitClick(&mask, 2);
    });
    // Touch on the mask is switched on a second after opening. The action runs on this window,
    // which holds the mask through the content box.
    runAction(sequence(delay(1), call([&mask] { mask.setTouchEnabled(true); })));
    fadeFromNothing(mask);

    c.particles("particle", "ActivityGetRewardLayout_effect_ribbon.plist",
                {.at = {0.48f, 0.803f}, .z = 9, .scale = ParticleScale});
    Sprite& light =
        c.picture("light", "ActivityGetRewardLayout_light.png", {.at = c.middle(), .height = 0.848f, .z = 1});
    fadeFromNothing(light);
    // A quarter turn a second, so a full round takes four; it runs beside the fade.
    light.runAction(forever(rotateBy(1, 90)));
    Sprite& stars = c.picture("stars", "ActivityGetRewardLayout_stars.png",
                              {.at = {0.462f, 0.546f}, .height = 0.207f, .anchor = {0.5f, 0}});
    // Kept before the stars shrink to nothing. Their anchor is the middle of the lower edge, so
    // they grow upwards from there.
    const float starsScale = stars.scale();
    stars.setScale(0);
    stars.runAction(easeCubicOut(scaleTo(1 / 3.f, starsScale)));

    Layout& front = c.box("getRewardLayout", {.at = c.middle(), .height = 1, .width = 1.778f, .z = 9});
    createTitle(c.in(front).box("labelLayout", {.at = {0.889f, 0.8f}, .height = 0.2f, .width = 1.778f, .z = 3}));
}

void ActivityGetRewardLayout::createTitle(Node& row) {
    const Canvas c(row);
    const std::vector<std::string> letters =
        utils::strSplit(getLanTextByCode("gui_Main_Interface_Label_Congratulation"), "");
    // Nine letters or more get the smaller height, eight or fewer the larger.
    const float height = letters.size() > 8 ? 0.1f : 0.13f;
    std::vector<Node*> filled;
    for (const std::string& letter : letters)
        filled.push_back(
            &c.text("createLabel1" + std::to_string(filled.size()), letter, rewardLetter({0, 0.1f}, height)));
    // All letters were created at the same point and get their places in the row here. The
    // outlines below copy those places, so this has to come first.
    c.row(filled, 0.03f);
    for (size_t i = 0; i < letters.size(); ++i) {
        // Node positions are in the node's own measure and specs in canvas units, hence the
        // division by the unit.
        Label& outline = c.text("create222", letters[i], rewardLetterOutline(filled[i]->position() / c.unit(), height));
        popUp(outline, 1);
        popUp(*filled[i], 1);
    }
}

void ActivityGetRewardLayout::renderRewards(const std::vector<RewardsData>& rewards) {
    const Canvas c = Canvas(*this).in(*child("popupGetRewardWindow"));
    for (size_t i = 0; i < rewards.size(); ++i) {
        const size_t row = i / IconsInRow, column = i % IconsInRow;
        // Each row is centred by itself. With 7 rewards, index 6 falls in row 1, column 1, and
        // that row holds min(5, 7 - 5) = 2, so the icon stands (1 - 0.5) * 0.23 = 0.115 right of
        // the middle and 0.23 below it.
        const size_t inRow = std::min(IconsInRow, rewards.size() - row * IconsInRow);
        const Vec2 at = c.middle() + Vec2{float(column) - float(inRow - 1) / 2, -float(row)} * IconGap;
        // The names carry the row, not the index, so up to five icons share one name and a lookup
        // by name can't tell them apart.
        const std::string number = std::to_string(row);

        popIcon(c.item("item" + number, rewards[i].iconFrame, {.at = at, .height = 0.15f, .z = 1}));
        c.particles("particle", "ActivityGetRewardLayout_effect_stars.plist",
                    {.at = at, .z = 3, .scale = ParticleScale});
        // Amounts of kind "S" are followed by the translated word for minutes, the others stand
        // alone.
        const std::string unit = rewards[i].kind == "S" ? getLanTextByCode("gui_Main_Interface_Label_Minute") : "";
        Label& count = c.text("num" + number, "x" + std::to_string(rewards[i].amount) + unit,
                              {.at = at + Vec2{0.012f, -0.071f},
                               .height = 0.061f,
                               .anchor = {0, 0.5f},
                               .z = 2,
                               .color = {250, 240, 212, 255},
                               .outline = {2, {100, 26, 0, 255}}});
        count.setLetterSpacing(0.004f * c.unit());
        popIcon(count);
    }
}

void ActivityGetRewardLayout::createNewKanbanContent() {
    const Canvas c(*this);
    // These three hang on the window itself rather than in the content box, and their z of 9 lifts
    // them over that box's 1.
    c.item("kanban", "MeetInTown_gift_newkanban.png", {.at = {0.889f, 0.5f}, .height = 0.206f, .z = 9});
    c.text("name", getLanTextByCode("gui_Activity_6_Reward_Label_Name_1"),
           {.at = {0.889f, 0.357f}, .height = 0.044f, .z = 9});
    c.text("tips", "该奖励将在正式服上线时发放至账户中", {.at = {0.889f, 0.1f}, .height = 0.034f, .z = 9});
}
