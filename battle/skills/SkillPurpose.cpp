/*
 * Carries out what a skill does beyond its hits. ApplyStatus hands statuses to the fighters
 * concerned, ApplyPurpose moves, summons, revives or cleanses, and PullTarget is called
 * separately, after the cast has ended.
 */
#include "battle/skills/SkillPurpose.h"

#include "battle/fighters/KivoCommon.h"
#include "data/tables/Growth.h"
#include "engine/core/Number.h"
#include "engine/scene/SceneObject.h"

void ApplyStatus(SkillCast& cast) {
    KivoScope::Fighter enemy = cast._Owner->_EmenyObject;
    // Without an enemy nobody is knocked back either, even if there are targets.
    if (!enemy) return;
    auto targets =
        cast._SkillObject->_PurposeType == Purpose::KnockBack ? cast.Targets() : KivoScope::Fighters{enemy};
    for (auto& target : targets) target->_SufferControl._StatusBuffer.AddExceptional(cast._SkillObject);
}

// Behind or in front of the first target. Whoever attacked the caster looks for somebody nearer.
static void Leap(SkillCast& cast, bool behind) {
    const KivoScope& scope = *KivoCommon::_KivoScope;
    KivoRoleObject& caster = *cast._Owner;
    // Taken before the leap, as the caster's new place could change whom the skill reaches.
    auto targets = cast.Targets();
    if (targets.empty()) return;
    const KivoRoleObject& target = *targets.front();
    caster._ThisObject->SetWorldPosition(behind ? scope.SearchEnemyNearSpace(target, 1)
                                                : scope.SearchFrontSpace(target, 1));
    // Follows the move, so that the search starts from the new place.
    caster.SeekEnemy();
    for (auto& enemy : scope.SearchAllEnemyTargetIsMe(caster))
        enemy->_EmenyObject = scope.SearchNearEnemy(enemy->Position(), enemy->_TeamType);
}

static void Summon(const KivoRoleObject& caster, const KivoSkillObject& skill) {
    // Counts from 1, so each monster of one call gets a place number of its own.
    int point = 0;
    for (const auto& call : KivoCommon::SearchMonsterCall(skill._SkillId))
        KivoCommon::BeginCreateMonster(caster._TeamType, call.MonsterId, call.OccupationId, call.RoleLevel,
                                       call.RarityId, caster.Position(), skill._ScopeRange, ++point,
                                       caster._ThisObject->WorldRotation());
}

static void Revive(SkillCast& cast) {
    const KivoSkillObject& skill = *cast._SkillObject;
    for (auto& target : cast.Targets()) {
        // With a _HarmRatio of 0.5, a _HarmFix of 50 and 1000 life at most, the target returns
        // with 550. A ratio of 1 would give 1050 and is held at 1000.
        double life = double(skill._HarmRatio) * double(target->_HPMax) + skill._HarmFix;
        target->ResurrectionMonster(std::min(target->_HPMax, Convert<int64_t>(life)));
        // Only after the target lives again; RoleSkill::EndWithHits leaves out its own hits for
        // this purpose.
        target->UnderAttack(cast._SkillObject, *cast._Owner);
    }
}

void ApplyPurpose(SkillCast& cast) {
    int purpose = cast._SkillObject->_PurposeType;
    // Other purposes need nothing here: their work is done by the hits or by ApplyStatus.
    switch (purpose) {
        case Purpose::LeapBehind:
        case Purpose::LeapBefore:
            Leap(cast, purpose == Purpose::LeapBehind);
            break;
        case Purpose::Revive:
            Revive(cast);
            break;
        case Purpose::Summon:
            Summon(*cast._Owner, *cast._SkillObject);
            break;
        case Purpose::Cleanse:
            for (auto& target : cast.Targets()) target->_SufferControl._StatusBuffer.Cleanse();
            break;
    }
}

void PullTarget(const KivoRoleObject& caster, KivoRoleObject& target) {
    // Relies on the order of the states: Dead and whatever follows it count as fallen.
    if (target._STATUS >= KivoRoleObject::Dead) return;
    int status = target._SufferControl._StatusBuffer.Purpose();
    if (status != Purpose::Steadfast && status != Purpose::Invulnerable)
        target._ThisObject->SetWorldPosition(KivoCommon::_KivoScope->SearchFrontSpace(caster, 2));
}
