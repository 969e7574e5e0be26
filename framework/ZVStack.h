// A stack from whose middle elements may also be taken. It is walked from the top down; changing it during
// the walk raises InvalidOperationException at the next step.
#pragma once

#include <algorithm>
#include <cstdint>
#include <utility>
#include <vector>

#include "engine/core/Errors.h"

namespace Zavel::Collections::Generic {

template <class T>
class ZVStack {
public:
    ZVStack() = default;
    // The first one goes to the bottom.
    explicit ZVStack(std::vector<T> items) : _array(std::move(items)) {}

    int Count() const { return int(_array.size()); }
    void Push(T item) {
        _array.push_back(std::move(item));
        ++_version;
    }
    T Pop() {
        RequireAny();
        T top = std::move(_array.back());
        _array.pop_back();
        ++_version;
        return top;
    }
    T& Peek() {
        RequireAny();
        return _array.back();
    }
    const T& Peek() const { return const_cast<ZVStack*>(this)->Peek(); }
    void Clear() {
        _array.clear();
        ++_version;
    }

    // Places count from 0 at the bottom; -1 when there is no such element.
    int IndexOf(const T& item) const {
        auto found = std::find(_array.begin(), _array.end(), item);
        return found == _array.end() ? -1 : int(found - _array.begin());
    }
    bool Contains(const T& item) const { return IndexOf(item) >= 0; }
    bool Remove(const T& item) {
        int index = IndexOf(item);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }
    void RemoveAt(int index) {
        if (index < 0 || index >= Count()) throw ArgumentOutOfRangeException("index");
        _array.erase(_array.begin() + index);
        ++_version;
    }
    // From the top down.
    std::vector<T> ToArray() const { return {_array.rbegin(), _array.rend()}; }
    // The same into a list that has room for it from `arrayIndex` on.
    void CopyTo(std::vector<T>& array, int arrayIndex) const {
        if (arrayIndex < 0 || size_t(arrayIndex) + _array.size() > array.size())
            throw ArgumentOutOfRangeException("index");
        std::copy(_array.rbegin(), _array.rend(), array.begin() + arrayIndex);
    }
    // Gives memory back, if that is worth while.
    void TrimExcess() {
        if (_array.size() < size_t(double(_array.capacity()) * 0.9)) _array.shrink_to_fit();
    }

    class Enumerator {
    public:
        const T& operator*() const { return _stack->_array[_index]; }
        Enumerator& operator++() {
            if (_version != _stack->_version)
                throw InvalidOperationException("the stack changed while it was walked");
            --_index;
            return *this;
        }
        bool operator==(const Enumerator& o) const { return _index == o._index; }

    private:
        friend class ZVStack;
        Enumerator(const ZVStack& stack, size_t index)
            : _stack(&stack), _index(index), _version(stack._version) {}
        const ZVStack* _stack;
        size_t _index;
        uint32_t _version;
    };
    Enumerator begin() const { return {*this, _array.size() - 1}; }
    Enumerator end() const { return {*this, size_t(-1)}; }

private:
    void RequireAny() const {
        if (_array.empty()) throw InvalidOperationException("長度不可為零");
    }
    std::vector<T> _array;
    uint32_t _version = 0;
};

}  // namespace Zavel::Collections::Generic
