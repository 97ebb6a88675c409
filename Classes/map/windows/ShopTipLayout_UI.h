// The sign that floats over a drink shop; over a new one it also tells how many stars its opening needs.
#pragma once

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class Canvas;

class ShopTipLayout_UI : public Layout {
  public:
    static std::shared_ptr<ShopTipLayout_UI> create() { return make<ShopTipLayout_UI>(); }
    bool init() override;
    void createTipLayout();  // once these are set:

    int shopId = 0;
    int playerStars = 0;
    int neededStars = 0;
    bool isNew = false;

  private:
    void createStars(const Canvas& c) const;
};
