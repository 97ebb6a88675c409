// Pictures in memory, from .png, .jpg or packed .pvr.ccz files. They reach the graphics card when they are
// first drawn, so that tests need none; a packed one stays packed until then.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/render/OpacityMap.h"

namespace engine {

// Colours are premultiplied by their alpha, rows run from the top.
struct Pixels {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> rgba;

    bool empty() const { return rgba.empty(); }
    Color at(int x, int y) const;  // clear outside
};

// A picture whose pixels are compressed.
struct PackedPixels {
    int width = 0;
    int height = 0;
    std::string data;

    bool empty() const { return data.empty(); }
    Pixels unpack(std::vector<uint8_t> room = {}) const;  // empty when it doesn't come out
};

class Texture {
  public:
    explicit Texture(Pixels pixels);
    explicit Texture(PackedPixels packed);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int width() const { return _pixels.width; }
    int height() const { return _pixels.height; }
    const Pixels& pixels() const;
    uint8_t alphaAt(int x, int y) const { return pixels().at(x, y).a; }
    const OpacityMap& opacityMap();                                         // made when it is first asked for
    void update(int x, int y, int width, int height, const uint8_t* rgba);  // a part, for growing glyph pages
    void setSmooth(bool smooth) { _smooth = smooth; }                       // before it is first drawn

    void prepare();     // it will be drawn in this frame: another thread unpacks it meanwhile
    unsigned glName();  // uploads what is new; needs a current context
    // The context is gone, and with it the card's copies of all textures: they are uploaded again when drawn.
    static void forgetContext();

  private:
    void unpack() const;
    void waitForPixels() const;

    // One of the two is kept, so that a lost context does no harm.
    mutable Pixels _pixels;
    PackedPixels _packed;
    std::optional<OpacityMap> _opacityMap;
    unsigned _glName = 0;
    int _context = 0;
    int _dirtyTop = 0, _dirtyBottom = 0;
    bool _smooth = true;
    mutable std::jthread _unpacking;  // has the pixels and the map to itself
};

namespace textures {

// From the cache or from the file; null when there is no readable picture of that name.
std::shared_ptr<Texture> load(const std::string& file);
std::vector<std::shared_ptr<Texture>> loadPages(const std::string& file);  // `load` gives the first of these
void remove(const std::string& file);                                      // those on screen keep theirs
void removeAll();

Pixels decode(std::string_view bytes);  // .png, .jpg and .pvr.ccz; empty when unreadable
std::string encodePng(const Pixels& pixels);

// The packed form, .pvr.ccz: quick to read, and enciphered when there is a key. Four zeros are none.
// Several, one after the other, are the pages of one file.
std::string encodePacked(const Pixels& pixels);
std::vector<PackedPixels> readPacked(std::string_view bytes);  // none when it is something else, or broken
void setAtlasKey(uint32_t a, uint32_t b, uint32_t c, uint32_t d);

}  // namespace textures
}  // namespace engine
