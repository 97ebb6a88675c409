/*
 * Plays a game by chance, with taps, drags and typed text, and notices when nothing leads on. Each
 * `step` first lets the running gesture and the rest after it end, then `look` takes stock of the
 * screen and `move` picks what comes next. `_search` ties them together: it measures the time
 * since something new was seen, and is cleared by news. When that time grows long, `move` turns
 * from random play to a search, spot by spot and then by pulling at widgets off the screen; once
 * that is over too, `isStuck` can report it.
 */
#include "engine/autoplay/Monkey.h"

#include "engine/base/Percent.h"
#include "engine/nodes/Label.h"
#include "engine/stage/Director.h"
#include "engine/widgets/TextField.h"

namespace engine {
namespace {

constexpr float StuckAfter = 30;
constexpr float SearchAfter = 8;  // then it tries the screen spot by spot: not all that takes a touch is a widget
// 576 spots in all, one tap each.
constexpr int Columns = 32, Rows = 18;
constexpr float PullLength = 0.3f, PullSeconds = 0.15f;  // the length is a part of the screen's height
constexpr float RestAfterPull = 0.6f;                    // a game may be deaf for a moment after each touch
constexpr size_t MovesRemembered = 12;

constexpr const char* Texts[] = {"Mo",      "小满",     "13800138000", "123456",
                                 "a:b,c-d", "[[name]]", " ",           "a rather long text, 很长很长的一句话"};

// In the order of drawing.
void collect(Node& node, std::vector<Widget*>& widgets) {
    // Returning here, and for a disabled widget below, leaves out the whole subtree.
    if (!node.isVisible()) return;
    Widget* const widget = node.asWidget();
    if (widget && !widget->isEnabled()) return;
    const auto& children = node.children();
    // Relies on children sorted by z: those below 0 are drawn before their parent, the rest after
    // it. With -1, 0 and 2 the parent comes second.
    const auto inFront = std::ranges::find_if(children, [](const auto& child) { return child->z() >= 0; });
    for (auto child = children.begin(); child != inFront; ++child) collect(**child, widgets);
    if (widget && widget->takesTouches()) widgets.push_back(widget);
    for (auto child = inFront; child != children.end(); ++child) collect(**child, widgets);
}

std::vector<Widget*> touchable() {
    std::vector<Widget*> widgets;
    const std::vector<Node*> roots = director::touchRoots();
    // Backwards, so that the first root's widgets end up last, where `targets` takes them to be on
    // top.
    for (auto root = roots.rbegin(); root != roots.rend(); ++root) collect(**root, widgets);
    return widgets;
}

// Whether a text or a bar shows what wasn't read before. Clocks don't count: they run on over a game that is stuck.
bool readsNews(const Node& node, std::set<std::string>& read) {
    if (!node.isVisible()) return false;
    const auto* const label = dynamic_cast<const Label*>(&node);
    bool news = label && label->text().find(':') == std::string::npos && read.insert(label->text()).second;
    // Whole percents count: from 41.2 to 41.7 is no news, 42 is.
    if (const auto* const bar = dynamic_cast<const HasPercent*>(&node))
        news |= read.insert(node.name() + std::to_string(int(bar->percent()))).second;
    // `|=` doesn't stop at the first news. With `||` the texts after it would stay unread and pass
    // for news later.
    for (const auto& child : node.children()) news |= readsNews(*child, read);
    return news;
}

}  // namespace

std::vector<Monkey::Target> Monkey::targets() {
    const std::vector<Widget*> widgets = touchable();
    std::vector<Target> found;
    for (auto widget = widgets.begin(); widget != widgets.end(); ++widget) {
        const std::optional<Rect> part = player::sight(**widget);
        if (!part) continue;
        const auto covers = [&](const Widget* other) {
            return other->swallowsTouches() && other->hits(part->center());
        };
        // Later widgets lie above this one. If one of them swallows touches at the point to be
        // tapped, the tap would never arrive, so this is no target.
        if (std::none_of(widget + 1, widgets.end(), covers))
            found.push_back({player::pathOf(**widget), part->center()});
    }
    return found;
}

void Monkey::step(float seconds) {
    // Runs on during gestures and rests, so the limits above are in game time, not in moves.
    _search.seconds += seconds;
    if (_gesture && !_gesture->step(seconds)) return;
    _gesture.reset();
    if ((_rest -= seconds) > 0) return;
    look();
    move();
}

void Monkey::look() {
    if (const auto shown = std::ranges::find_if(_finalNotices, player::shows); shown != _finalNotices.end())
        _finalNotice = *shown;
    std::vector<Target> now = targets();
    // Compares paths, not places: a widget that merely moves doesn't restart the search, but one
    // that comes or goes does.
    if (!std::ranges::equal(now, _targets, {}, &Target::path, &Target::path)) _read = {}, _search = {};
    // After a change of targets `_read` is empty, so the first reading, after 8 seconds, finds any
    // plain label new and clears the clock. On a still screen with such a label the search thus
    // begins after about 16 seconds.
    if (_search.seconds > SearchAfter && runningScene() && readsNews(*runningScene(), _read)) _search = {};
    _targets = std::move(now);
}

void Monkey::search() {
    _rest = 0;
    // Once the pulls are over as well, the modulo below starts the taps again at the first spot.
    if (_search.spots >= Columns * Rows && !_search.isOver) return pull();
    const Size screen = visibleSize();
    const int spot = _search.spots++ % (Columns * Rows);
    // The middle of a cell: on a screen of 1280 × 720, spot 33 is column 1, row 1, and is tapped
    // at 60,60.
    tap("", {(float(spot % Columns) + 0.5f) * screen.width / Columns,
             (float(spot / Columns) + 0.5f) * screen.height / Rows});
}

// The way on may have been dragged off the screen: it drags toward each widget out there for as long as that helps.
void Monkey::pull() {
    const std::vector<Widget*> widgets = touchable();
    const Size screen = visibleSize();
    // `pulled` and `distance` outlast the call, so the next pull goes on with the same widget.
    for (; _search.pulled < widgets.size(); ++_search.pulled, _search.distance = 0) {
        const Vec2 at = widgets[_search.pulled]->worldBox().center(), off = at - screen.center();
        if (Rect{0, 0, screen.width, screen.height}.contains(at)) continue;
        // The last pull must have brought it closer by at least 1: after 900, a distance of 700
        // earns another pull, 899.5 gives the widget up.
        if (_search.distance > 0 && off.length() > _search.distance - 1) continue;
        _search.distance = off.length();
        // The finger goes against `off`, to draw the widget inwards. For one 1000 to the right on
        // a screen 720 high, `half` is 108: from 108 right of the centre to 108 left of it. `off`
        // can't be zero, as the centre is on the screen.
        const Vec2 half = off * (PullLength * screen.height / off.length() / 2);
        _gesture = std::make_unique<player::Gesture>(
            std::vector<player::Gesture::Way>{{screen.center() + half, screen.center() - half}}, PullSeconds);
        _rest = RestAfterPull;
        return;
    }
    _search.isOver = true;
}

void Monkey::move() {
    // Drawn once and compared throughout. In normal play without an open field: 75 % tap a target,
    // 15 % tap anywhere, 10 % drag, a fifth of those with two fingers.
    const float chance = between(0, 1);
    const bool isPulling = _search.distance > 0;  // a drag at random would spoil the measure
    if (_search.seconds > SearchAfter && TextField::openField() && chance < 0.5f) return type();
    if (_search.seconds > SearchAfter && (chance < 0.9f || isPulling)) return search();
    _rest = between(0, 1) < 0.25f ? 0 : between(0.1f, 0.9f);
    if (TextField::openField() && chance < 0.6f) return type();
    if (chance > 0.25f && !_targets.empty()) {
        const Target& target = leastTried();
        ++_tries[target.path];
        return tap(target.path, target.at);
    }
    if (chance > 0.1f) return tap("somewhere", anywhere());
    std::vector<player::Gesture::Way> fingers{{anywhere(), anywhere()}};
    if (chance < 0.02f) fingers.push_back({anywhere(), anywhere()});
    _gesture = std::make_unique<player::Gesture>(std::move(fingers), between(0.05f, 0.5f));
}

void Monkey::tap(const std::string& what, Vec2 at) {
    _gesture = std::make_unique<player::Gesture>(std::vector<player::Gesture::Way>{{at, at}}, 0);
    // Taps of the search stay out, or they would push the moves that led here out of the report.
    if (what.empty() || _search.seconds > SearchAfter) return;
    _lastMoves.push_back(what + " at " + std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
    if (_lastMoves.size() > MovesRemembered) _lastMoves.pop_front();
}

void Monkey::type() {
    // Three times in four the old text goes first.
    if (_luck() % 4) TextField::openField()->setText("");
    const char* const text = Texts[_luck() % std::size(Texts)];
    TextField::openField()->type(text);
    // Each text counts once until `_read` is emptied, so typing can't put off the end of a search
    // forever.
    if (_read.insert(std::string("typed ") + text).second) _search = {};  // a form may have waited for just this
    // Asked for again, because the game may have closed the field in answer to the typing.
    if (TextField* const field = TextField::openField()) _luck() % 2 ? field->pressReturn() : field->eraseLast();
}

// Of a few that it picks by chance: so it gets about.
const Monkey::Target& Monkey::leastTried() {
    const Target* best = nullptr;
    for (int pick = 0; pick < 3; ++pick) {
        // `_targets` must not be empty, which `move` checks. The same target may be picked twice;
        // on a tie the earlier pick stays.
        const Target& target = _targets[_luck() % _targets.size()];
        if (!best || _tries[target.path] < _tries[best->path]) best = &target;
    }
    return *best;
}

// In 10000 steps, without reaching `most`: from 0.1 to 0.9, a remainder of 5000 gives 0.5.
float Monkey::between(float least, float most) { return least + (most - least) * float(_luck() % 10000) / 10000; }

Vec2 Monkey::anywhere() { return {between(0, visibleSize().width), between(0, visibleSize().height)}; }

// Time alone isn't enough: the spots and pulls may take longer than 30 seconds, and one of them
// may still lead on.
bool Monkey::isStuck() const { return _search.seconds > StuckAfter && _search.isOver; }

std::optional<std::string> Monkey::properEnd() const {
    if (director::ended()) return "the game has quit";
    return _finalNotice ? std::optional("the game shows its final notice " + *_finalNotice) : std::nullopt;
}

std::string Monkey::report() const {
    std::string text = "the last taps:\n";
    for (const std::string& move : _lastMoves) text += "  " + move + "\n";
    text += "what can be touched:\n";
    for (const Target& target : _targets) text += "  " + target.path + "\n";
    return text;
}

}  // namespace engine
