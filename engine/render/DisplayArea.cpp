#include "engine/render/DisplayArea.h"

namespace engine::displayArea {
namespace {

struct Screen {
    Size frame{960, 540};
    Size design{480, 270};
    Fit fit = Fit::ShowAll;
    float contentScale = 1;

    float pixelsPerPoint() const {
        const float tall = frame.height / design.height;
        return fit == Fit::FixedHeight ? tall : std::min(tall, frame.width / design.width);
    }
    Size visible() const {
        return fit == Fit::FixedHeight ? Size{frame.width / pixelsPerPoint(), design.height} : design;
    }
} screen;

}  // namespace

void setFrameSize(Size pixels) { screen.frame = pixels; }
Size frameSize() { return screen.frame; }
void setDesign(Size design, Fit fit) { screen.design = design, screen.fit = fit; }
Size visibleSize() { return screen.visible(); }
void setContentScale(float pixelsPerPoint) { screen.contentScale = pixelsPerPoint; }
float contentScale() { return screen.contentScale; }

Rect safeArea() { return {0, 0, visibleSize().width, visibleSize().height}; }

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
