// Turns monsters into fighters, and rows of the tables into what the battle works with.
#include <ranges>

#include "battle/fighters/KivoCommon.h"
#include "data/tables/Growth.h"
#include "data/tables/Skills.h"
#include "engine/core/ForEach.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "framework/ZVDebugMsg.h"

// Builds a fighter from a table row alone: team 0 is the player's side, 1 the enemy's. The stats
// are cast to the fighter's own types.
static NewFighter MakeFighter(int teamType, const OccupationQualityDataModel& monster) {
    NewFighter fighter(new KivoRoleObject);
    fighter->_TeamType = teamType;
#define TAKE(stat) fighter->_##stat = monster.stat;
    FOR_EACH(TAKE, MonsterId, RarityId, OccupationId, RoleLevel, MonsterType, OccupationType, Arms, SizeScale)
#undef TAKE
#define TAKE(qualityType, name, stat, buffAdd) fighter->_##stat = decltype(fighter->_##stat)(monster.stat);
    STRENGTHEN_STATS(TAKE)
#undef TAKE
    auto skills = monster.GetSkillIds();
    // GetSkillIds must give at least kSkills entries, as the index is not checked. Every skill
    // starts at level 1.
    for (int i = 0; i < KivoRoleObject::kSkills; ++i) {
        fighter->_SkillId[i] = skills[size_t(i)];
        fighter->_SkillLevel[i] = 1;
    }
    return fighter;
}

// It fights with the skills that are unlocked and chosen, at their levels.
static NewFighter MakeFighter(int teamType, const UserMonsterDataModel& monster) {
    // The table's skills are filled in first and then replaced one by one below.
    NewFighter fighter = MakeFighter(teamType, monster.MonsterData);
    fighter->_SequenceId = monster.SequenceId;
    for (int i = 0; i < KivoRoleObject::kSkills; ++i) {
        // Kept aside because the next line may turn the slot into 0. The level is looked up by the
        // original id, so a locked skill ends with id 0 but still carries its level.
        int id = fighter->_SkillId[i];
        fighter->_SkillId[i] = KivoCommon::SkillLock(monster, id);
        fighter->_SkillLevel[i] = KivoCommon::GetSkillLevel(monster, id);
    }
    return fighter;
}

// Gives the id back only for a skill that the monster has, unlocked and selected; otherwise 0,
// which leaves the fighter's slot without a skill.
int KivoCommon::SkillLock(const UserMonsterDataModel& monster, int skillId) {
    const MonsterSkill* skill = monster.Skill(skillId);
    return skill && !skill->IsLock && skill->IsSelect ? skillId : 0;
}
int KivoCommon::GetSkillLevel(const UserMonsterDataModel& monster, int skillId) {
    const MonsterSkill* skill = monster.Skill(skillId);
    // 0 for a skill that the monster doesn't have.
    return skill ? skill->SkillLevel() : 0;
}

NewFighter KivoCommon::CreateRoleObject(const UserMonsterDataModel& monster) {
    return MakeFighter(0, monster);
}
// An opponent from another player keeps its own choice of skills, their levels and its SequenceId.
NewFighter KivoCommon::CreateArenaEnemyObject(const UserMonsterDataModel& monster) {
    return MakeFighter(1, monster);
}
NewFighter KivoCommon::CreateRoleObject(const OccupationQualityDataModel& monster) {
    return MakeFighter(0, monster);
}
NewFighter KivoCommon::CreateEmenyObject(const OccupationQualityDataModel& monster) {
    return MakeFighter(1, monster);
}
// Only MonsterData is passed on, so unlike an arena enemy this one has all the table's skills at
// level 1, and the monster's SequenceId is not taken over.
NewFighter KivoCommon::CreateEmenyObject(const UserMonsterDataModel& monster) {
    return MakeFighter(1, monster.MonsterData);
}

// ---------------------------------------------------------------- what makes them stronger

static void Take(KivoRoleObject& fighter, const StrengthenDataModel& step) {
    fighter._StrengthenControl.AddStrengthen(step.QualityType, step.DataType, step.QualityNumber);
}
// A player's monster knows which steps it has taken; those not yet strengthened add nothing.
void KivoCommon::GetStrengthen(KivoRoleObject& fighter, const UserMonsterDataModel& monster) {
    for (const auto& [id, step] : monster.Steps())
        if (step.IsStrengthen) Take(fighter, step.Data);
}
// For fighters known only by a number of steps: the first ones by StrengthenId are applied. With
// ids 11, 12 and 13 and a count of 2, 11 and 12 count. A count beyond the list takes them all.
void KivoCommon::GetStrengthen(KivoRoleObject& fighter, int count) {
    // Also keeps negative counts away from views::take, which doesn't allow them.
    if (count <= 0) return;
    auto steps = SelectStrengthen(fighter._OccupationId, fighter._RarityId);
    // Only a warning: with no steps the sort and the loop below do nothing, and the fighter goes
    // on without strengthening.
    if (steps.empty())
        Zavel::ZVDebugMsg::CustomLogWarn(Format("查詢不到突破資料\n職業編號:{0}, 稀有度編號:{1}",
                                                fighter._OccupationId, fighter._RarityId));
    // The steps are sorted here so that the first ones are the lowest, whatever order the lookup
    // gives.
    std::ranges::sort(steps, {}, &StrengthenDataModel::StrengthenId);
    for (const auto& step : steps | std::views::take(count)) Take(fighter, step);
}

void KivoCommon::GetEquipment(KivoRoleObject& fighter, const std::vector<MonsterEquipDataModel>& pieces) {
    for (const auto& piece : pieces)
        for (const auto& line : piece.GetMonsterEquipNumbers())
            fighter._EquipmentControl.AddEquipMent(line.buffAdd, line.buffType, line.buffValue);
}
// A null suit means no suit skill. The skill always goes to the first of the three places.
void KivoCommon::GetEquipmentSuit(KivoRoleObject& fighter, const MonsterEquipSuitDataModel* suit) {
    if (suit) fighter._EquipmentsuitControl.AddEquipMentSuitSkill(suit->EquipSkill, suit->SkillLevel, 1);
}

// ---------------------------------------------------------------- joining

KivoRoleObject& KivoCommon::Register(NewFighter fighter, const FighterEntry& entry, const std::string& name,
                                     int pointId, double magnification) {
    // The side follows from the team type that MakeFighter set. The entry's model is used
    // unchecked from here on, so callers must make sure that there is one.
    Side& side = SideOf(fighter->_TeamType);
    fighter->_StartPoint = entry.model->WorldPosition();
    fighter->StartSet(entry.model);
    entry.model->SetName(name);
    // The next free key: 0, 1, 2 as fighters join. It relies on nobody leaving the side in
    // between; with 0 and 2 left, the size would give 2 again, and emplace would keep the old
    // entry.
    fighter->_ArrayPoint = int(side.size());
    fighter->_PointId = pointId;
    // The bonuses read the fighter's stats through _Parent, which must be set by now. An entry
    // without a player's monster gets no strengthening here.
    if (entry.monster) GetStrengthen(*fighter, *entry.monster);
    GetEquipment(*fighter, entry.equipment.pieces);
    GetEquipmentSuit(*fighter, entry.equipment.suit.get());
    // The side owns the fighter from here on and the local pointer is empty, so the rest works
    // through the reference.
    KivoRoleObject& joined = *side.emplace(fighter->_ArrayPoint, std::move(fighter)).first->second;
    // Called last, when strengthening, equipment and suit are all summed up.
    joined.AddValue(magnification);
    return joined;
}

void KivoCommon::CreateSupportMonster(const std::vector<FighterEntry>& entries) {
    int index = 0;
    for (const FighterEntry& entry : entries) {
        // Counted before the check, so skipped entries use up a number too. If the second of three
        // is missing, the others get points 0 and 2, though their keys in an empty side would be 0
        // and 1.
        int pointId = index++;
        // They join the player's side, with a magnification of 1.
        if (entry.monster && entry.model)
            Register(CreateRoleObject(*entry.monster), entry, "Friend", pointId, 1);
    }
}

// ---------------------------------------------------------------- rows of the tables

std::shared_ptr<KivoSkillObject> KivoCommon::SearchSkill(int skillId, int skillLevel) {
    // No row for this skill at this level gives null, so callers must check before use.
    const auto& row = SelectSkill(skillId, skillLevel);
    if (!row) return nullptr;
    auto skill = std::make_shared<KivoSkillObject>();
// Column and field differ only by the underscore. A new column has to be added to the list below,
// or the skill keeps its default for it.
#define TAKE(column) skill->_##column = row->column;
    FOR_EACH(TAKE, SkillId, SkillLevel, MainSkillId, NextId, SkillType, TriggerFunc, CycleType, CycleValue,
             DelayTime, TargetType, TargetCount, ChangeTarget, Arms, ScopeType, ScopeRange, ScopeLength,
             AttackDistance, PurposeType, ExtraPurposeType, HarmFix, TrueDamageType, HarmRatio, LifeCycle,
             OriginMonsterId, OriginOccupation, ChangeMonsterId, ChangeOccupation, ActionName, EffectName,
             HitEffectName, CSEffectName, SBEffectName, DREffectName, SuitBuffVFXId, SoundEffectId,
             ActionTime, EffectStartPoint, TargetPoint, HitEffectPoint, HitEffectCloseValue, EffectType,
             CloseType, CloseValue, EffectFlyType, EffectFlySufferType, SuitBuffPoint, SuitBuffCloseValue,
             SoundEffectType, SizeScale, HitEffectSizeScale, EffectFlySufferRange, SkillAPType, SkillTrigger,
             SkillBase, SkillGainRate)
#undef TAKE
    return skill;
}

std::vector<MonsterCallDataModel> KivoCommon::SearchMonsterCall(int skillId) {
    return SelectMonsterCall(skillId);
}
std::shared_ptr<SoulStoneDataModel> KivoCommon::SearchSoulStone(int stoneId, int stoneLevel) {
    return SelectSoulStone(stoneId, stoneLevel);
}
