/*
 * Runs the program frame by frame from one process-wide State, reached through Now(). Components,
 * routines, root objects and engine parts enter its lists, and Step walks these in a fixed order.
 * Objects may be destroyed or added while a list is walked, so entries are checked before use and
 * dead ones swept afterwards. Hooks and parts run under Guard, and a routine's failure is raised
 * under it too.
 */
#include "engine/scene/Loop.h"

#include <array>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Timer.h"

namespace {

struct RunningRoutine {
    int64_t id;
    Ref<Component> owner;
    Routine routine;
    std::string name;
    // Only a mark: StepRoutines erases the entry after its walk, so a routine may be stopped while
    // the list is in use.
    bool stopped = false;
};

struct State {
    bool paused = false;
    // Scaled time that the fixed steps have not used up yet; below kFixedStep between frames.
    double fixedRest = 0;
    // Raised before use, so the first id is 1 and 0 stays free for the empty RoutineHandle.
    int64_t lastRoutine = 0;
    std::vector<Ref<SceneObject>> roots;
    std::array<std::vector<std::function<void()>>, size_t(Phase::Count)> parts;
    std::vector<Ref<Component>> starting;
    std::vector<Ref<Component>> updates, lateUpdates, fixedUpdates;
    std::vector<std::shared_ptr<RunningRoutine>> routines;
};

State& Now() {
    static State state;
    return state;
}

// A failure is logged and ends here, so one broken hook doesn't cost the others their turn.
template <class Call>
void Guard(const char* who, Call call) {
    try {
        call();
    } catch (...) {
        LogError(std::string(who) + ": " + MessageOf(std::current_exception()));
    }
}

void RunParts(Phase phase) {
    for (auto& part : Now().parts[size_t(phase)]) Guard("frame", part);
}

void StepRoutine(RunningRoutine& running, bool endOfFrame) {
    // What is repeated waits until its owner is shown, and ends with an owner that never was.
    if (!running.owner) running.stopped = true;
    if (running.stopped || !running.owner->IsActive()) return;
    if (!running.routine.Step(endOfFrame)) {
        running.stopped = true;
        // The step may have destroyed the owner, so it is checked again before its name is read.
        // RaiseFailure throws only if the routine ended by an exception; Guard then logs it.
        Guard(running.owner ? running.owner->Type().name : "routine",
              [&] { running.routine.RaiseFailure(); });
    }
}

void StepRoutines(bool endOfFrame) {
    auto& routines = Now().routines;
    // A step may add routines and so move the list's storage: hence the index, the copied pointer
    // and the count taken beforehand. New ones had their first step in AddRoutine and wait for the
    // next walk.
    for (size_t i = 0, count = routines.size(); i < count; ++i) {
        auto running = routines[i];
        if (!running->stopped) StepRoutine(*running, endOfFrame);
    }
    std::erase_if(routines, [](const auto& running) { return running->stopped; });
}

}  // namespace

void Loop::Step(double seconds) {
    State& now = Now();
    auto start = [&now] {
        // Start hooks may bring further components, so whole batches are taken out until none is
        // left.
        while (!now.starting.empty())
            for (auto& component : std::exchange(now.starting, {})) {
                if (!component || component->_started || !component->_running) continue;
                // Set before the call, so a component that is listed twice, or whose hook fails,
                // isn't started again.
                component->_started = true;
                Guard(component->Type().name, [&] { component->OnStart(); });
            }
    };
    Clock::BeginFrame(seconds, !now.paused);
    start();  // what has come since must not be tapped before it has begun
    RunParts(Phase::Input);
    Timer::RunDue();
    FinishDelays();
    MainThread::Drain();

    auto update = [](std::vector<Ref<Component>>& list, void (Component::*hook)()) {
        // Components that arrive meanwhile wait for the next frame.
        for (size_t i = 0, count = list.size(); i < count; ++i) {
            Component* component = list[i].Get();
            if (component && component->_running && component->_started)
                Guard(component->Type().name, [&] { (component->*hook)(); });
        }
        std::erase_if(list, [](const auto& component) { return !component; });
    };
    // With 0.015 s left over, a frame of 0.05 s gives 0.065: three fixed steps run and about 0.005
    // stays for the next frame.
    for (now.fixedRest += Clock::FrameTime(); now.fixedRest >= kFixedStep; now.fixedRest -= kFixedStep) {
        update(now.fixedUpdates, &Component::OnFixedUpdate);
        RunParts(Phase::Fixed);
    }

    // Covers what input, timers and fixed steps have added; update skips components that have not
    // started.
    start();
    update(now.updates, &Component::OnUpdate);
    RunParts(Phase::Move);
    StepRoutines(false);
    MainThread::Drain();
    start();  // nor seen: a panel that has just loaded would show what its start hook fills or hides
    update(now.lateUpdates, &Component::OnLateUpdate);
    RunParts(Phase::Layout);
    RunParts(Phase::Draw);
    StepRoutines(true);
    FreeDestroyed();
}

const std::vector<Ref<SceneObject>>& Loop::Roots() { return Now().roots; }

bool Loop::On(Phase phase, std::function<void()> part) {
    Now().parts[size_t(phase)].push_back(std::move(part));
    return true;
}

void Loop::ClearScene() {
    // A copy, because destroying a root takes it out of the original list. Hooks may destroy other
    // roots meanwhile, hence the check of each.
    auto roots = Now().roots;
    for (auto& root : roots)
        if (root && !root->KeptAcrossScenes()) Destroy(*root);
}

void Loop::Clear() {
    while (!Now().roots.empty()) Destroy(*Now().roots.back());
    Now().routines.clear();
    FreeDestroyed();
}

void Loop::DestroyAfter(SceneObject& object, float seconds) {
    // A task and not a routine, so hiding the object doesn't hold up its end.
    Start([object = Ref(object), end = Clock::Time() + seconds]() -> Task<> {
        while (object && Clock::Time() < end) co_await NextFrameTask();
        if (object) Destroy(*object);
    });
}

// A snapshot, so that hooks called from it may add or destroy components without upsetting the
// walk.
static std::vector<Ref<Component>> EveryComponent() {
    std::vector<Ref<Component>> all;
    for (auto& root : Loop::Roots())
        for (auto& component : root->GetAll<Component>()) all.push_back(component);
    return all;
}

void Loop::Pause(bool paused) {
    Now().paused = paused;
    for (auto& component : EveryComponent())
        if (component && component->_running)
            Guard(component->Type().name, [&] { component->OnPause(paused); });
}

bool Loop::MayQuit() {
    bool may = true;
    for (auto& component : EveryComponent())
        if (component && component->_created)
            Guard(component->Type().name, [&] { may = component->OnQuit() && may; });
    return may;
}

// Call it once per component: duplicates are not looked for, and a second entry would run its
// hooks twice a frame.
void Loop::Register(Component& component) {
    State& now = Now();
    uint8_t hooks = component.Type().hooks;
    if (hooks & kHookUpdate) now.updates.push_back(&component);
    if (hooks & kHookLateUpdate) now.lateUpdates.push_back(&component);
    if (hooks & kHookFixedUpdate) now.fixedUpdates.push_back(&component);
}

void Loop::StartSoon(Component& component) { Now().starting.push_back(&component); }

RoutineHandle Loop::AddRoutine(Component& owner, Routine routine, std::string name) {
    State& now = Now();
    auto running =
        std::make_shared<RunningRoutine>(++now.lastRoutine, &owner, std::move(routine), std::move(name));
    now.routines.push_back(running);
    // The code up to the first wait runs before the caller gets its handle, provided the owner is
    // active. The routine is listed first, so that StopRoutines already finds it during this step.
    StepRoutine(*running, false);
    return {running->id};
}

void Loop::StopRoutines(const Component& owner,
                        const std::function<bool(int64_t, const std::string&)>& which) {
    for (auto& running : Now().routines)
        if (!running->stopped && running->owner == &owner && which(running->id, running->name))
            running->stopped = true;
}
