/*
 * Holds pictures as plain or packed pixels and copies them to the graphics card when glName() is
 * called. prepare() can start a thread that fills the pixels and the opacity map, and pixels() and
 * opacityMap() wait for it before they touch either. A packed picture drops its plain pixels after
 * the upload and unpacks them again on demand. loadPages() shares the textures of a file through a
 * cache that has no lock.
 */
#include "engine/render/PictureFiles.h"

#include <GLES3/gl3.h>

#include <unordered_set>

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

// A texture starts with context 0, so it can't seem to belong to this one before its first upload.
int currentContext = 1;

using Pages = std::vector<std::shared_ptr<Texture>>;

std::unordered_map<std::string, Pages>& cache() {
    static std::unordered_map<std::string, Pages> all;
    return all;
}

// Once for each file, however often it is asked for.
void reportBroken(const std::string& file, const std::string& problem) {
    static std::unordered_set<std::string> reported;
    if (reported.insert(file).second) log::warn("the picture %s can't be used: %s", file, problem);
}

// It may be gone by now, and is only looked for.
void reportUnpackable(const Texture* texture) {
    for (const auto& [file, pages] : cache()) {
        for (const auto& page : pages) {
            if (page.get() == texture) return reportBroken(file, "its pixels can't be unpacked, so it stays clear");
        }
    }
}

}  // namespace

Color Pixels::at(int x, int y) const {
    if (x < 0 || y < 0 || x >= width || y >= height) return {0, 0, 0, 0};
    const uint8_t* p = &rgba[(size_t(y) * width + x) * 4];
    return {p[0], p[1], p[2], p[3]};
}

Texture::Texture(Pixels pixels) : _pixels(std::move(pixels)) {
    _pixels.rgba.resize(size_t(_pixels.width) * _pixels.height * 4);
}

Texture::Texture(PackedPixels packed) : _pixels{packed.width, packed.height, {}}, _packed(std::move(packed)) {}

// The thread is the last member and so is destroyed first: it is joined while the pixels and the
// map that it writes still exist.
Texture::~Texture() {
    // After a lost context the same number may name another texture in the new one, so it must not
    // be deleted then.
    if (_glName && _context == currentContext) glDeleteTextures(1, &_glName);
}

void Texture::forgetContext() { ++currentContext; }

void Texture::unpack() const {
    // The old buffer is handed over as room, so the memory that prepare() reserved can be used.
    _pixels.rgba = _packed.unpack(std::move(_pixels.rgba)).rgba;
    // This may run on the unpacking thread, while the cache is for the main thread alone.
    if (_pixels.empty()) runOnMainThread([this] { reportUnpackable(this); });
    // After a failure this gives clear pixels of the full size, so pixels() doesn't try again and
    // an upload has enough bytes to read.
    _pixels.rgba.resize(size_t(_pixels.width) * _pixels.height * 4);
}

void Texture::prepare() {
    // The thread stays joinable until waitForPixels() joins it, so a second call in the same frame
    // starts nothing.
    if (_unpacking.joinable() || _opacityMap || !_pixels.empty() || _packed.empty()) return;
    _pixels.rgba.reserve(size_t(_pixels.width) * _pixels.height * 4);  // here, where it is freed and used again
    _unpacking = std::jthread([this] {
        unpack();
        _opacityMap.emplace(_pixels);
    });
}

void Texture::waitForPixels() const {
    if (_unpacking.joinable()) _unpacking.join();
}

const Pixels& Texture::pixels() const {
    waitForPixels();
    if (_pixels.empty() && !_packed.empty()) unpack();
    return _pixels;
}

const OpacityMap& Texture::opacityMap() {
    waitForPixels();
    return _opacityMap ? *_opacityMap : _opacityMap.emplace(pixels());
}

void Texture::update(int x, int y, int width, int height, const uint8_t* rgba) {
    // A part that sticks out is refused as a whole, not clipped.
    if (x < 0 || y < 0 || width <= 0 || height <= 0 || x + width > _pixels.width || y + height > _pixels.height) return;
    // Waits for the thread and unpacks if need be, as the next line drops the packed form. From
    // then on the plain pixels are the only copy, and glName() keeps them.
    pixels();
    _packed = {};
    for (int row = 0; row < height; ++row) {
        std::memcpy(&_pixels.rgba[(size_t(y + row) * _pixels.width + x) * 4], rgba + size_t(row) * width * 4,
                    size_t(width) * 4);
    }
    _opacityMap.reset();
    // Equal bounds mean that nothing waits for upload. Rows 10 to 14 and then 30 to 35 become one
    // band from 10 to 35.
    const bool clean = _dirtyTop == _dirtyBottom;
    _dirtyTop = clean ? y : std::min(_dirtyTop, y);
    _dirtyBottom = clean ? y + height : std::max(_dirtyBottom, y + height);
}

unsigned Texture::glName() {
    if (_glName && _context == currentContext) {
        if (_dirtyTop == _dirtyBottom) return _glName;
        glBindTexture(GL_TEXTURE_2D, _glName);
        // Whole rows are sent, since they lie together in memory. The pixels are sure to be here:
        // only update() makes rows dirty, and it has dropped the packed form.
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, _dirtyTop, _pixels.width, _dirtyBottom - _dirtyTop, GL_RGBA,
                        GL_UNSIGNED_BYTE, &_pixels.rgba[size_t(_dirtyTop) * _pixels.width * 4]);
    } else {
        _context = currentContext;
        glGenTextures(1, &_glName);
        glBindTexture(GL_TEXTURE_2D, _glName);
        const int filter = _smooth ? GL_LINEAR : GL_NEAREST;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, _pixels.width, _pixels.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     pixels().rgba.data());
        if (!_packed.empty()) {
            opacityMap();  // while the pixels are here
            // A new vector gives the memory back, which clear() would not.
            _pixels.rgba = std::vector<uint8_t>();
        }
    }
    _dirtyTop = _dirtyBottom = 0;
    return _glName;
}

namespace textures {

Pages loadPages(const std::string& file) {
    if (const auto known = cache().find(file); known != cache().end()) return known->second;
    const std::string bytes = files::read(file);
    std::string problem = "it is empty";
    Pages pages;
    for (PackedPixels& packed : readPacked(bytes, problem))
        pages.push_back(std::make_shared<Texture>(std::move(packed)));
    if (pages.empty()) {
        if (Pixels pixels = decode(bytes, problem); !pixels.empty())
            pages.push_back(std::make_shared<Texture>(std::move(pixels)));
    }
    // Only successes are kept, so a file that is missing now is looked for again at the next call.
    if (!pages.empty()) return cache()[file] = std::move(pages);
    if (files::exists(file)) reportBroken(file, problem);
    return {};
}

std::shared_ptr<Texture> load(const std::string& file) {
    const Pages pages = loadPages(file);
    return pages.empty() ? nullptr : pages.front();
}

void remove(const std::string& file) { cache().erase(file); }
void removeAll() { cache().clear(); }

}  // namespace textures
}  // namespace engine
