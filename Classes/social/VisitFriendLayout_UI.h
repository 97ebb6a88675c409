// Lies over another player's town: whose it is, and the way home. All other touches reach the map.
#pragma once

#include <string>

#include "frame/windows/BaseLayout.h"

class VisitFriendLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<VisitFriendLayout_UI> create(Size visible, Vec2 origin, const std::string& name, int likes,
                                                        int stars, int mapScore) {
        return make<VisitFriendLayout_UI>(visible, origin, name, likes, stars, mapScore);
    }
    bool init(Size visible, Vec2 origin, const std::string& name, int likes, int stars, int mapScore);
};
