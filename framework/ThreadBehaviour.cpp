#include "framework/ThreadBehaviour.h"

namespace Zavel {

Task<> ThreadDispatcher::SendMainThread(std::function<void()> action) {
    TaskCompletionSource<> source;
    Enqueue([source, action = std::move(action)] {
        action();
        source.SetResult();
    });
    return source.GetTask();
}

void ThreadDispatcher::Enqueue(std::function<void()> wrapper) {
    std::lock_guard lock(_lock);
    _sendMainThreadAction.push_back(std::move(wrapper));
}

void ThreadDispatcher::OnUpdate() {
    for (;;) {
        std::function<void()> wrapper;
        {
            std::lock_guard lock(_lock);
            if (_sendMainThreadAction.empty()) return;
            wrapper = std::move(_sendMainThreadAction.front());
            _sendMainThreadAction.pop_front();
        }
        wrapper();
    }
}

Routine ZVCoroutine::DelayAction(std::function<void()> action, float seconds) {
    co_await WaitSeconds(seconds);
    if (action) action();
}

}  // namespace Zavel

COMPONENTS(Zavel::ThreadDispatcher, KivoThreadService, SocketThreadBehaviour)
