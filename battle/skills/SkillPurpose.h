// What skills do besides hitting, by their purpose: where a cast ends, and again where its projectiles
// arrive.
#pragma once

#include "battle/skills/SkillCast.h"

// Knocks back, pulls, stops: the enemy, or all targets when they are knocked back.
void ApplyStatus(SkillCast& cast);
// Leaps, summons, cleanses, revives.
void ApplyPurpose(SkillCast& cast);
// Puts the target before the caster, unless it has fallen or its status keeps it where it is.
void PullTarget(const KivoRoleObject& caster, KivoRoleObject& target);
