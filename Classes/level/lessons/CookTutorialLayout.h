// What cooking lessons show: somebody who speaks, and a hand that points through a hole in a dark veil.
#pragma once

#include "data/level/CookTutorial.h"
#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

// The speech box of one step in a classic kitchen; empty when nobody speaks.
class CookTutorialLayout : public BaseLayout {
  public:
    static std::shared_ptr<CookTutorialLayout> create(const CookTutorialClass& step) {
        return make<CookTutorialLayout>(step);
    }
    bool init(const CookTutorialClass& step);
};

// `place`, 1 to 4, moves the box away from its corner, off what the step is about.
void showLessonSpeech(const Canvas& c, Vec2 corner, int place, const std::string& face, const std::string& text);
void showLessonPointer(const Canvas& c, Vec2 at, int veilZ);
