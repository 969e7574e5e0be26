// Calls a function on a timer thread, once or again and again, until it is stopped or goes. When a test has
// taken the clock over, due timers run inside the frame instead.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>

class Timer {
public:
    Timer() = default;
    Timer(int64_t milliseconds, std::function<void()> elapsed, bool periodic = false);
    Timer(Timer&&) noexcept = default;
    Timer& operator=(Timer&& o) noexcept;
    ~Timer() { Stop(); }
    // No call begins after this returns; one that runs on another thread may still be ending.
    void Stop();
    bool Running() const;

    static void RunDue();  // the frame calls this

    struct Entry;

private:
    std::shared_ptr<Entry> _entry;
};
