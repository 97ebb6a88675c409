// The first view: six gifts along a bar.
#include "frame/basics/Language.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Player.h"
#include "frame/player/Prices.h"
#include "frame/services/Pictures.h"
#include "frame/windows/NameBox.h"
#include "offers/recharge/RechargeGiftLayout_UI.h"

namespace {

// Builds the view of the first gifts from tierInfos and the table of looks below, matched by
// index. createGiftLayout() makes the view, its controls, the bar and then one box for each pair
// of tier and look. The status worked out for a box decides its lights and labels and whether it
// can be touched; a tap leads to claim() or to the info popup. firstShow is shared by the
// entrances of view, bar and boxes, so a later rebuild appears at once and without movement.
struct GiftBox {
    Vec2 at;
    Size size;
    // Measured inside the box, not in the view; in all rows its x is half the box's width.
    Vec2 icon;
    float iconHeight;
    // Picks both the picture, such as tile10001.png, and the light behind it when the gift can be
    // claimed.
    int tile;
    // Number of the plate under the price: 1 gives costBase1.
    int plate;
    int z = 6;
    Color price{223, 120, 73};
};
// The order must match that of tierInfos, since index i takes row i here and gift i there. The
// price colour of the last row is the one that differs from the default.
constexpr GiftBox boxes[] = {
    {{0.327f, 0.44f}, {0.12f, 0.145f}, {0.06f, 0.086f}, 0.118f, 10001, 1},
    {{0.496f, 0.352f}, {0.18f, 0.162f}, {0.09f, 0.098f}, 0.13f, 10003, 2},
    {{0.662f, 0.477f}, {0.16f, 0.216f}, {0.08f, 0.124f}, 0.186f, 10002, 2},
    {{0.838f, 0.36f}, {0.25f, 0.174f}, {0.125f, 0.094f}, 0.164f, 10005, 2},
    {{1.004f, 0.5f}, {0.262f, 0.262f}, {0.131f, 0.14f}, 0.246f, 10004, 3, 5},
    {{1.35f, 0.474f}, {0.51f, 0.432f}, {0.255f, 0.218f}, 0.428f, 10000, 4, 6, White},
};

// A total of exactly 9999 is still written out; anything above becomes "9999+".
constexpr float MostShown = 9999;

std::string frame(const std::string& name) { return "RechargeGiftLayout_" + name + ".png"; }

void giftAction(Node& icon) {
    // Read before the action starts: the icon was fitted to a height, so the swelling has to be a
    // multiple of that scale and not of 1.
    const float scale = icon.scale();
    // One round is about 0.4 seconds of swelling and shaking, then 2 seconds of rest. The last
    // turn goes to 0, so the icon rests upright.
    icon.runAction(forever(
        sequence(spawn(sequence(scaleTo(0.2f, 1.2f * scale), scaleTo(0.2f, scale)),
                       sequence(delay(0.01f), rotateTo(1 / 15.f, 20), rotateTo(0.1f, -20), rotateTo(1 / 30.f, 20),
                                rotateTo(1 / 30.f, -20), delay(0.1f), rotateTo(1 / 15.f, 0))),
                 delay(2))));
}

void giftLayoutAppear(Node& box, size_t index) {
    // Keeps the box unseen through its delay; the fadeIn(0) below then shows it in one step.
    box.setOpacity(0);
    box.setScale(0.5f);
    // The movement takes 0.1 + 2/15 + 0.1 = 1/3 second, which is also the gap between boxes, so
    // each starts as the one before it settles. Box 5 waits 5/3 seconds and is done at 2.
    box.runAction(
        sequence(delay(float(index) / 3), fadeIn(0), scaleTo(0.1f, 1.2f), scaleTo(2 / 15.f, 0.8f), scaleTo(0.1f, 1)));
}

// Sparks along the four edges.
void layoutParticle(const Canvas& c) {
    const auto edge = [&](std::string name, const std::string& file, Vec2 at, float spread) {
        Particles* const sparks =
            c.particles(std::move(name), "RechargeGiftLayout_" + file + ".plist", {.at = at, .z = 5});
        // Scales the sparks so that their own spread covers the wanted part of the canvas: with a
        // unit of 1000 and a spread of 100 in the file, 0.17 gives 1.7. Missing particles are
        // passed over, and so is a spread of 0, which can't be divided by.
        if (sparks && sparks->settings.spread.y != 0) sparks->setScale(spread * c.unit() / sparks->settings.spread.y);
    };
    edge("particle1", "heng", {0.889f, 0.76f}, 0.033f);
    edge("particle4", "heng", {0.889f, 0.27f}, 0.033f);
    edge("particle2", "shu", {0.28f, 0.5f}, 0.17f);
    edge("particle3", "shu", {1.5f, 0.5f}, 0.17f);
}

}  // namespace

void RechargeGiftLayout_UI::createGiftLayout() {
    Layout& view = Canvas(*this).box("giftLayout", {.z = 9});
    if (firstShow) {
        view.setOpacity(0);
        view.setScale(1.5f);
        // The flag falls when the entrance has ended, not when it begins, so the code below still
        // reads it as true. If the view is replaced within that half second, the new one makes the
        // entrance again.
        view.runAction(sequence(spawn(scaleTo(0.5f, 1), fadeIn(0.5f)), call([this] { firstShow = false; })));
    }
    const Canvas c = Canvas(view).with({Fonts::Title, getLabelSize()});
    createGiftControls(c, view);

    const float total = g_player_rechargeMoney;
    c.text("rechargeLabel",
           getLanTextByCode("gui_Topup_Rebate_Label_Current_Accumulation") +
               (total > MostShown ? "9999+" : utils::floatPriceToString(total, 1)) + getCurrencyUnit(),
           {.at = {0.51f, 0.629f}, .height = 0.022f, .z = 3, .turned = -2});
    constexpr Vec2 bar{0.732f, 0.429f};
    const float percent = getLoadingBarPer(tierInfos, total);
    c.picture("loadingBase", frame("loadingBase2"), {.at = bar, .height = 0.083f, .z = 3});
    // On the first show the bar starts empty and is filled by the action below; otherwise it
    // stands at its value from the start.
    LoadingBar& filling =
        c.bar("loadingBar", frame("loadingBar2"), firstShow ? 0 : percent, {.at = bar, .height = 0.083f, .z = 4});
    // Waits 7/15 of a second, until the view has nearly finished its entrance, and then fills for
    // one second.
    if (firstShow) filling.runAction(sequence(delay(7 / 15.f), progressTo(1, percent)));
    c.picture("loadingFarme", frame("loadingCase2"), {.at = bar, .height = 0.083f, .z = 5});

    // Stops at the shorter of the two lists: tiers beyond the sixth get no box, and with fewer
    // tiers the last looks stay unused.
    for (size_t i = 0; i < std::min(tierInfos.size(), std::size(boxes)); ++i) {
        Layout& box = createOneGiftLayout(c, i);
        if (firstShow) giftLayoutAppear(box, i);
    }
    layoutParticle(c);
    // Written out in full because frame() here puts another prefix before the name. The track uses
    // the same picture unmirrored for the way back.
    c.button("arrowRight", "RechargeGiftLayout2_arrow.png", {.at = {1.69f, 0.5f}, .height = 0.094f, .mirrored = true},
             [this] { show(Phase::Track); });
}

// Doesn't set the opacity itself, so the fade can be seen only on an icon that is transparent
// beforehand.
void RechargeGiftLayout_UI::iconAppear(Node& icon, float wait, float seconds) {
    icon.runAction(sequence(delay(wait), fadeIn(seconds)));
}

// Unlike giftAction(), it is told the resting scale and doesn't read it from the node; one round
// takes a second.
void RechargeGiftLayout_UI::giftAction2(Node& gift, float scale) {
    gift.runAction(forever(sequence(scaleTo(0.5f, 1.2f * scale), scaleTo(0.5f, scale))));
}

void RechargeGiftLayout_UI::createGiftControls(const Canvas& c, Layout& view) {
    c.picture("base", frame("bgBase2"), {.at = {0.889f, 0.46f}, .height = 0.922f, .z = 1});
    c.picture("wordSpr1", frame(inLanguage("giftTitle_Lan")), {.at = {0.464f, 0.705f}, .height = 0.135f, .z = 2});
    c.picture("wordSpr2", frame(inLanguage("giftTips_Lan")), {.at = {1.004f, 0.66f}, .height = 0.09f, .z = 2});
    c.picture("titleIcon", frame("titleIcon2"), {.at = {0.678f, 0.731f}, .height = 0.082f, .z = 2});
    c.picture("titleIcon2", frame("titleIcon2"), {.at = {0.262f, 0.663f}, .height = 0.068f, .z = 2, .mirrored = true});

    // The panel takes the touch and the smaller picture below is what the player sees; help and
    // close are made the same way, so their touch areas can be larger than their pictures.
    c.panel("previewLayout", {.at = {1.537f, 0.304f}, .height = 0.05f, .width = 0.05f, .z = 99, .sound = OnwardSound},
            [this] { createPreview(); });
    c.picture("previewBtn", frame("previewBtn"), {.at = {1.537f, 0.304f}, .height = 0.033f, .z = 99});
    c.text("previewLabel", getLanTextByCode("gui_Topup_Rebate_Label_Preview"),
           {.at = {1.537f, 0.27f}, .height = 0.026f, .z = 9, .color = {233, 215, 209}});
    c.picture("helpBtn", frame("helpBtn"), {.at = {0.781f, 0.755f}, .height = 0.043f, .z = 99});
    c.panel("helpLayout", {.at = {0.781f, 0.755f}, .height = 0.1f, .width = 0.1f, .z = 99, .sound = BackSound},
            [this] { popupDescWindow(); });
    // Hands over this view alone, so the fade and growth apply to it and not to the whole window.
    c.panel("closeLayout", {.at = {1.45f, 0.71f}, .height = 0.1f, .width = 0.1f, .z = 99, .sound = BackSound},
            [this, &view] { layoutDisappear(view); });
    c.picture("closrBtn", frame("closeBtn"), {.at = {1.45f, 0.71f}, .height = 0.054f, .z = 9});
}

Layout& RechargeGiftLayout_UI::createOneGiftLayout(const Canvas& view, size_t index) {
    const GiftBox& look = boxes[index];
    // The handler below keeps its own share of this, so the gift stays valid for as long as the
    // box can be tapped.
    const std::shared_ptr<rechargeGiftInfoClass> gift = tierInfos[index];
    const float threshold = thresholdOf(*gift), middle = look.size.width / 2;
    const ERewardStatus status = statusOf(gift->ID, threshold);

    Layout& box = view.panel(
        "oneGiftLayout",
        {.at = look.at, .height = look.size.height, .width = look.size.width, .z = look.z, .sound = OnwardSound},
        [this, gift, threshold] {
            // The status is worked out again at the tap, since the money spent may have grown
            // after the box was built.
            statusOf(gift->ID, threshold) == Locked ? createGiftInfoLayout(detailsOf(*gift)) : claim(gift->ID);
        });
    // The handler treats whatever isn't Locked as something to claim, so a claimed gift must not
    // get that far.
    box.setTouchEnabled(status != Claimed);
    const Canvas c = view.in(box);
    const std::string tile = std::to_string(look.tile), picture = getSafeSpriteFrameName("tile" + tile + ".png");
    c.picture("baseLight", frame("light_1"),
              {.at = look.icon, .height = 1.1f * look.iconHeight, .z = 1, .opacity = 204});
    Sprite& icon = c.picture("giftIcon", picture, {.at = look.icon, .height = look.iconHeight, .z = 3});
    if (status == Claimable) {
        giftAction(icon);
        // Turns 45 degrees a second, a full round in 8 seconds.
        c.picture("baseLight2", frame("light_2"), {.at = look.icon, .height = 1.5f * look.iconHeight, .z = 2})
            .runAction(forever(rotateBy(1, 45)));
        c.picture("baseLight3", frame("light" + tile),
                  {.at = look.icon, .height = 1.3f * look.iconHeight, .opacity = 140});
        c.text("tipLabel", getLanTextByCode("gui_Topup_Rebate_Label_Received"),
               {.at = {middle, 0.2f}, .height = 0.036f, .z = 3, .color = {126, 181, 219}, .outline = {1, White}});
    } else if (status == Claimed) {
        // The same picture once more in black, at 153 of 255 or 60 percent, above the icon: it
        // darkens the gift's own shape and not the box around it.
        c.picture("clip", picture, {.at = look.icon, .height = look.iconHeight, .z = 9, .opacity = 153, .tint = Black});
        c.text("tipLabel", getLanTextByCode("gui_Topup_Rebate_Label_Available"),
               {.at = {middle, 0.2f}, .height = 0.025f, .z = 3, .color = {185, 93, 65}});
    }
    c.picture("costBase", frame("costBase" + std::to_string(look.plate)),
              {.at = {middle, 0}, .height = 0.036f, .anchor = {0.5f, 0}, .z = 3});
    // The price is the threshold itself, the sum that has to be spent in all, not the cost of this
    // one gift.
    c.text("costLabel", getCurrencySymbol() + utils::floatPriceToString(threshold, 1),
           {.at = {middle, 0.018f}, .height = 0.024f, .z = 4, .color = look.price});
    return box;
}
