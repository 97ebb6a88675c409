/*
 * Runs a built kitchen: start, pause, taps, props, and the search for who takes a product.
 * gameStart has to come before update does anything, and it wakes the objects through the event
 * "init". Objects ask here who needs what they hold, and what happens goes back to the level
 * through its callbacks. Lessons reach single objects by the names of their nodes, even before the
 * start.
 */
#include "engine/base/Log.h"
#include "engine/stage/Scheduler.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelPlay.h"
#include "kitchen/GameMgr.h"

namespace {

constexpr double QuickTap = 0.2;  // seconds after the one before

// A copy, for the callback may drop the kitchen and itself with it.
void run(std::function<void()> callback) {
    if (callback) callback();
}

}  // namespace

void GameMgr::gameStart() {
    if (started) return;
    // Goes through a copy, since an object may change the list while it reacts. started turns true
    // only afterwards, so getUnboiled still answers true during these events.
    for (const auto& object : RefList<GameObject>(gameObjects)) object->onEvent("init");
    started = true;
}

void GameMgr::update(float) {
    if (!started) return;
    // The copy keeps the objects alive and the loops intact, even if one of them leads to clear.
    const RefList<GameObject> objects = gameObjects;
    if (!wasPlaying || !g_game_playing) {  // again and again: the end of a pause wakes every node
        // While the game stands still, each frame pauses the objects again. The first frame of
        // play finds wasPlaying false, resumes them once and sets it to true; from then on the
        // block is skipped.
        wasPlaying = g_game_playing;
        for (const auto& object : objects) wasPlaying ? object->resume() : object->pause();
    }
    if (!autoSubmitOn) return;
    for (const auto& object : objects) object->autoSubmit();
}

// --- Taps ------------------------------------------------------------------------------------------------------------

void GameMgr::clickScene(const std::vector<Touch>& touches) {
    for (const Touch& touch : touches) {
        const auto hit = std::find_if(gameObjects.begin(), gameObjects.end(),
                                      [&](const auto& object) { return object->hitTest(touch.position); });
        if (hit == gameObjects.end()) continue;
        // Holds the object itself, for onClick may change the list and make the iterator invalid.
        const auto object = *hit;
        object->onClick();
        // Comes after onClick, so the tap that completes the count has had its usual effect before
        // anything is thrown away.
        checkIsDrop(object, touch.time);
    }
}

bool GameMgr::checkIsDrop(const std::shared_ptr<GameObject>& object, double time) {
    const bool again = lastTap.object.lock() == object && time - lastTap.time <= QuickTap;
    // With g_clickTimesToDrop at 2, taps at 1.0 and 1.15 seconds count 1 and 2, and the second
    // drops. The count then goes back to 0, so a tap at 1.3 counts 1 and another quick one is
    // needed. A first tap never drops.
    lastTap = {object, time, again ? lastTap.count + 1 : 1};
    if (!again || float(lastTap.count) < g_clickTimesToDrop) return false;
    lastTap.count = 0;
    const bool dropped = object->drop();
    if (dropped) notiDropped();
    return dropped;
}

// --- Props -----------------------------------------------------------------------------------------------------------

RefList<BaseMachine> GameMgr::machines() const {
    RefList<BaseMachine> found;
    for (const auto& object : gameObjects) {
        if (const auto machine = std::dynamic_pointer_cast<BaseMachine>(object)) found.push_back(machine);
    }
    return found;
}

void GameMgr::setInstantComplete(bool on) {
    for (const auto& machine : machines()) machine->instantComplete = on;
}

void GameMgr::setUnboiled(bool on) {
    unboiledOn = on;
    // Switching off only changes what getUnboiled answers; the machines aren't told.
    if (!on) return;
    for (const auto& machine : machines()) machine->setUnBoiled();
}

// --- Who wants what --------------------------------------------------------------------------------------------------

RefList<GameObject> GameMgr::getAllNeedProductObject(const std::string& product) const {
    RefList<GameObject> waiting;
    for (const auto& object : gameObjects) {
        if (object->isNeedProduct(product)) waiting.push_back(object);
    }
    if (waiting.empty()) log::debug("当前无需要产品:%s 的对象", product);
    return waiting;
}

std::shared_ptr<CustomerClass> GameMgr::getAllNeedProductCustomer(const std::string& product) const {
    std::shared_ptr<CustomerClass> next;
    if (!customerList) return next;
    // Products are compared as text, so an itemID of 501 matches "501" alone.
    const auto wants = [&](const auto& order) { return !order->served && std::to_string(order->itemID) == product; };
    for (const auto& customer : *customerList) {
        // Only someone strictly less patient takes the place of the one found before. Among 8, 5
        // and 5, who all want the product, the first with 5 is chosen.
        if (customer->patience < 1 || !customer->waiting || (next && next->patience <= customer->patience)) continue;
        if (std::any_of(customer->orders.begin(), customer->orders.end(), wants)) next = customer;
    }
    return next;
}

void GameMgr::satisfyCustomerOrder(const std::shared_ptr<CustomerClass>& customer, Sprite* picture,
                                   const std::string& product) const {
    // The callback is copied for the same reason as in run.
    if (const auto callback = orderSatisfiedCallback; callback && customer) callback(customer, picture, product);
}

void GameMgr::notiBoiled() const { run(boiledCallback); }

void GameMgr::notiDropped() const { run(droppedCallback); }

// --- Lessons ---------------------------------------------------------------------------------------------------------

std::shared_ptr<GameObject> GameMgr::getGameObjectByNodeName(const std::string& name) const {
    // Generic because the two lists hold different types; either way the result is a GameObject.
    const auto named = [&](const auto& objects) -> std::shared_ptr<GameObject> {
        for (const auto& object : objects) {
            if (const Node* const node = object->getNode(); node && node->name() == name) return object;
        }
        return nullptr;
    };
    const auto found = utils::strStartWith(name, "material") ? named(materials) : named(gameObjects);
    if (!found) log::debug("GameMgr没有找到名为:%s的节点", name);
    return found;
}

void GameMgr::triggerClickEvent(const std::string& name) {
    const auto object = getGameObjectByNodeName(name);
    if (!object) return;
    // An object still in "start" gets its "init" first, as gameStart would send it. Unlike in
    // clickScene, the tap isn't passed on to checkIsDrop.
    if (object->getState() == "start") object->onEvent("init");
    object->onClick();
}

void GameMgr::setGameObjectState(const std::string& name, const std::string& state) {
    if (const auto object = getGameObjectByNodeName(name)) object->setState(state);
}

void GameMgr::initGameObjects(const std::string& names) {
    for (const std::string& name : utils::strSplit(names, ",")) {
        if (const auto object = getGameObjectByNodeName(name)) object->onEvent("init");
    }
}

std::string GameMgr::getMachineId(const std::string& name) {
    return utils::subStr(name, int(std::string_view("machine").size()));
}

// --- The clock -------------------------------------------------------------------------------------------------------

void GameMgr::startSchdule() {
    scheduler::schedule(this, "GAMEMGR_SCHEDULE", 0.1f, [](float) { log::debug("定时器执行中"); });
}

// Ends every timer under this manager, so one added beside the clock would stop here too.
void GameMgr::stopSchdule() { scheduler::unscheduleAll(this); }
