#include "engine/platform/Memory.h"

#include <malloc.h>
#include <unistd.h>

#include <fstream>

void GiveFreedMemoryBack() {
    constexpr int kLarge = 128 << 10;  // the library's own first choice, which it raises unless it is told
    mallopt(M_MMAP_THRESHOLD, kLarge);
    mallopt(M_ARENA_MAX, 1);
}

void GiveSmallPiecesBack() { malloc_trim(0); }

double ResidentMegabytes() {
    double all = 0, resident = 0;  // pages
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}
