// What materials, machines and dishes of a shop cost and bring at each of their levels.
#pragma once

#include "data/Table.h"

// Lists hold one value a level, from level 1 on, with "," between them: see valueAtLevel.
struct MaterialPriceInfo {
    int ID = 0;
    int stage = 0;
    int materialID = 0;
    std::string name;
    std::string prices;  // as many as the material has levels
    std::string upgradePrice;
};

struct MachineDishUpgradeInfo {
    int type = 0;  // 1 and 4 are machines
    int stage = 0;
    std::string ID;  // "machine5", "dish501"
    std::string name;
    std::string prices;
    std::string upgradeInfo;  // of a machine: the seconds that it works
    std::string other;
};

struct ItemPriceInfo {
    std::string ID;
    std::string name;
    int lvl = 0;
    int sellPrice = 0;
    int upgradePrice = 0;
};

struct totalClass {
    int ID = 0;
    std::string name;
    float x = 0;  // whole numbers, like `y` and `scale`
    float y = 0;
    float scale = 0;
};

extern const Table<MaterialPriceInfo> readMaterialInfoFromJsonToMemo;                 // materialPrice<shop>Lan<code>
extern const Table<MachineDishUpgradeInfo> readMachineDishUpgradeInfoFromJsonToMemo;  // machineDishPrice<shop>Lan<code>
extern const Table<ItemPriceInfo> readItemPriceInfoDataFromJson;
extern const Table<totalClass> readTotalJson;

std::string valueAtLevel(const std::string& list, int level);  // "" when the list has none for that level
