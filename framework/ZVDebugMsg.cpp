/*
 * Writes developer notes to the log, coloured by terminal escape codes. The public methods differ
 * only in their default colour, since they all pass straight to Write.
 */
#include "framework/ZVDebugMsg.h"

#include "engine/core/Log.h"

namespace Zavel {

static void Write([[maybe_unused]] std::string_view message, [[maybe_unused]] std::string_view color) {
#ifndef NDEBUG
    // A colour name not listed here gives 39, the terminal's default text colour.
    int code = color == "red" ? 31 : color == "green" ? 32 : color == "yellow" ? 33 : 39;
    LogNote("\033[" + std::to_string(code) + "m" + std::string(message) + "\033[0m");
#endif
}

void ZVDebugMsg::CustomDebugLog(std::string_view message, std::string_view color) { Write(message, color); }
void ZVDebugMsg::CustomLogWarn(std::string_view message, std::string_view color) { Write(message, color); }
void ZVDebugMsg::CustomLogError(std::string_view message, std::string_view color) { Write(message, color); }
void ZVDebugMsg::CustomLogAlert(std::string_view message, std::string_view color) { Write(message, color); }

}  // namespace Zavel
