// A monster on the player's isle. It quarrels with those of the other side, for the look of it: nothing of
// that counts anywhere.
//
// While the player is at home a state machine leads it, from its choice of an enemy to its own end
// (BattleStates.h).
#pragma once

#include <array>
#include <optional>

#include "engine/core/Event.h"
#include "framework/FiniteStateMachine.h"
#include "framework/Names.h"

class UserMonsterDataModel;

class MainSceneBattle : public ZVBehaviour {
    COMPONENT(MainSceneBattle, ZVBehaviour)

public:
    // The sides, which are tags. Only enemies are ever hurt.
    static constexpr const char *kPlayer = "Player", *kEnemy = "Enemy";
    bool CompareTag(std::string_view tag) const { return Holder().tag == tag; }

    // Puts its model there, in the size of the isle, and gives it the plain attack that it has in battles. A
    // guest first walks to its place.
    void Settle(Vec3 from, Vec3 place, const UserMonsterDataModel& monster);
    bool HasCome() const { return bool(_fsm->State()); }

    // ---- its attack
    float AttackDistance = 1;  // how far it reaches
    float AttackSpeed = 1;     // blows a second
    float AttackInterval() const { return 1 / AttackSpeed; }
    float AttackCd = 0;               // seconds until it can strike again
    std::string HitEffectName = "0";  // none
    bool Reaches(const MainSceneBattle& other) const;
    // The blow lands a moment later.
    void Strike(Ref<MainSceneBattle> enemy);

    // ---- harm
    int Hp() const { return _hp; }
    void Injured();  // one blow
    Event<> Die;

    // ---- ways. These take a frame's step, and say whether it has arrived.
    bool TurnTo(Vec3 target);
    bool WalkTo(Vec3 target, float speed);  // units a second
    void Stand();
    float MoveSpeed() const { return 75 * _moveSpeed; }  // when it charges
    // Whether that one may join the fight against it; two at a time are enough.
    bool Admits(MainSceneBattle& opponent);
    // Where it can strike that one from, without standing in somebody else; none when there is no room.
    std::optional<Vec3> SpotBeside(const MainSceneBattle& enemy) const;
    // There is nobody to fight, or there is again.
    virtual void OnRest(bool /*rests*/) {}

protected:
    static constexpr float kSize = 2;  // beside the cottage, a monster is a giant
    static constexpr Vec3 kToPlayer{0, 0, -1000};

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

    Vec3 _place;  // where it belongs

private:
    Vec3 Middle() const { return Holder().position + Vec3{0, 0.3f * kSize, 0}; }
    Routine Land(Ref<MainSceneBattle> enemy);

    Ref<FSM::FiniteStateMachine> _fsm;
    int _hp = 5;
    float _moveSpeed = 0;  // as the tables have it
    std::string _action = "Atk_1", _shot;
    Vec3 _goal;            // where it stands, or will in a moment
    float _heading = 180;  // degrees; it faces the player
    std::array<Ref<MainSceneBattle>, 2> _opponents;
};
