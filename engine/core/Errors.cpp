/*
 * Turns failures and type names into text that can be logged or shown.
 */
#include "engine/core/Errors.h"

#include <cxxabi.h>

#include <cstdlib>

const char* Exception::what() const noexcept {
    try {
        // The text stays in the object so that the returned pointer outlives this call; the next
        // what() overwrites it.
        _what = Message();
        return _what.c_str();
    } catch (...) {
        return "exception";
    }
}

NullReferenceException::NullReferenceException(const std::type_info& missing)
    : NullReferenceException(TypeName(missing)) {}

std::string TypeName(const std::type_info& type) {
    int status = 0;
    char* text = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = status == 0 ? text : type.name();
    // The demangled text is malloc memory; on failure it is null, which free accepts.
    std::free(text);
    return name;
}

std::string MessageOf(const std::exception_ptr& failure) {
    if (!failure) return {};
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& e) {
        return e.what();
    } catch (...) {
        return "unknown failure";
    }
}
