// Views whose content is larger than they are. Children live in an inner container, and `addChild`, `child` and the
// others act on that. A drag that begins on a child scrolls as well, and cancels the child's click.
#pragma once

#include "engine/Widget.h"

namespace engine {

class ScrollView : public Layout {
  public:
    enum class Direction { None, Vertical, Horizontal, Both };
    enum class Event { Scrolling, ScrollEnded, TopReached, BottomReached, LeftReached, RightReached };

    static std::shared_ptr<ScrollView> create() { return make<ScrollView>(); }
    ScrollView();  // clips, takes touches, scrolls vertically
    bool init() override;

    Node& container() override { return *_inner; }
    Layout& inner() { return *_inner; }
    Size innerSize() const { return _inner->contentSize(); }
    void setInnerSize(Size size);  // never smaller than the view; the top stays at the top
    Vec2 innerPosition() const { return _inner->position(); }
    void setInnerPosition(Vec2 position);

    Direction direction() const { return _direction; }
    void setDirection(Direction direction) { _direction = direction; }
    void setBounce(bool on) { _bounces = on; }
    void setInertia(bool on) { _inertia = on; }
    void setScrollEnabled(bool on) { _scrolls = on; }  // by finger
    void setBarVisible(bool on) { _barVisible = on; }

    // In percent of the way: 0 is the top or the left end.
    void jumpTo(float percentX, float percentY);
    void scrollTo(float percentX, float percentY, float seconds, bool eased = true);
    void jumpToTop() { jumpTo(percent().x, 0); }
    void jumpToBottom() { jumpTo(percent().x, 100); }
    void jumpToLeft() { jumpTo(0, percent().y); }
    void jumpToRight() { jumpTo(100, percent().y); }
    Vec2 percent() const;
    void stopScrolling();
    bool isScrolling() const;
    void onScroll(std::function<void(Event)> handler) { _onScroll = std::move(handler); }

    void update(float seconds) override;
    void visit(Renderer& renderer, const Look& above) override;

  protected:
    void pressBegan(const Touch& touch) override;
    void pressMoved(const Touch& touch) override;
    void pressEnded(const Touch& touch) override;
    void pressCancelled(const Touch& touch) override;
    void childPress(Press step, Widget& child, const Touch& touch) override;
    void onResized() override;
    void tell(Event event);

    std::shared_ptr<Layout> _inner;
    Direction _direction = Direction::Vertical;
    bool _bounces = false;
    bool _inertia = true;
    bool _scrolls = true;
    bool _barVisible = true;
    std::function<void(Event)> _onScroll;

  private:
    struct Motion;
    std::shared_ptr<Motion> _motion;
};

// Puts its items one after the other, in the order in which they were added.
class ListView : public ScrollView {
  public:
    enum class Gravity { Start, Center, End };  // across the direction

    static std::shared_ptr<ListView> create() { return make<ListView>(); }

    void addItem(std::shared_ptr<Widget> item) { addChild(std::move(item)); }
    void insertItem(std::shared_ptr<Widget> item, int index);
    void removeItem(int index);
    void removeAllItems() { removeAllChildren(); }
    Widget* item(int index) const;  // null when there is none
    int itemCount() const { return int(children().size()); }
    int indexOf(const Node* item) const;
    void setGap(float gap);       // between two items
    void setPadding(float left, float top, float right, float bottom);
    void setGravity(Gravity gravity);
    void jumpToItem(int index);
    void scrollToItem(int index, float seconds);
    void onSelect(std::function<void(int index)> handler) { _onSelect = std::move(handler); }
    void arrange();  // at once; else before the next frame is drawn or when a size is asked for

    void update(float seconds) override;
    void visit(Renderer& renderer, const Look& above) override;

  protected:
    void childPress(Press step, Widget& child, const Touch& touch) override;

  private:
    float _gap = 0;
    Rect _padding;  // left, top, right, bottom
    Gravity _gravity = Gravity::Center;
    size_t _arranged = 0;
    std::function<void(int)> _onSelect;
};

}  // namespace engine
