// Sizes, counts and ticks as people read them, and copies that share nothing.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/core/DateTime.h"

namespace Zavel {

class ZVExtensions {
public:
    static constexpr int64_t OneKB = 1024, OneMB = 1024 * OneKB, OneGB = 1024 * OneMB, OneTB = 1024 * OneGB;
    // 1.5KB, in the largest unit of which there is more than one; bytes end in "Byte".
    static std::string ToPrettySize(int64_t value, int decimalPlaces);
    // 999, 12K, 3M; "error" from a thousand millions on.
    static std::string ToStringByAbbreviation(int64_t source);

    // The parts of a count of 100 ns ticks: whole days, and hours, minutes and so on within the next larger.
    static int ToDays(int64_t ticks) { return TimeSpan(ticks).Days(); }
    static int ToHours(int64_t ticks) { return TimeSpan(ticks).Hours(); }
    static int ToMinutes(int64_t ticks) { return TimeSpan(ticks).Minutes(); }
    static int ToSeconds(int64_t ticks) { return TimeSpan(ticks).Seconds(); }
    static int ToMilliseconds(int64_t ticks) { return TimeSpan(ticks).Milliseconds(); }

    // A copy that shares nothing with the source. A class that holds pointers to parts of its own copies them
    // in `T DeepClone() const`.
    template <class T>
    static T DeepClone(const T& source) {
        static_assert(!std::is_pointer_v<T>, "The Type Must Be Serializable.");
        if constexpr (requires { source.DeepClone(); })
            return source.DeepClone();
        else
            return source;
    }
    template <class T>
    static std::shared_ptr<T> DeepClone(const std::shared_ptr<T>& source) {
        if (!source) throw ArgumentNullException("source");
        return std::make_shared<T>(DeepClone(*source));
    }
    template <class T>
    static std::vector<T> DeepClone(const std::vector<T>& source) {
        std::vector<T> copy;
        copy.reserve(source.size());
        for (const T& element : source) copy.push_back(DeepClone(element));
        return copy;
    }
};

}  // namespace Zavel
