// A town as data: its layers, and the tiles that stand on them.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {
class Sprite;
}

struct mapTileClass {
    std::shared_ptr<engine::Sprite> sprite;
    int tileId = 0;  // in the tile catalogue
    std::string uniqueId;
    engine::Vec2 tileCor;  // whole numbers on the grid of 130 x 130
    int variant = 0;
    bool flipped = false;
    std::string nodeName;
    int layer = 0;  // from 1
    int createIndex = 0;
    bool removed = false;  // put away into the storehouse
    bool touchable = true;
    int areaId = -1;
    int preTileId = 0;  // of a run-down building, else 0
    int trashId = 0;    // the look of the trash on it, 0 for none

    static std::shared_ptr<mapTileClass> create(int tileId, std::string uniqueId, int layer, engine::Vec2 tileCor,
                                                int variant, bool flipped, int preTileId, int trashId) {
        return std::make_shared<mapTileClass>(mapTileClass{.tileId = tileId,
                                                           .uniqueId = std::move(uniqueId),
                                                           .tileCor = tileCor,
                                                           .variant = variant,
                                                           .flipped = flipped,
                                                           .layer = layer,
                                                           .preTileId = preTileId,
                                                           .trashId = trashId});
    }
};

struct mapInfo {
    int layer = 0;  // from 1
    std::vector<std::shared_ptr<mapTileClass>> tiles;
};
