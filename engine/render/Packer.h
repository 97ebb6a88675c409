// Lays many pictures on one page, without their clear borders; equal ones lie there once.
// The same pictures always give the same page.
#pragma once

#include <string>
#include <vector>

#include "engine/render/Frames.h"

namespace engine {

struct NamedPixels {
    std::string name;
    Pixels pixels;
};

struct Box {
    int x = 0, y = 0, width = 0, height = 0;
};

// The pixels that aren't clear; one pixel when all are.
Box visiblePart(const Pixels& pixels);

struct Page {
    Pixels pixels;
    std::vector<Frame> frames;  // by name, without a texture
};

// An empty page when the pictures need more than `longestSide`.
Page pack(std::vector<NamedPixels> pictures, int longestSide = 4096);

// What the two files of an atlas hold; nothing when the pictures don't fit. Each large picture gets a page of its own,
// so that a window unpacks only the backgrounds that it shows.
struct AtlasFiles {
    std::string plist, texture;
};
AtlasFiles packAtlas(std::vector<NamedPixels> pictures);

}  // namespace engine
