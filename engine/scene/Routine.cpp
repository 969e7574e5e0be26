/*
 * Makes the waits, which fix their target time or frame when created, and lets Routine::Step poll
 * them and resume the coroutine once nothing holds it back.
 */
#include "engine/scene/Routine.h"

#include "engine/core/Clock.h"

RoutineWait NextFrame() {
    return {[frame = Clock::FrameCount()] { return Clock::FrameCount() > frame; }};
}

// Sums of frame times are a little off, which must not cost a frame.
static constexpr double kRounding = 1e-6;

// Because of `next`, even a wait of 0 seconds lasts until a later frame.
RoutineWait WaitSeconds(float seconds) {
    return {[end = Clock::Time() + seconds - kRounding, next = NextFrame()] {
        return Clock::Time() >= end && next.done();
    }};
}
RoutineWait WaitRealSeconds(float seconds) {
    return {[end = Clock::RealTime() + seconds - kRounding, next = NextFrame()] {
        return Clock::RealTime() >= end && next.done();
    }};
}
RoutineWait EndOfFrame() {
    return {[] { return true; }, true};
}
RoutineWait WaitUntil(std::function<bool()> done) { return {std::move(done)}; }

bool Routine::Step(bool endOfFrame) {
    if (_frame.done()) return false;
    promise_type& routine = _frame.promise();
    if (routine.inner) {
        // Once the inner routine has ended, the outer one goes on within the same call.
        if (routine.inner->Step(endOfFrame)) return true;
    } else if (routine.wait.done) {
        // A wait is only asked in its own one of the frame's two walks.
        if (routine.wait.endOfFrame != endOfFrame || !routine.wait.done()) return true;
        routine.wait = {};
    }
    _frame.resume();
    return !_frame.done();
}
