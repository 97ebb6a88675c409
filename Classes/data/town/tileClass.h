// A kind of building or decoration: what it looks like and how it may stand on the map.
#pragma once

#include <string>

#include "engine/base/Geometry.h"

struct tileClass {
    int ID = 0;
    int cate = 0;           // the map layer it stands in, from below
    int semiCate = 0;       // its group in the storehouse; 9 is a drink shop
    int type = 0;           // 0 can't be touched, 1 to 3 are rubbish, 1000 never moves
    float scaleFactor = 0;  // 1: as wide as one cell
    engine::Vec2 anchorPoint;
    std::string name;
    int zorder = 0;
    int randCount = 0;  // looks to choose from; 0: only one
    bool randRotate = false;
    float occupiedX = 1;  // cells
    float occupiedY = 1;
    int limit = 0;  // not 0: only some may be placed
    bool movable = false;
    bool stockable = false;
    std::string texture;  // the atlas with its pictures
    int score = 0;

    // The catalogue has these too; nothing in the game asks for them.
    std::string animation;
    std::string info;
    int occupiedCount = 1;
    bool touchable = false;

    bool isDrinkShop() const { return semiCate == 9; }
    bool answersTaps() const { return type != 0; }
    bool isRubbish() const { return type >= 1 && type <= 3; }
    bool canBeMoved() const { return movable && type != 1000; }
};
