// Carries work from worker threads to the main thread: what is handed over runs in the dispatcher's next
// frame update, in order. Each dispatcher is one component on an object of its own.
#pragma once

#include <deque>
#include <functional>
#include <mutex>

#include "engine/core/Log.h"
#include "framework/ServiceHost.h"

namespace Zavel {

class ISendMainThread {
public:
    virtual ~ISendMainThread() = default;
    // The task completes when the action has run on the main thread.
    virtual Task<> SendMainThread(std::function<void()> action) = 0;
};

// What every dispatcher does, whatever its type.
class ThreadDispatcher : public ZVBehaviour, public ISendMainThread {
    COMPONENT(ThreadDispatcher, ZVBehaviour)

public:
    // A failing action leaves the frame update; what is queued behind it runs in the next frame.
    Task<> SendMainThread(std::function<void()> action) override;
    // The variants below log a failure of theirs and go on; their task then never completes.
    template <class M>
    Task<> SendMainThread(std::function<void(M)> action, M value) {
        return Hand([action = std::move(action), value = std::move(value)] { action(value); });
    }
    template <class M>
    Task<M> SendMainThread(std::function<M()> func) {
        return Hand(std::move(func));
    }
    template <class M>
    Task<M> SendMainThread(std::function<M(M)> func, M value) {
        return Hand([func = std::move(func), value = std::move(value)] { return func(value); });
    }

protected:
    void OnUpdate() override;

private:
    template <class F>
    auto Hand(F function) -> Task<decltype(function())> {
        using M = decltype(function());
        TaskCompletionSource<M> source;
        Enqueue([source, function = std::move(function)] {
            try {
                if constexpr (std::is_void_v<M>) {
                    function();
                    source.SetResult();
                } else {
                    source.SetResult(function());
                }
            } catch (const std::exception& e) {
                LogError(e.what());
            }
        });
        return source.GetTask();
    }
    void Enqueue(std::function<void()> wrapper);

    std::mutex _lock;  // never held while an action runs
    std::deque<std::function<void()>> _sendMainThreadAction;
};

template <class T>
class ZVThreadBehaviour : public ThreadDispatcher {
public:
    // Raises ArgumentNullException when there is no dispatcher of this type.
    static T& Instance() {
        if (T* instance = _instance.Get()) return *instance;
        throw ArgumentNullException("ZVThreadBehaviour" + TypeName<T>() + "._instance");
    }
    // Makes the dispatcher on an object of its own.
    static T& Create(const std::string& name) { return SceneObject::Create(name).template Add<T>(); }

protected:
    void OnCreate() override {
        ThreadDispatcher::OnCreate();
        if (_instance && _instance != static_cast<T*>(this)) return Destroy(Holder());
        _instance = static_cast<T*>(this);
        Holder().KeepAcrossScenes();
    }

private:
    inline static Ref<T> _instance;
};

class ZVCoroutine {
public:
    // Runs an action, if there is one, after so many seconds of game time.
    static Routine DelayAction(std::function<void()> action, float seconds);
};

}  // namespace Zavel

// Carries timer work of the player's state and of the arena page.
class KivoThreadService : public Zavel::ZVThreadBehaviour<KivoThreadService> {
    COMPONENT(KivoThreadService, ZVThreadBehaviour)
};

// Carries the server connection's answers and time-outs.
class SocketThreadBehaviour : public Zavel::ZVThreadBehaviour<SocketThreadBehaviour> {
    COMPONENT(SocketThreadBehaviour, ZVThreadBehaviour)
};
