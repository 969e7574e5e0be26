// Joins lists.
#pragma once

#include <vector>

namespace Zavel {

// Copies the first list and then the second into a new one, keeping order and duplicates; either
// may be empty and neither changes.
struct ZVArray {
    template <class T>
    static std::vector<T> Merge(const std::vector<T>& source1, const std::vector<T>& source2) {
        std::vector<T> result;
        result.reserve(source1.size() + source2.size());
        result.insert(result.end(), source1.begin(), source1.end());
        result.insert(result.end(), source2.begin(), source2.end());
        return result;
    }
};

}  // namespace Zavel
