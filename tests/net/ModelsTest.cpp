/*
 * Checks what each model keeps from a server reply and what it answers afterwards. A test passes a
 * message to answer or answerJson, which runs the matching parser at once, and then queries the
 * model. Many replies mix sound entries with broken ones, to pin down whether a fault costs one
 * entry, a group or the whole reply. Player values and the user id are globals that the models
 * read at the time of the call.
 */
#include "Models.h"

#include "engine/base/Log.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The x among the opened shops is read as 0 and keeps its place, while the 0 among the pets in
// "0,3" means no pet and is dropped.
const std::string Neighbour = "u7:Nina:6:0:0:3:1,x,2:40:1021:12:1:500:0:5:7:0:6,8:0:0,3:0";

TEST_F(Models, AProfileIsAskedForOnceARun) {
    EXPECT_FALSE(players.hasPlayerInfo("u7"));
    players.requestPlayerInfo("u7");
    // The request goes out as 1023 and its reply comes in as 10231.
    EXPECT_EQ(server->lastRequest(), "1023:u7");

    // Neither reply is stored: the first stops after the name, and the second has "many" where the
    // greet count belongs.
    answer("10231:1:u:1:u7:Nina");
    answer("10231:1:u:1:u7:Nina:6:0:0:many:1:40:1021:12:1:500:0:5:7:0:6,8:0:0,3:0");
    EXPECT_FALSE(players.hasPlayerInfo("u7"));

    answer("10231:1:u:1:" + Neighbour);
    // The first 7 characters, "u7:Nina", are exchanged for another name. The profile already held
    // for u7 wins, so the name stays Nina.
    answer("10231:1:u:1:u7:Somebody" + Neighbour.substr(7));
    const PlayerInfo info = players.getPlayerInfo("u7");
    EXPECT_EQ(info.name, "Nina");
    EXPECT_EQ(info.greet, 3);
    EXPECT_EQ(info.appearance, 7);
    EXPECT_THAT(info.openedShops, ElementsAre(1, 0, 2));
    EXPECT_THAT(info.ownedAvatars, ElementsAre("6", "8"));
    EXPECT_THAT(info.ownedPets, ElementsAre("3"));
    EXPECT_EQ(players.getPlayerInfo("u8").userId, "");
}

TEST_F(Models, TheOwnProfileIsNeverOld) {
    // The same "0" means no pets but is a real skin.
    g_player_ownedPets = g_player_ownedSkin = "0";
    EXPECT_THAT(players.getSelfInfo().ownedPets, IsEmpty());
    EXPECT_THAT(players.getSelfInfo().ownedSkins, ElementsAre("0"));
    // The change shows at once because the own profile is built from the globals on each call. It
    // isn't stored among the others, so hasPlayerInfo stays false.
    g_player_ownedPets = "0,3";
    EXPECT_THAT(players.getSelfInfo().ownedPets, ElementsAre("3"));
    EXPECT_FALSE(players.hasPlayerInfo(g_userID));
    // Globals outlive the fixture, so the value is put back for the tests that follow.
    g_player_ownedPets = "0";
}

// Place, user, yellow and purple stars; the rest is the same for all.
std::string ranked(const std::string& front) { return front + "-Nina-6-0-3-1&2-40-0-500-0-5-7-0|6&8|0|0&3|0-2"; }

TEST_F(Models, RankingsAreKeptForAMinute) {
    EXPECT_TRUE(ranks.needUpdateData());
    // The second field is 0, which marks a failed request: its ranking is not taken and the data
    // still counts as missing.
    answer("9201:0:u:1:likes." + ranked("1-u7-12-1"));
    EXPECT_TRUE(ranks.needUpdateData());

    // Colons part the rankings and commas the players, so player u is second in likes and first in
    // allStars.
    answer("9201:1:u:1:likes." + ranked("1-u7-12-1") + "," + ranked("2-u-10-4") + ":allStars." + ranked("1-u-10-4"));
    // The limit itself still counts as fresh: at 60 seconds nothing is needed, at 61 an update is.
    engine::wallclock::advance(60);
    EXPECT_FALSE(ranks.needUpdateData());
    engine::wallclock::advance(1);
    EXPECT_TRUE(ranks.needUpdateData());

    ASSERT_NE(ranks.getPlayerSelfRankInfo(RankType::Likes), nullptr);
    // A reference into the ranking, not a copy, so the like given below shows up in it.
    const RankInfo& own = *ranks.getPlayerSelfRankInfo(RankType::Likes);
    EXPECT_EQ(own.rank, 2);
    EXPECT_THAT(own.openedShops, ElementsAre(1, 2));
    EXPECT_THAT(own.ownedAvatars, ElementsAre("6", "8"));
    EXPECT_THAT(own.ownedPets, ElementsAre("3"));
    EXPECT_EQ(own.profileTheme, "2");
    EXPECT_EQ(ranks.getPlayerSelfRankInfo(RankType::MapScore), nullptr);

    using Shown = std::vector<ScoreInfo>;
    // These come from the entry "2-u-10-4": 10 yellow and 4 purple stars. The 5 is the shop score
    // further along. Both kinds of stars together give 14.
    EXPECT_EQ(RankModel::getScoreInfosByType(RankType::AllStars, own),
              (Shown{{ScoreType::YellowStars, 10}, {ScoreType::PurpleStars, 4}, {ScoreType::ShopScore, 5}}));
    EXPECT_EQ(RankModel::getScoreInfosByType(ScoreType::BothStars, own).score, 14);
    EXPECT_EQ(RankModel::getIconNameByType(ScoreType::ShopScore), "RankLayout_hornedManager.png");

    // A like is counted in each ranking that lists the player: u goes from 3 to 4 in both, while
    // u7 stays at 3.
    ranks.setLikedSomeOne("u");
    EXPECT_EQ(own.greet, 4);
    EXPECT_EQ(ranks.getRankInfoByType(RankType::AllStars)[0].greet, 4);
    EXPECT_EQ(ranks.getRankInfoByType(RankType::Likes)[0].greet, 3);
}

TEST_F(Models, HugeScoresDontWrapAround) {
    RankInfo huge;
    // The plain sum would overflow an int, which is undefined for signed numbers, so the total is
    // capped at INT_MAX.
    huge.allStars = huge.allHardStars = INT_MAX;
    EXPECT_EQ(RankModel::getScoreInfosByType(ScoreType::BothStars, huge).score, INT_MAX);
}

TEST_F(Models, ABrokenRankingLeavesThoseBeforeIt) {
    const std::string good = ranked("1-u7-12-1");
    // Besides missing parts, a place that isn't a number and four lists between the bars instead
    // of five are faults. One incomplete player, as in "2-u", costs the whole group, including the
    // sound player before it.
    const std::string broken[] = {"allStars.",
                                  "allStars",
                                  "allStars." + good + ",2-u",
                                  "allStars." + ranked("first-u-1-1"),
                                  "allStars.1-u-1-1-N-6-0-3-1-40-0-500-0-5-7-0|0|0|0-2",
                                  ""};
    for (const std::string& group : broken) {
        // Reading stops at the broken group, so mapScore is lost although it is sound. Likes holds
        // one player after each round because a new ranking replaces the old one.
        answer("9201:1:u:1:likes." + good + ":" + group + ":mapScore." + good);
        EXPECT_EQ(ranks.getRankInfoByType(RankType::Likes).size(), 1u) << group;
        EXPECT_THAT(ranks.getRankInfoByType(RankType::AllStars), IsEmpty()) << group;
        EXPECT_THAT(ranks.getRankInfoByType(RankType::MapScore), IsEmpty()) << group;
    }
}

TEST_F(Models, TheBestPlacesWinRewards) {
    // No group here has both a readable end time and rewards, so the rewards still count as not
    // received.
    answer("10201:1:u:1:likes:appearance.soon.1#5:likes.x");
    EXPECT_FALSE(ranks.isRewardInfoGet());
    // Of the four classes "x#5" and "3" are skipped, which leaves 1 and 2. In "2#0&50" the 0 is no
    // reward, so 50 comes first. Sending it twice must not double the classes.
    for (int i = 0; i < 2; ++i) answer("10201:1:u:1:likes.1700000000000.1#5&100|x#5|3|2#0&50");
    ASSERT_TRUE(ranks.isRewardInfoGet());
    const RankReward* reward = ranks.getRewardInfoByRankType(RankType::Likes);
    ASSERT_NE(reward, nullptr);
    EXPECT_EQ(reward->periodEndTime, 1700000000000);
    ASSERT_EQ(reward->rewardItems.size(), 2u);
    EXPECT_EQ(reward->rewardItems[0].rewards.size(), 2u);
    EXPECT_EQ(reward->rewardItems[1].rewardClass, 2);
    EXPECT_EQ(reward->rewardItems[1].rewards[0].num, 50);
    EXPECT_EQ(ranks.getRewardInfoByRankType(RankType::AllStars), nullptr);
}

TEST_F(Models, EachAccountHasItsOwnPetAnimations) {
    g_userID = "anna";
    // A pet without an entry plays its animation.
    EXPECT_TRUE(pets.getPlaySkillAnim("9"));
    pets.setPlaySkillAnim("9", false);
    pets.setPlaySkillAnim("12", true);
    g_userID = "ben";
    EXPECT_TRUE(pets.getPlaySkillAnim("9"));
    pets.setPlaySkillAnim("3", false);

    // The user id is part of the key, which keeps the accounts apart. Pet 12 is written before pet
    // 9 although it was set later.
    EXPECT_EQ(engine::settings::getText("annaPLAYSKILLANIM"), "12-1,9-0");
    EXPECT_EQ(engine::settings::getText("benPLAYSKILLANIM"), "3-0");
    g_userID = "anna";
    EXPECT_FALSE(pets.getPlaySkillAnim("9"));
    // A new model has nothing in memory, so this answer comes from the settings.
    EXPECT_FALSE(PetModel().getPlaySkillAnim("9"));
    EXPECT_TRUE(pets.getPlaySkillAnim("3"));
}

TEST_F(Models, APetWithABonusIsOfferedUntilItIsOwned) {
    writeTable("petsShopIDLan1.json", "ID buffType", {"3 addTips-5", "5 addPatience-5", "6 addTips-1,addPatience-4"});
    // Pet 3 has another bonus, so the first match is 5. Once 5 is owned the search goes on to 6,
    // where addPatience is the second of two bonuses.
    g_player_ownedPets = "0";
    EXPECT_EQ(PetModel::getOneUnGotPetHasBuff("addPatience")->ID, 5);
    g_player_ownedPets = "15,5";
    EXPECT_EQ(PetModel::getOneUnGotPetHasBuff("addPatience")->ID, 6);
    EXPECT_EQ(PetModel::getOneUnGotPetHasBuff("addTime"), nullptr);
    g_player_ownedPets = "0";
}

// Pool 1 names SR twice and pool 2 leaves out its times and chances, to show what is used then.
constexpr const char* Pools = R"({
  "1": {"type":"3", "startDateTime":5, "finishDateTime":1700000000000, "maxTimes":"60", "diamond":"20",
        "prob":"SSR-5,SR-20,R-75,SR-1", "prize":[{"rewardID":"a","type":"R","prop":"1","items":[{"type":"item","id":"12","num":2}]}]},
  "2": {"type":"4", "maxTimes":"60", "diamond":"20", "prize":[
        {"rewardID":"b","type":"SSR","prop":"1","items":[{"type":"diamond","num":10}]},
        {"rewardID":"c","type":"R","prop":"1","items":[{"type":"cloth","id":"7","num":1}]},
        {"rewardID":"d","type":"SSR","prop":"1","items":[{"type":"pet","id":"4","num":1},{"type":"cloth","id":"1021","num":1}]}]}})";

TEST_F(Models, GachaPoolsSayWhatCanBeDrawn) {
    EXPECT_EQ(gacha.getClothPrize(), -1);
    answerJson(9961, Pools);
    // A pool that is already known is not replaced, so its type remains 3 and not 9.
    answerJson(9961, R"({"1": {"type":"9","maxTimes":"1","diamond":"1"}})");
    EXPECT_TRUE(gacha.poolDataReady);

    const GachaPoolInfo* pool = gacha.getPoolData(GachaPoolType::Permanent);
    ASSERT_NE(pool, nullptr);
    EXPECT_EQ(pool->type, 3);
    EXPECT_EQ(pool->finishDateTime, 1700000000000);
    // Pool 2 gives no start, which is stored as -1.
    EXPECT_EQ(gacha.getPoolData(GachaPoolType::Exclusive)->startDateTime, -1);
    // The first SR entry counts: 20, not the 1 that follows later.
    EXPECT_EQ(gacha.getProbByIDAndType(GachaPoolType::Permanent, "SR"), 20);
    EXPECT_EQ(gacha.getProbByIDAndType(GachaPoolType::Permanent, "N"), 0);
    // Cloth 7 comes earlier but is only an R prize; the cloth reported is the one among the SSR
    // prizes.
    EXPECT_EQ(gacha.getClothPrize(), 1021);

    const auto groups = gacha.getPrizeDataClassifiedWithType(GachaPoolType::Exclusive);
    // One group for each rarity, from SSR down to R, even when it is empty as SR is here. The SSR
    // group joins the prizes b and d: one item and two make three.
    ASSERT_EQ(groups.size(), 3u);
    EXPECT_EQ(groups[0].items.size(), 3u);
    EXPECT_EQ(groups[1].type, "SR");
    EXPECT_THAT(groups[1].items, IsEmpty());
    EXPECT_EQ(groups[2].items[0].id, 7);
}

TEST_F(Models, ABrokenGachaPoolIsAskedForAgain) {
    // Numbers must come as text here, so a plain 60 for maxTimes already spoils the pool. A chance
    // without a number, a prize without its items and a pool id that isn't a number do so too.
    const char* broken[] = {
        R"({"2":{"type":"1","maxTimes":60,"diamond":"1"}})",
        R"({"2":{"type":"1","maxTimes":"60","diamond":"1","prob":"SSR"}})",
        R"({"2":{"type":"1","maxTimes":"60","diamond":"1","prize":[{"type":"R"}]}})",
        R"({"2":[]})",
        R"({"x":{"type":"1","maxTimes":"60","diamond":"1"}})",
        "[]",
        "",
    };
    for (const char* json : broken) {
        answerJson(9961, json);
        EXPECT_FALSE(gacha.poolDataReady) << json;
        EXPECT_EQ(gacha.getPoolData(GachaPoolType::Exclusive), nullptr) << json;
    }
}

TEST_F(Models, TheTokenShopOpensWithItsGoods) {
    answer("10281:1:u:1:no JSON");
    // Readable JSON without a list of goods doesn't open the shop either.
    answerJson(10281, R"({"error":"busy"})");
    EXPECT_FALSE(gacha.shopInfoReady);

    // Article 2 is dropped because its exchangeCount is a number instead of text, and the lone 5
    // because it is no object. Articles 1 and 3 remain, and the second reply doesn't add them
    // again.
    for (int i = 0; i < 2; ++i) {
        answerJson(10281, R"({"info":[
            {"ID":"1","cate":"pet","pet":"5-1","exchangeCount":"30","startTime":"0","endTime":"1700000000000"},
            {"ID":"2","cate":"item","item":"12","exchangeCount":30,"startTime":"0","endTime":"0"}, 5,
            {"ID":"3","cate":"item","item":"13","exchangeCount":"2","startTime":"0","endTime":"0"}]})");
    }
    EXPECT_TRUE(gacha.shopInfoReady);
    EXPECT_EQ(gacha.shopGoods.size(), 2u);
    const auto sold = gacha.getGoodsByType(EGameRes::Pet);
    ASSERT_EQ(sold.size(), 1u);
    EXPECT_EQ(sold[0].reward, (RewardItemType{EGameRes::Pet, 5, 1, "avatar_-1.png"}));
    EXPECT_EQ(sold[0].endTime, 1700000000000);
}

TEST_F(Models, DrawsAreCountedByPool) {
    answerJson(8991, "[1]");
    EXPECT_FALSE(gacha.playerDataReady());
    // remainTimes2 is absent and becomes -1. The advertisement count goes to a global instead of
    // the model.
    answerJson(8991, R"({"WatchAdsRemainCount":2,"remainTimes":40})");
    EXPECT_TRUE(gacha.playerDataReady());
    EXPECT_EQ(g_luckyWheel_adTimes, 2);
    EXPECT_EQ(gacha.remainTimes2, -1);
    // Only the count of the exclusive pool changes.
    gacha.updateRemains(GachaPoolType::Exclusive, 4);
    EXPECT_EQ(gacha.remainTimes, 40);
    EXPECT_EQ(gacha.remainTimes2, 4);
    // The data belongs to the account that received it, so another user id makes it count as
    // missing.
    g_userID = "somebody else";
    EXPECT_FALSE(gacha.playerDataReady());
}

TEST_F(Models, LinksAreUpdatedByTheirIds) {
    answerJson(
        10251,
        R"({"1":{"url":"http://a"},"2":{"url":"http://b","platform":"all"},"x":{"url":"http://c"},"3":"http://d"})");
    // This reply names link 2 alone, so link 1 keeps its address. In the first one "x" is no
    // number and "3" holds text instead of an object.
    answerJson(10251, R"({"2":{"url":7}})");
    EXPECT_EQ(urls.urls.size(), 2u);
    EXPECT_EQ(urls.getUrlById(1), "http://a");
    EXPECT_EQ(urls.getUrlById(2), "");
    EXPECT_EQ(urls.getUrlById(3), "");
}

// Product, price and what is left of it in percent; holds a customer, 20 diamonds and two props.
std::string gift(const std::string& product, int price, const std::string& percent) {
    // Values are found by their position, so the fields marked x or 0 have to stay even where
    // nothing reads them.
    return "4&0&0&0&x&x&x&20&0&0&0&12-2,13-1&x&" + product + "&x&&Gift&" + std::to_string(price) + "&x&x&" + percent;
}

TEST_F(Models, GiftsComeWithTheirContentsAndPrices) {
    // Gift d has no percentage, and the next two pieces are no gifts, which leaves a, b and c.
    answer("10181:1:u:1:" + gift("a", 6, "30") + "." + gift("b", 7, "30") + "." + gift("c", 5, "0") + "." +
           gift("d", 5, "") + ".x&y." + gift("a", 12, "30"));
    EXPECT_EQ(goods.serverGoods.size(), 3u);
    // The full price is the price divided by the percentage: 12 / 0.3 = 40 for the later a, which
    // replaces the one for 6, and 7 / 0.3 = 23.3, cut to 23. With 0 percent the price itself is
    // used.
    const std::pair<const char*, int> fullPrices[] = {{"a", 40}, {"b", 23}, {"c", 5}};
    for (const auto& [product, price] : fullPrices)
        EXPECT_EQ(goods.getServerGoodsInfo(product)->pricePercent, price) << product;
    const auto content = goods.getGoodsContent("a");
    ASSERT_EQ(content.size(), 4u);
    EXPECT_EQ(content[0].num, 20);
    EXPECT_EQ(content[1].icon, "npcAvatar_4.png");
    EXPECT_EQ(content[2].num, 2);

    // A reply of 0 takes the gifts off sale, but their contents stay known, for instance for one
    // just bought.
    answer("10181:1:u:1:0");
    EXPECT_EQ(goods.getServerGoodsInfo("a"), nullptr);
    EXPECT_EQ(goods.getGoodsContent("a"), content);
}

TEST_F(Models, SomeGoodsAreSoldForATime) {
    writeTable("ShopInfoLan1.json", "ID tag", {"1 1", "2 1", "3 0"});
    // Only 1 and 5 have two readable times. The others are skipped one by one.
    answer("10101:1:u:1:1-5000-9000,2-5000:4-x-9000,5-1-2");
    EXPECT_EQ(goods.timeLimitGoods.size(), 2u);
    // The reply counts in milliseconds and the clock in seconds, so 5000 and 9000 become 5 and 9.
    // Both ends are outside the sale: it runs at 6 and 8, not at 5 or 9.
    const std::pair<int, bool> times[] = {{5, true}, {6, false}, {8, false}, {9, true}};
    for (const auto& [now, isOver] : times) {
        engine::wallclock::set(now);
        EXPECT_EQ(goods.isGoodsOutOfDate(1), isOver) << now;
        EXPECT_EQ(goods.isShopGoodsOutOfDate(1), isOver) << now;
    }
    // Tag 1 marks goods sold for a time: 2 has no valid times and is over, while 3 has tag 0 and
    // doesn't expire. An article that isn't in the table, like 4, counts as over.
    EXPECT_TRUE(goods.isShopGoodsOutOfDate(2));
    EXPECT_FALSE(goods.isShopGoodsOutOfDate(3));
    EXPECT_TRUE(goods.isShopGoodsOutOfDate(4));
    EXPECT_EQ(goods.getEndTime(GoodsData{.ID = 1}), 9);
    EXPECT_EQ(goods.getEndTime(GoodsData{.ID = 2}), -1);

    // With one group where two are expected the reply is unusable, and the goods known before are
    // dropped as well.
    answer("10101:1:u:1:1-5000-9000");
    EXPECT_TRUE(goods.timeLimitGoods.empty());
}

}  // namespace
