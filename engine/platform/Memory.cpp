#include "engine/platform/Memory.h"

#include <malloc.h>
#include <unistd.h>

#include <fstream>

void GiveFreedMemoryBack() {
    // What each frame takes and frees again, such as what is sent to the graphics device, must stay below
    // both: the machine needs longer to take memory back than most frames to be drawn.
    constexpr int kLarge = 1 << 20, kKept = 16 << 20;
    mallopt(M_MMAP_THRESHOLD, kLarge);
    mallopt(M_TRIM_THRESHOLD, kKept);
    mallopt(M_ARENA_MAX, 1);
}

void GiveSmallPiecesBack() { malloc_trim(0); }

double ResidentMegabytes() {
    double all = 0, resident = 0;  // pages
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}
