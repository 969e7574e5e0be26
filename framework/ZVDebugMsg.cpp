#include "framework/ZVDebugMsg.h"

#include <cstdio>

namespace Zavel {

static void Write([[maybe_unused]] std::string_view message, [[maybe_unused]] std::string_view color) {
#ifndef NDEBUG
    int code = color == "red" ? 31 : color == "green" ? 32 : color == "yellow" ? 33 : 39;
    std::fprintf(stderr, "\033[%dm%.*s\033[0m\n", code, int(message.size()), message.data());
#endif
}

void ZVDebugMsg::CustomDebugLog(std::string_view message, std::string_view color) { Write(message, color); }
void ZVDebugMsg::CustomLogWarn(std::string_view message, std::string_view color) { Write(message, color); }
void ZVDebugMsg::CustomLogError(std::string_view message, std::string_view color) { Write(message, color); }
void ZVDebugMsg::CustomLogAlert(std::string_view message, std::string_view color) { Write(message, color); }

}  // namespace Zavel
