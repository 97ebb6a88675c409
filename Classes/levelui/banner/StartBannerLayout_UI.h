// The strip that announces a level's goal, limit and rule, and on which pets and outfit use their start skills. The
// kitchen takes no touch until it has gone and set `g_game_start`.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "levelui/banner/StartSkills.h"

struct stageLvlInfoClass;

class StartBannerLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<StartBannerLayout_UI> create() { return make<StartBannerLayout_UI>(); }
    bool init() override;

  private:
    void loadFixedResources();
    void createStartBannerLayout(const stageLvlInfoClass& level);
    void startbanneraction(Node& strip, int limitKind, int goalKind, int failKind);
    void flyIcons(const Node& strip, int limitKind, int goalKind, int failKind, float wait);

    // _skills
    void playAnim(const BuffInfo& skill);
    void skillWithoutAnim(const BuffInfo& skill);
    void playPetAnim();
    void playAddCustomerAnim(int amount);
    void addLimitBonus(int amount);
    Label* ownLimit() const;
    Label* panelLimit() const;  // in the level's top panel
    Vec2 placeOf(const Node& node) const;
};
