// A function that runs step by step over the frames:
//     Routine Page::CountDown() {
//         while (--_seconds > 0) co_await WaitSeconds(1);
//     }
// It may also await another routine or a task. Component::StartRoutine runs it; unlike a task it ends when
// its object is hidden.
#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <utility>

#include "engine/core/Task.h"

// Waits; the frame asks `done` once a frame.
struct RoutineWait {
    std::function<bool()> done;
    bool endOfFrame = false;
};
RoutineWait WaitSeconds(float scaledSeconds);
RoutineWait WaitRealSeconds(float seconds);
RoutineWait NextFrame();
RoutineWait EndOfFrame();  // after drawing
RoutineWait WaitUntil(std::function<bool()> done);

class Routine {
public:
    struct promise_type {
        Routine get_return_object() {
            return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
        }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }

        auto await_transform(RoutineWait next) {
            wait = std::move(next);
            return std::suspend_always();
        }
        auto await_transform(Routine inner) {
            struct Nested {
                Routine routine;
                promise_type& outer;
                bool await_ready() { return !routine.Step(); }
                void await_suspend(std::coroutine_handle<>) { outer.inner = &routine; }
                void await_resume() {
                    outer.inner = nullptr;
                    routine.RaiseFailure();
                }
            };
            return Nested{std::move(inner), *this};
        }
        template <class T>
        auto await_transform(Task<T> task) {
            struct Wait {
                Task<T> task;
                promise_type& routine;
                bool await_ready() { return task.Completed(); }
                void await_suspend(std::coroutine_handle<>) {
                    routine.wait = {[this] { return task.Completed(); }};
                }
                T await_resume() { return task.Result(); }
            };
            return Wait{std::move(task), *this};
        }

        RoutineWait wait;
        Routine* inner = nullptr;
        std::exception_ptr failure;
    };

    Routine(Routine&& o) noexcept : _frame(std::exchange(o._frame, nullptr)) {}
    Routine& operator=(Routine&& o) noexcept {
        std::swap(_frame, o._frame);
        return *this;
    }
    ~Routine() {
        if (_frame) _frame.destroy();
    }

    // Goes on if what it waits for is done. False once it has ended.
    bool Step(bool endOfFrame = false);
    void RaiseFailure() const {
        if (_frame.promise().failure) std::rethrow_exception(_frame.promise().failure);
    }

private:
    explicit Routine(std::coroutine_handle<promise_type> frame) : _frame(frame) {}
    std::coroutine_handle<promise_type> _frame;
};

struct RoutineHandle {
    int64_t id = 0;
    explicit operator bool() const { return id != 0; }
};
