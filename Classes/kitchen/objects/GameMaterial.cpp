/*
 * Turns a tap on a material into an event for the objects that wait for its id. A tap that nobody
 * can use gives a sound and a tip, and the button pulses either way. The attachment draws the
 * half-made goods beside a machine, one picture per state.
 */
#include "kitchen/objects/GameMaterial.h"

#include "frame/basics/Texts.h"
#include "frame/windows/Popups.h"

void GameMaterial::setParent(Node& kitchen, const GameData& record) {
    const std::string picture = "material" + id + "-" + std::to_string(lv) + ".png";
    // A lesson finds the material by this name, whichever place it has.
    Button& button = canvas(kitchen).button("material" + id + "-0", picture, place(record), [self = weak_from_this()] {
        if (const auto material = self.lock()) material->onClick();
    });
    btn = button.shared<Button>();
    scaleFactor = record.scale * height();
}

void GameMaterial::onClick() {
    // Index 0 sends "addMaterial" and index 2 "addMaterial2", so a state table can tell the two
    // apart.
    const std::string event = index == 0 ? "addMaterial" : "addMaterial" + std::to_string(index);
    if (!handOn(id, event, id, productNum)) {
        playInvalidSound();
        GlobalTipsLayer(getLanTextByCode("gui_cantPlaceThisMaterialNow"));
    }
    clickAnim();
}

SpriteAttachment::SpriteAttachment(Node& kitchen, const GameData& record, const GameObject& machine,
                                   const GameObject* material)
    : id(record.ID), lv(material ? material->lv : machine.lv) {
    Sprite& shown = GameObject::canvas(kitchen).picture("", picture("working"), GameObject::place(record));
    // Hidden until the first change to a state other than "empty".
    shown.setVisible(false);
    node = shown.shared<Sprite>();
}

std::string SpriteAttachment::picture(const std::string& state) const {
    return "semiItem" + id + "-" + std::to_string(lv) + "-" + state + ".png";
}

void SpriteAttachment::updateView(const std::string&, const std::string& newState) {
    node->setVisible(newState != "empty");
    // A state without a picture of its own keeps the last one shown.
    if (newState != "empty" && frames::has(picture(newState))) node->setPicture(picture(newState));
}
