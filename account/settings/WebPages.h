// Where the game lives outside itself: its policies, its news and its pages at social networks. All of it can
// be set; addresses of folders end in "/", the others are the networks' names for them.
#pragma once

#include "shell/GameSetting.h"

struct WebPages {
    static inline std::string PolicySite;  // the game's own web side has them
    static inline int64_t FacebookPage = 100000000000000;
    static inline std::string EnglishTwitter = "example_en", JapaneseTwitter = "example_jp";
    static inline std::string SupportMail = "support@example.com";

    enum class Policy { GameService, Privacy };
    // In the chosen language. Never opens anything but an https page or one of this machine's own.
    static void Open(Policy policy);

    // The page that players of the chosen language follow, and the picture of its network.
    static void OpenFanPage();
    static std::string FanPageIcon();
};
