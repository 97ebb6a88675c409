// Plain colour, lines, and nodes that cut out what they hold.
#pragma once

#include "engine/base/Percent.h"
#include "engine/render/Frames.h"
#include "engine/render/Renderer.h"
#include "engine/stage/Node.h"

namespace engine {

// A filled box, as large as the node; the colour and opacity are the node's. Its lower left corner lies at its
// position, whatever its anchor: that is only what it turns and grows about.
class ColorLayer : public Node {
  public:
    static std::shared_ptr<ColorLayer> create(Color color, Size size) { return make<ColorLayer>(color, size); }
    bool init(Color color, Size size);

  protected:
    void draw(Renderer& renderer, const DrawState& state) override;
};

// Plain shapes in the node's space, each over the ones before.
class DrawNode : public Node {
  public:
    static std::shared_ptr<DrawNode> create() { return make<DrawNode>(); }
    void dot(Vec2 at, float radius, Color color);
    void line(Vec2 from, Vec2 to, float width, Color color);
    void polygon(const std::vector<Vec2>& corners, Color fill, float border = 0, Color borderColor = {});  // no dents
    void circle(Vec2 center, float radius, int parts, Color fill);

  protected:
    void draw(Renderer& renderer, const DrawState& state) override;

  private:
    std::vector<Vertex> _corners;
    std::vector<uint16_t> _order;
};

// Shows its children only inside (inverted: outside) the shape that the stencil draws. The stencil stands in this
// node's space but not among its children; it enters and leaves the stage with this node and runs its actions.
class ClippingNode : public Node {
  public:
    static std::shared_ptr<ClippingNode> create(std::shared_ptr<Node> stencil = nullptr) {
        return make<ClippingNode>(std::move(stencil));
    }
    ~ClippingNode() override;
    bool init(std::shared_ptr<Node> stencil);
    Node* stencil() const { return _stencil.get(); }
    void setStencil(std::shared_ptr<Node> stencil);
    bool isInverted() const { return _inverted; }
    void setInverted(bool inverted) { _inverted = inverted; }
    void setAlphaThreshold(float threshold) { _threshold = threshold; }  // 1: whole pictures, also where they are clear
    void visit(Renderer& renderer, const DrawState& above) override;

  protected:
    void onEnter() override;
    void onEntered() override;
    void onExit() override;
    void onCleanup() override;

  private:
    std::shared_ptr<Node> _stencil;
    bool _inverted = false;
    float _threshold = 1;
};

// Shows a part of a picture: a bar that fills or a pie that turns. `progressTo` runs on it.
class ProgressTimer : public Node, public HasPercent {
  public:
    enum class Kind { Radial, Bar };
    static std::shared_ptr<ProgressTimer> create(const std::string& picture, Kind kind = Kind::Radial) {
        return make<ProgressTimer>(picture, kind);
    }
    ProgressTimer() { setAnchor(Center); }
    bool init(const std::string& picture, Kind kind);
    void setPicture(const std::string& picture);
    float percent() const override { return _percent; }
    void setPercent(float percent) override { _percent = std::clamp(percent, 0.f, 100.f); }
    void setReversed(bool reversed) { _reversed = reversed; }  // radial: against the clock
    void setMidpoint(Vec2 midpoint) { _midpoint = midpoint; }  // where the bar or pie begins, in parts of the picture
    void setBarRate(Vec2 rate) { _barRate = rate; }            // {1, 0}: grows along x only

  protected:
    void draw(Renderer& renderer, const DrawState& state) override;

  private:
    void fill(Renderer& renderer, const DrawState& state, const std::vector<Vec2>& corners) const;

    FramePtr _frame;
    Kind _kind = Kind::Radial;
    float _percent = 0;
    bool _reversed = false;
    Vec2 _midpoint = Center;
    Vec2 _barRate{1, 1};
};

// Draws a node and all below it into a PNG file, at the screen's pixels, before the call returns.
// False when there is nothing to draw with (in tests without a display) or the file can't be written.
bool capture(Node& node, const std::string& path);

}  // namespace engine
