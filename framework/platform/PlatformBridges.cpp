/*
 * Passes requests on to the device: text goes to the clipboard, and a page id, profile or package
 * name is appended to a fixed prefix to make the address OpenWebPage gets.
 */
#include "framework/platform/PlatformBridges.h"

#include "engine/platform/Clipboard.h"
#include "engine/platform/Device.h"
#include "framework/ZVDebugMsg.h"

namespace Zavel {

void ClipboardTools::CopyTextToClipboard(const std::string& text) { SetClipboardText(text); }

void ZVWebView::OpenURL(const std::string& url) {
    if (url.empty()) throw ArgumentNullException("url");
    OpenWebPage(url);
}

void ZVFacebook::OpenPage(int64_t pageId) {
    OpenWebPage("https://www.facebook.com/" + std::to_string(pageId));
}

void ZVTwitter::OpenProfile(const std::string& profile) {
    // An empty profile would leave just the site's front page as the address.
    if (profile.empty()) throw ArgumentNullException("profile");
    OpenWebPage("https://twitter.com/" + profile);
}

void ZVGooglePlay::OpenPage(const std::string& packageName) {
    OpenWebPage("https://play.google.com/store/apps/details?id=" + packageName);
}

// Here the request only leaves a line in the log.
void ZVGooglePlay::InAppReview() { ZVDebugMsg::CustomDebugLog("RequestFlowOperation:NotSupported"); }

}  // namespace Zavel
