// How long a sound file plays, read from its data without decoding it.
#pragma once

#include <string_view>

namespace engine {

// Seconds, for mp3, wav and ogg, whatever the file is called; -1 for anything else.
float soundLength(std::string_view data);

}  // namespace engine
