// Customers walk in, show what they want, run out of patience and walk out.
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/player/Picks.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Canvas.h"
#include "level/Props.h"
#include "level/gameScene.h"
#include "levelui/TopMidResourceLayout_UI.h"
#include "levelui/TopRightMidResourceLayout_UI.h"

namespace {

// In canvas units, like all places here. Bubbles and figures are both set off from these values:
// in slot 0 the figure stands at 0.2 and the bubble's corner at 0.25. A larger `CounterSlots`
// needs more entries, or the new slots would lie at 0.
constexpr std::array<float, CounterSlots> SlotX{0.3f, 0.65f, 1.1f, 1.45f};
constexpr float SlotY = 0.6f, FeetY = 0.4f, RightEdge = 16.f / 9;
// The whole width of 16:9 takes five seconds.
constexpr float WalkingSpeed = 1.778f / 5;  // a second
constexpr float FigureScale = 0.0002125f;
constexpr int WalkingZ = 2, StandingZ = 4;
constexpr int MostOrders = 16;
constexpr int LongestPatience = 24 * 60 * 60;  // seconds
constexpr int LoyaltyFromLesson = 100, Loyalty = 70;

float standingX(int slot) { return SlotX[size_t(slot)] - 0.1f; }
bool isOuter(int slot) { return slot == 0 || slot == CounterSlots - 1; }

// The figures are drawn looking to the left.
ActionPtr walk(Node& figure, float fromX, float toX, int steps) {
    // The hops fill the walk exactly: 2 * `steps` halves last as long as the move, so `steps` must
    // be at least 1. From 0 to 0.2 takes 0.2 / 0.3556 = 0.56 seconds, with one step 0.28 up and
    // 0.28 down.
    const float unit = unitHeight(), seconds = std::abs(toX - fromX) / WalkingSpeed, half = seconds / float(2 * steps);
    // Takes only the size of the present scale, so it works for a figure that is already mirrored.
    // Walking right, `fromX - toX` is negative and the figure is turned. This happens at once, not
    // when the action starts.
    figure.setScaleX(std::copysign(figure.scaleX(), fromX - toX));
    const Vec2 up{0, 0.03f * unit};
    return spawn(moveBy(seconds, {(toX - fromX) * unit, 0}),
                 repeat(sequence(moveBy(half, up), moveBy(half, -up)), steps));
}

// Changes only what is seen. `customer.mood` stays as it was, which is enough for somebody who is
// leaving.
void showMood(const CustomerClass& customer, const char* animation) {
    if (!customer.figure) return;
    customer.figure->clearTracks();
    customer.figure->resetPose();
    customer.figure->setAnimation(0, animation, true);
}

// Stores the mood as well, because `reduceAllCustomerPatience` tells by it whether the anger has
// already been counted.
void setMood(CustomerClass& customer, const char* mood) {
    customer.mood = mood;
    showMood(customer, mood);
}

std::string voice(const CustomerClass& customer, const char* mood) {
    return "vo_Customer_" + std::to_string(customer.customerID) + "_" + mood + "_tolvane.mp3";
}

const char* gaugePicture(float percent) {
    // The bound itself belongs to the worse picture. `reduceAllCustomerPatience` compares in the
    // same way, so the red gauge and the anger come together.
    if (percent <= AngryPercent) return "orderLayout_patienceRed.png";
    return percent <= UneasyPercent ? "orderLayout_patienceYellow.png" : "orderLayout_patienceGreen.png";
}

void addGauge(const Canvas& c, std::string name, const char* picture, float percent, const Canvas::Spec& spec) {
    ProgressTimer& gauge = c.put(std::move(name), ProgressTimer::create(picture, ProgressTimer::Kind::Bar), spec);
    // Fills from the bottom upwards: the bar changes in height only.
    gauge.setMidpoint({0, 0});
    gauge.setBarRate({0, 1});
    gauge.setPercent(percent);
}

void furnishBubble(const Canvas& c, const CustomerClass& customer) {
    c.picture("customerNeedSpr", "orderLayout_orderBase22.png", {.at = {c.middle().x, 0.129f}, .height = 0.257f});
    if (g_tutorialIndex > LoyaltyFromLesson) {
        constexpr Vec2 at{0.132f, 0.258f};
        c.picture("loyaltyBrownSpr", "orderLayout_loyaltyBase.png", {.at = at, .height = 0.038f, .z = 1});
        addGauge(c, "loyaltyRedSpr", "orderLayout_loyaltyRed.png", Loyalty, {.at = at, .height = 0.036f, .z = 2});
        c.with({Fonts::Title, 10})
            .text("loyaltyLabel3", std::to_string(Loyalty) + "%",
                  {.at = {0.218f, 0.257f}, .height = 0.03f, .anchor = {1, 0.5f}, .z = 3, .outline = {1, {94, 63, 51}}});
    }
    constexpr Vec2 at{0.17f, 0.124f};
    const float percent = patiencePercent(customer);
    c.picture("customerPatienceBaseSpr", "orderLayout_customerPatienceBase.png", {.at = at, .height = 0.222f, .z = 3});
    // `showPatience` finds the gauge by this name, so the two must be changed together.
    addGauge(c, "progress" + std::to_string(customer.customerID), gaugePicture(percent), percent,
             {.at = at, .height = 0.214f, .z = 4});
    c.picture("greatIcon", "orderLayout_greatIcon.png", {.at = at, .height = 0.05f, .z = 5});
}

}  // namespace

// The slot must lie within `SlotX`; nothing is tested here.
Vec2 gameScene::bubbleCorner(int slot) { return {SlotX[size_t(slot)] - 0.05f, SlotY}; }

// Keeps up to three orders centred on 0.13: one stands there, two at 0.1675 and 0.0925, three at
// 0.205, 0.13 and 0.055.
Vec2 gameScene::placeInBubble(size_t order, size_t orders) {
    constexpr float Top = 0.205f, Step = 0.075f;
    const float first = orders == 1 ? Top - Step : orders == 2 ? Top - Step / 2 : Top;
    return {0.105f, first - Step * float(order)};
}

// --- Coming ---------------------------------------------------------------------------------------------------------

bool gameScene::hasRoomForCustomer() const {
    // Under a time limit customers come without end. Those who are walking out still take up room,
    // since they stay in `_customers` until they are gone.
    const bool moreToCome = g_game_limitType == Limit::Customers && _customersCreated < customerTotal;
    return _customers.size() < CounterSlots && (g_game_limitType == Limit::Time || moreToCome);
}

void gameScene::customerAppearSchedule() {
    if (!g_game_playing) return stopArrivals();
    // Counted only after the customer was made, because `nextOrders` uses the old count as its
    // index. An attempt that fails counts for nothing, and the next call tries again.
    if (hasRoomForCustomer() && createCustomer()) ++_customersCreated;
}

bool gameScene::createCustomer() {
    CustomerClass customer{.fullPatience = _patience, .patience = _patience};
    // The first customer of a lesson orders just the recipe being taught, stands there without
    // walking in, and stops play. `_lessonHasCustomer` keeps this from happening twice.
    if (_cookTutorial && !std::exchange(_lessonHasCustomer, true)) {
        customer.customerID = _lessonRecipe == 1002 ? 3 : drawFrom(_pool).value_or(1);
        addCustomer(customer, {_lessonRecipe}, false);
        g_game_playing = false;
        return true;
    }
    if (!g_game_playing) return false;

    const std::optional<int> slot = drawSlot(_customers);
    const std::vector<int> items = nextOrders();
    const std::optional<int> id = drawCustomer(_pool, _customers);
    // Nothing has been changed up to here, so a full counter, an empty pool or a lack of orders
    // loses nobody.
    if (!slot || !id || items.empty()) return false;
    // Out of the pool until he has walked out. The names of the bubble, figure and gauge are made
    // of the ID, so the same customer should not be there twice.
    std::erase(_pool, *id);
    customer.slot = *slot;
    customer.customerID = *id;
    addCustomer(customer, items, true);
    return true;
}

std::vector<int> gameScene::nextOrders() const {
    const int count = std::clamp(table::toInt(probProduceMachine(g_game_orderProb)), 1, MostOrders);
    if (g_game_info != "0") {
        // Customers of lessons use up no fixed order: with three created and one lesson finished,
        // the index is 2. A negative difference becomes a huge number and, like the end of the
        // list, leads to drawn orders.
        const auto next = size_t(_customersCreated - _lessonsFinished);
        return next < _fixedOrders.size() ? itemsOf(_fixedOrders[next], "-") : drawOrders(g_game_orderList, count);
    }
    if (count == 1 || useNewSystem()) return drawOrders(g_game_orderList, count);
    // Several orders at once are drawn from the dishes that `unfixedDishes` leaves; if that gives
    // none, a single one comes from the whole list.
    const std::vector<int> items = drawOrders(unfixedDishes(g_game_orderList, _recipes), count);
    return items.empty() ? drawOrders(g_game_orderList, 1) : items;
}

void gameScene::createCustomerByOrderList(int customerID, int slot, const std::string& orders, int fullPatience,
                                          int patience) {
    // Any other slot would reach beyond `SlotX`.
    if (slot < 0 || slot >= CounterSlots) return;
    if (customerID == -1) customerID = drawFrom(_pool).value_or(1);
    addCustomer({.slot = slot, .customerID = customerID, .fullPatience = fullPatience, .patience = patience},
                itemsOf(orders, ","), false);
    g_game_playing = false;
    // Counts like an ordinary arrival, towards the limit as well as for the index in `nextOrders`.
    ++_customersCreated;
}

// The patience may be any number that the server or a table names.
void gameScene::addCustomer(CustomerClass customer, const std::vector<int>& items, bool walk) {
    // A negative number becomes 0, which still lasts until the next call of
    // `reduceAllCustomerPatience`. The two values are bounded separately and not compared.
    customer.fullPatience = std::clamp(customer.fullPatience, 0, LongestPatience);
    customer.patience = std::clamp(customer.patience, 0, LongestPatience);
    for (const int item : items) customer.orders.push_back(std::make_shared<OrderClass>(OrderClass{item}));
    const auto added = std::make_shared<CustomerClass>(std::move(customer));
    // Has to come before `createCustomerMove`: somebody without orders and without a figure is
    // finished and erased within that call, and would stay for good if he were added afterwards.
    _customers.push_back(added);
    createCustomerMove(added, walk);
}

void gameScene::createCustomerMove(const CustomerPtr& customer, bool walksIn) {
    const std::string id = std::to_string(customer->customerID);
    // Slots 0 and 1 are entered from the left edge, 2 and 3 from the right, so each takes the
    // shorter way.
    const bool fromLeft = customer->slot < CounterSlots / 2;
    const float edge = fromLeft ? 0 : RightEdge, place = standingX(customer->slot);
    Skeleton* const figure = Canvas(*_base).figure("cusAni" + id, "customer_" + id, "normal",
                                                   {.at = {walksIn ? edge : place, FeetY},
                                                    .z = walksIn ? WalkingZ : StandingZ,
                                                    .mirrored = fromLeft,
                                                    .scale = FigureScale});
    if (figure) {
        customer->figure = figure->shared<Skeleton>();
        for (const auto& [from, to] : {std::pair("normal", "angry"), {"normal", "happy"}, {"angry", "happy"}})
            figure->setMix(from, to, 0.3f);
    }
    // Without a figure the customer still gets his bubble and can be served.
    if (!figure || !walksIn) return createCustomerNeedLayer(customer);

    // Keeps `customerLeaveAni` from starting a second walk on top of this one.
    customer->walking = true;
    figure->runAction(sequence(walk(*figure, edge, place, isOuter(customer->slot) ? 1 : 2), call([this, customer] {
                                   AudioMgr::playEffect("se_cookAnima_peopDemand_tolvane.mp3");
                                   customer->walking = false;
                                   customer->figure->setZ(StandingZ);
                                   createCustomerNeedLayer(customer);
                               })));
}

void gameScene::createCustomerNeedLayer(const CustomerPtr& customer) {
    Layout& bubble = Canvas(*_base).box(
        "customer" + std::to_string(customer->customerID),
        {.at = bubbleCorner(customer->slot), .height = 0.279f, .width = 0.221f, .anchor = {0, 0}, .z = StandingZ});
    bubble.setScale(0.8f);
    bubble.runAction(sequence(scaleTo(0.1f, 1.2f), scaleTo(0.05f, 1)));
    // Bubble and `waiting` are set before the orders are looked at, since
    // `customerFinishOrderReward` clears the one and shrinks the other, and the limit is counted
    // off only through the bubble. Patience runs from here, not from the entrance.
    customer->bubble = bubble.weak();
    customer->waiting = true;
    startMachines();
    if (customer->orders.empty()) return customerFinishOrderReward(customer);

    const Canvas c(bubble);
    furnishBubble(c, *customer);
    for (size_t i = 0; i < customer->orders.size(); ++i) {
        const std::string item = std::to_string(customer->orders[i]->itemID);
        const Vec2 at = placeInBubble(i, customer->orders.size());
        // The index keeps the names apart when a dish is ordered twice: item 1001 gives "10010"
        // and "10011".
        if (Node* const picture = bubble.addChild(_pictures.inBubble(item), 9, item + std::to_string(i))) {
            picture->setPosition(c.point(at));
            adjustSpecialFoodPos(*picture, _pictures.prepared(item)->frameName);
        }
        if (_customersCreated == 1 && _cookTutorial)
            c.picture("circleOutter", "GuideLayout_pointRound23.png", {.at = at, .height = 0.4f, .z = WindowZ});
    }
}

// --- Waiting --------------------------------------------------------------------------------------------------------

void gameScene::showPatience(const CustomerClass& customer) {
    const std::shared_ptr<Node> bubble = customer.bubble.lock();
    auto* const gauge =
        bubble ? bubble->child<ProgressTimer>("progress" + std::to_string(customer.customerID)) : nullptr;
    // Somebody who is still walking in has no bubble, so there is nothing to show yet.
    if (!gauge) return;
    gauge->setPicture(gaugePicture(patiencePercent(customer)));
    gauge->setPercent(patiencePercent(customer));
}

void gameScene::reduceAllCustomerPatience() {
    if (_propColumn->isHelpDue()) return;
    // Goes through a copy, because a customer without a figure is erased from `_customers` as soon
    // as he leaves.
    for (const auto& customer : RefList<CustomerClass>(_customers)) {
        if (!customer->waiting) continue;
        --customer->patience;
        showPatience(*customer);
        // The mood lets the count and the sounds come once per fit of anger. When it has been set
        // back to normal, the same customer can be counted again.
        if (patiencePercent(*customer) <= AngryPercent && customer->mood != "angry") {
            ++g_game_totalAngryNum;
            _goalPanel->changeGoal();
            AudioMgr::playEffect("se_cookAnima_peopImpatient_tolvane.mp3");
            AudioMgr::playEffect(voice(*customer, "Angry"));
            AudioMgr::playEffect("se_" + std::to_string(customer->customerID) + "_angry.mp3");
            setMood(*customer, "angry");
        }
        // Below 0, not at 0: a patience of 30 lasts 30 calls, and the customer leaves at the 31st.
        if (customer->patience < 0) customerLeaveEvent(customer);
    }
}

void gameScene::refreshCustomerNeedLayer(const CustomerPtr& customer) {
    if (customer->finished) return;
    // A partly served customer calms down to look at, but his patience is not touched here.
    openOrders(*customer) > 0 ? setMood(*customer, "normal") : customerFinishOrderReward(customer);
}

void gameScene::restorePatience(CustomerClass& customer) const {
    if (customer.finished) return;
    // Must come before the refill, as it asks how low the patience had sunk.
    if (float(customer.patience) * 100 <= AngryPercent * float(_patience)) setMood(customer, "normal");
    if (openOrders(customer) > 0) customer.patience = customer.fullPatience;
    showPatience(customer);
}

void gameScene::restoreAllCustomerPatience() {
    for (const auto& customer : _customers) restorePatience(*customer);
    showPropAt(Prop::CalmAll, nullptr);
}

void gameScene::restoreOneCustomerPatience() {
    // With nobody to calm, the prop is still shown, in the middle of the screen.
    const CustomerPtr customer = mostImpatient(_customers, 0);
    if (customer) restorePatience(*customer);
    showPropAt(Prop::CalmOne, customer);
}

void gameScene::showPropAt(int prop, const CustomerPtr& customer) {
    // Follows the standing places roughly: 0.2 for slot 0, 1.37 for slot 3, where the figure
    // stands at 1.35. Without a customer it is the centre, 0.889 being half of 16 / 9.
    const Vec2 at = customer ? Vec2{0.2f + 0.39f * float(customer->slot), 0.875f} : Vec2{0.889f, 0.5f};
    _propColumn->propAction2(prop, at);
}

// --- Going ----------------------------------------------------------------------------------------------------------

void gameScene::customerLeaveEvent(const CustomerPtr& customer) {
    AudioMgr::playEffect("se_cookAnima_peopAnger_tolvane.mp3");
    // What was served is paid before the broken rule is reported, because `calculateCoinEarned`
    // gives nothing once the phase is `Over`.
    customerFinishOrderReward(customer);
    failBy(Fail::CustomerLeft);
}

void gameScene::customerLeaveAni(const CustomerPtr& customer, bool happy) {
    // `happy` is only the caller's wish: `customerFinishOrderReward` passes true even for those
    // who ran out of patience, and an open order turns it to false.
    happy &= openOrders(*customer) == 0;
    if (happy) AudioMgr::playEffect(voice(*customer, "Happy"));
    showMood(*customer, happy ? "happy" : "angry");
    if (std::exchange(customer->walking, true)) return;

    // Only now does the slot become free and the customer can be drawn again. The lambda holds its
    // own pointer, so he outlives his removal from the list.
    const auto gone = [this, customer] {
        std::erase(_customers, customer);
        _pool.push_back(customer->customerID);
    };
    if (!customer->figure) return gone();
    customer->figure->setZ(WalkingZ);  // behind the bubbles of those who wait
    // All but the last slot leave to the right. From slot 0 that is 1.578 / 0.3556 = 4.4 seconds,
    // and with the second of delay the place stays taken for about 5.4.
    const float edge = customer->slot == CounterSlots - 1 ? 0 : RightEdge;
    // `walk` turns the figure while the action is being built, so he already faces his way out
    // during the delay.
    ActionPtr way = walk(*customer->figure, standingX(customer->slot), edge, isOuter(customer->slot) ? 2 : 1);
    customer->figure->runAction(sequence(delay(1), std::move(way), call(gone), removeSelf()));
}

void gameScene::customerAllLeave() {
    for (const auto& customer : RefList<CustomerClass>(_customers)) {
        const std::shared_ptr<Node> bubble = customer->bubble.lock();
        // Passes over those still walking in, who have no bubble, and those already paid. The
        // others go without pay and without being counted off the limit.
        if (!bubble || customer->finished) continue;
        bubble->runAction(sequence(scaleTo(0.2f, 0.8f), removeSelf()));
        if (customer->figure) customerLeaveAni(customer, false);
    }
}
