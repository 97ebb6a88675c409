/*
 * Builds a kitchen from all records of a shop and lets GameMgr run it. init counts the records by
 * ID, writes them into the list strings that initScene takes, then hooks up the guest and starts
 * the game. After that, touches and updates are simply passed on to GameMgr.
 */
#include "support/scenes/StateKitchen.h"

#include "engine/nodes/Sprite.h"
#include "frame/globals/LevelPlay.h"
#include "kitchen/GameMgr.h"
#include "kitchen/KitchenTables.h"

bool StateKitchen::init(int shop) {
    if (!BareKitchen::init(shop)) return false;

    std::map<std::string, int> machines, materials, dishes;  // with their counts
    for (const auto& record : GameDataMgr::getInstance(shop)->getAllData()) {
        auto& list = record->type.ends_with("Machine") ? machines : record->type == "Material" ? materials : dishes;
        ++list[record->ID];
    }
    g_game_machineList = g_game_materialList = "";
    std::string machineList, materialList, dishList;
    // Two records of one machine ID become a single entry "ID-2-1,", while a material is written
    // as "ID-1," whatever its count.
    for (const auto& [id, count] : machines) {
        g_game_machineList += id + ",";
        machineList += id + "-" + std::to_string(count) + "-1,";
    }
    for (const auto& [id, count] : materials) {
        g_game_materialList += id + ",";
        materialList += id + "-1,";
    }
    for (const auto& [id, count] : dishes) dishList += id + "-" + std::to_string(count) + ",";

    GameMgr& kitchen = *GameMgr::getInstance();
    kitchen.initScene(*this, shop, machineList, materialList, dishList);
    _guests = {guest().customer()};
    // GameMgr gets a pointer to the member, so this node must outlive its use.
    kitchen.customerList = &_guests;
    kitchen.orderSatisfiedCallback = [this](const auto&, Sprite* picture, const std::string& product) {
        serve(product, picture);
    };
    kitchen.gameStart();
    listenTouches({.began = [](Touches& touches) { GameMgr::getInstance()->clickScene(touches.all); }});
    scheduleUpdate();
    return true;
}

void StateKitchen::update(float seconds) { GameMgr::getInstance()->update(seconds); }
