// A picture on the stage.
#pragma once

#include "engine/render/Frames.h"
#include "engine/render/Renderer.h"
#include "engine/stage/Node.h"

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
    void setFlipped(bool x, bool y = false) { _flipX = x, _flipY = y, _cutStale = true; }
    // 1: without any colour
    void setGrey(float amount) {
        _paint.program = amount > 0 ? Program::Grey : Program::Picture, _paint.amount = amount;
    }
    void setOutline(Color color, float width) { _outline = color, _outlineWidth = width; }  // in points; 0 for none
    // The middle of a picture whose corners keep their size when the sprite gets another one: in parts of the
    // picture, from its upper left corner. {} for none.
    void setSlices(Rect middle);

  protected:
    void draw(Renderer& renderer, const DrawState& state) override;
    void onResized() override { _cutStale = true; }

  private:
    struct Piece {
        Rect box;  // in points
        std::array<Vec2, 4> uv;
    };
    void cut();
    void drawPieces(Renderer& renderer, const Paint& paint, const Affine& world, Color color) const;

    FramePtr _frame;
    Paint _paint;
    bool _flipX = false;
    bool _flipY = false;
    bool _cutStale = true;
    Piece _piece;              // the picture as it is drawn
    std::vector<Piece> _more;  // the rest of a sliced one
    Rect _slices;
    Color _outline;
    float _outlineWidth = 0;
};

}  // namespace engine
