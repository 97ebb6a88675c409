// The props that work in this level, in its upper left corner. They first show themselves large, in the middle.
#pragma once

#include "frame/windows/BaseLayout.h"

class TopLeftResourceLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<TopLeftResourceLayout_UI> create() { return make<TopLeftResourceLayout_UI>(); }
    bool init() override;

    void refreshItem();  // after `g_itemChoosenVec` has changed

  private:
    void showIcons(float step);
    Layout* _row = nullptr;
};
