// Lets one asynchronous step through at a time; the others wait in the order they came.
//     auto pass = co_await _gate.Enter();
// The gate opens again when `pass` goes, on every way out.
#pragma once

#include <coroutine>
#include <deque>
#include <memory>
#include <utility>

class Gate {
    // Empty when the task that waits for it is gone.
    using Turn = std::shared_ptr<std::coroutine_handle<>>;
    struct State {
        bool taken = false;
        std::deque<Turn> waiting;
    };

public:
    class Pass {
    public:
        Pass() = default;
        explicit Pass(std::shared_ptr<State> gate) : _gate(std::move(gate)) {}
        Pass(Pass&&) noexcept = default;
        Pass& operator=(Pass&& o) noexcept {
            std::swap(_gate, o._gate);
            return *this;
        }
        ~Pass() { Open(); }
        // Opens the gate early. The next one goes on later in this frame, not inside this call.
        void Open();

    private:
        std::shared_ptr<State> _gate;
    };

    auto Enter() {
        struct Entry {
            std::shared_ptr<State> gate;
            Turn turn;
            ~Entry() {
                if (turn) *turn = {};
            }
            bool await_ready() const { return !std::exchange(gate->taken, true); }
            void await_suspend(std::coroutine_handle<> self) {
                turn = std::make_shared<std::coroutine_handle<>>(self);
                gate->waiting.push_back(turn);
            }
            Pass await_resume() { return Pass(gate); }
        };
        return Entry{_state, {}};
    }
    bool Taken() const { return _state->taken; }

private:
    std::shared_ptr<State> _state = std::make_shared<State>();
};
