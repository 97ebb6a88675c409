#include "desktop/Gallery.h"

#include <cxxabi.h>

#include "engine/stage/Director.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Screens.h"
#include "frame/windows/HubInterface.h"
#include "level/gameScene.h"
#include "levelselect/Upgrades.h"

namespace gallery {
namespace {

std::map<std::string, Line>& known() {
    static std::map<std::string, Line> lines;
    return lines;
}

}  // namespace

Lines::Lines(std::initializer_list<Line> lines) {
    for (const Line& line : lines) known()[line.name] = line;
}

const std::map<std::string, Line>& lines() { return known(); }

std::string className(const std::type_info& type) {
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      free);
    const std::string whole = name.get();
    return whole.substr(whole.rfind(':') + 1);
}

void showOverShield(std::shared_ptr<Node> window, std::string name) {
    if (HubInterface* const hub = hubInterfaceIn(runningScene())) hub->UIActionOut();
    openOverShield(std::move(window), std::move(name));
}

Opener byHub(int code) {
    return [code] { g_openSpecificLayout = code; };
}

void openLevel(int shop, int level) {
    g_game_stage = shop;
    g_game_lvl = level;
    loadUpgradeTables(shop);
    takeShopProgress();
    gameScene::enter();
}

}  // namespace gallery
