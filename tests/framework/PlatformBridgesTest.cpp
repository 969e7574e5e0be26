/*
 * Puts a recorder in place of the function that opens web pages, calls the bridges to stores,
 * networks and the web view, and compares the addresses that arrived, in order. Calls that throw
 * must leave nothing in the record.
 */
#include <gtest/gtest.h>

#include "engine/platform/Clipboard.h"
#include "engine/platform/Device.h"
#include "engine/scene/Loop.h"
#include "framework/platform/PlatformBridges.h"

using namespace Zavel;

TEST(PlatformBridges, OpenPagesOfStoresAndNetworks) {
    std::vector<std::string> opened;
    SetWebPageOpener([&](const std::string& url) { opened.push_back(url); });
    auto& host = SceneObject::Create("host").Add<ZVBehaviour>();
    host.AddSystem<ZVGooglePlay>(Ref<ZVBehaviour>(host)).OpenPage("com.example.game");
    // Neither this nor the review request opens a page here, so the expected list has no entry for
    // them.
    ZVAppStore::OpenPage(5'000'000'000);
    ZVStoreKit::InAppReview();
    ZVFacebook::OpenPage(100'000'000'000'001);
    ZVTwitter::OpenProfile("example");
    ZVWebView::OpenURL("https://example.com/terms");
    EXPECT_THROW(ZVTwitter::OpenProfile(""), ArgumentNullException);
    EXPECT_THROW(ZVWebView::OpenURL(""), ArgumentNullException);
    EXPECT_THROW(ZVWebView::OpenURL("file:///etc/passwd"), ArgumentException);
    // The recorder refers to the local vector, so it must be gone before the test returns.
    SetWebPageOpener({});
    EXPECT_EQ(opened,
              (std::vector<std::string>{"https://play.google.com/store/apps/details?id=com.example.game",
                                        "https://www.facebook.com/100000000000001",
                                        "https://twitter.com/example", "https://example.com/terms"}));
    ClipboardTools::CopyTextToClipboard("12345");
    EXPECT_EQ(ClipboardText(), "12345");
    Loop::Clear();
}
