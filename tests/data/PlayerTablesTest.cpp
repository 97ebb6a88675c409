/*
 * Checks how the player's progress, the buffs and the goods tables are read, mostly with input
 * that is incomplete or repeated. The tests write tables of a few rows, and the managers read them
 * on first use, after the fixture has dropped the earlier ones. Progress, pets in use and the area
 * code are globals that outlast a test, so some tests clear or restore them.
 */
#include "DataTest.h"
#include "data/StoryTasks.h"
#include "data/goods/ClothesPetDataMgr.h"
#include "data/goods/Cosmetics.h"
#include "data/goods/GoodsDataMgr.h"
#include "data/goods/OutfitVoices.h"
#include "data/goods/Products.h"
#include "data/level/PlayerLevels.h"
#include "engine/base/Log.h"
#include "frame/globals/Build.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"

namespace {

using PlayerTables = DataTest;

TEST_F(PlayerTables, LevelsAreUpdatedInPlace) {
    g_playerStageLvlInfos.clear();
    // The empty entry and the "6" without a second part are left out, which leaves levels 5 and 7.
    // A short entry gets "0000" as its flags, and a sixth part is ignored.
    readPlayerStageLvlInfoToMemo("5-2,,6,7-x-1-0110-9-8", 2);
    ASSERT_EQ(g_playerStageLvlInfos.size(), 2u);
    const auto fifth = g_playerStageLvlInfos[0];
    EXPECT_EQ(fifth->starFlags, "0000");
    EXPECT_EQ(g_playerStageLvlInfos[1]->bestResult, 9);

    readPlayerStageLvlInfoToMemo("5-3-1-1110-80", 2);
    // Level 5 of another shop is an entry of its own, while the line above changed the one that
    // `fifth` points to.
    readPlayerStageLvlInfoToMemo("5-1", 3);
    EXPECT_EQ(g_playerStageLvlInfos.size(), 3u);
    EXPECT_EQ(fifth->stars, 3);
    EXPECT_EQ(fifth->starFlags, "1110");

    // Only shop 1 decides here: shop 2 leaves the flag at 0, "40-1" sets it, the empty text leaves
    // it set, and "40-0" clears it.
    const std::pair<const char*, int> reports[] = {{"40-1", 2}, {"40-1", 1}, {"", 1}, {"40-0", 1}};
    std::string open;
    for (const auto& [text, shop] : reports) {
        readPlayerStageLvlInfoToMemo(text, shop);
        open += g_isHardOpen ? '1' : '0';
    }
    EXPECT_EQ(open, "0110");
    g_playerStageLvlInfos.clear();
}

TEST_F(PlayerTables, BuffListsTolerateAnything) {
    // The third part is a percentage, so 30 becomes 0.3. A name without a number is dropped, but
    // one with an unreadable number stays with 0.
    const std::pair<const char*, std::vector<Buff>> cases[] = {
        {"", {}},
        {"0", {}},
        {"addPatience-5,addTips-20-30,", {{"addPatience", 5, 0}, {"addTips", 20, 0.3f}}},
        {"addTime,,addCoin-x", {{"addCoin", 0, 0}}},
        {"a-1-50-7", {{"a", 1, 0.5f}}},
    };
    for (const auto& [text, buffs] : cases) EXPECT_EQ(parseBuffType(text), buffs) << text;
}

TEST_F(PlayerTables, PetsInUseAddUpTheirBuffs) {
    // Of two buffs of one type the first counts, and 2.9 is cut to 2.
    writeTable("petsShopIDLan1.json", "ID name buffType canSkipAnim",
               {"3 Mimi addPatience-2.9,addPatience-7 1", "5 Bobo 0 0", "6 Kiki addPatience-4 ?"});
    // An outfit with the same ID as a pet, whose 100 must not get into the pets' sum.
    writeTable("clothesIDLan1.json", "ID buffType", {"3 addPatience-100"});
    const auto pets = ClothesPetDataMgr::getPetInstance();
    EXPECT_EQ(pets->getBuffValue("3", "addPatience"), 2);
    EXPECT_EQ(pets->getBuffValue("5", "addPatience"), -1);
    EXPECT_FALSE(pets->hasBuff("3x", "addPatience"));
    EXPECT_TRUE(pets->canSkipAnim("3"));
    EXPECT_EQ(pets->getAvatarIdById(4), -1);

    // Pet 3 counts twice. Pet 5 has no buff and 99 doesn't exist, so both add nothing, not the -1
    // of a single lookup.
    g_player_usingPet = "3,5,6,99,3";
    g_player_usingSkin = "0";
    EXPECT_EQ(pets->getCurBuffValue("addPatience"), 2 + 4 + 2);
    EXPECT_EQ(ClothesPetDataMgr::getClothInstance()->getCurBuffValue("addPatience"), 0);

    const auto buff = pets->getBuffByIdAndType("6", "addPatience");
    forgetDataMgrs();
    EXPECT_EQ(buff->value, 4);
}

TEST_F(PlayerTables, GoodsComeWithTheHighestIdFirst) {
    // Row 50 lacks an identifier and is found by the empty one. Row 60 is of another category.
    writeTable("ShopInfoLan1.json", "ID cate price identifier", {"15 3 12.5 a", "50 3 1 ?", "24 3 1 b", "60 7 1 c"});
    const auto goods = GoodsDataMgr::getInstance();
    std::vector<int> outfits;
    for (const auto& outfit : goods->getDataByCate(GoodsDataMgr::Outfit)) outfits.push_back(outfit->ID);
    EXPECT_EQ(outfits, (std::vector{50, 24, 15}));
    EXPECT_EQ(goods->getDataByIdentifier("a")->price, 12.5f);
    EXPECT_EQ(goods->getDataByIdentifier("")->ID, 50);
}

TEST_F(PlayerTables, OffersHoldInTheirSalesAreas) {
    // One name stands in two rows, and the area decides which ID it means.
    writeTable("RechargeAreaID.json", "name area id", {"WeeklyCard hk,tw w1", "WeeklyCard cn, w2"});
    const auto offers = RechargePointDataMgr::getInstance();
    const std::string area = std::exchange(g_areaCode, "dev");
    EXPECT_EQ(offers->getIDByName("WeeklyCard"), "w2");
    EXPECT_EQ(offers->getNameByID("w1"), "");
    g_areaCode = "tw";
    EXPECT_EQ(offers->getIDByName("WeeklyCard"), "w1");
    g_areaCode = area;
}

TEST_F(PlayerTables, LooksAndVoicesAreFoundByTheirTexts) {
    // Two themes share goods 500, and the first is found.
    writeTable("profileThemeLan1.json", "ID name shopItemID", {"1 Sea 500", "2 Sky 500"});
    writeTable("portraitWin.json", "ID inCount", {"1 1", "2 0", "3 2", "4 ?"});
    // The rows with ID 9 are gathered although another stands between them.
    writeTable("allSkinVoiceInfoLan1.json", "ID state voice", {"9 lose a", "8 lose b", "9 change c"});
    EXPECT_EQ(ProfileThemeDataMgr::getInstance()->getIDByGoodsID(500), "1");
    EXPECT_EQ(ProfileThemeDataMgr::getInstance()->getNameByID("0"), "");
    EXPECT_EQ(AvatarFrameDataMgr::getInstance()->getCount(), 2);
    EXPECT_EQ(ClothVoiceDataMgr::getInstance()->getDataById("9").size(), 2u);
}

TEST_F(PlayerTables, AStoryTaskWithoutStepsIsLeftOut) {
    engine::log::setSink([](auto, auto) {});
    // Tasks 2 and 3 have no steps, by a zero and by a key that is absent.
    writeTable("taskInfo.json", "ID indexCount type", {"1 3 -1", "2 0 1", "3 ? 1", "4 1 2"});
    const auto tasks = readStoryGeneralInfoJson("taskInfo.json");
    engine::log::setSink({});
    ASSERT_EQ(tasks.size(), 2u);
    EXPECT_EQ(tasks[0]->type, -1);
    EXPECT_EQ(tasks[1]->ID, 4);
}

}  // namespace
