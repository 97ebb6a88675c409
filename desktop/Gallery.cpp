/*
 * Keeps the table of windows by name and the helpers that make their openers. Lines objects in
 * other sources fill the table as they are constructed, and lines() hands it out for lookup. An
 * opener does its work only when called: it shows a window over the shield, leaves a code for the
 * hub, or first gets a shop for the player through requests and replies.
 */
#include "desktop/Gallery.h"

#include <cxxabi.h>

#include "data/level/PlayerLevels.h"
#include "data/town/GameShopDataMgr.h"
#include "engine/stage/Director.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Screens.h"
#include "frame/windows/HubInterface.h"
#include "level/gameScene.h"
#include "level/rules/Goals.h"
#include "levelselect/Upgrades.h"
#include "net/Inbox.h"
#include "net/Message.h"
#include "shop/Requests.h"
#include "shop/goods/Goods.h"

namespace gallery {
namespace {

std::map<std::string, Line>& known() {
    // Built at first use, because the Lines objects of other sources are constructed in no fixed
    // order before main and need the map by then.
    static std::map<std::string, Line> lines;
    return lines;
}

}  // namespace

Lines::Lines(std::initializer_list<Line> lines) {
    // A name given twice keeps the line that was registered last.
    for (const Line& line : lines) known()[line.name] = line;
}

const std::map<std::string, Line>& lines() { return known(); }

std::string className(const std::type_info& type) {
    // The demangled name comes from malloc, hence free as the deleter.
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      free);
    const std::string whole = name.get();
    // "gallery::Line" gives "Line". Without a colon rfind returns npos, and npos + 1 wraps to 0,
    // which keeps the whole name.
    return whole.substr(whole.rfind(':') + 1);
}

void showOverShield(std::shared_ptr<Node> window, std::string name) {
    if (HubInterface* const hub = hubInterfaceIn(runningScene())) hub->UIActionOut();
    openOverShield(std::move(window), std::move(name));
}

Opener byHub(int code) {
    return [code] { g_openSpecificLayout = code; };
}

bool openLevel(int shop, int level) {
    g_game_stage = shop;
    g_game_lvl = level;
    // It takes no arguments, so the choice must be in the globals first; they stay changed even
    // when the level doesn't exist.
    if (!currentLevelDefinition()) return false;
    loadUpgradeTables(shop);
    takeShopProgress();
    gameScene::enter();
    return true;
}

Opener owning(int shop, Opener open) {
    constexpr int OpenShop = 605, LevelProgress = 306;
    return [=] {
        const GameShopDataMgr& shops = *GameShopDataMgr::getInstance();
        // An unknown shop goes straight to open as well, which leaves the refusal to openLevel.
        if (!shops.getDataById(shop) || shops.isShopUnlocked(shop)) return open();
        // Buying comes before opening, and both before the refreshes, so that the answers to those
        // can show the new shop.
        request(shop::Ask::Buy, shops.getTileIdById(shop), shop::Cate::Shop, 1);
        request(OpenShop, shop);
        for (const int refresh : {int(shop::Ask::PlayerData), int(shop::Ask::Stock), LevelProgress}) request(refresh);
        runningScene()->schedule("owning", 0, [=](float) {
            takeReplies({{9801, [](const Reply&) {}}, {6051, [=](const Reply& opened) {
                                                           if (opened.ok()) return;
                                                           std::fprintf(stderr, "this player hasn't shop %d\n", shop);
                                                           director::end();
                                                       }}});
            // Tried again at each turn until the player's progress lists the shop; only then is
            // there something to open.
            if (!findBy(g_playerStageLvlInfos, &PlayerStageLvlInfo::stage, shop)) return;
            open();
            runningScene()->unschedule("owning");
        });
    };
}

}  // namespace gallery
