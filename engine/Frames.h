// The pictures of the loaded atlases by name. Two atlases may hold the same name: the newest wins, and unloading
// one takes only those frames that still come from it.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/Texture.h"

namespace engine {

// A part of a texture, and where it lies in the picture that it was cut from.
struct Frame {
    std::string name;
    std::shared_ptr<Texture> texture;
    Rect pixels;           // in the texture, from its upper left corner, as it lies there
    bool rotated = false;  // lies turned clockwise by a quarter; `pixels` has the sides of the upright picture
    Size original;         // untrimmed, in pixels: what a sprite measures
    Vec2 offset;           // of the trimmed part's centre from the original's centre, y upwards
};
using FramePtr = std::shared_ptr<const Frame>;

namespace frames {

bool load(const std::string& plist, const std::string& texture);  // false, and nothing changed, when unreadable
void unload(const std::string& plist);
bool isLoaded(const std::string& plist);
void removeAll();

bool has(std::string_view name);
FramePtr get(std::string_view name);  // null when there is none

// A picture by any name: a frame, else a whole file, else a harmless blank with a size, and one log line a name.
FramePtr picture(const std::string& name);
FramePtr whole(std::shared_ptr<Texture> texture);

}  // namespace frames
}  // namespace engine
