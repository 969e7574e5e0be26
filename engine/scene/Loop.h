// The frame: input, posted work and timers, fixed steps, start hooks, updates, the engine's own movers,
// routines, late updates, layout and drawing, end-of-frame routines, and last the memory of what was
// destroyed. What comes after the start hooks has its own before it is drawn, or takes input.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/scene/SceneObject.h"

// Where the engine's parts (input, tweens, animators, navigation, layout, drawing) take their turn in a
// frame.
enum class Phase { Input, Fixed, Move, Layout, Draw, Count };

class Loop {
public:
    static constexpr double kFixedStep = 0.02;  // seconds of scaled time

    // One frame that lasts `seconds` of real time.
    static void Step(double seconds);
    // Adds a part of the engine to every frame from now on. Once per process.
    static bool On(Phase phase, std::function<void()> part);

    // The objects without a parent, in the order they were made.
    static const std::vector<Ref<SceneObject>>& Roots();
    // Destroys the scene: every root but the kept ones.
    static void ClearScene();
    // Destroys everything, kept objects too; for the end of the program and of tests.
    static void Clear();
    // Destroys it after so many scaled seconds, unless somebody else has; of several requests the earliest
    // counts.
    static void DestroyAfter(SceneObject& object, float seconds);

    static void Pause(bool paused);
    // Asks every component; false if one of them refused.
    static bool MayQuit();

private:
    friend class Component;
    friend class SceneObject;
    static RoutineHandle AddRoutine(Component& owner, Routine routine, std::string name);
    static void StopRoutines(const Component& owner,
                             const std::function<bool(int64_t id, const std::string& name)>& which);
    static void Register(Component& component);
    static void StartSoon(Component& component);
};
