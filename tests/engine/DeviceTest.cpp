/*
 * Tests two services of the platform with the real outside replaced: web pages go to a list
 * instead of a browser, and the error log goes to a temporary folder. Both replacements are global
 * and are taken back within the test.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/platform/Device.h"
#include "engine/platform/ErrorLog.h"
#include "engine/platform/Files.h"

TEST(Device, OpensOnlyWebPagesAndPassesNothingAShellCouldRun) {
    std::vector<std::string> opened;
    SetWebPageOpener([&](const std::string& url) { opened.push_back(url); });
    OpenWebPage("https://example.com/a b?q=龍&r=1#x");
    OpenWebPage("HTTP://example.com/`id`$(id)\"\n");
    for (const char* url :
         {"file:///etc/passwd", "javascript://x", "--help", "", "example.com", " http://a", "ftp://http://"})
        EXPECT_THROW(OpenWebPage(url), ArgumentException) << url;
    SetWebPageOpener({});
    // What a URL can't hold is written as its UTF-8 bytes in hexadecimal, while ?, =, & and # keep
    // their meaning. The case of the scheme is left alone.
    EXPECT_EQ(opened, (std::vector<std::string>{"https://example.com/a%20b?q=%E9%BE%8D&r=1#x",
                                                "HTTP://example.com/%60id%60%24(id)%22%0A"}));
}

TEST(Device, KeepsErrorsInAFileOfTheRun) {
    std::string folder = testing::TempDir() + "errorlog";
    std::filesystem::remove_all(folder);
    SetPersistentFolder(folder);
    WriteErrorLog();
    EXPECT_FALSE(std::filesystem::exists(folder)) << "no errors, no file";
    LogError("first");
    LogError("second");
    SetErrorSink({});
    SetPersistentFolder({});
    std::string text;
    for (auto& entry : std::filesystem::directory_iterator(folder + "/ErrorLog"))
        text.assign(std::istreambuf_iterator<char>(std::ifstream(entry.path()).rdbuf()), {});
    EXPECT_NE(text.find("first\n"), text.npos);
    EXPECT_NE(text.find("second\n"), text.npos);
}
