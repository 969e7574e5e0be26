#include "engine/scene/Component.h"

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
    if (Alive()) Loop::Register(*this);
}

void Component::Refresh() {
    if (!Alive()) return;
    bool run = _created && _enabled && IsActive();
    if (_created && !IsActive()) StopAllRoutines();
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

void Component::End() {
    if (!_created) return;
    _enabled = false;
    Refresh();
    StopAllRoutines();
    _created = false;
    Guard(*this, [&] { OnDestroy(); });
}

RoutineHandle Component::StartRoutine(Routine routine, std::string name) {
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

Routine Component::RepeatRoutine(std::function<void()> call, float delay, float interval) {
    if (delay > 0) co_await WaitSeconds(delay);
    for (;;) {
        try {
            call();
        } catch (...) {  // the next one may go well
            LogError(MessageOf(std::current_exception()));
        }
        if (interval <= 0) co_return;
        co_await WaitSeconds(interval);
    }
}
