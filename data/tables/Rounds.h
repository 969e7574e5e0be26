// Events come round, as long as anybody plays: tables tell their first time, and when the last of an event's
// windows has closed its first one opens again. Rows are moved to the round that goes on when they are read,
// by the server's clock: the device's may have been set to another year.
#pragma once

#include <algorithm>
#include <initializer_list>

#include "engine/core/DateTime.h"

// Moves an event's times, all of them or none. Returns how many rounds have been before.
inline int32_t ComeRound(DateTime now, std::initializer_list<DateTime*> times) {
    auto earlier = [](auto* a, auto* b) { return *a < *b; };
    DateTime first = **std::min_element(times.begin(), times.end(), earlier);
    TimeSpan length = **std::max_element(times.begin(), times.end(), earlier) - first, since = now - first;
    if (length <= TimeSpan() || since < length) return 0;
    int64_t rounds = since.Ticks() / length.Ticks();
    for (DateTime* time : times) *time += TimeSpan(rounds * length.Ticks());
    return int32_t(rounds);
}
