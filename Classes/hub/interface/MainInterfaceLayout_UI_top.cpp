// The top bar with what the player has, and the card that says who the player is.
#include "data/goods/Cosmetics.h"
#include "engine/base/Missing.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/player/Ownership.h"
#include "frame/player/Stamina.h"
#include "frame/windows/NameBox.h"
#include "hub/HubCodes.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "hub/windows/StaminaBottleLayout.h"
#include "net/Message.h"

namespace {

// The first six-digit count: 99999 is still written at height 0.042, 100000 at 0.032.
constexpr int ManyDiamonds = 100000;
constexpr float Row = 0.043f;  // the middle of the bar
constexpr const char* Plus = "MainInterfaceLayout_UI_DiamondaddBtn.png";

// The values also index CounterIcons, and the names built from them are written out as literals
// elsewhere ("TopNumberSpr1", "numberLabel2"), so a new order here means changes in all those
// places.
enum Counter { Stars, Diamonds, Gold, Stamina };  // their nodes' names end in these numbers

constexpr const char* CounterIcons[] = {"GameLayout_starBase_2.png", "MainInterfaceLayout_UI_DiamondnormalSpr.png",
                                        "MainInterfaceLayout_UI_CoinnormalSpr.png",
                                        "MainInterfaceLayout_UI_CarrotnormalSpr.png"};

Label& number(const Canvas& c, std::string name, Vec2 at, float room, float height = 0.042f,
              Color outline = {22, 0, 0}) {
    return c.text(std::move(name), "0",
                  {.at = at,
                   .height = height,
                   .z = 4,
                   .font = {Fonts::Plain, getLabelSize()},
                   .outline = {1, outline},
                   .shrink = room});
}

// The box of its base, in units.
Rect createCounter(const Canvas& c, Counter counter, int slot) {
    const std::string index = std::to_string(counter);
    // Slots are 0.308 apart: slot 0 starts at 0.395, slot 1 at 0.703, slot 3 at 1.319.
    const float left = 0.308f * float(slot) + 0.395f;
    const Sprite& icon =
        c.picture("TopNumberSpr" + index, CounterIcons[counter], {.at = {left + 0.01f, Row}, .height = 0.067f, .z = 3});
    const Sprite& base = c.picture(
        "TopNumberBase",
        counter == Stamina ? "MainInterfaceLayout_UI_EnergyBase.png" : "MainInterfaceLayout_UI_numberBase.png",
        {.at = {left, Row}, .height = 0.057f, .anchor = {0, 0.5f}, .z = 1});

    // Bounding boxes are divided by the canvas unit because the specs, and the Rect returned
    // below, are in units.
    const float wide = base.boundingBox().width / c.unit(), iconWide = icon.boundingBox().width / c.unit();
    // The number is centred on the part of the base that the icon leaves free. With a base 0.28
    // wide and an icon 0.08 wide that is (0.28 + 0.04) / 2 = 0.16 from the left edge.
    float x = left + (wide + iconWide / 2) / 2;
    if (counter == Diamonds) x = 0.822f;
    // Comes last on purpose: with g_isHardOpen it also replaces the fixed place of the diamonds,
    // which then stand in slot 0 instead of slot 1.
    if (g_isHardOpen) x = left + wide / 2 + (counter == Stamina ? 0.0165f : 0);

    const bool many = counter == Diamonds && g_player_diamond >= ManyDiamonds;
    // These two get a plus button from CreateTopUI at their right end, so their numbers must
    // shrink into less room.
    const bool hasPlus = counter == Diamonds || counter == Stamina;
    number(c, "numberLabel" + index, {x, 0.041f}, hasPlus ? 0.145f : 0.185f, many ? 0.032f : 0.042f);
    // The pictures are placed by their vertical middle, the Rect by its lower edge, hence Row less
    // half of 0.057. CreateTopUI hangs the plus buttons and the stamina's touch area on this box.
    return {left, Row - 0.0285f, wide, 0.057f};
}

// Fills the place of slot 2, which is free when g_isHardOpen leaves out the plain star counter.
// Both labels start at "0" and get their values from additionRes.
void createStarTotals(const Canvas& c) {
    c.picture("starBase", "MainInterfaceLayout_UI_numberBase.png",
              {.at = {1.148f, Row}, .height = 0.057f, .width = 0.28f});
    c.picture("star", CounterIcons[Stars], {.at = {1.02f, Row}, .height = 0.07f, .z = 1});
    number(c, "starNum", {1.094f, 0.038f}, 0.085f);
    c.picture("hardStar", "star_p.png", {.at = {1.172f, Row}, .height = 0.07f, .z = 1});
    number(c, "hardStarNum", {1.244f, 0.038f}, 0.085f);
}

// A gleam goes over the diamond now and then.
void ClipLightLineAction(const Canvas& c, const Node& icon) {
    constexpr float Seconds = 5, Span = 3;
    // The mask has the diamond's own picture, place and height, so the light shows only on the
    // gem. The 0.067 must stay equal to the icon's height in createCounter.
    ClippingNode& clip = c.mask("PictureClip", CounterIcons[Diamonds],
                                {.at = icon.position() / c.unit(), .height = 0.067f, .z = 10, .threshold = 0});
    Sprite& light = c.in(clip).picture("mask2", "MainInterfaceLayout_UI_IconLight1.png", {});
    light.setScale(icon.scaleX());
    // The light travels from minus to plus three times the icon's x: with the icon at 200 it goes
    // from -600 to 600 in five seconds, then rests for five. It is inside the mask only for a
    // short part of the way, around the middle.
    const Vec2 end{icon.position().x * Span, 0};
    light.setPosition(-end);
    light.runAction(forever(sequence(place(-end), moveTo(Seconds, end), delay(Seconds))));
}

// Both icons are looked up by name and used without a check, so the diamond and stamina counters
// must already be in the bar.
void MainTopUIAction(const Canvas& c, const Node& bar) {
    ClipLightLineAction(c, *bar.child("TopNumberSpr1"));
    Node& cup = *bar.child("TopNumberSpr3");
    // Read before the action starts, so that the squeeze is relative to the size the icon was
    // given. One round is two squeezes to 80% of the width and back, 1.2 seconds in all, then
    // three seconds of rest.
    const float scale = cup.scale();
    cup.runAction(
        forever(sequence(repeat(sequence(scaleTo(0.3f, 0.8f * scale, scale), scaleTo(0.3f, scale)), 2), delay(3))));
}

// The theme's own, or the plain one.
std::string themed(const std::string& stem, const std::string& plain) {
    // With theme "2" the stem gets "_theme2.png". The plain ending carries its own extension, as
    // the background falls back to "_theme0.png" but the house to ".png".
    const std::string own = stem + "_theme" + g_player_usingProfileTheme + ".png";
    return frames::has(own) ? own : stem + plain;
}

ProfileThemeData playerTheme() {
    // Tries the theme in use, then theme "0". If the table has neither, the two colours below are
    // enough, since the card reads nothing else from the theme.
    for (const std::string& id : {g_player_usingProfileTheme, std::string("0")}) {
        if (const auto theme = ProfileThemeDataMgr::getInstance()->getDataById(id)) return *theme;
    }
    return {.mainUINameOutline = "8F5A38", .mainUILabelColor = "6B4232"};
}

}  // namespace

// Order matters here: the counters come first, then additionRes fills their labels and
// MainTopUIAction animates their icons.
void MainInterfaceLayout_UI::CreateTopUI() {
    const Canvas screen(*this);
    Layout& bar = mount(Panel::TopBar, screen.panel("", {.height = 0.09f, .width = 1.6f, .anchor = {1, 1}}));
    // Everything placed in the bar is given in its unscaled measure: a height of 0.06 appears as
    // 0.05.
    bar.setScale(5 / 6.f);

    const Canvas c = screen.in(bar);
    c.picture("toolLogo", "MainInterfaceLayout_UI_tool.png", {.at = {0.078f, Row}, .height = 0.073f, .z = 2});
    c.picture("toolBase", "MainInterfaceLayout_UI_numberBase.png",
              {.at = {0.342f, Row}, .height = 0.057f, .anchor = {1, 0.5f}, .z = 1});
    number(c, "toolNum", {0.207f, Row}, 0.185f);

    // Without g_isHardOpen the slots are stars 0, diamonds 1, gold 2. With it diamonds move to 0
    // and gold to 1, and the star totals take the third place. Stamina keeps slot 3 either way.
    int slot = 0;
    if (!g_isHardOpen) createCounter(c, Stars, slot++);
    const Rect diamonds = createCounter(c, Diamonds, slot++);
    createCounter(c, Gold, slot);
    if (g_isHardOpen) createStarTotals(c);
    const Rect stamina = createCounter(c, Stamina, 3);
    number(c, "EnergyLabel", {1.34f, 0.032f}, 0.075f, 0.042f, {175, 47, 20});

    const auto plusAt = [](Vec2 at) {
        return Canvas::Spec{.at = at, .height = 0.061f, .anchor = {1, 0.5f}, .z = 3, .zoom = true};
    };
    c.button("DiamondAddBtn", Plus, plusAt({diamonds.maxX(), Row}), [this] { buyDiamondTouch(); });

    const auto openBottle = [] {
        StaminaBottleLayout::create()->openLayout(StaminaBottleLayout::Name, AboveAllWindows);
    };
    // Covers the whole stamina counter, above its icon and number, so a touch anywhere on it does
    // the same as its plus button.
    Layout& area = c.panel(
        "staminaBtn",
        {.at = {stamina.x, Row}, .height = stamina.height, .width = stamina.width, .anchor = {0, 0.5f}, .z = 10},
        openBottle);
    // Placed in the area's own coordinates, where half the height is the middle; its right edge
    // sticks out 0.05 beyond the area.
    c.in(area).button("addBtn", Plus, plusAt({stamina.width + 0.05f, stamina.height / 2}), openBottle);

    // Must precede additionRes, which overwrites this time when endless stamina is running.
    showStaminaTime(staminaTimeText(_staminaMinutesLeft));
    additionRes();
    MainTopUIAction(c, bar);
}

void MainInterfaceLayout_UI::additionRes() {
    // Serves both forms of the bar: numberLabel0 exists only without g_isHardOpen, starNum and
    // hardStarNum only with it. So setText is also given names that the present bar lacks.
    const std::pair<const char*, int> numbers[] = {
        {"numberLabel0", g_player_allStars}, {"numberLabel1", g_player_diamond}, {"numberLabel2", g_player_gold},
        {"toolNum", g_player_tool},          {"starNum", g_player_allStars},     {"hardStarNum", g_player_allHardStar},
    };
    for (const auto& [label, value] : numbers) setText(std::string("TopBaseLayout/") + label, std::to_string(value));

    if (g_endLess_staminaRemainTime < 1) return showStamina();
    // The remaining time is in milliseconds. 125500 gives 125 seconds, of which 5 go to
    // _endlessSecondCountdown, as the label is given minutes only.
    const int seconds = g_endLess_staminaRemainTime / 1000;
    _endlessSecondCountdown = seconds % 60;
    setText("TopBaseLayout/EnergyLabel", "∞");
    showStaminaTime(minutesText(minutesIn(seconds)));
}

void MainInterfaceLayout_UI::buyDiamondTouch() {
    // Set before the check, so the touch is noted even when the shop is still locked and only a
    // tip appears.
    g_buttonTouched = true;
    if (!taskFinish(StoryTask::WholeHub)) return TipsLayer(getLanTextByCode("gui_Main_Interface_Float_Unlock"));
    // The shop is only requested here, through g_openSpecificLayout; its section is chosen first
    // so that it is in place by then.
    g_shop_classifyIndex = ShopForDiamonds;
    g_openSpecificLayout = OpenLayout::Shop;
}

void MainInterfaceLayout_UI::CreateTopLeftUI() {
    const Canvas screen(*this);
    const auto openProfile = [] { g_openSpecificLayout = OpenLayout::Profile; };
    // The panel itself takes the touch, so the whole card opens the profile.
    const Canvas c =
        screen.in(mount(Panel::PlayerCard, screen.panel("", {.height = 0.153f, .width = 0.415f}, openProfile)));

    const ProfileThemeData theme = playerTheme();
    const Color ink = utils::strToColor4B(theme.mainUILabelColor);
    c.picture("bg", themed("MainInterfaceLayout_UI_playerInfoLayout_bg", "_theme0.png"),
              {.at = {0.289f, 0.029f}, .height = 0.25f});
    c.item("avatar", "avatar_" + g_player_usingAvatar + ".png", {.at = {0.085f, 0.082f}, .height = 0.109f});
    // Finds the card through nodeOf, so the panel must have been mounted before this call.
    createAvatarFrame();
    Label& name = c.text("playerName", g_player_name,
                         {.at = {0.157f, 0.122f},
                          .height = 0.039f,
                          .anchor = {0, 0.5f},
                          .outline = {2, utils::strToColor4B(theme.mainUINameOutline)},
                          .shrink = 0.24f});
    setColoredName(&name, g_player_coloredName, 0);
    c.text("uid", "UID:" + g_userID,
           {.at = {0.157f, 0.084f}, .height = 0.032f, .anchor = {0, 0.5f}, .color = ink, .shrink = 0.22f});
    c.picture("house", themed("MainInterfaceLayout_UI_playerInfoLayout_house", ".png"),
              {.at = {0.177f, 0.046f}, .height = 0.038f});
    c.picture("houseBg", "MainInterfaceLayout_UI_playerInfoLayout_houseBg.png",
              {.at = {0.267f, 0.043f}, .height = 0.035f});
    c.text("score", std::to_string(g_player_mapScore), {.at = {0.263f, 0.043f}, .height = 0.025f, .color = ink});
}

// Some frames move, the others are pictures.
void MainInterfaceLayout_UI::createAvatarFrame() {
    Node& card = *nodeOf(Panel::PlayerCard);
    // Lets the method run again on a card that already has a frame. Figure and picture share the
    // name "avatarFrame", so either kind is found and replaced.
    detectAndRemoveChild(&card, "avatarFrame");

    const Canvas c(card);
    const std::string frame = "avatarFrame_" + g_player_usingAvatarFrame;
    const missing::Probe mayStandStill;
    // The moving figure has precedence. Without one the picture is used, and if that is missing
    // too, the card simply has no frame.
    if (c.figure("avatarFrame", frame, "normal", {.at = {0.09f, 0.073f}, .scale = 0.0005f})) return;
    if (frames::has(frame + ".png"))
        c.picture("avatarFrame", frame + ".png", {.at = {0.09f, 0.084f}, .height = 0.172f});
}
