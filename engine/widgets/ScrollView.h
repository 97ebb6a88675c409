// Views whose content is larger than they are. Children live in an inner container, and `addChild`, `child` and the
// others act on that. A drag that begins on a child scrolls as well, and cancels the child's press.
#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

class ScrollView : public Layout, public Scroller {
  public:
    enum class Direction { None, Vertical, Horizontal, Both };

    static std::shared_ptr<ScrollView> create() { return make<ScrollView>(); }
    ScrollView();  // clips, takes touches, scrolls vertically
    bool init() override;

    Node& container() override { return _inner ? *_inner : *this; }
    Layout& inner() { return *_inner; }
    Size innerSize() const { return _inner->contentSize(); }
    void setInnerSize(Size size);  // never smaller than the view; the upper left corner stays where it is

    Direction direction() const { return _direction; }
    void setDirection(Direction direction);
    void setBounce(bool on) { _bounces = on; }         // a drag may go beyond the ends, and springs back
    void setInertia(bool on) { _glides = on; }         // goes on after a swipe
    void setBarVisible(bool on) { _barVisible = on; }  // it shows while the view moves

    // In percent of the way: 0 is the top or the left end.
    Vec2 percent() const;
    void jumpTo(float percentX, float percentY);
    void scrollTo(float percentX, float percentY, float seconds, bool slowsDown = true);
    void jumpToTop() { jumpTo(percent().x, 0); }
    void jumpToBottom() { jumpTo(percent().x, 100); }
    void jumpToLeft() { jumpTo(0, percent().y); }
    void jumpToRight() { jumpTo(100, percent().y); }
    void stopScrolling();
    bool isScrolling() const { return _motion != Motion::None; }
    void onScroll(std::function<void()> handler);  // whenever the content has moved

    void update(float seconds) override;
    void visit(Renderer& renderer, const DrawState& above) override;

    Scroller* scroller() override { return this; }
    void touched() override;
    bool scrollsBy(Vec2 way) const override;
    void drag(const Touch& touch) override;
    void letGo() override;

  protected:
    void onResized() override;
    void onCleanup() override { stopScrolling(); }
    virtual void contentChanged() {}  // children may have come, gone or grown

  private:
    enum class Motion { None, Held, Glide, Timed };
    struct Content;
    Vec2 way() const;  // how far the content can go
    Vec2 within(Vec2 offset) const;
    void fit();
    void moveTo(Vec2 offset);
    void move(Motion motion);
    void glide(float seconds);
    void follow(Vec2 target, float seconds, bool slowsDown);
    void drawBars(Renderer& renderer, const DrawState& state) const;

    std::shared_ptr<Layout> _inner;
    Size _wanted;  // of the content, whatever the view's size
    Vec2 _offset;  // how far the content has gone, to the left and up
    Direction _direction = Direction::Vertical;
    bool _bounces = false;
    bool _glides = true;
    bool _barVisible = true;
    std::shared_ptr<const std::function<void()>> _onScroll;

    Motion _motion = Motion::None;
    Vec2 _speed;    // of the offset, a second
    Vec2 _dragged;  // since the last frame
    struct {
        Vec2 from, to;
        float elapsed = 0, seconds = 0;
        bool slowsDown = false;
    } _timed;
};

// Puts its widgets one after the other, from the top or the left, in the order in which they were added, and makes room
// for them: a column's at its left, a row's in its middle. Children that aren't widgets stay where they are put.
class ListView : public ScrollView {
  public:
    static std::shared_ptr<ListView> create() { return make<ListView>(); }
    bool init() override;

    std::vector<Widget*> items() const;
    void setGap(float gap);  // between two items
    void setPadding(float left, float top, float right, float bottom);
    void arrange();  // happens by itself when items come and go, and every frame in case their sizes changed

  protected:
    void onResized() override;
    void onCleanup() override;
    void contentChanged() override { arrange(); }

  private:
    void keepArranged();

    float _gap = 0;
    float _left = 0, _top = 0, _right = 0, _bottom = 0;
    Size _arranged;
    bool _hadItems = false;
};

}  // namespace engine
