// A short word of the account windows, on a banner that rises a little and fades.
#pragma once

#include "frame/windows/BaseLayout.h"

class ZuvoLogin_TipsLayout : public BaseLayout {
  public:
    static std::shared_ptr<ZuvoLogin_TipsLayout> create(const std::string& text) {
        return make<ZuvoLogin_TipsLayout>(text);
    }
    bool init(const std::string& text);

  private:
    void createTipsLayer(const std::string& text);
};
