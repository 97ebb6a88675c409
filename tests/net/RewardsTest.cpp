/*
 * Checks how GoodsModel reads three notations for rewards, and what it then tells of them. The
 * fixture writes small tables in which the parsers look up portraits. written() flattens a parsed
 * list to one line, so that a case compares type, id, count and icon at once. The last test builds
 * its rewards by hand and asks for their names and owners, which come from the tables and the
 * player's globals.
 */
#include "data/DataTest.h"
#include "data/LanguageTexts.h"
#include "engine/base/Log.h"
#include "frame/basics/Json.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "net/models/GoodsModel.h"

namespace {

class Rewards : public DataTest {
  protected:
    Rewards() {
        // Clothing 1021 has portrait 77, hence avatar_77.png below. An id without a row, such as
        // 5, ends up with portrait -1.
        writeTable("clothesIDLan1.json", "ID portraitID", {"1021 77"});
        writeTable("petsShopIDLan1.json", "ID name portraitID", {"3 Mimi 88"});
        writeTable("ShopInfoLan1.json", "ID name", {"12 Syrup"});
        writeTable("allShopLan1.json", "ID tileID", {"2 300"});
    }

    // As "kind/id xnum icon", one after the other.
    static std::string written(const std::vector<RewardItemType>& rewards) {
        std::string text;
        for (const RewardItemType& reward : rewards) {
            text += (text.empty() ? "" : ", ") + std::to_string(int(reward.type)) + "/" + std::to_string(reward.id) +
                    " x" + std::to_string(reward.num) + " " + reward.icon;
        }
        return text;
    }
};

TEST_F(Rewards, AreReadFromTheirWords) {
    // The last column is the expected line. Diamonds have no id, so 17 becomes 0; text that is no
    // number counts as 0; and the unknown word gold gives type 0 and count 0, though 100 was
    // passed.
    const std::tuple<const char*, const char*, const char*, const char*> cases[] = {
        {"cloth", "1021", "1", "9/1021 x1 avatar_77.png"},
        {"all", "5", "1", "9/5 x1 avatar_-1.png"},
        {"staminaLast", "", "30", "4/0 x30 staminaUnlimited.png"},
        {"diamond", "17", "5", "2/0 x5 diamond.png"},
        {"item", "x", "y", "7/0 x0 item0.png"},
        {"customer", "4", "1", "8/4 x1 npcPortrait4.png"},
        {"portraitwin", "4", "1", "11/4 x1 avatarFrame_4.png"},
        {"gold", "1", "100", "0/0 x0 "},
    };
    for (const auto& [word, id, num, expected] : cases)
        EXPECT_EQ(written({GoodsModel::parseRewardItem(word, id, num)}), expected) << word;
    EXPECT_EQ(written({GoodsModel::parseRewardItem("pet", "3-7")}), "12/3 x1 avatar_88.png");
}

TEST_F(Rewards, AreReadFromPackedTexts) {
    // The place in the text decides the kind: 5&7 is 5 diamonds, then 7 coins, and the fifth place
    // lists props as id-count. The result is ordered by type, so coins (1) precede diamonds (2).
    // Zeros and broken pairs such as 12 or 13-x are left out.
    const std::pair<const char*, const char*> cases[] = {
        {"0&100", "1/0 x100 coin.png"},
        {"5&0&0&0&1001-2,1002-1", "2/0 x5 diamond.png, 7/1001 x2 item1001.png, 7/1002 x1 item1002.png"},
        {"5&7&0&9&0&x&4&3&1021&6&8&x",
         "1/0 x7 coin.png, 2/0 x5 diamond.png, 4/0 x9 staminaUnlimited.png, 8/4 x1 npcAvatar_4.png, "
         "9/1021 x1 avatar_77.png, 10/6 x1 avatar_6.png, 11/8 x1 avatarFrame_8.png, 12/3 x1 avatar_88.png"},
        {"0&0&0&0&12,13-x,-,,14-2&0&0,12", "7/14 x2 item14.png"},
        {"", ""},
        {"x&99999999999&&&&&&&&&&&&&&", ""},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(written(GoodsModel::parseRewardItem(text)), expected) << text;
}

TEST_F(Rewards, AreReadFromJson) {
    // A missing num is read as -1, while an unknown type or a null still takes its place as an
    // empty reward.
    const auto list = utils::stringToJson(R"([{"type":"item","id":"12","num":3},{"type":"diamond"},{"type":7},null])");
    EXPECT_EQ(written(GoodsModel::parseRewardItem(list)), "7/12 x3 item12.png, 2/0 x-1 diamond.png, 0/0 x0 , 0/0 x0 ");
    EXPECT_EQ(written(GoodsModel::parseRewardItem(utils::stringToJson("{}"))), "");
}

TEST_F(Rewards, KnowTheirNamesAndOwners) {
    writeTable("interfaceTextLan1.json", "ID name", {"cloth_name_1021 Raincoat", "randomItem Surprise"});
    g_allTextInLanguage = readLanDesFromJsonWithKey("interfaceTextLan1.json");
    // Ownership goes by whole entries: customer 10 isn't owned, though 1021 begins with 10. Tile
    // 300 is owned through shop 2, which is open.
    g_player_ownedSkin = g_player_ownedPets = g_player_ownedCustomer = "3,1021";
    g_player_shopOpened = "2";

    const std::tuple<EGameRes, int, const char*, bool> cases[] = {
        {EGameRes::Cloth, 1021, "Raincoat", true}, {EGameRes::Item, 0, "Surprise", false},
        {EGameRes::Item, 12, "Syrup", false},      {EGameRes::Item, 13, "不知道", false},
        {EGameRes::Pet, 3, "Mimi", true},          {EGameRes::Customer, 3, "不知道", true},
        {EGameRes::Customer, 10, "不知道", false}, {EGameRes::Tile, 300, "不知道", true},
        {EGameRes::Tile, 301, "不知道", false},    {EGameRes::None, 0, "不知道", false},
    };
    for (const auto& [kind, id, name, isOwned] : cases) {
        const RewardItemType reward{kind, id, 1, ""};
        EXPECT_EQ(GoodsModel::getRewardName(reward), name) << int(kind) << "/" << id;
        EXPECT_EQ(GoodsModel::checkIsOwned(reward), isOwned) << int(kind) << "/" << id;
    }
    g_allTextInLanguage.clear();
    g_player_ownedSkin = g_player_ownedPets = g_player_ownedCustomer = "0";
    g_player_shopOpened = "";
}

}  // namespace
