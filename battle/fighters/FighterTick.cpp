// What a fighter does from one step of the battle to the next, and the queue of its skills.
#include "battle/fighters/BattleError.h"
#include "battle/fighters/KivoCommon.h"
#include "battle/skills/KivoSkillManager.h"
#include "engine/world/Animator.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/NavAgent.h"

static constexpr char kClass[] = "KivoRoleObject";

// ---------------------------------------------------------------- a step of the living

void KivoRoleObject::Refresh() {
    Guarded(kClass, "Refresh", [this] {
        ++_ActionCount;
        _SufferControl.Refresh();
        RunTimeTrigger();
        SkillSequenceControl();
        // Step sends a fighter here unless its status equals Dead, so this catches a death that
        // came in the lines above. Going on would set it back to Idle.
        if (_STATUS >= Dead) return Stand();
        ObeyStatus();
        // Settled afresh in each step: Idle stays unless a cast or Approach overwrites it. Casting
        // marks just the step in which a cast begins, since PlaySkill answers false while one is
        // under way.
        _STATUS = Idle;
        if (!FindEnemy()) return Stand();
        if (PlaySkill()) {
            _Animator->SetBool("Move", false);
            _STATUS = Casting;
            if (_EmenyObject) Face(_EmenyObject->Position());
            return;
        }
        // With more reach it fights from wherever it stands.
        constexpr float kAnywhere = 9999;
        const auto& buffs = _SufferControl._QualitySuffer;
        bool anywhere = std::any_of(buffs.begin(), buffs.end(), [](auto& buff) {
            return buff->_SkillObject->_PurposeType == Purpose::Reach;
        });
        // With a _MinATKScope of 3 and a target 50 away it walks; under a Reach buff 50 lies
        // within 3 + 9999, and it stands.
        if (KivoScope::Distance(Position(), *_EmenyObject) <= _MinATKScope + (anywhere ? kAnywhere : 0))
            return Stand();
        Approach();
    });
}

// Halts what an earlier step set going. Move asks CanChangeAction again for itself, so it doesn't
// resume the agent in the same step.
void KivoRoleObject::ObeyStatus() {
    const StatusControl& status = _SufferControl._StatusBuffer;
    if (!status.CanChangeAction() && _NavMeshAgent->Enabled()) _NavMeshAgent->Stop();
    if (!status.CanChangeMove()) _Animator->SetBool("Move", false);
}

// Keeps its target until that is gone or can't be targeted, even if another comes nearer;
// SeekEnemy searches in any case.
bool KivoRoleObject::FindEnemy() {
    if (!_EmenyObject || !_EmenyObject->CanTarget())
        _EmenyObject = KivoCommon::_KivoScope->SearchNearEnemy(Position(), _TeamType);
    return bool(_EmenyObject);
}

void KivoRoleObject::SeekEnemy() {
    _EmenyObject = KivoCommon::_KivoScope->SearchNearEnemy(Position(), _TeamType);
    if (_EmenyObject && _STATUS < Dead) Face(_EmenyObject->Position());
}

void KivoRoleObject::Stand() {
    if (_NavMeshAgent->Enabled()) _NavMeshAgent->Stop();
    _Animator->SetBool("Move", false);
}

// Who stands is in the way of others, and the hole that this cuts into the ground must close before the
// fighter itself can walk there: one thing in a step.
void KivoRoleObject::Approach() {
    _STATUS = Moving;
    // After a cast the obstacle is on and the agent off, so the first step clears the obstacle,
    // the second enables the agent and the third walks.
    if (_NavMeshObstacle->Enabled())
        _NavMeshObstacle->SetEnabled(false);
    else if (_NavMeshAgent->Enabled())
        Move();
    else
        _NavMeshAgent->SetEnabled(true);
}

void KivoRoleObject::Move() {
    constexpr float kSpeed = 50;  // units a second for each point of the stat
    Guarded(kClass, "Move", [&] {
        if (!_SufferControl._StatusBuffer.CanChangeAction()) return;
        if (_EmenyObject == this) SeekEnemy();  // it had helped itself
        if (!_EmenyObject) return;
        _NavMeshAgent->speed = _SufferControl.CompileMS() * kSpeed;
        // Measured again because SeekEnemy may just have changed the target. Reach plays no part
        // here.
        if (KivoScope::Distance(Position(), *_EmenyObject) <= _MinATKScope) return;
        _Animator->SetBool("Move", true);
        // The target moves too, so the destination is renewed in each step of walking; Resume
        // lifts the halt that Stand or ObeyStatus made.
        _NavMeshAgent->SetDestination(_EmenyObject->Position());
        _NavMeshAgent->Resume();
    });
}

// ---------------------------------------------------------------- the queue of its skills

bool KivoRoleObject::IsQueued(int skillId) const {
    return std::any_of(_SkillManagerPlayTemp.begin(), _SkillManagerPlayTemp.end(),
                       [&](auto& skill) { return skill->Skill()._SkillId == skillId; });
}

void KivoRoleObject::Queue(const std::shared_ptr<KivoSkillManager>& skill) {
    // A skill that stays ready is offered again step after step; without this test it would pile
    // up in the queue. The id counts, not the object.
    if (IsQueued(skill->Skill()._SkillId)) return;
    _SkillManagerPlayTemp.push_back(skill);
    if (skill->Skill()._SkillType != KivoSkillObject::Manual) return;
    skill->_MasterSkill->_CycleCount = 0;
    ResetPercent();
}

void KivoRoleObject::SkillSequenceControl() {
    Guarded(kClass, "SkillSequenceControl", [this] {
        // The player's Manual skills wait for AddVocationSkillToPlay unless _SkillAuto is on; the
        // other side's are queued as soon as they can hit.
        bool fires = _TeamType != 0 || KivoCommon::_SkillAuto;
        for (auto& skill : SkillList(_RoleSkillManager))
            if (skill->CanHit() && (fires || skill->Skill()._SkillType != KivoSkillObject::Manual))
                Queue(skill);
    });
}

void KivoRoleObject::AddVocationSkillToPlay() {
    for (auto& skill : SkillList(_RoleSkillManager))
        if (skill->Skill()._SkillType == KivoSkillObject::Manual) Queue(skill);
}

bool KivoRoleObject::CheckVocationSkillOnPlay() const {
    return std::any_of(_SkillManagerPlayTemp.begin(), _SkillManagerPlayTemp.end(),
                       [](auto& skill) { return skill->Skill()._SkillType == KivoSkillObject::Manual; });
}

// By kind, as the status allows; of one kind the last in the queue.
std::shared_ptr<KivoSkillManager> KivoRoleObject::ChooseSkill() {
    using enum KivoSkillObject::Type;
    const StatusControl& status = _SufferControl._StatusBuffer;
    std::vector<int> kinds;
    // The order is the precedence. Under any status but Free and Restricted the list stays empty
    // and nothing is chosen.
    if (status.CanAttack() == StatusControl::Free) kinds = {FollowUp, Manual, Cyclic, NormalAttack};
    if (status.CanAttack() == StatusControl::Restricted) kinds = {FollowUp, NormalAttack};
    for (int kind : kinds) {
        auto last = std::find_if(_SkillManagerPlayTemp.rbegin(), _SkillManagerPlayTemp.rend(),
                                 [&](auto& skill) { return skill->Skill()._SkillType == kind; });
        if (last == _SkillManagerPlayTemp.rend()) continue;
        const KivoSkillObject& skill = (*last)->Skill();
        // Without a target for the last of this kind the next kind has its turn; earlier entries
        // of the same kind aren't tried.
        if (!KivoCommon::_KivoScope->CanSelectEnemy(*this, skill)) continue;
        // Who hides doesn't give itself away.
        bool hides = kind == FollowUp && status.Purpose() == Purpose::Hidden &&
                     skill._PurposeType == Purpose::BrokenArmour;
        // Hiding ends the whole choice instead of passing on to the next kind, so no normal attack
        // takes the place of the one held back.
        return hides ? nullptr : *last;
    }
    return nullptr;
}

bool KivoRoleObject::PlaySkill() {
    // One cast at a time, and none while effects of this fighter are still in flight.
    if (_NowPlaySkillManager || _SkillManagerPlayTemp.empty() ||
        KivoCommon::_FlyEffectControl.CountRoleEffect(*this) > 0)
        return false;
    auto skill = ChooseSkill();
    if (!skill) return false;
    // The agent goes off before the obstacle comes on, so the two are never on together; Approach
    // undoes this in the opposite order.
    _NavMeshAgent->SetEnabled(false);
    _NavMeshObstacle->SetEnabled(true);
    // Set before CallFire, so that a RemoveSkillById during the call can still clear it. The local
    // pointer keeps the skill alive for the test below.
    _NowPlaySkillManager = skill;
    skill->CallFire();
    // One that was refused never ends, and would keep all others back.
    if (skill->_MasterSkill->_StatusType == RoleSkill::Counting) _NowPlaySkillManager = nullptr;
    return true;
}

void KivoRoleObject::ActionControl(int actionTime, const std::string& actionName) {
    _ActionCloseTime = actionTime;
    // Refresh adds one in each step, so this counts the steps since the action began.
    _ActionCount = 0;
    if (_Animator) _Animator->SetTrigger(actionName);
}

static auto WithId(int skillId) {
    return [skillId](const std::shared_ptr<KivoSkillManager>& skill) {
        return skill->Skill()._SkillId == skillId;
    };
}

void KivoRoleObject::AddSubPlaySkillById(int skillId, int removeId, int skillLevel) {
    auto skill = std::make_shared<KivoSkillManager>();
    skill->StartSet(*this, skillId, skillLevel);
    if (!skill->_MasterSkill || IsQueued(skillId)) return;
    // In front, because ChooseSkill takes the last of a kind: those already waiting go first.
    _SkillManagerPlayTemp.insert(_SkillManagerPlayTemp.begin(), skill);
    // The new object replaces the known one of the same id, and with it the level. removeId leaves
    // only the queue and stays known.
    std::erase_if(_RoleSkillManager, WithId(skillId));
    _RoleSkillManager.push_back(std::move(skill));
    std::erase_if(_SkillManagerPlayTemp, WithId(removeId));
}

static void RemoveFirst(KivoRoleObject::SkillList& skills, int skillId) {
    auto found = std::find_if(skills.begin(), skills.end(), WithId(skillId));
    if (found != skills.end()) skills.erase(found);
}
void KivoRoleObject::RemoveSkillById(int skillId) {
    RemoveFirst(_RoleSkillManager, skillId);
    RemoveFirst(_SkillManagerPlayTemp, skillId);
    // PlaySkill starts nothing while this is set, so a removed skill must not stay here.
    if (_NowPlaySkillManager && _NowPlaySkillManager->Skill()._SkillId == skillId)
        _NowPlaySkillManager = nullptr;
}
void KivoRoleObject::RemovePlaySkillById(int skillId) { RemoveFirst(_SkillManagerPlayTemp, skillId); }

void KivoRoleObject::RefreshSkillTrigger(int triggerFunc) {
    for (auto& skill : _RoleSkillManager)
        if (skill->Skill()._TriggerFunc == triggerFunc) skill->_MasterSkill->_CycleCount = 0;
}

// ---------------------------------------------------------------- death and return

void KivoRoleObject::DieControl() {
    // Dissolving starts in step 67 and adds 0.06 a step: 16 steps give 0.96, the 17th 1.02, so the
    // model vanishes in step 83. Skills are still driven until step 210.
    constexpr int kLast = 210, kDissolves = 67;  // steps
    if (_STATUS != Dead || _DieCount >= kLast) return;
    Guarded(kClass, "DieControl", [&] {
        if (HP() > 0) SetHP(0);
        ++_DieCount;
        // What it had begun to cast still ends.
        for (auto& skill : SkillList(_RoleSkillManager)) skill->SkillTriggerControl(KivoSkillObject::Time);
        if (_VFX) _VFX->SetActive(false);
        _NavMeshAgent->SetEnabled(false);
        _NavMeshObstacle->SetEnabled(false);
        SetMaterial("_Dissolve", 1);
        if (_DieCount >= kDissolves) Dissolve();
    });
}

void KivoRoleObject::Dissolve() {
    constexpr float kInStep = 0.06f;
    _DieValue += kInStep;
    SetMaterial("_Dissovle_Value", _DieValue);
    // _IsDieValue lets the hiding and the soul ball happen once, though Dissolve goes on being
    // called.
    if (_IsDieValue || _DieValue < 1) return;
    _IsDieValue = true;
    _ThisObject->SetActive(false);
    if (_TeamType == 0) return;
    if (int ball = KivoCommon::TrySoulBall()) KivoCommon::CreateSoulBall(ball, Position());
}

void KivoRoleObject::ResurrectionMonster(int64_t hp) {
    SetMaterial("_Dissolve", 0);
    // The name must match the one in Dissolve letter for letter.
    SetMaterial("_Dissovle_Value", 0);
    // From -300, a gift of 500 gives 500, not 200; SetHP still caps it.
    SetHP(std::max<int64_t>(HP(), 0) + hp);  // blows may have gone on falling on the dead
    _STATUS = Idle;
    // Left as they were, these would cut the next death short: at 210 DieControl returns at once,
    // and a set _IsDieValue keeps the model visible.
    _DieCount = 0;
    _DieValue = 0;
    _IsDieValue = false;
    _Animator->SetTrigger("Atk_0");
    _Animator->SetBool("Idle", true);
    _ThisObject->SetActive(true);
    if (_VFX) _VFX->SetActive(true);
    _NavMeshAgent->SetEnabled(true);
}
