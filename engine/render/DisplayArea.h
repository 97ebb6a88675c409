// How large the screen is, and how the stage's points lie on its pixels. The game asks through `director`.
#pragma once

#include "engine/base/Geometry.h"

namespace engine {

namespace displayArea {

void setFrameSize(Size pixels);  // by the host
Size frameSize();
void setDesign(Size design);                 // in points; all of it is shown, with bars on a screen of another shape
Size visibleSize();                          // the same; the stage's origin is its lower left corner
Rect safeArea();                             // without a phone's notches: all of it on a desktop
void setContentScale(float pixelsPerPoint);  // of pictures: a sprite's size is its pixels divided by this
float contentScale();
Rect viewport();           // where the visible area lies in the frame, in pixels from below
Vec2 toStage(Vec2 pixel);  // from a pixel of the frame, y downwards
Vec2 toPixel(Vec2 stage);

}  // namespace displayArea
}  // namespace engine
