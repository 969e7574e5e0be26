/*
 * Each call of Next advances the state by a constant and scrambles it; Range scales the result.
 */
#include "engine/core/Random.h"

#include <random>

// SplitMix64: one word of state, every seed is good.
uint64_t Random::Next() {
    uint64_t z = _state += 0x9E3779B97F4A7C15;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
    z = (z ^ z >> 27) * 0x94D049BB133111EB;
    return z ^ z >> 31;
}

int Random::Range(int from, int to) {
    if (to <= from) return from;
    uint64_t size = uint64_t(int64_t(to) - from);
    // Takes the upper 32 bits as a fraction of size: for 0 to 6, 0x80000000 gives 3.
    return int(from + int64_t((Next() >> 32) * size >> 32));
}

Random& Random::Shared() {
    static Random shared((uint64_t(std::random_device()()) << 32) + std::random_device()());
    return shared;
}
