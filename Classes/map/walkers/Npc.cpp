/*
 * Walks a figure along its line in a loop: move() asks the roads for the next cell and starts an
 * action, at whose end arrive() calls move() again. The loop needs the figure from initFigure(),
 * then setUp(), then startMove(). A greeting breaks into the loop and takes it up again through
 * move().
 */
#include "map/walkers/Npc.h"

#include "data/town/Walkers.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Later.h"
#include "frame/basics/Strings.h"
#include "frame/globals/TownMap.h"
#include "frame/windows/Canvas.h"
#include "map/MapLayout.h"
#include "map/walkers/NpcMgr.h"

namespace {

constexpr float WalkingSpeed = 20, RunningSpeed = 40, DrivingSpeed = 60;
constexpr float ChanceToRun = 0.2f, ChanceToGreet = 0.2f;
constexpr float GreetingSeconds = 1.5f, AppearSeconds = 1;

// Where a car's figure stands in its node, in unit heights.
constexpr Vec2 CarOffset{0.012f, 0.024f}, DownwardCarOffset{-0.024f, 0.024f};

struct Heading {
    Vec2 step;
    const char* walker = "";
    const char* car = "";
};
constexpr Heading Headings[] = {
    {{1, 0}, "walker_walk_1", "car_drive_2"},  {{-1, 0}, "walker_walk_2", "car_drive_3"},
    {{0, 1}, "walk_flip_1", "car_flip_2"},     {{0, -1}, "walk_flip_2", "car_flip_3"},
    {{1, 1}, "walk_flip_1", "car_drive_5"},    {{-1, -1}, "walker_walk_2", "car_drive_4"},
    {{1, -1}, "walker_walk_1", "car_drive_1"}, {{-1, 1}, "walk_flip_1", "car_flip_1"},
};

Heading headingOf(Vec2 step) {
    const auto found = std::ranges::find(Headings, step, &Heading::step);
    return found == std::end(Headings) ? Heading{} : *found;
}

}  // namespace

bool Npc::initFigure(int moveId, float scale, const std::string& animation) {
    _moveId = moveId;
    _spine = Canvas(*this).figure("spine", "mapMove_" + std::to_string(moveId), animation, {.scale = scale});
    return _spine;
}

void Npc::setUp(std::weak_ptr<NpcMgr> manager, int serial, std::string line, Vec2 cell) {
    _mgr = std::move(manager);
    _serial = serial;
    _lineName = std::move(line);
    _curCell = cell;
}

void Npc::startMove() {
    _spine->setOpacity(0);
    _spine->runAction(fadeIn(AppearSeconds));
    move();
}

void Npc::move() {
    const std::shared_ptr<NpcMgr> manager = _mgr.lock();
    if (!manager) return;
    const std::optional<Vec2> next = manager->roads().getNextPos(_lineName, _curCell, _trail);
    if (!next) {
        // The parent and the manager both give up their hold on this object here, so it must be
        // kept alive until leaveMap() has returned.
        const std::shared_ptr<Node> held = shared();
        removeFromParent();
        return manager->leaveMap(*this);
    }
    _nextCell = *next;
    // changeAnim() picks the animation by this step, so it has to be set first.
    _dir = _nextCell - _curCell;
    changeAnim();

    const Vec2 target = manager->map().mapPosToNodePos(_nextCell);
    // Measured from where the figure really is: after a greeting it may stand between two cells,
    // and has less way left. At speed 20, 50 points take 2.5 seconds, so the speed must be set
    // before the first move.
    const float seconds = position().distance(target) / _speed;
    runAction(sequence(moveTo(seconds, target), call([this] { arrive(); })));
    // The figure fades during its last stretch, and the next move() finds no cell and takes it off
    // the map.
    if (manager->roads().isEndPoint(_lineName, _nextCell)) _spine->runAction(fadeOut(seconds));
}

void Npc::arrive() {
    // The cell just left joins the trail, and the one reached becomes the current one.
    _trail.insert(std::exchange(_curCell, _nextCell));
    setZ(walkerDepth(_curCell));
    move();
}

void Npc::play(const std::string& animation) {
    // An unknown step has an empty name: the figure keeps its animation, but the name is
    // forgotten, so that the next known one starts afresh.
    if (std::exchange(_curAnim, animation) != animation && !animation.empty()) _spine->setAnimation(0, animation, true);
}

// --- Cars -----------------------------------------------------------------------------------------------------------

bool Car::init(int moveId) {
    _speed = DrivingSpeed;
    return initFigure(moveId, 0.00075f, "car_drive_1");
}

void Car::changeAnim() {
    const bool downward = _dir == Vec2{1, 1} && g_map_currentID == 0;
    // Set at every step, because the offset depends on the direction.
    figure().setPosition((downward ? DownwardCarOffset : CarOffset) * unitHeight());
    play(headingOf(_dir).car);
}

// --- Walkers --------------------------------------------------------------------------------------------------------

bool Walker::init(int moveId) { return initFigure(moveId, 0.0004f, "walker_walk_1"); }

void Walker::startMove() {
    const auto kinds = MapMoveDataMgr::getInstance();
    // Must be decided before Npc::startMove(), which makes the first move with this speed and this
    // animation.
    _running = kinds->canRun(moveId()) && randomHit(ChanceToRun);
    _speed = _running ? RunningSpeed : WalkingSpeed;
    // Kinds that don't greet get no update(), and so never look for a partner.
    if (kinds->canSayHi(moveId())) scheduleUpdate();
    Npc::startMove();
}

bool Walker::canRun(int moveId) {
    constexpr int slow[] = {7, 10, 11, 15, 17, 18, 25, 26, 33, 34, 44, 45};
    return !std::ranges::count(slow, moveId);
}

void Walker::changeAnim() {
    std::string name = headingOf(_dir).walker;
    // A greeting goes before running: "walker_walk_1" becomes "walker_hello_1" for a greeter and
    // "walker_run_1" for a runner.
    if (_greeting || _running) utils::strReplace(name, "walk_", _greeting ? "hello_" : "run_");
    play(name);
}

// Both must be heading for the same cell from opposite sides. From (3,5) with step (1,0) and from
// (5,5) with step (-1,0) they both make for (4,5), and the other's next step would lead to (3,5).
bool Walker::meets(const Walker& other) const {
    return other._nextCell == _curCell + _dir && _curCell == other._nextCell + other._dir &&
           !std::ranges::count(_greeted, other._serial);
}

void Walker::update(float) {
    const std::shared_ptr<NpcMgr> manager = _mgr.lock();
    Walker* const other = manager && !_greeting ? manager->getOneToSayHi(*this) : nullptr;
    if (!other || other->_greeting) return;
    // A missed chance is noted like a greeting, or the pair would try again in every frame. The
    // other walker doesn't note it and may still try once itself.
    if (!randomHit(ChanceToGreet)) return _greeted.push_back(other->_serial);
    greet(other->_serial);
    other->greet(_serial);
}

void Walker::greet(int partner) {
    // This also drops the call of arrive(), so the current cell stays the one before the stop.
    // move() later chooses from there again, and at a fork may choose another way.
    stopAllActions();
    _greeting = true;
    _greeted.push_back(partner);
    changeAnim();
    const auto walkOn = [this] {
        // Cleared before move(), which then brings back the walking or running animation.
        _greeting = false;
        move();
    };
    utils::runInDelay(walkOn, GreetingSeconds, this);
}
