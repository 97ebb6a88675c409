// Tables of an older town map: its areas, their decorations, and people with their actions.
#pragma once

#include "data/Table.h"

struct MapDecorateArea {
    int ID = 0;
    int ori = 0;
    std::string decorate;
    float x = 0;
    float y = 0;
    std::string name;
    int stars = 0;
};

struct DecoTileClass {
    int ID = 0;
    std::string name;
    // A fresh record has scale 0, not 1, until a row fills it.
    float scale = 0;
    int price = 0;
};

struct MapPersonDecoClass {
    int ID = 0;
    float scale = 0;
    float x = 0;
    float y = 0;
    int zorder = 0;
    int decoID = 0;
};

// Areas and the lock are numbers, but persons, points, times and the loop mark stay text for the
// user of the record to interpret.
struct mapPersonClass {
    int actionID = 0;
    int areaID = 0;
    int preAreaID = 0;
    int lock = 0;
    std::string personID;
    std::string specialPersonID;
    std::string actionPoint;
    std::string actionName;
    std::string timePoint;
    std::string isLoop;
};

// `extern` is needed: a const object at namespace scope is otherwise private to its source file,
// and others could not link to these tables.
extern const Table<MapDecorateArea> readMapDecorateAreaFromJsonToMemo;
extern const Table<DecoTileClass> readDecoTileInfoFromJsonToMemo;
extern const Table<MapPersonDecoClass> readMapPersonDecoInfoFromJsonToMemo;
extern const Table<mapPersonClass> readMapPersonInfoJson;
