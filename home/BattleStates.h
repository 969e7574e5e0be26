// What a monster of the isle does one after the other: it looks for an enemy, goes there, strikes until one
// of them falls, and in the end dies.
#pragma once

#include "home/MainSceneBattle.h"

// Each names only the hooks it needs.
class IsleState : public FSM::StateBase {
public:
    explicit IsleState(MainSceneBattle& self) : m_This(self) {}
    void StateBegin() override {}
    void StateUpdate() override {}
    void StateEnd() override {}
    std::shared_ptr<FSM::IState> Transfer() override { return {}; }

protected:
    MainSceneBattle& m_This;
};

// The nearest of the other side that isn't beaten; until there is one it rests.
class SelectEnemyState : public IsleState {
public:
    using IsleState::IsleState;
    void StateBegin() override { m_This.OnRest(true); }
    void StateUpdate() override;
    void StateEnd() override { m_This.OnRest(false); }
    std::shared_ptr<FSM::IState> Transfer() override;

private:
    Ref<MainSceneBattle> _enemy;
};

// Until it reaches the enemy and can strike.
class MoveState : public IsleState {
public:
    MoveState(MainSceneBattle& self, Ref<MainSceneBattle> enemy)
        : IsleState(self), m_Enemy(std::move(enemy)) {}
    void StateBegin() override;
    void StateUpdate() override { _isMoveEnd = m_This.WalkTo(_spot, m_This.MoveSpeed()); }
    void StateEnd() override { m_This.Stand(); }
    std::shared_ptr<FSM::IState> Transfer() override;

private:
    Ref<MainSceneBattle> m_Enemy;
    Vec3 _spot;
    bool _isMoveEnd = false;
};

// One blow. Over a beaten enemy it pauses for a moment.
class AttackState : public IsleState {
public:
    AttackState(MainSceneBattle& self, Ref<MainSceneBattle> enemy)
        : IsleState(self), m_Enemy(std::move(enemy)) {}
    void StateUpdate() override;
    std::shared_ptr<FSM::IState> Transfer() override;

private:
    Ref<MainSceneBattle> m_Enemy;
    float _paused = 0;  // seconds
    bool _toMove = false;
};

// It lies there, then it fades while the next guest comes.
class DieState : public IsleState {
public:
    using IsleState::IsleState;
    void StateBegin() override;
    void StateUpdate() override;

private:
    float _seconds = 0;
};
