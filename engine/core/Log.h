// Failures that nobody else reports end here. The shell adds a sink that writes them to files; without one
// they go to the terminal.
#pragma once

#include <functional>
#include <string>

void LogError(const std::string& message);
// Receives every message from any thread, one at a time; an empty one restores the terminal.
void SetErrorSink(std::function<void(const std::string&)> sink);
