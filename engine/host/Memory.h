// How the desktop hands out memory.
#pragma once

#include <malloc.h>
#include <sys/mman.h>

#include <cstdlib>

namespace engine {

// To be called once, before anything is drawn.
inline void keepFreedMemory() {
    // Where the processor draws, each frame takes and frees megabytes. To give them back to the system in between, and
    // have them cleared anew, takes longer than the drawing.
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    mallopt(M_MMAP_THRESHOLD, 32 << 20);

    // The pictures of a window that opens take tens of megabytes more. If the system hands them out by its usual small
    // pages, that is half of the time that the window needs. So room for them is set aside, untouched, in large ones.
    constexpr int Room = 512 << 20, LargePage = 2 << 20;
    mallopt(M_TOP_PAD, Room);
    void* const start = std::aligned_alloc(LargePage, LargePage);
    madvise(start, Room, MADV_HUGEPAGE);
    std::free(start);
}

}  // namespace engine
