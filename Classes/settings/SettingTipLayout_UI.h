// Offers to bind the account to a login platform. It speaks to no server: its buttons put its answers into the inbox.
#pragma once

#include <string>

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class Reply;

class SettingTipLayout_UI : public Layout {
  public:
    static std::shared_ptr<SettingTipLayout_UI> create() { return make<SettingTipLayout_UI>(); }
    bool init() override;
    void update(float) override;

    void createChooseBind(int mode);  // 1: without the second platform
    // Asks whether to take over the game that is bound to that name already.
    void createBindingLayout(const std::string& name, const std::string& level, int diamonds);

  private:
    void receiveBinding(const Reply& reply);
    void finish();
    void close();
};
