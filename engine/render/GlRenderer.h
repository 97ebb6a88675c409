// Draws by OpenGL ES. Everything here needs a current context, which the host makes.
#pragma once

#include "engine/render/Renderer.h"

namespace engine {

class GlRenderer : public Renderer {
  public:
    // `viewport`: where the visible area lies in the frame, in pixels from below; `visible`: its size in points.
    virtual void beginFrame(Color clear, Rect viewport, Size visible) = 0;
    virtual void endFrame() = 0;
    virtual int drawCalls() const = 0;  // of the last frame
};

// Null when the context can't run its programs. One at a time; it must end before its context does.
std::unique_ptr<GlRenderer> makeGlRenderer();

// The whole frame as it was last drawn: after endFrame and before the buffers are swapped.
Pixels readFrame();

}  // namespace engine
