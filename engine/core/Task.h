// Awaitable tasks of the main thread. A function that returns Task<T> runs at once up to its first real wait,
// goes on inline when what it awaits is already complete, and otherwise resumes on the main thread. A task can
// be awaited by several, or started and left: a failure that nobody awaits goes to the error log.
//
// A task that is an operation of an Object keeps that object's memory until it ends. It does not stop when the
// object is destroyed: after a wait, ask Alive() before touching the screen. Never let a lambda with captures
// be a coroutine itself; hand it to Start.
#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/MainThread.h"
#include "engine/core/Object.h"

class TaskStateBase {
public:
    ~TaskStateBase();  // logs a failure that nobody saw
    bool Completed() const { return _completed; }
    bool Failed() const { return _completed && _failure; }
    void Fail(std::exception_ptr failure);
    void OnCompleted(std::function<void()> continuation);
    // Raises the failure if there is one.
    void Observe();
    std::exception_ptr Failure() const { return _failure; }

protected:
    void Complete();

private:
    bool _completed = false, _observed = false;
    std::exception_ptr _failure;
    std::vector<std::function<void()>> _continuations;
};

template <class T>
class TaskState : public TaskStateBase {
public:
    void Succeed(T value) {
        result = std::move(value);
        Complete();
    }
    std::optional<T> result;
};
template <>
class TaskState<void> : public TaskStateBase {
public:
    void Succeed() { Complete(); }
};

template <class T>
struct TaskPromise;

template <class T = void>
class Task {
public:
    using promise_type = TaskPromise<T>;
    Task() = default;  // no task at all: awaiting it fails
    explicit Task(std::shared_ptr<TaskState<T>> state) : _state(std::move(state)) {}

    explicit operator bool() const { return _state != nullptr; }
    bool Completed() const { return _state->Completed(); }
    bool Failed() const { return _state->Failed(); }
    // Raises the task's failure; must be complete.
    T Result() const {
        _state->Observe();
        if constexpr (!std::is_void_v<T>) return *_state->result;
    }
    // Runs on the main thread, inline if the task is complete.
    void OnCompleted(std::function<void()> continuation) const { _state->OnCompleted(std::move(continuation)); }

    bool await_ready() const {
        if (!_state) throw NullReferenceException("task");
        return _state->Completed();
    }
    void await_suspend(std::coroutine_handle<> waiting) const { _state->OnCompleted([waiting] { waiting.resume(); }); }
    T await_resume() const { return Result(); }

private:
    std::shared_ptr<TaskState<T>> _state;
};

// A task that somebody completes by hand, from any thread; only the first outcome counts.
template <class T = void>
class TaskCompletionSource {
public:
    Task<T> GetTask() const { return Task<T>(_state); }
    template <class... Value>
    void SetResult(Value... value) const {
        Finish([state = _state, ... value = std::move(value)]() mutable { state->Succeed(std::move(value)...); });
    }
    void SetException(std::exception_ptr failure) const {
        Finish([state = _state, failure] { state->Fail(failure); });
    }
    template <class E>
    void Fail(E failure) const { SetException(std::make_exception_ptr(std::move(failure))); }
    bool Completed() const { return _state->Completed(); }

private:
    template <class F>
    void Finish(F finish) const {
        auto once = [state = _state, finish = std::move(finish)]() mutable {
            if (!state->Completed()) finish();
        };
        if (MainThread::IsCurrent())
            once();
        else
            MainThread::Post(std::move(once));
    }
    std::shared_ptr<TaskState<T>> _state = std::make_shared<TaskState<T>>();
};

namespace detail {

// What an operation runs on stays in memory as long as it runs.
struct OwnerKeep {
    OwnerKeep() = default;
    template <class Self, class... Args>
    explicit OwnerKeep(Self& self, Args&...) {
        if constexpr (std::derived_from<std::remove_cv_t<Self>, Object>)
            keep = Keep<const Object>(static_cast<const Object&>(self));
    }
    Keep<const Object> keep;
};

template <class T>
struct TaskPromiseBase {
    TaskPromiseBase() = default;
    template <class Self, class... Args>
    explicit TaskPromiseBase(Self& self, Args&... args) : owner(self, args...) {}

    std::suspend_never initial_suspend() noexcept { return {}; }
    // The frame goes before the outcome is told, so that its locals (a gate's lock, say) are gone by then.
    auto final_suspend() noexcept {
        struct Finish {
            bool await_ready() noexcept { return false; }
            void await_suspend(std::coroutine_handle<TaskPromise<T>> frame) noexcept {
                auto state = std::move(frame.promise().state);
                auto outcome = std::move(frame.promise().outcome);
                frame.destroy();
                outcome(*state);
            }
            void await_resume() noexcept {}
        };
        return Finish{};
    }
    void unhandled_exception() {
        outcome = [failure = std::current_exception()](TaskState<T>& s) { s.Fail(failure); };
    }

    OwnerKeep owner;
    std::shared_ptr<TaskState<T>> state = std::make_shared<TaskState<T>>();
    std::function<void(TaskState<T>&)> outcome;
};

}  // namespace detail

template <class T>
struct TaskPromise : detail::TaskPromiseBase<T> {
    using detail::TaskPromiseBase<T>::TaskPromiseBase;
    Task<T> get_return_object() { return Task<T>(this->state); }
    void return_value(T value) {
        this->outcome = [value = std::make_shared<T>(std::move(value))](TaskState<T>& s) { s.Succeed(std::move(*value)); };
    }
};
template <>
struct TaskPromise<void> : detail::TaskPromiseBase<void> {
    using TaskPromiseBase::TaskPromiseBase;
    Task<void> get_return_object() { return Task<void>(state); }
    void return_void() {
        outcome = [](TaskState<void>& s) { s.Succeed(); };
    }
};

// Starts a function that returns a task and keeps its captures until the task ends.
template <class F>
auto Start(F function) -> decltype(function()) {
    co_return co_await function();
}

// Completes after that many real milliseconds, whatever the time scale; 0 or less is already complete.
Task<> Delay(int64_t milliseconds);
// Completes in the next frame.
Task<> NextFrameTask();
void FinishDelays();  // the frame calls this
Task<> WhenAll(std::vector<Task<>> tasks);

// Runs a function on a worker thread; the outcome comes back to the main thread.
void RunOnWorker(std::function<void()> work);
template <class F>
auto Run(F function) -> Task<decltype(function())> {
    using T = decltype(function());
    TaskCompletionSource<T> source;
    RunOnWorker([source, function = std::move(function)]() mutable {
        try {
            if constexpr (std::is_void_v<T>) {
                function();
                source.SetResult();
            } else {
                source.SetResult(function());
            }
        } catch (...) {
            source.SetException(std::current_exception());
        }
    });
    return source.GetTask();
}
