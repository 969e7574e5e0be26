/*
 * Writes the charge of a fighter's skills and the noted values into this text, anew at each
 * update. Two flags of KivoCommon choose the side: the player's own goes first if both are set,
 * and with neither the text is emptied.
 */
#include "battle/screens/BattleValues.h"

#include "battle/fighters/KivoCommon.h"
#include "battle/skills/KivoSkillManager.h"
#include "engine/core/Format.h"

// How far each is charged.
static std::string ListOf(const char* title, const KivoRoleObject::SkillList& skills) {
    std::string list = Format("<size=60>{0}</size>\n", title);
    for (const auto& skill : skills)
        list += Format("{0}  {1} / {2}\n", skill->Skill()._SkillId, skill->_MasterSkill->_CycleCount,
                       skill->_MasterSkill->_TargetCycle);
    return list;
}

static std::string ValuesOf(const KivoCommon::Side& side) {
    // An empty side has no first fighter to read.
    if (side.empty()) return {};
    const KivoRoleObject& fighter = *side.begin()->second;
    std::string values = ListOf("-載入技能-", fighter._RoleSkillManager) +
                         ListOf("-可執行技能-", fighter._SkillManagerPlayTemp);
    // These values belong to no side, so they are the same under either flag.
    for (const auto& value : KivoCommon::GetLookValues()) values += value._value + "\n";
    return values;
}

void BattleValues::OnUpdate() {
    SetText(KivoCommon::_ShowValues        ? ValuesOf(KivoCommon::_MyRole)
            : KivoCommon::_ShowEnemyValues ? ValuesOf(KivoCommon::_EnemyRole)
                                           : "");
}

COMPONENTS(BattleValues)
