/*
 * Supplies the two label styles that make up one title letter, with the outline a layer below the
 * filled one, and the delayed growth by which nodes appear.
 */
#include "frame/rewards/RewardTitle.h"

Canvas::Spec rewardLetter(Vec2 at, float height) {
    return {.at = at,
            .height = height,
            .z = 3,
            .font = {Fonts::Title, 30},
            .color = {255, 210, 102, 255},
            .shadow = {{236, 111, 0, 255}, 0.005f}};
}

Canvas::Spec rewardLetterOutline(Vec2 at, float height) {
    return {.at = at,
            .height = height,
            .z = 2,
            .font = {Fonts::Title, 30},
            .color = {255, 255, 255, 0},
            .outline = {1, White},
            .shadow = {{236, 111, 0, 160}, 0.005f}};
}

// The target scale is absolute and replaces whatever scale the node had.
void popUp(Node& node, float scale) {
    node.setScale(0.01f);
    node.runAction(sequence(delay(0.15f), scaleTo(0.2f, scale)));
}
