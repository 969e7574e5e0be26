// What the game asks of the device outside itself: the clipboard, pages in the browser, the store's page.
//
//     ClipboardTools::CopyTextToClipboard(WebPages::SupportMail);
//     System<ZVGooglePlay>()->OpenPage("com.example.game");
#pragma once

#include "framework/ServiceHost.h"

namespace Zavel {

struct ClipboardTools {
    static void CopyTextToClipboard(const std::string& text);
};

struct ZVWebView {
    // Only http and https pages; any other address raises ArgumentException.
    static void OpenURL(const std::string& url);
};

struct ZVFacebook {
    static void OpenPage(int64_t pageId);
};

struct ZVTwitter {
    static void OpenProfile(const std::string& profile);
};

class ZVGooglePlay : public SystemBase {
public:
    explicit ZVGooglePlay(Ref<ZVBehaviour> host) : SystemBase(std::move(host)) {}
    void OpenPage(const std::string& packageName);
    // The store decides whether it asks the player at all; on the desktop it never does.
    void InAppReview();

protected:
    void Initialize() override {}
};

// The store of another platform's phones: there is none to open here.
struct ZVAppStore {
    static void OpenPage(int64_t) {}
};

struct ZVStoreKit {
    static void InAppReview() {}
};

}  // namespace Zavel
