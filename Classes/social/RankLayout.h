// The leaderboard: a tab for each ranking, and the player's own place under it.
#pragma once

#include "net/models/RankModel.h"
#include "social/SocialWindow.h"

class RankLayout : public SocialWindow {
  public:
    static std::shared_ptr<RankLayout> create() { return make<RankLayout>(); }
    bool init() override;
    void update(float) override;
    void closeLayout(std::function<void()> onClosed = {}) override;

  private:
    void showRanking(RankType type);
    void createTabs(const Canvas& c);
    void createRow(const Canvas& c, std::string name, const RankInfo& info, bool ranked, Vec2 at);

    RankType _type = RankType::Likes;
};
