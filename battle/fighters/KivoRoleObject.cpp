/*
 * Builds a fighter and passes on to its skills what befalls it. StartSet ties its controls, takes
 * over the model and adds the skills; AddValue then scales the values and adds the skills of the
 * suit. In battle the Run...Trigger methods charge those skills whose trigger matches, while
 * RunTimeTrigger drives them all. The setters of its values raise events on a change, so whoever
 * shows them needn't ask.
 */
#include "battle/fighters/KivoRoleObject.h"

#include "battle/fighters/BattleError.h"
#include "battle/fighters/KivoCommon.h"
#include "battle/skills/KivoSkillManager.h"
#include "engine/core/Number.h"
#include "engine/world/Animator.h"
#include "engine/world/Collider.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/NavAgent.h"

static constexpr char kClass[] = "KivoRoleObject";

// Each has its own luck; the clock would give all of a battle the same.
KivoRoleObject::KivoRoleObject() : _Random(uint64_t(Random::Shared().Range(0, INT32_MAX))) {}
KivoRoleObject::~KivoRoleObject() = default;

// ---------------------------------------------------------------- what is left of it

// When a buff ends that had raised the most, it may have more; then nothing adds to that, nor takes it away.
void KivoRoleObject::SetHP(int64_t value) {
    // With a maximum of 1000 and 1200 left, 1300 becomes 1200, while a blow down to 1100 goes
    // through and makes 1100 the new cap. There is no lower bound: values below zero stay.
    value = std::min(value, std::max(_HPMax, _hp));
    if (std::exchange(_hp, value) != value) HpChanged(*this, Zavel::Events::ValueChangeEventArgs(value));
}

void KivoRoleObject::SetSV(int value) {
    if (std::exchange(_sv, value) != value) SvChanged(*this, Zavel::Events::ValueChangeEventArgs(value));
}

void KivoRoleObject::SetPercent(float value) {
    // Raised on arriving at exactly 1; setting 1 again is silent.
    if (std::exchange(_percent, value) != value && value == 1) SkillCompleted(*this);
}

// ---------------------------------------------------------------- before the fight

void KivoRoleObject::StartSet(Ref<SceneObject> model) {
    Guarded(kClass, "StartSet", [&] {
        // The controls come before the skills because AddSkill reads their _RoleAR.
        _SufferControl.StartSet(*this);
        _StrengthenControl.StartSet(*this);
        _EquipmentControl.StartSet(*this);
        _EquipmentsuitControl.StartSet(*this);
        TakeBody(*model);
        for (int i = 0; i < kSkills; ++i)
            if (_SkillId[i] != 0) AddSkill(_SkillId[i], _SkillLevel[i]);
    });
}

// Both sides meet in the middle, often with the same kinds of monsters: light and shadow tell whose each is.
static void ShowSide(const KivoRoleObject& fighter) {
    constexpr Color kOurs{0.05f, 0.45f, 1, 0.75f}, kTheirs{0.95f, 0.1f, 0.05f, 0.75f};
    constexpr float kWider = 1.35f;
    const Color& side = fighter._TeamType == 0 ? kOurs : kTheirs;
    for (auto& renderer : fighter._Renderers) renderer->OwnMaterial().Set("_Rim_Color", side);
    auto shadow = fighter._ThisObject->Get<GroundShadow>();
    // A shadow that has the colour has been widened too. Without this, taking the same body again
    // would make a radius of 1 grow to 1.35 and then 1.82.
    if (!shadow || shadow->color == side) return;
    shadow->color = side;
    shadow->radius *= kWider;
}

// Adds only the parts that the model lacks, so its own collider, agent and obstacle keep their
// measures. _TeamType must be set before, since ShowSide reads it.
void KivoRoleObject::TakeBody(SceneObject& model, float radius, float height) {
    Vec3 middle{0, height / 2, 0};
    _ThisObject = &model;
    if (!model.Get<Collider>()) {
        auto& capsule = model.Add<CapsuleCollider>();
        capsule.isTrigger = true;
        capsule.center = middle;
        capsule.radius = radius;
        capsule.height = height;
    }
    _Collider = model.Get<Collider>();
    if (!model.Get<NavAgent>()) {
        auto& agent = model.Add<NavAgent>();
        auto capsule = _Collider.As<CapsuleCollider>();
        agent.radius = capsule ? capsule->radius : radius;
        agent.height = height;
    }
    _NavMeshAgent = model.Get<NavAgent>();
    // Agent and obstacle both start switched off; Approach enables the agent when the fighter
    // first has to walk, PlaySkill the obstacle.
    _NavMeshAgent->SetEnabled(false);
    if (!model.Get<NavObstacle>()) {
        auto& obstacle = model.Add<NavObstacle>();
        obstacle.center = middle;
        obstacle.height = height;
    }
    _NavMeshObstacle = model.Get<NavObstacle>();
    _NavMeshObstacle->SetEnabled(false);

    _Animator = model.Get<Animator>();
    _Renderers = model.GetAll<ModelRenderer>();
    ShowSide(*this);
    // The last child is taken for the effects. A model without children leaves _VFX as it was,
    // hence the tests before its use.
    if (model.ChildCount() > 0) _VFX = model.Child(model.ChildCount() - 1);
    KivoCommon::RoleResetDummy(*this);
}

// To be called once: it multiplies in place and adds the suit's skills, so a second call would do
// both again. Additions count before the factor: 1000 + 55 at 1.5 is 1582.5, cut to 1582.
void KivoRoleObject::AddValue(double magnification) {
    auto times = [&](auto value) { return std::trunc(double(value) * magnification); };
    _HPMax = Convert<int64_t>(times(_RoleHP + _StrengthenControl._RoleHP + _EquipmentControl._RoleHP +
                                    _EquipmentsuitControl._RoleHP));
    SetHP(_HPMax);
    _RoleSV = Convert<int>(times(_RoleSV));
    _RoleATK *= float(magnification);
    _RoleDEF *= float(magnification);
    const EquipmentSuitControl& suit = _EquipmentsuitControl;
    for (auto [id, level] :
         {std::pair(suit._EquipSkill1, suit._SkillLevel1), std::pair(suit._EquipSkill2, suit._SkillLevel2),
          std::pair(suit._EquipSkill3, suit._SkillLevel3)})
        if (id > 0) AddSkill(id, level);
}

void KivoRoleObject::AddSkill(int skillId, int skillLevel) {
    auto skill = std::make_shared<KivoSkillManager>();
    skill->StartSet(*this, skillId, skillLevel);
    // Without a _MasterSkill there is nothing to fight with, and the skill is dropped silently.
    if (!skill->_MasterSkill) return;
    KivoSkillObject& record = *skill->_MasterSkill->_Skill;
    if (record._SkillType == KivoSkillObject::NormalAttack)
        record._AttackDistance +=
            _StrengthenControl._RoleAR + _EquipmentControl._RoleAR + _EquipmentsuitControl._RoleAR;
    // Passive skills are kept apart, so neither the triggers nor the queue reach them, and their
    // distance doesn't count below.
    if (record._SkillType == KivoSkillObject::Passive) {
        _PassiveSkillManager.push_back(std::move(skill));
        return;
    }
    // The shortest distance decides how near the fighter goes: skills of 6.5 and 3 make it walk up
    // to 3, where both reach.
    _MinATKScope = std::min(_MinATKScope, record._AttackDistance);
    _RoleSkillManager.push_back(std::move(skill));
}

// ---------------------------------------------------------------- its model

Vec3 KivoRoleObject::Position() const { return _ThisObject->WorldPosition(); }

Ref<SceneObject> KivoRoleObject::Anchor(int number) const {
    // The order is the numbering, from 1 for _Dummy_Emission to 5 for _Dummy_Back; 0 or 6 gives
    // none.
    const Ref<SceneObject>* anchors[] = {&_Dummy_Emission, &_Dummy_Head, &_Dummy_Root, &_Dummy_Pelvis,
                                         &_Dummy_Back};
    return number >= 1 && number <= int(std::size(anchors)) ? *anchors[number - 1] : Ref<SceneObject>();
}

void KivoRoleObject::SetMaterial(std::string_view name, float value) {
    for (auto& renderer : _Renderers)
        if (renderer) renderer->SetFloat(name, value);
}

// Its own height replaces the point's, so it turns without tilting up or down.
void KivoRoleObject::Face(Vec3 point) { _ThisObject->LookAt({point.x, Position().y, point.z}); }

// ---------------------------------------------------------------- what others do to it

bool KivoRoleObject::EnemyCanSelect() const { return _SufferControl._StatusBuffer.CanEnemyAttack(); }

int64_t KivoRoleObject::UnderAttack(const std::shared_ptr<KivoSkillObject>& skill, KivoRoleObject& attacker) {
    Guarded(kClass, "UnderAttack", [&] { _SufferControl.EffectHit(skill, attacker); });
    return HP();
}

// ---------------------------------------------------------------- what charges its skills

// A skill may leave the fighter while it is charged.
void KivoRoleObject::Charge(const char* operation, int trigger) {
    Guarded(kClass, operation, [&] {
        // The loop walks a copy, so a skill added meanwhile isn't charged this time, unlike in
        // RunTimeTrigger.
        for (auto& skill : SkillList(_RoleSkillManager))
            if (skill->Skill()._TriggerFunc == trigger) skill->SkillTriggerControl(trigger);
    });
}

void KivoRoleObject::RunTimeTrigger() {
    // The size is read anew in each round, so a skill appended by another is reached too. The
    // copied pointer keeps the current one alive if the list changes under it.
    Guarded(kClass, "RunTimeTrigger", [&] {
        // What follows up on another skill joins in the same step.
        for (size_t i = 0; i < _RoleSkillManager.size(); ++i)
            std::shared_ptr(_RoleSkillManager[i])->SkillTriggerControl(KivoSkillObject::Time);
    });
}

void KivoRoleObject::RunHitTrigger() {
    if (_STATUS < Dead) Charge("RunHitTrigger", KivoSkillObject::Hit);
}
void KivoRoleObject::RunSufferTrigger() {
    if (_STATUS < Dead) Charge("RunSufferTrigger", KivoSkillObject::Suffer);
}
void KivoRoleObject::RunSufferArmTrigger() {
    if (_STATUS < Dead) Charge("RunSufferArmTrigger", KivoSkillObject::SufferArms);
}
void KivoRoleObject::RunHPDownTrigger() {
    if (_STATUS < Dead) Charge("RunHPDownTrigger", KivoSkillObject::HPDown);
}
void KivoRoleObject::RunTargetHPDownTrigger() {
    if (_STATUS < Dead) Charge("RunTargetHPDownTrigger", KivoSkillObject::EnemyHPDown);
}
// No test of the status here, since the fighter may already count as dead when this is called.
void KivoRoleObject::RunDieTrigger() { Charge("RunDieTrigger", KivoSkillObject::Death); }
void KivoRoleObject::RunSBTrigger() { Charge("RunSBTrigger", KivoSkillObject::Block); }
void KivoRoleObject::RunCSTrigger() { Charge("RunCSTrigger", KivoSkillObject::Critical); }
void KivoRoleObject::RunDRTrigger() { Charge("RunDRTrigger", KivoSkillObject::Dodge); }
