// A battle goes on whatever fails in it: each operation catches its own failure, writes one line and leaves
// things as far as they had come.
#pragma once

#include <exception>
#include <string_view>
#include <utility>

// "Class(SufferControl) Func:EffectHit Error(none was used: ...)"
void LogBattleError(std::string_view className, std::string_view operation, const std::exception& error);

// Runs an operation; when it fails, writes the line and answers `fallback`.
template <class Body, class Result = std::invoke_result_t<Body>>
Result Guarded(std::string_view className, std::string_view operation, Body&& body, Result fallback) {
    try {
        return body();
    } catch (const std::exception& error) {
        LogBattleError(className, operation, error);
        return fallback;
    }
}
template <class Body>
void Guarded(std::string_view className, std::string_view operation, Body&& body) {
    try {
        body();
    } catch (const std::exception& error) {
        LogBattleError(className, operation, error);
    }
}
