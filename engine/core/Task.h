// Awaitable tasks of the main thread. A function that returns Task<T> runs at once up to its first real wait,
// goes on inline when what it awaits is already complete, and otherwise resumes on the main thread. A task
// can be awaited by several, or started and left: a failure that nobody awaits goes to the error log.
//
// A task that is an operation of an Object keeps that object's memory until it ends. It does not stop when
// the object is destroyed: after a wait, ask Alive() before touching the screen. Never let a lambda with
// captures be a coroutine itself; hand it to Start.
//
// A task that nobody can complete any more (who would have was destroyed with its scene) ends there: all that
// waits for it goes without another step, and with it what that held. Destroyed objects whose tasks wait for
// one another in a circle are found by the time: no task outlives its object by more than five minutes,
// unless an answer is awaited from outside (AwaitedAnswer.h).
#pragma once

#include <atomic>
#include <coroutine>
#include <exception>
#include <functional>
#include <list>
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
    void Resume(std::coroutine_handle<> waiting);
    void Forget(std::coroutine_handle<> waiting);
    // Nobody will complete it: what waits for it goes.
    void Abandon();
    // Raises the failure if there is one.
    void Observe();
    std::exception_ptr Failure() const { return _failure; }

protected:
    void Complete();

private:
    friend class Completer;
    struct Continuation {
        std::function<void()> call;
        std::coroutine_handle<> frame;
    };
    bool _completed = false, _observed = false, _abandoned = false;
    std::atomic<int> _completers = 0;
    std::exception_ptr _failure;
    std::vector<Continuation> _continuations;
};

// One of those who can complete a task. With the last one goes the hope of whoever waits.
class Completer {
public:
    explicit Completer(std::shared_ptr<TaskStateBase> state) : _state(std::move(state)) {
        ++_state->_completers;
    }
    Completer(const Completer& o) : Completer(o._state) {}
    Completer& operator=(Completer o) noexcept {
        std::swap(_state, o._state);
        return *this;
    }
    ~Completer();

private:
    std::shared_ptr<TaskStateBase> _state;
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
    void OnCompleted(std::function<void()> continuation) const {
        _state->OnCompleted(std::move(continuation));
    }

private:
    template <class U>
    friend struct TaskWait;
    std::shared_ptr<TaskState<T>> _state;
};

// One frame that waits for a task.
template <class T>
struct TaskWait {
    Task<T> task;
    std::coroutine_handle<> frame;
    ~TaskWait() {
        if (frame) task._state->Forget(frame);
    }
    bool await_ready() const {
        if (!task) throw NullReferenceException("task");
        return task.Completed();
    }
    void await_suspend(std::coroutine_handle<> waiting) {
        frame = waiting;
        auto state = task._state;  // the frame may go in there, and this with it
        state->Resume(waiting);
    }
    T await_resume() {
        frame = {};
        return task.Result();
    }
};
template <class T>
TaskWait<T> operator co_await(Task<T> task) {
    return {std::move(task), {}};
}

// A task that somebody completes by hand, from any thread; only the first outcome counts.
template <class T = void>
class TaskCompletionSource {
public:
    Task<T> GetTask() const { return Task<T>(_state); }
    template <class... Value>
    void SetResult(Value... value) const {
        Finish([state = _state, ... value = std::move(value)]() mutable {
            state->Succeed(std::move(value)...);
        });
    }
    void SetException(std::exception_ptr failure) const {
        Finish([state = _state, failure] { state->Fail(failure); });
    }
    template <class E>
    void Fail(E failure) const {
        SetException(std::make_exception_ptr(std::move(failure)));
    }
    bool Completed() const { return _state->Completed(); }

private:
    template <class F>
    void Finish(F finish) const {
        auto once = [state = _state, completer = _completer, finish = std::move(finish)]() mutable {
            if (!state->Completed()) finish();
        };
        if (MainThread::IsCurrent())
            once();
        else
            MainThread::Post(std::move(once));
    }
    std::shared_ptr<TaskState<T>> _state = std::make_shared<TaskState<T>>();
    Completer _completer{_state};
};

namespace detail {

// What an operation runs on stays in memory as long as it runs.
class OwnerKeep {
public:
    OwnerKeep() = default;
    template <class Self, class... Args>
    explicit OwnerKeep(Self& self, Args&...) {
        if constexpr (std::derived_from<std::remove_cv_t<Self>, Object>) Hold(self);
    }
    ~OwnerKeep() {
        if (_keep) All().erase(_place);
    }
    std::coroutine_handle<> frame;

private:
    friend void ::EndTasksOf(const Object& object);
    static std::list<OwnerKeep*>& All();
    void Hold(const Object& object) {
        _keep = Keep<const Object>(object);
        _place = All().insert(All().end(), this);
    }
    Keep<const Object> _keep;
    std::list<OwnerKeep*>::iterator _place;
};

template <class T>
struct TaskPromiseBase {
    TaskPromiseBase() = default;
    template <class Self, class... Args>
    explicit TaskPromiseBase(Self& self, Args&... args) : owner(self, args...) {}
    ~TaskPromiseBase() {
        if (state) state->Abandon();  // its frame goes before its end
    }

    Task<T> Begin(std::coroutine_handle<> frame) {
        owner.frame = frame;
        return Task<T>(state);
    }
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
    Task<T> get_return_object() {
        return this->Begin(std::coroutine_handle<TaskPromise>::from_promise(*this));
    }
    void return_value(T value) {
        this->outcome = [value = std::make_shared<T>(std::move(value))](TaskState<T>& s) {
            s.Succeed(std::move(*value));
        };
    }
};
template <>
struct TaskPromise<void> : detail::TaskPromiseBase<void> {
    using TaskPromiseBase::TaskPromiseBase;
    Task<void> get_return_object() { return Begin(std::coroutine_handle<TaskPromise>::from_promise(*this)); }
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
