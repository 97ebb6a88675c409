/*
 * Ties the state machine to the tables and to the screen. init() loads the ways between states and
 * the details of each state, which then decide what the object needs, offers and sounds like.
 * Products move by events: handOn() passes them to waiting objects, serve() to a customer. A
 * change by event updates the look, tells listeners and plays the state's sound, while setState()
 * updates the look alone.
 */
#include "kitchen/objects/GameObject.h"

#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/globals/CustomEvents.h"
#include "frame/services/AudioMgr.h"
#include "kitchen/GameMgr.h"

namespace {

constexpr int PulseTag = 8790413;
constexpr float Grown = 1.2f;

}  // namespace

float GameObject::height() { return visibleSize().height; }

Canvas::Spec GameObject::place(const GameData& record, Vec2 anchor) {
    return {.at = {record.x, record.y}, .height = record.scale, .anchor = anchor, .z = record.zorder};
}

std::string GameObject::nodeName(const char* kind, const GameData& record) {
    return kind + record.ID + "-" + std::to_string(record.index);
}

void GameObject::init() {
    std::vector<StateNode> transitions;
    for (const auto& row : StateDataMgr::getInstance()->getDatasByType(type)) {
        transitions.push_back({row->state, row->nextState, row->event});
    }
    // Without ways or details the object never reaches "start" and binds no callbacks here.
    if (transitions.empty()) return log::debug("没有找到机器 类型:%s ID: %s 的状态图数据", type, id);
    Fsm::init(std::move(transitions));

    for (const auto& row : StateDetailDataMgr::getInstance()->getDatasById(id)) details.emplace(row->state, row);
    if (details.empty()) return log::debug("没有找到机器 类型:%s ID: %s 的状态详情数据", type, id);
    setState("start");
    bindEvents();
}

void GameObject::hideWhileEmpty() {
    callbacks["enter_empty"] = [this] { sprite->setVisible(false); };
    callbacks["leave_empty"] = [this] { sprite->setVisible(true); };
}

const StateDetailData& GameObject::detail(const std::string& ofState) const {
    // Static, because getCurProduct() and getNeedProduct() return references into it.
    static const StateDetailData none;
    const auto* const found = findIn(details, ofState);
    return found ? **found : none;
}

// --- What it takes and gives ---------------------------------------------------------------------------------------

bool GameObject::isNeedProduct(const std::string& product) const {
    const std::vector<std::string>& need = getNeedProduct();
    return product != "0" && std::find(need.begin(), need.end(), product) != need.end();
}

std::string GameObject::getExpectProduct() const {
    if (!getCurProduct().empty()) return getCurProduct();
    // The first row for this state decides, whatever its event.
    const auto way = std::find_if(stateNodes.begin(), stateNodes.end(),
                                  [this](const StateNode& node) { return node.state == state; });
    return way == stateNodes.end() ? "" : detail(way->nextState).product;
}

bool GameObject::handOn(const std::string& product, const std::string& event, const std::string& argument,
                        int most) const {
    // The list is taken before the first event changes anybody's needs. With `most` at 1 and three
    // waiting, only the first gets the event, and the result is true.
    const RefList<GameObject> waiting = GameMgr::getInstance()->getAllNeedProductObject(product);
    for (int i = 0; i < std::min(most, int(waiting.size())); ++i) waiting[size_t(i)]->onEvent(event, argument);
    return !waiting.empty();
}

// Goes by `currentProduct`, not by the state, so callers refresh it first.
bool GameObject::serve() {
    GameMgr& kitchen = *GameMgr::getInstance();
    const auto customer = kitchen.getAllNeedProductCustomer(currentProduct);
    if (!customer) return false;
    // The picture must be made before "takeProduct", which may empty the object and change
    // `currentProduct`.
    kitchen.satisfyCustomerOrder(customer, createProductSpr(), currentProduct);
    onEvent("takeProduct");
    return true;
}

void GameObject::autoSubmit() {
    currentProduct = getCurProduct();
    serve();
}

// --- How it looks and sounds ---------------------------------------------------------------------------------------

void GameObject::setState(const std::string& newState) {
    const std::string oldState = std::exchange(state, newState);
    if (getNode()) updateView(oldState, newState);
}

void GameObject::afterStateChange(const std::string& oldState, const std::string& newState) {
    updateView(oldState, newState);
    const Node* const node = getNode();
    dispatchEvent(Events::FsmStateChange, std::vector<std::string>{newState, node ? node->name() : ""});
    // A sound from the state before plays on, but stopEffect() no longer reaches it, even if this
    // state has none.
    effectId = 0;
    playEffect(detail(newState).se);
}

Node* GameObject::getNode() const {
    if (sprite) return sprite.get();
    return spine.get();
}

Rect GameObject::getAABB() const {
    if (spine) return spine->shownBox();
    return sprite ? sprite->boundingBox() : Rect();
}

bool GameObject::hitTest(Vec2 point) const {
    const Node* const node = getNode();
    // The box is in the parent's coordinates, so the stage point is brought there first.
    return node && node->parent() && getAABB().contains(node->parent()->toLocal(point));
}

// A figure keeps its scale; a picture 128 high that should stand 64 points tall gets 0.5.
float GameObject::restScale() const { return spine ? scaleFactor : scaleFactor / getNode()->height(); }

void GameObject::clickAnim() {
    Node* const node = getNode();
    if (!node) return;
    // A mirrored figure keeps its negative x: with 0.5 at rest it swells from -0.5 to -0.6 and
    // back.
    const float tall = restScale(), wide = flipX ? -tall : tall;
    node->stopAction(PulseTag);
    node->setScale(wide, tall);
    node->runAction(
        sequence(easeSineIn(scaleTo(0.1f, wide * Grown, tall * Grown)), easeSineOut(scaleTo(0.1f, wide, tall))),
        PulseTag);
}

void GameObject::showAnim() {
    Node* const node = getNode();
    if (!node) return;
    const float full = restScale();
    // The tag is shared with clickAnim(), so a pulse still running ends here instead of working
    // against this growth.
    node->stopAction(PulseTag);
    node->setScale(0);
    node->runAction(sequence(easeSineIn(scaleTo(0.15f, full * Grown)), easeSineOut(scaleTo(0.05f, full))), PulseTag);
}

void GameObject::playEffect(const std::string& sound, bool loop) {
    // "0" in a table means no sound, like an empty entry.
    if (!sound.empty() && sound != "0") effectId = AudioMgr::playEffect(sound + ".mp3", loop);
}

void GameObject::stopEffect() const {
    if (effectId != 0) AudioMgr::stopEffect(unsigned(effectId));
}
