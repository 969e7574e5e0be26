// A map that is walked in the order in which its keys were added. Replacing a value keeps its place, removing
// a key frees it. Values stay where they are in memory until they are removed.
//
//     for (auto& [id, count] : map)
#pragma once

#include <concepts>
#include <functional>
#include <initializer_list>
#include <list>
#include <string_view>
#include <tuple>
#include <unordered_set>
#include <utility>

#include "engine/core/Errors.h"

// Hashes whatever std::hash does, and pairs and tuples of it.
struct KeyHash {
    template <class K>
    size_t operator()(const K& key) const {
        if constexpr (requires { std::tuple_size<K>::value; })
            return std::apply(
                [this](const auto&... parts) {
                    size_t hash = 0;
                    ((hash = hash * 1'000'003 + (*this)(parts)), ...);
                    return hash;
                },
                key);
        else if constexpr (std::convertible_to<const K&, std::string_view>)
            return std::hash<std::string_view>()(key);
        else
            return std::hash<K>()(key);
    }
};

template <class K, class V>
class OrderedMap {
    using Entries = std::list<std::pair<const K, V>>;

public:
    // What a key may be looked up by: text of any kind where keys are text.
    using Key = std::conditional_t<std::same_as<K, std::string>, std::string_view, const K&>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<const K, V>> entries) {
        for (const auto& [key, value] : entries) Set(key, value);
    }
    OrderedMap(const OrderedMap& o) {
        for (const auto& [key, value] : o) Set(key, value);
    }
    OrderedMap(OrderedMap&& o) noexcept { Swap(o); }
    OrderedMap& operator=(OrderedMap o) noexcept {
        Swap(o);
        return *this;
    }

    // The value of the key, added as V() when it is missing.
    V& operator[](Key key) {
        if (V* value = Find(key)) return *value;
        _entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key), std::forward_as_tuple());
        _index.insert(std::prev(_entries.end()));
        return _entries.back().second;
    }
    void Set(Key key, V value) { (*this)[key] = std::move(value); }
    // False, and nothing changes, when the key is there already.
    bool Add(Key key, V value) {
        if (Contains(key)) return false;
        Set(key, std::move(value));
        return true;
    }
    bool Remove(Key key) {
        auto found = _index.find(key);
        if (found == _index.end()) return false;
        auto entry = *found;
        _index.erase(found);
        _entries.erase(entry);
        return true;
    }
    void Clear() {
        _index.clear();
        _entries.clear();
    }

    // None when the key is missing; At raises KeyNotFoundException.
    V* Find(Key key) {
        auto found = _index.find(key);
        return found == _index.end() ? nullptr : &(*found)->second;
    }
    const V* Find(Key key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    V& At(Key key) {
        if (V* value = Find(key)) return *value;
        throw KeyNotFoundException("no such key in a map of " + TypeName<V>());
    }
    const V& At(Key key) const { return const_cast<OrderedMap*>(this)->At(key); }
    bool Contains(Key key) const { return _index.contains(key); }

    int Count() const { return int(_entries.size()); }
    bool Empty() const { return _entries.empty(); }
    auto begin() { return _entries.begin(); }
    auto end() { return _entries.end(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }
    friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a._entries == b._entries; }

private:
    using Entry = typename Entries::iterator;
    // The index holds entries but is searched by key, so that each key is kept once.
    struct Hash : KeyHash {
        using is_transparent = void;
        using KeyHash::operator();
        size_t operator()(const Entry& entry) const { return KeyHash::operator()(entry->first); }
    };
    struct Equal {
        using is_transparent = void;
        bool operator()(const Entry& a, const Entry& b) const { return a->first == b->first; }
        bool operator()(const Entry& a, Key b) const { return a->first == b; }
        bool operator()(Key a, const Entry& b) const { return a == b->first; }
    };
    void Swap(OrderedMap& o) noexcept {
        _entries.swap(o._entries);
        _index.swap(o._index);
    }

    Entries _entries;
    std::unordered_set<Entry, Hash, Equal> _index;
};
