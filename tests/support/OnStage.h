// A test with an empty scene, stepped by hand.
#pragma once

#include <gtest/gtest.h>

#include "engine/stage/Director.h"

// Resets the director before and after each test and puts up a new scene in between; `play` then
// steps it by whole frames.
class OnStage : public testing::Test {
  protected:
    OnStage() {
        engine::director::reset();
        engine::director::replaceScene(engine::Scene::create());
    }
    ~OnStage() override { engine::director::reset(); }

    static engine::Scene& scene() { return *engine::runningScene(); }
    // The length is rounded to whole frames: 0.5 at the usual frame gives 30 steps, less than half
    // a frame gives none.
    static void play(float seconds, float frame = 1 / 60.f) {
        for (int i = 0, frames = int(std::lround(seconds / frame)); i < frames; ++i) engine::director::step(frame);
    }
};
