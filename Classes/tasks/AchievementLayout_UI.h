// The list of achievements. A tap on the reward of a finished one claims its diamonds.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "tasks/Achievements.h"

class Reply;

class AchievementLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<AchievementLayout_UI> create() { return make<AchievementLayout_UI>(); }
    bool init() override;
    void update(float) override { consumeServerMsg(); }

  private:
    void loadFixedResources();
    void createAchievementLayer();
    void consumeServerMsg();
    void receiveAchievementInfo(const Reply& reply);
    void finishAchievement(const Reply& reply);

    RefList<AchievementInfoClass> allAchievementVec;
};
