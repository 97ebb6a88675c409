#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "Models.h"
#include "SampleFolder.h"
#include "data/level/PlayerLevels.h"
#include "devserver/Server.h"
#include "devserver/StandIn.h"
#include "devserver/World.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "support/TemporaryFolder.h"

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

    // An icon with -1 in it belongs to an id that the tables don't know, and an empty icon to an
    // unknown kind.
    static void expectKnown(const std::vector<RewardItemType>& rewards) {
        EXPECT_FALSE(rewards.empty());
        for (const RewardItemType& reward : rewards) {
            EXPECT_EQ(reward.icon.find("-1"), std::string::npos) << int(reward.type) << " " << reward.id;
            EXPECT_FALSE(reward.icon.empty());
            EXPECT_NE(reward.num, 0) << reward.icon;
        }
    }

    devserver::StandIn standIn;
    // Refers into standIn and so has to be declared after it. It is the same player u for whom
    // ask() sends its requests.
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
    // Field 4 of a reply holds the whole list, with a separator that differs by request.
    const auto list = [&](int id, const char* separator) {
        return utils::strSplit(Reply(standIn.answer(std::to_string(id) + ":x:u:1").texts.at(0)).text(4), separator);
    };
    const std::vector<std::string> levels = list(302, "|");
    EXPECT_EQ(levels.size(), 120u);
    for (const std::string& level : levels) EXPECT_EQ(utils::strSplit(level, "&").size(), 18u) << level;
    EXPECT_EQ(list(306, ".").size(), 1u) << "only the shops that are open";

    player.set("shops", "1,14");
    // The last part, 250, is the best result that the game has to read back below.
    player.set("level1-1", "3-1-1110-250");
    g_playerStageLvlInfos.clear();
    for (const std::string& shop : list(306, ".")) {
        const std::vector<std::string> parts = utils::strSplit(shop, "&");
        ASSERT_EQ(parts.size(), 6u) << shop;
        EXPECT_NE(parts[2].find("-1-1"), std::string::npos) << "machines";
        // The first part is the shop's number and the sixth its levels, which are added to the
        // global list cleared above.
        readPlayerStageLvlInfoToMemo(parts[5], utils::safeStoi(parts[0], -1));
    }
    std::string open;
    for (const auto& level : g_playerStageLvlInfos) {
        if (level->unlocked) open += std::to_string(level->stage) + "-" + std::to_string(level->level) + " ";
    }
    // Having played 1-1 opens 1-2, while shop 14 has just its first level open.
    EXPECT_EQ(open, "1-1 1-2 14-1 ");
    EXPECT_EQ(g_playerStageLvlInfos[0]->bestResult, 250);
    g_playerStageLvlInfos.clear();
}

TEST_F(StandInServer, RanksThePlayerAmongTheNeighbours) {
    // With these likes the player comes second. Nothing is set for the other rankings, so they
    // have no entry for the player.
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
    // The profile is a separate answer and must agree with the ranking on the same neighbour.
    ask(1023, first.userId);
    EXPECT_EQ(players.getPlayerInfo(first.userId).name, first.name);
    EXPECT_EQ(players.getPlayerInfo(first.userId).mapScore, first.mapScore);
}

// Tells whether a TCP connection to the address and port comes about, and closes the socket either
// way.
bool answers(const char* address, int port) {
    sockaddr_in place{.sin_family = AF_INET, .sin_port = htons(uint16_t(port))};
    inet_pton(AF_INET, address, &place.sin_addr);
    const int link = socket(AF_INET, SOCK_STREAM, 0);
    const bool connected = connect(link, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0;
    close(link);
    return connected;
}

TEST(StandInNetwork, IsReachedAtItsOwnAddressAlone) {
    const devserver::Server server;
    for (const int port : {server.gatePort(), server.gamePort()}) {
        EXPECT_TRUE(answers("127.0.0.1", port));
        // On Linux this is the same machine too, so a server that listened on all addresses would
        // answer here.
        EXPECT_FALSE(answers("127.0.0.2", port)) << "it checks nobody, and would answer the whole network";
    }
}

TEST(StandInRecord, IsWrittenThroughNoLink) {
    TemporaryFolder folder;
    folder.put("other", "another's");
    // The link lies where a save first writes its new file. Following it would overwrite the other
    // file; the save has to succeed and leave that one as it was.
    std::filesystem::create_symlink("other", folder.path + "players.json.new");
    devserver::World world(folder.path);
    world.shared.set("accounts", 1);
    world.save();
    EXPECT_EQ(devserver::readFile(folder.path + "other"), "another's");
    EXPECT_EQ(devserver::World(folder.path).shared.number("accounts"), 1);
}

TEST(StandInFiles, ListWhatCanBeReadAndReadItOnce) {
    TemporaryFolder folder;
    devserver::World world("");
    world.files = folder.path;
    folder.put("a/b.json", "b");
    // A link to itself, a link to nothing and a folder that can't be opened: the listing must get
    // past all three and leave them out.
    std::filesystem::create_symlink("round", folder.path + "round");
    std::filesystem::create_symlink("nowhere", folder.path + "lost");
    std::filesystem::create_directory(folder.path + "closed");
    std::filesystem::permissions(folder.path + "closed", std::filesystem::perms::none);
    EXPECT_EQ(world.fileList(), "a/b.json&&" + engine::files::md5("b") + "&&1");
    // Closed again to nobody, so that the folder can be read and cleared away afterwards.
    std::filesystem::permissions(folder.path + "closed", std::filesystem::perms::owner_all);

    const std::string before = world.fileList(), file = folder.path + "a/b.json";
    const auto time = std::filesystem::last_write_time(file);
    folder.put("a/b.json", "c");
    // With the size still 1 and the old time put back, the file looks unchanged, so the listing
    // keeps the old checksum. The next text is 3 bytes long, and the file is read again.
    std::filesystem::last_write_time(file, time);
    EXPECT_EQ(world.fileList(), before) << "a large folder that is read anew keeps the game waiting";
    folder.put("a/b.json", "new");
    EXPECT_EQ(world.fileList(), "a/b.json&&" + engine::files::md5("new") + "&&3");
}

}  // namespace
