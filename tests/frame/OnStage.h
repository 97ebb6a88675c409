// Tests whose nodes stand on a stage of 480 x 270 points, where time passes when they say so.
#pragma once

#include "engine/Director.h"
#include "frame/Prelude.h"

class OnStage : public testing::Test {
  protected:
    OnStage() {
        director::reset();
        director::setFrameSize({960, 540});
        director::setDesign({480, 270}, Fit::FixedHeight);
        director::replaceScene(Scene::create());
        director::step(0);
    }
    ~OnStage() override { director::reset(); }

    Scene& scene() { return *runningScene(); }
    static void play(float seconds) {
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i) director::step(1 / 60.f);
    }
    // A plain node of that size in the scene.
    Node& put(Size size, Vec2 at = {}, std::string name = {}) {
        const auto node = Node::create();
        node->setContentSize(size);
        node->setPosition(at);
        return *scene().addChild(node, 0, std::move(name));
    }
};
