// Drives a character through its states: the owner calls StateUpdate once a frame. The current state runs its
// update and then names its successor, or none to stay; a transfer asked for from outside goes first.
#pragma once

#include <memory>

#include "framework/ServiceHost.h"

namespace Zavel::FSM {

class IState {
public:
    virtual ~IState() = default;
    virtual void StateBegin() = 0;
    virtual void StateUpdate() = 0;
    virtual void StateEnd() = 0;
    virtual std::shared_ptr<IState> Transfer() = 0;
};

class StateBase : public IState {};

class FiniteStateMachine : public ControllerBase {
public:
    explicit FiniteStateMachine(Ref<ZVBehaviour> host) : ControllerBase(std::move(host)) {}
    FiniteStateMachine(Ref<ZVBehaviour> host, std::shared_ptr<IState> state);

    const std::shared_ptr<IState>& State() const { return _state; }
    // Once in the machine's life; later calls raise ArgumentException.
    void Start(std::shared_ptr<IState> state);
    void StateUpdate();
    // At the end of the next update. A later call before it counts instead; one made while states change
    // hands is lost.
    void StateTransfer(std::shared_ptr<IState> state);
    // For good. The current state hears of its end only when asked for.
    void Terminate(bool isPlayerEnd);

protected:
    void Initialize() override {}

private:
    std::shared_ptr<IState> _state, _insertState;
    bool _isStarted = false, _isTerminated = false;
};

}  // namespace Zavel::FSM
