// What the client asks of the desktop that it runs on.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Task.h"

inline constexpr const char* kProgramVersion = "1.0.0";

// As "zh-TW", "ja-JP" or "en-US"; "en" when the desktop doesn't say.
std::string DeviceLanguage();
// The name that the person has logged in with at the desktop; may be empty.
std::string DeviceUser();

// Starts a program of the desktop, by its name and its arguments, which may outlive this one. Yields, once it
// has ended, whether it did what it was to do; one that can't be started is logged.
Task<bool> StartProgram(std::vector<std::string> words);

// Opens a page in the person's browser. Only http and https pages; any other address, which data may hold,
// raises ArgumentException.
void OpenWebPage(const std::string& url);
// Told with the address when no browser has opened it.
Event<std::string>& WebPageFailed();
// Gets the pages in place of the browser; none gives them back to it.
void SetWebPageOpener(std::function<void(const std::string& url)> opener);
