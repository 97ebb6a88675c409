// Keeps the town's roads alive: sends out walkers and cars in every opened area, and knows those that are on their way.
#pragma once

#include "map/rules/Roads.h"

class MapLayout;
class Npc;
class Walker;

class NpcMgr : public std::enable_shared_from_this<NpcMgr> {
  public:
    static std::shared_ptr<NpcMgr> create(MapLayout& map) { return std::make_shared<NpcMgr>(map); }
    explicit NpcMgr(MapLayout& map);  // for the areas that are open now

    void startGenNpc();  // some at once, and more as long as the map runs
    void genNpc(Traffic type, const std::string& line, int moveId, bool fromStart);  // or from anywhere on the line
    bool isInMap(int moveId) const;
    void cullInvisibleNpc() const;
    void setAllVisible(bool visible) const;  // hidden ones stand still

    // For those on their way.
    const Roads& roads() const { return _roads; }
    const MapLayout& map() const { return _map; }
    float getSpineScale(int moveId) const;  // by the table of scales, which no figure follows
    Walker* getOneToSayHi(const Walker& walker) const;
    void leaveMap(const Npc& npc);

  private:
    void spawnIn(int area);
    std::optional<int> chooseNpc(Traffic type, int area) const;

    MapLayout& _map;
    Roads _roads;
    std::vector<int> _openedAreas;
    RefList<Npc> _all;
    RefList<Walker> _walkers;  // those among them that may be greeted
    int _serialCounter = 0;
};
