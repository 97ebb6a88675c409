// Small catalogues of one kind of goods each. The hub reads that of the diamond packs; the others have no file yet.
#pragma once

#include <string>

#include "data/Table.h"

// A row of the diamond catalogue. As in the rows below, numbers start at 0 and strings empty, so a
// row made by default never holds leftover values. The pairs in GoodsFiles.cpp point to these
// members by name.
struct diamondShopInfoClass {
    int id = 0;
    int currency = 0;
    int price = 0;
    int diamondNum = 0;
    int limit = 0;
    int mark = 0;
    std::string identifier;
};

// The only row whose number is called ID rather than id, both as a field and as a key.
struct decorateShopInfoClass {
    int ID = 0;
    int semiCate = 0;
    int skin = 0;
    int purchasable = 0;
    int limit = 0;
    int currency = 0;
    int price = 0;
    int special = 0;
    int discount = 0;
    int occupiedX = 0;
    int occupiedY = 0;
    std::string name;
};

struct shopSemicateInfo {
    int id = 0;
    std::string semiCate;
};

struct itemShopInfoClass {
    int id = 0;
    int currency = 0;
    int price = 0;
    int num = 0;
    int limit = 0;
    std::string name;
    std::string description;
};

struct giftShopInfoClass {
    int id = 0;
    int currency = 0;
    int price = 0;
    int limit = 0;
    int mark = 0;
    std::string name;
    std::string content;
    std::string identifier;
};

struct skinInfoClass {
    int id = 0;
    std::string skin;
};

// The extern matters: a const object at namespace scope is otherwise private to its source file,
// and users of this header couldn't link to it.
extern const Table<diamondShopInfoClass> readDiamondShopJsonFile;  // diamondNumShopInfo.json
extern const Table<decorateShopInfoClass> readDecorateShopInfoJsonFile;
extern const Table<shopSemicateInfo> readShopSemicateJsonFile;
extern const Table<itemShopInfoClass> readItemShopJsonFile;
extern const Table<giftShopInfoClass> readGiftShopJsonFile;
extern const Table<skinInfoClass> readSkinInfoJsonFile;
