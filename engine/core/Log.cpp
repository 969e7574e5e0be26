/*
 * Passes errors to a sink or the terminal and keeps recent notes in memory, all under one lock.
 */
#include "engine/core/Log.h"

#include <cstdio>
#include <cstdlib>
#include <mutex>

static std::mutex g_lock;
static std::function<void(const std::string&)> g_sink;
static std::string g_notes;

void LogError(const std::string& message) {
    // Held while the sink runs, so a sink must not log an error or replace itself.
    std::lock_guard lock(g_lock);
    if (g_sink)
        g_sink(message);
    else
        std::fprintf(stderr, "error: %s\n", message.c_str());
}

void SetErrorSink(std::function<void(const std::string&)> sink) {
    std::lock_guard lock(g_lock);
    g_sink = std::move(sink);
}

void LogNote(const std::string& note) {
    static const bool verbose = std::getenv("VERBOSE");
    if (verbose) return void(std::fprintf(stderr, "%s\n", note.c_str()));
    constexpr size_t kKept = 64 * 1024;
    std::lock_guard lock(g_lock);
    g_notes += note + "\n";
    // Cutting starts past 128 KiB and leaves about 64 KiB, beginning at a whole line.
    if (g_notes.size() > 2 * kKept) g_notes.erase(0, g_notes.find('\n', g_notes.size() - kKept) + 1);
}

std::string TakeNotes() {
    std::lock_guard lock(g_lock);
    return std::exchange(g_notes, {});
}
