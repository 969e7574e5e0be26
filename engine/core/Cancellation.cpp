/*
 * Makes waits that a token can end early. Delay leaves a completion source in the state that token
 * and source share, and Cancel fails those still listed there.
 */
#include "engine/core/Cancellation.h"

void CancellationSource::Cancel() {
    _state->canceled = true;
    for (auto& wait : std::exchange(_state->waiting, {})) wait.Fail(TaskCanceledException("cancelled"));
}

Task<> Delay(int64_t milliseconds, const CancellationToken& token) {
    TaskCompletionSource<> either;
    if (token.Canceled()) {
        either.Fail(TaskCanceledException("cancelled"));
        return either.GetTask();
    }
    Task<> delay = Delay(milliseconds);
    if (!token._state || delay.Completed()) return delay;
    auto& waiting = token._state->waiting;
    // Waits that have ended are dropped here, so a token used for many delays doesn't collect
    // them.
    std::erase_if(waiting, [](const auto& wait) { return wait.Completed(); });
    waiting.push_back(either);
    delay.OnCompleted([either] { either.SetResult(); });
    return either.GetTask();
}
