// Pictures in memory, from .png, .jpg or packed .pvr.ccz files. They reach the graphics card when they are
// first drawn, so that tests need none.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Geometry.h"

namespace engine {

// Colours are premultiplied by their alpha, rows run from the top.
struct Pixels {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> rgba;
};

class Texture {
  public:
    explicit Texture(Pixels pixels);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int width() const { return _width; }  // in pixels
    int height() const { return _height; }
    unsigned glName();                    // uploads it when needed; needs a current context
    void update(int x, int y, int width, int height, const uint8_t* rgba);  // a part, for growing glyph pages
    uint8_t alphaAt(int x, int y) const;  // 0 once the pixels were given up
    void setSmooth(bool smooth) { _smooth = smooth; }
    void forgetContext() { _glName = 0; }  // the context is gone, and the card's copy with it

  private:
    int _width, _height;
    Pixels _pixels;  // kept, so that a lost context and pictures for tests do no harm
    unsigned _glName = 0;
    int _dirtyTop = 0, _dirtyBottom = 0;
    bool _smooth = true;
};

namespace textures {

// From the cache or from the file; null when there is no readable picture of that name.
std::shared_ptr<Texture> load(const std::string& file);
bool isLoaded(const std::string& file);
void remove(const std::string& file);  // those on screen keep theirs
void removeUnused();
void removeAll();

Pixels decode(const std::string& bytes);  // .png, .jpg and .pvr.ccz; 0 × 0 when unreadable
std::string encodePng(const Pixels& pixels);

// The key of enciphered .pvr.ccz files.
void setAtlasKey(uint32_t a, uint32_t b, uint32_t c, uint32_t d);

}  // namespace textures
}  // namespace engine
