/*
 * Ties one skill to its fighter: looks it up, asks whether it can fire, and takes it out or brings
 * in its follower when a cast ends. StartSet must have found the skill first, as the other methods
 * go through _MasterSkill.
 */
#include "battle/skills/KivoSkillManager.h"

#include "battle/fighters/KivoCommon.h"
#include "engine/core/Log.h"

void KivoSkillManager::StartSet(KivoRoleObject& fighter, int skillId, int skillLevel) {
    _Parent = &fighter;
    auto skill = KivoCommon::SearchSkill(skillId, skillLevel);
    if (!skill) return LogError("SkillId:" + std::to_string(skillId) + "找不到對應技能!");
    _MasterSkill = std::make_unique<RoleSkill>(std::move(skill));
    _MasterSkill->StartSet(fighter, *this);
}

bool KivoSkillManager::CanHit() {
    // Asked first, not joined by &&, so that a fighter who can't act still has its charge shown.
    bool charged = _MasterSkill->CanHit();
    return charged && _Parent->CheckCanAction();
}

void KivoSkillManager::Restart() {
    _MasterSkill->_StatusType = RoleSkill::Counting;
    _MasterSkill->_CycleCount = 0;
}

void KivoSkillManager::AddSubSkill() {
    Restart();
    _Parent->AddSubPlaySkillById(Skill()._NextId, Skill()._SkillId, Skill()._SkillLevel);
}

void KivoSkillManager::RemoveSubSkill() {
    _Parent->RemoveSkillById(Skill()._SkillId);
    RemoveRunSkill();
}

void KivoSkillManager::RemoveRunSkill() {
    _Parent->RemovePlaySkillById(Skill()._SkillId);
    Restart();
}
