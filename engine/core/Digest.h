// Tells whether bytes are still as they were: any one that has changed gives another digest (FNV-1a). It is
// against damage; framework/security/Digests.h is against forgery.
#pragma once

#include <cstdint>
#include <string_view>

// Several texts count as one when each digest goes into the next.
inline uint64_t DigestOf(std::string_view bytes, uint64_t before = 0xcbf29ce484222325) {
    for (char byte : bytes) before = (before ^ uint8_t(byte)) * 0x100000001b3;
    return before;
}
