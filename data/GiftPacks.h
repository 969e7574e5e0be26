// What clients and the server agree on about packs of presents.
#pragma once

#include <cstdint>

inline constexpr int32_t kMostPacksAtOnce = 1000;  // that one request opens
