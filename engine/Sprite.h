// A picture on the stage.
#pragma once

#include "engine/Frames.h"
#include "engine/Node.h"
#include "engine/Renderer.h"

namespace engine {

class Sprite : public Node {
  public:
    // By the name of a frame or a file (see `frames::picture`). Anchored at its centre.
    static std::shared_ptr<Sprite> create(const std::string& picture) { return make<Sprite>(picture); }
    static std::shared_ptr<Sprite> create(FramePtr frame) { return make<Sprite>(std::move(frame)); }
    static std::shared_ptr<Sprite> create() { return make<Sprite>(FramePtr()); }
    Sprite() { setAnchor(Center); }
    bool init(const std::string& picture);
    bool init(FramePtr frame);

    void setPicture(const std::string& picture);  // takes over the new picture's size; scale and place stay
    void setFrame(FramePtr frame);
    const FramePtr& frame() const { return _frame; }

    bool isFlippedX() const { return _flipX; }
    bool isFlippedY() const { return _flipY; }
    void setFlipped(bool x, bool y = false) { _flipX = x, _flipY = y; }
    void setBlend(Blend blend) { _paint.blend = blend; }
    void setProgram(Program program, std::array<float, 4> values = {}) { _paint.program = program, _paint.values = values; }
    void setGrey(bool grey) { setProgram(grey ? Program::Grey : Program::Picture, {1}); }
    // Caps for pictures whose corners keep their size; parts of the picture, {0,0,0,0} for none.
    void setSlices(Rect inner);

  protected:
    void draw(Renderer& renderer, const Look& look) override;

  private:
    FramePtr _frame;
    Paint _paint;
    bool _flipX = false;
    bool _flipY = false;
    std::unique_ptr<Rect> _slices;
};

}  // namespace engine
