#include "engine/core/Log.h"

#include <cstdio>
#include <mutex>

static std::mutex g_lock;
static std::function<void(const std::string&)> g_sink;

void LogError(const std::string& message) {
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
