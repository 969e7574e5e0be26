/*
 * Keeps a locked queue of work that any thread fills and Drain empties in order.
 */
#include "engine/core/MainThread.h"

#include <atomic>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

// Set during static initialisation, so the thread that loads the program is the main one until
// Claim.
static std::atomic<std::thread::id> g_main = std::this_thread::get_id();
static std::mutex g_lock;
static auto& g_work = *new std::deque<std::function<void()>>;  // may hold tasks at the program's end

bool MainThread::IsCurrent() { return std::this_thread::get_id() == g_main; }
void MainThread::Claim() { g_main = std::this_thread::get_id(); }

void MainThread::Post(std::function<void()> work) {
    std::lock_guard lock(g_lock);
    g_work.push_back(std::move(work));
}

void MainThread::Drain() {
    for (;;) {
        std::function<void()> work;
        {
            // Released before the work runs, so that work may call Post without blocking itself.
            std::lock_guard lock(g_lock);
            if (g_work.empty()) return;
            work = std::move(g_work.front());
            g_work.pop_front();
        }
        try {
            work();
        } catch (...) {
            LogError(MessageOf(std::current_exception()));
        }
    }
}
