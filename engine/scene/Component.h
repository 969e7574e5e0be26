// What gives a scene object its behaviour. Hooks run on the main thread: OnCreate once, when the object first
// becomes active, inside the call that clones it or adds the component; OnEnable right after that and each
// time the object is shown again; OnStart once, before the first frame update. Overrides call Super's first.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/Fields.h"
#include "engine/scene/Routine.h"

class Component : public Object {
public:
    static const ComponentType& StaticType();
    virtual const ComponentType& Type() const { return StaticType(); }

    // The scene object that carries this component.
    SceneObject& Holder() const { return *_holder; }
    const std::string& Name() const;
    // Shows or hides the whole scene object.
    void SetActive(bool active);
    bool IsActive() const;  // shown, and so are its parents
    // Switches only this component.
    void SetEnabled(bool enabled);
    bool Enabled() const { return _enabled; }

    // Runs a routine step by step over the frames, its first step at once. It ends early when the object is
    // hidden or destroyed.
    RoutineHandle StartRoutine(Routine routine, std::string name = {});
    void StopRoutine(RoutineHandle routine);
    void StopRoutine(std::string_view name);
    void StopAllRoutines();

    // Calls an operation after `delay` scaled seconds and then every `interval` seconds (0: just once). It
    // rests while the object, or the game's window, is hidden, and calls at once when that is shown again.
    // Asked for twice it begins anew.
    template <class T, class Base>
    void Repeat(T* self, void (Base::*operation)(), float delay, float interval) {
        StartRoutine(RepeatRoutine([self, operation] { (self->*operation)(); }, delay, interval),
                     RepeatName(operation));
    }
    template <class Base>
    void CancelRepeat(void (Base::*operation)()) {
        StopRoutine(RepeatName(operation));
    }

protected:
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnFixedUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    // Its object was put below another one, or, for the other hook, got, lost or reordered children. These
    // two also reach hidden objects.
    virtual void OnParentChanged() {}
    virtual void OnChildrenChanged() {}
    virtual void OnPause(bool /*paused*/) {}
    // False refuses to end the program.
    virtual bool OnQuit() { return true; }
    void Dispose() override;

private:
    friend class SceneObject;
    friend class Loop;
    static Routine RepeatRoutine(std::function<void()> call, float delay, float interval);
    template <class Operation>
    static std::string RepeatName(Operation operation) {
        return "repeat " + std::string(reinterpret_cast<const char*>(&operation), sizeof operation);
    }
    // Runs the hooks that the object's and the component's state now call for.
    void Create();
    void Refresh();
    void End();

    Ref<SceneObject> _holder;
    bool _enabled = true, _created = false, _running = false, _started = false;
};
