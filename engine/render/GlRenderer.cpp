/*
 * Draws the stage with OpenGL ES in two stages. While nodes draw, vertices, triangle orders and
 * strokes are only written down, with the clip in force at that time; flush then walks the strokes
 * from front to back, drops or cuts what Cover knows to be hidden, joins neighbours into calls,
 * uploads the lists and issues the calls from back to front. Shapes clip through bits of the
 * stencil, upright boxes through the scissor. beginFrame must come first and endFrame last, and
 * begins and ends of clips must pair, since they share one stack.
 */
#include "engine/render/GlRenderer.h"

#include <GLES3/gl3.h>

#include <cstddef>

#include "engine/base/Log.h"
#include "engine/render/Cover.h"
#include "engine/render/DisplayArea.h"

namespace engine {
namespace {

enum Attribute : GLuint { Position, TexturePlace, Tint, Effect };

// Programs differ in what they can do: a plain one is quicker where pixels are drawn by the processor.
enum Feature { Textured = 1, Effects = 2, Cutoff = 4, FeatureSets = 8 };

// Without a #version line the source counts as GLSL ES 1.00, hence attribute and varying. The
// uniform `view` holds factors in xy and offsets in zw.
constexpr const char* VertexSource = R"(
attribute vec2 position;
attribute vec2 place;
attribute vec4 tint;
attribute vec4 effect;
uniform vec4 view;
varying mediump vec2 uv;
varying lowp vec4 color;
varying lowp vec4 grey;
void main() {
    gl_Position = vec4(position * view.xy + view.zw, 0.0, 1.0);
    uv = place;
    color = tint;
#ifdef EFFECTS
    grey = effect;
#endif
}
)";

// Colours are premultiplied. grey.x blends towards the pixel's brightness; grey.y replaces the
// colour by the alpha, which is white at that alpha, so that the tint alone colours it. The cutoff
// is compared after the tint, so a faded picture also marks less of a shape.
constexpr const char* PixelSource = R"(
uniform sampler2D picture;
uniform lowp float cutoff;
varying mediump vec2 uv;
varying lowp vec4 color;
varying lowp vec4 grey;
void main() {
#ifdef TEXTURED
    lowp vec4 pixel = texture2D(picture, uv);
#ifdef EFFECTS
    pixel.rgb = mix(pixel.rgb, vec3(dot(pixel.rgb, vec3(0.299, 0.587, 0.114))), grey.x);
    pixel.rgb = mix(pixel.rgb, vec3(pixel.a), grey.y);
#endif
    pixel *= color;
#else
    lowp vec4 pixel = color;
#endif
#ifdef CUTOFF
    if (pixel.a <= cutoff) discard;
#endif
    gl_FragColor = pixel;
}
)";

constexpr Color NoEffect{0, 0, 0, 0};

struct GlProgram {
    GLuint name = 0;
    GLint view = 0;
    GLint cutoff = 0;
};

// The defines go before the source, where its #ifdefs can see them. The result isn't asked for
// here: a shader that fails to compile makes the link fail, and link reports that.
GLuint compile(GLenum kind, int features, const char* source) {
    const std::string text = std::string(features & Textured ? "#define TEXTURED\n" : "") +
                             (features & Effects ? "#define EFFECTS\n" : "") +
                             (features & Cutoff ? "#define CUTOFF\n" : "") + source;
    const char* start = text.c_str();
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    return shader;
}

GlProgram link(int features) {
    GlProgram program{glCreateProgram()};
    for (const auto& [kind, source] : {std::pair{GL_VERTEX_SHADER, VertexSource}, {GL_FRAGMENT_SHADER, PixelSource}}) {
        const GLuint shader = compile(kind, features, source);
        glAttachShader(program.name, shader);
        glDeleteShader(shader);  // goes with the program
    }
    // Locations count only from the next link on, so they are bound before glLinkProgram.
    glBindAttribLocation(program.name, Position, "position");
    glBindAttribLocation(program.name, TexturePlace, "place");
    glBindAttribLocation(program.name, Tint, "tint");
    glBindAttribLocation(program.name, Effect, "effect");
    glLinkProgram(program.name);
    GLint linked = 0;
    glGetProgramiv(program.name, GL_LINK_STATUS, &linked);
    if (!linked) {
        char reason[512] = "";
        glGetProgramInfoLog(program.name, sizeof reason, nullptr, reason);
        log::warn("the graphics card refuses a program: %s", reason);
        glDeleteProgram(program.name);
        return {};
    }
    program.view = glGetUniformLocation(program.name, "view");
    program.cutoff = glGetUniformLocation(program.name, "cutoff");
    return program;
}

// Where in the frame, and where in its stencil, drawing shows.
struct Clip {
    std::array<int, 4> box{};  // left, bottom, right, top, in pixels
    uint8_t tested = 0;        // the stencil's bits that are looked at,
    uint8_t wanted = 0;        // how they must be,
    uint8_t written = 0;       // and the bit that is drawn into instead of the frame
    // Pixels with an alpha up to this leave no mark in a shape; below 0 there is no such test.
    float cutoff = 0;
    bool operator==(const Clip&) const = default;
};

// What the nodes drew, one after the other in the same way. Nothing at all: the clip's shape is wiped.
struct Stroke {
    Paint paint;
    Clip clip;
    uint32_t first = 0, end = 0;            // its vertices
    uint32_t firstIndex = 0, endIndex = 0;  // the order of its triangles; none: they are quads

    bool wipes() const { return first == end; }
};

// One call to the graphics card: strokes that it can draw together.
struct Call {
    // Points into the frame's strokes, which therefore must not grow or move before flush is
    // through.
    const Stroke* like = nullptr;
    size_t indices = 0;
    bool effects = false;

    // Picture, grey and letter strokes may share a call, since their effect goes with the corners;
    // plain ones need another program. Wipes stand alone, as they are a clear and not triangles.
    bool joins(const Stroke& other) const {
        return !like->wipes() && !other.wipes() && other.paint.texture == like->paint.texture &&
               other.paint.blend == like->paint.blend && other.clip == like->clip &&
               (other.paint.program == Program::Plain) == (like->paint.program == Program::Plain);
    }
};

// A frame is first written down whole, so that what turns out to be hidden is never drawn.
class Gl : public GlRenderer {
  public:
    Gl() {
        Texture::forgetContext();
        for (int features = 0; features < FeatureSets; ++features) {
            // Effects change a texture's pixel, so without a texture they would do nothing; those
            // two sets, 2 and 6, keep the name 0.
            if ((features & Effects) && !(features & Textured)) continue;
            _programs[features] = link(features);
            _works = _works && _programs[features].name;
        }
        glGenBuffers(int(_buffers.size()), _buffers.data());
        current() = this;
    }
    ~Gl() override {
        for (const GlProgram& program : _programs) glDeleteProgram(program.name);
        glDeleteBuffers(int(_buffers.size()), _buffers.data());
        Texture::forgetContext();
        if (current() == this) current() = nullptr;
    }
    bool works() const { return _works; }

    void beginFrame(Color clear, Rect viewport, Size visible) override {
        _drawCalls = 0;
        beginTarget({0, 0, visible.width, visible.height}, viewport, clear);
    }
    void endFrame() override { flush(); }
    int drawCalls() const override { return _drawCalls; }

    // --- What the nodes draw --------------------------------------------------------------------------------------
    Vertex* quads(const Paint& paint, size_t count) override {
        // Gives the caller a place for no corners; no stroke begins, since an empty one would
        // count as a wipe.
        if (count == 0) return _vertices.data();
        const Stroke* last = _strokes.empty() ? nullptr : &_strokes.back();
        // Quads extend the last stroke if it has the same paint and clip. A mesh can't be
        // extended, as its order list doesn't cover them, and a waiting shape needs beginStroke to
        // write down its wipe.
        if (!last || last->wipes() || last->firstIndex != last->endIndex || !_unwiped.empty() || last->paint != paint ||
            last->clip != _clip) {
            beginStroke(paint);
        }
        return room(count * 4);
    }

    void triangles(const Paint& paint, std::span<const Vertex> corners, std::span<const uint16_t> order) override {
        if (corners.empty() || order.empty()) return;
        // Meshes count their corners from 0; plan adds the stroke's first vertex later. The
        // reference stays good, as room adds no stroke.
        Stroke& stroke = beginStroke(paint);
        std::ranges::copy(corners, room(corners.size()));
        stroke.firstIndex = uint32_t(_meshes.size());
        _meshes.insert(_meshes.end(), order.begin(), order.end());
        stroke.endIndex = uint32_t(_meshes.size());
    }

    // --- Clipping -------------------------------------------------------------------------------------------------
    void beginBox(const Affine& world, const Rect& box) override {
        // A world without skew keeps the box parallel to the screen's edges, and so does a quarter
        // turn; both fit the scissor. At any other angle the box is drawn as a shape into the
        // stencil.
        const bool upright = std::abs(world.b) + std::abs(world.c) < 1e-5f;
        const bool turned = std::abs(world.a) + std::abs(world.d) < 1e-5f;  // by a quarter
        if (!upright && !turned) {
            beginShape(1);
            Vertex* corner = quads({.program = Program::Plain}, 1);
            for (const Vec2 at : {box.origin(), {box.maxX(), box.y}, {box.maxX(), box.maxY()}, {box.x, box.maxY()}}) {
                *corner++ = {world.apply(at), {}, White};
            }
            return useShape(false);
        }
        const Rect area = world.apply(box);
        // From -1..1 to whole pixels: 0 in a viewport of 960 that starts at 0 gives 1 / 2 * 960 =
        // 480. The clamp comes before lround, so that huge boxes still fit an int.
        const auto pixel = [](float ndc, float from, float size) {
            return int(std::lround(std::clamp(from + (ndc + 1) / 2 * size, -1e6f, 1e6f)));
        };
        Clip clip = _clip;
        clip.box = {std::max(clip.box[0], pixel(area.x * _view[0] + _view[2], _viewport.x, _viewport.width)),
                    std::max(clip.box[1], pixel(area.y * _view[1] + _view[3], _viewport.y, _viewport.height)),
                    std::min(clip.box[2], pixel(area.maxX() * _view[0] + _view[2], _viewport.x, _viewport.width)),
                    std::min(clip.box[3], pixel(area.maxY() * _view[1] + _view[3], _viewport.y, _viewport.height))};
        _outer.push_back(std::exchange(_clip, clip));
    }
    void endBox() override { endClip(); }

    // Each shape within another has a bit of the stencil of its own.
    void beginShape(float alphaThreshold) override {
        _outer.push_back(_clip);
        // Bits in use lie together from the lowest up, so adding 1 gives the next one: 0 gives 1,
        // 3 gives 4, and 255 wraps to 0.
        const uint8_t bit = uint8_t(_clip.tested | _clip.written) + 1;
        if (!bit) _clip.box = {};  // more than eight within each other: the innermost doesn't cut
        _clip.written = bit;
        _clip.cutoff = alphaThreshold < 1 ? alphaThreshold : -1;
        // Keeps the shape with the depth it was begun at, so that endClip knows it again if
        // nothing was drawn with it.
        _unwiped.emplace_back(_outer.size(), _clip);
    }
    // Goes from drawing the shape to drawing through it: the outer clip comes back with the
    // shape's bit added to those tested. Wanted set shows what lies inside, wanted clear what lies
    // outside. The outer clip stays on the stack for endShape.
    void useShape(bool inverted) override {
        const Clip& outer = _outer.back();
        const uint8_t bit = _clip.written;
        _clip = outer;
        _clip.tested |= bit;
        if (!inverted) _clip.wanted |= bit;
    }
    void endShape() override { endClip(); }

    // --- Pictures of a part -----------------------------------------------------------------------------------------
    Pixels drawApart(const Rect& area, const std::function<void()>& draw) override {
        // Draws into a framebuffer of its own, as dense as the screen, and reads it back.
        // beginTarget empties the lists, so this must not run while a frame is being written down.
        const float density = displayArea::viewport().width / displayArea::visibleSize().width;
        const int width = int(std::ceil(area.width * density)), height = int(std::ceil(area.height * density));
        GLint most = 0, frame = 0;
        glGetIntegerv(GL_MAX_RENDERBUFFER_SIZE, &most);
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &frame);
        if (width <= 0 || height <= 0 || width > most || height > most) return {};

        GLuint target = 0;
        std::array<GLuint, 2> layers{};  // colour and stencil
        glGenFramebuffers(1, &target);
        glGenRenderbuffers(2, layers.data());
        glBindFramebuffer(GL_FRAMEBUFFER, target);
        const std::array<std::pair<GLenum, GLenum>, 2> kinds{
            {{GL_RGBA8, GL_COLOR_ATTACHMENT0}, {GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT}}};
        for (int i = 0; i < 2; ++i) {
            glBindRenderbuffer(GL_RENDERBUFFER, layers[i]);
            glRenderbufferStorage(GL_RENDERBUFFER, kinds[i].first, width, height);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, kinds[i].second, GL_RENDERBUFFER, layers[i]);
        }
        Pixels pixels;
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE) {
            // The area grows to whole pixels: 100.3 points at density 2 take 201 pixels, which
            // show 100.5 points, so nothing is stretched.
            beginTarget({area.x, area.y, float(width) / density, float(height) / density},
                        {0, 0, float(width), float(height)}, {0, 0, 0, 0});
            draw();
            flush();
            pixels = readPixels(width, height);
        }
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(frame));
        glDeleteFramebuffers(1, &target);
        glDeleteRenderbuffers(2, layers.data());
        return pixels;
    }

    static Pixels readPixels(int width, int height) {
        Pixels pixels{width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
        glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
        const size_t row = size_t(width) * 4;  // they come from below
        for (int low = 0, high = height - 1; low < high; ++low, --high) {
            std::swap_ranges(&pixels.rgba[low * row], &pixels.rgba[low * row] + row, &pixels.rgba[high * row]);
        }
        return pixels;
    }

  private:
    void beginTarget(const Rect& area, const Rect& viewport, Color clear) {
        _used = 0, _strokes.clear(), _meshes.clear(), _outer.clear(), _unwiped.clear();
        _area = area;
        _viewport = viewport;
        // Makes x * view[0] + view[2] give -1 at the area's left edge and 1 at its right: for 0 to
        // 480 the factor is 1/240 and the offset -1, and 240 gives 0.
        _view = {2 / area.width, 2 / area.height, -2 * area.x / area.width - 1, -2 * area.y / area.height - 1};
        _clip = {};
        _clip.box = {int(std::lround(viewport.x)), int(std::lround(viewport.y)), int(std::lround(viewport.maxX())),
                     int(std::lround(viewport.maxY()))};
        glViewport(_clip.box[0], _clip.box[1], _clip.box[2] - _clip.box[0], _clip.box[3] - _clip.box[1]);
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
        glDisable(GL_DITHER);
        // glClear heeds the scissor and the colour mask, and the last call may have left both
        // narrowed.
        glDisable(GL_SCISSOR_TEST);
        glEnable(GL_BLEND);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        const Color color = premultiplied(clear);
        glClearColor(float(color.r) / 255, float(color.g) / 255, float(color.b) / 255, float(color.a) / 255);
        glClear(GL_COLOR_BUFFER_BIT);
        _whole = _clip.box;
    }

    // A shape's bit is wiped only when something is drawn with it: shapes out of sight cost nothing.
    Stroke& beginStroke(const Paint& paint) {
        // Must come before the stroke itself, as the first thing drawn with a shape needs its bit
        // clear. A stroke with only a clip has no vertices and so means a wipe.
        for (const auto& [depth, shape] : _unwiped) _strokes.push_back({.clip = shape});
        _unwiped.clear();
        if (paint.texture) paint.texture->prepare();
        return _strokes.emplace_back(Stroke{paint, _clip, _used, _used});
    }

    // Lengthens the last stroke, so one must have begun. The pointer is good only until the next
    // call, which may move the vertices; the place may still hold old ones until it is filled.
    Vertex* room(size_t count) {
        _strokes.back().end = _used += uint32_t(count);
        if (_used > _vertices.size()) _vertices.resize(_used * 2);
        return &_vertices[_used - count];
    }

    void endClip() {
        if (!_unwiped.empty() && _unwiped.back().first == _outer.size()) _unwiped.pop_back();
        _clip = _outer.back();
        _outer.pop_back();
    }

    // --- From strokes to calls: front to back, so all lists come out reversed ---------------------------------------
    void plan() {
        _calls.clear(), _order.clear(), _parts.clear(), _effects.clear();
        const Size pixels{float(_whole[2] - _whole[0]), float(_whole[3] - _whole[1])};
        if (pixels.width <= 0 || pixels.height <= 0) return;
        _cover.begin(_area, pixels);
        const Vec2 point{_area.width / pixels.width, _area.height / pixels.height};
        for (auto stroke = _strokes.rbegin(); stroke != _strokes.rend(); ++stroke) {
            const auto [left, bottom, right, top] = stroke->clip.box;
            if (left >= right || bottom >= top) continue;
            _cover.setClip({_area.x + float(left - _whole[0]) * point.x, _area.y + float(bottom - _whole[1]) * point.y,
                            float(right - left) * point.x, float(top - bottom) * point.y},
                           stroke->clip.tested);
            plan(*stroke);
        }
        std::ranges::reverse(_calls);
        std::ranges::reverse(_order);
    }

    void plan(const Stroke& stroke) {
        const size_t indices = _order.size(), parts = _parts.size();
        const bool shape = stroke.clip.written;  // counts also where it is hidden or clear
        if (stroke.firstIndex == stroke.endIndex) {
            for (uint32_t end = stroke.end; end > stroke.first; end -= 4) {
                const Quad quad(&_vertices[end - 4], 4);
                size_t part = _parts.size();
                // cut writes into _parts and not into _vertices, so the quad's view of the
                // vertices holds. After a false the quad is drawn whole or, if hidden, dropped.
                if (!shape && _cover.cut(quad, stroke.paint, _parts)) {
                    // Parts are numbered as if they already followed the used vertices, where
                    // upload puts them.
                    for (; part < _parts.size(); part += 4) addQuad(_used + uint32_t(part));
                } else if (shape || !_cover.hides(quad)) {
                    addQuad(end - 4);
                }
            }
        } else if (shape || !_cover.hides({&_vertices[stroke.first], stroke.end - stroke.first})) {
            // Backwards like the rest, so that the reversal in plan restores the triangles' own
            // order; each index is moved from the mesh to the frame's vertices.
            for (uint32_t i = stroke.endIndex; i > stroke.firstIndex; --i)
                _order.push_back(stroke.first + _meshes[i - 1]);
        }
        // Nothing of it is left to draw. A wipe adds no indices either, but has to become a call.
        if (_order.size() == indices && !stroke.wipes()) return;

        // The list's last call is the one that lies directly in front, so joining can't change the
        // order of drawing.
        if (_calls.empty() || !_calls.back().joins(stroke)) _calls.push_back({&stroke});
        _calls.back().indices += _order.size() - indices;
        const Program program = stroke.paint.program;
        if (program == Program::Picture || program == Program::Plain) return;
        _calls.back().effects = true;
        const Color effect{uint8_t(program == Program::Grey ? std::clamp(stroke.paint.amount, 0.f, 1.f) * 255 : 0),
                           uint8_t(program == Program::Letters ? 255 : 0), 0, 0};
        // Only strokes with an effect write here; growing with NoEffect fills in for the others
        // between them. The first fill is for whole quads and meshes, the second for the parts
        // that this stroke added.
        _effects.resize(_used + _parts.size(), NoEffect);
        std::fill(_effects.begin() + stroke.first, _effects.begin() + stroke.end, effect);
        std::fill(_effects.begin() + ptrdiff_t(_used + parts), _effects.end(), effect);
    }

    void addQuad(uint32_t first) {
        // Written backwards: once plan has reversed the list, it reads 0, 1, 2 and 0, 2, 3.
        _order.insert(_order.end(), {first + 3, first + 2, first, first + 2, first + 1, first});
    }

    // --- The calls ---------------------------------------------------------------------------------------------------
    static void apply(const Clip& clip) {
        glEnable(GL_SCISSOR_TEST);
        glScissor(clip.box[0], clip.box[1], std::max(0, clip.box[2] - clip.box[0]),
                  std::max(0, clip.box[3] - clip.box[1]));
        const GLboolean visible = !clip.written;
        glColorMask(visible, visible, visible, visible);
        if (!clip.tested && !clip.written) return glDisable(GL_STENCIL_TEST);
        glEnable(GL_STENCIL_TEST);
        glStencilMask(clip.written);
        // A shape with bit 2 inside one with bit 1 has tested 1, wanted 1 and written 2: the test
        // compares bit 1 alone, and the replacement 3 goes through the mask of 2, so that only bit
        // 2 is set. Where the test fails, the stencil stays as it was.
        glStencilFunc(GL_EQUAL, clip.wanted | clip.written, clip.tested);
        glStencilOp(GL_KEEP, GL_KEEP, clip.written ? GL_REPLACE : GL_KEEP);
    }

    void flush() {
        plan();
        upload();
        // State is remembered only within one flush, since target and view may change between two.
        const Clip* applied = nullptr;
        const GlProgram* used = nullptr;
        size_t first = 0;
        for (const Call& call : _calls) {
            const auto& [paint, clip] = std::tie(call.like->paint, call.like->clip);
            if (!applied || *applied != clip) apply(*(applied = &clip));
            if (call.like->wipes()) {
                // Stays within the scissor and the stencil mask that apply has just set, so the
                // bits of other shapes survive.
                glClear(GL_STENCIL_BUFFER_BIT);
                continue;
            }
            const bool textured = paint.program != Program::Plain && paint.texture;
            const bool cutoff = clip.written && clip.cutoff >= 0;
            const GlProgram& program =
                _programs[(textured ? Textured : 0) | (textured && call.effects ? Effects : 0) | (cutoff ? Cutoff : 0)];
            if (std::exchange(used, &program) != &program) {
                glUseProgram(program.name);
                glUniform4fv(program.view, 1, _view.data());
            }
            if (cutoff) glUniform1f(program.cutoff, clip.cutoff);
            glBlendFunc(paint.blend.source, paint.blend.destination);
            if (textured) glBindTexture(GL_TEXTURE_2D, paint.texture->glName());
            glDrawElements(GL_TRIANGLES, GLsizei(call.indices), GL_UNSIGNED_INT,
                           reinterpret_cast<const void*>(first * sizeof(uint32_t)));
            first += call.indices;
            ++_drawCalls;
        }
        _strokes.clear();
    }

    void upload() {
        const size_t count = _used + _parts.size();
        if (count > _vertices.size()) _vertices.resize(count * 2);
        std::ranges::copy(_parts, _vertices.begin() + _used);
        glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(count * sizeof(Vertex)), _vertices.data(), GL_STREAM_DRAW);
        attribute(Position, 2, GL_FLOAT, sizeof(Vertex), offsetof(Vertex, position));
        attribute(TexturePlace, 2, GL_FLOAT, sizeof(Vertex), offsetof(Vertex, uv));
        attribute(Tint, 4, GL_UNSIGNED_BYTE, sizeof(Vertex), offsetof(Vertex, color));
        if (_effects.empty()) {
            glDisableVertexAttribArray(Effect);
        } else {
            // Up to the last vertex, because parts may have been added after the last effect, and
            // GL reads as many of these as of the vertices.
            _effects.resize(count, NoEffect);
            glBindBuffer(GL_ARRAY_BUFFER, _buffers[1]);
            glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(count * sizeof(Color)), _effects.data(), GL_STREAM_DRAW);
            attribute(Effect, 4, GL_UNSIGNED_BYTE, sizeof(Color), 0);
        }
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[2]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(_order.size() * sizeof(uint32_t)), _order.data(),
                     GL_STREAM_DRAW);
    }

    static void attribute(Attribute index, int count, GLenum type, size_t stride, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE, GLsizei(stride),
                              reinterpret_cast<const void*>(offset));
    }

    bool _works = true;
    std::array<GlProgram, FeatureSets> _programs{};
    std::array<GLuint, 3> _buffers{};  // vertices, effects, order
    std::array<float, 4> _view{};      // from points to -1 to 1: factors, then offsets
    Rect _area;                        // of the stage
    Rect _viewport;
    std::array<int, 4> _whole{};  // the viewport in whole pixels
    int _drawCalls = 0;

    // The frame as the nodes drew it.
    std::vector<Stroke> _strokes;
    std::vector<Vertex> _vertices;
    uint32_t _used = 0;
    std::vector<uint16_t> _meshes;

    // And as it is handed on.
    Cover _cover;
    std::vector<Call> _calls;
    std::vector<Vertex> _parts;  // of quads that were cut; they follow the used vertices
    std::vector<uint32_t> _order;
    std::vector<Color> _effects;  // a corner: how grey, how much only the alpha counts; empty when nobody wants any

    Clip _clip;  // as the next quads want it
    std::vector<Clip> _outer;
    std::vector<std::pair<size_t, Clip>> _unwiped;  // shapes that were begun, and within how many clips
};

}  // namespace

Renderer*& Renderer::current() {
    static Renderer* renderer = nullptr;
    return renderer;
}

std::unique_ptr<GlRenderer> makeGlRenderer() {
    auto renderer = std::make_unique<Gl>();
    // With one program refused the caller gets null, and the destructor takes the renderer out of
    // current() again.
    return renderer->works() ? std::move(renderer) : nullptr;
}

Pixels readFrame() {
    const Size frame = displayArea::frameSize();
    // Reads what is drawn already, so endFrame must have come first: until then the frame exists
    // only as lists.
    Pixels pixels = Gl::readPixels(int(frame.width), int(frame.height));
    for (size_t i = 3; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = 255;  // nothing shines through a window
    return pixels;
}

}  // namespace engine
