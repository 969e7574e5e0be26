// The arena's rules that the client and the server share. Its twenty tiers are bronze, silver, gold and
// diamond, five steps each; its seasons are weeks.
#pragma once

#include <algorithm>
#include <array>

#include "engine/core/DateTime.h"

constexpr int kArenaTiers = 20;
// The points with which each tier but the first begins.
constexpr std::array<int, kArenaTiers - 1> kArenaTierPoints = {751,  801,  851,  901,  1001, 1101, 1201,
                                                               1301, 1401, 1501, 1601, 1701, 1801, 1901,
                                                               2001, 2101, 2201, 2301, 2401};

constexpr int ArenaTierOf(int points) {
    return 1 + int(std::ranges::upper_bound(kArenaTierPoints, points) - kArenaTierPoints.begin());
}

// Nobody fights in the first hours of a season.
constexpr int kArenaOpens = 8;
inline bool IsArenaClosed(DateTime time) {
    constexpr int kMonday = 1;
    return time.DayOfWeek() == kMonday && time.Hour() < kArenaOpens;
}
