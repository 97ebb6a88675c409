// A picture in memory in place of a window, drawn by whatever the machine has: for measuring and for picture tests.
#pragma once

#include <GLES3/gl3.h>
#include <SDL.h>

#include <cstdlib>
#include <memory>

#include "engine/host/Memory.h"
#include "engine/render/GlRenderer.h"
#include "engine/stage/Director.h"

namespace engine {

// Builds SDL, window, context and renderer, each on top of the one before. Whoever makes one has
// to ask renderer() before drawing, since the draw methods use it without a test.
class Offscreen {
  public:
    Offscreen(int width, int height) {
        keepFreedMemory();
        // It has to be set before SDL_Init, which reads it. The 1 replaces a driver that the
        // environment already names.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        if (SDL_Init(SDL_INIT_VIDEO) != 0) return;
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
        _window = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_OPENGL);
        _context = _window ? SDL_GL_CreateContext(_window) : nullptr;
        // Each failure leaves the later members null, and the destructor skips those.
        if (!_context) return;
        SDL_GL_SetSwapInterval(0);
        director::setFrameSize({float(width), float(height)});
        _renderer = makeGlRenderer();
    }
    ~Offscreen() {
        // The renderer is let go by hand, because members are destroyed only after this body, when
        // the context would already be gone.
        _renderer.reset();
        if (_context) SDL_GL_DeleteContext(_context);
        if (_window) SDL_DestroyWindow(_window);
        SDL_Quit();
    }
    Offscreen(const Offscreen&) = delete;
    Offscreen& operator=(const Offscreen&) = delete;

    GlRenderer* renderer() const { return _renderer.get(); }  // null when the machine can't draw

    // Draws the stage.
    Pixels draw(Color clear = Black) {
        drawAndWait(clear);
        return readFrame();
    }
    void drawAndWait(Color clear = Black) {
        _renderer->beginFrame(clear, director::viewport(), visibleSize());
        director::draw(*_renderer);
        _renderer->endFrame();
        // GL may only queue what it is asked to do; this returns when all of it is done, so that a
        // time taken around the call includes the drawing.
        glFinish();
    }

  private:
    SDL_Window* _window = nullptr;
    SDL_GLContext _context = nullptr;
    std::unique_ptr<GlRenderer> _renderer;
};

}  // namespace engine
