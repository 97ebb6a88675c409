/*
 * Plays a level by itself: at a fixed beat it looks at the scene, picks the best move and taps it.
 * Tutorial fingers and dialogs come first, and open windows make it wait. Otherwise the guests'
 * wishes are read, each is followed through the recipes against the plates and machines on the
 * counter, and the most urgent move wins. Nothing about the kitchen is remembered between turns;
 * it is all read from node names, pictures and animation names, so changing those changes what it
 * sees.
 */
#include "desktop/Cook.h"

#include "engine/autoplay/Player.h"
#include "engine/nodes/Shapes.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/stage/Scheduler.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/player/Picks.h"
#include "level/gameScene.h"
#include "level/rules/Customers.h"
#include "level/rules/Goals.h"

namespace {

constexpr float SecondsATap = 0.35f;
constexpr int TapsToThrowAway = 3;
constexpr float LongestSavingUp = 20;  // seconds without a serve
constexpr float ComboMargin = 1;       // seconds before a combo would break

// One step towards something that is sold.
struct Step {
    int item;
    int from;                        // what must lie on the plate, 0 for nothing
    std::string giver;               // the machine or material to tap
    // An idle machine gets the first, a half-fed one the last. With a single entry both are the
    // same.
    std::vector<std::string> feeds;  // what sets that machine to work
    // Compared with the picture dish<plate>.png and with the names of plates after their first
    // four letters.
    std::string plate;               // where a first step goes; empty: straight to the guest
    std::string mark = {};           // in the machine's movement after its level, where it makes several things
    bool keeps = false;              // so it may be made before anybody asks
};

// Rows are chained through `from`: 208 needs 207, which needs 206. Each item may stand here once,
// as the first match is taken, and the chain must not form a circle, or stepsTo would never end.
// Where several things could be cooked ahead, the earlier row wins.
const std::vector<Step> Cookbook{
    {201, 0, "machine12", {"material1"}, "101", "-7-"},
    {202, 201, "material4"},
    {203, 201, "material5"},
    {204, 0, "machine12", {"material2"}, "101", "-8-"},
    {205, 204, "material6"},
    {206, 0, "machine16", {"material52"}, "101"},
    {207, 206, "machine30", {"material3"}, "", "", true},
    {208, 207, "material6"},
    {209, 206, "material6"},
    {9, 0, "machine18"},
    {711, 0, "machine71", {"material81-0"}, "711", "", true},
    {712, 711, "material82-0"},
    {713, 712, "machine72", {"machine72-0"}, "", "", true},
    {721, 0, "machine73", {"material84-0", "material86-0"}, "721", "", true},
    {731, 0, "machine74", {"material85-0"}},
    {741, 0, "machine75", {"material111-0"}, "741", "", true},
    {742, 741, "machine76"},
    {743, 742, "material113-0"},
    {751, 0, "machine77", {"material114-0"}, "", "1"},
    {752, 0, "machine77", {"material115-0"}, "", "2"},
    {761, 0, "machine78", {"material116-0"}, "761", "", true},
};

// Follows `from` back to a first step and returns the steps in cooking order: 209 gives 206, then
// 209. The recursion stops at 0, which no row makes; an unknown item gives an empty list.
std::vector<const Step*> stepsTo(int item) {
    const auto step = std::ranges::find(Cookbook, item, &Step::item);
    if (step == Cookbook.end()) return {};
    std::vector<const Step*> steps = stepsTo(step->from);
    steps.push_back(&*step);
    return steps;
}

// --- Looking --------------------------------------------------------------------------------------------------------

std::string pictureOf(const Node& node) {
    const auto* const sprite = dynamic_cast<const Sprite*>(&node);
    return sprite && sprite->frame() && node.isVisible() ? sprite->frame()->name : "";
}

int itemShownBy(const Node& node) {
    const std::string picture = pictureOf(node);
    // 0 stands for no item, so callers can use the result as a condition.
    return picture.starts_with("item") ? utils::toInt(picture.substr(4)).value_or(0) : 0;
}

struct Plate {
    const Node* node;
    int item;
    bool spoken = false;  // for, by a more urgent wish
};

struct Machine {
    enum State { Idle, HalfFed, Working, Ready, Burnt };
    const Node* node;
    std::string movement;
    // A movement that lookAt doesn't recognise stays Working, so the machine is neither fed nor
    // emptied.
    State state = Working;
    bool spoken = false;
};

Machine lookAt(const Skeleton& figure) {
    Machine machine{&figure, figure.animation(0) + figure.animation(1)};
    const std::vector<std::string> words = utils::strSplit(machine.movement, "-");
    if (words.size() < 2) return machine;
    // With two words the second tells the state, with more the third: both "x-empty" and
    // "x-1-empty" are Idle. A fourth word other than "0" means Ready, so "x-1-7-2" is Ready but
    // "x-1-7-0" is still Working.
    const std::string& doing = words[words.size() == 2 ? 1 : 2];
    const bool holdsPortions = words.size() == 4 && words[3] != "0";
    if (doing == "empty" || doing == "5") machine.state = Machine::Idle;
    if (doing == "waiting") machine.state = Machine::HalfFed;
    if (doing.starts_with("workingFinish") || doing == "2" || holdsPortions) machine.state = Machine::Ready;
    // Comes last so that Burnt overrides Ready for a machine that still holds portions.
    if (doing == "boiled" || doing == "1") machine.state = Machine::Burnt;
    return machine;
}

// What the guests still wait for, the most urgent first.
std::vector<int> wishesIn(const Node& shop) {
    // Sorted by what is left on the gauge, lowest first. Being a multimap, it keeps several wishes
    // of one guest and equal gauges.
    std::multimap<float, int> byPatience;
    for (const auto& bubble : shop.children()) {
        // Bubbles still in motion are left for a later turn, and so is a single wish with an
        // action running.
        if (!bubble->name().starts_with("customer") || bubble->runningActions() > 0) continue;
        const auto* const gauge = bubble->child<ProgressTimer>("progress" + utils::filterNoNumber(bubble->name()));
        if (!gauge || gauge->percent() <= 0) continue;
        for (const auto& wish : bubble->children()) {
            if (const int item = itemShownBy(*wish); item && wish->runningActions() == 0)
                byPatience.emplace(gauge->percent(), item);
        }
    }
    std::vector<int> wishes;
    for (const auto& [patience, item] : byPatience) wishes.push_back(item);
    return wishes;
}

// --- Thinking -------------------------------------------------------------------------------------------------------

struct Move {
    // The order is the ranking: offer() compares these values, so moving one changes what gets
    // done first. None can never win, as the best move starts out with it.
    enum Urgency { None, Tidy, CookAhead, Assemble, Start, Rescue, Serve };
    Urgency urgency = None;
    const Node* node = nullptr;
    int taps = 1;
};

// The combo that a level is played again for, until it is made; otherwise 0.
int comboToGoFor() {
    const std::string& earned = g_game_playerTargetInfo;
    // Each character of earned stands for a goal, '1' once it is reached. Without the first goal,
    // or in a challenge, no combo is sought.
    if (g_game_enterType == Entry::Challenge || !earned.starts_with('1')) return 0;
    const auto goals = starGoals(g_game_stageTargetInfo);
    for (size_t i = 0; i < std::min(goals.size(), earned.size()); ++i) {
        // In a hard game only the hard goal counts, in others only the rest.
        const bool counts = (i == HardGoal) == (g_game_enterType == Entry::Hard) && earned[i] == '0';
        if (counts && goals[i] && goals[i]->kind == Goal::Combo && g_game_maxCombo < goals[i]->value)
            return goals[i]->value;
    }
    return 0;
}

// For a combo, wishes are let gather and then served as slowly as it allows, so that more guests come meanwhile.
bool isSavingUp(int wishes) {
    const int combo = comboToGoFor();
    if (combo == 0) return false;
    // Taken as the seconds since the last serve, whatever its name says.
    const float sinceServe = g_combo_remainTimes;
    // While a combo runs, serving waits until just before it would break: with an endurance of 5
    // seconds it holds back up to 4, then serves.
    if (g_combo > 0 && sinceServe <= getComboEndurance()) return sinceServe < getComboEndurance() - ComboMargin;
    // Before a combo starts, it waits for as many wishes as the combo needs or the counter holds,
    // whichever is less, but no longer than LongestSavingUp.
    return wishes < std::min(combo, CounterSlots) && sinceServe < LongestSavingUp;
}

// One look at the counter, and the best tap that comes of it.
class Glance {
  public:
    explicit Glance(const Node& counter) : _counter(counter) {
        for (const auto& node : counter.children()) {
            const auto* const figure = dynamic_cast<const Skeleton*>(node.get());
            if (figure && node->name().starts_with("machine")) _machines.push_back(lookAt(*figure));
            const bool stands = node->name().starts_with("dish") || node->name().starts_with("food");
            // Where nodes share a name, only the one that counter.child() finds becomes a plate.
            if (const int item = itemShownBy(*node); item && stands && counter.child(node->name()) == node.get())
                _plates.push_back({node.get(), item});
        }
    }

    // Meant for one call per Glance, as the spoken marks and the best move aren't reset. Wishes go
    // first, most urgent ahead, and claim plates and machines; only then is cooking ahead
    // considered.
    Move bestFor(const std::vector<int>& wishes) {
        _savingUp = isSavingUp(int(wishes.size()));
        for (const int wish : wishes) workTowards(wish);
        for (const Step& step : Cookbook) {
            // Spoken machines count here too, so nothing is begun while one is already ready or at
            // work.
            if (step.keeps && !find(step, false, Machine::Ready) && !find(step, false, Machine::Working))
                feed(step, Move::CookAhead);
        }
        for (const Machine& machine : _machines) {
            if (machine.state == Machine::Burnt) offer({Move::Rescue, machine.node, TapsToThrowAway});
            // Food in machine16 that nobody has claimed is moved to a free plate before it burns.
            const bool wouldBurn = machine.state == Machine::Ready && machine.node->name().starts_with("machine16");
            if (wouldBurn && !machine.spoken && hasRoomOn("101")) offer({Move::CookAhead, machine.node});
        }
        return _best;
    }

  private:
    void offer(const Move& move) {
        // Only a higher urgency replaces the best move, so among equals the more patient guest
        // loses. A missing node is dropped here, which spares callers the check.
        if (move.node && move.urgency > _best.urgency) _best = move;
    }

    // The furthest plate on the way to it goes on; without one, a machine begins.
    void workTowards(int wish) {
        const std::vector<const Step*> steps = stepsTo(wish);
        // Tries the finished item first, then goes backwards. For 208 with only a 206 on a plate,
        // done ends at 1, and steps[1], the 207, comes next. With no plate at all it is 0, the
        // first step.
        size_t done = steps.size();
        Plate* plate = nullptr;
        while (done > 0 && !(plate = unspokenPlate(steps[done - 1]->item))) --done;
        if (plate) plate->spoken = true;
        // While saving up, the finished plate stays claimed but isn't tapped, so no second one is
        // begun for this guest.
        if (plate && done == steps.size()) return offer({_savingUp ? Move::None : Move::Serve, plate->node});
        if (steps.empty()) return;

        const Step& step = *steps[done];
        if (step.giver.starts_with("material")) return offer({Move::Assemble, _counter.child(step.giver)});
        Machine* machine = find(step, true, Machine::Ready);
        // A machine still at work is claimed without a tap; the next guest with the same wish then
        // starts another one.
        if (!machine) machine = find(step, true, Machine::Working);
        if (!machine) return feed(step, Move::Start);
        machine->spoken = true;
        if (machine->state == Machine::Ready) takeFrom(*machine, step);
    }

    void takeFrom(const Machine& machine, const Step& step) {
        // Without a plate the food goes onto what already lies there, or straight to the guest if
        // it is a first step.
        if (step.plate.empty()) return offer({step.from ? Move::Assemble : Move::Serve, machine.node});
        if (hasRoomOn(step.plate)) return offer({Move::Assemble, machine.node});
        // With all dishes taken, a plate that no wish has claimed is thrown away to make room.
        for (const Plate& plate : _plates) {
            if (!plate.spoken && isOn(plate, step.plate)) offer({Move::Tidy, plate.node, TapsToThrowAway});
        }
    }

    void feed(const Step& step, Move::Urgency urgency) {
        // Machines without feeds, such as machine18, can't be started by a tap on a material.
        if (step.feeds.empty()) return;
        for (Machine& machine : _machines) {
            if (machine.spoken || !machine.node->name().starts_with(step.giver)) continue;
            if (machine.state != Machine::Idle && machine.state != Machine::HalfFed) continue;
            machine.spoken = true;
            return offer({urgency, _counter.child(machine.state == Machine::Idle ? step.feeds[0] : step.feeds.back())});
        }
        // One that holds what nobody wants makes room.
        Step anything = step;
        // An empty mark fits any content, so a machine12 full of "-8-" is found even when "-7-" is
        // wanted.
        anything.mark.clear();
        if (Machine* const full = find(anything, true, Machine::Ready); full && hasRoomOn(step.plate))
            offer({Move::Tidy, full->node});
    }

    Machine* find(const Step& step, bool unspoken, Machine::State state) {
        const auto found = std::ranges::find_if(_machines, [&](const Machine& machine) {
            return machine.state == state && !(unspoken && machine.spoken) &&
                   machine.node->name().starts_with(step.giver) &&
                   machine.movement.find(step.mark, 1) != std::string::npos;
        });
        return found == _machines.end() ? nullptr : &*found;
    }

    Plate* unspokenPlate(int item) {
        const auto found = std::ranges::find_if(_plates, [&](const Plate& p) { return p.item == item && !p.spoken; });
        return found == _plates.end() ? nullptr : &*found;
    }

    static bool isOn(const Plate& plate, const std::string& kind) {
        // Both "dish" and "food" have four letters, so "dish101" becomes "101".
        return plate.node->name().substr(4).starts_with(kind);
    }

    bool hasRoomOn(const std::string& kind) const {
        const std::string picture = "dish" + kind + ".png";
        // Counts the visible dishes of the kind against those that carry an item: 3 dishes and 2
        // plates leave room for one.
        return std::ranges::count_if(_counter.children(), [&](const auto& node) {
                   return pictureOf(*node) == picture;
               }) > std::ranges::count_if(_plates, [&](const Plate& plate) { return isOn(plate, kind); });
    }

    const Node& _counter;
    std::vector<Plate> _plates;
    std::vector<Machine> _machines;
    bool _savingUp = false;
    Move _best;
};

// --- Tapping --------------------------------------------------------------------------------------------------------

void tapAt(Vec2 place) {
    touches::begin({{0, place}});
    touches::end({{0, place}});
}

void takeTurn(const Node& level) {
    const Node* const shop = level.child("baseLayout");
    const Node* const counter = shop->child("frontLayout");
    // A finger shown by a tutorial has the first say, even over dialogs and windows.
    for (const Node* const hand : {counter->child("finger"), level.find("CookTutorialLayoutNew/circle/finger")}) {
        if (hand) return tapAt(hand->toWorld({0, 0}));
    }
    if (level.child("dialog") || level.child("CookTutorialLayoutNew")) return tapAt(level.contentSize().center());
    // Nothing is cooked through a window.
    if (shop->child("shieldLayer") || level.find("myLayout/shieldLayer")) return;
    for (const char* window : {"loadingPage", "AdvertisementLayout_UI", "ResultLayout_UI"}) {
        if (level.child(window)) return;
    }

    const Move move = Glance(*counter).bestFor(wishesIn(*shop));
    if (!move.node) return;
    const Rect box = utils::shownBox(*move.node);
    // Aims a little above the middle: a box from 100 with height 50 is tapped at 130. The nodes in
    // a move are children of the counter, hence its toWorld.
    const Vec2 place = counter->toWorld({box.center().x, box.y + 0.6f * box.height});
    for (int tap = 0; tap < move.taps; ++tap) tapAt(place);
}

}  // namespace

void Cook::join(Node& level) {
    level.schedule("cook", SecondsATap, [&level](float) { takeTurn(level); });
}

// Must use the same key as join(), or the turns go on.
void Cook::leave(Node& level) { level.unschedule("cook"); }

void Cook::joinEveryLevel() {
    // Only its address matters, as the owner under which the scheduler keeps the task.
    static const char everywhere = 0;
    // The weak pointer remembers the last level without keeping it alive. Once that one is gone,
    // lock() gives null, so a new level is joined even at the same address, while one that was
    // left isn't joined again.
    scheduler::schedule(&everywhere, "joinEveryLevel", 0.5f, [joined = std::weak_ptr<Node>()](float) mutable {
        gameScene* const level = gameScene::_instance;
        if (!level || joined.lock().get() == level) return;
        joined = level->weak();
        join(*level);
    });
}
