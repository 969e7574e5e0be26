// Chance that can be repeated: the same seed gives the same numbers on every machine.
#pragma once

#include <cstdint>
#include <iterator>
#include <utility>

class Random {
public:
    explicit Random(uint64_t seed) { Seed(seed); }
    void Seed(uint64_t seed) { _state = seed; }

    // From `from` up to but without `to`; `from` itself when there is nothing between them.
    int Range(int from, int to);
    float Range(float from, float to) { return from + (to - from) * Unit(); }
    // From 0 up to but without 1.
    float Unit() { return float(Next() >> 40) * 0x1p-24f; }

    template <class List>
    void Shuffle(List& list) {
        for (int i = int(std::size(list)); i > 1; --i) std::swap(list[i - 1], list[Range(0, i)]);
    }

    // The game's own, for the main thread; it starts differently each time unless it is seeded.
    static Random& Shared();

private:
    uint64_t Next();
    uint64_t _state;
};
