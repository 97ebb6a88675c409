/*
 * Builds the buttons and bars around the town and slides them off the screen and back. A table
 * gives each panel its home and its way out, and `_shown` decides which of the two `placeOf`
 * returns, so a panel rebuilt while the interface is away lands out of sight. Events from the rest
 * of the game drive the slides and refresh single parts, while `update` drops ended activities and
 * looks after the guide's arrow. Slides share one tag, by which a new one stops the old.
 */
#include "hub/interface/MainInterfaceLayout_UI.h"

#include "data/goods/Cosmetics.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Placing.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/windows/TipsLayout.h"
#include "net/models/GoodsModel.h"

namespace {

constexpr float SlideSeconds = 0.3f;
constexpr int SlideTag = 1;
constexpr float DeafAfterTap = 0.1f;
constexpr int InFront = 999999;

// Places are in units of `unitHeight`, and `fromRight` measures them from the right edge. `wayOut`
// is added to `home` when the panel is away.
struct PanelPlace {
    const char* name;
    int z;
    bool fromRight;
    Vec2 home;
    Vec2 wayOut;
};

// In the order of `Panel`.
constexpr PanelPlace panels[] = {
    {"TopBaseLayout", 10, true, {0, 1}, {0, 0.3f}},
    {"TopLeftLayout", 2, false, {0.219f, 0.923f}, {0, 0.55f}},
    {"LeftLayout", 10, false, {0.11f, 0.75f}, {-0.508f, 0}},
    {"rightLayout", 10, true, {-0.13f, 0.52f}, {0.6f, 0}},
    {"DownBaseLayout", 9, true, {-0.21f, 0.06f}, {0, -0.264f}},
    {"greetNumCase", 9, false, {0.06f, 0.072f}, {-0.46f, 0}},
    {"missionBtn", 2, true, {-0.13f, 0.8f}, {0.6f, 0}},
    {"levelDirectBtn", 2, true, {-0.13f, 0.09f}, {0, -0.264f}},
};

}  // namespace

bool MainInterfaceLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    // The size comes before the panels, because those on the right are placed by the width.
    setContentSize(getSafeSize());
    // Atlases, the activity table and the challenge's state are loaded here, ahead of the `Create`
    // calls that draw from them.
    loadFixedResources();
    playTownMusic();
    scheduleUpdate();

    CreateTopUI();
    CreateDownUI(true);
    CreateLeftUI();
    createRightUI();
    CreateTopLeftUI();
    createMissionBtn();
    createGreetNumCase();
    schedule("EnergyRunSchedule", 1, [this](float) { EnergyRunSchedule(); });
    createTouchPreHandleLayout();
    createGuideArrow();
    createLevelDirectBtn();
    return true;
}

void MainInterfaceLayout_UI::loadFixedResources() {
    _atlasGroup = "MainInterfaceLayout";
    _extraAtlases = {inLanguage("activityUILan"), "GameLayout_newSprite", "MainInterfaceLayout_UI_Profile0"};
    const size_t themes = ProfileThemeDataMgr::getInstance()->getAllData().size();
    // The atlases are numbered from 0: three themes load "profileTheme0" to "profileTheme2".
    for (size_t i = 0; i < themes; ++i) _extraAtlases.push_back("profileTheme" + std::to_string(i));
    loadAssets();

    handleStamina();
    _activityTable = readActivityJson("ActivityInfo.json");
    _challengeUnlocked = isChallengeUnlocked();
}

void MainInterfaceLayout_UI::onEntered() {
    const auto on = [this](const char* event, std::function<void()> handler) {
        listen(event, [handler = std::move(handler)](const EventData&) { handler(); });
    };
    on(Events::ShowMainUI, [this] { UIActionIn(); });
    on(Events::HideMainUI, [this] { UIActionOut(); });
    on(Events::ResourcesChange, [this] { additionRes(); });
    on(Events::AvatarFrameChange, [this] { createAvatarFrame(); });
    on(Events::ProfileThemeChange, [this] { CreateTopLeftUI(); });
    on(Events::MapScoreChange, [this] { setText("TopLeftLayout/score", std::to_string(g_player_mapScore)); });
    on(Events::AvatarChange, [this] {
        Sprite& avatar = *find<Sprite>("TopLeftLayout/avatar");
        // Measured before the picture changes, so that avatars of other sizes keep the height on
        // screen: 120 shown and a new picture 240 tall give a scale of 0.5.
        const float shown = avatar.boundingBox().height;
        avatar.setPicture(getSafeSpriteFrameName("avatar_" + g_player_usingAvatar + ".png"));
        avatar.setScale(shown / avatar.height());
    });
    on(Events::SkinChange, [this] {
        if (auto* const button = child<Button>("missionBtn"))
            button->setPictures("missionBtn_" + g_player_usingSkin + ".png");
    });
    on(Events::MapChange, [this] {
        // What the arrow pointed at belonged to the map that is gone.
        _guideArrowTarget.reset();
        UIActionIn();
        playTownMusic();
    });
    listen(Events::PurchasedSomething, [this](const EventData& product) {
        // Only a recommended gift changes what the right column offers, so other purchases don't
        // rebuild it.
        if (!product.empty() && GoodsModel::isOneOfRmdGift(product.text())) createRightUI();
    });
}

void MainInterfaceLayout_UI::update(float seconds) {
    _untilArrowSearch -= seconds;
    dropEndedActivities();
    checkArrowGuide();
}

// --- The panels, and how they come and go -------------------------------------------------------------------------

Node* MainInterfaceLayout_UI::nodeOf(Panel panel) const { return child(panels[size_t(panel)].name); }

Vec2 MainInterfaceLayout_UI::placeOf(Panel panel) const {
    const PanelPlace& place = panels[size_t(panel)];
    // With a unit of 1000 and a width of 1800, "rightLayout" stands at x = 1800 - 130 = 1670 when
    // shown and at 1800 - 130 + 600 = 2270 when away.
    return (_shown ? place.home : place.home + place.wayOut) * unitHeight() + Vec2{place.fromRight ? width() : 0, 0};
}

// Makes way for a rebuilt panel and gives it name, depth and place. The old one is removed by name
// before the new one takes that name.
Node& MainInterfaceLayout_UI::mountNode(Panel panel, Node& node) {
    const PanelPlace& place = panels[size_t(panel)];
    detectAndRemoveChild(this, place.name);
    node.setName(place.name);
    node.setZ(place.z);
    node.setPosition(placeOf(panel));
    node.setVisible(_shown);
    return node;
}

void MainInterfaceLayout_UI::eachPanel(const std::function<void(Node&, Vec2)>& visit) {
    for (size_t i = 0; i < std::size(panels); ++i) {
        // Some panels may not exist at the moment; they are passed over.
        if (Node* const node = nodeOf(Panel(i))) visit(*node, placeOf(Panel(i)));
    }
}

void MainInterfaceLayout_UI::setUIVisible(bool visible) {
    // Also stops the hiding that `UIActionOut` has waiting on this node. Without that, an
    // interface called back in mid-slide would vanish when the delay ran out.
    stopActions(SlideTag);
    eachPanel([visible](Node& panel, Vec2) {
        panel.stopActions(SlideTag);
        panel.setVisible(visible);
    });
}

void MainInterfaceLayout_UI::UIActionOut() {
    // Set before the panels are visited, because `placeOf` then gives their places outside.
    _shown = false;
    eachPanel([](Node& panel, Vec2 place) {
        panel.stopActions(SlideTag);
        panel.runAction(moveTo(SlideSeconds, place), SlideTag);
    });
    // The panels are hidden only once the slide is over, and this waits on the layout itself so
    // that it happens once for them all.
    runAction(sequence(delay(SlideSeconds), call([this] { setUIShown(false); })), SlideTag);
}

void MainInterfaceLayout_UI::UIActionIn() {
    // Whatever ends over another town or over Build must not bring the own town's buttons.
    if (g_isVisitOtherTown || g_map_mapEditVisible) return;
    // Already shown or on its way in, so the slide isn't begun again.
    if (std::exchange(_shown, true)) return;
    // The panels must be visible before they move, or the slide wouldn't be seen.
    setUIVisible(true);
    eachPanel([](Node& panel, Vec2 place) { panel.runAction(moveTo(SlideSeconds, place), SlideTag); });
}

void MainInterfaceLayout_UI::setUIShown(bool shown) {
    // Jumps to the end state without a slide; the flag comes first, as the places depend on it.
    _shown = shown;
    setUIVisible(shown);
    eachPanel([](Node& panel, Vec2 place) { panel.setPosition(place); });
}

// --- Helpers --------------------------------------------------------------------------------------------------------

// Lies over everything and lets touches through, but for a moment after each tap: a double tap acts once.
void MainInterfaceLayout_UI::createTouchPreHandleLayout() {
    const Canvas c(*this);
    const Size twice = c.room() * 2;
    Layout& mask = c.panel("mask", {.at = c.middle(), .height = twice.height, .width = twice.width, .z = InFront});
    mask.setSwallowTouches(false);
    mask.onClick([&mask] {
        // Swallowing begins through an action and not inside the tap's own handling, so the first
        // tap still reaches the button beneath.
        if (!mask.swallowsTouches()) mask.runAction(call([&mask] { mask.setSwallowTouches(true); }));
        // Tied to the mask, so the call can't outlive the node it refers to.
        utils::runInDelay([&mask] { mask.setSwallowTouches(false); }, DeafAfterTap, &mask);
    });
}

void MainInterfaceLayout_UI::setText(std::string_view path, const std::string& text) {
    // The panel that holds the label may be absent, and then there is nothing to write.
    if (Label* const label = find<Label>(path)) label->setText(text);
}

void MainInterfaceLayout_UI::TipsLayer(const std::string& text) {
    const Canvas c(*this);
    c.put("mainUILayout", TipsLayout::create(text, 0.1f), {.at = c.middle(), .z = InFront});
}
