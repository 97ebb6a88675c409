// The hub's small celebration of a reward: a title in an arch, flying stars and what was won. A tap anywhere closes it.
#pragma once

#include <string>

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class GainRewardLayout_UI : public Layout {
  public:
    // "d-50,item5.png-1": a kind (g coins, d diamonds, b wood) or a picture, and an amount.
    static std::shared_ptr<GainRewardLayout_UI> create(const std::string& rewards) {
        return make<GainRewardLayout_UI>(rewards);
    }
    bool init(const std::string& rewards);

  private:
    void createTitle(Node& parent);
    void createStar(Node& parent, const std::string& name, const std::string& picture, Vec2 at, Vec2 anchor, Vec2 way);
    void close();
};
