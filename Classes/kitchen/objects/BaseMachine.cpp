/*
 * Runs a machine's cycle as events that it sends to itself: entering "working" schedules
 * "workFinish", and entering "workingFinish" schedules "outTime" if the product can spoil. The
 * delays are tagged actions on the machine's figure, so pausing the figure holds them, and a
 * machine without a figure gets neither event. The rings run beside them for the same seconds and
 * are display only. A tap offers the product to waiting objects first, then to a customer.
 */
#include "kitchen/objects/BaseMachine.h"

#include "frame/basics/Later.h"
#include "kitchen/GameMgr.h"

namespace {

constexpr int WorkTag = 2681;
constexpr int BoilTag = 1519;
constexpr int StateTrack = 1;
constexpr float AtOnce = 0.01f;

}  // namespace

void BaseMachine::Ring::show(bool shown) const {
    if (base) base->setVisible(shown);
    if (timer) timer->setVisible(shown);
}

void BaseMachine::Ring::showEmpty() const {
    show(true);
    if (!timer) return;
    // A fill that is still running would go on overwriting the 0.
    timer->stopAllActions();
    timer->setPercent(0);
}

void BaseMachine::Ring::run(float seconds) const {
    showEmpty();
    if (timer) timer->runAction(progressFromTo(seconds, 0, 100));
}

void BaseMachine::setParent(Node& kitchen, const GameData& record) {
    Skeleton* const figure =
        canvas(kitchen).figure(nodeName("machine", record), "machine" + record.ID, "", place(record));
    if (!figure) return;
    spine = figure->shared<Skeleton>();
    // Taken from y, which the flip leaves alone; only the x scale carries the mirroring.
    scaleFactor = figure->scaleY();
    flipX = record.isFlipX;
    if (flipX) figure->setScaleX(-scaleFactor);
    const std::string idle = std::to_string(viewLevel) + "-empty";
    if (figure->hasAnimation(idle)) figure->setAnimation(StateTrack, idle, true);
}

// --- Work ------------------------------------------------------------------------------------------------------------

void BaseMachine::bindEvents() {
    bindCycle();
    callbacks["enter_boiled"] = [this] { enter_boiled(); };
}

// Numbered states share the same handlers: with "2", "enter_working2" also calls enter_working().
void BaseMachine::bindCycle(const std::string& number) {
    callbacks["enter_working" + number] = [this] { enter_working(); };
    callbacks["leave_working" + number] = [this] { leave_working(); };
    callbacks["enter_workingFinish" + number] = [this] { enter_workingFinish(); };
    callbacks["leave_workingFinish" + number] = [this] { leave_workingFinish(); };
}

// `event` is kept as a bare pointer until the delay ends, so pass a string literal. The weak
// pointer lets the machine go in the meantime.
void BaseMachine::sendLater(const char* event, float seconds, int tag) {
    const auto send = [self = weak_from_this(), event] {
        if (const auto machine = self.lock()) machine->onEvent(event);
    };
    if (spine) utils::runInDelay(send, seconds, spine.get(), tag);
}

void BaseMachine::enter_working() {
    if (spine) spine->stopActions(WorkTag);  // of a cycle that something cut short
    // Even instant work waits a moment: an event sent from within an enter callback would be
    // looked up under the old state, and the change in progress would then overwrite its result.
    if (instantComplete) return sendLater("workFinish", AtOnce, WorkTag);
    sendLater("workFinish", workingTime, WorkTag);
    workingRing.run(workingTime);
}

void BaseMachine::leave_working() { workingRing.show(false); }

void BaseMachine::enter_workingFinish() {
    if (!canBild) return;
    // No "outTime" is scheduled in this case; the ring is shown but stays empty.
    if (GameMgr::getInstance()->getUnboiled()) return boilRing.showEmpty();
    sendLater("outTime", boilTime, BoilTag);
    boilRing.run(boilTime);
}

void BaseMachine::leave_workingFinish() {
    boilRing.show(false);
    // Otherwise the old "outTime" could arrive while the next product is waiting.
    if (spine) spine->stopAction(BoilTag);
}

void BaseMachine::enter_boiled() { GameMgr::getInstance()->notiBoiled(); }

void BaseMachine::setUnBoiled() {
    if (!canBild) return;
    if (spine) spine->stopAction(BoilTag);
    if (boilRing.timer) boilRing.timer->setVisible(false);
    if (!boilRing.base) return;
    Sprite& badge = *boilRing.base;
    // Measured before the swap, so that the new picture gets the same height on screen: 40 points
    // for a picture 80 high gives a scale of 0.5.
    const float tall = badge.boundingBox().height;
    badge.setPicture("milkTeaLayout_neverBad.png");
    badge.setScale(tall / badge.height());
}

std::array<Node*, 3> BaseMachine::clocks() const {
    return {spine.get(), boilRing.timer.get(), workingRing.timer.get()};
}

// The figure holds the pending events and the timers hold their fills, so all must stop together
// or the rings drift away from the events.
void BaseMachine::pause() {
    for (Node* const clock : clocks()) {
        if (clock) clock->pause();
    }
}

void BaseMachine::resume() {
    for (Node* const clock : clocks()) {
        if (clock) clock->resume();
    }
}

// --- Taps ------------------------------------------------------------------------------------------------------------

void BaseMachine::deliver(const std::string& event) {
    currentProduct = getCurProduct();
    if (handOn(currentProduct, event, currentProduct, productNum)) {
        // serve() sends this event itself, so a product that is taken leaves by one "takeProduct"
        // either way.
        onEvent("takeProduct");
    } else if (!serve()) {
        playInvalidSound();
    }
}

void BaseMachine::onClick() {
    if (state == "workingFinish") deliver("getProduct");
    clickAnim();
}

bool BaseMachine::drop() {
    if (state != "boiled") return false;
    onEvent("drop");
    return true;
}

// --- Look ------------------------------------------------------------------------------------------------------------

void BaseMachine::updateView(const std::string& oldState, const std::string& newState) {
    const std::string& animation = detail(state).anim;
    if (spine && !animation.empty()) {
        // "0" stands for the state's own name: look 2 in "working" gives "2-working". An empty
        // entry leaves the running animation alone.
        const std::string name = std::to_string(viewLevel) + "-" + (animation == "0" ? state : animation);
        const bool plays = spine->setAnimation(StateTrack, name, true);
        // One turn of the working animation lasts as long as the work.
        spine->setTimeScale(plays && state == "working" ? spine->duration(name) / workingTime : 1);
    }
    for (const auto& attachment : attachments) attachment->updateView(oldState, newState);
}

Sprite* BaseMachine::createProductSpr() {
    if (!spine || currentProduct == "0") return nullptr;
    // The name without a level comes first: product 12 at level 2 tries "item12.png", then
    // "item12-2.png".
    std::string picture = "item" + currentProduct + ".png";
    if (!frames::has(picture)) picture = "item" + currentProduct + "-" + std::to_string(lv) + ".png";
    if (!frames::has(picture)) return nullptr;
    return &canvas(*spine->parent())
                .picture(currentProduct, picture,
                         {.at = spine->position() / height(),
                          .height = 0.15f,
                          .anchor = GameItemDataMgr::getInstance()->getAPById(currentProduct),
                          .z = 100});
}
