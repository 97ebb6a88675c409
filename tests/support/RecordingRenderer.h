// Keeps what the nodes draw, so that a test can look at it without a graphics card.
#pragma once

#include <deque>
#include <functional>
#include <span>
#include <vector>

#include "engine/render/Renderer.h"

class RecordingRenderer : public engine::Renderer {
  public:
    struct Quad {
        engine::Paint paint;
        std::span<const engine::Vertex, 4> corners;  // lower left, lower right, upper right, upper left
        int clips;                                   // how many boxes and shapes were around it

        engine::Color color() const { return corners[0].color; }
        engine::Vec2 center() const { return (corners[0].position + corners[2].position) / 2; }
        engine::Rect box() const {
            const engine::Vec2 a = corners[0].position, b = corners[2].position;
            return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
        }
    };

    // Back to front.
    std::vector<Quad> quads() const {
        std::vector<Quad> all;
        for (const Run& run : _runs)
            for (size_t i = 0; i + 4 <= run.vertices.size(); i += 4)
                all.push_back({run.paint, std::span<const engine::Vertex, 4>(&run.vertices[i], 4), run.clips});
        return all;
    }
    // How often the graphics card would be called for the quads.
    size_t batches() const {
        size_t count = 0;
        const Run* before = nullptr;
        for (const Run& run : _runs) {
            count += !before || before->paint.texture != run.paint.texture ||
                     !(before->paint.blend == run.paint.blend) || before->clips != run.clips;
            before = &run;
        }
        return count;
    }
    int openClips() const { return _clips; }  // 0 unless somebody forgot to end one
    void clear() { _runs.clear(); }

    engine::Vertex* quads(const engine::Paint& paint, size_t count) override {
        return _runs.emplace_back(Run{paint, std::vector<engine::Vertex>(count * 4), _clips}).vertices.data();
    }
    void triangles(const engine::Paint&, std::span<const engine::Vertex>, std::span<const uint16_t>) override {}
    void beginBox(const engine::Affine&, const engine::Rect&) override { ++_clips; }
    void endBox() override { --_clips; }
    void beginShape(float) override { ++_clips; }
    void useShape(bool) override {}
    void endShape() override { --_clips; }
    engine::Pixels drawApart(const engine::Rect&, const std::function<void()>& draw) override {
        return draw(), engine::Pixels{};
    }

  private:
    struct Run {
        engine::Paint paint;
        std::vector<engine::Vertex> vertices;
        int clips;
    };
    std::deque<Run> _runs;
    int _clips = 0;
};
