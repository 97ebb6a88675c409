// How the desktop hands out memory.
#pragma once

#include <malloc.h>

namespace engine {

// Where the processor draws, each frame takes and frees megabytes. To give them back to the system in between, and
// have them cleared anew, takes longer than the drawing.
inline void keepFreedMemory() {
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
}

}  // namespace engine
