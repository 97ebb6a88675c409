// The town's drink shops, and which of them the player has opened, owns or has on the map.
#pragma once

#include "data/DataMgr.h"

struct GameShopData {
    int ID = 0;      // also the stage number of its levels
    int tileID = 0;  // of its building on the town map, -1 for none
    std::string name;
    int getMethod = 0;  // 0: opened in the course of the main line
    std::string lock;
    int starReq = 0;
    int map = 0;  // the town map on which it stands
};

extern const Table<GameShopData> readShopInfoClass;  // allShopLan<code>.json

struct GameShopDataMgr : DataMgr<GameShopDataMgr, GameShopData> {
    void init();

    // -1 when there is no such shop.
    int getIdByTileId(int tileID) const;
    int getTileIdById(int shop) const;

    bool isShopUnlocked(int shop) const;
    bool hasUnlockedShopInMap(int map) const;  // counts shops that aren't opened yet, too
    bool isShopOwned(int shop) const;          // opened, in stock, or on the map
    bool isShopOnTileOwned(int tileID) const;
    bool isShopInCurMap(int shop) const;
    bool isAllMainThreadShopUnlocked() const;

    int getCurShop() const;                     // the furthest open one of the main line, or -1
    int getNextShopOfMainShop(int shop) const;  // the first open one with a greater number, or -1
    std::vector<int> getAllShopId() const;
};
