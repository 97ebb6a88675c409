// The readers of picture files, for those who tell what is wrong with a broken one.
#pragma once

#include "engine/render/Texture.h"

namespace engine::textures {

// As without a `problem`, which is set when there is nothing to show.
Pixels decode(std::string_view bytes, std::string& problem);
std::vector<PackedPixels> readPacked(std::string_view bytes, std::string& problem);

}  // namespace engine::textures
