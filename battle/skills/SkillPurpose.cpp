#include "battle/skills/SkillPurpose.h"

#include "battle/fighters/KivoCommon.h"
#include "engine/core/Number.h"
#include "engine/scene/SceneObject.h"

static KivoScope::Fighters TargetsOf(KivoRoleObject& caster, const KivoSkillObject& skill) {
    return KivoCommon::_KivoScope->SkillTargetCompile(caster, skill);
}

void ApplyStatus(KivoRoleObject& caster, const std::shared_ptr<KivoSkillObject>& skill) {
    if (!caster._EmenyObject) return;
    auto targets =
        skill->_PurposeType == 202 ? TargetsOf(caster, *skill) : KivoScope::Fighters{caster._EmenyObject};
    for (auto& target : targets) target->_SufferControl._StatusBuffer.AddExceptional(skill);
}

// Behind or in front of the first target. Whoever attacked the caster looks for somebody nearer.
static void Leap(KivoRoleObject& caster, const KivoSkillObject& skill, bool behind) {
    KivoScope& scope = *KivoCommon::_KivoScope;
    auto targets = TargetsOf(caster, skill);
    if (targets.empty()) return;
    const KivoRoleObject& target = *targets.front();
    caster._ThisObject->SetWorldPosition(behind ? scope.SearchEnemyNearSpace(target, 1)
                                                : scope.SearchFrontSpace(target, 1));
    caster.SeekEnemy();
    for (auto& enemy : scope.SearchAllEnemyTargetIsMe(caster))
        enemy->_EmenyObject = scope.SearchNearEnemy(enemy->Position(), enemy->_TeamType);
}

static void Summon(const KivoRoleObject& caster, const KivoSkillObject& skill) {
    int point = 0;
    for (const auto& call : KivoCommon::SearchMonsterCall(skill._SkillId))
        KivoCommon::BeginCreateMonster(caster._TeamType, call.MonsterId, call.OccupationId, call.RoleLevel,
                                       call.RarityId, caster.Position(), skill._ScopeRange, ++point,
                                       caster._ThisObject->WorldRotation());
}

static void Revive(KivoRoleObject& caster, const std::shared_ptr<KivoSkillObject>& skill) {
    for (auto& target : TargetsOf(caster, *skill)) {
        double life = double(skill->_HarmRatio) * double(target->_HPMax) + skill->_HarmFix;
        target->ResurrectionMonster(std::min(target->_HPMax, Convert<int64_t>(life)));
        target->UnderAttack(skill, caster);
    }
}

void ApplyPurpose(KivoRoleObject& caster, const std::shared_ptr<KivoSkillObject>& skill) {
    switch (skill->_PurposeType) {
        case 403:
        case 410:
            Leap(caster, *skill, skill->_PurposeType == 403);
            break;
        case 405:
            Revive(caster, skill);
            break;
        case 501:
            Summon(caster, *skill);
            break;
        case 602:
            for (auto& target : TargetsOf(caster, *skill)) target->_SufferControl._StatusBuffer.Cleanse();
            break;
    }
}

void PullTarget(const KivoRoleObject& caster, KivoRoleObject& target) {
    int status = target._SufferControl._StatusBuffer.Purpose();
    if (status != 209 && status != 210)
        target._ThisObject->SetWorldPosition(KivoCommon::_KivoScope->SearchFrontSpace(caster, 2));
}
