/*
 * Runs a FiniteStateMachine over scripted states that share one log, and compares what they wrote.
 * A state writes "+a" when it begins, "a" when it is updated and "-a" when it ends, so the string
 * shows both the calls and their order. The machine asks a state where to go through Transfer,
 * while StateTransfer and Terminate act on it from outside.
 */
#include <gtest/gtest.h>

#include "framework/FiniteStateMachine.h"

using namespace Zavel::FSM;

namespace {

// Writes down what it is told, and hands over to `next`.
struct Step : StateBase {
    Step(std::string& log, char name) : log(log), name(name) {}
    void StateBegin() override { log += {'+', name}; }
    void StateUpdate() override {
        log += name;
        if (during) during();
    }
    void StateEnd() override { log += {'-', name}; }
    std::shared_ptr<IState> Transfer() override { return next; }
    std::string& log;
    char name;
    std::shared_ptr<IState> next;
    std::function<void()> during;
};

struct Machine : testing::Test {
    std::string log;
    std::shared_ptr<Step> a = std::make_shared<Step>(log, 'a'), b = std::make_shared<Step>(log, 'b'),
                          c = std::make_shared<Step>(log, 'c');
    SceneObject& holder = SceneObject::Create("character");
    Zavel::ZVBehaviour& host = holder.Add<Zavel::ZVBehaviour>();
    FiniteStateMachine& machine = host.AddController<FiniteStateMachine>(host);
    ~Machine() override {
        // States that name each other as next form a cycle of shared pointers, which would keep
        // both alive.
        a->next = b->next = nullptr;
        Destroy(holder);
        FreeDestroyed();
    }
};

}  // namespace

TEST_F(Machine, FollowsItsStatesAndRequestsFromOutside) {
    // Nothing has started yet, so this update leaves no mark in the log.
    machine.StateUpdate();
    machine.Start(a);
    machine.StateUpdate();
    a->next = b;
    machine.StateUpdate();
    // Begin, two updates, and then in the third one "a" ends and "b" begins; "b" gets its own
    // first update a turn later.
    EXPECT_EQ(log, "+aaa-a+b");

    log.clear();
    b->next = a;
    machine.StateTransfer(a);
    // The later request replaces the earlier one, and also goes before the `next` of the state
    // itself.
    machine.StateTransfer(c);
    machine.StateUpdate();
    machine.StateUpdate();
    EXPECT_EQ(log, "b-b+cc");
    EXPECT_THROW(machine.Start(a), ArgumentException);
}

TEST_F(Machine, EndsForGoodEvenFromWithinAState) {
    EXPECT_THROW(machine.Terminate(true), ArgumentNullException);
    machine.Start(a);
    a->next = b;
    // The state ends the machine in the middle of its own update, so `next` is not followed and no
    // "-a" is written.
    a->during = [this] { machine.Terminate(false); };
    machine.StateUpdate();
    machine.StateUpdate();
    EXPECT_EQ(log, "+aa");
    EXPECT_FALSE(machine.State());
    EXPECT_THROW(machine.Start(a), ArgumentException);
}
