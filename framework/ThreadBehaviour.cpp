/*
 * Queues work from other threads and runs it on the main thread: Enqueue appends under _lock,
 * OnUpdate takes actions from the front until none is left. While an EagerFrames object lives, its
 * dispatcher's update also waits a little for late work.
 */
#include "framework/ThreadBehaviour.h"

#include <chrono>
#include <condition_variable>

#include "framework/EagerFrames.h"

// The dispatcher that frames wait for; none most of the time.
static std::atomic<const Zavel::ThreadDispatcher*> g_eager = nullptr;
static std::condition_variable g_more;

EagerFrames::EagerFrames(Zavel::ThreadDispatcher& dispatcher) { g_eager = &dispatcher; }
EagerFrames::~EagerFrames() { g_eager = nullptr; }

namespace Zavel {

Task<> ThreadDispatcher::SendMainThread(std::function<void()> action) {
    TaskCompletionSource<> source;
    // SetResult follows the action, so whoever awaits the task finds the work done; if the action
    // throws, the task stays incomplete.
    Enqueue([source, action = std::move(action)] {
        action();
        source.SetResult();
    });
    return source.GetTask();
}

void ThreadDispatcher::Enqueue(std::function<void()> wrapper) {
    std::lock_guard lock(_lock);
    _sendMainThreadAction.push_back(std::move(wrapper));
    if (g_eager == this) g_more.notify_one();
}

void ThreadDispatcher::OnUpdate() {
    constexpr std::chrono::milliseconds kMost(20);
    auto end = std::chrono::steady_clock::now() + kMost;
    for (;;) {
        std::function<void()> wrapper;
        {
            std::unique_lock lock(_lock);
            // The 20 ms limit only the waiting: actions already queued still run after it.
            if (g_eager == this) g_more.wait_until(lock, end, [&] { return !_sendMainThreadAction.empty(); });
            if (_sendMainThreadAction.empty()) return;
            wrapper = std::move(_sendMainThreadAction.front());
            _sendMainThreadAction.pop_front();
        }
        // Runs unlocked because an action may itself call Enqueue, which would deadlock on _lock.
        wrapper();
    }
}

Routine ZVCoroutine::DelayAction(std::function<void()> action, float seconds) {
    co_await WaitSeconds(seconds);
    if (action) action();
}

}  // namespace Zavel

COMPONENTS(Zavel::ThreadDispatcher, KivoThreadService, SocketThreadBehaviour)
