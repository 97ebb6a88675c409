// The celebration of a won level, and the flight of its rewards when the player leaves.
#include "frame/basics/Chance.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/StrokedText.h"
#include "level/rules/Goals.h"
#include "levelui/result/Motions.h"
#include "levelui/result/ResultLayout_UI.h"
#include "net/EventTracking.h"

namespace {

// Seconds from the start of SuccessAction: the panel pops in at the first, and the coins begin to
// count 0.7 s later.
constexpr float PopAt = 1.023f, CountAt = 1.723f;
constexpr int CoinsInFlight = 8;
constexpr float FlightSeconds = 0.7666667f, SlideSeconds = 1 / 3.f, StaySeconds = 0.9f;

Particles* sparks(Node& panel, const char* file, Vec2 at, int z, float scale) {
    Particles* const particles = Canvas(panel).particles("", file, {.at = at, .z = z});
    if (particles) particles->setScale(scale);
    return particles;
}

void throwConfetti(Node& panel) {
    AudioMgr::playEffect("test_gameSuccess.mp3");
    Particles* const confetti = sparks(panel, "ResultLayout_UI_colortape2.plist", {0.7f, 1}, 10, 1);
    // Widens the spread to half the window: a width of 1000 and a spread of 250 give a scale of 2.
    // A spread of zero would break the division.
    if (confetti && confetti->settings.spread.x > 0)
        confetti->setScale(windowSize().width / 2 / confetti->settings.spread.x);
}

void fireFireworks(Node& panel) {
    struct Firework {
        float time;
        Vec2 at;
        float scale;
        std::array<float, 4> color;
    };
    static constexpr Firework Fireworks[]{{0, {0.5f, 0.7f}, 0.2f, {1, 1, 0, 1}},
                                          {0.132f, {1.2f, 0.65f}, 0.18f, {0, 1, 0, 1}},
                                          {0.297f, {0.1f, 0.6f}, 0.2f, {1, 0, 0, 1}},
                                          {0.429f, {0.45f, 0.2f}, 0.18f, {0, 0, 1, 1}},
                                          {0.561f, {1.05f, 0.3f}, 0.2f, {1, 1, 0, 1}}};
    for (const Firework& firework : Fireworks) {
        // The firework is captured by value, so the delayed burst keeps its own numbers after the
        // loop has ended.
        const auto fire = [&panel, firework] {
            if (Particles* const burst =
                    sparks(panel, "ResultLayout_UI_firework.plist", firework.at, 1, firework.scale))
                burst->settings.startColor.value = firework.color;
        };
        panel.runAction(sequence(delay(firework.time), call(fire)));
    }
}

// The flash and the star's swelling share one wait and both last 0.33 s, so they move as one, and
// the sparks follow at the end. Waits has four entries, so index must stay below 4.
void lightStar(Node& panel, Node& star, size_t index) {
    constexpr float Waits[]{0.561f, 0.627f, 0.726f, 0.8f};
    const bool isHard = index == HardGoal;
    // Children inherit the star's scale, so the unit is divided by it: at scale 0.5 the unit
    // doubles, and the sizes below come out the same on screen.
    const Canvas on(star, unitHeight() / star.scale());
    const auto stencil = Sprite::create(index == 0 ? "GameLayout_starBase_2.png" : "star_p.png");
    stencil->setAnchor({});
    on.fit(*stencil, 0.144f);
    ClippingNode& clip = *star.addChild(ClippingNode::create(stencil), 9, "clip");
    // Cuts away the stencil's transparent pixels, so the flash keeps the outline of the star and
    // not the rectangle of its picture.
    clip.setAlphaThreshold(0);
    ColorLayer& flash = *clip.addChild(ColorLayer::create({255, 255, 246}, on.size(0.17f, 0.15f)));
    flash.setAnchor(Center);
    flash.runAction(sequence(delay(Waits[index]), scaleTo(0, 1.1f), spawn(scaleTo(0.099f, 1.3f), fadeTo(0.099f, 150)),
                             scaleTo(0.066f, 1), spawn(scaleTo(0.066f, 0.7f), fadeTo(0.066f, 120)),
                             scaleTo(0.099f, 0.8f), removeSelf()));

    // Dividing by the unit height turns the star's position back into the fractions that Canvas
    // takes. It is worked out now and copied, since the sparks come later.
    const auto sparkle = [&panel, isHard, at = star.position() / unitHeight() - Vec2{0, 0.02f}] {
        sparks(panel, isHard ? "Star_purple_particle_texture.plist" : "Star_particle_texture.plist", at, -1,
               isHard ? 0.12f : 0.1f);
    };
    // SuccessAction has hidden the star, so it needs show() before the swelling can be seen.
    star.runAction(sequence(delay(Waits[index]), show(),
                            swelling(star, {{0, 1.1f}, {0.099f, 1.3f}, {0.066f, 1}, {0.066f, 0.8f}, {0.099f, 1}}),
                            call(sparkle)));
}

Sprite& shine(Node& panel, const char* picture, Vec2 at) {
    Sprite& light = Canvas(panel).picture("light", picture, {.at = at, .height = 0.72f, .z = -2, .hidden = true});
    light.runAction(sequence(delay(0.426f), show(), swelling(light, {{0, 0}, {0.099f, 1}})));
    return light;
}

void popIn(Node& panel) {
    constexpr float Later = 0.234f;
    const auto pop = [&panel](std::initializer_list<const char*> paths, float wait, Swells steps) {
        for (const char* path : paths) {
            // Parts differ from result to result, such as the replay button, so a path that leads
            // nowhere is skipped.
            if (Node* const part = panel.find(path))
                part->runAction(sequence(delay(wait), show(), swelling(*part, steps)));
        }
    };
    const Swells plain{{0, 0.5f}, {0.099f, 0.9f}, {0.132f, 1.1f}, {0.099f, 1}};
    // Showing successLayout shows what is inside it too, except continueBtn, which SuccessAction
    // hid by itself so that it can pop in later.
    pop({"resultBase", "titleLabe", "successLayout"}, 0, plain);
    pop({"closeBtn"}, Later, plain);
    pop({"titleBase", "titleLabel"}, Later,
        {{0, 0.5f}, {0.099f, 0.8f, 0.7f}, {0.132f, 1.3f, 1.1f}, {0.066f, 1.1f, 1.05f}, {0.033f, 1}});
    pop({"starSprn1", "starSprn2", "starSprn3"}, Later,
        {{0, 0.2f}, {0.066f, 0.3f}, {0.033f, 0.7f}, {0.132f, 1.3f}, {0.066f, 1}});
    pop({"successLayout/continueBtn"}, Later, {{0, 0.3f}, {0.244f, 1.2f}, {0.066f, 1}, {0.132f, 1.05f}, {0.132f, 1}});

    // What leads on counts from when it has popped in: the player may still be serving plates there.
    for (const auto& [path, seconds] :
         {std::pair{"successLayout/playAgainBtn", 0.33f}, {"successLayout/continueBtn", Later + 0.574f}}) {
        // The seconds are the lengths of the pops: 0.099 + 0.132 + 0.099 = 0.33 for playAgainBtn,
        // which swells with its layout, and 0.234 plus steps of 0.574 for continueBtn. If the
        // steps above change, these must follow.
        if (Widget* const button = panel.find<Widget>(path))
            button->runAction(tween(seconds, [button](float) { button->setCostly(); }));
    }

    for (size_t index = 0; index <= HardGoal; ++index) {
        if (Node* const star = panel.child("starSpr" + std::to_string(index))) lightStar(panel, *star, index);
    }
    shine(panel, "ResultLayout_UI_effect5.png", {0.83f, 0.62f});
    shine(panel, "ResultLayout_UI_effectLight.png", {0.8f, 0.6f}).runAction(forever(rotateBy(4, 360)));
}

// While the things that fly to it arrive.
void numberScrollAction(Label& label, int count) {
    if (count < 1) return;
    // The start is read from the label once, here, so the label must already show the balance
    // without the reward. Text that is no number counts as 0.
    const auto show = [&label, count, from = utils::toInt(label.text()).value_or(0)](float part) {
        // From 100 with a count of 30, half the time shows 115. The 64-bit sum cannot overflow
        // where two large ints would.
        label.setText(std::to_string(from + std::int64_t(double(part) * count)));
    };
    // Waits for one flight, so the number starts to move when the first item lands.
    label.runAction(sequence(delay(FlightSeconds), tween(1 / 3.f, show)));
}

// The two bends are the control points of a Bézier curve from the reward row to the target.
struct Flight {
    const char* name;
    float height;
    Vec2 bend1, bend2, target;
};
constexpr Flight CoinsToBank{"goldIcon", 0.076f, {0.85f, 0.688f}, {0.472f, 0.96f}, {0.054f, 0.93f}};
// The target is where bringChest lets the chest rest: -0.18 + 0.36 = 0.18 across, at the same
// height of 0.778.
constexpr Flight CoinsToChest{"goldIcon", 0.076f, {0.85f, 0.716f}, {0.526f, 0.9f}, {0.18f, 0.778f}};
constexpr Flight ToolsToBank{"woodIcon", 0.062f, {1.03f, 0.68f}, {0.77f, 0.96f}, {0.368f, 0.93f}};
constexpr Flight StaminaToBank{"staminaIcon", 0.062f, {1.03f, 0.68f}, {0.77f, 0.96f}, {0.705f, 0.93f}};

void fly(const Canvas& c, const Flight& flight, const std::string& picture, float fromX, int count) {
    for (int i = 0; i < std::min(count, MostFlying); ++i) {
        // Only the bends are shifted, by 0.025 for a draw of -5, so the paths fan out and still
        // meet at the target.
        const Vec2 jitter = Vec2{float(randomInt(-5, 4)), float(randomInt(-5, 4))} * 0.005f;
        // Items start transparent and appear as they leave, item 3 after 0.2 s. Otherwise the
        // waiting ones would lie in a heap at the start.
        c.item(flight.name, picture, {.at = {fromX, 0.475f}, .height = flight.height, .z = 9, .opacity = 0})
            .runAction(sequence(delay(float(i) / 15), fadeIn(0),
                                easeSineInOut(bezierTo(FlightSeconds, c.point(flight.bend1 + jitter),
                                                       c.point(flight.bend2 + jitter), c.point(flight.target))),
                                removeSelf()));
    }
}

void bringChest(const Canvas& c) {
    Skeleton* const chest =
        c.figure("boxSpine", "ResultLayout_box", "static", {.at = {-0.18f, 0.778f}, .height = 0.122f, .z = 10});
    if (!chest) return;
    chest->runAction(sequence(easeOut(moveBy(SlideSeconds, c.point({0.36f, 0})), 2),
                              call([chest] { chest->setAnimation(0, "open", false); }), delay(StaySeconds),
                              easeIn(moveBy(SlideSeconds, c.point({-0.36f, 0})), 2), removeSelf()));
}

}  // namespace

void ResultLayout_UI::SuccessAction(Node& panel) {
    for (const auto& part : panel.children()) part->setVisible(false);
    // The loop above reaches direct children only, and this button lies one level deeper. The
    // success layout must have been built before this runs.
    panel.find("successLayout/continueBtn")->setVisible(false);
    // Confetti and fireworks are added after the hiding, or they would be hidden as well.
    throwConfetti(panel);
    fireFireworks(panel);
    panel.runAction(sequence(delay(PopAt), call([&panel] { popIn(panel); }), delay(CountAt - PopAt),
                             call([this, &panel] { countCoins(*panel.child("successLayout")); })));
}

// The combo bonus moves into the coins.
void ResultLayout_UI::countCoins(const Node& rewards) {
    // The label exists only when there was a combo bonus. With 50 coins earned, 10 of them from
    // the combo, it falls from 10 to 0 while the coins climb from 40 to 50.
    if (const Node* const bonus = rewards.child("coinAddLabel"))
        addExpLabelAction(g_comboReward, 0, [bonus](int n) { setStrokedText(bonus, "+" + std::to_string(n)); });
    if (Label* const coins = rewards.child<Label>("tipsLabelg"))
        addExpLabelAction(g_earnedCoins - g_comboReward, g_earnedCoins,
                          [coins](int n) { coins->setText(std::to_string(n)); });
}

void ResultLayout_UI::addExpLabelAction(int from, int to, std::function<void(int)> show) {
    if (from == to) return;
    const auto step = [=](float part) {
        // The added 1 makes the number move at the first step, and the cap stops it at the end:
        // from 40 to 50, part 0.55 gives 6 steps and shows 46, while part 1 gives 11, cut to 10.
        const int steps = std::abs(to - from), done = std::min(int(double(part) * steps) + 1, steps);
        show(to > from ? from + done : from - done);
    };
    // The action runs on the layout and not on the label, so one stopActions(CountTag) from a
    // button ends both counts.
    runAction(tween(1, step), CountTag);
}

// The target goes to moveTo as it is, so it must be in the layout's own coordinates, not in the
// fractions used for a Flight.
void ResultLayout_UI::goldFlyAction(Vec2 target) {
    for (int i = 0; i < CoinsInFlight; ++i) {
        Canvas(*this)
            .item("goldIcon", "coin.png", {.at = {0.883f, 0.456f}, .height = 0.084f, .z = 9})
            .runAction(sequence(delay(float(i) * 0.02f), spawn(moveTo(1, target), orbitFlip(1, 0, 360))));
    }
}

void ResultLayout_UI::goldFlyToBank() {
    struct Starts {
        float gold, tools, stamina;
    };
    // Near their icons, in a row of one to four rewards.
    constexpr Starts RowStarts[]{
        {1.068f, 0, 0}, {0.9895f, 1.146f, 1.146f}, {0.911f, 1.0675f, 1.224f}, {0.833f, 0.9895f, 1.304f}};

    const std::vector<LevelReward> rewards = levelRewards(rewardStr);
    // The row follows the order of levelRewardText: coins, tools, tile, stamina. In a row of two,
    // tools and stamina share 1.146, as either may come second. A place of 0 is for a kind that
    // such a row lacks, for which nothing flies.
    const Starts from = RowStarts[std::clamp<size_t>(rewards.size(), 1, std::size(RowStarts)) - 1];
    const int gold = amountOf(rewards, "g") * (isDoubleRewarded ? 2 : 1), tools = amountOf(rewards, "t");
    if (isDoubleRewarded) TipsLayer(getLanTextByCode("gui_Success_Window_Float_Double_Gold"));
    EventTrackingGoldVary(EResRaryType::Gain, gold, g_player_gold, EGoldVaryAction::LevelReward);

    const Canvas c(*this);
    Layout& box = createResLayout(Tools, CoinsAndTools);
    // Starts just above the upper edge and slides down by its own height, later back up by as
    // much.
    box.setPosition(c.point({0, 1}));
    box.runAction(sequence(easeOut(moveBy(SlideSeconds, {0, -box.height()}), 2), delay(StaySeconds),
                           easeOut(moveBy(SlideSeconds, {0, box.height()}), 2), removeSelf()));
    // The labels were made by createResLayout with the balances before the reward, which is what
    // the scrolling starts from.
    numberScrollAction(*box.child<Label>("goldLabel"), gold);
    numberScrollAction(*box.child<Label>("woodLabel"), tools);

    fly(c, CoinsToBank, coinPicture("coin.png"), from.gold, CoinsInFlight);
    if (g_game_enterType == Entry::Challenge) {
        bringChest(c);
        fly(c, CoinsToChest, "coin.png", from.gold, CoinsInFlight);
    }
    AudioMgr::playEffect("se_normalAnima_flyGold_tolvane.mp3");
    // One icon for each tool, up to MostFlying, and none when the reward has no tools.
    fly(c, ToolsToBank, "wood.png", from.tools, tools);
    fly(c, StaminaToBank, "stamina.png", from.stamina, amountOf(rewards, "stamina"));
}
