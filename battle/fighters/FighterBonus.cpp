/*
 * Adds single bonus lines to the sums in FighterBonus. The stat tables expand into one case per
 * stat, and a type without a case adds nothing. Shares are worked out from the stats behind
 * _Parent, so StartSet must come before the first line.
 */
#include "battle/fighters/FighterBonus.h"

#include "battle/fighters/KivoRoleObject.h"
#include "data/state/UserMonster.h"
#include "data/tables/Equipment.h"
#include "engine/core/Number.h"

template <class Sum>
static void Raise(Sum& sum, float own, bool amount, float number) {
    // A share of 0.1 on an attack of 200 adds 20. A second such line adds 20 again, not 22,
    // because own is the fighter's stat and not the sum.
    float value = amount ? number : own * number;
    if constexpr (std::integral<Sum>)
        sum += Convert<Sum>(value);
    else
        sum += value;
}

void StrengthenControl::AddStrengthen(int _QualityType, int _DataType, float _QualityNumber) {
    switch (_QualityType) {
#define RAISE(qualityType, name, stat, buffAdd) \
    case qualityType:                           \
        return Raise(_##stat, float(_Parent->_##stat), _DataType == 1, _QualityNumber);
        STRENGTHEN_STATS(RAISE)
#undef RAISE
    }
}

void FighterBonus::AddLine(int _BuffAdd, int _BuffType, float _BuffValue) {
    using enum Enum_BuffAddType;
    auto stat = Enum_BuffAddType(_BuffAdd);
    // With type 2 and value 0.1, attack gains a tenth of itself, while a rate gains 0.1 flat.
    bool isShare = _BuffType != 0 && (stat == Blood || stat == ATK || stat == DEF);
    switch (_BuffAdd) {
#define RAISE(qualityType, name, stat, buffAdd) \
    case buffAdd:                               \
        return Raise(_##stat, float(_Parent->_##stat), !isShare, _BuffValue);
        STRENGTHEN_STATS(RAISE)
#undef RAISE
    }
}

// A second skill for the same place replaces the first; places outside 1 to 3 are ignored.
void EquipmentSuitControl::AddEquipMentSuitSkill(int _Skillid, int _Level, int _SkillType) {
    switch (_SkillType) {
        case 1:
            _EquipSkill1 = _Skillid, _SkillLevel1 = _Level;
            break;
        case 2:
            _EquipSkill2 = _Skillid, _SkillLevel2 = _Level;
            break;
        case 3:
            _EquipSkill3 = _Skillid, _SkillLevel3 = _Level;
            break;
    }
}
