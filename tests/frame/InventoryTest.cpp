/*
 * Stocks are kept as text, "id-count" pairs with commas between, and changing one means reading
 * the text, adding and writing it anew. The tables give the text before and after.
 */
#include "frame/player/Inventory.h"

#include "data/level/stageDetailInfo.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"

TEST(Inventory, CountsPropsInTheTextThatTheServerSends) {
    // Rewriting sorts by id, drops what can't be read and keeps counts between 0 and the largest
    // int. Of two entries for one id the last counts: "5-3,5-7" and 1 more make "5-8".
    const struct {
        const char* before;
        int item, delta;
        const char* after;
    } cases[] = {
        {"7-10,3-2", 3, -1, "3-1,7-10"},
        {"", 5, 2, "5-2"},
        {"0", 5, 2, "5-2"},
        {"5-3,5-7", 5, 1, "5-8"},
        {"bad-2,5-1", 5, 1, "5-2"},
        {"5-1", 5, -1, "5-0"},
        {"5-1", 5, -3, "5-0"},
        {"5-2147483647", 5, 1, "5-2147483647"},
    };
    for (const auto& c : cases) {
        g_totalItems = c.before;
        addItemNum(c.item, c.delta);
        EXPECT_EQ(g_totalItems, c.after) << c.before;
    }
    // Reading takes the first entry instead, so 5 has 3 here.
    g_totalItems = "5-3,5-7,bad";
    EXPECT_EQ(getItemNum(5), 3);
    EXPECT_EQ(getItemNum(6), 0);
}

TEST(Inventory, TilesThatAreUsedUpLeaveTheStock) {
    // Ids sort as numbers, 3 before 10. A tile at zero loses its entry, unlike a prop, and an
    // empty stock is "0".
    const struct {
        const char* before;
        int tile, delta;
        const char* after;
    } cases[] = {{"10-2,3-1", 3, 1, "3-2,10-2"}, {"12-1", 12, -1, "0"}, {"0", 40, 1, "40-1"}, {"0", 40, -1, "0"}};
    for (const auto& c : cases) {
        g_player_tiles = c.before;
        addStockTile(c.tile, c.delta);
        EXPECT_EQ(g_player_tiles, c.after) << c.before;
    }
}

TEST(Inventory, EachShopHasABalance) {
    g_player_currencyInfo = {std::make_shared<stageDetailInfo>(stageDetailInfo{1, "5"}),
                             std::make_shared<stageDetailInfo>(stageDetailInfo{2, "120"})};
    EXPECT_EQ(addCurrency(2, -20), 100);
    EXPECT_EQ(g_player_currencyInfo[1]->detail, "100");
    // No entry has shop 3: the answer is 0, and no balance changes.
    EXPECT_EQ(addCurrency(3, 7), 0);
    EXPECT_EQ(g_player_currencyInfo[0]->detail, "5");
    g_player_currencyInfo.clear();
}
