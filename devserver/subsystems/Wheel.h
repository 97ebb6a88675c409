// The lucky wheel. It shares its request with the capsule machine, whose source hands it over.
#pragma once

#include "devserver/Subsystem.h"

namespace devserver {

Answer turnWheel(Player& player, const Request& request);  // 897 with one argument; sets "lastDraw" to "wheel"

}  // namespace devserver
