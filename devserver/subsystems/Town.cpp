// The player's towns, the tiles that wait off their maps, the work that is done in them, and the opening of shops.
#include "devserver/subsystems/Town.h"

#include <algorithm>

#include "devserver/subsystems/Neighbours.h"

namespace devserver {
namespace {

// Maps are numbered from zero, and each is stored under its own key, "map0" and "map1".
constexpr int Maps = 2;
constexpr int VeteranGrowth = 3;
constexpr const char* HouseOfTheLesson = "4019";  // the story has it renovated
constexpr const char* FirstAreas = "1,2,3";
constexpr const char* AllAreas = "1,2,3,14";

enum Operation { CleanAll = 0, Renovate = 2, CleanOne = 3 };
constexpr int CoinsUnderTrash = 30;
const Reward RenovationReward{.diamonds = 2, .coins = 100};

// A tile of a map string, which is id-uniqueId-x-y-flipped-variant-ruin-trash.
enum Field { Id, UniqueId, X, Y, Flipped, Variant, Ruin, Trash, Fields };
using Town = std::vector<Texts>;

// Layers are split by '|', tiles by ',' and fields by '-'. All layers are merged into one list, so
// which layer a tile came from is not kept.
Town readTown(const std::string& text) {
    Town town;
    for (const std::string& layer : split(text, '|')) {
        for (const std::string& entry : split(layer, ',')) {
            Texts tile = split(entry, '-');
            // At least the six fields up to the variant are required. This also drops the bare "0"
            // that stands for an empty layer. Missing ruin and trash fields are then filled with
            // "0", so the rest of the code can index every field.
            if (tile.size() <= Variant) continue;
            tile.resize(Fields, "0");
            town.push_back(std::move(tile));
        }
    }
    return town;
}

std::string textOf(const Town& town) {
    Texts entries;
    for (const Texts& tile : town) entries.push_back(list('-', tile));
    // All tiles go into the third layer and the others are written as "0", which readTown skips
    // when it reads the text back.
    return joined('|', 0, 0, list(',', entries), 0);
}

Town sampleTown(int map, int growth) {
    Town town;
    for (const Row& row : rows("towns")) {
        // A row belongs to the town from its "grown" stage on, so a higher growth keeps all the
        // earlier tiles and adds more.
        if (row.number("map") != map || row.number("grown") > growth) continue;
        const bool renovated = growth > 0 && row.text("tile") == HouseOfTheLesson;
        // The values must stand in the order of Field. The unique id is left empty.
        town.push_back({row.text("tile"), "", row.text("x"), row.text("y"), row.text("flipped"), "0",
                        renovated ? "0" : row.text("ruin"), row.text("trash")});
    }
    return town;
}

std::string nameOf(int map) { return "map" + std::to_string(map); }
Town townOf(const Player& player, int map) { return readTown(player.text(nameOf(map))); }

int64_t scoreOf(const Town& town) {
    int64_t score = 0;
    for (const Texts& tile : town) {
        const Row* const kind = findRow("allTilePropertiesLan", tile[Id]);
        // A ruin earns nothing until it is renovated, and neither does a tile without a row of
        // properties.
        if (kind && tile[Ruin] == "0") score += kind->number("score");
    }
    return score;
}

// Every change to a map is stored through here, because "mapScore" is the sum over all maps. It is
// rebuilt from zero after the new text is set, so it cannot drift from what is stored.
void keep(Player& player, int map, const Town& town) {
    player.set(nameOf(map), textOf(town));
    player.set("mapScore", 0);
    for (int each = 0; each < Maps; ++each) player.add("mapScore", scoreOf(townOf(player, each)));
}

void beginTowns(Player& player, int growth) {
    for (int map = 0; map < Maps; ++map) keep(player, map, sampleTown(map, growth));
}

// --- Loading and saving ---------------------------------------------------------------------------------------------

// "undefined": the game builds the map that it ships with.
Answer ownMap(Player& player, const Request& request) {
    const int map = request.number(0);
    return ok(0, map, player.knows(nameOf(map)) ? player.text(nameOf(map)) : "undefined");
}

std::map<std::string, int64_t> everyTile(const Town& town, const std::string& stock) {
    std::map<std::string, int64_t> counts = countsOf(stock);
    for (const Texts& tile : town) ++counts[tile[Id]];
    // A stock entry with a count of zero has to equal no entry at all, or saveMap would refuse
    // maps that hold the same tiles.
    std::erase_if(counts, [](const auto& entry) { return entry.second == 0; });
    return counts;
}

// Tiles may move between map and stock, but none may come or go.
Answer saveMap(Player& player, const Request& request) {
    const int map = request.number(0);
    const Town before = townOf(player, map), town = readTown(request.text(1));
    const std::string stock = request.text(2);
    // Placing one of two stored tiles turns 2 in stock and 0 on the map into 1 and 1; the totals
    // agree and the save is accepted. The stock is shared by the maps, but only the tiles of the
    // map being saved are counted with it.
    if (player.knows(nameOf(map)) && everyTile(town, stock) != everyTile(before, player.text("tiles")))
        return fail("数据不一致");
    keep(player, map, town);
    player.set("tiles", stock);
    // Here before is the town as it was read ahead of keep. The sizes are unsigned, so the
    // comparison also keeps the subtraction from wrapping when tiles were put away.
    if (town.size() > before.size()) announce(player, {Deed::Built, int64_t(town.size() - before.size())});
    return ok(player.text("mapScore"));
}

// Tiles of one size, of which a neighbour may have chosen another.
std::string kinOf(const std::string& tile, size_t whim) {
    static const std::vector<Texts> families{{"6003", "6005", "6010", "6007"},
                                             {"4019", "6001", "6002", "6004", "6006"},
                                             {"4020", "4021", "4028"},
                                             {"4023", "4024", "4025"},
                                             {"4003", "4027", "4029"}};
    for (const Texts& family : families) {
        // A tile that is not in the family gives a place equal to its size, and the search goes
        // on. For 4020 and a whim of 4 the place is 0, and (0 + 4) % 3 = 1 picks 4021. Tiles
        // outside all families stay as they are.
        const size_t place = size_t(std::ranges::find(family, tile) - family.begin());
        if (place < family.size()) return family[(place + whim) % family.size()];
    }
    return tile;
}

// Each neighbour's town has grown so far and has houses and trees to their taste; every other one is the mirror image.
Town neighboursTown(const std::string& id, int map) {
    // Everything is derived from the id, so a neighbour's town looks the same on every visit. Id 7
    // gives a growth of 1 + 7 % 3 = 2; negative ids are treated as 0.
    const size_t whim = size_t(std::max<int64_t>(toNumber(id), 0));
    Town town = sampleTown(map, 1 + int(whim % VeteranGrowth));
    for (Texts& tile : town) {
        tile[Id] = kinOf(tile[Id], whim);
        tile[Ruin] = tile[Trash] = "0";
        // Odd ids keep the layout. For even ones the mirror swaps the coordinates and must also
        // turn each tile's flip, or the buildings would face the wrong way.
        if (whim % 2) continue;
        std::swap(tile[X], tile[Y]);
        tile[Flipped] = tile[Flipped] == "0" ? "1" : "0";
    }
    return town;
}

Answer visit(Player& player, const Request& request) {
    const Neighbour host = findNeighbour(player, request.text(0));
    const bool atHome = host.id == player.id;
    const int map = request.number(1);
    announce(player, {Deed::Visited, 1, host.id});
    return ok(host.id, map, textOf(atHome ? townOf(player, map) : neighboursTown(host.id, map)),
              atHome ? player.text("areas") : AllAreas, host.name, host.likes, host.stars + host.hardStars,
              host.mapScore);
}

// --- Work -----------------------------------------------------------------------------------------------------------

// In its lesson, a renovation costs one tool.
bool payForRenovation(Player& player, const std::string& tile) {
    const Row* const cost = findRow("renovateCost", tile, "afterID");
    // A tile without a cost row cannot be renovated. The whole list of open tasks is compared, so
    // the price of one tool holds only while "4000" is the sole open task.
    return cost && pay(player, {.tools = player.text("storyTasks") == "4000" ? 1 : cost->number("toolNum")});
}

Answer work(Player& player, const Request& request) {
    const int map = request.number(0), operation = request.number(1);
    // Ruin and trash are both marks that work resets to "0", so one loop serves all three
    // operations.
    const Field mark = operation == Renovate ? Ruin : Trash;
    Town town = townOf(player, map);
    int64_t done = 0;
    for (Texts& tile : town) {
        // The place is matched as "x,y" against the request, except that cleaning everything
        // ignores it.
        if (tile[mark] == "0" || (operation != CleanAll && joined(',', tile[X], tile[Y]) != request.text(2))) continue;
        // Leaves before keep, so the stored map still shows the ruin.
        if (operation == Renovate && !payForRenovation(player, tile[Id])) return fail("工具不足");
        tile[mark] = "0";
        ++done;
    }
    // Cleaning everything in a tidy town is no failure; it just earns zero coins.
    if (!done && operation != CleanAll) return fail("这里没有可以整理的");

    // Trash pays by the tile, whatever its mark says: three tiles give 90 coins. A renovation pays
    // a fixed reward.
    const Reward reward = operation == Renovate ? RenovationReward : Reward{.coins = CoinsUnderTrash * done};
    keep(player, map, town);
    grant(player, reward);
    announce(player, {operation == Renovate ? Deed::Renovated : Deed::Cleaned, done});
    return ok(operation, reward.coins, reward.diamonds);
}

// Overnight, trash gathers around one of the houses.
void litter(Player& player) {
    Town town = townOf(player, 0);
    // Nothing is added while any trash is left on this map, so it does not pile up over days of
    // absence.
    if (std::ranges::any_of(town, [](const Texts& tile) { return tile[Trash] != "0"; })) return;
    // Takes the first intact tile in map order that has a renovation cost, which is what marks it
    // as a house here.
    const auto house = std::ranges::find_if(
        town, [](const Texts& tile) { return tile[Ruin] == "0" && findRow("renovateCost", tile[Id], "afterID"); });
    if (house == town.end()) return;
    (*house)[Trash] = "3";
    keep(player, 0, town);
}

// --- Shops ----------------------------------------------------------------------------------------------------------

Reward openingReward(const Row& opening) {
    return {.diamonds = opening.number("diamonds"),
            .coins = opening.number("coins"),
            .stamina = opening.number("stamina"),
            .staminaMinutes = opening.number("staminaMinutes")};
}

// Returns a copy, with an empty row for a shop that has no opening terms, so callers need no test
// for null.
Row openingOf(const std::string& shop) {
    const Row* const opening = findRow("shopOpenings", shop);
    return opening ? *opening : Row();
}

Answer shopTerms(Player&, const Request& request) {
    const Row* const shop = findRow("allShopLan", request.text(0));
    if (!shop) return fail("没有这家店");
    const Reward reward = openingReward(openingOf(request.text(0)));
    return ok(shop->text("starReq"), reward.coins, reward.diamonds, reward.stamina, reward.staminaMinutes);
}

Answer openShop(Player& player, const Request& request) {
    const std::string id = request.text(0);
    const Row* const shop = findRow("allShopLan", id);
    if (!shop || !ownsShop(player, *shop)) return fail("没有这家店");
    // The stars are tested first, so a shop joins the list only when they suffice. The include
    // also stops a second opening and its reward, which ownsShop cannot do since it accepts shops
    // that are already open.
    if (player.number("stars") < shop->number("starReq") || !player.include("shops", id)) return fail("星星不足");
    const Row opening = openingOf(id);
    grant(player, openingReward(opening));
    announce(player, {Deed::OpenedShop, 1, id});
    const std::string area = opening.text("area");
    // The message is pushed only when the area is new to the player.
    if (area != "0" && player.include("areas", area)) player.push(joined(':', 60591, 1, player.id, 1, 0, area));
    return ok(id);
}

void newPlayer(Player& player) {
    player.set("areas", FirstAreas);
    beginTowns(player, 0);
}

void veteran(Player& player) {
    player.set("areas", AllAreas);
    beginTowns(player, VeteranGrowth);
    grant(player,
          {.tiles = "4001-2,4002-1,4004-1,4008-1,4020-3,4021-2,4022-4,4025-2,5002-6,5003-1,5005-12,6005-1,6008-1"});
}

const Serve served({
    .replies = {{108, ownMap},
                {109, visit},
                {201, saveMap},
                {411, [](Player& player, const Request&) { return ok(0, player.text("tiles")); }},
                {605, openShop},
                {607, shopTerms},
                {910, work}},
    .newPlayer = newPlayer,
    .veteran = veteran,
    .newDay = litter,
});

}  // namespace

// Defined outside the unnamed namespace because Shop.cpp calls it too. Zero counts are dropped by
// everyTile, so finding the key means at least one building.
bool ownsShop(const Player& player, const Row& shop) {
    for (int map = 0; map < Maps; ++map) {
        if (everyTile(townOf(player, map), player.text("tiles")).contains(shop.text("tileID"))) return true;
    }
    return player.has("shops", shop.text("ID"));
}

}  // namespace devserver
