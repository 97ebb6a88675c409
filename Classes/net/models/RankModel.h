// The rankings: who stands where, what the best places win, and until when.
#pragma once

#include <map>

#include "net/models/PlayerModel.h"
#include "net/models/RewardItem.h"

enum class RankType { Other, Likes, AllStars, ChallengePoints, PurpleStar, MapScore, Appearance };

// What a row of a ranking can show.
enum class ScoreType { YellowStars, PurpleStars, BothStars, Challenge, Likes, ShopScore, MapScore, Appearance };

struct RankInfo : PlayerInfo {
    int rank = 0;
};

struct ScoreInfo {
    ScoreType scoreType = ScoreType::YellowStars;
    int score = 0;

    bool operator==(const ScoreInfo&) const = default;
};

struct RankRewardItem {
    int rewardClass = 0;
    std::vector<RewardItemType> rewards;
};

struct RankReward {
    RankType rankType = RankType::Other;
    std::int64_t periodEndTime = 0;  // milliseconds
    std::vector<RankRewardItem> rewardItems;
};

class RankModel : public Model<RankModel> {
  public:
    void parseData(const Reply& reply);        // 9201
    void parseRewardData(const Reply& reply);  // 10201

    bool needUpdateData() const;  // rankings are asked for once a minute at most
    const std::vector<RankInfo>& getRankInfoByType(RankType type) const;
    const RankInfo* getPlayerSelfRankInfo(RankType type) const;   // null when the player isn't in it
    const RankInfo* findPlayer(const std::string& userId) const;  // in any of them, or null
    void setLikedSomeOne(const std::string& userId);              // counts at once, before the server says so

    bool isRewardInfoGet() const { return !rankRewards.empty(); }
    const RankReward* getRewardInfoByRankType(RankType type) const;  // or null

    static RankType rankTypeConvert(std::string_view word);
    static std::vector<ScoreInfo> getScoreInfosByType(RankType type, const RankInfo& info);
    static ScoreInfo getScoreInfosByType(ScoreType type, const RankInfo& info);
    static std::string getIconNameByType(ScoreType type);

  private:
    double lastUpdateTime = 0;
    std::map<RankType, std::vector<RankInfo>> rankLists;
    std::vector<RankReward> rankRewards;
};
