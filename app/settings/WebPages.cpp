/*
 * Picks web pages and an icon by the game's language. Opening a policy, opening the fan page and
 * naming its icon share the table lookup in Pages, and each copes with a language that has no row.
 */
#include "app/settings/WebPages.h"

#include "engine/platform/Device.h"

using Language = GameSetting::LanguageType;

struct LanguagePages {
    Language language;
    const char* policyFolder;
    const std::string& fanPage;
    const char* fanPageIcon;
};

static const LanguagePages* Pages() {
    static const LanguagePages pages[] = {
        {Language::Traditional_Chinese, "zh-tw", WebPages::FacebookPage, "Icon_Facebook"},
        {Language::English, "en", WebPages::EnglishTwitter, "Icon_Twitter"},
        {Language::Japanese, "jp", WebPages::JapaneseTwitter, "Icon_Twitter"},
    };
    auto found = std::find_if(std::begin(pages), std::end(pages),
                              [](const auto& page) { return page.language == GameSetting::GameLanguage(); });
    return found == std::end(pages) ? nullptr : found;
}

void WebPages::Open(Policy policy) {
    const LanguagePages* pages = Pages();
    // Nothing opens without a row or when the site's address isn't https.
    if (!pages || !PolicySite.starts_with("https://")) return;
    // PolicySite has to end in a slash: for English and GameService, en/service.html is appended
    // to it as it stands.
    OpenWebPage(PolicySite + pages->policyFolder +
                (policy == Policy::GameService ? "/service.html" : "/privacy.html"));
}

void WebPages::OpenFanPage() {
    if (const LanguagePages* pages = Pages()) OpenWebPage(pages->fanPage);
}

std::string WebPages::FanPageIcon() {
    const LanguagePages* pages = Pages();
    return pages ? pages->fanPageIcon : "";
}
