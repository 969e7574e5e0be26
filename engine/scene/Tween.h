// Moves, scales and turns objects, or any value, over time. Several tweens may run on one object at once.
//
//     Tween::Move(ball, {1.25f, 4.5f, -2}, 12, {.ease = Ease::OutExpo, .done = [=] { Recycle(ball); }});
//     Tween::Cancel(ball);
//
// A tween advances before the frame's routines, so a routine that waits as long as it lasts finds it at its
// end. With a duration of 0 it ends in the call that starts it. When its object is destroyed it ends without
// `done`.
#pragma once

#include <functional>

#include "engine/scene/SceneObject.h"

// In begins slowly, Out ends slowly. Back overshoots, Bounce falls and jumps, Elastic swings.
enum class Ease : uint8_t {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InExpo,
    OutExpo,
    InOutExpo,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
};
ENUM_NAMES(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic,
           InOutCubic, InQuart, OutQuart, InOutQuart, InExpo, OutExpo, InOutExpo, InBack, OutBack, InOutBack,
           InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce);
// From 0 to 1 for t from 0 to 1; Back and Elastic leave that range on their way.
float Eased(Ease ease, float t);

struct TweenOptions {
    float delay = 0;
    Ease ease = Ease::Linear;
    bool realTime = false;  // ignores the time scale
    std::function<void()> done;
};

struct TweenHandle {
    int64_t id = 0;
    explicit operator bool() const { return id != 0; }
};

class Tween {
public:
    static TweenHandle Move(SceneObject& object, Vec3 worldPosition, float seconds,
                            TweenOptions options = {});
    static TweenHandle MoveLocal(SceneObject& object, Vec3 position, float seconds,
                                 TweenOptions options = {});
    static TweenHandle Scale(SceneObject& object, Vec3 scale, float seconds, TweenOptions options = {});
    // The short way to a local rotation.
    static TweenHandle Turn(SceneObject& object, const Quat& rotation, float seconds,
                            TweenOptions options = {});
    // By so many degrees about each axis, also several times round.
    static TweenHandle TurnBy(SceneObject& object, Vec3 degrees, float seconds, TweenOptions options = {});
    // `owner`: what the value belongs to; the tween ends with it.
    static TweenHandle Value(SceneObject& owner, float from, float to, float seconds,
                             std::function<void(float)> set, TweenOptions options = {});

    // Stops where it is, without `done`.
    static void Cancel(TweenHandle tween);
    static void Cancel(const SceneObject& object);
    static bool Running(TweenHandle tween);
    static bool Running(const SceneObject& object);
};
