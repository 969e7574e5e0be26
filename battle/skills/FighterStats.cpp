// A fighter's stats as they are now: its own with strengthening, equipment and suit, and on top of that what
// its buffs and passive skills add. Nothing is kept, as any of them may change with the next hit.
#include "battle/fighters/KivoRoleObject.h"
#include "battle/skills/KivoSkillManager.h"

using Bonus = float FighterBonus::*;
using Buff = float GainControl::*;

float SufferControl::Now(float own, Bonus bonus) const {
    return own + _Parent->_StrengthenControl.*bonus + _Parent->_EquipmentControl.*bonus +
           _Parent->_EquipmentsuitControl.*bonus;
}

// Passive skills have the purpose of the buff that raises the same stat.
template <class Term>
static float OfPassives(const KivoRoleObject& fighter, int purpose, Term term) {
    float sum = 0;
    for (const auto& passive : fighter._PassiveSkillManager)
        if (passive->Skill()._PurposeType == purpose) sum += term(passive->Skill()._HarmRatio);
    return sum;
}

// Chances and shares: all of it adds up.
float SufferControl::Added(float own, Bonus bonus, Buff buff, int purpose) const {
    float buffs = 0;
    for (const auto& gain : _QualitySuffer) buffs += *gain.*buff;
    return Now(own, bonus) + buffs + OfPassives(*_Parent, purpose, [](float ratio) { return ratio; });
}

// Amounts: buffs and passive skills are shares of it, but for a buff's `fixed` part.
float SufferControl::Scaled(float own, Bonus bonus, Buff buff, int purpose, Buff fixed) const {
    float now = Now(own, bonus), shares = 0, amounts = 0;
    for (const auto& gain : _QualitySuffer) {
        shares += *gain.*buff * now;
        if (fixed) amounts += *gain.*fixed;
    }
    return now + shares + amounts + OfPassives(*_Parent, purpose, [now](float ratio) { return ratio * now; });
}

// A first passive skill of this kind makes its owner stronger against an enemy that is nearly beaten.
void SufferControl::RageAtWeakEnemy() {
    if (_Parent->_PassiveSkillManager.empty() || !_Parent->_EmenyObject) return;
    const auto& skill = _Parent->_PassiveSkillManager.front()->_MasterSkill->_Skill;
    const KivoRoleObject& enemy = *_Parent->_EmenyObject;
    if (skill->_PurposeType != Purpose::Rage || skill->_TriggerFunc != KivoSkillObject::EnemyHPDown ||
        CheckGainInList(skill->_SkillId) ||
        float(enemy.HP()) / float(enemy._HPMax) * 100 >= float(skill->_CycleValue))
        return;
    AddGain(skill);
    _QualitySuffer.back()->_ATK = skill->_HarmRatio;
}

float SufferControl::CompileATK() {
    RageAtWeakEnemy();
    return Scaled(_Parent->_RoleATK, &FighterBonus::_RoleATK, &GainControl::_ATK, Purpose::Attack,
                  &GainControl::_ATKFix);
}
float SufferControl::CompileDEF() const {
    if (_StatusBuffer.Purpose() == Purpose::BrokenArmour) return 0;
    return Scaled(_Parent->_RoleDEF, &FighterBonus::_RoleDEF, &GainControl::_DEF, Purpose::Defence,
                  &GainControl::_DEFFix);
}

#define SCALED(stat, own, buff, purpose)                                              \
    float SufferControl::Compile##stat() const {                                      \
        return Scaled(_Parent->own, &FighterBonus::own, &GainControl::buff, purpose); \
    }
#define ADDED(stat, own, buff, purpose)                                              \
    float SufferControl::Compile##stat() const {                                     \
        return Added(_Parent->own, &FighterBonus::own, &GainControl::buff, purpose); \
    }
// The stat, the fighter's own and what is added to it before the fight, that of buffs, and of passive skills.
SCALED(AS, _RoleAS, _AS, Purpose::AttackSpeed);
SCALED(MS, _RoleMS, _MS, Purpose::MoveSpeed);
SCALED(AR, _RoleAR, _AR, Purpose::Reach);
ADDED(DR, _RoleDR, _DR, Purpose::Dodging);
ADDED(SB, _RoleSB, _SB, Purpose::Blocking);
ADDED(SBL, _RoleSBL, _SBL, Purpose::BlockedShare);
ADDED(HD, _RoleHD, _HD, Purpose::MoreHarm);
ADDED(CS, _RoleCS, _CS, Purpose::CriticalChance);
ADDED(CD, _RoleCD, _CD, Purpose::CriticalHarm);
ADDED(SuckHPRate, _SuckHPRate, _SuckHPRate, Purpose::LifestealChance);
ADDED(SuckHP, _SuckHP, _SuckHP, Purpose::Lifesteal);
ADDED(SHRate, _SHRate, _SHRate, Purpose::AgainstSwords);
ADDED(SHRRate, _SHRRate, _SHRRate, Purpose::ResistSwords);
ADDED(PHRate, _PHRate, _PHRate, Purpose::AgainstRogues);
ADDED(PHRRate, _PHRRate, _PHRRate, Purpose::ResistRogues);
ADDED(LHRate, _LHRate, _LHRate, Purpose::AgainstMages);
ADDED(LHRRate, _LHRRate, _LHRRate, Purpose::ResistMages);
ADDED(BHRate, _BHRate, _BHRate, Purpose::AgainstArchers);
ADDED(BHRRate, _BHRRate, _BHRRate, Purpose::ResistArchers);
ADDED(LAHRate, _LAHRate, _LAHRate, Purpose::AgainstSpears);
ADDED(LAHRRate, _LAHRRate, _LAHRRate, Purpose::ResistSpears);

float SufferControl::CompileRD() const {
    return std::min(Added(_Parent->_RoleRD, &FighterBonus::_RoleRD, &GainControl::_RD, Purpose::LessHarm),
                    1.f);
}
float SufferControl::CompileCureRate() const {
    return std::max(
        Added(_Parent->_CureRate, &FighterBonus::_CureRate, &GainControl::_CureRate, Purpose::HealingTaken),
        -1.f);
}

// Nothing in the fight changes these.
float SufferControl::CompileFixedSuckHP() const {
    return Now(_Parent->_FixedSuckHP, &FighterBonus::_FixedSuckHP);
}
float SufferControl::CompileTrueDamage() const {
    return Now(float(_Parent->_TrueDamage), &FighterBonus::_TrueDamage);
}
float SufferControl::CompileSV() const { return Now(float(_Parent->_RoleSV), &FighterBonus::_RoleSV); }
float SufferControl::CompileSVRate() const { return Now(_Parent->_SVRate, &FighterBonus::_SVRate); }
