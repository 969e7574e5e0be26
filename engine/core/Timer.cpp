/*
 * Keeps timers in a map ordered by due time and calls those whose time has come. A detached
 * thread, started with the first timer, does this by the real clock; while the clock is taken over
 * it only looks in now and then, and RunDue does the work from the frame. One lock guards the map
 * and the running flags, but the functions are called without it, so that they can start and stop
 * timers themselves.
 */
#include "engine/core/Timer.h"

#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"

struct Timer::Entry {
    int64_t period = 0;  // 0 for one-shot
    std::function<void()> elapsed;
    bool running = true;
};

namespace {

// One thread waits for all timers. It is never destroyed: timers may outlive everything else.
class TimerThread {
public:
    static TimerThread& Instance() {
        static auto& instance = *new TimerThread;
        return instance;
    }

    void Add(int64_t due, std::shared_ptr<Timer::Entry> entry) {
        std::lock_guard lock(_lock);
        _due.emplace(due, std::move(entry));
        if (!_started) std::thread([this] { Wait(); }).detach();
        _started = true;
        // The new timer may be due before the one being waited for.
        _changed.notify_one();
    }

    void Stop(const std::shared_ptr<Timer::Entry>& entry) {
        std::lock_guard lock(_lock);
        if (!std::exchange(entry->running, false)) return;
        std::erase_if(_due, [&](auto& item) { return item.second == entry; });
    }

    bool Running(const Timer::Entry& entry) {
        std::lock_guard lock(_lock);
        return entry.running;
    }

    void RunDue() {
        for (;;) {
            std::shared_ptr<Timer::Entry> entry;
            {
                std::lock_guard lock(_lock);
                if (_due.empty() || _due.begin()->first > Clock::Milliseconds()) return;
                entry = Take();
            }
            Call(*entry);
        }
    }

private:
    void Wait() {
        std::unique_lock lock(_lock);
        for (;;) {
            if (_due.empty() || Clock::TakenOver()) {
                // A taken-over clock runs timers in frames; look again now and then for its return.
                _changed.wait_for(lock, std::chrono::milliseconds(200));
                continue;
            }
            int64_t wait = _due.begin()->first - Clock::Milliseconds();
            if (wait > 0) {
                _changed.wait_for(lock, std::chrono::milliseconds(wait));
                continue;
            }
            auto entry = Take();
            lock.unlock();
            Call(*entry);
            // Lets go before locking: if this is the last reference, the function's captures go
            // with it, and a Timer among them calls Stop, which takes the lock.
            entry.reset();
            lock.lock();
        }
    }

    std::shared_ptr<Timer::Entry> Take() {
        auto node = _due.extract(_due.begin());
        auto entry = node.mapped();
        // The next time counts from the due time, not from now, so delays don't add up: due at 100
        // with period 50, a check at 210 calls for 100, 150 and 200.
        if (entry->period > 0)
            _due.emplace(node.key() + entry->period, entry);
        else
            entry->running = false;
        return entry;
    }

    static void Call(const Timer::Entry& entry) {
        try {
            entry.elapsed();
        } catch (...) {
            LogError(MessageOf(std::current_exception()));
        }
    }

    std::mutex _lock;
    std::condition_variable _changed;
    std::multimap<int64_t, std::shared_ptr<Timer::Entry>> _due;
    bool _started = false;
};

}  // namespace

// Period 0 means one-shot, so a periodic timer gets at least 1 ms. The function may run on the
// timer thread before the constructor returns.
Timer::Timer(int64_t milliseconds, std::function<void()> elapsed, bool periodic)
    : _entry(std::make_shared<Entry>(periodic ? std::max<int64_t>(milliseconds, 1) : 0, std::move(elapsed))) {
    TimerThread::Instance().Add(Clock::Milliseconds() + milliseconds, _entry);
}

Timer& Timer::operator=(Timer&& o) noexcept {
    // The timer replaced would otherwise go on with nobody left to stop it.
    if (this != &o) Stop();
    _entry = std::move(o._entry);
    return *this;
}

void Timer::Stop() {
    if (_entry) TimerThread::Instance().Stop(_entry);
}
bool Timer::Running() const { return _entry && TimerThread::Instance().Running(*_entry); }
void Timer::RunDue() {
    if (Clock::TakenOver()) TimerThread::Instance().RunDue();
}
