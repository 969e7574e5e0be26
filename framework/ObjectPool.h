// Objects that are costly to make and used again and again. T is a reference of some kind: a Ref, a pointer.
// Used by one thread at a time.
#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <utility>

#include "engine/core/Errors.h"

namespace Zavel::Objects {

template <class T>
class ObjectPool {
public:
    explicit ObjectPool(std::function<T()> objGen) : _objectGen(std::move(objGen)) {
        if (!_objectGen) throw ArgumentNullException("objGen");
    }

    // The one that has been idle the longest, or a new one.
    T GetObject() {
        if (_pool.empty()) return _objectGen();
        T oldest = std::move(_pool.front());
        _pool.pop_front();
        return oldest;
    }
    // Giving the same one back twice does nothing.
    void RecycleObject(T item) {
        if (std::find(_pool.begin(), _pool.end(), item) == _pool.end()) _pool.push_back(std::move(item));
    }
    int Count() const { return int(_pool.size()); }

private:
    std::deque<T> _pool;
    std::function<T()> _objectGen;
};

}  // namespace Zavel::Objects
