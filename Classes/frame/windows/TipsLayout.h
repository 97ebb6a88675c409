// A short notice on a slim banner that floats up near the top of the screen and fades away.
#pragma once

#include <string>

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class TipsLayout : public Layout {
  public:
    // `seconds`: how long it stands still. Whoever makes it places it.
    static std::shared_ptr<TipsLayout> create(const std::string& text, float seconds) {
        return make<TipsLayout>(text, seconds);
    }
    bool init(const std::string& text, float seconds);
};
