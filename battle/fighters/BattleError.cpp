/*
 * Writes the one log line that Guarded leaves when an operation throws a std::exception.
 */
#include "battle/fighters/BattleError.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"

void LogBattleError(std::string_view className, std::string_view operation, const std::exception& error) {
    LogError(Format("Class({0}) Func:{1} Error({2})", className, operation, error.what()));
}
