/*
 * Checks how scene objects live: the order of their hooks, cloning, destruction, routines,
 * repeated calls, pausing and window events. Witness writes its hooks and actions into g_log, a
 * test moves time by hand with Loop::Step, and Log() returns and empties what was written since
 * the last look. The error sink from SetUp writes into the same string, so an expected empty log
 * also shows that no error was reported, unless a test sets its own sink. Duellist counts its
 * objects and coroutine frames instead, to show that both are freed.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/Gate.h"
#include "engine/core/Log.h"
#include "engine/platform/Window.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UIScreen.h"
#include "tests/UsedMemory.h"

static std::string g_log;

enum class Mood { Calm, Wild };
ENUM_NAMES(Mood, Calm, Wild);

struct Slot {
    Ref<SceneObject> place;
    int price = 0;
    RECORD(Slot, field(place), field(price))
};

// Writes its hooks into the log, so that a test can read their order.
class Witness : public Component {
    // What is not listed does not reach a clone: runtimeOnly is missing here, so a copy of a
    // witness that holds 5 starts with 0.
    LOCAL_COMPONENT(Witness, Component, field(title), field(mood), field(friendly), field(slots),
                    action(Greet), action(Shout))

public:
    std::string title;
    Mood mood = Mood::Calm;
    Ref<Witness> friendly;
    std::vector<Slot> slots;
    int runtimeOnly = 0;
    bool destroyAtCreation = false;

    void Greet() { g_log += title + ".greet "; }
    void Fail() {
        g_log += "fail ";
        throw Exception("once more");
    }
    void Shout(int times) { g_log += title + ".shout" + std::to_string(times) + " "; }
    // Runs to its first co_await at once, so Count(2) has logged "1" before the loop takes a step.
    Routine Count(int to) {
        for (int i = 1; i <= to; ++i) {
            g_log += std::to_string(i);
            co_await WaitSeconds(1);
        }
        co_await Inner();
        g_log += "end";
    }
    Routine Inner() {
        co_await Delay(1500);
        g_log += "inner ";
    }

protected:
    void OnCreate() override { g_log += title + ".create "; }
    void OnEnable() override { g_log += title + ".enable "; }
    void OnStart() override { g_log += title + ".start "; }
    // May read friendly even while the tree is destroyed, as each OnDisable in it comes before the
    // first OnDestroy.
    void OnDisable() override {
        g_log += title + ".disable ";
        if (friendly) g_log += "(with " + friendly->title + ") ";
    }
    void OnDestroy() override { g_log += title + ".destroy "; }
};

class Single : public Witness {
    LOCAL_COMPONENT(Single, Witness)

protected:
    // Does not call Witness::OnCreate, so no ".create" is logged. A second instance destroys its
    // own object while Add is still at work on it, and g_instance stays with the first.
    void OnCreate() override {
        if (g_instance) return Destroy(Holder());
        g_instance = this;
    }
    void OnUpdate() override { g_log += "update "; }

public:
    // Turns empty when its object goes, so the first Single of the next test can take the place. A
    // plain pointer would stay set and make that one destroy itself.
    static inline Ref<Single> g_instance;
};

class Scene : public testing::Test {
protected:
    void SetUp() override {
        Clock::TakeOver(0);
        SetErrorSink([](const std::string& message) { g_log += "ERROR " + message; });
        // Loop::Clear in the last TearDown may have run hooks that wrote here.
        g_log.clear();
    }
    void TearDown() override {
        Loop::Clear();
        Clock::GiveBack();
        SetErrorSink({});
    }
    std::string Log() { return std::exchange(g_log, ""); }
};

TEST_F(Scene, HooksRunInTheirOrder) {
    auto& root = SceneObject::Create("root");
    // Hidden before anything is added, since on a shown object Add would run OnCreate before the
    // title is set.
    root.SetActive(false);
    auto& a = root.Add<Witness>();
    auto& b = SceneObject::Create("child", root).Add<Witness>();
    a.title = "a", b.title = "b", a.friendly = &b;
    EXPECT_EQ(Log(), "") << "a hidden object gets no hook";
    root.SetActive(true);
    EXPECT_EQ(Log(), "a.create b.create a.enable b.enable ");
    Loop::Step(0.01);
    EXPECT_EQ(Log(), "a.start b.start ");
    // Hiding and showing repeats OnDisable and OnEnable, but neither OnCreate nor OnStart.
    root.SetActive(false);
    root.SetActive(true);
    Loop::Step(0.01);
    EXPECT_EQ(Log(), "a.disable (with b) b.disable a.enable b.enable ");
    Ref<Witness> ref = b;
    Destroy(root);
    EXPECT_EQ(Log(), "a.disable (with b) b.disable a.destroy b.destroy ");
    EXPECT_FALSE(ref);
    EXPECT_EQ(b.title, "b") << "its own fields stay usable until the frame ends";
}

TEST_F(Scene, AClonePointsIntoItself) {
    auto& original = SceneObject::Create("cell");
    auto& part = SceneObject::Create("part", original);
    auto& outside = SceneObject::Create("outside");
    auto& witness = original.Add<Witness>();
    witness.title = "w", witness.mood = Mood::Wild, witness.runtimeOnly = 5;
    witness.friendly = &part.Add<Witness>();
    witness.slots = {{part, 3}, {outside, 4}};
    Log();
    auto& copy = SceneObject::Clone(original);
    EXPECT_EQ(copy.Name(), "cell(Clone)");
    // The title is there in "w.create", so fields are copied before OnCreate runs. The bare
    // ".create" belongs to the witness on part, which has no title.
    EXPECT_EQ(Log(), "w.create .create w.enable .enable ");
    auto& twin = *copy.Get<Witness>();
    EXPECT_EQ(twin.mood, Mood::Wild);
    EXPECT_EQ(twin.runtimeOnly, 0);
    // A reference to something inside the cloned tree leads to its copy, even from a record in a
    // list. The one to outside, which was not cloned, stays as it is.
    EXPECT_EQ(&twin.friendly->Holder(), &copy.Child(0));
    EXPECT_EQ(twin.slots[0].place, &copy.Child(0));
    EXPECT_EQ(twin.slots[1].place, &outside);
}

TEST_F(Scene, FieldsAndActionsAreFoundByName) {
    auto& witness = SceneObject::Create("w").Add<Single>();
    witness.title = "w";
    Log();
    const auto* type = ComponentType::Find("Single");
    ASSERT_TRUE(type);
    // Single lists no fields or actions of its own; mood, Greet and Shout are found through its
    // base.
    const Field* mood = type->FindField("mood");
    mood->type->parse(mood->at(&witness), "Wild");
    EXPECT_EQ(witness.mood, Mood::Wild);
    EXPECT_THROW(mood->type->parse(mood->at(&witness), "Odd"), FormatException);
    // Surplus arguments are ignored: Greet takes none and gets two. A text where an int is due
    // throws before Shout runs, so only shout3 is logged.
    type->FindAction("Greet")->call(witness, {1, 2});
    type->FindAction("Shout")->call(witness, {3});
    EXPECT_THROW(type->FindAction("Shout")->call(witness, {"text"}), InvalidCastException);
    EXPECT_EQ(Log(), "w.greet w.shout3 ");
}

TEST_F(Scene, AnObjectMayDestroyItselfWhileItIsMade) {
    auto& first = SceneObject::Create("first").Add<Single>();
    auto& second = SceneObject::Create("second");
    Ref<SceneObject> ref = second;
    second.Add<Single>();
    EXPECT_FALSE(ref);
    EXPECT_EQ(Single::g_instance, &first);
    Log();
    Loop::Step(0.01);
    EXPECT_EQ(Log(), ".start update ");
    EXPECT_EQ(Loop::Roots().size(), 1u);
}

// A panel that opens at the end of a frame would flash up as its screen file has it.
TEST_F(Scene, WhatComesLateInAFrameBeginsBeforeItIsSeen) {
    auto open = []() -> Routine {
        co_await WaitSeconds(1);
        SceneObject::Create("late").Add<Witness>().title = "late";
    };
    SceneObject::Create("host").Add<Witness>().StartRoutine(open());
    // One step ends the wait, creates the object and still runs its OnStart. Only that hook shows
    // "late", as the title is set after Add has run the earlier ones.
    Loop::Step(1.1);
    EXPECT_TRUE(Log().ends_with("late.start "));
}

// As the marker on the map does, step by step, while the player leaves for another scene.
TEST_F(Scene, ObjectsMayGoWhileSomebodyWalksOverThem) {
    SceneObject& way = SceneObject::Create("way");
    for (int i = 0; i < 3; ++i) SceneObject::Create("step", way);
    int left = 0, steps = 0;
    // Runs to its first await when called, so one child is seen alive before Destroy and left is
    // 1. The other two come later as empty references but still count, which gives 3 steps. The
    // coroutine reaches left and steps through the closure, so walk must outlive the loop below.
    auto walk = [&](SceneObject& way) -> Task<> {
        for (const auto& step : way.Children()) {
            left += bool(step);
            ++steps;
            co_await NextFrameTask();
        }
    };
    walk(way);
    Destroy(way);
    for (int i = 0; i < 4; ++i) Loop::Step(0.01);
    EXPECT_EQ(steps, 3);
    EXPECT_EQ(left, 1);
}

TEST_F(Scene, ObjectsGoAfterATimeHoweverOftenThatIsAsked) {
    Ref<SceneObject> bullet = SceneObject::Create("bullet");
    Loop::DestroyAfter(*bullet, 2);
    Loop::DestroyAfter(*bullet, 1);
    bullet->SetActive(false);
    // At half speed the step of 1.5 s counts 0.75, less than the 1 s asked last. The next adds
    // 0.3, which makes 1.05, and the bullet goes although it is hidden. The step of 3 s then
    // passes the 2 s asked first, which must raise no error for an object already gone.
    Clock::SetTimeScale(0.5f);
    Loop::Step(1.5);
    EXPECT_TRUE(bullet);
    Loop::Step(0.6);
    EXPECT_FALSE(bullet);
    Loop::Step(3);
    Clock::SetTimeScale(1);
    EXPECT_EQ(Log(), "");
}

TEST_F(Scene, HiddenGamesStandStillAndKeepTheirSpeed) {
    for (float scale : {0.0f, 1.0f, 2.0f}) {
        Clock::SetTimeScale(scale);
        double start = Clock::Time();
        // A pause must leave the scale alone: after it, a step of 1 s moves the clock by 0, 1 or 2
        // again.
        Loop::Pause(true);
        Loop::Step(1);
        EXPECT_EQ(Clock::Time(), start);
        EXPECT_EQ(Clock::RealFrameTime(), 0) << "fights count it";
        Loop::Pause(false);
        Loop::Step(1);
        EXPECT_DOUBLE_EQ(Clock::Time(), start + scale);
    }
    Clock::SetTimeScale(1);
}

TEST_F(Scene, RoutinesFollowScaledTimeAndEndWithTheirObject) {
    auto& witness = SceneObject::Create("w").Add<Witness>();
    Log();
    witness.StartRoutine(witness.Count(2));
    EXPECT_EQ(Log(), "1") << "the first step is at once";
    Clock::SetTimeScale(0);
    Loop::Step(5);
    Clock::SetTimeScale(1);
    Loop::Step(0.6);
    Loop::Step(0.6);
    EXPECT_EQ(Log(), ".start 2");
    // Ends the wait after "2" and begins Inner, whose Delay(1500) lasts 1.5 s: the next second is
    // too little, the one after it is enough.
    Loop::Step(1.1);
    Loop::Step(1);
    EXPECT_EQ(Log(), "");
    Loop::Step(1);
    Loop::Step(1);
    EXPECT_EQ(Log(), "inner end");
    witness.StartRoutine(witness.Count(9), "count");
    witness.StartRoutine(witness.Count(9), "count");
    witness.StopRoutine("count");
    witness.StartRoutine(witness.Count(9));
    // Hiding ends a routine for good; showing the object again does not resume it. The Log() below
    // drops the "1" that each routine wrote as it began.
    witness.SetActive(false);
    witness.StartRoutine(witness.Count(9));  // nor does it begin on what is hidden
    witness.SetActive(true);
    Log();
    for (int i = 0; i < 3; ++i) Loop::Step(2);
    EXPECT_EQ(Log(), "");
}

TEST_F(Scene, ARepeatedCallComesAgainAfterItHasFailed) {
    auto& witness = SceneObject::Create("w").Add<Witness>();
    std::string errors;
    SetErrorSink([&](const std::string& message) { errors += message; });
    Log();
    witness.Repeat(&witness, &Witness::Fail, 0, 1);
    for (int i = 0; i < 3; ++i) Loop::Step(1);
    SetErrorSink({});
    // Due at 0, 1, 2 and 3 s, hence four calls in three steps, the first of them before OnStart.
    EXPECT_EQ(Log(), "fail .start fail fail fail ");
    EXPECT_NE(errors.find("once more"), errors.npos);
}

// Screens follow the time by it, and come back after hours.
TEST_F(Scene, ARepeatedCallComesAtOnceWhenItsObjectIsShownAgain) {
    auto& witness = SceneObject::Create("w").Add<Witness>();
    // Empties the log first, so it returns only what these frames of 1 s bring, not a call that
    // Repeat itself has made.
    auto calls = [&](int frames) {
        Log();
        for (int i = 0; i < frames; ++i) Loop::Step(1);
        return Log();
    };
    SetErrorSink([](const std::string&) {});
    calls(1);
    witness.Repeat(&witness, &Witness::Fail, 0, 60);
    witness.Repeat(&witness, &Witness::Fail, 0, 60);  // begins anew
    EXPECT_EQ(calls(3), "");
    witness.SetActive(false);
    EXPECT_EQ(calls(90), "");
    witness.SetActive(true);
    // Once shown it calls at once and then waits its 60 s anew, so three frames bring one call.
    // The same holds after the pause below, though only a few seconds have passed since the last
    // call.
    EXPECT_EQ(calls(3), "fail ");
    Loop::Pause(true);
    EXPECT_EQ(calls(3), "");
    Loop::Pause(false);
    EXPECT_EQ(calls(3), "fail ");
    witness.SetActive(false);
    witness.CancelRepeat(&Witness::Fail);
    witness.SetActive(true);
    EXPECT_EQ(calls(90), "");
    witness.SetActive(false);
    witness.Repeat(&witness, &Witness::Fail, 0, 60);
    EXPECT_EQ(calls(3), "");
    witness.SetActive(true);
    // One call comes at once and one 60 s later.
    EXPECT_EQ(calls(61), "fail fail ");
    SetErrorSink({});
}

// A hidden page may go before anybody has seen it, and late answers reach what has gone.
TEST_F(Scene, NothingIsRepeatedForWhatWasNeverShown) {
    auto& page = SceneObject::Create("page");
    page.SetActive(false);
    auto& row = SceneObject::Create("row", page).Add<Witness>();
    auto& late = SceneObject::Create("late", page).Add<Witness>();
    row.Repeat(&row, &Witness::Greet, 0, 60);
    // Neither witness was ever shown, so neither had OnCreate, and so neither gets OnDisable or
    // OnDestroy. The reference late can still be used below because the frame has not ended.
    Destroy(page);
    late.Repeat(&late, &Witness::Greet, 0, 60);
    Loop::Step(1);
    EXPECT_EQ(Log(), "");
}

TEST_F(Scene, ReparentingKeepsThePlacementAsked) {
    auto& parent = SceneObject::Create("parent");
    parent.position = {10, 0, 0};
    parent.rotation = Quat::Euler({0, 90, 0});
    auto& child = SceneObject::Create("child");
    child.position = {1, 2, 3};
    child.SetParent(parent, true);
    EXPECT_LT(Distance(child.WorldPosition(), {1, 2, 3}), 1e-4f);
    // With false the local position stays. It came from the offset (-9, 2, 3), turned by 90
    // degrees, so as a place in the world it is far from (1, 2, 3).
    child.SetParent({}, false);
    EXPECT_GT(Distance(child.WorldPosition(), {1, 2, 3}), 1);
    EXPECT_THROW(parent.SetParent(SceneObject::Create("inner", parent)), InvalidOperationException);
}

// A window whose events a test makes up.
class ToldWindow : public Window {
public:
    // Hands each event over once, so the next frame does not see it again.
    std::vector<InputEvent> PollInput() override { return std::exchange(events, {}); }
    bool BeginFrame() override { return false; }
    void EndFrame() override {}
    Surface& Screen() override { return screen; }
    void Resize(int, int) override {}
    Vec2 DisplaySize() const override { return screen.Size(); }
    void SetTextInput(const Rect*) override {}
    void SetTitle(const std::string&) override {}
    std::vector<InputEvent> events;
    RenderTexture screen{8, 8};
};

// Who fights whom, with every kind of tie that such objects have: to each other, through lists, events and
// callbacks, and steps that wait for something that never comes.
class Duellist : public Component {
    LOCAL_COMPONENT(Duellist, Component)
public:
    Duellist() { ++living; }
    ~Duellist() override { --living; }
    // The ties run both ways: struck holds known, known holds this duellist, and the opponent's
    // event holds it too. Three coroutines begin here that do not end by themselves, two in
    // AwaitStrike and one in WaitForEver.
    void Challenge(Duellist& other) {
        opponent = other;
        known = {Ref<Duellist>(this), Ref<Duellist>(other), std::function<void()>([this] { Cheer(); })};
        other.struck.Add(this, &Duellist::Cheer);
        struck.Add([self = Ref(this), list = known] { self->Cheer(); });
        AwaitStrike(other);
        Start([this]() -> Task<> { co_await AwaitStrike(*opponent); });
        StartRoutine(WaitForEver());
    }
    void Cheer() {}

    static inline int living = 0, ended = 0;
    std::array<char, 10'000> weight{};  // or the memory would hide a few

private:
    // Sits in a coroutine's frame, so its destructor also counts frames that are freed before they
    // reach their end.
    struct Ended {
        ~Ended() { ++ended; }
    };
    // Only the opponent could tell that the strike is over.
    Task<> AwaitStrike(Duellist& other) {
        Ended whenever;
        TaskCompletionSource<> over;
        // Nothing calls afterStrike, so over gets no result. The opponent's list keeps it, and in
        // a ring of ten each one waits through the next.
        other.afterStrike.push_back([over] { over.SetResult(); });
        auto pass = co_await gate.Enter();
        co_await over.GetTask();
    }
    Routine WaitForEver() {
        Ended whenever;
        co_await WaitUntil([self = Ref(this)] { return !self; });
    }

    Ref<Duellist> opponent;
    ValueList known;
    Event<> struck;
    std::vector<std::function<void()>> afterStrike;
    Gate gate;
};

TEST_F(Scene, AHundredOfThemLeaveNothingBehind) {
    size_t afterFirst = 0;
    for (int battle = 0; battle < 100; ++battle) {
        std::vector<Ref<Duellist>> all;
        for (int i = 0; i < 10; ++i) all.push_back(SceneObject::Create("duellist").Add<Duellist>());
        for (size_t i = 0; i < all.size(); ++i) all[i]->Challenge(*all[(i + 1) % all.size()]);
        for (int i = 0; i < 3; ++i) Loop::Step(0.02);
        EXPECT_EQ(Duellist::ended, 0);
        all.clear();
        Loop::ClearScene();
        Loop::Step(301);  // they wait for each other in a circle
        Loop::Step(0.02);
        ASSERT_EQ(Duellist::living, 0) << battle;
        // Three coroutines for each of ten duellists make 30. The count goes back to 0, which the
        // next battle expects before its scene is cleared.
        ASSERT_EQ(std::exchange(Duellist::ended, 0), 30) << battle;
        // Taken after the second battle, so that what is set up once does not count. The other 98
        // may add less than 10'000 bytes, which the weight of a single duellist left over would
        // already reach.
        if (battle == 1) afterFirst = UsedMemory();
    }
    EXPECT_LT(UsedMemory(), afterFirst + 10'000);
    EXPECT_EQ(Log(), "");
}

class Busy : public Component {
    LOCAL_COMPONENT(Busy, Component)
public:
    bool working = true;

protected:
    void OnPause(bool paused) override { g_log += paused ? "pause " : "resume "; }
    bool OnQuit() override { return !working; }
};

TEST_F(Scene, TheWindowPausesTheGameAndAsksBeforeItCloses) {
    ToldWindow window;
    UIScreen::Attach(&window);
    auto& busy = SceneObject::Create("busy").Add<Busy>();
    auto happens = [&](InputKind kind) {
        window.events = {{.kind = kind}};
        Loop::Step(0.01);
    };
    happens(InputKind::Hidden);
    happens(InputKind::Shown);
    EXPECT_EQ(Log(), "pause resume ");
    happens(InputKind::CloseRequest);
    EXPECT_FALSE(UIScreen::CloseRequested()) << "refused";
    busy.working = false;
    // A refused request is not kept: busy no longer objects, yet the window has to ask again.
    EXPECT_FALSE(UIScreen::CloseRequested()) << "and forgotten";
    happens(InputKind::CloseRequest);
    EXPECT_TRUE(UIScreen::CloseRequested());
    // The window is a local, so it must be detached before it goes out of scope.
    UIScreen::Attach(nullptr);
}
