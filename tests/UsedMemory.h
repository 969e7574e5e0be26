// What the program has allocated, for tests that look for what is left behind.
#pragma once

#include <malloc.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <thread>

// There with the address sanitizer, which keeps its own books.
extern "C" size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

inline size_t UsedMemory() {
    if (!__sanitizer_get_current_allocated_bytes) return mallinfo2().uordblks;
    // A thread that ends is in no book for a moment, so one look in three may be off by megabytes.
    std::array<size_t, 3> looks;
    for (size_t& look : looks) {
        look = __sanitizer_get_current_allocated_bytes();
        std::this_thread::sleep_for(std::chrono::milliseconds(30));
    }
    std::ranges::sort(looks);
    return looks[1];
}
