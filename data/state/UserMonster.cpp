/*
 * Builds a monster from table rows and keeps its skills in line with the strengthening steps it
 * has taken. Steps are built before skills, because the steps decide which skills begin locked.
 * Taking a step or giving it back goes through SetStep, which also updates the skill that the step
 * names. A new level swaps only the stat row, while a new star or occupation goes through Rebuild,
 * which makes both maps anew and takes the old steps again. Power is worked out from these maps at
 * each call.
 */
#include "data/state/UserMonster.h"

#include "data/MonsterBattlePower.h"
#include "data/tables/Equipment.h"
#include "data/tables/Skills.h"
#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"

using Power = MonsterBattlePower;
using Zavel::ZVDebugMsg;

// A skill's type for ConvertBattlePower is 101 plus its Index: 101 at place 0, 103 at place 2.
static constexpr int kUnlocksSkill = 107, kRaisesSkill = 108, kFirstSkillPower = 101;

// ---------------------------------------------------------------- skills

int64_t MonsterSkill::DefaultSkillAP() const {
    return Power::ConvertBattlePower(1, kFirstSkillPower + Index);
}
int64_t MonsterSkill::StrengthenSkillAP() const {
    // The amounts of this and DefaultSkillAP add up to the level: 1 + 2 for StoredLevel 3, and 1 -
    // 1 for a locked skill.
    return Power::ConvertBattlePower(float(IsLock ? -1 : StoredLevel - 1), kFirstSkillPower + Index);
}
int64_t MonsterSkill::FullSkillAP() const {
    return Power::ConvertBattlePower(float(SkillLevel()), kFirstSkillPower + Index);
}

template <class Sum>
static int64_t SumOf(const OrderedMap<int, MonsterSkill>& skills, Sum sum) {
    int64_t total = 0;
    for (const auto& [id, skill] : skills) total += (skill.*sum)();
    return total;
}
int64_t UserMonsterDataModel::DefaultSkillsAP() const {
    return SumOf(_skills, &MonsterSkill::DefaultSkillAP);
}
int64_t UserMonsterDataModel::StrengthenSkillsAP() const {
    return SumOf(_skills, &MonsterSkill::StrengthenSkillAP);
}
int64_t UserMonsterDataModel::FullSkillsAP() const { return SumOf(_skills, &MonsterSkill::FullSkillAP); }

const MonsterSkill& UserMonsterDataModel::NormalAttackSkill() const {
    // Index 0 is the first id of the monster's row. The reference is good until the skills are
    // built again, which clears the map.
    for (const auto& [id, skill] : _skills)
        if (skill.Index == 0) return skill;
    throw InvalidOperationException(Format("monster {0} has no basic attack", MonsterId));
}

void UserMonsterDataModel::SelectSkill(int skillId) {
    if (skillId == 0) return;
    MonsterSkill* skill = _skills.Find(skillId);
    if (!skill) return ZVDebugMsg::CustomLogWarn("找不到此技能", "yellow");
    // Only a selectable skill replaces the choice, and the previous one is unmarked below, so at
    // most one carries IsSelect.
    if (skillId == _skillSelect || skill->SkillType != MonsterSkill::kSelectable) return;
    if (MonsterSkill* before = _skills.Find(_skillSelect)) before->IsSelect = false;
    skill->IsSelect = true;
    _skillSelect = skillId;
}

void UserMonsterDataModel::MandatorySelectSkill() {
    for (const auto& [id, skill] : _skills)
        if (skill.SkillType == MonsterSkill::kSelectable) return SelectSkill(id);
}

// ---------------------------------------------------------------- strengthening

// In the order of the table, so that a step's number is its place less that of the first.
struct StrengthenStat {
    int qualityType;
    float (*base)(const OccupationQualityDataModel&);
    int power;
};
static const StrengthenStat* FindStat(int qualityType) {
    // Filled from the same list as StrengthenAP, so a stat added there enters both. Lambdas
    // without captures turn into plain function pointers, which lets the table be constexpr.
    static constexpr StrengthenStat stats[] = {
#define STRENGTHEN_ENTRY(number, name, stat, power) \
    {number, [](const OccupationQualityDataModel& data) { return float(data.stat); }, power},
        STRENGTHEN_STATS(STRENGTHEN_ENTRY)
#undef STRENGTHEN_ENTRY
    };
    for (const auto& stat : stats)
        if (stat.qualityType == qualityType) return &stat;
    return nullptr;
}

int StrengthenCollection::Count() const { return _monster.Steps().Count(); }

int StrengthenCollection::StrengthenCount() const {
    int taken = 0;
    for (const auto& [id, step] : _monster.Steps()) taken += step.IsStrengthen;
    return taken;
}

std::vector<const StrengthenStep*> StrengthenCollection::NextStrengthen() const {
    std::vector<const StrengthenStep*> next;
    for (const auto& [id, step] : _monster.Steps()) {
        if (step.IsStrengthen) continue;
        // A PreposeId below 1 needs nothing before it; one that isn't among the steps keeps its
        // step closed. With step 1 taken and steps 2 and 3 both naming it, both are returned. The
        // pointers lead into the monster's own steps and don't outlive a rebuild.
        const StrengthenStep* before = _monster.Steps().Find(step.Data.PreposeId);
        if (step.Data.PreposeId < 1 || (before && before->IsStrengthen)) next.push_back(&step);
    }
    return next;
}

float StrengthenCollection::AmountOf(const StrengthenDataModel& step) const {
    const StrengthenStat* stat = FindStat(step.QualityType);
    if (!stat) return 0;
    // Type 1 is a flat amount, others are shares of the monster's present row: 0.1 of a base of
    // 500 gives 50, and more once the base grows.
    return step.DataType == 1 ? step.QualityNumber : step.QualityNumber * stat->base(_monster.MonsterData);
}

float StrengthenCollection::Total(int qualityType) const {
    double total = 0;
    for (const auto& [id, step] : _monster.Steps())
        if (step.IsStrengthen && step.Data.QualityType == qualityType) total += AmountOf(step.Data);
    return float(total);
}

int64_t StrengthenCollection::StrengthenAP() const {
    int64_t power = 0;
#define STRENGTHEN_POWER(number, name, stat, type) power += Power::ConvertBattlePower(Total(number), type);
    STRENGTHEN_STATS(STRENGTHEN_POWER)
#undef STRENGTHEN_POWER
    return power;
}

int64_t StrengthenCollection::NextStrengthenAP() const {
    auto next = NextStrengthen();
    if (next.empty()) return 0;
    // Several steps may be open, but only the first is valued.
    const StrengthenDataModel& step = next.front()->Data;
    if (const StrengthenStat* stat = FindStat(step.QualityType))
        return Power::ConvertBattlePower(AmountOf(step), stat->power);
    // Raising a skill is worth the difference between its power now and that of a copy at the
    // step's level. Other steps without a stat, such as unlocking, give 0.
    const MonsterSkill* skill = step.QualityType == kRaisesSkill ? _monster.Skill(step.SkillId) : nullptr;
    if (!skill) return 0;
    MonsterSkill raised = *skill;
    raised.StoredLevel = step.SkillLevel;
    return raised.FullSkillAP() - skill->FullSkillAP();
}

std::vector<OccupationQualityDataModel::Number> StrengthenCollection::GetNumbers() const {
    // Percents show one decimal where they need it. Steps add shares of life and the like, not whole numbers.
    auto whole = [](float value) { return ToText(std::round(value)); };
    auto plain = [](float value) { return ToText(value); };
    auto rate = [](float value, float scale = 100) { return ToText(value * scale, "0.#"); };
    return {{"3001", whole(StrengthenHP())},
            {"3003", whole(StrengthenATK())},
            {"3004", whole(StrengthenDEF())},
            {"3005", rate(StrengthenRD())},
            {"3007", rate(StrengthenAS())},
            {"3008", rate(StrengthenMS(), 10'000)},  // the scale of the stat beside it
            {"3009", rate(StrengthenDR())},
            {"3010", rate(StrengthenSB())},
            {"3011", rate(StrengthenSBL())},
            {"3012", rate(StrengthenCS())},
            {"3013", rate(StrengthenCD())},
            {"3014", plain(StrengthenSuckHP() * 100)},
            {"3025", rate(StrengthenCureRate())},
            {"3028", plain(StrengthenTrueDamage())}};
}

void UserMonsterDataModel::WarnOfMissingSkill(int skillId) const {
    ZVDebugMsg::CustomLogWarn(
        Format(
            "該魔物的突破資料與技能資料不相同，魔物流水號：{0}，種族邊號 : {1}，職業編號 : {2}，稀有度編號 : "
            "{3}，星等 : {4}，魔物大小 : {5}，技能編號 : {6}",
            SequenceId, MonsterId, OccupationId, RarityId, Star, SizeScale(), skillId),
        "yellow");
}

static void TakeStep(const StrengthenDataModel& step, MonsterSkill& skill) {
    if (step.QualityType == kUnlocksSkill) skill.IsLock = false;
    // A raise on a locked skill only sets level 1, so order matters: unlock then raise gives 2,
    // raise then unlock gives 1.
    if (step.QualityType == kRaisesSkill) skill.StoredLevel = skill.IsLock ? 1 : skill.StoredLevel + 1;
}

void UserMonsterDataModel::SetStep(int strengthenId, bool taken) {
    StrengthenStep* step = _steps.Find(strengthenId);
    if (!step)
        return ZVDebugMsg::CustomLogWarn(
            Format("此突破編號不存在於該職業中，\n突破編號:{0}、職業編號:{1}", strengthenId, OccupationId),
            "yellow");
    step->IsStrengthen = taken;
    // Dropped before the returns below, so a step on a plain stat clears it too.
    SkillsByStar.reset();
    int quality = step->Data.QualityType;
    if (quality != kRaisesSkill && quality != kUnlocksSkill) return;
    MonsterSkill* skill = _skills.Find(step->Data.SkillId);
    if (!skill) return WarnOfMissingSkill(step->Data.SkillId);
    // Works on top of the level as it stands and doesn't ask whether the step was taken before, so
    // a raise passed twice counts twice.
    if (taken) return TakeStep(step->Data, *skill);
    // As if only the steps that are left had ever been taken: their order counts.
    skill->IsLock = skill->UnlockStrengthenLevel > 0;
    skill->StoredLevel = 1;
    // With an unlock and two raises taken, the level is 3; giving back the last raise starts over
    // locked at 1 and ends at 2.
    for (const auto& [id, other] : _steps)
        if (other.IsStrengthen && other.Data.SkillId == skill->SkillId) TakeStep(other.Data, *skill);
}

void UserMonsterDataModel::StrengthenAbility(int strengthenId) {
    if (!_steps.Empty()) SetStep(strengthenId, true);
}
void UserMonsterDataModel::RemoveStrengthen(int strengthenId) { SetStep(strengthenId, false); }

void UserMonsterDataModel::StrengthenAbilitys(int count) {
    // Takes the first steps in the map's order, without a look at PreposeId; a count above their
    // number takes them all, 0 or less none.
    for (const auto& [id, step] : _steps)
        if (count-- > 0) SetStep(id, true);
}
void UserMonsterDataModel::RemoveStrengthens(int count) {
    for (const auto& [id, step] : _steps)
        if (count-- > 0) SetStep(id, false);
}

// ---------------------------------------------------------------- the monster

UserMonsterDataModel::UserMonsterDataModel(const Key& key, OccupationQualityDataModel monsterData,
                                           const std::vector<StrengthenDataModel>& strengthens,
                                           const std::vector<SkillDataModel>& skills, int star,
                                           bool myFavourite, Favour favour)
    : SequenceId(key.SequenceId),
      MonsterId(key.MonsterId),
      RarityId(key.RarityId),
      OccupationId(key.OccupationId),
      Level(monsterData.RoleLevel),
      Star(star),
      MyFavourite(myFavourite),
      FavorabilityLevel(favour.level),
      FavorabilityExp(favour.exp),
      HaveReward(favour.haveReward),
      MonsterData(std::move(monsterData)) {
    for (int place = 1; place < int(Enum_EquipPlace::Max); ++place) EquipItems.Set(Enum_EquipPlace(place), 0);
    BuildSteps(strengthens);
    BuildSkills(skills);
}

std::shared_ptr<UserMonsterDataModel> UserMonsterDataModel::Create(const Key& key, int level, int star,
                                                                   float sizeScale, float strength) {
    auto data =
        SelectMonster(key.MonsterId, key.RarityId, key.OccupationId, level, star, sizeScale, strength);
    if (!data) {
        ZVDebugMsg::CustomLogWarn(
            Format("種族編號:{0}、職業編號:{1}、稀有度:{2}、等級:{3}，不存在於 '(203)魔物職業素質資料表'",
                   key.MonsterId, key.OccupationId, key.RarityId, level),
            "yellow");
        return nullptr;
    }
    auto monster = std::make_shared<UserMonsterDataModel>(
        key, *data, SelectStrengthen(key.OccupationId, key.RarityId), FirstLevelSkills(*data), star);
    // The constructor leaves no skill chosen, so a monster made without Create has none until one
    // is selected.
    monster->MandatorySelectSkill();
    return monster;
}

std::vector<SkillDataModel> FirstLevelSkills(const OccupationQualityDataModel& data) {
    std::vector<SkillDataModel> rows;
    // Ids without a row for level 1 are passed over. BuildSkills works out the places by itself,
    // so such gaps don't shift them.
    for (int id : data.GetSkillIds())
        if (auto& row = ::SelectSkill(id, 1)) rows.push_back(*row);
    return rows;
}

void UserMonsterDataModel::BuildSteps(const std::vector<StrengthenDataModel>& strengthens) {
    // Which steps were taken is lost here, so Rebuild notes them first. A double id throws, as
    // SetStep finds steps by id alone.
    _steps.Clear();
    for (const auto& row : strengthens)
        if (!_steps.Add(row.StrengthenId, {row}))
            throw ArgumentException(Format("strengthening step {0} stands twice", row.StrengthenId));
}

void UserMonsterDataModel::BuildSkills(const std::vector<SkillDataModel>& skills) {
    OrderedMap<int, int> places;
    int place = 0;
    for (int id : MonsterData.GetSkillIds()) {
        if (id != 0 && !places.Add(id, place)) throw ArgumentException(Format("skill {0} stands twice", id));
        // Empty places count too: ids 11, 0, 13 give Index 0 to the first and 2 to the last. The
        // Index picks the power type and the basic attack.
        ++place;
    }
    _skills.Clear();
    SkillsByStar.reset();
    // Without this, SelectSkill would take the same id for already chosen and return before
    // marking the new object.
    _skillSelect = 0;
    for (const auto& row : skills)
        if (const int* index = places.Find(row.SkillId))
            if (!_skills.Add(row.SkillId, MonsterSkill(row.SkillId, row.SkillTemp, *index)))
                throw ArgumentException(Format("skill {0} stands twice", row.SkillId));
    int number = 0;
    for (const auto& [id, step] : _steps) {
        // Counts each step, not just the unlocking ones: if the third step unlocks,
        // UnlockStrengthenLevel is 3. It starts at 1, since SetStep reads anything above 0 as a
        // skill that begins locked.
        ++number;
        if (step.Data.QualityType != kUnlocksSkill) continue;
        if (MonsterSkill* skill = _skills.Find(step.Data.SkillId)) {
            skill->IsLock = true;
            skill->UnlockStrengthenLevel = number;
        } else {
            WarnOfMissingSkill(step.Data.SkillId);
        }
    }
}

void UserMonsterDataModel::Rebuild(const std::vector<StrengthenDataModel>& strengthens,
                                   const std::vector<SkillDataModel>& skills) {
    std::vector<int> taken;
    int chosen = _skillSelect;
    for (const auto& [id, step] : _steps)
        if (step.IsStrengthen) taken.push_back(id);
    BuildSteps(strengthens);
    BuildSkills(skills);
    // Matched by id, so a step that the new rows lack isn't carried over. Taking them in the old
    // order also brings back locks and skill levels, which BuildSkills has just reset.
    for (int id : taken) StrengthenAbility(id);
    if (_skills.Contains(chosen))
        SelectSkill(chosen);
    else
        MandatorySelectSkill();
}

int UserMonsterDataModel::LevelUpMax() const {
    // A TransferLevel of 30 under a MaxLevel of 60 gives 30; 0, or one above the maximum, gives
    // 60.
    int transfer = MonsterData.TransferLevel, max = MonsterData.MaxLevel;
    return transfer >= 1 && transfer <= max ? transfer : max;
}

int64_t UserMonsterDataModel::AP() const {
    return OccupationQualityDataModel::CalculationPower(BasicHP(), BasicATK(), BasicDEF());
}
int64_t UserMonsterDataModel::FullAP() const { return AP() + Strengthens().StrengthenAP() + FullSkillsAP(); }

void UserMonsterDataModel::LevelUpdate(const OccupationQualityDataModel& data) {
    if (data.MonsterId != MonsterId) throw ArgumentException("種族不同");
    if (data.OccupationId != OccupationId) throw ArgumentException("職業不同");
    // Measured against the current row's maximum, before anything has changed. Steps and skills
    // stay as they are, but shares follow the new row.
    if (data.RoleLevel > MonsterData.MaxLevel) return ZVDebugMsg::CustomLogWarn("超過等級上限", "yellow");
    Level = data.RoleLevel;
    MonsterData = data;
}

void UserMonsterDataModel::StarUpdate(const OccupationQualityDataModel& data,
                                      const std::vector<SkillDataModel>& skills) {
    if (data.MonsterId != MonsterId) throw ArgumentException("種族不同");
    // Set before Rebuild, as BuildSkills reads the skill ids from it.
    MonsterData = data;
    Level = data.RoleLevel;
    std::vector<StrengthenDataModel> same;
    // Copied out, because BuildSteps clears the map before it reads the rows.
    for (const auto& [id, step] : _steps) same.push_back(step.Data);
    Rebuild(same, skills);
}

void UserMonsterDataModel::Transfer(const OccupationQualityDataModel& data,
                                    const std::vector<StrengthenDataModel>& strengthens,
                                    const std::vector<SkillDataModel>& skills) {
    if (data.MonsterId != MonsterId) throw ArgumentException("種族不同");
    // Both checks come before the first write, so a refused transfer leaves the monster as it was.
    if (data.RoleLevel != MonsterData.RoleLevel) throw ArgumentException("轉職後等級必須為相同");
    MonsterData = data;
    OccupationId = data.OccupationId;
    Rebuild(strengthens, skills);
}
