// The enabled components of one class, in the order they were enabled: what the engine goes through each
// frame.
#pragma once

#include <vector>

#include "engine/core/Object.h"

template <class T>
class Roster {
public:
    void Add(T& component) { _all.push_back(&component); }
    void Remove(T& component) { std::erase(_all, Ref<T>(component)); }
    // A copy, so that those who are visited may come and go meanwhile.
    std::vector<Ref<T>> All() const { return _all; }

private:
    std::vector<Ref<T>> _all;
};
