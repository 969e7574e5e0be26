// Takes the hits aimed at a fighter and turns them into damage, heals, shields, buffs and control statuses;
// and tells its stats as they are now, with all that adds to them.
#pragma once

#include <memory>
#include <vector>

#include "battle/fighters/SoulStatus.h"
#include "battle/skills/GainControl.h"
#include "battle/skills/StatusControl.h"

class SufferControl {
public:
    KivoRoleObject* _Parent = nullptr;
    std::vector<std::shared_ptr<GainControl>> _QualitySuffer;  // its buffs
    StatusControl _StatusBuffer;
    Ref<ParticleEffect> _UnderAttackEffect;
    bool _DRCheck = false;  // the last hit was dodged
    bool _play = false;     // the effect of healing over time is shown

    void StartSet(KivoRoleObject& fighter);
    void EffectHit(const std::shared_ptr<KivoSkillObject>& skill, KivoRoleObject& attacker);
    void SufferCompile(const std::shared_ptr<KivoSkillObject>& skill, KivoRoleObject& attacker);
    int64_t SufferValues(float harmRatio, KivoRoleObject& attacker, const KivoSkillObject& skill);
    float ArmCounteract(const KivoRoleObject& attacker) const;
    float ArmStrengthenCompile(KivoRoleObject& attacker);
    void HPRaise(int64_t amount);
    void HPReduce(int64_t amount);
    void SVRaise(int amount);
    void SVReduce(int amount);
    void Refresh();
    void CloseSet();

    void AddGain(const std::shared_ptr<KivoSkillObject>& skill);
    bool CheckGainInList(int skillId) const;
    int CheckMonsterKind() const;  // 1 small, 2 middle, 3 large
    void ShowLongSpecialEffect(int lifeCycle, const std::string& effectId,
                               const std::shared_ptr<KivoSkillObject>& skill);
    SoulBollStatus GetSoulBollStatus() const;
    SoulStoneStatus GetSoulStoneStatus() const;

    // ---- its stats now
    float CompileATK();
    float CompileDEF();
    float CompileAS();
    float CompileMS();
    float CompileAR();
    float CompileDR();
    float CompileSB();
    float CompileSBL();
    float CompileRD();
    float CompileHD();
    float CompileCS();
    float CompileCD();
    float CompileSuckHPRate();
    float CompileSuckHP();
    float CompileFixedSuckHP();
    float CompileSHRate();
    float CompileSHRRate();
    float CompilePHRate();
    float CompilePHRRate();
    float CompileLHRate();
    float CompileLHRRate();
    float CompileBHRate();
    float CompileBHRRate();
    float CompileLAHRate();
    float CompileLAHRRate();
    float CompileCureRate();
    float CompileTrueDamage();
    float CompileSV();
    float CompileSVRate();
};
