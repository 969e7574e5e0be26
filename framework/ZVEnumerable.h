// Helpers for lists of any kind.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"

namespace Zavel::Linq {

// Takes elements for the same when their keys are; compares and hashes for unordered sets and maps.
template <class T, class TKey>
class ZVEqualityComparer {
public:
    explicit ZVEqualityComparer(std::function<TKey(const T&)> keySelector)
        : m_KeySelector(std::move(keySelector)) {}
    const std::function<TKey(const T&)>& KeySelector() const { return m_KeySelector; }

    bool operator()(const T& a, const T& b) const { return m_KeySelector(a) == m_KeySelector(b); }
    size_t operator()(const T& element) const { return KeyHash()(m_KeySelector(element)); }

private:
    std::function<TKey(const T&)> m_KeySelector;
};

// An entry of a drop-down list.
struct OptionData {
    std::string text;
};

class ZVEnumerable {
    template <class List>
    using Element = std::decay_t<decltype(*std::begin(std::declval<const List&>()))>;

public:
    // The first element of each key, in their order.
    template <class List, class KeySelector>
    static std::vector<Element<List>> Distinct(const List& source, KeySelector keySelector) {
        std::unordered_set<std::decay_t<decltype(keySelector(*std::begin(source)))>, KeyHash> keys;
        std::vector<Element<List>> firsts;
        for (const auto& element : source)
            if (keys.insert(keySelector(element)).second) firsts.push_back(element);
        return firsts;
    }
    template <class List>
    static std::vector<Element<List>> RandomSort(const List& source) {
        std::vector<Element<List>> shuffled(std::begin(source), std::end(source));
        Random::Shared().Shuffle(shuffled);
        return shuffled;
    }
    // Pieces of `size` UTF-16 units; a shorter rest is dropped.
    static std::vector<std::string> Split(std::string_view source, int size) {
        if (source.empty()) throw ArgumentNullException("source");
        std::vector<std::string> pieces;
        std::u16string units = ToUtf16(source);
        for (size_t at = 0; size > 0 && at + size <= units.size(); at += size)
            pieces.push_back(ToUtf8(std::u16string_view(units).substr(at, size)));
        return pieces;
    }
    // An entry for each element, with the text that `convert` makes of it.
    template <class List, class Convert>
    static std::vector<OptionData> ToOptionData(const List& source, Convert convert) {
        if (std::begin(source) == std::end(source)) throw InvalidOperationException("NoElements");
        std::vector<OptionData> options;
        for (const auto& element : source) options.push_back({convert(element)});
        return options;
    }
};

}  // namespace Zavel::Linq
