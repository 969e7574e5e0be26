/*
 * Finds a cast's targets anew on each call, but keeps the first result where chance draws them.
 */
#include "battle/skills/SkillCast.h"

#include "battle/fighters/KivoCommon.h"

KivoScope::Fighters SkillCast::Targets() {
    const KivoScope& scope = *KivoCommon::_KivoScope;
    if (_drawn) return *_drawn;
    auto targets = scope.SkillTargetCompile(*_Owner, *_SkillObject);
    if (scope.DrawsTargets(*_SkillObject)) _drawn = targets;
    return targets;
}
