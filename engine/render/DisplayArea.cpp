/*
 * Holds one screen record for the whole program and derives from it, at each call, how the stage's
 * points map to the frame's pixels. The viewport and both conversions take the same scale, so they
 * agree after a change.
 */
#include "engine/render/DisplayArea.h"

namespace engine::displayArea {
namespace {

struct Screen {
    Size frame{960, 540};
    Size design{480, 270};
    float contentScale = 1;

    float pixelsPerPoint() const { return std::min(frame.height / design.height, frame.width / design.width); }
} screen;

}  // namespace

void setFrameSize(Size pixels) { screen.frame = pixels; }
Size frameSize() { return screen.frame; }
void setDesign(Size design) { screen.design = design; }
Size visibleSize() { return screen.design; }
void setContentScale(float pixelsPerPoint) { screen.contentScale = pixelsPerPoint; }
float contentScale() { return screen.contentScale; }

Rect safeArea() { return {0, 0, visibleSize().width, visibleSize().height}; }

// A frame of 1200 by 540 with the default design gives min(2, 2.5) = 2 pixels a point: 960 by 540,
// with bars of 120 at the sides.
Rect viewport() {
    const Size pixels = visibleSize() * screen.pixelsPerPoint();
    return {(screen.frame.width - pixels.width) / 2, (screen.frame.height - pixels.height) / 2, pixels.width,
            pixels.height};
}

Vec2 toStage(Vec2 pixel) {
    const Rect view = viewport();
    return Vec2{pixel.x - view.x, screen.frame.height - pixel.y - view.y} / screen.pixelsPerPoint();
}

Vec2 toPixel(Vec2 point) {
    const Rect view = viewport();
    const Vec2 pixel = point * screen.pixelsPerPoint() + view.origin();
    return {pixel.x, screen.frame.height - pixel.y};
}

}  // namespace engine::displayArea
