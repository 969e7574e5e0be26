// One use of a skill, from its effect to the last of its projectiles. It remembers what all of them must
// agree on.
#pragma once

#include <memory>
#include <optional>

#include "battle/fighters/KivoScope.h"
#include "battle/skills/KivoSkillObject.h"

struct SkillCast {
    SkillCast(KivoRoleObject& owner, std::shared_ptr<KivoSkillObject> skill)
        : _Owner(owner), _SkillObject(std::move(skill)) {}

    const KivoScope::Fighter _Owner;
    const std::shared_ptr<KivoSkillObject> _SkillObject;
    KivoScope::Fighters _TargetList;  // of a volley, until its first projectile arrives and hits them all

    // Whom it reaches now. Those whom chance has chosen stay the same.
    KivoScope::Fighters Targets();

private:
    std::optional<KivoScope::Fighters> _drawn;
};
