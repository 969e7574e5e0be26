/*
 * Picks the policy page, the fan page and its icon by the language chosen in the game.
 */
#include "account/settings/WebPages.h"

#include "framework/platform/PlatformBridges.h"
#include "shell/InLanguage.h"

using Language = GameSetting::LanguageType;

void WebPages::Open(Policy policy) {
    std::string folder = InLanguage("zh-tw", "en", "jp");
    bool safe = PolicySite.starts_with("https://") || PolicySite.starts_with("http://127.0.0.1:");
    // Without a folder for the language, or with an address of another kind, nothing opens and the
    // caller isn't told.
    if (folder.empty() || !safe) return;
    // For English and the privacy policy, "en/privacy.html" is added to the site.
    Zavel::ZVWebView::OpenURL(PolicySite + folder +
                              (policy == Policy::GameService ? "/service.html" : "/privacy.html"));
}

void WebPages::OpenFanPage() {
    switch (GameSetting::GameLanguage()) {
        case Language::Traditional_Chinese:
            return Zavel::ZVFacebook::OpenPage(FacebookPage);
        case Language::English:
            return Zavel::ZVTwitter::OpenProfile(EnglishTwitter);
        case Language::Japanese:
            return Zavel::ZVTwitter::OpenProfile(JapaneseTwitter);
    }
}

// Has to agree with OpenFanPage: Facebook for Chinese, Twitter for English and Japanese, in the
// order of InLanguage's arguments.
std::string WebPages::FanPageIcon() { return InLanguage("Icon_Facebook", "Icon_Twitter", "Icon_Twitter"); }
