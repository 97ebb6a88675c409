// What the touches need to know of widgets and of views that scroll.
#pragma once

#include "engine/stage/Node.h"

namespace engine {

// A view that scrolls. It may take a drag over from the widgets on it, which cancels their press.
class Scroller {
  public:
    virtual ~Scroller() = default;
    virtual void touched() = 0;                  // a finger is down on it: it stands still
    virtual bool scrollsBy(Vec2 way) const = 0;  // whether a drag that way (on the stage) would move it
    virtual void drag(const Touch& touch) = 0;
    virtual void letGo() = 0;
};

class Pressable : public Node {
  public:
    // Ended: let go inside. Cancelled: let go outside, or taken away: hidden, disabled, or a view scrolls instead.
    enum class Press { Began, Moved, Ended, Cancelled };

    Pressable* asPressable() final { return this; }
    virtual bool isEnabled() const = 0;  // else nothing that stands on it takes a touch either
    virtual bool takesTouches() const = 0;
    virtual bool swallowsTouches() const = 0;
    virtual bool passesToParents() const = 0;
    virtual bool heeds(const Touch& touch) const = 0;  // else the touch ends here, and nothing comes of it
    virtual Scroller* scroller() { return nullptr; }
    virtual void press(Press step, const Touch& touch, bool inside) = 0;

    static inline Pressable* focus = nullptr;  // the one that is being typed into
    virtual void touchedElsewhere() {}         // while it has the focus
};

}  // namespace engine
