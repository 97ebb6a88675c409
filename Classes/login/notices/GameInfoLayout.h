// Advice on healthy play, white on black, over the whole screen.
#pragma once

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

// The black page and its title alone; it stays until it is removed.
class DebugInfoLayout : public Layout {
  public:
    static std::shared_ptr<DebugInfoLayout> create() { return make<DebugInfoLayout>(); }
    bool init() override;
};

// With the advice; it keeps all touches away for a moment, and fades.
class GameInfoLayout : public DebugInfoLayout {
  public:
    static std::shared_ptr<GameInfoLayout> create() { return make<GameInfoLayout>(); }
    bool init() override;
};
