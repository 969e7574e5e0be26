// Helpers for maps of any kind: std::map, std::unordered_map, OrderedMap.
#pragma once

#include <algorithm>
#include <type_traits>
#include <utility>
#include <vector>

namespace Zavel::Collections::Generic {

class DictionaryExpansions {
public:
    // Sets the value of the key, adding the key when it is missing.
    template <class Map, class Key, class Value>
    requires requires(Map map, Key key) { map[key]; }
    static void Replace(Map& source, const Key& key, Value&& value) {
        source[key] = std::forward<Value>(value);
    }
    // Each key with the value at its place; as many as there are of both.
    template <class Map, class Keys, class Values>
    requires requires(Map map, Keys keys) { map[*std::begin(keys)]; }
    static void Replace(Map& source, const Keys& keys, const Values& values) {
        auto value = std::begin(values);
        for (auto key = std::begin(keys); key != std::end(keys) && value != std::end(values); ++key, ++value)
            source[*key] = *value;
    }
    // The entries ordered by `before(a, b)`.
    template <class Map, class Before>
    static auto Sort(const Map& source, Before before) {
        using Entry = std::decay_t<decltype(*source.begin())>;
        std::vector<std::pair<std::remove_const_t<typename Entry::first_type>, typename Entry::second_type>>
            entries(source.begin(), source.end());
        std::sort(entries.begin(), entries.end(), before);
        return entries;
    }
};

}  // namespace Zavel::Collections::Generic
