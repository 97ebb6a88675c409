// What can be improved in the chosen shop: its materials, machines and dishes, with the player's level of each.
#pragma once

#include <optional>
#include <string>

#include "data/level/LevelPrices.h"

enum class UpgradeForm { Material, Machine, Dish };

struct Upgrade {
    UpgradeForm form = UpgradeForm::Material;
    int type = 0;  // of a machine: 1 and 4 make it faster, 2 and 3 add one
    int id = 0;
    int level = 0;       // as the list shows it
    int panelLevel = 0;  // the one that is paid from: at least 1, unless it counts machines
    bool isUnlocked = false;
    bool isBest = false;
    std::string name;
    std::string values;  // one a level, see valueAtLevel
    std::string costs;

    bool isTime() const { return form == UpgradeForm::Machine && (type == 1 || type == 4); }
    std::string picture(int atLevel) const;
    std::optional<int> cost() const;  // of the next level; none when there is no such level or no readable price
    int requestId() const;            // 0 for a kind that the server doesn't know
};

std::vector<Upgrade> materialUpgrades();
std::vector<Upgrade> machineUpgrades();  // with the dishes

// What the chosen shop's coins pay for raising a thing to this level, by the request that asks for it.
int upgradeCost(int requestId, int id, int level);

void loadUpgradeTables(int stage);
// The first of any shop; a dish and a machine of one number are told apart by their order alone. Null for none.
std::shared_ptr<MaterialPriceInfo> getMaterialPrice(int materialID);
std::shared_ptr<MachineDishUpgradeInfo> getMacineAndDishPriceInfo(int id, int type);

// Makes the chosen shop's lists and coins those that the level and the upgrade tabs work with.
void takeShopProgress();
// And back: what the server has just said of the chosen shop.
void storeShopList(UpgradeForm form, const std::string& list);
void storeShopCoins(int coins);
