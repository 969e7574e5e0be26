// What strengthening, equipment and suits add to a fighter's own stats: plain sums, filled before the fight.
// A share of a stat becomes an amount when it is added, from what the fighter has at that moment.
#pragma once

#include <cstdint>

class KivoRoleObject;

struct FighterBonus {
    int64_t _RoleHP = 0;
    float _RoleSV = 0, _SVRate = 0, _RoleATK = 0, _RoleDEF = 0, _RoleAS = 0, _RoleMS = 0, _RoleDR = 0,
          _RoleSB = 0, _RoleSBL = 0, _RoleAR = 0, _RoleRD = 0, _RoleHD = 0, _RoleCS = 0, _RoleCD = 0;
    float _SuckHP = 0, _FixedSuckHP = 0, _SuckHPRate = 0;
    float _SHRate = 0, _SHRRate = 0, _PHRate = 0, _PHRRate = 0, _LHRate = 0, _LHRRate = 0, _BHRate = 0,
          _BHRRate = 0, _LAHRate = 0, _LAHRRate = 0, _CureRate = 0, _TrueDamage = 0;
    KivoRoleObject* _Parent = nullptr;

    void StartSet(KivoRoleObject& fighter) { _Parent = &fighter; }

protected:
    // _BuffAdd: an Enum_BuffAddType. _BuffType 0: an amount; others: a share of the fighter's own life,
    // attack or defence. The other stats are rates themselves, to which it is added as it stands.
    void AddLine(int _BuffAdd, int _BuffType, float _BuffValue);
};

struct StrengthenControl : FighterBonus {
    // _DataType 1: an amount; others: a share of the fighter's own stat.
    void AddStrengthen(int _QualityType, int _DataType, float _QualityNumber);
};

struct EquipmentControl : FighterBonus {
    void AddEquipMent(int _BuffAdd, int _BuffType, float _BuffValue) {
        AddLine(_BuffAdd, _BuffType, _BuffValue);
    }
};

struct EquipmentSuitControl : FighterBonus {
    int _EquipSkill1 = 0, _SkillLevel1 = 0, _EquipSkill2 = 0, _SkillLevel2 = 0, _EquipSkill3 = 0,
        _SkillLevel3 = 0;  // 0: none

    void AddEquipMentSuit(int _BuffAdd, int _BuffType, float _BuffValue) {
        AddLine(_BuffAdd, _BuffType, _BuffValue);
    }
    // _SkillType: the place, 1 to 3.
    void AddEquipMentSuitSkill(int _Skillid, int _Level, int _SkillType);
};
