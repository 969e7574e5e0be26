/*
 * Reads language and user name from the environment, starts other programs and opens web pages.
 * StartProgram spawns before its first wait and leaves the waiting for the child to a worker
 * thread. OpenWebPage checks and escapes the address, then hands it to the opener that was set or,
 * without one, to xdg-open by way of StartProgram; if that fails, WebPageFailed is raised.
 */
#include "engine/platform/Device.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/core/Log.h"
#include "engine/core/Text.h"

std::string DeviceLanguage() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (!value || !*value) continue;
        std::string_view locale = value;
        // Drops the encoding and the variant: zh_TW.UTF-8 becomes zh_TW, then zh-TW.
        locale = locale.substr(0, locale.find_first_of(".@"));
        return locale == "C" || locale == "POSIX" ? "en" : Replace(locale, "_", "-");
    }
    return "en";
}

std::string DeviceUser() {
    const char* name = std::getenv("USER");
    return name ? name : "";
}

Task<bool> StartProgram(std::vector<std::string> words) {
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addclosefrom_np(&actions, 3);  // it may outlive us and must not hold our sockets
    pid_t child = 0;
    int failure = posix_spawnp(&child, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    if (failure) {
        LogError("can't start " + words[0] + ": " + std::strerror(failure));
        co_return false;
    }
    co_return co_await Run([child] {
        int status = 0;
        // A child ended by a signal or with an exit code other than 0 yields false.
        return waitpid(child, &status, 0) == child && status == 0;
    });
}

static std::function<void(const std::string&)> g_opener;
void SetWebPageOpener(std::function<void(const std::string&)> opener) { g_opener = std::move(opener); }

Event<std::string>& WebPageFailed() {
    static Event<std::string> failed;
    return failed;
}

// Takes the address by value: the caller's string may be gone before the started program ends.
static Task<> OpenInBrowser(std::string url) {
    if (!co_await StartProgram({"xdg-open", url})) WebPageFailed().Raise(url);
}

void OpenWebPage(const std::string& url) {
    // Without :// the whole address counts as the scheme and is refused.
    std::string scheme = ToLower(url.substr(0, url.find("://")));
    if (scheme != "http" && scheme != "https") throw ArgumentException("no web page: " + url, "url");
    // What an address can't hold, such as blanks, quotes and letters outside ASCII, is written as its bytes.
    std::string address;
    for (char c : url) {
        // The percent sign is allowed so that escapes already in the address stay as they are.
        constexpr std::string_view kAllowed = "-._~:/?#[]@!&()*+,;=%";
        char code[4];
        std::snprintf(code, sizeof code, "%%%02X", uint8_t(c));
        bool plain = std::isalnum(uint8_t(c)) || kAllowed.find(c) != kAllowed.npos;
        address += plain ? std::string(1, c) : code;
    }
    if (g_opener)
        g_opener(address);
    else
        OpenInBrowser(address);
}
