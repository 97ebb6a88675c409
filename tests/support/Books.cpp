/*
 * Compares the server's record of a player with the game's globals and with the town on the
 * screen. differencesFrom() makes one Comparison, hands it to the helpers for the events, and gets
 * back a line for each mismatch, all gathered in one stream. Both sides are turned into text
 * first, and lists are brought into a common order, so that only a difference in content counts.
 * Nothing here changes the game or the record.
 */
#include "support/Books.h"

#include <algorithm>
#include <sstream>

#include "data/level/stageDetailInfo.h"
#include "engine/base/Clock.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Inventory.h"
#include "frame/player/Ownership.h"
#include "hub/MainScene.h"
#include "levelselect/Levels.h"
#include "map/MapLayout.h"
#include "map/rules/MapString.h"

namespace {

// Both ends are included, which makes eight props. The item 100009 lies just outside and is
// compared as the paid tickets.
constexpr int FirstProp = 100001, LastProp = 100008;

// Lists say the same in any order, and "0", "" and a trailing "," all mean nothing.
std::string sorted(const std::string& list) {
    // For example "3,0,1," becomes "1,3". The order is that of texts, so "10" comes before "9",
    // which does no harm since both sides are sorted alike.
    devserver::Texts entries = devserver::entriesOf(list);
    std::erase_if(entries, [](const std::string& entry) { return entry.empty() || entry == "0"; });
    std::ranges::sort(entries);
    return devserver::list(',', entries);
}

// Tiles of all layers go into one sorted list, so the order in which layers and tiles are stored
// makes no difference.
std::string townText(const RefList<mapInfo>& town) {
    std::vector<std::string> tiles;
    for (const auto& layer : town) {
        for (const auto& tile : layer->tiles) tiles.push_back(translateOneTileClassIntoStr(*tile));
    }
    std::ranges::sort(tiles);
    return devserver::list(',', tiles);
}

RefList<mapInfo> townThatShows() {
    // While the town is running, its map is written out as a string and read back, so that the
    // comparison sees what the map layer holds and not what was once loaded. Elsewhere the loaded
    // map has to do.
    const MapLayout* const map = MainScene::running() ? MainScene::running()->mapLayer() : nullptr;
    return map ? readMapString(map->convertMapInfoClsToString()) : g_mapInfo;
}

// A shop that the game doesn't know gives "", which then shows up as a difference if the server
// has something for it.
std::string detailOf(const RefList<stageDetailInfo>& shops, int shop) {
    return lookUp(shops, &stageDetailInfo::stageID, shop, &stageDetailInfo::detail, "");
}

// Each difference is a line.
class Comparison {
  public:
    // Keeps a reference, so the record must outlive the comparison.
    explicit Comparison(const devserver::Record& books) : books(books) {}

    // The values are compared as texts, so both sides have to write a number in the same way. The
    // other checks of this class end here.
    void value(const std::string& name, const std::string& game, const std::string& server) {
        if (game != server) wrong << name << ": the game has " << game << ", the server " << server << '\n';
    }
    void text(const std::string& name, const std::string& game) { value(name, game, books.text(name)); }
    void count(const std::string& name, int game) { text(name, std::to_string(game)); }
    void list(const std::string& name, const std::string& game) { value(name, sorted(game), sorted(books.text(name))); }
    // A mark for each that is claimed or signed; of a state that was never asked for there are none.
    void marks(const std::string& name, const std::string& game) {
        // The game has one mark per day or reward, the server just their number: "1-0-1" is
        // compared as 2.
        if (!game.empty()) count(name, int(std::ranges::count(game, '1')));
    }

    const devserver::Record& books;
    std::ostringstream wrong;
};

void compareStampCard(Comparison& compare) {
    const devserver::Texts card = devserver::split(g_foodCollectorInfo, ';');
    // The sixth field is read below, so a shorter text, such as the empty one before the card has
    // arrived, is left alone.
    if (card.size() < 6) return;
    std::string stamped, expected = compare.books.text("stampedCells");  // a digit a cell
    // The counter goes up before the mark is looked at, so the first mark is cell 1: "0-1-1" gives
    // "23". One digit a cell works for up to nine cells.
    for (char cell = '0'; const std::string& mark : devserver::split(card[1], '-')) {
        if (++cell; mark == "1") stamped += cell;
    }
    std::ranges::sort(expected);
    // A card without stamps is written as "0" to match the server's way of saying none.
    compare.value("stampedCells", stamped.empty() ? "0" : stamped, expected);
    compare.text("stampLines", card[2]);
    compare.text("stampChances", card[3]);
    compare.text("stampRefreshes", card[5]);
}

void compareEvents(Comparison& compare) {
    compareStampCard(compare);
    // Field 12 is read here, so at least 13 fields are needed; otherwise both values go unchecked.
    if (const devserver::Texts meet = devserver::split(g_meetInTownInfo, ':'); meet.size() > 12) {
        compare.list("meetClaimed", meet[4]);
        compare.text("meetPoints", meet[12]);
    }
    compare.marks("iceCreamClaimed", g_iceCream_finishBase);
    compare.marks("foodFestivalClaimed", g_foodFestival_finishBase);
    compare.marks("signedDays", g_signedStatus);
    compare.marks("eventSignedDays", g_activitySignedStatus);
    // The game keeps a yes or no, the server a time until which it holds. That time counts as 1
    // while it lies ahead of the clock.
    compare.value("shared", std::to_string(g_share_isGotWeeklyReward),
                  std::to_string(compare.books.number("sharedUntil") > int64_t(wallclock::now())));
}

}  // namespace

devserver::Record readRecord(std::istream&& lines) {
    devserver::Record record;
    // The name ends at the first blank, get() takes that one blank, and the rest of the line is
    // the value, spaces included. A name without a value still needs its blank: otherwise get()
    // takes the line break and the next line is read as the value.
    for (std::string name, value; lines >> name && lines.get() && std::getline(lines, value);) record.set(name, value);
    return record;
}

std::string differencesFrom(const devserver::Record& books) {
    Comparison compare(books);
    compare.text("name", g_player_name);
    compare.count("freeNames", g_player_freeChangeNameTime);
    compare.count("coins", g_player_gold);
    compare.count("diamonds", g_player_diamond);
    compare.count("tools", g_player_tool);
    compare.count("maxStamina", g_maxStamina);
    compare.count("staminaInBottle", g_player_staminaInBottle);
    compare.count("today.staminaBought", g_player_todayPurchaseStaminaTime);
    compare.count("stars", g_player_allStars);
    compare.count("freeTickets", g_player_lottoTicket_free);
    compare.value("paid tickets", std::to_string(g_player_lottoTicket_paid),
                  std::to_string(books.count("items", "100009")));
    compare.count("gachaPoints", g_gacha_exchangePoint);
    // While stamina is endless the plain count isn't compared. Otherwise the game's fraction is
    // cut off first, so 4.7 is compared as 4.
    const bool isEndless = double(books.number("endlessUntil")) > wallclock::now();
    compare.value("endless stamina", std::to_string(g_endLess_power), std::to_string(isEndless));
    if (!isEndless) compare.count("stamina", int(g_player_stamina));
    for (int prop = FirstProp; prop <= LastProp; ++prop) {
        const std::string id = std::to_string(prop);
        compare.value("prop " + id, std::to_string(getItemNum(prop)), std::to_string(books.count("items", id)));
    }

    compare.list("skins", g_player_ownedSkin);
    compare.list("avatars", g_player_ownedAvatar);
    compare.list("avatarFrames", g_player_ownedAvatarFrame);
    compare.list("pets", g_player_ownedPets);
    compare.list("themes", g_player_ownedProfileTheme);
    compare.list("customers", g_player_ownedCustomer);
    compare.list("shops", g_player_shopOpened);
    compare.list("areas", g_player_MapAreaOpened);
    compare.text("skin", g_player_usingSkin);
    compare.text("avatar", g_player_usingAvatar);
    compare.text("avatarFrame", g_player_usingAvatarFrame);
    compare.text("theme", g_player_usingProfileTheme);
    compare.list("pet", g_player_usingPet);
    compareEvents(compare);

    // The server's shops lead here, so a shop that only the game has isn't noticed by this loop;
    // the list "shops" above covers that.
    for (const std::string& shop : books.ids("shops")) {
        const int number = std::atoi(shop.c_str());
        compare.text("currency" + shop, detailOf(g_player_currencyInfo, number));
        compare.text("materials" + shop, detailOf(g_player_materialInfo, number));
        compare.text("machines" + shop, detailOf(g_player_machineInfo, number));
        compare.text("dishes" + shop, detailOf(g_player_dishInfo, number));
    }
    // This looks one way: a task that only the game takes for finished isn't reported.
    for (const std::string& task : books.ids("finishedTasks")) {
        if (!taskFinish(task)) compare.wrong << "task " << task << ": the game has it open\n";
    }
    for (const auto& [name, value] : books.values()) {
        int shop = 0, level = 0;
        // Both numbers must be found: "level3-12" gives shop 3 and level 12, while other entries,
        // such as "coins", don't match and are passed over.
        if (std::sscanf(name.c_str(), "level%d-%d", &shop, &level) == 2)
            compare.value(name, std::to_string(levels::getPlayerStageLvlInfoByID(shop, level).stars),
                          std::to_string(books.number(name)));
    }
    // Without a loaded map there is nothing to compare, so the tiles are left out as well.
    if (!g_mapInfo.empty()) {
        const std::string map = "map" + std::to_string(g_map_currentID);
        compare.value(map, townText(townThatShows()), townText(readMapString(books.text(map))));
        compare.list("tiles", g_player_tiles);
    }
    return compare.wrong.str();
}
