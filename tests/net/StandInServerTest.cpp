#include "Models.h"
#include "SampleFolder.h"
#include "data/level/PlayerLevels.h"
#include "devserver/StandIn.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"

namespace {

// The stand-in server's answers, read by the game in its sample world.
struct StandInServer : Models {
    StandInServer() {
        engine::files::setSearchPaths({WORLD "assets/"});
        engine::wallclock::useRealTime();
    }

    void ask(int id, const std::string& argument = "") {
        answer(standIn.answer(std::to_string(id) + ":x:u:1:" + argument).texts.at(0));
    }

    static void expectKnown(const std::vector<RewardItemType>& rewards) {
        EXPECT_FALSE(rewards.empty());
        for (const RewardItemType& reward : rewards) {
            EXPECT_EQ(reward.icon.find("-1"), std::string::npos) << int(reward.type) << " " << reward.id;
            EXPECT_FALSE(reward.icon.empty());
            EXPECT_NE(reward.num, 0) << reward.icon;
        }
    }

    devserver::StandIn standIn;
    devserver::Player& player = standIn.world.player("u");
};

TEST_F(StandInServer, OffersWhatTheWorldKnows) {
    for (const int id : {1010, 1018, 996, 899, 1028}) ask(id);
    EXPECT_FALSE(goods.isGoodsOutOfDate(300));
    for (const char* product : {"sampleFirst", "sampleSix", "sampleNine"}) {
        ASSERT_NE(goods.getServerGoodsInfo(product), nullptr) << product;
        expectKnown(goods.getGoodsContent(product));
    }
    EXPECT_EQ(goods.getServerGoodsInfo("sampleSix")->pricePercent, 20);

    EXPECT_TRUE(gacha.poolDataReady && gacha.playerDataReady() && gacha.shopInfoReady);
    EXPECT_EQ(gacha.getClothPrize(), 102);
    for (const auto& [type, pool] : gacha.pools) {
        for (const GachaPrizeInfo& prize : pool.prize) expectKnown(prize.items);
    }
    EXPECT_EQ(gacha.shopGoods.size(), 6u);
    for (const GachaGoodsInfo& sold : gacha.shopGoods) expectKnown({sold.reward});
}

TEST_F(StandInServer, TellsEveryLevelAndHowFarThePlayerHasCome) {
    const auto list = [&](int id, const char* separator) {
        return utils::strSplit(Reply(standIn.answer(std::to_string(id) + ":x:u:1").texts.at(0)).text(4), separator);
    };
    const std::vector<std::string> levels = list(302, "|");
    EXPECT_EQ(levels.size(), 120u);
    for (const std::string& level : levels) EXPECT_EQ(utils::strSplit(level, "&").size(), 18u) << level;
    EXPECT_EQ(list(306, ".").size(), 1u) << "only the shops that are open";

    player.set("shops", "1,14");
    player.set("level1-1", "3-1-1110-250");
    g_playerStageLvlInfos.clear();
    for (const std::string& shop : list(306, ".")) {
        const std::vector<std::string> parts = utils::strSplit(shop, "&");
        ASSERT_EQ(parts.size(), 6u) << shop;
        EXPECT_NE(parts[2].find("-1-1"), std::string::npos) << "machines";
        readPlayerStageLvlInfoToMemo(parts[5], utils::safeStoi(parts[0], -1));
    }
    std::string open;
    for (const auto& level : g_playerStageLvlInfos) {
        if (level->unlocked) open += std::to_string(level->stage) + "-" + std::to_string(level->level) + " ";
    }
    EXPECT_EQ(open, "1-1 1-2 14-1 ");
    EXPECT_EQ(g_playerStageLvlInfos[0]->bestResult, 250);
    g_playerStageLvlInfos.clear();
}

TEST_F(StandInServer, RanksThePlayerAmongTheNeighbours) {
    player.set("likes", 200);
    for (const int id : {920, 1020, 1025}) ask(id);
    for (const RankType type : {RankType::Likes, RankType::AllStars, RankType::ChallengePoints, RankType::PurpleStar,
                                RankType::MapScore, RankType::Appearance}) {
        EXPECT_EQ(ranks.getPlayerSelfRankInfo(type) != nullptr, type == RankType::Likes) << "only who wins a medal";
        ASSERT_NE(ranks.getRewardInfoByRankType(type), nullptr) << int(type);
        for (const RankRewardItem& places : ranks.getRewardInfoByRankType(type)->rewardItems)
            expectKnown(places.rewards);
    }
    EXPECT_EQ(ranks.getPlayerSelfRankInfo(RankType::Likes)->rank, 2);
    EXPECT_NE(urls.getUrlById(1), "");

    const RankInfo& first = ranks.getRankInfoByType(RankType::Likes)[0];
    ask(1023, first.userId);
    EXPECT_EQ(players.getPlayerInfo(first.userId).name, first.name);
    EXPECT_EQ(players.getPlayerInfo(first.userId).mapScore, first.mapScore);
}

}  // namespace
