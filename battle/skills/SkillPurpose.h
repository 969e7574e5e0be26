// What skills do besides hitting, by their purpose: where a cast ends, and again where its projectiles
// arrive.
#pragma once

#include <memory>

#include "battle/skills/KivoSkillObject.h"

class KivoRoleObject;

// Knocks back, pulls, stops: the enemy, or with purpose 202 all targets.
void ApplyStatus(KivoRoleObject& caster, const std::shared_ptr<KivoSkillObject>& skill);
// Leaps, summons, cleanses, revives.
void ApplyPurpose(KivoRoleObject& caster, const std::shared_ptr<KivoSkillObject>& skill);
// Puts the target before the caster, unless its status keeps it where it is.
void PullTarget(const KivoRoleObject& caster, KivoRoleObject& target);
