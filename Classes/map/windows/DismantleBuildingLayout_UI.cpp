/*
 * Offers work on one tile for tools, sends the request, and plays the rebuilding when the reply
 * comes. The state goes from Offering to Waiting, Rebuilding and Closed; confirm(),
 * receiveSuccessMsg() and closeLayout() check it, so a second tap or a late reply does nothing.
 * The tools are taken when the request goes out, and _paid remembers them until the outcome is
 * settled, so that closing before then gives them back. What was chosen is copied from the globals
 * in init(), and the later steps work with the copies.
 */
#include "map/windows/DismantleBuildingLayout_UI.h"

#include "data/town/TownAnimations.h"
#include "data/town/TownPlacement.h"
#include "engine/base/Log.h"
#include "frame/basics/Later.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/HubInterface.h"
#include "map/MapLayout.h"
#include "map/rules/LevelAdvice.h"
#include "net/Message.h"

namespace {

constexpr const char* PanelName = "commonCaseLayout1";
constexpr const char* RenovationLesson = "4000";
constexpr int ReplyWaitTag = 910;
constexpr Color Ink{103, 69, 54}, Enough{0, 161, 11}, TooFew{217, 0, 0};

// The panel is a small one when the tools suffice, and has a second button when they don't.
struct PanelLook {
    Size size;
    const char *base, *close, *button, *title;
    Canvas::Spec baseAt, closeAt, titleAt, tipAt, buttonAt;
    Vec2 toolsBase, toolsIcon, toolsCount;
};
const PanelLook EnoughTools{.size = {0.568f, 0.44f},
                            .base = "DismantleBuildingLayout_base122.png",
                            .close = "DismantleBuildingLayout_closeBtn22.png",
                            .button = "DismantleBuildingLayout_yellowBtn22.png",
                            .title = "gui_Demolition_Title_Material_Enough",
                            .baseAt = {{0.284f, 0.22f}, 0.44f},
                            .closeAt = {{0.504f, 0.394f}, 0.048f},
                            .titleAt = {.at = {0.292f, 0.394f}, .height = 0.058f, .shrink = 0.34f},
                            .tipAt = {.at = {0.284f, 0.274f}, .height = 0.04f, .shrink = 0.5f},
                            .buttonAt = {{0.294f, 0.085f}, 0.082f},
                            .toolsBase = {0.288f, 0.195f},
                            .toolsIcon = {0.102f, 0.198f},
                            .toolsCount = {0.298f, 0.196f}};
const PanelLook TooFewTools{.size = {0.916f, 0.608f},
                            .base = "DismantleBuildingLayout_base123.png",
                            .close = "DismantleBuildingLayout_closeBtn23.png",
                            .button = "DismantleBuildingLayout_yellowBtn23.png",
                            .title = "gui_Demolition_Title_Material_Insufficient",
                            .baseAt = {{0.452f, 0.303f}, 0.606f},
                            .closeAt = {{0.865f, 0.556f}, 0.108f},
                            .titleAt = {.at = {0.218f, 0.532f}, .height = 0.078f, .shrink = 0.34f},
                            .tipAt = {.at = {0.448f, 0.374f}, .height = 0.04f, .align = Align::Center, .wrap = 0.428f},
                            .buttonAt = {{0.635f, 0.133f}, 0.104f},
                            .toolsBase = {0.461f, 0.28f},
                            .toolsIcon = {0.276f, 0.28f},
                            .toolsCount = {0.474f, 0.283f}};

// Button and caption are siblings on the same canvas, with the caption one level higher so that it
// isn't covered.
Button& addButton(const Canvas& c, const std::string& name, const char* picture, const Canvas::Spec& place,
                  const std::string& text, Color outline, Widget::Click click) {
    Button& button =
        c.button(name, picture, {.at = place.at, .height = place.height, .z = 4, .zoom = true}, std::move(click));
    Label& label = c.text(name + "Label", text,
                          {.at = place.at, .height = 0.052f, .z = 5, .outline = {1, outline}, .shrink = 0.24f});
    // The canvas is copied, since the caller's is gone by the time of a press. The label may be
    // held by reference because it lives in the same panel as the button.
    button.onPress([c, &label](Widget::Press press, const Touch&) {
        // A moving finger changes nothing; otherwise the caption would shrink while the button is
        // still held.
        if (press != Widget::Press::Moved) c.fit(label, press == Widget::Press::Began ? 0.072f : 0.067f);
    });
    return button;
}

// Reads the tile's ruin, so it must be asked before preTileId is set to 0. A ruin that the table
// doesn't know gets a general animation.
std::string rebuildOf(const mapTileClass& tile) {
    if (const auto ruin = PreRenovateTileDataMgr::getInstance()->getDataByPreTileId(tile.preTileId))
        return "rebuild_" + ruin->animation;
    log::debug("没找到翻新前建筑信息");
    return "rebuild_2";
}

// The building looks new some time into the animation, whatever becomes of the window. Gives the animation's length.
float showRebuilding(const std::shared_ptr<mapTileClass>& tile) {
    Node* const map = tile->sprite ? tile->sprite->parent() : nullptr;
    if (!map || !map->isOnStage()) return MapWork::askForTown(), 0;  // another has taken its place, with the ruin
    const std::string name = rebuildOf(*tile);
    const auto times = AnimTimeDataMgr::getInstance();
    if (const std::string sound = times->getAnimSound(name); !sound.empty()) AudioMgr::playEffect(sound);
    // The tile is held until then, and put into the global again right before the event, as
    // another may have been chosen in the meantime.
    const auto renovate = [tile] {
        g_dismantleBuild_choosenTile = tile;
        dispatchEvent(Events::TileRenovate);
    };
    const float seconds = times->getAnimTime(name);
    // A negative time counts as one second. The delay runs on the map, so closing the window
    // doesn't stop it.
    utils::runInDelay(renovate, seconds < 0 ? 1 : seconds, map);
    tile->preTileId = 0;  // at once: the player may leave or save the town before it is rebuilt

    // The depth lies far above that of the tiles, which is in the ten thousands, so the works
    // cover the whole town.
    Skeleton* const works =
        Canvas(*map, 1).figure("dismantle", name, "rebuild",
                               {.at = tile->sprite->position(), .z = 9999999, .scale = 0.00115f * unitHeight()}, false);
    if (!works) return 0;
    works->runAction(sequence(delay(works->duration("rebuild")), removeSelf()));
    return works->duration("rebuild");
}

}  // namespace

bool DismantleBuildingLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    _work = g_dismantleChooseTileType;
    _tileId = g_dismantleChooseTileID;
    // The global holds the tile weakly. From here on the window keeps it alive; if it is gone
    // already, confirming just closes the window.
    _tile = g_dismantleBuild_choosenTile.lock();
    _map = g_map_currentID;
    Canvas(*this).shade(0);
    _atlasGroup = "DismantleBuildingLayout";
    loadAssets();
    // Both ways out, closeLayout() and goToLevel(), set this back to "mainScene".
    g_currentLayout = "dismantleLayout";
    return true;
}

void DismantleBuildingLayout_UI::createFirstEnter() {
    const int cost = RenovateCostDataMgr::getInstance()->getRenovateCost(_tileId);
    // The panel opens even so. A cost of -1 counts as affordable, and confirming it closes the
    // window without a request.
    if (cost == -1) log::debug("危楼拆除表内缺少 %i", _tileId);
    createCommonCase1Layout(cost);
}

// Puts the text's key together: "Label_" and "_Confirm" give
// "gui_Demolition_Label_Cleaning_Confirm" when the work is Cleaning. A work that isn't in the
// table gets a fixed word.
std::string DismantleBuildingLayout_UI::word(const char* kind, const char* ending) const {
    static const std::map<int, std::string> works{
        {Demolition, "Demolition"}, {Refurbishment, "Refurbishment"}, {Cleaning, "Cleaning"}};
    const std::string* const work = findIn(works, _work);
    return work ? getLanTextByCode("gui_Demolition_" + (kind + *work) + ending) : "未知";
}

void DismantleBuildingLayout_UI::createCommonCase1Layout(int cost) {
    // Lets the method be called again without leaving two panels.
    removeChild(PanelName);
    // This lesson has its own work and price, whatever the table says. It must come before the
    // texts and the look are chosen, which depend on both.
    if (g_storyTaskList == RenovationLesson) _work = Refurbishment, cost = 1;
    AudioMgr::playEffect(Sounds::ShowWindow);
    const int tools = g_player_tool;
    const bool enough = cost <= tools;
    const PanelLook& look = enough ? EnoughTools : TooFewTools;
    // The click is judged by the numbers that the panel shows, even if the player's tools have
    // changed since.
    _confirm = [this, tools, cost] { onClickConfirm(tools, cost); };

    Layout& panel = Canvas(*this).box(
        PanelName, {.at = {0.889f, 0.5f}, .height = look.size.height, .width = look.size.width, .z = 9});
    const Canvas c = Canvas(panel).with({Fonts::Title, 10});
    c.picture("bgBase", look.base, {.at = look.baseAt.at, .height = look.baseAt.height, .z = 1});
    c.button("closeBtn", look.close, {.at = look.closeAt.at, .height = look.closeAt.height, .z = 3, .zoom = true},
             [this] { closeLayout(); });
    Canvas::Spec title = look.titleAt, tip = look.tipAt;
    title.z = tip.z = 3, title.outline = {1, {164, 80, 25}}, tip.color = Ink;
    c.text("titleLabel", getLanTextByCode(look.title), title);
    c.text("tipLabel", word("Label_", enough ? "_Confirm" : "_Gold_Insufficient"), tip);

    c.picture("goldNumBase", "DismantleBuildingLayout_goldBase122.png",
              {.at = look.toolsBase, .height = 0.068f, .z = 3});
    c.picture("goldIcon", "wood.png", {.at = look.toolsIcon, .height = 0.074f, .z = 4});
    const std::string held = std::to_string(tools);
    Label& count = c.text("goldLabel1", held + "/" + std::to_string(cost),
                          {.at = look.toolsCount, .height = 0.048f, .z = 3, .font = Fonts::Plain});
    // The letters before the slash show whether the tools suffice: of "12/30" the "12" turns red,
    // and "/30" keeps the ink.
    for (int i = 0; i < count.letterCount(); ++i)
        count.setLetterColor(i, i >= int(held.size()) ? Ink : enough ? Enough : TooFew);

    // The main button calls confirm() in both looks; onClickConfirm() then finds out whether to
    // pay or to go and earn tools.
    Button& main = addButton(c, "yellowBtn", look.button, look.buttonAt,
                             enough ? word("Btn_", "") : getLanTextByCode("gui_Demolition_Btn_Get_Matiral"), Ink,
                             [this] { confirm(); });
    if (enough) return main.setCostly();
    addButton(c, "confirmBtn", "DismantleBuildingLayout_yellowBtn24.png", {{0.24f, 0.133f}, 0.104f},
              getLanTextByCode("gui_Demolition_Btn_Ok"), {172, 114, 0}, [this] { closeLayout(); });
}

void DismantleBuildingLayout_UI::confirm() {
    // The way to a level removes this window from its parent, so it is kept alive until the call
    // is over.
    const std::shared_ptr<Node> held = shared();
    // After the first tap the state is no longer Offering, so a quick second one can't pay twice.
    if (_confirm && _state == State::Offering) _confirm();
}

void DismantleBuildingLayout_UI::onClickConfirm(int tools, int cost) {
    AudioMgr::playEffect("se_normalButton_getSometing_tolvane.mp3");
    removeChild(PanelName);
    // With 5 tools and a cost of 8 the player is sent to a level.
    if (tools < cost) return goToLevel();
    // A price of 0 is still sent as a request. Past this line the tile is there, which renovate()
    // and isWaitingFor() rely on.
    cost < 0 || !_tile ? closeLayout() : renovate(cost);
}

// Takes the tools before the server has agreed. The state is set first, so that the reply is
// recognised however early it comes.
void DismantleBuildingLayout_UI::renovate(int cost) {
    _state = State::Waiting;
    _paid = cost;
    g_player_tool -= cost;
    utils::blockTouch(nullptr, -1);
    // The cell goes out as a text such as "40,52", the same by which isWaitingFor() knows the
    // reply.
    requestFor(parent(), MapWork::Request, _map, MapWork::Renovate, cellText(_tile->tileCor));
    // The tag lets a reply or the closing of the window stop this clock.
    utils::runInDelay([this] { giveUp(); }, MapWork::Patience, this, ReplyWaitTag);
}

// A reply is ours if it answers this kind of work on this cell. The state is asked first, because
// the tile may be null while nothing is awaited.
bool DismantleBuildingLayout_UI::isWaitingFor(const Reply& reply) const {
    return _state == State::Waiting && reply.askedNumber(1) == MapWork::Renovate &&
           reply.asked(2) == cellText(_tile->tileCor);
}

void DismantleBuildingLayout_UI::giveUp() {
    // With nothing left in _paid, closeLayout() gives no tools back: after this long silence they
    // stay spent.
    _paid = 0;
    finish(0, 0);
}

// Leaves without closeLayout(), as nothing has been paid and the player goes on to a level instead
// of the town's buttons.
void DismantleBuildingLayout_UI::goToLevel() {
    _state = State::Closed;
    // Must come before removeFromParent(), since the shield is found through the parent.
    removeShield();
    const LevelOfShop level = levelForTools(g_playerStageLvlInfos);
    // Shop and level are stored before the flag below asks for the level window.
    g_game_stage = level.shop, g_game_lvl = level.level;
    nameDrinkShop(loadTileIDStageIDRelationship("tileStageID.json"), level.shop);
    g_refreshPlayerStageLvlInfo = false;
    g_touchOpenStageChooseLvlLayout = true;
    g_currentLayout = "mainScene";
    removeFromParent();
}

void DismantleBuildingLayout_UI::receiveSuccessMsg(const std::string& coins, const std::string& diamonds) {
    if (_state != State::Waiting) return;
    _state = State::Rebuilding;
    // The payment is settled, so closing the window during the rebuilding returns nothing.
    _paid = 0;
    // Otherwise giveUp() could end the window in the middle of the animation.
    stopAction(ReplyWaitTag);
    removeShield();
    // The animation starts while this call is being made, and its length is the delay before
    // finish(). Amounts that are no numbers count as 0.
    utils::runInDelay([this, coins = utils::toInt(coins).value_or(0),
                       diamonds = utils::toInt(diamonds).value_or(0)] { finish(coins, diamonds); },
                      showRebuilding(_tile), this);
}

void DismantleBuildingLayout_UI::finish(int coins, int diamonds) {
    // The window is still there after this call, for it fades for 0.1 seconds before it is
    // removed.
    closeLayout();
    ActivityGetRewardLayout::popupGetRewardWindow(Gains{.diamonds = diamonds, .coins = coins});
    // Ends the blocking that renovate() began, after a reply as well as after giving up.
    utils::enableTouch(nullptr);
}

void DismantleBuildingLayout_UI::closeLayout(std::function<void()> onClosed) {
    // The first call does the work and later ones return, so tools are given back once and the
    // sound isn't repeated.
    if (std::exchange(_state, State::Closed) == State::Closed) return;
    stopAction(ReplyWaitTag);
    // Something is left in _paid if the window closes while the request is unanswered.
    g_player_tool += std::exchange(_paid, 0);
    AudioMgr::playEffect(Sounds::HideWindow);
    removeShield();
    showHubInterface();
    g_currentLayout = "mainScene";
    // Called when the globals are back in order but before the window has faded.
    if (onClosed) onClosed();
    runAction(sequence(fadeOut(0.1f), removeSelf()));
}

// The shield is a child of the parent, not of this window, and wouldn't go with it. Without a
// parent or a shield nothing happens.
void DismantleBuildingLayout_UI::removeShield() const {
    if (Node* const shield = parent() ? parent()->child(ShieldName) : nullptr) shield->removeFromParent();
}
