// One loosely typed value, and the ordered lists of them that panels take as arguments and that format
// strings are filled from. A value is tested by its exact type: an enumeration is not an int, an int not a
// 64-bit int, an array not a vector. Text is always kept as std::string. A type of one's own prints itself in
// format strings when it has `std::string ToString(std::string_view pattern) const`.
#pragma once

#include <any>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/Errors.h"

class Value {
public:
    Value() = default;  // none
    Value(std::nullptr_t) {}
    Value(const char* text) : Value(std::string(text)) {}
    Value(std::string_view text) : Value(std::string(text)) {}
    template <class T>
    requires(!std::same_as<std::decay_t<T>, Value> && !std::convertible_to<T, std::string_view> &&
             !std::same_as<std::decay_t<T>, std::nullptr_t>) Value(T&& value)
        : _value(std::decay_t<T>(std::forward<T>(value))), _traits(&kTraits<std::decay_t<T>>) {}
    Value(std::string text) : _value(std::move(text)) {}

    bool IsNone() const { return !_value.has_value(); }
    const std::type_info& Type() const { return _value.type(); }

    template <class T>
    bool Is() const {
        return std::any_cast<T>(&_value) != nullptr;
    }
    template <class T>
    const T* Try() const {
        return std::any_cast<T>(&_value);
    }
    template <class T>
    const T& As() const {
        if (auto* value = std::any_cast<T>(&_value)) return *value;
        if (IsNone()) throw NullReferenceException(typeid(T));
        throw InvalidCastException(TypeName(Type()) + " is not " + TypeName<T>());
    }

    // What kind of number this is, for text forms and arithmetic; Kind::None for anything else.
    enum class Kind : uint8_t { None, Bool, Integer, Unsigned, Single, Double };
    struct Number {
        Kind kind = Kind::None;
        int64_t integer = 0;
        double real = 0;
    };
    Number AsNumber() const { return _traits ? _traits->number(_value) : Number{}; }
    // What the type's own ToString makes of it; none for numbers, text and types without one.
    std::optional<std::string> AsPrinted(std::string_view pattern) const {
        return _traits ? _traits->print(_value, pattern) : std::nullopt;
    }

private:
    template <class T>
    static Number NumberOf(const std::any& any) {
        [[maybe_unused]] const T* value = std::any_cast<T>(&any);
        if constexpr (std::same_as<T, bool>)
            return {Kind::Bool, *value, double(*value)};
        else if constexpr (std::is_enum_v<T>)
            return {Kind::Integer, int64_t(*value), double(int64_t(*value))};
        else if constexpr (std::unsigned_integral<T>)
            return {Kind::Unsigned, int64_t(*value), double(*value)};
        else if constexpr (std::integral<T>)
            return {Kind::Integer, int64_t(*value), double(*value)};
        else if constexpr (std::floating_point<T>)
            return {sizeof(T) == 4 ? Kind::Single : Kind::Double, 0, double(*value)};
        else
            return {};
    }

    template <class T>
    static std::optional<std::string> Print(const std::any& any, std::string_view pattern) {
        if constexpr (requires(const T& value) { std::string(value.ToString(pattern)); })
            return std::any_cast<T>(&any)->ToString(pattern);
        else
            return std::nullopt;
    }
    struct Traits {
        Number (*number)(const std::any&);
        std::optional<std::string> (*print)(const std::any&, std::string_view pattern);
    };
    template <class T>
    static constexpr Traits kTraits{&NumberOf<T>, &Print<T>};

    std::any _value;
    const Traits* _traits = nullptr;
};

using ValueList = std::vector<Value>;
