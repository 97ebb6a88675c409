/*
 * Checks how long the table managers keep what they have read, and what they answer when a file is
 * absent or odd. Each test writes small files into the fixture's folder and then asks through
 * getInstance(). A manager keeps its rows until destory(), forgetDataMgrs() or
 * reloadLanguageTables() lets go of them, so a file written later shows only after one of these.
 * Rows and managers that a test holds stay usable with their old contents.
 */
#include "data/DataMgr.h"

#include "DataTest.h"
#include "data/LanguageTexts.h"
#include "data/MailInfoDataMgr.h"
#include "data/goods/ClothesPetDataMgr.h"
#include "data/goods/MiscConfig.h"
#include "data/town/NpcDataMgr.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Screens.h"

namespace {

using DataMgrTest = DataTest;

TEST_F(DataMgrTest, ReadsItsFileOnceUntilItIsDestroyed) {
    // No file is there yet: the manager exists all the same, and its lookups answer with null, an
    // empty text or -1.
    const auto npcs = NpcDataMgr::getInstance();
    EXPECT_EQ(npcs->getDataById(7), nullptr);
    EXPECT_EQ(npcs->getSpineNameById(7), "");
    EXPECT_EQ(npcs->getIDBySpineId(3), -1);

    // Both rows belong to shop 2, and the first one has to answer.
    writeTable("npcInfoLan1.json", "ID name spineID shopID", {"7 Mia customer_3 2", "8 Leo customer_03 2"});
    EXPECT_EQ(NpcDataMgr::getInstance()->getDataById(7), nullptr);
    npcs->destory();
    EXPECT_EQ(NpcDataMgr::getInstance()->getIDBySpineId(3), 7);
    EXPECT_EQ(NpcDataMgr::getInstance()->getDataByShopId(2)->name, "Mia");
}

TEST_F(DataMgrTest, ALanguageChangeBringsNewTextsAndLeavesHeldOnesAlone) {
    for (const std::string code : {"1", "4"}) {
        const std::string word = code == "1" ? "茶" : "tea";
        // The second row repeats the key, and the first must win.
        writeTable("interfaceTextLan" + code + ".json", "ID name", {"gui_a " + word, "gui_a second"});
        writeTable("startupTextLan" + code + ".json", "ID name", {"gui_b " + word});
        writeTable("npcInfoLan" + code + ".json", "ID name", {"7 " + word});
        writeTable("petsShopIDLan" + code + ".json", "ID name", {"200 " + word});
        writeTable("MailInfoLan" + code + ".json", "ID title content", {"gift " + word + " x"});
    }
    const auto npc = NpcDataMgr::getInstance()->getDataById(7);
    const auto pets = ClothesPetDataMgr::getPetInstance();

    g_languageCode = 4;
    reloadLanguageTables();
    EXPECT_EQ(getLanTextByCode("gui_a"), "tea");
    // Keys are told apart by case, and an unknown one gives the same text in any language.
    EXPECT_EQ(getLanTextByCode("gui_A"), "未知");
    EXPECT_EQ(getStartLanTextByCode("gui_b"), "tea");
    EXPECT_EQ(npc->name, "茶");
    EXPECT_EQ(NpcDataMgr::getInstance()->getDataById(7)->name, "tea");
    EXPECT_EQ(pets->getNameById(200), "茶");
    EXPECT_EQ(ClothesPetDataMgr::getPetInstance()->getNameById(200), "tea");
    EXPECT_EQ(MailInfoDataMgr::getInstance()->getTitleById("gift"), "tea");
}

TEST_F(DataMgrTest, TheMiscellaneousSettingsHaveDefaults) {
    EXPECT_EQ(MiscConfig::getInstance()->getPopupRecommendPetThreshold(), 3);

    // An empty entry in a list of names is kept, while "x" in a list of numbers becomes -1.
    write("MiscConfig.json", R"({"MainUIRechargeGifts":"A,,B","NewProducts":"5,x","PopupRecommendPetThreshold":8})");
    forgetDataMgrs();
    const auto config = MiscConfig::getInstance();
    EXPECT_EQ(config->mainUIRechargeGifts, (std::vector<std::string>{"A", "", "B"}));
    EXPECT_TRUE(config->shopRechargeGifts.empty());
    EXPECT_EQ(config->newProducts, (std::vector<int>{5, -1}));
    EXPECT_EQ(config->getPopupRecommendPetThreshold(), 8);

    // Values of the wrong JSON type count as absent, so the defaults hold.
    write("MiscConfig.json", R"({"ShopRechargeGifts":["A"],"NewProducts":7,"PopupRecommendPetThreshold":"8"})");
    forgetDataMgrs();
    EXPECT_TRUE(MiscConfig::getInstance()->shopRechargeGifts.empty());
    EXPECT_TRUE(MiscConfig::getInstance()->newProducts.empty());
    EXPECT_EQ(MiscConfig::getInstance()->getPopupRecommendPetThreshold(), 3);
}

}  // namespace
