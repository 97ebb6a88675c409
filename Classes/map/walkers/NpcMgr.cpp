/*
 * Sends cars and walkers into the opened areas, several pairs at once and then up to one pair for
 * each area at every interval. Each of them knows the manager by a weak reference, asks it for
 * roads and positions, and signs off through leaveMap(). The list for greetings holds a part of
 * the list of all. The manager must be held by a shared_ptr before startGenNpc(), or
 * weak_from_this() is empty and nobody can move.
 */
#include "map/walkers/NpcMgr.h"

#include "data/town/Walkers.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/Chance.h"
#include "frame/globals/TownMap.h"
#include "map/MapLayout.h"
#include "map/walkers/Npc.h"

namespace {

constexpr int LeastAtStart = 4, MostAtStart = 6;  // pairs of a car and a walker, in each area
constexpr float SpawnSeconds = 6;
constexpr int SpawnTag = 6110;

}  // namespace

// Road file and areas are fixed here; an area opened later takes part only with a new manager.
NpcMgr::NpcMgr(MapLayout& map)
    : _map(map),
      _roads("mapRoadInfo" + std::to_string(g_map_currentID) + ".json"),
      _openedAreas(map.getUnlockedArea()) {
    log::debug("npcMgr初始化");
}

void NpcMgr::startGenNpc() {
    for (const int area : _openedAreas) {
        for (int passes = randomInt(LeastAtStart, MostAtStart); passes > 0; --passes) spawnIn(area);
    }
    // The action belongs to the map and may outlast this manager, so it holds no strong reference.
    const auto spawnEverywhere = [manager = weak_from_this()] {
        const std::shared_ptr<NpcMgr> self = manager.lock();
        if (!self) return;
        for (const int area : self->_openedAreas) self->spawnIn(area);
    };
    _map.stopActions(SpawnTag);  // the one before, of a town that was rebuilt
    _map.runAction(forever(sequence(delay(SpawnSeconds), call(spawnEverywhere))), SpawnTag);
}

void NpcMgr::spawnIn(int area) {
    for (const Traffic type : {Traffic::Car, Traffic::Walker}) {
        const std::optional<int> moveId = chooseNpc(type, area);
        const std::optional<std::string> line = _roads.chooseAline(type, area);
        // Car and walker are independent: an area without car lines still gets its walker.
        if (moveId && line) genNpc(type, *line, *moveId, false);
    }
}

std::optional<int> NpcMgr::chooseNpc(Traffic type, int area) const {
    const RefList<MapMoveData> kinds = MapMoveDataMgr::getInstance()->getDataByTypeAndArea(int(type), area);
    if (kinds.empty()) return std::nullopt;
    const auto kind = randomPick(kinds);
    // A kind marked `only` that is already on its way costs this turn; no other is picked instead.
    return kind->only == 1 && isInMap(kind->mapMoveID) ? std::nullopt : std::optional(kind->mapMoveID);
}

bool NpcMgr::isInMap(int moveId) const { return std::ranges::count(_all, moveId, &Npc::moveId) > 0; }

float NpcMgr::getSpineScale(int moveId) const {
    const auto row = findBy(g_mapMoveScaleInfo, &mapMoveScaleInfo::ID, "mapMove_" + std::to_string(moveId));
    return row ? row->scale * _map.tileSize().width : 1;
}

// Nothing is made when the line has no such cell or the figure can't be created.
void NpcMgr::genNpc(Traffic type, const std::string& line, int moveId, bool fromStart) {
    const std::optional<Vec2> cell = fromStart ? _roads.startPointInLine(line) : _roads.randomPointInLine(line);
    if (!cell) return;
    std::shared_ptr<Npc> npc;
    if (type == Traffic::Car) {
        npc = make<Car>(moveId);
    } else if (const std::shared_ptr<Walker> walker = make<Walker>(moveId)) {
        if (MapMoveDataMgr::getInstance()->canSayHi(moveId)) _walkers.push_back(walker);
        npc = walker;
    }
    if (!npc) return;

    // The position must be set before startMove(), which reckons the walking time from it.
    npc->setPosition(_map.mapPosToNodePos(*cell));
    _map.addChild(npc, _map.calcZOrder(*npc), "npc");
    // Must come before startMove(): on the last cell of a car's line that call ends the way at
    // once, and leaveMap() has to find the entry, or it would stay in the list for good.
    _all.push_back(npc);
    // Greetings are remembered by this number, which isn't given twice by one manager.
    npc->setUp(weak_from_this(), _serialCounter++, line, *cell);
    npc->startMove();
}

Walker* NpcMgr::getOneToSayHi(const Walker& walker) const {
    for (const auto& other : _walkers) {
        if (other.get() != &walker && walker.meets(*other)) return other.get();
    }
    return nullptr;
}

// The lists may hold the last references, so the caller has to keep the object alive during this
// call.
void NpcMgr::leaveMap(const Npc& npc) {
    const auto isIt = [&](const auto& listed) { return listed.get() == &npc; };
    std::erase_if(_walkers, isIt);
    std::erase_if(_all, isIt);
}

// Hides just the figure outside the screen. Its node walks on, and the visibility that
// setAllVisible() gives the node is left alone.
void NpcMgr::cullInvisibleNpc() const {
    const Rect screen{0, 0, visibleSize().width, visibleSize().height};
    for (const auto& npc : _all) {
        Skeleton& figure = npc->figure();
        figure.setVisible(npc->worldTransform().apply(figure.shownBox()).intersects(screen));
    }
}

void NpcMgr::setAllVisible(bool visible) const {
    for (const auto& npc : _all) {
        npc->setVisible(visible);
        // Both are addressed, since the node has the walk and the figure its own fades and
        // animation.
        for (Node* const node : {static_cast<Node*>(npc.get()), static_cast<Node*>(&npc->figure())})
            visible ? node->resume() : node->pause();
    }
}
