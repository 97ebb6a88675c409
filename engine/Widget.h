// What a player can press: the base of buttons, layouts, check boxes, views and fields.
#pragma once

#include "engine/Node.h"

namespace engine {

class Widget : public Node {
  public:
    enum class Press { Began, Moved, Ended, Cancelled };
    using Click = std::function<void()>;
    using PressHandler = std::function<void(Press, const Touch&)>;

    Widget();  // anchored at its centre; opacity and colour cascade

    // A widget without touch lets fingers through to what lies below it, and keeps its look.
    bool isTouchEnabled() const { return _touchEnabled; }
    void setTouchEnabled(bool on);
    bool swallowsTouches() const { return _swallows; }
    void setSwallowTouches(bool on) { _swallows = on; }
    // Whether the widgets above it in the tree hear of its touches: views scroll by them.
    void setPassToParents(bool on) { _passesToParents = on; }

    // Disabled: no touch, and the look of a thing that can't be pressed.
    bool isEnabled() const { return _enabled; }
    void setEnabled(bool on);

    void onClick(Click click);        // pressed and let go inside
    void onPress(PressHandler press); // every step of a touch, also beside a click
    bool isHeld() const { return _held; }
    bool hits(Vec2 world) const;  // inside its box and not clipped away; never when flat
    Vec2 touchStart() const { return _touchStart; }
    Vec2 touchNow() const { return _touchNow; }

    // As if a finger pressed and let go.
    void click();

  protected:
    void onEnter() override;
    void onExit() override;
    void onHidden() override;

    // The steps of a touch that began on this widget. A view takes the touch over by `cancelPress` of the child.
    virtual void pressBegan(const Touch& touch);
    virtual void pressMoved(const Touch& touch);
    virtual void pressEnded(const Touch& touch);
    virtual void pressCancelled(const Touch& touch);
    // A touch on a widget below this one that passes its touches up.
    virtual void childPress(Press step, Widget& child, const Touch& touch);
    virtual void heldChanged() {}  // to change the look
    void cancelPress();

    bool _touchEnabled = false;
    bool _enabled = true;
    bool _swallows = true;
    bool _passesToParents = true;
    bool _held = false;
    Vec2 _touchStart;
    Vec2 _touchNow;
    Click _click;
    PressHandler _press;
};

// A box for other things: plain, coloured or with a picture behind, and able to cut off what sticks out.
class Layout : public Widget {
  public:
    static std::shared_ptr<Layout> create() { return make<Layout>(); }
    static std::shared_ptr<Layout> create(Size size);
    Layout();  // anchored at its lower left corner

    void setBackground(Color color, int opacity = 255);  // its own opacity, apart from the children's
    void setBackgroundOpacity(int opacity);
    void setBackgroundPicture(const std::string& picture, Rect slices = {});
    void clearBackground();
    void setClipping(bool on) { _clips = on; }
    bool isClipping() const { return _clips; }
    bool clipsTouches() const override { return _clips; }
    bool clipContains(Vec2 world) const override;
    void visit(Renderer& renderer, const Look& above) override;

  protected:
    void draw(Renderer& renderer, const Look& look) override;
    void onResized() override;

  private:
    bool _clips = false;
    Color _background{0, 0, 0, 0};
    std::shared_ptr<class Sprite> _picture;
};

}  // namespace engine
