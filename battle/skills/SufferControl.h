// Takes the hits aimed at a fighter and turns them into damage, heals, shields, buffs and control statuses;
// and tells its stats as they are now, with all that adds to them.
#pragma once

#include <memory>
#include <vector>

#include "battle/fighters/SoulStatus.h"
#include "battle/skills/GainControl.h"
#include "battle/skills/StatusControl.h"

struct FighterBonus;

class SufferControl {
public:
    KivoRoleObject* _Parent = nullptr;
    std::vector<std::shared_ptr<GainControl>> _QualitySuffer;  // its buffs
    StatusControl _StatusBuffer;
    bool _play = false;  // the effect of healing over time is shown

    void StartSet(KivoRoleObject& fighter);
    void EffectHit(const std::shared_ptr<KivoSkillObject>& skill, KivoRoleObject& attacker);
    void SufferCompile(const std::shared_ptr<KivoSkillObject>& skill, KivoRoleObject& attacker);
    // It is a blow: it can be dodged and blocked, and charges skills.
    static bool IsBlow(const KivoSkillObject& skill);
    // The damage of a hit. Rolls for dodging, critical hits, blocks and lifesteal.
    int64_t SufferValues(float harmRatio, KivoRoleObject& attacker, const KivoSkillObject& skill);
    // How the classes of both do against each other: by nature, and by what they have learned.
    float ArmCounteract(const KivoRoleObject& attacker) const;
    float ArmStrengthenCompile(const KivoRoleObject& attacker) const;

    void HPRaise(int64_t amount);
    void HPReduce(int64_t amount);  // past the shield
    // Unless it has a stronger shield. It ends with the buff that has given it, if one has.
    void SVRaise(int64_t amount, const GainControl* by = nullptr);
    void SVReduce(int64_t amount);
    void BreakShield(float effectSize);  // what is left of it

    void Refresh();   // one step
    void CloseSet();  // the fight is over

    void AddGain(const std::shared_ptr<KivoSkillObject>& skill);
    bool CheckGainInList(int skillId) const;
    int CheckMonsterKind() const;  // 1 small, 2 middle, 3 large
    // Where it stands, for so many steps; only for the effects that mark whom an area takes in.
    void ShowLongSpecialEffect(int lifeCycle, const std::string& effectId) const;
    SoulBollStatus GetSoulBollStatus() const;
    SoulStoneStatus GetSoulStoneStatus() const;

    // ---- its stats now
    float CompileATK();  // may begin a buff
    float CompileDEF() const;
    float CompileAS() const;
    float CompileMS() const;
    float CompileAR() const;
    float CompileDR() const;
    float CompileSB() const;
    float CompileSBL() const;
    float CompileRD() const;
    float CompileHD() const;
    float CompileCS() const;
    float CompileCD() const;
    float CompileSuckHPRate() const;
    float CompileSuckHP() const;
    float CompileFixedSuckHP() const;
    float CompileSHRate() const;
    float CompileSHRRate() const;
    float CompilePHRate() const;
    float CompilePHRRate() const;
    float CompileLHRate() const;
    float CompileLHRRate() const;
    float CompileBHRate() const;
    float CompileBHRRate() const;
    float CompileLAHRate() const;
    float CompileLAHRRate() const;
    float CompileCureRate() const;
    float CompileTrueDamage() const;
    float CompileSV() const;
    float CompileSVRate() const;

private:
    using Bonus = float FighterBonus::*;
    using Buff = float GainControl::*;

    bool Roll(float chance);
    float EffectSize(const KivoSkillObject& skill) const;
    void ShowHit(const KivoSkillObject& skill);
    void ShowOnHead(const std::string& effectId);
    void Lose(int64_t harm, const KivoRoleObject& attacker);
    void LoseHP(int64_t amount);
    void Die();
    void EndGain(const GainControl& gain);
    bool Dodge(const KivoSkillObject& skill);
    float DefenceShare(const KivoRoleObject& attacker) const;
    bool Critical(float& harm, KivoRoleObject& attacker, const KivoSkillObject& skill);
    void Block(float& harm, const KivoSkillObject& skill);

    float Now(float own, Bonus bonus) const;
    float Added(float own, Bonus bonus, Buff buff, int purpose) const;
    float Scaled(float own, Bonus bonus, Buff buff, int purpose, Buff fixed = nullptr) const;
    void RageAtWeakEnemy();

    const GainControl* _shieldGain = nullptr;  // the buff that gave the shield; only compared
};
