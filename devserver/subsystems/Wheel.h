// The lucky wheel. It shares its two requests with the capsule machine, whose source hands them over.
#pragma once

#include "devserver/Subsystem.h"

namespace devserver {

Answer turnWheel(Player& player, const Request& request);     // 897 with one argument; sets "lastDraw" to "wheel"
Answer wheelRecords(Player& player, const Request& request);  // 1019

}  // namespace devserver
