/*
 * Tweens, routines and curves are checked against values worked out by hand, with the loop stepped
 * on a clock that the tests hold. One step moves game time by the time scale and real time by the
 * whole, and several tests depend on that difference.
 */
#include "engine/core/Clock.h"
#include "engine/scene/Curve.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Tween.h"

class Tweens : public testing::Test {
protected:
    void SetUp() override { Clock::TakeOver(0); }
    void TearDown() override {
        // The scale is shared by the whole program, and a test that leaves it at 0.5 would slow
        // the next one.
        Clock::SetTimeScale(1);
        Loop::Clear();
        Clock::GiveBack();
    }
    SceneObject& object = SceneObject::Create("object");
};

TEST_F(Tweens, EveryEasingStartsAtNothingAndEndsWhole) {
    // Runs up to the last easing by its number, so one that is added after InOutBounce is not
    // covered until this bound moves.
    for (int i = 0; i <= int(Ease::InOutBounce); ++i) {
        EXPECT_NEAR(Eased(Ease(i), 0.0001f), 0, 0.002) << i;
        EXPECT_NEAR(Eased(Ease(i), 0.9999f), 1, 0.002) << i;
        // Past the end the result must be exactly 1, so that a late frame leaves no remainder.
        EXPECT_EQ(Eased(Ease(i), 2), 1) << i;
    }
    // Points in the middle tell the curves apart: OutCubic at 0.5 is 1 - 0.5³ = 0.875, InOutQuad
    // at 0.25 is 2 · 0.25² = 0.125, and OutBack runs beyond 1.
    struct {
        Ease ease;
        float at, is;
    } points[] = {{Ease::InSine, 0.5f, 0.29289f},    {Ease::OutCubic, 0.5f, 0.875f},
                  {Ease::OutQuart, 0.5f, 0.9375f},   {Ease::OutExpo, 0.5f, 0.96875f},
                  {Ease::OutBack, 0.5f, 1.0877f},    {Ease::InOutQuad, 0.25f, 0.125f},
                  {Ease::OutBounce, 0.5f, 0.765625f}};
    for (auto& p : points) EXPECT_NEAR(Eased(p.ease, p.at), p.is, 1e-4) << int(p.ease);
}

TEST_F(Tweens, SeveralRunOnOneObjectInScaledOrRealTime) {
    object.position = {1, 0, 0};
    int done = 0;
    Tween::MoveLocal(object, {5, 0, 0}, 1, {.done = [&] { ++done; }});
    Tween::Scale(object, {3, 3, 3}, 1, {.delay = 0.5f, .realTime = true});
    // Two whole turns end where they began, so the tween must follow the angle and not the
    // shortest way to the final rotation.
    Tween::TurnBy(object, {0, 720, 0}, 2);
    Clock::SetTimeScale(0.5f);
    // Half a second of game time passes: x goes halfway from 1 to 5. The scale runs in real time,
    // so 0.5 s remain after its delay, which takes it from 1 to 2.
    Loop::Step(1);
    EXPECT_FLOAT_EQ(object.position.x, 3);
    EXPECT_FLOAT_EQ(object.scale.x, 2);
    EXPECT_NEAR(AngleBetween(object.Forward(), {0, 0, -1}), 0, 0.1) << "half of a whole turn";
    EXPECT_EQ(done, 0);
    Loop::Step(1);
    EXPECT_FLOAT_EQ(object.position.x, 5);
    EXPECT_EQ(done, 1);
    // The turn needs two seconds of game time and has had one.
    EXPECT_TRUE(Tween::Running(object));
    Tween::Cancel(object);
    EXPECT_FALSE(Tween::Running(object));
}

TEST_F(Tweens, NoDurationEndsAtOnceAndADeadObjectEndsQuietly) {
    bool done = false;
    auto& parent = SceneObject::Create("parent");
    parent.position = {0, 2, 0};
    object.SetParent(parent);
    // Move takes a place in the world. The parent is at 2, so 3 there is 1 in the object's own
    // position.
    Tween::Move(object, {0, 3, 0}, 0, {.done = [&] { done = true; }});
    EXPECT_TRUE(done);
    EXPECT_FLOAT_EQ(object.position.y, 1);

    done = false;
    auto handle = Tween::Value(object, 0, 1, 1, [](float) {}, {.done = [&] { done = true; }});
    Destroy(object);
    // Far past the end of the tween, but its object is gone, so done is not called.
    Loop::Step(2);
    EXPECT_FALSE(done);
    EXPECT_FALSE(Tween::Running(handle));
}

class Waiter : public Component {
    LOCAL_COMPONENT(Waiter, Component)
public:
    float value = 0, seen = -1;
    Routine Look() {
        Tween::Value(Holder(), 0, 1, 0.5f, [this](float v) { value = v; });
        co_await WaitSeconds(0.5f);
        // Tween and wait end in the same step. Seeing 1 here requires the loop to move tweens
        // before it resumes routines.
        seen = value;
    }
};

TEST_F(Tweens, ARoutineThatWaitsAsLongFindsItFinished) {
    auto& waiter = object.Add<Waiter>();
    waiter.StartRoutine(waiter.Look());
    for (int i = 0; i < 5; ++i) Loop::Step(0.1);
    EXPECT_EQ(waiter.seen, 1);
}

TEST(Curves, GoFromPointToPointAndStayAtTheirEnds) {
    // Each point is a time and a value, and an easing shapes the way to its own point. At 3,
    // halfway from 2 to 4, InQuad has gone a quarter of the way from 20 to 0, which gives 15.
    Curve curve = FieldText<Curve>::Parse("1,10;2,20;4,0,InQuad");
    struct {
        float time, value;
    } cases[] = {{0, 10}, {1, 10}, {1.5f, 15}, {2, 20}, {3, 15}, {4, 0}, {9, 0}};
    for (auto& c : cases) EXPECT_FLOAT_EQ(curve.At(c.time), c.value) << c.time;
    EXPECT_EQ(Curve().At(1), 0);
    // Refused are an empty text, a point without a value, an unknown easing, two points at one
    // time and a fourth part.
    for (const char* text : {"", "1", "1,2,Fast", "1,2;1,3", "1,2,Linear,4"})
        EXPECT_THROW(FieldText<Curve>::Parse(text), FormatException) << text;
}
