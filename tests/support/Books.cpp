#include "support/Books.h"

#include <algorithm>
#include <sstream>

#include "data/level/stageDetailInfo.h"
#include "engine/base/Clock.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Inventory.h"
#include "frame/player/Ownership.h"
#include "hub/MainScene.h"
#include "levelselect/Levels.h"
#include "map/MapLayout.h"
#include "map/rules/MapString.h"

namespace {

constexpr int FirstProp = 100001, LastProp = 100008;

// Lists say the same in any order, and "0", "" and a trailing "," all mean nothing.
std::string sorted(const std::string& list) {
    devserver::Texts entries = devserver::entriesOf(list);
    std::erase_if(entries, [](const std::string& entry) { return entry.empty() || entry == "0"; });
    std::ranges::sort(entries);
    return devserver::list(',', entries);
}

std::string townText(const RefList<mapInfo>& town) {
    std::vector<std::string> tiles;
    for (const auto& layer : town) {
        for (const auto& tile : layer->tiles) tiles.push_back(translateOneTileClassIntoStr(*tile));
    }
    std::ranges::sort(tiles);
    return devserver::list(',', tiles);
}

RefList<mapInfo> townThatShows() {
    const MapLayout* const map = MainScene::running() ? MainScene::running()->mapLayer() : nullptr;
    return map ? readMapString(map->convertMapInfoClsToString()) : g_mapInfo;
}

std::string detailOf(const RefList<stageDetailInfo>& shops, int shop) {
    return lookUp(shops, &stageDetailInfo::stageID, shop, &stageDetailInfo::detail, "");
}

}  // namespace

devserver::Record readRecord(std::istream&& lines) {
    devserver::Record record;
    for (std::string name, value; lines >> name && lines.get() && std::getline(lines, value);) record.set(name, value);
    return record;
}

std::string differencesFrom(const devserver::Record& books) {
    std::ostringstream wrong;
    const auto compare = [&wrong](const std::string& name, const std::string& game, const std::string& server) {
        if (game != server) wrong << name << ": the game has " << game << ", the server " << server << '\n';
    };
    const auto count = [&](const char* name, int game) { compare(name, std::to_string(game), books.text(name)); };
    const auto list = [&](const char* name, const std::string& game) {
        compare(name, sorted(game), sorted(books.text(name)));
    };

    compare("name", g_player_name, books.text("name"));
    count("coins", g_player_gold);
    count("diamonds", g_player_diamond);
    count("tools", g_player_tool);
    count("maxStamina", g_maxStamina);
    count("staminaInBottle", g_player_staminaInBottle);
    count("stars", g_player_allStars);
    count("freeTickets", g_player_lottoTicket_free);
    count("gachaPoints", g_gacha_exchangePoint);
    if (double(books.number("endlessUntil")) <= wallclock::now()) count("stamina", int(g_player_stamina));
    for (int prop = FirstProp; prop <= LastProp; ++prop) {
        const std::string id = std::to_string(prop);
        compare("prop " + id, std::to_string(getItemNum(prop)), std::to_string(books.count("items", id)));
    }

    list("skins", g_player_ownedSkin);
    list("avatars", g_player_ownedAvatar);
    list("avatarFrames", g_player_ownedAvatarFrame);
    list("pets", g_player_ownedPets);
    list("themes", g_player_ownedProfileTheme);
    list("customers", g_player_ownedCustomer);
    list("shops", g_player_shopOpened);
    list("areas", g_player_MapAreaOpened);
    compare("skin", g_player_usingSkin, books.text("skin"));
    compare("pet", sorted(g_player_usingPet), sorted(books.text("pet")));

    for (const std::string& shop : books.ids("shops")) {
        const int number = std::atoi(shop.c_str());
        compare("currency" + shop, detailOf(g_player_currencyInfo, number), books.text("currency" + shop));
        compare("materials" + shop, detailOf(g_player_materialInfo, number), books.text("materials" + shop));
        compare("machines" + shop, detailOf(g_player_machineInfo, number), books.text("machines" + shop));
        compare("dishes" + shop, detailOf(g_player_dishInfo, number), books.text("dishes" + shop));
    }
    for (const std::string& task : books.ids("finishedTasks")) {
        if (!taskFinish(task)) wrong << "task " << task << ": the game has it open\n";
    }
    for (const auto& [name, value] : books.values()) {
        int shop = 0, level = 0;
        if (std::sscanf(name.c_str(), "level%d-%d", &shop, &level) == 2)
            compare(name, std::to_string(levels::getPlayerStageLvlInfoByID(shop, level).stars),
                    std::to_string(books.number(name)));
    }
    if (!g_mapInfo.empty()) {
        const std::string map = "map" + std::to_string(g_map_currentID);
        compare(map, townText(townThatShows()), townText(readMapString(books.text(map))));
        compare("tiles", sorted(g_player_tiles), sorted(books.text("tiles")));
    }
    return wrong.str();
}
