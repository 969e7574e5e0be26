// One buff on one fighter: what it adds to the stats, for how long, and what it does each second.
#pragma once

#include <memory>

#include "battle/skills/KivoSkillObject.h"

class KivoRoleObject;

class GainControl {
public:
    enum RunType { Timed = 1, Endless = 2 };

    int _RunType = Timed;
    float _SecCount = 0;   // steps of the current second
    float _LifeCycle = 0;  // whole seconds
    float _MaxLifeCycle = 0;
    KivoRoleObject* _Parent = nullptr;
    std::shared_ptr<KivoSkillObject> _SkillObject;

    float _ATK = 0, _DEF = 0, _AS = 0, _MS = 0, _AR = 0;  // shares of the stat
    float _ATKFix = 0, _DEFFix = 0, _RD = 0, _HD = 0, _DR = 0, _SB = 0, _SBL = 0, _CS = 0, _CD = 0;
    float _SuckHP = 0, _SuckHPRate = 0;
    float _SHRate = 0, _SHRRate = 0, _PHRate = 0, _PHRRate = 0, _LHRate = 0, _LHRRate = 0, _BHRate = 0,
          _BHRRate = 0, _LAHRate = 0, _LAHRRate = 0, _CureRate = 0;

    void StartSet(KivoRoleObject& fighter, std::shared_ptr<KivoSkillObject> skill);
    void GainCompile();
    // One step; true once it has ended.
    bool CheckClose();
    void RunSkill();
    void ResetGainControl(int skillId);
    static bool IsShield(const KivoSkillObject& skill) {
        int purpose = skill._PurposeType;
        return purpose == Purpose::ShieldByLife || purpose == Purpose::ShieldByAttack ||
               purpose == Purpose::ShieldByDefence;
    }
    // By how much Purpose::Life raises the most hit points.
    int64_t ExtraHP() const;

private:
    void GiveShield();
};
