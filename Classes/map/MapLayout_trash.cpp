// Cleaning: one heap of trash by a tap, or all of them at once by the pet that can do that.
#include "data/town/TownAnimations.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/player/Ownership.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/TaskQueue.h"
#include "frame/windows/Canvas.h"
#include "map/MapLayout.h"
#include "net/Message.h"

namespace {

// Asks the server to clear trash and shows the result once it answers. A tapped heap goes from
// onClickCleanTile through receiveCleanResult to cleanTile; the pet's offer goes from
// checkCleanAllTrash over its own stage to cleanAllTrash. Both end in addAnimToTrash, which clears
// trashId at once but takes the marker away only after the sweep. The offer runs as a queued task,
// so each way out of it has to reach finishCleanAllTask.
constexpr double CleaningRest = 1;  // seconds between two requests
constexpr int SweepZ = 10000000;

constexpr const char* CleanAllTask = "PetCleanAllTrash";
constexpr const char* CleaningPet = "200001";
constexpr int CleanAllZ = 9999999;
constexpr float PetEntrance = 1.5f;

// Seconds after the pet has left.
constexpr float BurstsBegin = 0.5f, TownIsSwept = 1.8f, CleanAllEnds = 2.07f;

// Maps count from 0 and sweeps from 1: map 0 uses "clean_1".
std::string sweepOf(int map) { return "clean_" + std::to_string(map + 1); }

// A negative time counts as 0, so the delays built on it can't be negative.
float secondsOf(const std::string& sweep) { return std::max(AnimTimeDataMgr::getInstance()->getAnimTime(sweep), 0.f); }

void playSoundOf(const std::string& sweep) {
    const std::string sound = AnimTimeDataMgr::getInstance()->getAnimSound(sweep);
    if (!sound.empty()) AudioMgr::playEffect(sound);
}

void showSweep(Node& parent, const std::string& sweep, Vec2 position, float scale) {
    Skeleton* const figure = Canvas(parent, 1).figure(
        "cleanAnim", sweep, "clean", {.at = position, .z = SweepZ, .scale = scale * unitHeight()}, false);
    if (!figure) return;
    // The figure is hidden at once but removed a frame later, because this runs inside its own
    // completion callback.
    figure->onComplete([figure](const std::string&) {
        figure->setVisible(false);
        utils::removeFromParentInNextFrame(figure);
    });
}

void cleanAllAnim(Layout& stage) {
    constexpr int Bursts = 10;
    const auto burst = [&stage] {
        showSweep(stage, "clean_1", {randomFloat(0, stage.width()), randomFloat(0, stage.height())}, 0.0009f);
        playSoundOf("clean_1");
    };
    // Each burst comes after its delay, so the tenth falls at 1.5 seconds. Begun at 0.5, the last
    // one is at 2.0, just before the stage ends at 2.07. The action runs on the stage itself, so
    // the captured reference holds as long as it does.
    stage.runAction(repeat(sequence(delay(0.15f), call(burst)), Bursts));
}

ActivityGetRewardLayout* showFindings(int coins, int diamonds) {
    return ActivityGetRewardLayout::popupGetRewardWindow(Gains{.diamonds = diamonds, .coins = coins});
}

void finishCleanAllTask() { TaskQueue::getInstance()->finishTask(CleanAllTask); }

}  // namespace

// --- One heap -------------------------------------------------------------------------------------------------------

void MapLayout::onClickCleanTile(const Tile& tile) {
    if (!tile->trashId) return;  // it is being swept
    const double now = director::time();
    // After a request at 10.0 a tap at 10.8 is dropped and one at 11.0 passes. The time is noted
    // only when a request goes out, so dropped taps don't lengthen the rest.
    if (_lastCleaning && now - *_lastCleaning < CleaningRest) return;
    if (isAnswerOwed(nullptr, MapWork::Request)) return;  // a reply doesn't say which heap it means
    requestFor(parent(), MapWork::Request, _mapId, MapWork::CleanOne, cellText(tile->tileCor));
    _lastCleaning = now;
}

MapLayout::Tile MapLayout::askedTile(const Reply& reply) const {
    // The numbers follow the order in which requestFor was given its values: 0 is the map, 2 the
    // cell. A reply about another map has no tile here.
    if (reply.askedNumber(0) != _mapId) return nullptr;
    Tile found;
    // Several tiles can share a cell. The first with something to clear or renovate is meant; if
    // there is none, the last one found is returned.
    for (const Tile& tile : _placed) {
        if (cellText(tile->tileCor) != reply.asked(2)) continue;
        found = tile;
        if (tile->preTileId || tile->trashId) break;
    }
    return found;
}

void MapLayout::receiveCleanResult(const Reply& reply) {
    const int coins = reply.integer(5), diamonds = reply.integer(6);
    // The reply for the whole town carries only a dummy cell, so it must be told apart before
    // askedTile is tried.
    if (reply.integer(4) == MapWork::CleanAll) return cleanAllTrash(coins, diamonds);
    if (const Tile tile = askedTile(reply)) return cleanTile(tile, coins, diamonds);
    showFindings(coins, diamonds);  // the player has travelled on
}

void MapLayout::receiveRenovation(const Reply& reply) {
    // Only the ruin goes; trash on the building stays and gets a new marker.
    if (const Tile tile = askedTile(reply)) renewTile(tile, 0, tile->trashId);
    showFindings(reply.integer(5), reply.integer(6));
}

void MapLayout::cleanTile(const Tile& tile, int coins, int diamonds) {
    if (!std::ranges::count(_trash, tile, &Trash::tile))
        return log::debug("对应垃圾没找到: %d-%d-%d", tile->tileId, whole(tile->tileCor.x), whole(tile->tileCor.y));
    // This sets trashId to 0, and the findings follow 0.1 seconds after the sweep is over.
    addAnimToTrash(tile);
    playSoundOf(sweepOf(_mapId));
    // The player may travel meanwhile.
    utils::runInDelay([coins, diamonds] { showFindings(coins, diamonds); }, secondsOf(sweepOf(_mapId)) + 0.1f,
                      parent());
}

void MapLayout::addAnimToTrash(const Tile& tile) {
    showSweep(*this, sweepOf(_mapId), _grid.positionOf(tile->tileCor), 0.00115f);
    tile->trashId = 0;  // at once: the player may leave or save the town before it is swept
    // Removing the marker has to wait for another reason too: sweepTown calls this while looping
    // over _trash, which an erase would upset. The delay hangs on the layout, and the tile is held
    // by the closure.
    const auto swept = [this, tile] {
        removeTrash(tile);
        showColours(*tile);
    };
    utils::runInDelay(swept, secondsOf(sweepOf(_mapId)), this);
}

// --- The whole town -------------------------------------------------------------------------------------------------

void MapLayout::checkCleanAllTrash() {
    // The offer is used up even when there is no trash or no pet for it, so it comes at most once
    // for each layout.
    if (std::exchange(_cleanAllOffered, true) || _trash.empty() || !isPetUsing(CleaningPet))
        return finishCleanAllTask();
    setZoom(1);
    correctPos();
    createCleanAllTrashLayout();
    dispatchEvent(Events::HideMainUI);
}

void MapLayout::createCleanAllTrashLayout() {
    // The stage hangs on the running scene and not on the town, so it can outlast this layout.
    // Whatever on it needs the town is therefore wrapped in whileOnStage, and the layout holds the
    // stage only weakly.
    Layout& stage = Canvas(*runningScene()).panel("cleanAll", {.z = CleanAllZ});
    _cleanAllScene = stage.weak<Layout>();
    const Canvas c(stage);
    const Size room = c.room();

    Layout& mask = c.panel("mask", {.at = c.middle(), .height = 2 * room.height, .width = 2 * room.width},
                           whileOnStage(*this, [this] { onClickCleanAllTrash(); }));
    mask.setBackground(Black, 170);
    limitClick(&mask, PetEntrance);
    // Without the figure the offer still works: cleanAllTrash then skips the pet's exit and its
    // waiting time.
    if (Skeleton* const pet =
            c.figure("pet", "pet-200001-skill", "1-ent", {.at = c.middle(), .height = 0.48937525f, .z = 10}, false))
        pet->addAnimation(0, "1-breath", true);
    c.text("tips", getLanTextByCode("gui_releseCleaningMagic"),
           {.at = {room.width / 2, 0.1f}, .height = 0.1f, .z = 2, .opacity = 0, .font = {Fonts::Plain, 12}})
        .runAction(sequence(delay(PetEntrance), fadeIn(1)));
}

void MapLayout::onClickCleanAllTrash() {
    if (_cleanAllScene.expired()) return;  // the pet is at work
    requestFor(parent(), MapWork::Request, _mapId, MapWork::CleanAll, cellText({0, 0}));
    // Touches stay blocked while the answer is awaited, at most for Patience; the end of
    // cleanAllTrash frees them sooner.
    utils::blockTouch(nullptr, MapWork::Patience);
}

void MapLayout::cleanAllTrash(int coins, int diamonds) {
    // Emptying the member marks the offer as taken: a second reply finds no stage and returns, and
    // onClickCleanAllTrash sends nothing more. The local pointer keeps the stage alive until its
    // actions are set up.
    const std::shared_ptr<Layout> held = std::exchange(_cleanAllScene, {}).lock();
    if (!held) return;
    Layout& stage = *held;
    Skeleton* const pet = stage.child<Skeleton>("pet");
    if (pet) pet->setAnimation(0, "1-exit", false);
    stage.child("tips")->stopAllActions();
    stage.child("tips")->runAction(fadeOut(0.3f));

    const auto petHasLeft = [&stage, pet] {
        stage.removeChild("mask");
        if (pet) pet->setVisible(false);
    };
    const auto sweepTown = [this] {
        for (const Trash& trash : _trash) addAnimToTrash(trash.tile);
    };
    // The queue goes on only when the reward window is closed, or at once if none was opened.
    const auto end = [coins, diamonds] {
        ActivityGetRewardLayout* const window = showFindings(coins, diamonds);
        window ? window->setOnCloseCb(finishCleanAllTask) : finishCleanAllTask();
        dispatchEvent(Events::ShowMainUI);
        utils::enableTouch(nullptr);
    };
    // With an exit of 1 second the pet is gone at 1.0, bursts begin at 1.5, the heaps are swept
    // from 2.8, and the findings show at 3.07. The spawn lasts as long as its longest part,
    // CleanAllEnds. If the player leaves the town meanwhile, its own steps are skipped, but the
    // findings and the end of the task still come.
    stage.runAction(
        sequence(delay(pet ? pet->duration("1-exit") : 0), call(petHasLeft),
                 call(whileOnStage(*this, [this] { showNearestTrash(); })),
                 spawn(sequence(delay(BurstsBegin), call([&stage] { cleanAllAnim(stage); })),
                       sequence(delay(TownIsSwept), call(whileOnStage(*this, sweepTown))), delay(CleanAllEnds)),
                 call(end), removeSelf()));
}

void MapLayout::showNearestTrash() {
    // The screen's centre is brought into the layout's coordinates, the ones that positionOf
    // gives, so the distances can be compared. This has to run before the sweep, while _trash
    // still has its heaps; with none left the camera stays.
    const Vec2 middle = toLocal(visibleSize().center());
    const auto nearest = std::ranges::min_element(
        _trash, {}, [&](const Trash& trash) { return _grid.positionOf(trash.tile->tileCor).distance(middle); });
    if (nearest == _trash.end()) return;
    const Vec2 cell = nearest->tile->tileCor;
    dispatchEvent("MoveCameraToPos", "1-" + cellText(cell, '-') + "-500");
}
