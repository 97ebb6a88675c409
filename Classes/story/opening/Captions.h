// The words of the opening's cut-scenes. All of it runs on the node concerned, and ends when that is removed.
#pragma once

#include "engine/nodes/Label.h"
#include "frame/Prelude.h"

struct Opening_Caption {
    std::string text;
    float holdTime = 0;  // seconds, once it shows whole
};
using Captions = std::vector<Opening_Caption>;

// Types one after the other; the last one fades in whole and blinks from then on.
void typeWriterCaptions(Label& label, const Captions& captions, std::function<void()> completion);
void normalCaptions(Label& label, const Captions& captions, float startDelay, std::function<void()> completion = {});

// How a picture comes and goes; in seconds.
struct Entrance {
    float fadeInDelay = 0, fadeInTime = 0;
    float stay = -1, fadeOutTime = 0;  // below 0: it stays
    Vec2 offset;                       // the way that it slides, to where it stands
    float moveDelay = 0, moveTime = 0;
};
void txtOnScene(Node& node, const Entrance& entrance);
