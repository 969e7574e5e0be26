// What goes wrong, and what developers want to follow.
#pragma once

#include <functional>
#include <string>

// Failures that nobody else reports end here. The shell adds a sink that writes them to files; without one
// they go to the terminal.
void LogError(const std::string& message);
// Receives every message from any thread, one at a time; an empty one restores the terminal.
void SetErrorSink(std::function<void(const std::string&)> sink);

// Notes for developers go to the terminal when the environment has VERBOSE=1. Otherwise the latest are kept
// for whoever takes them: tests show them when they fail.
void LogNote(const std::string& note);
std::string TakeNotes();
