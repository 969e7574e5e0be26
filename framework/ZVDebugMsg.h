// Notes for developers (LogNote in engine/core/Log.h); a release build writes none. Colours go by name:
// "green" for progress, "yellow" for warnings, "red" for errors.
#pragma once

#include <string_view>

namespace Zavel {

class ZVDebugMsg {
public:
    static void CustomDebugLog(std::string_view message, std::string_view color = "green");
    static void CustomLogWarn(std::string_view message, std::string_view color = "yellow");
    static void CustomLogError(std::string_view message, std::string_view color = "red");
    static void CustomLogAlert(std::string_view message, std::string_view color = "red");
};

}  // namespace Zavel
