// Two signs, one for land that can be unlocked and one for land that can't yet, each with its popup. It unlocks
// nothing.
#pragma once

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class MapUnlockLayout_UI : public Layout {
  public:
    static std::shared_ptr<MapUnlockLayout_UI> create() { return make<MapUnlockLayout_UI>(); }
    bool init() override;

  private:
    enum class Sign { Unlock, Locked };
    void CreateUnlockPopLayout(Sign sign);
};
