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
    static void Replace(Map& source, const Key& key, Value&& value) {
        source[key] = std::forward<Value>(value);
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
