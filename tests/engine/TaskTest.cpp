/*
 * Tasks, timers, the gate and events are tested on a clock that moves only when a test says so.
 * Coroutines and handlers append words to a log, and the tests compare it as a whole, so the order
 * counts as much as the content. Frame stands in for one turn of the main loop, and nothing that
 * waits goes on between two of them.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/core/Cancellation.h"
#include "engine/core/Clock.h"
#include "engine/core/Event.h"
#include "engine/core/Gate.h"
#include "engine/core/Log.h"
#include "engine/core/Task.h"
#include "engine/core/Timer.h"

namespace {

class Tasks : public testing::Test {
protected:
    void SetUp() override {
        Clock::TakeOver(0);
        // The sink holds this fixture, so TearDown has to take it away before the fixture is gone.
        SetErrorSink([this](const std::string& message) { errors.push_back(message); });
    }
    void TearDown() override {
        SetErrorSink({});
        Clock::GiveBack();
    }
    // Moves the clock first, so that timers and delays see the new time. What other threads have
    // handed over comes last.
    void Frame(double seconds) {
        Clock::BeginFrame(seconds);
        Timer::RunDue();
        FinishDelays();
        MainThread::Drain();
    }
    std::vector<std::string> errors;
    std::string log;
};

// Tells in the log when it is freed. The log belongs to the test, since the last entry is written
// by the destructor.
struct Thing : Object {
    explicit Thing(std::string& log) : log(log) {}
    ~Thing() override { log += "gone "; }
    Task<> Work(int64_t wait) {
        co_await Delay(wait);
        log += Alive() ? "alive " : "destroyed but usable ";
        // This write after the wait would go to freed memory if a running task did not keep its
        // object.
        value = 7;
    }
    void Hear(const int& n) { log += "heard " + std::to_string(n) + " "; }
    std::string& log;
    int value = 0;
};

}  // namespace

TEST_F(Tasks, RunAtOnceUpToTheFirstRealWait) {
    // The captures live in the lambda and not in the coroutine, so step has to stay in scope until
    // its tasks have ended. The source is a parameter and is copied into the coroutine.
    auto step = [&](TaskCompletionSource<int> source) -> Task<int> {
        log += "a";
        int n = co_await source.GetTask();
        log += "b";
        co_return n + 1;
    };
    TaskCompletionSource<int> ready, later;
    ready.SetResult(1);
    auto first = Start([&] { return step(ready); });
    EXPECT_EQ(first.Result(), 2);
    auto second = Start([&] { return step(later); });
    EXPECT_FALSE(second.Completed());
    // After the join the result is certainly set, so what still holds the task back is the missing
    // turn of the main thread.
    std::thread([later] { later.SetResult(5); }).join();
    EXPECT_FALSE(second.Completed()) << "completes on the main thread only";
    Frame(0.01);
    EXPECT_EQ(second.Result(), 6);
    EXPECT_EQ(log, "abab");
}

TEST_F(Tasks, TheNextFrameIsNeverThisOne) {
    Clock::BeginFrame(0.01);
    Task<> asked = NextFrameTask();  // as a handler of input does
    FinishDelays();
    EXPECT_FALSE(asked.Completed());
    // No time passes here, which shows that frames are counted and not seconds.
    Frame(0);
    EXPECT_TRUE(asked.Completed());
}

TEST_F(Tasks, AWaitEndsEarlyWhenItIsCancelled) {
    CancellationSource skip;
    // Delays are in milliseconds: the frame of 0.2 s ends the one of 100 and leaves the one of
    // 1000 waiting.
    Task<> brief = Delay(100, skip.Token()), lasting = Delay(1000, skip.Token());
    Frame(0.2);
    EXPECT_TRUE(brief.Completed() && !brief.Failed());
    EXPECT_FALSE(lasting.Completed());
    skip.Cancel();
    EXPECT_THROW(lasting.Result(), TaskCanceledException);
    // A token that is already cancelled ends a new wait at once.
    EXPECT_THROW(Delay(1000, skip.Token()).Result(), TaskCanceledException);
    Frame(2);
    EXPECT_FALSE(Delay(5, CancellationToken()).Completed());
}

TEST_F(Tasks, AFailureNobodyAwaitsIsLogged) {
    auto fail = [](int64_t wait) -> Task<> {
        co_await Delay(wait);
        throw Exception("broken");
    };
    // A wait of 0 does not suspend, so the failure happens within the call, and dropping the task
    // logs it without a frame.
    fail(0);
    EXPECT_EQ(errors, std::vector<std::string>{"broken"});
    auto kept = fail(5);
    Frame(0.01);
    EXPECT_THROW(kept.Result(), Exception);
    // Letting go of the task is the moment when an unseen failure would be logged, but Result has
    // already shown this one.
    kept = {};
    EXPECT_EQ(errors.size(), 1u) << "a failure that was seen is not logged";
}

TEST_F(Tasks, AnObjectsMemoryOutlivesItsRunningTask) {
    auto* thing = new Thing(log);
    Ref<Thing> ref(thing);
    thing->Work(20);
    Destroy(*thing);
    // To a Ref the object is gone from Destroy on, although its memory has to stay until Work has
    // ended.
    EXPECT_FALSE(ref);
    EXPECT_THROW(ref->value = 1, NullReferenceException);
    FreeDestroyed();
    EXPECT_EQ(log, "");
    Frame(0.03);
    FreeDestroyed();
    EXPECT_EQ(log, "destroyed but usable gone ");
}

TEST_F(Tasks, TheGateLetsOneThroughInOrder) {
    Gate gate;
    auto step = [&](std::string name, int64_t wait) -> Task<> {
        auto pass = co_await gate.Enter();
        log += name + "(";
        co_await Delay(wait);
        log += ")";
        // Leaves by an exception while it holds the pass, and c can enter only if unwinding gives
        // the pass back.
        if (name == "b") throw Exception("the gate opens on this way out too");
    };
    step("a", 10);
    step("b", 10);
    // Its own wait is 0, but it still has to queue behind a and b.
    step("c", 0);
    EXPECT_EQ(log, "a(");
    for (int i = 0; i < 4; ++i) Frame(0.02);
    EXPECT_EQ(log, "a()b()c()");
    EXPECT_FALSE(gate.Taken());
}

TEST_F(Tasks, TimersFollowTheClockAndStop) {
    int once = 0, often = 0;
    Timer a(50, [&] { ++once; }), b(
                                      20, [&] { ++often; }, true);
    Frame(0.045);
    EXPECT_EQ(once, 0);
    // Both turns, at 20 and 40 ms, fall into the one frame of 45 ms, and neither is lost.
    EXPECT_EQ(often, 2);
    b.Stop();
    Frame(1);
    EXPECT_EQ(once, 1);
    EXPECT_EQ(often, 2);
    EXPECT_FALSE(a.Running());
}

TEST_F(Tasks, HandlersMayComeAndGoWhileAnEventIsRaised) {
    Event<int> event;
    auto* thing = new Thing(log);
    event.Add(thing, &Thing::Hear);
    event.Add([&](const int& n) {
        // Removes a handler in the middle of the round. The list was copied before, so the third
        // entry is still called.
        event.Remove(thing, &Thing::Hear);
        log += "last " + std::to_string(n) + " ";
    });
    event.Add(thing, &Thing::Hear);
    event.Raise(1);
    EXPECT_EQ(log, "heard 1 last 1 heard 1 ") << "the snapshot is told in full";
    log.clear();
    Destroy(*thing);
    // A registration is left, but its object is destroyed and gets passed over.
    event.Raise(2);
    EXPECT_EQ(log, "last 2 ");
    FreeDestroyed();
}
