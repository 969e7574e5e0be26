/*
 * Steps an Animator through small text clips by hand and checks which state runs, how far it has
 * got and what it does to the objects it moves. The fixture builds a model with an arm under it,
 * and its helper runs one frame of the loop and returns the name of the state then current. A
 * Watcher on the model writes called actions and left states into one shared string, whose order
 * the tests compare. The clock must be taken over first, so that only the given seconds pass.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UIGraphic.h"
#include "engine/world/Animator.h"

static std::string g_seen;

// The clip's `call=Strike(2)` finds its method by the name listed in the macro, so a renamed
// Strike has to change there and in the clips too.
class Watcher : public StateBehaviour {
    LOCAL_COMPONENT(Watcher, StateBehaviour, action(Strike))

public:
    void Strike(int times) { g_seen += "strike" + std::to_string(times) + " "; }
    // Runs when the animator has already moved on: `state` is the one left, while CurrentState()
    // is the one that follows.
    void OnStateExit(Animator& animator, const Animator::State& state) override {
        g_seen += "left " + state.name + " for " + animator.CurrentState().name + " ";
    }
};

// Switches its object on in the late update, after the frame's ordinary updates, for the test of
// late appearances.
class Opener : public Component {
    LOCAL_COMPONENT(Opener, Component)

public:
    void OnLateUpdate() override { opened->SetActive(true); }
    Ref<SceneObject> opened;
};

// Each test relies on these numbers. `Atk_*` stands for a family of names, so "Atk_3" takes its
// length, its call and its successor, and `Stage:2` is the state for the integer Stage being 2.
static const char kClips[] = R"(
state Idle loop=2
    at 1 arm.move=0,1,0
state Atk_* length=0.5 next=Recover
    at 0.2 arm.turn=90,0,0 call=Strike(2)
state Recover length=0.3
state Spin loop=1
    at 1 turn=0,360,0 ease=Linear
state Move loop=1
state Die length=0.5 hold=true
    at 0.5 alpha=0 arm.scale=0.5
state Stage:2 loop=1
)";

class Animators : public testing::Test {
protected:
    void SetUp() override {
        Clock::TakeOver(0);
        // An error logged anywhere during a test makes that test fail, even if its own checks
        // hold.
        SetErrorSink([](const std::string& message) { ADD_FAILURE() << message; });
        g_seen.clear();
        animator.controller = AnimatorController::Parse(kClips, "clips");
        animator.Holder().Add<Watcher>();
    }
    void TearDown() override {
        Loop::Clear();
        Clock::GiveBack();
        SetErrorSink({});
    }
    std::string After(double seconds) {
        Loop::Step(seconds);
        return animator.CurrentState().name;
    }
    // These are made in the order written and before SetUp: the arm needs the model as its parent,
    // and the animator sits on the model.
    SceneObject& model = SceneObject::Create("model");
    SceneObject& arm = SceneObject::Create("arm", model);
    Animator& animator = model.Add<Animator>();
};

TEST_F(Animators, ATriggerRunsATimedStateAndGoesOn) {
    EXPECT_EQ(After(0.1), "Idle");
    animator.SetTrigger("Atk_3");
    EXPECT_EQ(After(0.1), "Atk_3");
    // The frame that enters a state spends no time in it, so the next 0.25 seconds of a length of
    // 0.5 give exactly one half.
    EXPECT_EQ(animator.CurrentState().normalizedTime, 0);
    EXPECT_EQ(After(0.25), "Atk_3");
    EXPECT_FLOAT_EQ(animator.CurrentState().normalizedTime, 0.5f);
    // Ten seconds would run past Atk_3 and Recover together. The time stops at 1 instead, and only
    // the next frame goes on to Recover.
    EXPECT_EQ(After(10), "Atk_3") << "a long frame still shows its end to those who wait for it";
    EXPECT_EQ(animator.CurrentState().normalizedTime, 1);
    EXPECT_EQ(After(0.01), "Recover");
    After(1);
    EXPECT_EQ(After(0.01), "Idle");
    EXPECT_EQ(g_seen, "left Idle for Atk_3 strike2 left Atk_3 for Recover left Recover for Idle ");
}

// A name without a clip still becomes a state, known by its hash, and ends by itself in Idle. A
// flag without a clip keeps its value and starts nothing.
TEST_F(Animators, UnknownNamesAreStatesToo) {
    animator.SetTrigger(AnimatorName::Hash("100104"));
    animator.SetBool("Nonsense", true);
    After(0.1);
    EXPECT_EQ(animator.CurrentState().shortNameHash, AnimatorName::Hash("100104"));
    After(1);
    EXPECT_EQ(After(0.1), "Idle");
    EXPECT_TRUE(animator.GetBool("Nonsense"));
}

TEST_F(Animators, FlagsHoldTheirStates) {
    // The steps build on each other, since flags set earlier stay set: Move is still true when
    // Spin and Stage:2 end, which is why the animator falls back to it.
    struct {
        const char* what;
        std::function<void()> act;
        const char* state;
    } steps[] = {
        {"a flag starts its state", [&] { animator.SetBool("Move", true); }, "Move"},
        {"and lasts", [] {}, "Move"},
        {"a trigger comes first", [&] { animator.SetTrigger("Spin"); }, "Spin"},
        {"a loop goes on", [] {}, "Spin"},
        {"until the flag of its name is cleared", [&] { animator.SetBool("Spin", false); }, "Move"},
        {"numbers are flags", [&] { animator.SetInteger("Stage", 2); }, "Stage:2"},
        {"other numbers aren't", [&] { animator.SetInteger("Stage", 3); }, "Move"},
        {"nothing left", [&] { animator.SetBool("Move", false); }, "Idle"},
        {"a held state stays", [&] { animator.SetTrigger("Die"); }, "Die"},
        {"whatever flags say", [&] { animator.SetBool("Move", true); }, "Die"},
    };
    for (auto& step : steps) {
        step.act();
        // Eight frames of 0.3 seconds are 2.4, longer than a round of Spin, Move or Stage:2 and
        // than the whole of Die, so what is current afterwards is there to stay.
        for (int i = 0; i < 8; ++i) After(0.3);
        EXPECT_EQ(animator.CurrentState().name, step.state) << step.what;
    }
}

TEST_F(Animators, HidingRestartsAndWhatIsSetWhileHiddenHolds) {
    After(0.1);
    animator.SetTrigger("Die");
    After(0.1);
    After(0.5);
    EXPECT_FLOAT_EQ(arm.scale.x, 0.5f);
    model.SetActive(false);
    // No frame runs between hiding and this check, so hiding itself must undo the pose.
    EXPECT_FLOAT_EQ(arm.scale.x, 1) << "at rest again before anybody sees it";
    animator.SetTrigger("Atk_1");
    After(1);
    model.SetActive(true);
    EXPECT_EQ(After(0.1), "Atk_1");

    animator.SetEnabled(false);
    EXPECT_EQ(After(5), "Atk_1") << "switched off it freezes";
    animator.SetEnabled(true);
    After(0.25);
    // 0.25 of 0.5 seconds: neither the five seconds switched off nor the frame of entry counted.
    EXPECT_FLOAT_EQ(animator.CurrentState().normalizedTime, 0.5f);
}

TEST_F(Animators, WhatAppearsLateInAFrameIsDrawnInItsFirstPose) {
    // The key at 0 tells the first pose, 0.01, from the arm's scale at rest, 1.
    animator.controller = AnimatorController::Parse("state Win length=1\n    at 0 arm.scale=0.01\n", "clips");
    model.SetActive(false);
    SceneObject::Create("stage").Add<Opener>().opened = model;
    After(0.1);
    EXPECT_FLOAT_EQ(arm.scale.x, 0.01f);
}

// A clip's move is added to where the object is. After one second the arm is 1 higher; after two
// the round is over and that 1 is taken back, while the 5 added from outside remain.
TEST_F(Animators, OthersMayMoveWhatIsAnimated) {
    arm.position = {3, 0, 0};
    After(0.1);
    After(1);
    EXPECT_NEAR(arm.position.y, 1, 1e-5);
    arm.position += {0, 0, 5};
    After(1);
    EXPECT_NEAR(Distance(arm.position, {3, 0, 5}), 0, 1e-5);
}

TEST_F(Animators, WidgetsFadeAsAWhole) {
    model.Add<UIRect>();
    animator.SetTrigger("Die");
    After(0.1);
    After(0.5);
    // Only a UIRect was added here, so the group that carries the clip's alpha comes about without
    // the test's help.
    EXPECT_EQ(model.Get<UICanvasGroup>()->alpha, 0);
}

TEST_F(Animators, AnAuthorChoosesWhatRunsAtRest) {
    animator.controller =
        AnimatorController::Parse("state Idle loop=1\nstate Wave loop=1\n  at 0 call=Strike(1)", "");
    animator.rest = "Wave";
    EXPECT_EQ(After(0.1), "Wave");
    // Two frames without time leave Wave at its beginning, where its call stands. The call must
    // not come again, and the frames after them stay within the first round of one second.
    Clock::SetTimeScale(0);
    After(0.1), After(0.1);
    Clock::SetTimeScale(1);
    After(0.1), After(0.1);
    EXPECT_EQ(g_seen, "strike1 ") << "once a round, also when time has stood still";
    animator.SetTrigger("Idle");
    EXPECT_EQ(After(0.1), "Idle");
    // Clearing the flag named like a looping state ends it, even though a trigger started it, and
    // what follows is the chosen rest and not Idle.
    animator.SetBool("Idle", false);
    EXPECT_EQ(After(0.1), "Wave");
}

// In turn: no length, a time that is no number, an unknown property, two keys for one property at
// one time, an unknown first word and an unknown setting. The message has to begin with the name
// passed to Parse.
TEST(AnimatorController, TellsWhereAFileIsWrong) {
    const char* broken[] = {"state A length=0",
                            "state A\n  at x move=0,0,0",
                            "state A\n  at 1 arm.shake=1",
                            "state A\n  at 1 move=0,0,0\n  at 1 move=1,1,1",
                            "clip A",
                            "state A colour=1"};
    for (const char* text : broken) {
        try {
            AnimatorController::Parse(text, "file.anim");
            ADD_FAILURE() << text;
        } catch (const FormatException& e) {
            EXPECT_TRUE(e.Message().starts_with("file.anim:")) << e.Message();
        }
    }
}
