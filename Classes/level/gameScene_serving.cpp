// How something that is ready reaches a customer: by a tap, by itself, or by a prop.
#include "engine/base/Log.h"
#include "frame/basics/Later.h"
#include "frame/globals/LevelPlay.h"
#include "frame/services/AudioMgr.h"
#include "kitchen/GameMgr.h"
#include "kitchen/classic/MachineState.h"
#include "kitchen/classic/Plates.h"
#include "kitchen/classic/machineUtils.h"
#include "level/Props.h"
#include "level/gameScene.h"

namespace {

// How long _serving stays true after a customer was found. While it is set, autoSubmitTimeOut
// hands over no further plate.
constexpr float ServingSeconds = 1 / 6.f;

// The picture's name is the item ID followed by the index of the order: item 1001 as the second
// order is "10011", so two wishes for the same item stay apart. Callers must expect null, as when
// the bubble has gone. The index must be valid, because the order is read before the bubble is
// looked at.
Node* orderPicture(const CustomerClass& customer, int order) {
    const std::shared_ptr<Node> bubble = customer.bubble.lock();
    const std::string name = std::to_string(customer.orders[size_t(order)]->itemID) + std::to_string(order);
    return bubble ? bubble->child(name) : nullptr;
}

// The slot is a pointer to a member, so the caller chooses which of the plate's sounds is meant.
// "", "0" and "null" count as no sound.
void playPlateSound(const DishClass& dish, std::string gameMachineVolumeName::*slot) {
    if (dish.sounds && !isOneOf((*dish.sounds).*slot, "", "0", "null"))
        AudioMgr::playEffect((*dish.sounds).*slot + ".mp3");
}

}  // namespace

// --- The classic kitchen --------------------------------------------------------------------------------------------

// The item comes from the machine or from the plate; the other is null.
bool gameScene::findCustomerOrder(MachineClass* machine, const std::string& item, DishClass* dish) {
    log::debug("findCustomerOrder ************** ID %s", item);
    if (_customers.empty()) return false;
    const CustomerPtr customer = mostImpatient(_customers, 1, item);
    if (machine) playAnswer(*machine, customer != nullptr);
    // Up to here only the machine's answer has been played, so a caller that gets false still has
    // its item and nothing was counted.
    if (!customer) return false;

    _serving = true;
    utils::runInDelay([this] { _serving = false; }, ServingSeconds, this);
    g_firstOrderSatisfied = true;

    // Dereferenced without a test: this relies on mostImpatient, which was given the item,
    // returning only customers with an open order for it.
    const int order = *openOrderOf(*customer, item);
    const std::shared_ptr<Node> picture = _pictures.inKitchen(item);
    if (dish) {
        // The plate's scale is a share of the screen height and is turned into a factor for the
        // picture: 0.1 on a screen 1000 high with a picture 200 high gives 0.5.
        flyToBubble(picture, dish->position, dish->scale * visibleSize().height / picture->height(), *customer, order);
    } else if (const prepareOrder* const prepared = _pictures.prepared(item); prepared && machine->skeleton) {
        flyToBubble(picture, machine->skeleton->position(), prepared->scale, *customer, order);
    }
    // Done at once, while the picture is still flying, and also when a machine had no picture to
    // send.
    markServed(customer, order);
    return true;
}

// Gives what lies on the plate to a customer and empties the plate on success. Item 0 means an
// empty plate and fails without a sound. `automatic` only silences the refusal when nobody wants
// the item.
bool gameScene::satisfyOrder(DishClass& dish, bool automatic) {
    if (dish.itemID == 0) return false;
    log::debug("satisfyOrder item ID %d", dish.itemID);
    if (!findCustomerOrder(nullptr, std::to_string(dish.itemID), &dish)) {
        if (!automatic) playPlateSound(dish, &gameMachineVolumeName::fail2);
        return false;
    }
    if (dish.sounds) _taps.restart();
    playPlateSound(dish, &gameMachineVolumeName::stage2);
    emptyPlate(dish);
    return true;
}

void gameScene::flyToBubble(std::shared_ptr<Node> picture, Vec2 from, float scale, const CustomerClass& customer,
                            int order) {
    const Canvas c(*_base);
    const Vec2 corner = c.point(bubbleCorner(customer.slot));
    // The bubble's corner plus the place of this order among all orders of the customer, served
    // ones included.
    const Vec2 target = corner + c.point(placeInBubble(size_t(order), customer.orders.size()));
    log::debug("customer lay pos %0.2f,%0.2f", corner.x, corner.y);
    log::debug("itemPosInB lay pos %0.2f,%0.2f", target.x, target.y);
    c.fit(*picture, 0.1f);
    picture->setPosition(from);
    // Both actions run side by side: swelling and shrinking take 0.1 s each, together as long as
    // the flight. Then the picture fades and removes itself.
    picture->runAction(sequence(scaleTo(0.1f, 1.2f * scale), scaleTo(0.1f, scale)));
    picture->runAction(sequence(moveTo(0.2f, target), fadeOut(0.1f), removeSelf()));
    _base->addChild(std::move(picture), WindowZ);
}

// Hands over one plate at most: the loop ends with the first success, or at once while _serving is
// set from an earlier one. The machines get their turn in either case.
void gameScene::autoSubmitTimeOut() {
    if (!g_game_playing || !works(Prop::AutoSubmit)) return;
    for (const auto& plate : _plates) {
        if (_serving || satisfyOrder(*plate, true)) break;
    }
    machineUtils& rules = *machineUtils::getInstance();
    for (const auto& machine : _machines) {
        if (!machine->hasItem) continue;
        // These two types are left wholly to limitMachine. For the others a customer is looked for
        // only if touchMachine returned false, and touchMachineFoundCustomerNeed follows only once
        // an order has been served.
        if (isOneOf(machine->machineType, "limitMachine", "limitMachine1")) {
            rules.limitMachine(*machine->record, *machine, true);
        } else if (!rules.touchMachine(*machine, true) && findCustomerOrder(machine.get(), machine->itemID, nullptr)) {
            rules.touchMachineFoundCustomerNeed(*machine, true);
        }
    }
}

// --- The kitchen of states ------------------------------------------------------------------------------------------

void gameScene::satisfyCustomerOrder1(const CustomerPtr& customer, Sprite* flying, const std::string& item) {
    log::debug("提交了订单");
    const std::optional<int> order = openOrderOf(*customer, item);
    const Node* const wish = order ? orderPicture(*customer, *order) : nullptr;
    if (flying && wish) {
        const float scale = flying->scale();
        // The wish hangs under another parent, so its origin goes through world space into that of
        // the sprite's parent, where moveTo counts.
        const Vec2 target = flying->parent()->toLocal(wish->toWorld({0, 0}));
        flying->runAction(sequence(scaleTo(0.05f, 1.2f * scale), scaleTo(0.05f, scale),
                                   spawn(moveTo(0.2f, target), scaleTo(0.2f, scale / 2)), removeSelf()));
    } else if (flying) {
        // Without a wish to fly to, the sprite has to go here, or it would stay on the counter.
        flying->removeFromParent();
    }
    if (order) markServed(customer, *order);
}

// --- Either ---------------------------------------------------------------------------------------------------------

void gameScene::markServed(const CustomerPtr& customer, int order) {
    // Counted before this order is ticked off, so more than 1 means that something is left to
    // serve. With two open orders the patience is refilled, with the last one it isn't. Setting
    // `served` earlier would shift that by one.
    if (openOrders(*customer) > 1) customer->patience = customer->fullPatience;
    showPatience(*customer);
    addCombo(*customer);
    ++g_finishedCups;
    customer->orders[size_t(order)]->served = true;
    doSatisfyOrderAni(customer, order);
}

void gameScene::doSatisfyOrderAni(const CustomerPtr& customer, int order) {
    // Runs after this method has returned, so it keeps its own copy of the CustomerPtr.
    const auto tickedOff = [this, customer] {
        AudioMgr::playEffect("se_cookAnima_peopGetFood_tolvane.mp3");
        refreshCustomerNeedLayer(customer);
    };
    Node* const wish = orderPicture(*customer, order);
    // There is nothing to animate, but the sound and the refresh of the wishes are still due.
    if (!wish) return utils::runInDelay(tickedOff, 0, this);
    log::debug("093002 do doSatisfyOrderAni %d itemID %d", customer->customerID,
               customer->orders[size_t(order)]->itemID);
    wish->runAction(sequence(scaleBy(0.1f, 1.1f), fadeOut(0.1f), removeSelf()));

    const Canvas c(*wish->parent());
    // Canvas counts in its own units, hence the division. The tick takes 0.1 + 0.1 + 0.05 = 0.25 s
    // before tickedOff refreshes the wishes; by then the wish itself, which takes 0.2 s, has gone.
    c.picture("finishedSpr", "game_success.png",
              {.at = wish->position() / c.unit(), .height = 0.07f, .z = 9, .opacity = 0})
        .runAction(sequence(fadeIn(0.1f), scaleBy(0.1f, 1.1f), fadeOut(0.05f), call(tickedOff), removeSelf()));
}

// --- Props ----------------------------------------------------------------------------------------------------------

void gameScene::useFormerItem(int prop) {
    if (std::ranges::count(Prop::Lasting, prop) > 0) _propsAtWork.insert(prop);
    if (prop == Prop::NeverSpoil) addUnboildTimer();
    tellMachineRules();
    if (!useNewSystem()) return;
    // Both settings are passed on whichever prop was used, so using one doesn't reset the other.
    GameMgr::getInstance()->setInstantComplete(works(Prop::InstantComplete));
    GameMgr::getInstance()->setUnboiled(works(Prop::NeverSpoil));
}

void gameScene::useInnerItem(int prop) {
    AudioMgr::playEffect("se_cookAnima_newFood_tolvane.mp3");
    if (prop == Prop::CalmAll) restoreAllCustomerPatience();
    if (prop == Prop::CalmOne) restoreOneCustomerPatience();
    if (prop == Prop::ServeOne) satisfyCustomerOrderByInnerItem(false);
}

// Slots 0 to 3 choose from the list. Anything else, a negative number included since it becomes
// huge as size_t, falls back to the first. The prop is returned so that actForGuide can note it as
// chosen.
int gameScene::guideUseProp(int slot) {
    constexpr std::array props{Prop::DoubleCoins, Prop::InstantComplete, Prop::NeverSpoil, Prop::AutoSubmit};
    const int prop = props[size_t(slot) < props.size() ? size_t(slot) : 0];
    useFormerItem(prop);
    return prop;
}

void gameScene::satisfyCustomerOrderByInnerItem(bool onlyOne) {
    CustomerPtr customer = mostImpatient(_customers, 1);
    if (!customer) customer = mostImpatient(_customers, 0);
    // Called even if both searches found nobody; it then gets a null customer.
    showPropAt(Prop::ServeOne, customer);
    if (!customer) return;
    for (size_t i = 0; i < customer->orders.size(); ++i) {
        // Marks the order and tells in the same step whether it was marked before, so orders
        // served earlier don't count again for combo and cups.
        if (std::exchange(customer->orders[i]->served, true)) continue;
        addCombo(*customer);
        g_firstOrderSatisfied = true;
        ++g_finishedCups;
        doSatisfyOrderAni(customer, int(i));
        if (onlyOne) break;
    }
    // This way doesn't go through markServed: the patience isn't refilled, and `waiting` is set
    // here, to false once no order is open.
    customer->waiting = openOrders(*customer) > 0;
}
