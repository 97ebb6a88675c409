// What a player can press: the base of buttons, layouts, check boxes, views and fields.
#pragma once

#include "engine/stage/Pressable.h"

namespace engine {

class Widget : public Pressable {
  public:
    using Click = std::function<void()>;
    using PressHandler = std::function<void(Press, const Touch&)>;

    Widget();  // anchored at its centre; opacity and colour cascade

    // A widget without touch lets fingers through to what lies below it, and keeps its look.
    bool isTouchEnabled() const { return _touchEnabled; }
    void setTouchEnabled(bool on);
    bool swallowsTouches() const final { return _swallows; }
    void setSwallowTouches(bool on) { _swallows = on; }  // else what lies below has the same touch too
    // Whether the views around it hear of its touches, so that a drag that begins here scrolls them.
    bool passesToParents() const final { return _passesToParents; }
    void setPassToParents(bool on) { _passesToParents = on; }

    // Disabled: no touch, not for what stands on it either, and the look of a thing that can't be pressed.
    bool isEnabled() const final { return _enabled; }
    void setEnabled(bool on);

    // What it does costs the player something: it heeds a finger only when that can mean it, which a finger that goes
    // on tapping where the widget has just come up doesn't. It counts as in sight from this call on, or from when it
    // shows.
    void setCostly();

    void onClick(Click click);             // pressed and let go inside
    void onPress(PressHandler press);      // every step of a touch, before the click
    bool isHeld() const { return _held; }  // by a finger that is inside
    bool hits(Vec2 world) const;           // inside its box; never when it is flat
    void click();                          // as if a finger pressed and let go

    void pause() override;

    // --- For touches --------------------------------------------------------------------------------------------
    Widget* asWidget() override { return this; }
    bool takesTouches() const final { return _touchEnabled && _enabled && !(_touchPaused && isPaused()); }
    bool heeds(const Touch& touch) const final;
    void press(Press step, const Touch& touch, bool inside) final;

  protected:
    void onExit() override;
    void onHidden() override;

    virtual void pressed(Press step, const Touch& touch);  // calls the handlers
    virtual void lookChanged() {}                          // held or not, enabled or not

  private:
    std::shared_ptr<const Click> _click;
    std::shared_ptr<const PressHandler> _press;
    Touch _touch;
    bool _touchEnabled = false;
    bool _touchPaused = false;
    bool _enabled = true;
    bool _swallows = true;
    bool _passesToParents = true;
    bool _held = false;
    std::optional<double> _costlySince;
};

// A box for other things: see-through or coloured, and able to cut off what sticks out.
class Layout : public Widget {
  public:
    static std::shared_ptr<Layout> create() { return make<Layout>(); }
    static std::shared_ptr<Layout> create(Size size);
    Layout();  // anchored at its lower left corner

    void setBackground(Color color, int opacity = 255);  // its own opacity, apart from the children's
    void setBackgroundOpacity(int opacity) { setBackground(_background, opacity); }
    void setClipping(bool on) { _clips = on; }

    bool clipsTouches() const override { return _clips; }
    bool clipContains(Vec2 world) const override { return hits(world); }
    void visit(Renderer& renderer, const DrawState& above) override;

  protected:
    void draw(Renderer& renderer, const DrawState& state) override;

  private:
    Color _background{0, 0, 0, 0};
    bool _clips = false;
};

}  // namespace engine
