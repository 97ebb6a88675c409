// One run of ./play --window NAME: brings the sample player to the town, opens the line's window and does its taps.
#pragma once

#include <chrono>

#include "desktop/Gallery.h"
#include "engine/autoplay/Script.h"
#include "engine/stage/Director.h"

class GalleryVisit {
  public:
    explicit GalleryVisit(const gallery::Line& line);
    ~GalleryVisit();

    std::shared_ptr<Scene> begin();  // the first scene
    bool isThere() const { return _step == Step::There; }

  private:
    enum class Step { Arriving, Opening, There };
    void arrive();
    void act(float seconds);
    void giveUp(const std::string& reason);

    const gallery::Line& _line;
    Script _then;
    Step _step = Step::Arriving;
    std::chrono::steady_clock::time_point _began;
};
