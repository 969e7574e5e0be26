// Lets somebody end what a task waits for, as a player who skips a video:
//
//     CancellationSource skip;
//     co_await Delay(2000, skip.Token());    // after skip.Cancel() it raises TaskCanceledException at once
//     while (!ready && !skip.Token().Canceled()) co_await NextFrameTask();
//
// Copies stand for the same one. For the main thread only.
#pragma once

#include <memory>

#include "engine/core/Task.h"

class CancellationToken {
public:
    CancellationToken() = default;  // is never cancelled
    bool Canceled() const { return _state && _state->canceled; }

private:
    friend class CancellationSource;
    friend Task<> Delay(int64_t milliseconds, const CancellationToken& token);
    struct State {
        bool canceled = false;
        std::vector<TaskCompletionSource<>> waiting;
    };
    explicit CancellationToken(std::shared_ptr<State> state) : _state(std::move(state)) {}
    std::shared_ptr<State> _state;
};

class CancellationSource {
public:
    CancellationToken Token() const { return CancellationToken(_state); }
    void Cancel();

private:
    std::shared_ptr<CancellationToken::State> _state = std::make_shared<CancellationToken::State>();
};

Task<> Delay(int64_t milliseconds, const CancellationToken& token);
