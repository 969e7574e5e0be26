/*
 * Changes a placement or a value a little each frame until it reaches its end. The Tween functions
 * supply what to read at the start and what to write on the way; Start packs both into a Running
 * entry of g_running, and the handler of the Move phase steps the entries and then removes the
 * finished ones. An id of 0 marks an entry as over, which is how a step, an error and Cancel end a
 * tween without removing anything during the walk.
 */
#include "engine/scene/Tween.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Loop.h"

// ---------------------------------------------------------------- easings

static float ElasticIn(float t) {
    // The ends are pinned because the formula misses 0 at the start: for t = 0 it gives about
    // -0.0005. At t = 1 the sine is that of -pi/2, so it arrives at 1 anyway.
    if (t <= 0 || t >= 1) return Clamp01(t);
    return -std::exp2(10 * t - 10) * std::sin((t * 10 - 10.75f) * 2 * kPi / 3);
}

static float BounceIn(float t) {
    // The hops are written for the way out, so time is flipped here and the height in the return.
    // For t = 0.5 the second hop applies: 7.5625 * (0.5 - 0.5455) squared + 0.75 = 0.7656, which
    // returns 0.2344.
    t = 1 - t;
    // Four hops, each lower than the last: where each is in the air's middle, and how high it rises.
    for (auto [until, middle, low] : {std::array{1 / 2.75f, 0.0f, 0.0f},
                                      {2 / 2.75f, 1.5f / 2.75f, 0.75f},
                                      {2.5f / 2.75f, 2.25f / 2.75f, 0.9375f},
                                      {2.0f, 2.625f / 2.75f, 0.984375f}})
        if (t < until) return 1 - (7.5625f * (t - middle) * (t - middle) + low);
    return 0;
}

// The In form of each family; the others follow from it.
static float EaseIn(int family, float t) {
    // The numbers follow the order of the families in Ease, so a new family needs its case at the
    // same place.
    switch (family) {
        case 0:
            return 1 - std::cos(t * kPi / 2);
        case 1:
            return t * t;
        case 2:
            return t * t * t;
        case 3:
            return t * t * t * t;
        case 4:
            return t <= 0 ? 0 : std::exp2(10 * t - 10);
        case 5:
            // Below 0 until t is about 0.63 (1.70158 / 2.70158): the pull backwards.
            return t * t * (2.70158f * t - 1.70158f);
        case 6:
            return ElasticIn(t);
        default:
            return BounceIn(t);
    }
}

float Eased(Ease ease, float t) {
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    if (ease == Ease::Linear) return t;
    // Each family takes three values after Linear, in the order In, Out, InOut. InOutCubic is 9,
    // so index 8, family 2, form 2.
    int index = int(ease) - 1, family = index / 3, form = index % 3;
    if (form == 0) return EaseIn(family, t);
    // Out is In run backwards and upside down: OutQuad at 0.25 gives 1 - 0.75 * 0.75 = 0.4375.
    if (form == 1) return 1 - EaseIn(family, 1 - t);
    return t < 0.5f ? EaseIn(family, 2 * t) / 2 : 1 - EaseIn(family, 2 - 2 * t) / 2;
}

// ---------------------------------------------------------------- tweens

namespace {

struct Running {
    int64_t id;
    Ref<SceneObject> object;
    std::function<void(SceneObject&, float)> set;  // how far, eased
    std::function<void()> begin;                   // reads where the object stands when the delay is over
    float seconds;
    TweenOptions options;
    float passed = 0;
};

std::vector<std::shared_ptr<Running>> g_running;
int64_t g_last = 0;

bool Done(const Running& tween) { return tween.id == 0; }

// Ends the tween or leaves it for the next frame.
void Step(Running& tween, float seconds) {
    // Has to come first, as `begin` and `set` both use the object.
    if (!tween.object) tween.id = 0;
    if (Done(tween)) return;
    tween.passed += seconds;
    float now = tween.passed - tween.options.delay;
    if (now < 0) return;
    // Taken out before the call, so the start value is read once, in the first step after the
    // delay.
    if (tween.begin) std::exchange(tween.begin, nullptr)();
    // True at once for a duration of 0, which also keeps the division below from dividing by 0.
    bool last = now >= tween.seconds;
    tween.set(*tween.object, last ? 1 : Eased(tween.options.ease, now / tween.seconds));
    // `set` may have cancelled this very tween, and then `done` must not run.
    if (!last || Done(tween)) return;
    // Marked as over before `done` runs, so `done` finds it no longer running.
    tween.id = 0;
    if (tween.options.done) tween.options.done();
}

// An exception ends this one tween and is logged; the others still get their step in this frame.
void Guarded(Running& tween, float seconds) {
    try {
        Step(tween, seconds);
    } catch (...) {
        tween.id = 0;
        LogError("tween: " + MessageOf(std::current_exception()));
    }
}

const bool g_everyFrame = Loop::On(Phase::Move, [] {
    // The count is taken once: tweens that a `set` or `done` starts during the walk join the end
    // and first move in the next frame. Such a start may move the vector's storage, hence the
    // index and the copied pointer.
    for (size_t i = 0, count = g_running.size(); i < count; ++i) {
        auto tween = g_running[i];
        Guarded(*tween, tween->options.realTime ? Clock::RealFrameTime() : Clock::FrameTime());
    }
    std::erase_if(g_running, [](const auto& tween) { return Done(*tween); });
});

// `get` reads the value that the tween starts from; `put` sets the value at a share of the way.
template <class T>
TweenHandle Start(SceneObject& object, float seconds, TweenOptions&& options, T (*get)(SceneObject&),
                  std::function<void(SceneObject&, const T& from, float)> put) {
    // Shared by both closures: `begin` fills it when the delay is over, `set` reads it.
    auto from = std::make_shared<T>();
    auto tween = std::make_shared<Running>(Running{
        ++g_last, &object, [from, put = std::move(put)](SceneObject& o, float t) { put(o, *from, t); },
        [from, get, &object] { *from = get(object); }, seconds, std::move(options)});
    TweenHandle handle{tween->id};
    // With nothing to wait for, the tween skips the list: `done` runs before the handle is
    // returned, and an exception reaches the caller instead of the log.
    if (tween->options.delay <= 0 && seconds <= 0)
        Step(*tween, 0);
    else
        g_running.push_back(std::move(tween));
    return handle;
}

Vec3 Position(SceneObject& o) { return o.position; }
Vec3 Blend(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }  // unlike Lerp it may overshoot

}  // namespace

TweenHandle Tween::Move(SceneObject& object, Vec3 to, float seconds, TweenOptions options) {
    return Start<Vec3>(
        object, seconds, std::move(options), [](SceneObject& o) { return o.WorldPosition(); },
        [to](SceneObject& o, Vec3 from, float t) { o.SetWorldPosition(Blend(from, to, t)); });
}
TweenHandle Tween::MoveLocal(SceneObject& object, Vec3 to, float seconds, TweenOptions options) {
    return Start<Vec3>(object, seconds, std::move(options), &Position,
                       [to](SceneObject& o, Vec3 from, float t) { o.position = Blend(from, to, t); });
}
TweenHandle Tween::Scale(SceneObject& object, Vec3 to, float seconds, TweenOptions options) {
    return Start<Vec3>(
        object, seconds, std::move(options), [](SceneObject& o) { return o.scale; },
        [to](SceneObject& o, Vec3 from, float t) { o.scale = Blend(from, to, t); });
}
TweenHandle Tween::Turn(SceneObject& object, const Quat& to, float seconds, TweenOptions options) {
    return Start<Quat>(
        object, seconds, std::move(options), [](SceneObject& o) { return o.rotation; },
        [to](SceneObject& o, const Quat& from, float t) { o.rotation = Quat::Slerp(from, to, t); });
}
TweenHandle Tween::TurnBy(SceneObject& object, Vec3 degrees, float seconds, TweenOptions options) {
    // The growing angle is applied afresh to the start rotation, so 720 degrees are two full
    // turns, with 360 halfway. Blending towards an end rotation would lose them.
    return Start<Quat>(
        object, seconds, std::move(options), [](SceneObject& o) { return o.rotation; },
        [degrees](SceneObject& o, const Quat& from, float t) {
            o.rotation = from * Quat::Euler(degrees * t);
        });
}
TweenHandle Tween::Value(SceneObject& owner, float from, float to, float seconds,
                         std::function<void(float)> set, TweenOptions options) {
    return Start<float>(
        owner, seconds, std::move(options), [](SceneObject&) { return 0.0f; },
        [from, to, set = std::move(set)](SceneObject&, float, float t) { set(from + (to - from) * t); });
}

static void CancelIf(const std::function<bool(const Running&)>& which) {
    for (auto& tween : g_running)
        if (which(*tween)) tween->id = 0;
}
void Tween::Cancel(TweenHandle handle) {
    CancelIf([=](const ::Running& tween) { return tween.id == handle.id; });
}
void Tween::Cancel(const SceneObject& object) {
    CancelIf([&](const ::Running& tween) { return tween.object == &object; });
}
bool Tween::Running(TweenHandle handle) {
    // An empty handle is ruled out first: entries that are over keep the id 0 until they are
    // erased and would match it.
    return handle &&
           std::any_of(g_running.begin(), g_running.end(), [=](auto& t) { return t->id == handle.id; });
}
bool Tween::Running(const SceneObject& object) {
    return std::any_of(g_running.begin(), g_running.end(),
                       [&](auto& t) { return !Done(*t) && t->object == &object; });
}
