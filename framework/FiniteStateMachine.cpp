/*
 * Runs one state at a time. Start enters the first, each StateUpdate runs the current one and then
 * may move on to the next, and Terminate ends the machine for good, since a second Start throws.
 */
#include "framework/FiniteStateMachine.h"

namespace Zavel::FSM {

static void RequireState(const std::shared_ptr<IState>& state) {
    if (!state) throw ArgumentNullException("state");
}

FiniteStateMachine::FiniteStateMachine(Ref<ZVBehaviour> host, std::shared_ptr<IState> state)
    : FiniteStateMachine(std::move(host)) {
    // StateBegin of the first state thus runs inside the constructor.
    Start(std::move(state));
}

void FiniteStateMachine::Start(std::shared_ptr<IState> state) {
    RequireState(state);
    if (_isStarted) throw ArgumentException("狀態機已啟動");
    _isStarted = true;
    _state = state;
    state->StateBegin();
}

void FiniteStateMachine::StateUpdate() {
    // Holds the state while it runs: its own hooks may end the machine.
    auto state = _state;
    if (!state) return;
    state->StateUpdate();
    // Each hook may call Terminate, so this is checked again after each; otherwise a new state
    // would begin in an ended machine.
    if (_isTerminated) return;
    // A state set by StateTransfer goes first, and Transfer isn't asked then.
    auto next = _insertState ? _insertState : state->Transfer();
    if (!next || _isTerminated) return;
    state->StateEnd();
    if (_isTerminated) return;
    _state = next;
    next->StateBegin();
    _insertState = nullptr;
}

void FiniteStateMachine::StateTransfer(std::shared_ptr<IState> state) {
    RequireState(state);
    // Only noted until the next change in StateUpdate; a later call replaces it.
    _insertState = std::move(state);
}

void FiniteStateMachine::Terminate(bool isPlayerEnd) {
    // Throws before Start and after an earlier Terminate, as there is no state then.
    RequireState(_state);
    if (isPlayerEnd) _state->StateEnd();
    _state = nullptr;
    _isTerminated = true;
}

}  // namespace Zavel::FSM
