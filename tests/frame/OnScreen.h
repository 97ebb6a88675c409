// Tests whose nodes stand on a stage as large as the game's: 480 x 270 points.
#pragma once

#include "frame/Prelude.h"
#include "support/OnStage.h"

class OnScreen : public OnStage {
  protected:
    OnScreen() {
        director::setFrameSize({960, 540});
        director::setDesign({480, 270});
        director::step(0);
    }

    // A plain node of that size in the scene.
    static Node& put(Size size, Vec2 at = {}, std::string name = {}) {
        const auto node = Node::create();
        node->setContentSize(size);
        node->setPosition(at);
        return *scene().addChild(node, 0, std::move(name));
    }
};
