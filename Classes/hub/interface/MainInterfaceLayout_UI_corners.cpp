// The small things around the edge: task button, level shortcut, likes, and the arrow towards the player's shop.
#include <numbers>

#include "data/town/GameShopDataMgr.h"
#include "data/town/TownTables.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Ownership.h"
#include "frame/windows/NameBox.h"
#include "hub/HubCodes.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "map/MapLayout.h"
#include "tasks/TaskRules.h"

namespace {

// Builds the task button, the level shortcut, the likes and the arrow, and moves the last two. A
// touch on the task button or the shortcut leaves its choice in globals. The likes keep a compact
// and an expanded form, which touchGreet slides in and out by turns, while greetAction animates a
// new like. The arrow needs createGuideArrow before the first checkArrowGuide, which looks for the
// shop's node, holds it weakly and turns the arrow towards it.
constexpr float TaskButtonHeight = 0.186f;

// Marks the pending collapse on the likes' panel, so that a touch can cancel just that.
constexpr int CollapseTag = 2;
constexpr float SecondsExpanded = 5;
constexpr float HeartHeight = 0.05f, LikesHeight = 0.11f;
constexpr int Hearts = 3;

// The likes' two forms: where each stands while it shows, and where it goes to fade away.
struct LikesForm {
    const char* base;
    const char* label;
    Vec2 shown, gone;
};
// The forms leave on opposite sides, Compact by 0.11 to the left and Expanded by 0.05 to the
// right. The names are those of the child nodes, by which slide and greetAction find them.
constexpr LikesForm Compact{"greetNumCase", "greetNum", {0.082f, 0.0165f}, {-0.028f, 0.0165f}};
constexpr LikesForm Expanded{"greetNumCase2", "greetNum2", {0.184f, 0.0245f}, {0.234f, 0.0245f}};

constexpr float ArrowSearchSeconds = 0.25f;  // looking through the town is too slow for every frame

std::string taskButtonPicture() { return "missionBtn_" + g_player_usingSkin + ".png"; }

void slide(const Node& likes, const LikesForm& form, bool in) {
    const float seconds = in ? 1 / 6.f : 0.4f;
    for (const char* name : {form.base, form.label}) {
        Node& part = *likes.child(name);
        // Without this, a touch in mid-slide would leave two movements pulling at the same part;
        // so it turns round from where it is.
        part.stopAllActions();
        part.runAction(spawn(eased(moveTo(seconds, (in ? form.shown : form.gone) * unitHeight())),
                             eased(fadeTo(seconds, in ? 255 : 0))));
    }
}

// Works from the node's height and not from its present scale, which may be in mid-movement. With
// a unit of 1000 and a picture 40 high, a height of 0.05 gives 50 / 40 = 1.25.
float scaleFor(const Node& node, float height) { return height * unitHeight() / node.height(); }

// The node of the shop that the player is at; on another map, of the signpost that leads there.
Node* findArrowTarget(const Node& hub) {
    const auto shops = GameShopDataMgr::getInstance();
    const int shopTile = shops->getTileIdById(shops->getCurShop());
    const auto buildings = findBy(g_mapInfo, &mapInfo::layer, BuildingLayer);
    if (shopTile == -1 || !buildings) return nullptr;

    // The shop's own tile comes first, the signpost only if that one is not placed on this map. A
    // tile at {0, 0} counts as not placed.
    for (const int id : {shopTile, MapLayout::SignpostTile}) {
        const auto tile = findBy(buildings->tiles, &mapTileClass::tileId, id);
        if (!tile || tile->tileCor == Vec2{}) continue;
        // A building's node carries its tile in its name: the tile at (12, 7) is MapLayout/3-12-7.
        return hub.find("MapLayout/3-" + std::to_string(int(tile->tileCor.x)) + "-" +
                        std::to_string(int(tile->tileCor.y)));
    }
    return nullptr;
}

}  // namespace

// --- The task button and the level shortcut -------------------------------------------------------------------------

void MainInterfaceLayout_UI::createMissionBtn() {
    if (!taskFinish(StoryTask::TaskButton)) return detectAndRemoveChild(this, "missionBtn");
    mount(Panel::TaskButton,
          Canvas(*this).button("", taskButtonPicture(), {.height = TaskButtonHeight, .zoom = true}, [] {
              g_buttonTouched = true;
              g_openSpecificLayout = OpenLayout::Tasks;
          }));
}

void MainInterfaceLayout_UI::createFakeMissionBtn() {
    deleteFakeMissionBtn();
    const Canvas c(*this);
    c.button("FakeMissionBtn", taskButtonPicture(),
             {.at = {c.room().width - 0.13f, 0.78f}, .height = TaskButtonHeight, .z = 2}, {});
}

void MainInterfaceLayout_UI::deleteFakeMissionBtn() { detectAndRemoveChild(this, "FakeMissionBtn"); }

void MainInterfaceLayout_UI::createLevelDirectBtn() {
    // The shop and the table are read when the panel is built, so a later change takes effect only
    // after it is built again.
    const auto goToShop = [this, shop = getContinueGameShop(),
                           shops = loadTileIDStageIDRelationship("tileStageID.json")] {
        const int tile = lookUp(shops, &tileIDStageID::stageID, shop, &tileIDStageID::tileID, 0);
        // Without a shop to go on with, or with one that has no tile in the table, the touch does
        // nothing.
        if (shop <= 0 || tile == 0) return;
        g_game_stage = shop;
        nameDrinkShop(shops, shop);
        g_gameShopStageChoosenOpen = tile;
        UIActionOut();
    };
    const Canvas screen(*this);
    const Canvas c =
        screen.in(mount(Panel::LevelShortcut, screen.panel("", {.height = 0.161f, .width = 0.138f}, goToShop)));
    c.picture("btn", "MainInterfaceLayout_UI_LevelDirect.png", {.at = {0.069f, 0.08f}, .height = 0.161f});
    c.text("txt", getLanTextByCode("gui_continueGame2"),
           {.at = {0.069f, 0.074f},
            .height = 0.038f,
            .color = {254, 226, 102},
            .outline = {3, {84, 38, 4}},
            .align = Align::Center,
            .lineSpacing = -8});
}

// --- Likes ----------------------------------------------------------------------------------------------------------

void MainInterfaceLayout_UI::createGreetNumCase() {
    const Canvas screen(*this);
    Layout& likes =
        screen.panel("", {.height = LikesHeight, .width = 0.294f, .anchor = {0, 0}, .sound = "se_ui_btn_2.mp3"},
                     [this] { touchGreet(); });
    const Canvas c = screen.in(mount(Panel::Likes, likes)).with({Fonts::Plain, getLabelSize()});

    constexpr Vec2 heart{0.04f, 0.032f};
    c.picture("greetBase", "MainInterfaceLayout_UI_greetBase.png", {.at = {0.04f, 0.055f}, .height = LikesHeight});
    c.picture("heartEmptySpr", "MainInterfaceLayout_UI_greetHeart.png", {.at = heart, .height = HeartHeight, .z = 1});
    for (int i = 0; i < Hearts; ++i)
        c.picture("heartSpr" + std::to_string(i), "MainInterfaceLayout_UI_greetHeart.png",
                  {.at = heart, .height = HeartHeight, .z = 1, .opacity = 0});

    const Canvas::Outline dark{1, {22, 0, 0}};
    c.picture(Compact.base, "MainInterfaceLayout_UI_greetNumCase.png", {.at = Compact.shown, .height = 0.033f, .z = 2});
    c.text(Compact.label, getGreetNumWord(g_player_greet),
           {.at = Compact.shown, .height = 0.026f, .z = 4, .outline = dark});
    c.picture(Expanded.base, "MainInterfaceLayout_UI_greetNumCase2.png",
              {.at = Expanded.gone, .height = 0.049f, .z = 2, .opacity = 0});
    c.text(Expanded.label, std::to_string(g_player_greet),
           {.at = Expanded.gone, .height = 0.032f, .z = 4, .opacity = 0, .outline = dark});
}

void MainInterfaceLayout_UI::touchGreet() {
    Node& likes = *nodeOf(Panel::Likes);
    _greetExpanded = !_greetExpanded;
    slide(likes, Expanded, _greetExpanded);
    slide(likes, Compact, !_greetExpanded);
    // Cancels the pending collapse. If the player closes the likes after 2 s, a call still waiting
    // for its 5 s would open them again.
    likes.stopActions(CollapseTag);
    if (_greetExpanded) utils::runInDelay([this] { touchGreet(); }, SecondsExpanded, &likes, CollapseTag);
}

void MainInterfaceLayout_UI::greetAction(int count) {
    const Node& likes = *nodeOf(Panel::Likes);
    Node& base = *likes.child("greetBase");
    const float scale = scaleFor(base, LikesHeight);
    base.stopAllActions();
    base.runAction(sequence(eased(scaleTo(1 / 15.f, 0.7f * scale)), eased(scaleTo(0.2f, 1.1f * scale)),
                            eased(scaleTo(2 / 15.f, scale))));

    for (int i = 0; i < Hearts; ++i) {
        Node& heart = *likes.child("heartSpr" + std::to_string(i));
        const float small = scaleFor(heart, HeartHeight);
        heart.stopAllActions();
        // The hearts start at 4/30, 8/30 and 12/30 s. Each grows for 2/3 s, has faded after 1 s,
        // and is then put back to its small size for the next like.
        heart.runAction(sequence(delay(float(4 + 4 * i) / 30), fadeIn(0),
                                 spawn(eased(scaleTo(2 / 3.f, 2.5f * small)), fadeOut(1)), scaleTo(0, small)));
    }
    for (const char* label : {Compact.label, Expanded.label}) likes.child<Label>(label)->setText(std::to_string(count));
}

// --- The arrow ------------------------------------------------------------------------------------------------------

void MainInterfaceLayout_UI::createGuideArrow() {
    const Canvas c(*this);
    _guideArrow = addChild(Layout::create(), 12, "guideArrowLayout");
    _guideArrow->setVisible(false);
    // The bobbing runs on the picture inside the layout, while checkArrowGuide places and turns
    // the layout itself. On a single node the two would fight over the position; as a child the
    // picture also bobs along the arrow's own direction.
    Sprite& arrow = c.in(*_guideArrow)
                        .picture("guideArrow", "MainInterfaceLayout_UI_GuideArrow.png",
                                 {.height = 0.137f, .anchor = {1, 0.5f}, .z = 3});
    const Vec2 bob = c.point({0.05f, 0});
    arrow.runAction(forever(sequence(easeSineInOut(moveBy(0.5f, -bob)), easeSineInOut(moveBy(0.5f, bob)))));
}

void MainInterfaceLayout_UI::checkArrowGuide() {
    std::shared_ptr<Node> target = _guideArrowTarget.lock();
    // A node taken off the stage may still be kept alive by another owner, so it counts as lost
    // too.
    if (target && !target->isOnStage()) target = nullptr;
    // A target once found is kept until it is lost, so the slow search runs only while there is
    // none.
    if (_shown && !target && _untilArrowSearch <= 0) {
        _untilArrowSearch = ArrowSearchSeconds;
        if (Node* const found = findArrowTarget(*parent())) _guideArrowTarget = target = found->shared();
    }
    _guideArrow->setVisible(_shown && target);
    if (!_guideArrow->isVisible()) return;

    const Vec2 shop = toLocal(target->parent()->toWorld(target->position())), middle = contentSize().center();
    const float unit = unitHeight();
    // The y difference is taken the other way round from the x difference, as a positive rotation
    // turns clockwise: a shop straight to the right gives 0, one straight above gives -90.
    _guideArrow->setRotation(std::atan2(middle.y - shop.y, shop.x - middle.x) * 180 / std::numbers::pi_v<float>);
    // A shop in view has the arrow right on it, and one outside holds it at a margin: with a unit
    // of 1000, a shop at x = 50 puts it at 158. The layout must be larger than both margins
    // together, since std::clamp needs its lower bound not above the upper.
    _guideArrow->setPosition(std::clamp(shop.x, 0.158f * unit, width() - 0.2f * unit),
                             std::clamp(shop.y, 0.153f * unit, height() - 0.09f * unit));
}
