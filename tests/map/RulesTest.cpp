// The town without a node in it: the map string, the grid, the land, the roads and the tables.
#include <random>

#include "engine/base/Log.h"
#include "frame/globals/TownMap.h"
#include "map/MapLayout.h"
#include "map/rules/LevelAdvice.h"
#include "map/rules/MapString.h"
#include "map/rules/Roads.h"
#include "map/rules/TownGrid.h"
#include "map/rules/TownOnServer.h"
#include "net/Inbox.h"
#include "support/Game.h"

namespace {

// Checks the rules of the town on plain values: map strings are read and written back, cells
// turned into positions, and land, roads and level advice asked directly. Most tests run down a
// table of inputs and expected results. Those that need the catalogue or a file of their own use
// the Game fixture, and because the catalogue is global, loading one replaces the last. This
// helper joins the tiles of all layers and writes them as one string, which brings out what
// reading kept.
std::string rewritten(const std::string& text) {
    RefList<mapTileClass> tiles;
    for (const auto& layer : readMapString(text)) tiles.insert(tiles.end(), layer->tiles.begin(), layer->tiles.end());
    return writeMapString(tiles);
}

TEST(MapString, KeepsWhatIsATileAndLeavesOutTheRest) {
    // A tile needs at least six fields, so "7--1-2-0" is dropped. The fifth is a flag, and 5 is
    // written back as 1, while the sixth keeps its 3. Numbers that cannot be read, or are too
    // large, become 0.
    const std::pair<const char*, const char*> cases[] = {
        {"0|0|7-a-1-2-5-3|0", "7-a-1-2-1-3-0-0"},
        {"7--1-2-0-0-9", "7--1-2-0-0-0-0"},  // one mark alone counts for nothing
        {"7--1-2-0-0-7-3-8", "7--1-2-0-0-7-3"},
        {"7--1-2-0-0-7-x", "7--1-2-0-0-0-0"},
        {"7--1-2-0,8--3-4-0-0|x--y-99999999999-0-0", "8--3-4-0-0-0-0,0--0-0-0-0-0-0"},
        {"0|0||0", ""},
    };
    for (const auto& [read, written] : cases) EXPECT_EQ(rewritten(read), "0|0|" + std::string(written) + "|0") << read;

    EXPECT_TRUE(readMapString("").empty());
    EXPECT_TRUE(Map_translateServerMsgToClass({"1081", "1"}).empty());
    // The word in the seventh field stands for a player without a town, who gets the built-in one
    // with its four layers.
    const RefList<mapInfo> builtIn = Map_translateServerMsgToClass({"", "", "", "", "", "", "undefined"});
    ASSERT_EQ(builtIn.size(), 4u);
    ASSERT_EQ(builtIn[2]->tiles.size(), 8u);
    EXPECT_EQ(builtIn[2]->tiles[1]->tileCor, (Vec2{71, 45}));
    EXPECT_EQ(builtIn[2]->tiles[1]->layer, 3);
}

TEST(MapString, EveryTownReadsBackAsItWasWritten) {
    std::mt19937 luck(1);
    const auto upTo = [&](unsigned most) { return int(luck() % most); };
    for (int round = 0; round < 200; ++round) {
        // The list starts with null pointers, which the loop below fills. It may also be empty,
        // and then the string must still read back with its third layer.
        RefList<mapTileClass> tiles(size_t(upTo(30)));
        for (auto& tile : tiles) {
            tile = mapTileClass::create(upTo(30000), std::string(size_t(upTo(3)), 'u'), 3,
                                        {float(upTo(130)), float(upTo(130))}, upTo(4), upTo(2), upTo(3), upTo(4));
        }
        const RefList<mapTileClass> read = readMapString(writeMapString(tiles)).at(2)->tiles;
        // The tiles read back are new objects, so they are compared by their fields and not by
        // their pointers.
        const auto values = [](const auto& tile) {
            return std::tie(tile->tileId, tile->uniqueId, tile->tileCor, tile->variant, tile->flipped, tile->preTileId,
                            tile->trashId);
        };
        ASSERT_TRUE(std::ranges::equal(tiles, read, {}, values, values)) << writeMapString(tiles);
    }
}

TEST(TownOnServer, TellsWhatIsLeftInStockOnlyWhenTownAndStockAreKnown) {
    const std::string town = "4001--64-64-0-0,5004--66-64-0-0";
    const TileCounts all{{4001, 1}, {5004, 1}};
    // Town and stock hold 4001, 5004 and twice 4020 in all, and what does not stand is left in
    // stock. With only 5004 standing, 4001 joins the two oaks. Once anything changes the list is
    // written in order of the numbers, and 12 stays in it with 0.
    const std::pair<TileCounts, const char*> cases[] = {
        {all, "4020-2,12-0"},  // in the server's words
        {{{5004, 1}}, "12-0,4001-1,4020-2"},
        {{{4001, 1}, {4020, 2}, {5004, 1}}, "12-0"},
        {{{4020, 1}}, "12-0,4001-1,4020-1,5004-1"},
    };
    TownOnServer server{.town = town, .stock = "4020-2,12-0"};
    for (const auto& [standing, left] : cases) EXPECT_EQ(server.stockBeside(standing), left);

    server.forget();
    EXPECT_FALSE(server.stockBeside(all));
    server.stock = "0";
    // The stock alone is not enough: without the old town it can't be told which standing tiles
    // were taken from it.
    EXPECT_FALSE(server.stockBeside(all)) << "which of it stands in the town?";
    server.town = town;
    EXPECT_EQ(server.stockBeside({}), "4001-1,5004-1");
}

TEST(TownOnServer, HasTheSameTownWhateverWasCleanedOrRebuiltInIt) {
    const TownOnServer server{.town = "4001--64-64-0-0-7-0,5004--66-64-0-0-0-3"};
    // The order of the tiles and the marks for ruins and trash make no difference. A flip, a shift
    // by one cell or a missing tile does.
    const std::pair<const char*, bool> cases[] = {
        {"5004--66-64-0-0-0-0,4001--64-64-0-0-0-0", true},
        {"4001--64-64-1-0-0-0,5004--66-64-0-0-0-0", false},
        {"4001--64-65-0-0-0-0,5004--66-64-0-0-0-0", false},
        {"4001--64-64-0-0-0-0", false},
    };
    for (const auto& [town, isSame] : cases) EXPECT_EQ(server.isArrangedAs(readMapString(town)), isSame) << town;
    // Both sides are empty here, but a town that was not told must not pass for an empty one.
    EXPECT_FALSE(TownOnServer().isArrangedAs({})) << "nobody knows";
}

TEST(TownGrid, FindsEachCellUnderItsMiddleAndNoneOutside) {
    const TownGrid grid(480);
    // 4992 over 130 cells makes each 38.4 wide. A step along x goes half of that, 19.2, to the
    // left and a step along y as far to the right; both go down 9.6. So 3-1 lies at 2496 - 2 *
    // 19.2 = 2457.6 and 2486.4 - 4 * 9.6 = 2448.
    EXPECT_NEAR(grid.size().width, 4992, 0.01);
    EXPECT_NEAR(grid.positionOf({0, 0}).distance({2496, 2486.4f}), 0, 0.01);
    EXPECT_NEAR(grid.positionOf({3, 1}).distance({2457.6f, 2448}), 0, 0.01);
    for (const Vec2 cell : footprint({0, 0}, {130, 130})) ASSERT_EQ(grid.cellAt(grid.positionOf(cell)), cell);
    // A point above the grid and one below it give different marks, and neither is a cell.
    EXPECT_EQ(grid.cellAt({2496, 2500}), (Vec2{-1, -1}));
    EXPECT_EQ(grid.cellAt({2496, -5}), (Vec2{-2, -2}));
    EXPECT_EQ(grid.nearest({{9, 9}, {0, 1}, {1, 0}}, {grid.size().width / 2, 2480}), (Vec2{1, 0}));  // the later of two
    EXPECT_EQ(walkerDepth({10, 20}), 20031);
}

TEST_F(Game, ATileFitsOnFreeCellsOfAnyArea) {
    loadAllTiles("allTilePropertiesLan3.json");
    const Land land(readMapInfoFromJson("mapInfos0.json"), {1});
    const RefList<mapTileClass> tiles =
        Map_translateToTileCls("4001--60-60-0-0,4001--62-60-1-0,4022--55-55-0-0-1-0,77--69-69-0-0", 3);
    // With nobody left out, each tile blocks its cells. The bench at 60-60 covers 60-61 as well,
    // and the flipped one at 62-60 covers 63-60 instead.
    const CellSet occupied = occupiedCells(tiles, nullptr);
    const std::pair<Vec2, bool> cells[] = {
        {{60, 61}, false}, {{61, 60}, true},  {{63, 60}, false}, {{62, 61}, true},  // a bench, and a flipped one
        {{57, 57}, false},                                                          // a ruin has its own size
        {{69, 69}, true},  {{70, 69}, false}, {{80, 80}, true},                     // unknown, street, locked
    };
    for (const auto& [cell, fits] : cells) EXPECT_EQ(land.fits(cell, {1, 1}, occupied), fits) << cellText(cell);
    // The second cell would be 70-60, so the whole footprint is checked and not just its first
    // cell.
    EXPECT_FALSE(land.fits({69, 60}, {2, 1}, occupied));
    // Leaving out the bench itself lets it fit where it already stands, as a tile that is being
    // moved must.
    EXPECT_TRUE(land.fits({60, 60}, {1, 2}, occupiedCells(tiles, tiles[0].get())));
    EXPECT_EQ(land.plotAt({80, 80}).area, 14);
    // The same cell passed as fitting above, so whether its area is open is a question for the
    // caller.
    EXPECT_FALSE(land.plotAt({80, 80}).opened);
}

TEST_F(Game, TheCatalogueIsReadByItsOwnRulesAndABrokenOneIsEmpty) {
    // Each flag has a rule of its own: "true" sets randRotate but "1" does not, "0" still sets
    // touchable and a missing entry does not, and movable takes "2" but not "yes".
    folder.put("tiles.json", R"({"data":[{"ID":"1","randRotate":"true","touchable":"0","occupiedX":"2","occupiedY":"3",
        "anchorPointX":"0.25","anchorPointY":"0.5","movable":"2"},{"ID":"1","randRotate":"1","movable":"yes"}]})");
    folder.put("broken.json", R"({"data":[{"ID":"1"},)");
    loadAllTiles("tiles.json");
    // Both entries stay in the list although they share an ID, and looking the ID up gives the
    // first.
    ASSERT_EQ(g_tileProperties.size(), 2u);
    const tileClass &first = *tileKind(1), &second = *g_tileProperties[1];
    EXPECT_TRUE(first.randRotate && first.touchable && first.movable);
    EXPECT_FALSE(second.randRotate || second.touchable || second.movable);
    EXPECT_EQ(first.anchorPoint, (Vec2{0.25f, 0.5f}));
    EXPECT_EQ(sizeOf(first), (Size{2, 3}));
    EXPECT_EQ(sizeOf(second), (Size{1, 1}));
    expectMissing({"broken.json"});
    // The file breaks off after a good entry. Neither that entry nor the two loaded before may
    // remain.
    loadAllTiles("broken.json");
    EXPECT_TRUE(g_tileProperties.empty());
}

TEST(Roads, CarsFollowTheirLineAndWalkersNeverGoBack) {
    Roads roads;
    // The unreadable point is left out, so 1-2 follows directly on 1-1.
    roads.setLine("0_1_1", "1-1,oops,1-2,1-3");
    roads.setLine("1_1_2", "5-5,6-5,6-6,6-4");
    roads.setLine("1_12_1", "9-9");
    roads.setLine("1_3_1", "");
    // The line named 1_12_1 must not be taken for area 1, and the only line of area 3 is empty.
    EXPECT_EQ(roads.chooseAline(Traffic::Walker, 1), "1_1_2");
    EXPECT_FALSE(roads.chooseAline(Traffic::Walker, 3));

    EXPECT_EQ(roads.getNextPos("0_1_1", {1, 1}, {}), (Vec2{1, 2}));
    EXPECT_FALSE(roads.getNextPos("0_1_1", {1, 3}, {}));
    EXPECT_TRUE(roads.isEndPoint("0_1_1", {1, 3}));
    EXPECT_FALSE(roads.isEndPoint("0_1_1", {1, 1}));

    EXPECT_EQ(roads.getNextPos("1_1_2", {5, 5}, {}), (Vec2{6, 5}));
    // Cars take the next point of the line, walkers an unvisited one close by. From 5-5 the
    // diagonal to 6-4 will do once 6-5 is used up, but from 6-6 the same cell is two away, so
    // there is no way on.
    EXPECT_EQ(roads.getNextPos("1_1_2", {5, 5}, {Vec2{6, 5}}), (Vec2{6, 4}));
    EXPECT_FALSE(roads.getNextPos("1_1_2", {6, 6}, {Vec2{6, 5}, Vec2{5, 5}}));
    EXPECT_FALSE(roads.isEndPoint("1_1_2", {6, 6}));

    // The middle is listed first on purpose. A car would start there, while a walker starts at 3-4
    // or 3-6, each one cell from 3-5.
    roads.setLine("1_2_1", "3-5,3-4,3-6");
    EXPECT_EQ(roads.startPointInLine("0_1_1"), (Vec2{1, 1}));
    EXPECT_EQ(roads.startPointInLine("1_2_1")->distance({3, 5}), 1) << "a walker comes in at an end";
    // In the first line every cell has at least two others beside it, so it has no end to start
    // from. The second was not set at all.
    for (const char* endless : {"1_1_2", "1_7_1"}) EXPECT_FALSE(roads.startPointInLine(endless)) << endless;
}

TEST(LevelAdvice, LeadsToTheFirstLevelWithAStarLeft) {
    const auto levels = [](std::initializer_list<PlayerStageLvlInfo> all) {
        RefList<PlayerStageLvlInfo> list;
        for (const auto& one : all) list.push_back(std::make_shared<PlayerStageLvlInfo>(one));
        return list;
    };
    EXPECT_EQ(levelForTools({}), (LevelOfShop{1, 1}));
    EXPECT_EQ(levelForTools(levels({{1, 1, 3, 1}, {14, 2, 2, 1}})), (LevelOfShop{14, 2}));
    EXPECT_EQ(levelForTools(levels({{1, 5, 3, 1}, {1, 40, 4, 1}})), (LevelOfShop{1, 5}));  // its fourth star
    // The stars of these levels are taken. levelForTools then falls back to 1-2, the last one with
    // a 1 as its fourth value, whereas levelForStars below gives nothing in such a case.
    EXPECT_EQ(levelForTools(levels({{1, 1, 3, 1}, {1, 2, 3, 1}, {1, 3, 3, 0}})), (LevelOfShop{1, 2}));
    EXPECT_FALSE(levelForStars(levels({{1, 1, 3, 1}})));
}

TEST(MapReplies, AreLoggedByTheirNumberAlone) {
    std::string lines;
    engine::log::setSink([&](auto, std::string_view line) { lines += line; });
    engine::log::debugOn = true;
    // The text after the number stands for private content and must not show up in the log line.
    g_messageReceived = {"2001:1:private-session"};
    discardMapReplies();
    engine::log::debugOn = false;
    // The sink writes to a local string, so it has to be taken out before the test ends, and the
    // debug switch must not stay on for the tests that follow.
    engine::log::setSink({});
    EXPECT_EQ(lines, "0321 2001");
}

}  // namespace
