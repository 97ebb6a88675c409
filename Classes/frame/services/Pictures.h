// Pictures and figures that are loaded once and stay.
#pragma once

#include <string>

#include "frame/Prelude.h"

// The frames of an atlas, for good: windows load theirs through AssetsMgr, which counts.
void loadAtlas(const std::string& name, const std::string& folder = {});
std::string getSafeSpriteFrameName(const std::string& name);  // "checkItem.png" for one that isn't loaded

namespace utils {

// Reads a figure's files ahead of time; `path` has no extension.
void preLoadSpine(const std::string& path);

}  // namespace utils
