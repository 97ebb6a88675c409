/*
 * Shows what lies on a plate or cup as one picture whose frame, size and visibility follow the
 * state. Each change refreshes the current product; food that lands on an empty place pops up, and
 * later changes pulse. A tap offers the product to a customer, while dropping it sends the same
 * "takeProduct" with nobody served.
 */
#include "kitchen/objects/Foods.h"

#include "engine/base/Log.h"

std::string BaseFood::getOnePngId(bool withLevel) const {
    for (const auto& [state, detail] : details) {
        if (!detail->offersProduct()) continue;
        return lvlUp && withLevel ? detail->product + "-" + std::to_string(lv) : detail->product;
    }
    return "";
}

void BaseFood::setParent(Node& kitchen, const GameData& record) {
    const Vec2 anchor = GameItemDataMgr::getInstance()->getAPById(getOnePngId(false));
    setSp(canvas(kitchen).picture(nodeName("food", record), "item" + getOnePngId(true) + ".png", place(record, anchor)),
          record);
}

void BaseFood::setSp(Sprite& picture, const GameData& record) {
    // A height in points, not a scale: 0.1 on a screen 640 high gives 64.
    scaleFactor = record.scale * height();
    sprite = picture.shared<Sprite>();
    sprite->setVisible(false);
}

void BaseFood::updateView(const std::string& oldState, const std::string& newState) {
    currentProduct = getCurProduct();
    if (!detail(newState).offersProduct()) return;
    const std::string picture = "item" + currentProduct + (lvlUp ? "-" + std::to_string(lv) : "") + ".png";
    if (frames::has(picture)) {
        sprite->setPicture(picture);
        // Pictures can differ in height, so the scale is worked out again after each swap.
        sprite->setScale(restScale());
    }
    if (oldState == "empty") {
        showAnim();
    } else if (newState != "empty") {
        clickAnim();
    }
}

void BaseFood::onClick() {
    currentProduct = getCurProduct();
    if (!serve()) playInvalidSound();
    clickAnim();
}

bool BaseFood::drop() {
    if (getCurProduct() == "0") return false;
    onEvent("takeProduct");
    return true;
}

Sprite* BaseFood::createProductSpr() {
    if (!sprite) {
        log::debug("这个成品没有设置Sprite");
        return nullptr;
    }
    // The copy is what flies, because "takeProduct" follows at once and may hide the original.
    const auto copy = Sprite::create(sprite->frame());
    copy->setAnchor(sprite->anchor());
    copy->setPosition(sprite->position());
    copy->setScale(restScale());  // also when the food is only popping up
    return sprite->parent()->addChild(copy, sprite->z(), sprite->name());
}
