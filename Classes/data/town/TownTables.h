// The town's own data files: what can stand on a map, which cells make up its areas, and the storehouse's groups.
#pragma once

#include "data/Table.h"
#include "data/town/tileClass.h"

// One cell of one area.
struct mapAreaInfoClass {
    int ID = 0;  // of the area
    int x = 0;
    int y = 0;
    int mapID = 0;

    Vec2 cell() const { return {float(x), float(y)}; }
};

// The building of a drink shop.
struct tileIDStageID {
    int tileID = 0;
    int stageID = 0;
    int unlock = 0;  // not 0: a sign floats over it
};

struct WalkerFrequencyClass {
    int shopID = 0;
    int time = 0;
    int num = 0;
};

// A group of the storehouse and of the collection book.
struct MapEditLayout_UI_semicateClass {
    int ID = 0;  // the catalogue's `semiCate`
    std::string info;
};

// A group that has a button.
struct MapEditLayout_UI_appearSemicateClass {
    int ID = 0;
};

extern const Table<mapAreaInfoClass> readMapInfoFromJson;         // mapInfos<map>.json
extern const Table<tileIDStageID> loadTileIDStageIDRelationship;  // tileStageID.json
extern const Table<WalkerFrequencyClass> readWalkerFrequencyClassInfo;
extern const Table<MapEditLayout_UI_semicateClass> readSemicateJson;  // MapEditLayout_UI_SemicateLan<code>.json
extern const Table<MapEditLayout_UI_appearSemicateClass>
    readAppearSemicateJson;  // MapEditLayout_UI_AppearSemicate.json

// Replaces the catalogue `g_tileProperties`; a broken file leaves it empty.
void loadAllTiles(const std::string& fileName);  // allTilePropertiesLan<code>.json

// The catalogue's first record of that tile, or null.
std::shared_ptr<tileClass> tileKind(int tileId);

// Sets `g_drinkShopName` to the name of the shop's building; a shop without one leaves it as it is.
void nameDrinkShop(const RefList<tileIDStageID>& shops, int stage);
