#include "engine/platform/Memory.h"

#include <malloc.h>

void GiveFreedMemoryBack() {
    constexpr int kLarge = 128 << 10;  // the library's own first choice, which it raises unless it is told
    mallopt(M_MMAP_THRESHOLD, kLarge);
    mallopt(M_ARENA_MAX, 1);
}

void GiveSmallPiecesBack() { malloc_trim(0); }
