/*
 * Lays out two gift windows from fixed pictures, texts and numbers, without asking for any goods
 * data. Both init methods go the same way: prepare sizes the layout and loads its atlas, then one
 * method fills a named box with the content. Places and heights are fractions, and a higher z
 * covers a lower one. The price buttons write to the log, and that of the second window closes it
 * as well.
 */
#include "offers/FixedGifts.h"

#include "engine/base/Log.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/shieldLayer.h"

namespace {

constexpr const char* Lettering = "fonts/FZDHTJW_0.TTF";
constexpr Color Brown{143, 43, 0};

// Completes the name of a sprite frame: "priceBtn" becomes "prompt_priceBtn.png". Pictures with
// another prefix are named in full where they are used.
std::string frame(const std::string& name) { return "prompt_" + name + ".png"; }

// Has to run before the content is built, since the pictures take their frames from this atlas.
void prepare(Layout& window, const char* atlas) {
    window.setAnchor(Center);
    window.setContentSize(windowSize());
    loadAtlas(atlas);
}

// The price is the title of the button rather than a separate label above it, so it needs no place
// or z of its own.
void createPriceButton(const Canvas& c, const char* price, Vec2 at, float titleHeight, Widget::Click click) {
    c.title(c.button("buyBtn", frame("priceBtn"), {.at = at, .height = 0.09f, .z = 2, .zoom = true, .costly = true},
                     std::move(click)),
            price, {.height = titleHeight, .font = {Lettering, 45}, .outline = {2, Brown}});
}

void createStars(const Canvas& c) {
    // The place of a star, its height at first, and the two heights between which it pulses.
    struct Star {
        Vec2 at;
        float start, smaller, larger;
    };
    constexpr Star stars[] = {{{0.53f, 0.47f}, 0.024f, 0.021f, 0.027f},
                              {{0.69f, 0.34f}, 0.027f, 0.024f, 0.03f},
                              {{0.54f, 0.35f}, 0.037f, 0.033f, 0.04f},
                              {{0.68f, 0.48f}, 0.041f, 0.037f, 0.045f}};
    int number = 0;
    for (const Star& star : stars) {
        // Counted from 1 because the number is also part of the picture's name: the first star
        // uses "prompt_starEffect_1.png".
        const std::string n = std::to_string(++number);
        Sprite& picture =
            c.picture("star" + n, frame("starEffect_" + n), {.at = star.at, .height = star.start, .z = 6});
        // The picture is already scaled to its first height, so this is the scale that would make
        // it 1 high. If a star of 0.024 has a scale of 0.6, the result is 25, and it pulses
        // between 25 * 0.021 = 0.525 and 25 * 0.027 = 0.675.
        const float scale = picture.scale() / star.start;
        // One second smaller, one second larger. The first height of each star lies between the
        // two, so the pulsing starts without a jump.
        picture.runAction(forever(sequence(scaleTo(1, scale * star.smaller), scaleTo(1, scale * star.larger))));
    }
}

// One row of the gift's contents around the height y: the name stands 0.02 above it and the count
// 0.028 below, so 0.455 gives 0.475 and 0.427. The number n keeps the node names of the rows
// apart.
void createReward(const Canvas& c, const std::string& n, const char* photo, const char* name, const char* count,
                  float y) {
    c.picture("rewardLabelFrame_" + n, frame("giftRewardLabelFrame"),
              {.at = {0.95f, y + 0.02f}, .height = 0.042f, .z = 3});
    c.picture("photoFrame_" + n, frame(photo), {.at = {0.8f, y}, .height = 0.1f, .z = 3});
    c.text("rewardLabel_" + n, name, {.at = {0.95f, y + 0.02f}, .height = 0.032f, .z = 4, .color = Brown});
    c.text("rewardNumberLabel_" + n, count, {.at = {0.95f, y - 0.028f}, .height = 0.036f, .z = 3, .color = Brown});
}

}  // namespace

bool giftRewardLayout::init() {
    if (!Layout::init()) return false;
    prepare(*this, "giftReward");
    createUnlockGiftLayout();
    return true;
}

void giftRewardLayout::createUnlockGiftLayout() {
    // The outer canvas only places the box; what follows is measured within it, where the middle
    // is half of 1.112 by 0.651, or {0.556, 0.3255}.
    const Canvas c =
        Canvas(Canvas(*this).box("unlockGiftLayout", {.at = {0.889f, 0.5f}, .height = 0.651f, .width = 1.112f}))
            .with(Lettering);
    c.picture("unlockGiftBG", frame("unlockGiftBg"), {.at = c.middle(), .height = 0.651f, .z = 1});
    c.picture("noviceGiftFrame", frame("noviceGiftFrame"),
              {.at = {0.556f, 0.57f}, .height = 0.12f, .anchor = {0.5f, 0}, .z = 2});
    c.picture("noviceGiftTitle", frame("noviceGiftTitle"),
              {.at = {0.406f, 0.61f}, .height = 0.06f, .anchor = {}, .z = 3});
    c.picture("characterIcon", frame("characterIcon"), {.at = {0.08f, 0.05f}, .height = 0.52f, .anchor = {}, .z = 3});
    c.picture("giftRewardBG", frame("giftRewardBG"), {.at = {0.48f, 0.24f}, .height = 0.3f, .anchor = {}, .z = 2});
    c.picture("diamond_1", frame("giftDiamondIcon_1"), {.at = {0.3f, 0.06f}, .height = 0.14f, .anchor = {}, .z = 3});
    c.picture("IconFrame", frame("IconFrame"), {.at = {0.61f, 0.4f}, .height = 0.19f, .z = 3});
    // Turns once in five seconds, between the frame below it and the diamonds above it, all three
    // at the same spot.
    c.picture("iconEffect", frame("iconEffect"), {.at = {0.61f, 0.4f}, .height = 0.19f, .z = 4})
        .runAction(forever(rotateBy(5, 360)));
    c.picture("diamond_2", frame("giftDiamondIcon_2"), {.at = {0.61f, 0.4f}, .height = 0.12f, .z = 5});
    createStars(c);
    createReward(c, "1", "characterphoto", "粉色套装", "x1", 0.455f);
    createReward(c, "2", "PhotoFrame", "钻石", "x900", 0.325f);
    // Fills the photo frame of the second row, whose place it shares, and so needs a z above that
    // frame's 3.
    c.picture("diamondIcon", "advertisingLayout_diamondIcon.png", {.at = {0.8f, 0.325f}, .height = 0.07f, .z = 4});
    c.button("closeBtn", "advertisingLayout_close.png", {.at = {1.09f, 0.63f}, .height = 0.085f, .z = 2, .zoom = true},
             [this] {
                 removeShieldBeside(*this);
                 removeChild("unlockGiftLayout");
             });
    createPriceButton(c, "￥ 6", {0.77f, 0.16f}, 0.05f, [] { log::debug("购买"); });
    c.text("buyPromptLabel", "限购一次", {.at = {0.77f, 0.08f}, .height = 0.04f, .z = 3, .outline = {2, Brown}});
}

bool oneGiftLayout::init() {
    if (!Layout::init()) return false;
    prepare(*this, "onegift");
    createFirstChargeLayout();
    return true;
}

void oneGiftLayout::createFirstChargeLayout() {
    const Canvas c =
        Canvas(Canvas(*this).box("fitstChargeLayout", {.at = {0.889f, 0.5f}, .height = 0.611f, .width = 0.364f}))
            .with(Lettering);
    c.picture("GiftBG", frame("oneDollorGiftBG"), {.at = c.middle(), .height = 0.611f, .z = 1});
    // With an anchor of {0.5, 0} the height given is that of the bottom edge, so the title grows
    // upwards from there.
    c.picture("titleFrame", frame("preferentialGiftTitle"),
              {.at = {0.182f, 0.53f}, .height = 0.1f, .anchor = {0.5f, 0}, .z = 2});
    c.text("titleLabel", "首充礼包",
           {.at = {0.182f, 0.56f},
            .height = 0.06f,
            .anchor = {0.5f, 0},
            .z = 2,
            .font = Fonts::Title,
            .outline = {2, Brown}});
    c.picture("giftIcon", frame("preferentialGiftIcon"),
              {.at = {0.182f, 0.27f}, .height = 0.22f, .anchor = {0.5f, 0}, .z = 1});
    c.picture("diamondsIcon", frame("GiftdiamondsIcon"), {.at = {0.26f, 0.3f}, .height = 0.1f, .z = 2});
    c.picture("diamondIcon", "advertisingLayout_diamondIcon.png", {.at = {0.135f, 0.205f}, .height = 0.05f, .z = 2});
    c.text("diamondNumberLabel", "200", {.at = {0.21f, 0.205f}, .height = 0.05f, .z = 2, .color = Brown});
    createPriceButton(c, "￥1(限购一次)", {0.182f, 0.1f}, 0.051f, [this] {
        log::debug("限购一次");
        // The shield is found beside this layout, so it has to go while the layout still has its
        // parent.
        removeShieldBeside(*this);
        removeFromParent();
    });
}
