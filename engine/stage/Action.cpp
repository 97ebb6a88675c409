#include "engine/stage/Action.h"

#include "engine/base/Percent.h"
#include "engine/stage/Node.h"
#include "engine/stage/NodeTasks.h"

namespace engine {
namespace {

// Sums of frame times miss a round length by a hair; that hair must not cost a frame.
constexpr double Hair = 1e-5;

constexpr float Pi = 3.14159265358979f;

// --- Order ------------------------------------------------------------------------------------------------------

struct Call final : Action {
    explicit Call(std::function<void()> function) : function(std::move(function)) {}
    void start(Node&) override {}
    bool step(Node&, float&) override {
        if (function) function();
        return true;
    }
    std::function<void()> function;
};

struct Sequence final : Action {
    explicit Sequence(std::vector<ActionPtr> steps) : steps(std::move(steps)) {}
    void start(Node&) override { at = 0, begun = false; }
    bool step(Node& node, float& time) override {
        while (at < steps.size()) {
            if (!begun) steps[at]->start(node), begun = true;
            if (!steps[at]->step(node, time)) return false;
            ++at, begun = false;
            if (scheduler::interrupted()) return false;
        }
        return true;
    }
    float length() const override {
        float sum = 0;
        for (const ActionPtr& step : steps) sum += step->length();
        return sum;
    }
    std::vector<ActionPtr> steps;
    size_t at = 0;
    bool begun = false;
};

struct Spawn final : Action {
    explicit Spawn(std::vector<ActionPtr> together) : together(std::move(together)), ended(this->together.size()) {}
    void start(Node& node) override {
        ended.assign(together.size(), false);
        for (const ActionPtr& action : together) action->start(node);
    }
    bool step(Node& node, float& time) override {
        float left = time;
        bool all = true;
        for (size_t i = 0; i < together.size(); ++i) {
            if (ended[i]) continue;
            float own = time;
            ended[i] = together[i]->step(node, own);
            if (scheduler::interrupted()) return false;
            if (ended[i])
                left = std::min(left, own);
            else
                all = false;
        }
        if (all) time = left;
        return all;
    }
    float length() const override {
        float longest = 0;
        for (const ActionPtr& action : together) longest = std::max(longest, action->length());
        return longest;
    }
    // Only when all take the same time does a part of the way mean the same to each.
    bool showsAnyPart() const override {
        return std::all_of(together.begin(), together.end(), [this](const ActionPtr& action) {
            return action->showsAnyPart() && action->length() == length();
        });
    }
    void show(Node& node, float part) override {
        for (const ActionPtr& action : together) action->show(node, part);
    }
    std::vector<ActionPtr> together;
    std::vector<bool> ended;
};

struct Repeat final : Action {
    Repeat(ActionPtr action, int times) : action(std::move(action)), times(times) {}
    void start(Node& node) override {
        turn = 0;
        action->start(node);
    }
    bool step(Node& node, float& time) override {
        while (times < 0 || turn < times) {
            const float before = time;
            if (!action->step(node, time)) return false;
            ++turn;
            if (scheduler::interrupted()) return false;
            if (times >= 0 && turn >= times) return true;
            action->start(node);
            if (times < 0 && time >= before) return false;  // a turn of no length: one a frame
        }
        return true;
    }
    float length() const override { return times < 0 ? 0 : action->length() * float(times); }
    ActionPtr action;
    int times;  // below 0: for ever
    int turn = 0;
};

// --- Things that take time --------------------------------------------------------------------------------------

class Tween : public Action {
  public:
    explicit Tween(float length) : _length(length) {}
    void start(Node& node) override {
        _time = 0;
        begin(node);
    }
    bool step(Node& node, float& time) override {
        _time += time;
        if (_time + Hair < _length) {
            time = 0;
            show(node, float(_time / _length));
            return false;
        }
        time = float(std::max(0.0, _time - _length));
        show(node, 1);
        return true;
    }
    float length() const override { return _length; }
    bool showsAnyPart() const override { return true; }

  protected:
    virtual void begin(Node&) {}

  private:
    float _length;
    double _time = 0;
};

struct Delay final : Tween {
    using Tween::Tween;
};

// Moves add up: what others did to the position since the last step is kept.
class Move : public Tween {
  public:
    Move(float seconds, Vec2 goal, bool absolute) : Tween(seconds), _goal(goal), _absolute(absolute) {}
    void show(Node& node, float part) override {
        NodeTasks& tasks = *node.tasks();
        if (_absolute && _walk != tasks.walks) return;
        if (!_absolute) tasks.shiftedIn = part == 1 ? 0 : scheduler::frame;
        // A bob that is still under way will bring the node down by itself.
        const bool bobs = tasks.shiftedIn != 0 && tasks.shiftedIn + 1 >= scheduler::frame;
        _from += node.position() - _last;
        _last = part == 1 && _absolute && !bobs ? _goal : _from + way(part);
        node.setPosition(_last);
    }

  protected:
    void begin(Node& node) override {
        _from = _last = node.position();
        _way = _absolute ? _goal - _from : _goal;
        if (_absolute) _walk = ++node.tasks()->walks;
    }
    virtual Vec2 way(float part) const { return _way * part; }
    Vec2 _goal, _way;
    bool _absolute;

  private:
    Vec2 _from, _last;
    unsigned _walk = 0;
};

class Bezier final : public Move {
  public:
    Bezier(float seconds, Vec2 control1, Vec2 control2, Vec2 end)
        : Move(seconds, end, true), _given1(control1), _given2(control2) {}

  protected:
    void begin(Node& node) override {
        Move::begin(node);
        _control1 = _given1 - node.position();
        _control2 = _given2 - node.position();
    }
    Vec2 way(float t) const override {
        const float u = 1 - t;
        return _control1 * (3 * u * u * t) + _control2 * (3 * u * t * t) + _way * (t * t * t);
    }

  private:
    Vec2 _given1, _given2, _control1, _control2;
};

struct Scale final : Tween {
    Scale(float seconds, float x, float y, bool relative) : Tween(seconds), x(x), y(y), relative(relative) {}
    void begin(Node& node) override {
        fromX = node.scaleX(), fromY = node.scaleY();
        toX = relative ? fromX * x : x;
        toY = relative ? fromY * y : y;
    }
    void show(Node& node, float part) override {
        if (part == 1) return node.setScale(toX, toY);
        node.setScale(fromX + (toX - fromX) * part, fromY + (toY - fromY) * part);
    }
    float x, y;
    bool relative;
    float fromX = 0, fromY = 0, toX = 0, toY = 0;
};

struct Rotate final : Tween {
    Rotate(float seconds, float degrees, bool relative) : Tween(seconds), degrees(degrees), relative(relative) {}
    void begin(Node& node) override {
        from = node.rotation();
        to = relative ? from + degrees : degrees;
    }
    void show(Node& node, float part) override { node.setRotation(part == 1 ? to : from + (to - from) * part); }
    float degrees;
    bool relative;
    float from = 0, to = 0;
};

struct Fade final : Tween {
    Fade(float seconds, int to) : Tween(seconds), to(to) {}
    void begin(Node& node) override { from = node.opacity(); }
    void show(Node& node, float part) override {
        node.setOpacity(int(std::lround(float(from) + float(to - from) * part)));
    }
    int to;
    int from = 0;
};

struct Tint final : Tween {
    Tint(float seconds, Color to) : Tween(seconds), to(to) {}
    void begin(Node& node) override { from = node.color(); }
    void show(Node& node, float part) override {
        const auto mix = [part](uint8_t a, uint8_t b) {
            return uint8_t(std::clamp(std::lround(a + float(b - a) * part), 0l, 255l));
        };
        node.setColor({mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b)});
    }
    Color to, from;
};

struct Blink final : Tween {
    Blink(float seconds, int times) : Tween(seconds), times(times) {}
    void begin(Node& node) override { visible = node.isVisible(); }
    void show(Node& node, float part) override {
        const float turn = part * float(times);
        node.setVisible(part == 1 ? visible : turn - std::floor(turn) > 0.5f);
    }
    int times;
    bool visible = true;
};

struct Orbit final : Tween {
    Orbit(float seconds, float from, float by) : Tween(seconds), from(from), by(by) {}
    void show(Node& node, float part) override { node.setFlip(from + by * part); }
    float from, by;
};

struct Progress final : Tween {
    Progress(float seconds, std::optional<float> from, float to) : Tween(seconds), given(from), to(to) {}
    void begin(Node& node) override {
        bar = dynamic_cast<HasPercent*>(&node);
        from = given ? *given : bar ? bar->percent() : 0;
    }
    void show(Node&, float part) override {
        if (bar) bar->setPercent(part == 1 ? to : from + (to - from) * part);
    }
    std::optional<float> given;
    float to;
    float from = 0;
    HasPercent* bar = nullptr;
};

struct Custom final : Tween {
    Custom(float seconds, std::function<void(float)> function) : Tween(seconds), function(std::move(function)) {}
    void show(Node&, float part) override { function(part); }
    std::function<void(float)> function;
};

struct Change final : Action {
    explicit Change(std::function<void(Node&)> change) : change(std::move(change)) {}
    void start(Node&) override {}
    bool step(Node& node, float&) override {
        change(node);
        return true;
    }
    std::function<void(Node&)> change;
};

// --- Easing -----------------------------------------------------------------------------------------------------

// Shows another part of the way than the time that went by.
struct Ease final : Action {
    Ease(ActionPtr inner, std::function<float(float)> curve) : inner(std::move(inner)), curve(std::move(curve)) {}
    void start(Node& node) override {
        time = shown = 0;
        inner->start(node);
    }
    bool step(Node& node, float& given) override {
        const float length = inner->length();
        time += given;
        const bool over = time + Hair >= length;
        const float part = over ? 1 : float(time / length);
        if (inner->showsAnyPart()) {
            inner->show(node, over ? 1 : curve(part));
        } else {  // an order of steps can't run backwards: it waits where the curve does
            float forward = std::max(0.f, (over ? length : curve(part) * length) - shown);
            shown += forward;
            if (over) forward += float(Hair);
            inner->step(node, forward);
        }
        given = over ? float(std::max(0.0, time - length)) : 0;
        return over;
    }
    float length() const override { return inner->length(); }
    bool showsAnyPart() const override { return inner->showsAnyPart(); }
    void show(Node& node, float part) override { inner->show(node, part == 1 ? 1 : curve(part)); }
    ActionPtr inner;
    std::function<float(float)> curve;
    double time = 0;
    float shown = 0;
};

template <class Curve>
ActionPtr ease(ActionPtr action, Curve curve) {
    return std::make_unique<Ease>(std::move(action), curve);
}

using Curve = float (*)(float);

// The way out is the way in, seen from its end; in-out is half of each.
template <Curve in>
float out(float t) {
    return 1 - in(1 - t);
}
template <Curve in>
float inOut(float t) {
    return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

float sine(float t) { return 1 - std::cos(t * Pi / 2); }
float back(float t) { return t * t * (2.70158f * t - 1.70158f); }
float exponential(float t) { return t <= 0 ? 0 : std::pow(2.f, 10 * (t - 1)); }
float cubic(float t) { return t * t * t; }

}  // namespace

ActionPtr delay(float seconds) { return std::make_unique<Delay>(seconds); }
ActionPtr call(std::function<void()> function) { return std::make_unique<Call>(std::move(function)); }
ActionPtr sequence(std::vector<ActionPtr> steps) { return std::make_unique<Sequence>(std::move(steps)); }
ActionPtr spawn(std::vector<ActionPtr> together) { return std::make_unique<Spawn>(std::move(together)); }
ActionPtr repeat(ActionPtr action, int times) {
    return std::make_unique<Repeat>(std::move(action), std::max(times, 0));
}
ActionPtr forever(ActionPtr action) { return std::make_unique<Repeat>(std::move(action), -1); }

ActionPtr moveTo(float seconds, Vec2 target) { return std::make_unique<Move>(seconds, target, true); }
ActionPtr moveBy(float seconds, Vec2 way) { return std::make_unique<Move>(seconds, way, false); }
ActionPtr scaleTo(float seconds, float scale) { return scaleTo(seconds, scale, scale); }
ActionPtr scaleTo(float seconds, float x, float y) { return std::make_unique<Scale>(seconds, x, y, false); }
ActionPtr scaleBy(float seconds, float factor) { return scaleBy(seconds, factor, factor); }
ActionPtr scaleBy(float seconds, float x, float y) { return std::make_unique<Scale>(seconds, x, y, true); }
ActionPtr rotateTo(float seconds, float degrees) { return std::make_unique<Rotate>(seconds, degrees, false); }
ActionPtr rotateBy(float seconds, float degrees) { return std::make_unique<Rotate>(seconds, degrees, true); }
ActionPtr bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end) {
    return std::make_unique<Bezier>(seconds, control1, control2, end);
}
ActionPtr place(Vec2 position) {
    return std::make_unique<Change>([position](Node& node) { node.setPosition(position); });
}
ActionPtr orbitFlip(float seconds, float fromDegrees, float byDegrees) {
    return std::make_unique<Orbit>(seconds, fromDegrees, byDegrees);
}

ActionPtr fadeIn(float seconds) { return fadeTo(seconds, 255); }
ActionPtr fadeOut(float seconds) { return fadeTo(seconds, 0); }
ActionPtr fadeTo(float seconds, int opacity) { return std::make_unique<Fade>(seconds, opacity); }
ActionPtr tintTo(float seconds, Color color) { return std::make_unique<Tint>(seconds, color); }
ActionPtr blink(float seconds, int times) { return std::make_unique<Blink>(seconds, times); }
ActionPtr show() {
    return std::make_unique<Change>([](Node& node) { node.setVisible(true); });
}
ActionPtr hide() {
    return std::make_unique<Change>([](Node& node) { node.setVisible(false); });
}
ActionPtr progressTo(float seconds, float percent) {
    return std::make_unique<Progress>(seconds, std::nullopt, percent);
}
ActionPtr progressFromTo(float seconds, float from, float to) { return std::make_unique<Progress>(seconds, from, to); }
ActionPtr removeSelf(bool cleanup) {
    return std::make_unique<Change>([cleanup](Node& node) { node.removeFromParent(cleanup); });
}
ActionPtr tween(float seconds, std::function<void(float)> function) {
    return std::make_unique<Custom>(seconds, std::move(function));
}

ActionPtr easeIn(ActionPtr action, float rate) {
    return ease(std::move(action), [rate](float t) { return std::pow(t, rate); });
}
ActionPtr easeOut(ActionPtr action, float rate) {
    return ease(std::move(action), [rate](float t) { return std::pow(t, 1 / rate); });
}
ActionPtr easeInOut(ActionPtr action, float rate) {
    return ease(std::move(action),
                [rate](float t) { return t < 0.5f ? std::pow(2 * t, rate) / 2 : 1 - std::pow(2 - 2 * t, rate) / 2; });
}
ActionPtr easeSineIn(ActionPtr action) { return ease(std::move(action), sine); }
ActionPtr easeSineOut(ActionPtr action) { return ease(std::move(action), out<sine>); }
ActionPtr easeSineInOut(ActionPtr action) { return ease(std::move(action), inOut<sine>); }
ActionPtr easeBackIn(ActionPtr action) { return ease(std::move(action), back); }
ActionPtr easeExponentialIn(ActionPtr action) { return ease(std::move(action), exponential); }
ActionPtr easeExponentialOut(ActionPtr action) { return ease(std::move(action), out<exponential>); }
ActionPtr easeExponentialInOut(ActionPtr action) { return ease(std::move(action), inOut<exponential>); }
ActionPtr easeCubicIn(ActionPtr action) { return ease(std::move(action), cubic); }
ActionPtr easeCubicOut(ActionPtr action) { return ease(std::move(action), out<cubic>); }

}  // namespace engine
