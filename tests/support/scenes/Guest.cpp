/*
 * Shows one guest at a time and moves on through the menu in a loop. arrive clears the node, sets
 * the next order and draws figure, bubble and wish; take ends the order and schedules the next
 * arrive. Both change the same customer object, so whoever holds it sees each new order.
 */
#include "support/scenes/Guest.h"

#include "frame/windows/Canvas.h"

namespace {

constexpr float FigureScale = 0.0002125f;  // of the unit height, as in a level
constexpr Vec2 Feet{0.82f, 0.4f};
constexpr Vec2 Hands{0.82f, 0.47f};
constexpr Vec2 Bubble{1.04f, 0.72f};
constexpr int Faces = 5;

}  // namespace

bool Guest::init(std::vector<int> menu) {
    _menu = std::move(menu);
    _customer->patience = 100;
    if (!_menu.empty()) arrive();
    return true;
}

void Guest::arrive() {
    removeAllChildren();
    // The remainder needs a menu that is not empty, which is why init skips arrive for an empty
    // one.
    const int wish = _menu[_next++ % _menu.size()];
    _customer->orders = {std::make_shared<OrderClass>(OrderClass{wish})};
    _customer->waiting = true;
    const Canvas canvas(*this);
    // _next has already moved on, so the first guest gets face 2 and the fifth gets face 1.
    const std::string face = std::to_string(1 + _next % Faces);
    if (Skeleton* figure = canvas.figure("figure", "customer_" + face, "normal", {.at = Feet}))
        figure->setScale(canvas.unit() * FigureScale);
    canvas.picture("bubble", "orderLayout_orderBase22.png", {.at = Bubble, .height = 0.2f});
    canvas.item("wish", "item" + std::to_string(wish) + ".png", {.at = Bubble, .height = 0.1f, .z = 1});
}

bool Guest::wants(const std::string& item) const {
    return _customer->waiting && std::to_string(_customer->orders.front()->itemID) == item;
}

void Guest::take(Node* picture) {
    _customer->waiting = false;
    removeChild("bubble");
    removeChild("wish");
    if (auto* figure = child<Skeleton>("figure")) figure->setAnimation(0, "happy", true);
    if (picture) {
        // moveTo works in the space of the picture's parent, so the hands are converted from this
        // node through the world into it.
        const Vec2 hands = picture->parent()->toLocal(toWorld(Canvas(*this).point(Hands)));
        picture->stopAllActions();
        picture->runAction(sequence(easeSineOut(moveTo(0.4f, hands)), fadeOut(0.2f), removeSelf()));
    }
    runAction(sequence(delay(1.5f), call([this] { arrive(); })));
}
