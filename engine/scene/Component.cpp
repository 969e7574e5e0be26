/*
 * Carries a component from creation to its end and calls its hooks as its state changes. Refresh
 * works out from the flags and the holder whether the component should run, and calls OnEnable or
 * OnDisable only when that differs from _running. The flags change before the hooks are called, so
 * a hook that throws, or calls back in here, finds the new state. Routines are handed to Loop,
 * which finds them again by owner, id or name.
 */
#include "engine/scene/Component.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"

const ComponentType& Component::StaticType() {
    static const ComponentType type{"Component", nullptr, {}, {}, nullptr, 0};
    return type;
}

const std::string& Component::Name() const { return _holder->Name(); }
void Component::SetActive(bool active) { _holder->SetActive(active); }
bool Component::IsActive() const { return _holder && _holder->IsActive(); }

// A hook that fails spoils neither the other hooks nor the frame.
template <class Hook>
static void Guard(const Component& component, Hook hook) {
    try {
        hook();
    } catch (...) {
        LogError(std::string(component.Type().name) + ": " + MessageOf(std::current_exception()));
    }
}

void Component::Create() {
    if (_created || !IsActive()) return;
    _created = true;
    Guard(*this, [&] { OnCreate(); });
    // OnCreate may dispose of its own component, so only one that is still alive is registered.
    if (Alive()) Loop::Register(*this);
}

// What is repeated outlasts a hidden object (Component::RepeatName).
static bool IsRepeated(const std::string& routine) { return routine.starts_with("repeat "); }

void Component::Refresh() {
    if (!Alive()) return;
    bool run = _created && _enabled && IsActive();
    // This hangs on the object being hidden, not on _enabled: switching off only the component
    // leaves its routines running.
    if (_created && !IsActive())
        Loop::StopRoutines(*this, [](int64_t, const std::string& name) { return !IsRepeated(name); });
    if (run == _running) return;
    _running = run;
    if (!run) return Guard(*this, [&] { OnDisable(); });
    if (!_started) Loop::StartSoon(*this);
    Guard(*this, [&] { OnEnable(); });
}

void Component::SetEnabled(bool enabled) {
    _enabled = enabled;
    Refresh();
}

void Component::Dispose() {
    End();
    if (_holder) std::erase(_holder->_components, Ref<Component>(this));
}

// A second call, or one for a component that was never created, does nothing. Clearing _enabled
// makes Refresh call OnDisable if the component was running, so that comes before OnDestroy.
// StopAllRoutines then also ends the repeated ones, which Refresh spares.
void Component::End() {
    if (!_created) return;
    _enabled = false;
    Refresh();
    StopAllRoutines();
    _created = false;
    Guard(*this, [&] { OnDestroy(); });
}

RoutineHandle Component::StartRoutine(Routine routine, std::string name) {
    if (IsRepeated(name))
        StopRoutine(name);
    else if (!IsActive())
        return {};  // it would end at once: a page may be closed while it still loads
    return Loop::AddRoutine(*this, std::move(routine), std::move(name));
}
void Component::StopRoutine(RoutineHandle routine) {
    Loop::StopRoutines(*this, [&](int64_t id, const std::string&) { return id == routine.id; });
}
void Component::StopRoutine(std::string_view name) {
    Loop::StopRoutines(*this, [&](int64_t, const std::string& its) { return its == name; });
}
void Component::StopAllRoutines() {
    Loop::StopRoutines(*this, [](int64_t, const std::string&) { return true; });
}

// Until a call is due. After its object was hidden, or the game's window, it is due at once.
static RoutineWait WaitForCall(float seconds) {
    return {[wait = WaitSeconds(seconds), last = Clock::FrameCount()]() mutable {
        if (Clock::RealFrameTime() == 0) return false;
        // Polled in frames 10 and 11 it has not slept; polled next in frame 15 it has, as 15 > 11
        // + 1. Frames without real time return above and leave `last` as it was, so they count as
        // sleep too.
        bool slept = Clock::FrameCount() > std::exchange(last, Clock::FrameCount()) + 1;
        return slept || wait.done();
    }};
}

// `call` is taken by value so that the coroutine keeps its own copy across the waits.
Routine Component::RepeatRoutine(std::function<void()> call, float delay, float interval) {
    if (delay > 0) co_await WaitForCall(delay);
    for (;;) {
        try {
            call();
        } catch (...) {  // the next one may go well
            LogError(MessageOf(std::current_exception()));
        }
        if (interval <= 0) co_return;
        co_await WaitForCall(interval);
    }
}
