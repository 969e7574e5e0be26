/*
 * Drives a fighter through states that act in StateUpdate and name their successor in Transfer,
 * where an empty pointer means to stay. Searching leads to walking, and walking and striking
 * alternate until the enemy is beaten; a pause then leads back to the search. DieState names no
 * successor and ends by destroying the object.
 */
#include "home/BattleStates.h"

#include "engine/core/Clock.h"
#include "engine/world/Animator.h"
#include "engine/world/ModelRenderer.h"
#include "home/MainSceneManager.h"

using State = std::shared_ptr<FSM::IState>;

// A missing enemy counts as beaten, so after false the reference may be followed.
static bool IsBeaten(const Ref<MainSceneBattle>& enemy) { return !enemy || enemy->Hp() < 1; }

void SelectEnemyState::StateUpdate() {
    auto& scene = *MainSceneManager::Instance();
    auto nearest = MainSceneManager::Nearest(
        m_This.CompareTag(MainSceneBattle::kPlayer) ? scene.Enemys() : scene.Players(),
        m_This.Holder().position);
    if (nearest && nearest->Admits(m_This)) _enemy = nearest;
}
State SelectEnemyState::Transfer() { return _enemy ? std::make_shared<MoveState>(m_This, _enemy) : State(); }

void MoveState::StateBegin() {
    Vec3 here = m_This.Holder().position;
    _spot = m_Enemy ? m_This.SpotBeside(*m_Enemy).value_or(here) : here;
}
// The enemy may have gone on meanwhile.
State MoveState::Transfer() {
    // Must come first, as the lines below follow the reference. AttackState then does the pause
    // over the beaten enemy.
    if (IsBeaten(m_Enemy)) return std::make_shared<AttackState>(m_This, m_Enemy);
    if (!_isMoveEnd) return {};
    // A new MoveState picks its spot afresh from where the enemy is now.
    if (!m_This.Reaches(*m_Enemy)) return std::make_shared<MoveState>(m_This, m_Enemy);
    return m_This.AttackCd > 0 ? State() : std::make_shared<AttackState>(m_This, m_Enemy);
}

void AttackState::StateUpdate() {
    if (IsBeaten(m_Enemy))
        _paused += Clock::FrameTime();
    else if (m_This.AttackCd > 0 || !m_This.Reaches(*m_Enemy))
        _toMove = true;
    else if (m_This.TurnTo(m_Enemy->Holder().position))
        m_This.Strike(m_Enemy);
}
State AttackState::Transfer() {
    constexpr float kPause = 1;
    if (_paused >= kPause) return std::make_shared<SelectEnemyState>(m_This);
    return _toMove ? std::make_shared<MoveState>(m_This, m_Enemy) : State();
}

void DieState::StateBegin() {
    MainSceneManager::Instance()->RemoveEnemy(m_This);
    m_This.Holder().Get<Animator>()->SetTrigger("Die");
}
void DieState::StateUpdate() {
    constexpr float kLies = 1, kFades = 2;  // seconds
    // True only up to the frame that crosses the first second, so one successor is created. The
    // fade is 0.5 at 2 seconds and complete at 3.
    bool lay = _seconds < kLies;
    _seconds += Clock::FrameTime();
    if (_seconds < kLies) return;
    if (lay) MainSceneManager::Instance()->CreateEnemyObject();
    float gone = (_seconds - kLies) / kFades;
    for (auto& part : m_This.Holder().GetAll<ModelRenderer>()) part->SetFloat("_Dissovle_Value", gone);
    if (gone >= 1) Destroy(m_This.Holder());
}
