// What a customer leaves behind: coins, a tip, a step towards the goal. And combos.
#include "data/goods/ClothesPetDataMgr.h"
#include "frame/basics/Chance.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/player/Ownership.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Canvas.h"
#include "level/Props.h"
#include "level/gameScene.h"
#include "levelui/TopMidResourceLayout_UI.h"

namespace {

constexpr const char* TipPet = "200006";
// A longer combo keeps the last sound: one of 14 plays the file of 10.
constexpr int HighestComboSound = 10;
constexpr int Frontmost = std::numeric_limits<int>::max();

// Right only for a node anchored at its lower left corner, as `createCustomerNeedLayer` makes the
// bubbles. The result is in the parent's coordinates and leaves the scale out.
Vec2 middleOf(const Node& bubble) { return bubble.position() + bubble.contentSize().center(); }

// `at` is in the parent's own coordinates, not in the canvas units of a `Spec`. The result may be
// null, so a caller who goes on to change it has to test it.
Particles* burst(Node& parent, const char* file, Vec2 at) {
    Particles* const particles = Canvas(parent).particles("", file, {.z = 999999});
    if (!particles) return nullptr;
    particles->setPosition(at);
    particles->setScale(0.3f);
    particles->setRemovesSelf(true);
    return particles;
}

}  // namespace

// Served, angry and orderless customers all end here, and `finished` lets each through once; a
// second call would pay and count again.
void gameScene::customerFinishOrderReward(const CustomerPtr& customer) {
    if (std::exchange(customer->finished, true)) return;
    customer->waiting = false;
    // True once something was served: with three orders and one still open, 1 < 3. Without any
    // orders it is 0 < 0, so neither coins nor logo fly.
    if (openOrders(*customer) < int(customer->orders.size())) {
        customerReceiveCoinsAni(*customer);
        showGoalSatisfiedStarEffect(*customer);
    }
    calculateCoinEarned(*customer);

    // The limit counts customers who are done with, happy or not, and only when the bubble has
    // shrunk away.
    if (const std::shared_ptr<Node> bubble = customer->bubble.lock()) {
        const auto countOff = [this] {
            if (g_game_limitType != Limit::Customers) return;
            --g_game_limitRemains;
            _goalPanel->reduceLimitNum();
        };
        bubble->runAction(sequence(scaleTo(0.2f, 0.1f), call(countOff), removeSelf()));
    }
    customerLeaveAni(customer, true);

    // Partly served customers have been paid above but don't count as finished.
    if (openOrders(*customer) == 0) ++g_finishedCustomers;
    if (isSatisfied(*customer)) ++g_satisfiedCustomers;
    // Relies on the order of the `Goal` values from `Coins` to `Satisfied`. For other goals the
    // number stays as it is.
    if (g_game_targetType >= Goal::Coins && g_game_targetType <= Goal::Satisfied)
        g_game_finishNum = goalCounter(g_game_targetType);
    _goalPanel->addTargetNumber();
}

void gameScene::customerReceiveCoinsAni(const CustomerClass& customer) {
    const std::shared_ptr<Node> bubble = customer.bubble.lock();
    if (!bubble) return;
    AudioMgr::playEffect(randomHit(0.49f) ? "se_cookAnima_peopPay02_tolvane.mp3"
                                          : "se_cookAnima_peopPay01_tolvane.mp3");
    Particles* const coins = burst(*_base, "coinsParticle2_1.plist", middleOf(*bubble));
    if (const FramePtr coin = frames::get(coinPicture("coin.png")); coins && coin) coins->setFrame(coin);
}

// Both the doubling and the tip start from the plain price: at 30, `DoubleCoins` earns 60, but the
// tip is still reckoned from 30.
void gameScene::calculateCoinEarned(const CustomerClass& customer) {
    if (_phase == Phase::Over) return;
    const int price = priceOfServed(customer, g_currentStage_dishPrices);
    g_earnedCoins += works(Prop::DoubleCoins) ? 2 * price : price;

    if (!isPetUsing(TipPet)) return;
    const auto buff = ClothesPetDataMgr::getPetInstance()->getBuffByIdAndType(TipPet, "addTips");
    if (!buff || !randomHit(buff->rate)) return;
    const int tip = tipFor(price, buff->value);
    // The tip goes into both sums, so `g_game_tips` is a part of `g_earnedCoins` and must not be
    // added to it again.
    g_earnedCoins += tip;
    g_game_tips += tip;
    playAddTipsAnim(customer, tip);
}

void gameScene::playAddTipsAnim(const CustomerClass& customer, int amount) {
    if (amount == 0 || !customer.figure) return;
    const Canvas c(*_front);
    const Vec2 at{customer.figure->position().x / c.unit() + 0.1f, 0.652f};
    // Builds a new action at each call, since the pet and the label each run their own.
    const auto rise = [&] { return easeSineInOut(moveBy(1, c.point({0, 0.1f}))); };
    if (Skeleton* const pet =
            c.figure("sp", "getTips", "getTips", {.at = at, .z = Frontmost, .scale = 0.0001395f, .track = 1}))
        pet->runAction(sequence(rise(), removeSelf()));
    c.text("tipsLabel", "+" + std::to_string(amount),
           {.at = at + Vec2{0.07f, 0},
            .height = 0.073f,
            .anchor = {0, 0.5f},
            .z = Frontmost,
            .font = {Fonts::Title, 10},
            .color = {249, 196, 50},
            .outline = {1, {112, 61, 0}}})
        .runAction(sequence(spawn(fadeOut(1), rise()), removeSelf()));
}

void gameScene::showGoalSatisfiedStarEffect(const CustomerClass& customer) {
    const std::shared_ptr<Node> bubble = customer.bubble.lock();
    const Node* const mark = _goalPanel->child("loadLogo");
    if (!bubble || !mark) return;
    const Canvas c(*this);
    // The bubble and the goal's mark hang in different layers, so both places go through world
    // coordinates before the logo flies across the scene.
    const Vec2 start = _base->toWorld(middleOf(*bubble)), target = _goalPanel->toWorld(mark->position());
    Sprite& logo = c.picture(
        "logoFlySpr", g_game_targetType == Goal::Coins ? "goalLayout_goldLogo.png" : "goalLayout_glassLogo.png",
        {.at = start / c.unit(), .height = g_game_limitType == Limit::Customers ? 0.08f : 0.068f, .z = WindowZ});
    // The height in the spec has already set a scale; all later steps are fractions of it, not of
    // 1.
    const float full = logo.scale();
    logo.setScale(0.9f * full);
    // The first control point lies at the start's x and the target's height, so the logo climbs
    // first and then bends sideways. The stars burst on its arrival, after 0.15 + 0.1 + 0.1 + 0.6
    // + 0.1 = 1.05 seconds.
    logo.runAction(sequence(scaleTo(0.15f, full), scaleTo(0.1f, 0.9f * full), delay(0.1f),
                            bezierTo(0.6f, {start.x, target.y}, target, target), scaleTo(0.1f, 1.2f * full),
                            call([this, at = mark->position()] { burst(*_goalPanel, "starParticle1.plist", at); }),
                            scaleTo(0.1f, full), fadeOut(0.1f), removeSelf()));
}

void gameScene::addCombo(const CustomerClass& served) {
    if (_phase == Phase::Over) return;
    // Reading the time also sets it back to 0 for the next customer. With an endurance of 3, a
    // combo of 4 becomes 5 after 2.8 seconds and falls to 1 after 3.2.
    const bool inTime = std::exchange(g_combo_remainTimes, 0) <= float(_comboEndurance);
    g_combo = inTime ? g_combo + 1 : 1;
    if (inTime) g_game_maxCombo = std::max(g_game_maxCombo, g_combo);
    if (!served.bubble.expired()) _goalPanel->createComboEffect(bubbleCorner(served.slot) - Vec2{0, 0.05f});
    if (g_combo < FirstPaidCombo) return;

    AudioMgr::playEffect("se_cookTips_combo" + std::to_string(std::min(g_combo, HighestComboSound)) + "_tolvane.mp3");
    // The bonus is kept apart in `g_comboReward` and is also part of `g_earnedCoins`.
    g_comboReward += comboBonus(g_combo);
    g_earnedCoins += comboBonus(g_combo);
    // Only a goal in coins moves by a bonus, and it is shown at once instead of with the next
    // customer who finishes.
    if (g_game_targetType != Goal::Coins) return;
    g_game_finishNum = g_earnedCoins;
    _goalPanel->addTargetNumber();
}
