// Paints outlines with a soft edge and one light, which comes from the upper left.
#pragma once

#include <memory>

#include "Outline.h"
#include "engine/render/Texture.h"

using engine::Color;

// How much of each pixel of a box is covered.
struct Mask {
    int left = 0, top = 0, width = 0, height = 0;
    std::vector<float> values;

    float at(int x, int y) const {
        x -= left, y -= top;
        return x < 0 || y < 0 || x >= width || y >= height ? 0 : values[size_t(y) * size_t(width) + size_t(x)];
    }
    float& operator()(int x, int y) { return values[size_t(y - top) * size_t(width) + size_t(x - left)]; }
};

struct Brush {
    Color color;
    Color below{0, 0, 0, 0};  // when it has an alpha: the colour runs down to this one
    Color edge{0, 0, 0, 0};   // without an alpha: a darker tone of the colour
    float edgeWidth = 2.5f;
    float light = 1;  // how round it looks, 0: flat
    float alpha = 1;
    float soft = 0;  // blurs it by so many pixels
};

Color lighter(Color color, float by);  // a negative one makes it darker

class Canvas {
  public:
    Canvas(int width, int height);

    void fill(const Outline& outline, const Brush& brush);
    void stroke(const Outline& outline, float width, const Brush& brush);
    void stamp(Mask shape, Color color);  // flat, without an edge

    // What comes next shows only inside the last shape, until the matching end.
    void beginInside() { _clips.push_back(std::make_shared<Mask>(_last)); }
    void endInside() { _clips.pop_back(); }

    engine::Pixels pixels() const;

  private:
    void paint(Mask shape, Mask edge, const Brush& brush);
    void blend(int x, int y, Color color, float alpha);
    float clip(int x, int y) const;

    int _width, _height;
    std::vector<float> _rgba;  // premultiplied
    Mask _last;
    std::vector<std::shared_ptr<Mask>> _clips;
};
