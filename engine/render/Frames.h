// The pictures of the loaded atlases by name. Two atlases may hold the same name: the newest wins, and unloading
// one takes only those frames that still come from it.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Texture.h"

namespace engine {

// A part of a texture, and where it lies in the picture that it was cut from.
struct Frame {
    std::string name;
    std::shared_ptr<Texture> texture;
    Rect pixels;           // in the texture, from its upper left corner, as it lies there
    bool rotated = false;  // lies turned clockwise by a quarter
    Size original;         // untrimmed, in pixels: what a sprite measures
    Vec2 offset;           // of the trimmed part's centre from the original's centre, y upwards
    size_t page = 0;       // of the atlas's texture file

    Size size() const;  // in points: what a node that shows it measures
    Rect part() const;  // the trimmed part in the original, in parts of it, from the lower left corner
    std::array<Vec2, 4> corners() const;  // in the texture: lower left, lower right, upper right, upper left
};
using FramePtr = std::shared_ptr<const Frame>;

namespace frames {

// False, and nothing changed, when unreadable. An atlas that is loaded already becomes the newest.
bool load(const std::string& plist, const std::string& texture);
void unload(const std::string& plist);
bool isLoaded(const std::string& plist);
void removeAll();

bool has(std::string_view name);
FramePtr get(std::string_view name);  // null when there is none

// A picture by any name: a frame, else a whole file, else a harmless blank with a size, and one log line a name.
FramePtr picture(const std::string& name);
FramePtr whole(std::shared_ptr<Texture> texture);

// The text of an atlas file, for the packer; the frames need no texture.
std::string write(const std::vector<Frame>& list);
std::vector<Frame> read(const std::string& plist);  // empty when unreadable

}  // namespace frames
}  // namespace engine
