/*
 * Feeds the models random and damaged replies to show that bad input neither crashes them nor
 * leaves false data. The fixture makes the bad text from a seeded generator and sums up what the
 * models hold in one string. One test sends pure noise and expects that string to stay the same.
 * The other damages sound replies, reads the results back through the getters, and ends with
 * undamaged replies that must still be understood.
 */
#include <random>

#include "Models.h"

namespace {

struct Fuzz : Models {
    // The fixed seed gives the same bytes in each run, so a failure can be repeated.
    std::mt19937 random{7};
    // The end must not be 0, since the remainder would then divide by zero.
    size_t below(size_t end) { return random() % end; }

    std::string bytes(size_t length) {
        std::string text(length, ' ');
        for (char& byte : text) byte = char(random());
        return text;
    }

    // Cut, with a piece left out or twice, or with strange characters between the sound ones.
    std::string spoiled(std::string text) {
        constexpr std::string_view Strange = "-:,.&|#0{}[]\"9\0\xff";
        // One to four changes. A cut at position 0 empties the text, and the loop must stop there
        // because below(0) is not allowed.
        for (size_t i = below(4) + 1; i > 0 && !text.empty(); --i) {
            const size_t at = below(text.size());
            switch (below(4)) {
                case 0:
                    text.resize(at);
                    break;
                case 1:
                    // Up to 19 characters; a count that runs past the end is clipped by erase, as
                    // it is by substr below.
                    text.erase(at, below(20));
                    break;
                case 2:
                    text.insert(at, text.substr(at, below(20)));
                    break;
                default:
                    text[at] = Strange[below(Strange.size())];
            }
        }
        return text;
    }

    std::string learned() {
        std::string text;
        // The space keeps counts apart: 1 and 12 would otherwise read the same as 11 and 2.
        for (const size_t count : {goods.timeLimitGoods.size(), goods.serverGoods.size(), gacha.pools.size(),
                                   gacha.shopGoods.size(), urls.urls.size()})
            text += std::to_string(count) + " ";
        for (const bool flag : {gacha.playerDataReady(), gacha.poolDataReady, gacha.shopInfoReady,
                                ranks.isRewardInfoGet(), players.hasPlayerInfo("")})
            text += flag ? '1' : '0';
        for (int type = 0; type <= int(RankType::Appearance); ++type)
            text += std::to_string(ranks.getRankInfoByType(RankType(type)).size());
        return text;
    }
};

TEST_F(Fuzz, NoiseTeachesNothing) {
    const std::string before = learned();
    for (int round = 0; round < 300; ++round) {
        // Three kinds of noise for each reply: raw bytes, which may hold separators; base64 that
        // decodes to garbage; and nothing but up to 29 colons.
        for (const char* id : {"10101", "10181", "9961", "8991", "10281", "10231", "9201", "10201", "10251"}) {
            answer(std::string(id) + ":1:u:1:" + bytes(below(60)));
            answer(std::string(id) + ":1:u:1:" + base64_encode(bytes(below(60))));
            answer(std::string(id) + std::string(below(30), ':'));
        }
    }
    for (const char* json : {"null", "7", "\"text\"", "[]", "[{}]", "[[[[", "true"}) {
        // Only these four replies carry JSON.
        for (const int id : {9961, 8991, 10281, 10251}) answerJson(id, json);
    }
    EXPECT_EQ(learned(), before);
}

TEST_F(Fuzz, SpoiledRepliesAreSurvived) {
    // The dot in "30.4" is no decimal point: the first gift ends with 30 percent and the second
    // begins with customer 4.
    const std::pair<int, std::string> texts[] = {
        {10101, "1-5000-9000,2-5000-7000:4-1000-9000"},
        {10181, "4&0&0&0&x&x&x&20&0&0&0&12-2,13-1&x&a&x&&Gift&6&x&x&30.4&0&0&0&x&x&x&2&0&0&0&0&x&b&x&&Gift&6&x&x&1"},
        {10231, "u7:Nina:6:0:0:3:1,2:40:1021:12:1:500:0:5:7:0:6,8:0:0,3:0"},
        {9201,
         "likes.1-u7-12-1-Nina-6-0-3-1&2-40-0-500-0-5-7-0|6&8|0|0&3|0-2:allStars.1-u-1-1-N-6-0-3-1-4-0-5-0-5-7-0|0|0|0|"
         "0-2"},
        {10201, "likes.1700000000000.1#5&100&0&0&12-1|2#0&50:allStars.1700000000000.1#5"},
    };
    const std::pair<int, std::string> documents[] = {
        {9961, R"({"1":{"type":"3","startDateTime":5,"maxTimes":"60","diamond":"20","prob":"SSR-5,R-75","prize":[)"
               R"({"rewardID":"a","type":"SSR","prop":"1","items":[{"type":"cloth","id":"12","num":2}]}]}})"},
        {8991, R"({"WatchAdsRemainCount":2,"remainTimes":40,"remainTimes2":3})"},
        {10281,
         R"({"info":[{"ID":"1","cate":"pet","pet":"5-1","exchangeCount":"30","startTime":"0","endTime":"17"}]})"},
        {10251, R"({"1":{"platform":"all","url":"http://a","startDateTime":"","finishDateTime":""}})"},
    };
    // The models are kept from round to round, so damaged replies also meet whatever earlier ones
    // left behind.
    for (int round = 0; round < 2000; ++round) {
        for (const auto& [id, text] : texts) answer(std::to_string(id) + ":1:u:1:" + spoiled(text));
        // The damage is done before the base64 encoding, so it reaches the JSON reader instead of
        // spoiling the encoding.
        for (const auto& [id, json] : documents) answerJson(id, spoiled(json));

        // Whatever came in can be shown.
        gacha.getClothPrize();
        for (int type = 0; type <= int(RankType::Appearance); ++type) {
            for (const RankInfo& info : ranks.getRankInfoByType(RankType(type)))
                RankModel::getScoreInfosByType(RankType(type), info);
        }
        for (const auto& [product, gift] : goods.serverGoods) goods.getGoodsContent(product);
    }
    // Sound replies replace what the damaged ones left: the two gifts a and b, and one player in
    // the likes ranking.
    for (const auto& [id, text] : texts) answer(std::to_string(id) + ":1:u:1:" + text);
    EXPECT_EQ(goods.serverGoods.size(), 2u);
    EXPECT_EQ(ranks.getRankInfoByType(RankType::Likes).size(), 1u);
}

}  // namespace
