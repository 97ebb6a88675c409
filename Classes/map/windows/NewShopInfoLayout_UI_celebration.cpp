// The shop is open: a stamp, rewards that fly into the top bar, confetti and balloons.
#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"
#include "frame/windows/Canvas.h"
#include "map/windows/NewShopInfoLayout_UI.h"
#include "net/EventTracking.h"

namespace {

constexpr float Beat = 0.033f;  // the celebration's times are multiples of it
constexpr int CopiesOfEachReward = 7;

// Turns beats into seconds: 4 beats are 0.132 s. The scale is the final size, not a factor on the
// present one.
ActionPtr swell(int beats, float scale) { return easeIn(scaleTo(float(beats) * Beat, scale), 1.5f); }

// Takes the price in stars off the shop's sign on the map. If the hub has no such sign, nothing
// happens.
void removeLockMarks(const Node& hub) {
    Node* const sign = hub.find("MapLayout/shopTitle" + std::to_string(g_game_stage) + "/unlockLayout");
    if (!sign) return;
    for (const char* mark : {"RestaurantStarLabel", "starIcon", "starBase", "newTitleLabel", "RestaurantStarLabel2"})
        sign->removeChild(mark);
}

// The node appears at twice its size, shrinks to its own within half a second while it fades in,
// then shakes three times. Each shake goes 2 out and 2 back, so it ends where it began.
void stampDown(Node& node) {
    const float scale = node.scale();
    node.setOpacity(0);
    node.setScale(2 * scale);
    node.runAction(sequence(spawn(fadeIn(0.5f), easeIn(scaleTo(0.5f, scale), 2)),
                            repeat(sequence(moveBy(0.1f, {2, 2}), moveBy(0.1f, {-2, -2})), 3)));
}

void releaseBalloons(Node& window) {
    const Canvas c(window);
    // Fits the size to the window's proportions: it is 0.06 when they equal the screen's, and
    // 0.048 for a window of 1.6 on a screen of 2.
    const float measure = 0.06f * (window.width() / window.height()) / (visibleSize().width / visibleSize().height);
    float wait = 0;
    for (const float aside : {-0.585f, 0.585f, 0.f}) {
        const std::shared_ptr<Skeleton> balloon = Skeleton::create("balloon.json", "balloon.atlas", measure);
        if (!balloon) return;
        c.put("balloon", balloon, {.at = {0.889f, 0}, .z = 9});
        // `wait` grows with each balloon, so the animations start after 0.1, 0.2 and 0.3 s.
        balloon->addAnimation(0, "normal", false, wait += 0.1f);
        // 4 + 6 + 50 beats, about 2 s. The fading fills the last 10 beats of the rise, so the
        // balloon is invisible when it is removed.
        balloon->runAction(sequence(scaleTo(4 * Beat, 1.2f), scaleTo(6 * Beat, 1),
                                    spawn(easeInOut(moveBy(50 * Beat, c.point({aside, 0.646f})), 1.5f),
                                          sequence(delay(40 * Beat), fadeOut(10 * Beat))),
                                    removeSelf()));
    }
}

}  // namespace

// Needs a parent and a panel that still shows the rewards. The top bar must be in place before
// flyRewards, which aims at the counters' positions.
void NewShopInfoLayout_UI::RestaurantUnlockAction() {
    removeLockMarks(*parent());
    showTopBar(true);
    for (Node* part : createStamp(Canvas(*_panel), "ChapterSpr", "ChapterSprLabel", {0.214f, 0.4f}, 0.158f, 0.026f))
        stampDown(*part);
    if (Node* const lines = _panel->child("RestaurantWindowLabelLayout")) lines->setOpacity(0);
    flyRewards();

    const auto confetti = [this] {
        Canvas(*this).particles("shake", "NewShopInfoLayout_UI_caidai_particle_texture.plist",
                                {.at = {0.889f, 1}, .z = 99, .scale = 0.0005f});
    };
    utils::runInDelay(confetti, 0.4f, this);
    // The finale comes after 41 + 4 + 6 = 51 beats. The last reward copy is done after 47 (18 of
    // waiting, 29 of flight), so the top bar is still there when it lands. Longer flights need a
    // longer delay here.
    _panel->runAction(sequence(delay(41 * Beat), swell(4, 1.3f), swell(6, 0), call([this] { finale(); })));
}

void NewShopInfoLayout_UI::showTopBar(bool shown) {
    Node* const interface = parent()->child("MainInterfaceLayout_UI");
    if (!interface) return;
    interface->setZ(shown ? 999998 : 999999);
    Node* const bar = interface->child("TopBaseLayout");
    if (!bar) return;
    // Hidden, the bar waits at 1.3 heights, above its place at 1.
    bar->setPosition(interface->width(), (shown ? 1 : 1.3f) * unitHeight());
    bar->setVisible(shown);
}

void NewShopInfoLayout_UI::flyRewards() {
    const Canvas c(*this);
    for (size_t i = 0; i < _rewards.size(); ++i) {
        const Reward& reward = _rewards[i];
        const Node* const icon = _panel->child("UnlockWindowAwardIcon" + std::to_string(i));
        // The panel may have been redrawn as Unlocked already, which has no icons; such a reward
        // neither flies nor gets tracked.
        if (!icon) continue;
        if (reward.kind == Reward::Energy) EventTracking("hp_get", {"5", std::to_string(reward.amount)});
        if (reward.kind == Reward::Diamond)
            EventTrackingDiamondVary(EResRaryType::Gain, reward.amount, g_player_diamond,
                                     EDiamondVaryAction::ShopUnlock);

        const Node* const counter =
            parent()->find(std::string("MainInterfaceLayout_UI/TopBaseLayout/") + reward.counter());
        // The counter's position is relative to its own parent, so it goes through world
        // coordinates into this window's. Without a counter the copies fly to the origin.
        const Vec2 target = counter ? toLocal(counter->parent()->toWorld(counter->position())) : Vec2{};
        const float scale = icon->scale();
        for (int copy = CopiesOfEachReward - 1; copy >= 0; --copy) {
            Sprite& flying = c.picture("iconSpr", reward.picture(),
                                       {.at = icon->position() / c.unit() + Vec2{0.448f, 0.193f}, .z = 99});
            flying.setScale(scale);
            // Copies leave 3 beats apart: copy 0 at once, copy 6 after 18 beats.
            flying.runAction(sequence(delay(float(copy) * 3 * Beat), scaleTo(4 * Beat, 1.2f * scale),
                                      easeInOut(moveTo(19 * Beat, target), 2), scaleTo(3 * Beat, 1.4f * scale),
                                      scaleTo(3 * Beat, 1.2f * scale), removeSelf()));
        }
    }
}

void NewShopInfoLayout_UI::finale() {
    releaseBalloons(*this);
    showTopBar(false);
    CreateRestaurantUnlockWindow(Unlocked, g_player_stars, g_shop_unlockStar);
    // Must follow the redraw, as `_panel` is now the new panel. It stays at scale 0 for 2 s, while
    // the balloons rise, and then swells past its size and settles at 1.
    _panel->setScale(0);
    _panel->runAction(sequence(delay(2), swell(6, 1.3f), swell(4, 1)));
}
