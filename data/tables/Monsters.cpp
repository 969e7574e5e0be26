/*
 * Answers lookups on the monster, occupation and level tables and combines their rows into a
 * monster's stats. SelectMonster takes one monster row and one occupation row through caches,
 * scales HP, ATK and DEF by level and strength with AtLevel, and adds the level's costs through
 * LevelCost, which reads a third cache holding the whole level table. GetSkillIds, DefaultSkillAP
 * and GetNumbers then work from the finished record's own fields.
 */
#include "data/tables/Monsters.h"

#include "data/MonsterBattlePower.h"
#include "data/tables/Answers.h"
#include "engine/core/Format.h"

using namespace Zavel::Data;

TABLES(MonsterBaseDataModel, OccupationBaseDataModel, MonsterLevelDataModel)

MapOf<std::tuple<int32_t, int32_t, int32_t, float>, OccupationBaseDataModel> SelectOccupationBaseAll() {
    using Row = OccupationBaseDataModel;
    return SelectMap(Sql(), &Row::Id, &Row::RarityId, &Row::Star, &Row::SizeScale);
}
// Type is tested before Hierarchy, so a row of type 2 and hierarchy 3 gives 603 and not 602. For
// other types, hierarchies outside 2 to 4 give 0.
int32_t OccupationBaseDataModel::TransferItem() const {
    constexpr int kSpecial = 2;
    if (Type == kSpecial) return 603;
    return Hierarchy == 2 ? 601 : Hierarchy == 3 ? 602 : Hierarchy == 4 ? 604 : 0;
}

std::optional<int32_t> SelectOccupationBaseConvertArms(int32_t id) {
    auto arms = SelectNumbers<OccupationBaseDataModel>(Sql(), "Arms", {"Id"}, {id});
    // Id is only part of the key, so one occupation can bring several rows, by rarity, star and
    // size; the Arms of the last is taken, and an unknown id gives nullopt.
    return arms.empty() ? std::nullopt : std::optional(arms.back());
}
std::vector<int32_t> SelectOccupationBaseConvertOccupationId(int32_t arms) {
    return SelectNumbers<OccupationBaseDataModel>(Sql(), "Id", {"Arms"}, {arms});
}

MapOf<std::tuple<int32_t, int32_t>, MonsterLevelDataModel> SelectMonsterLevelAll() {
    return SelectMap(Sql(), &MonsterLevelDataModel::Level, &MonsterLevelDataModel::RarityId);
}

// monostate has a single value, so this cache has one entry: the whole level table, in which both
// costs are then found by level and rarity.
static Cache<std::monostate, MapOf<std::tuple<int32_t, int32_t>, MonsterLevelDataModel>> s_levels;

static int32_t LevelCost(int32_t level, int32_t rarity, int32_t MonsterLevelDataModel::*cost) {
    const auto& levels = s_levels.Get({}, [&] { return SelectMonsterLevelAll(); });
    const MonsterLevelDataModel* next = levels.Find({level, rarity});
    return next ? next->*cost : 0;
}
int32_t ConvertLevelExp(int32_t level, int32_t rarity) {
    return LevelCost(level, rarity, &MonsterLevelDataModel::EXP);
}
int32_t ConvertLevelMoney(int32_t level, int32_t rarity) {
    return LevelCost(level, rarity, &MonsterLevelDataModel::Money);
}

// ---------------------------------------------------------------- the computed stats

namespace {

// Towards zero; what is too large becomes the largest.
template <class Whole>
Whole Truncate(float value) {
    // The smallest whole number is a power of two and so exact as a float, while the largest
    // isn't: for int32_t, end is 2147483648. Comparing with end keeps the cast below within range.
    constexpr float end = -float(std::numeric_limits<Whole>::min());
    // Written as a negation so that NaN, which is never less than anything, also ends here instead
    // of reaching the cast, where it would be undefined.
    if (!(value < end)) return std::numeric_limits<Whole>::max();
    return value < -end ? std::numeric_limits<Whole>::min() : Whole(value);
}

// Players see these numbers, and so does the server: single precision, in this order.
template <class Whole>
Whole AtLevel(float growing, int32_t base, int32_t level, float strength) {
    // Level 1 adds no growth. With growing 2.5, base 100, level 4 and strength 1.5: 2.5 * 3 + 100
    // = 107.5, times 1.5 = 161.25, cut to 161. Widening level first keeps the subtraction from
    // overflowing at the lowest int32_t.
    return Truncate<Whole>((growing * float(int64_t(level) - 1) + float(base)) * strength);
}

}  // namespace

static Cache<int32_t, RowOf<MonsterBaseDataModel>> s_monsters;
static Cache<std::tuple<int32_t, int32_t, int32_t, float>, RowOf<OccupationBaseDataModel>> s_occupations;

RowOf<OccupationQualityDataModel> SelectMonster(int32_t monsterId, int32_t rarityId, int32_t occupationId,
                                                int32_t roleLevel, int32_t star, float sizeScale,
                                                float strength) {
    auto& monster = s_monsters.Get(monsterId, [&] { return SelectMonsterBase(monsterId); });
    auto& role = s_occupations.Get({occupationId, rarityId, star, sizeScale}, [&] {
        return SelectOccupationBase(occupationId, rarityId, star, sizeScale);
    });
    if (!monster || !role) return nullptr;

    // A new record for each call, so changing it leaves the cached rows alone. Only HP, ATK and
    // DEF depend on strength; fields not named here, such as AP, keep their defaults.
    auto stats = std::make_shared<OccupationQualityDataModel>();
    *stats = {
        .MonsterId = monster->Id,
        .RarityId = role->RarityId,
        .OccupationId = role->Id,
        .RoleLevel = roleLevel,
        .Star = role->Star,
        .SizeScale = role->SizeScale,
        .MonsterType = monster->Type,
        .OccupationType = role->Type,
        .OccupationHierarchy = role->Hierarchy,
        .Arms = role->Arms,
        .RoleHP = AtLevel<int64_t>(role->HPGrowing, role->HP, roleLevel, strength),
        .RoleSV = role->SV,
        .SVRate = role->SVRate,
        .RoleATK = AtLevel<int32_t>(role->ATKGrowing, role->ATK, roleLevel, strength),
        .RoleDEF = AtLevel<int32_t>(role->DEFGrowing, role->DEF, roleLevel, strength),
        .RoleRD = role->RD,
        .RoleAS = role->AS,
        .RoleMS = role->MS,
        .RoleDR = role->DR,
        .RoleSB = role->SB,
        .RoleSBL = role->SBL,
        .RoleCS = role->CS,
        .RoleCD = role->CD,
        .RoleHD = role->HD,
        .RoleType = role->RoleType,
        .RoleAR = role->AR,
        .SuckHP = role->SuckHP,
        .FixedSuckHP = role->FixedSuckHP,
        .SuckHPRate = role->SuckHPRate,
        .SHRate = role->SHRate,
        .SHRRate = role->SHRRate,
        .PHRate = role->PHRate,
        .PHRRate = role->PHRRate,
        .LHRate = role->LHRate,
        .LHRRate = role->LHRRate,
        .BHRate = role->BHRate,
        .BHRRate = role->BHRRate,
        .LAHRate = role->LAHRate,
        .LAHRRate = role->LAHRRate,
        .CureRate = role->CureRate,
        .TransferLevel = role->TransferLevel,
        .MaxLevel = role->MaxLevel,
        .LevelEXP = ConvertLevelExp(roleLevel, role->RarityId),
        .LevelMoney = ConvertLevelMoney(roleLevel, role->RarityId),
        .TrueDamage = role->TrueDamage,
        .SkillId1 = role->AttackId,
        .SkillId2 = monster->SkillId,
        .SkillId3 = role->SkillId1,
        .SkillId4 = role->SkillId2,
        .SkillId5 = role->SkillId3,
        .SkillId6 = role->SkillId4,
        .SkillId7 = role->SkillId5,
        .SkillId8 = role->SkillId6,
        .SkillId9 = role->SkillId7,
        .SkillId10 = role->SkillId8,
        .SkillId11 = role->SkillId9,
        .SkillId12 = role->SkillId10,
    };
    return stats;
}

std::array<int32_t, 12> OccupationQualityDataModel::GetSkillIds() const {
    return {SkillId1, SkillId2, SkillId3, SkillId4,  SkillId5,  SkillId6,
            SkillId7, SkillId8, SkillId9, SkillId10, SkillId11, SkillId12};
}

int64_t OccupationQualityDataModel::DefaultSkillAP() const {
    constexpr int kFirstSkill = 101;
    int64_t power = 0;
    int place = kFirstSkill;
    for (int32_t id : GetSkillIds()) {
        if (id != 0) power += MonsterBattlePower::ConvertBattlePower(1, place);
        // Empty slots use up their place too: ids 5, 0, 7 at the front count as places 101 and
        // 103, so the order of GetSkillIds decides the result.
        ++place;
    }
    return power;
}
int64_t OccupationQualityDataModel::CalculationPower(int64_t hp, int32_t atk, int32_t def) {
    using Power = MonsterBattlePower;
    // A float holds every whole number exactly only up to 16777216, so larger HP may be rounded
    // before it is converted.
    return Power::ConvertBattlePower(float(hp), Power::HP) +
           Power::ConvertBattlePower(float(atk), Power::Atk) +
           Power::ConvertBattlePower(float(def), Power::Def);
}

std::vector<OccupationQualityDataModel::Number> OccupationQualityDataModel::GetNumbers() const {
    // Ratios are scaled to hundredths before formatting, 0.25 going in as 25, and no percent sign
    // is added here.
    auto percent = [](float ratio) { return ToText(ratio * 100, "0.#"); };
    return {
        {"3001", ToText(RoleHP)},    {"3003", ToText(RoleATK)},      {"3004", ToText(RoleDEF)},
        {"3005", percent(RoleRD)},   {"3007", ToText(RoleAS * 100)}, {"3008", ToText(RoleMS * 10000)},
        {"3009", percent(RoleDR)},   {"3010", percent(RoleSB)},      {"3011", percent(RoleSBL)},
        {"3012", percent(RoleCS)},   {"3013", percent(RoleCD)},      {"3014", ToText(SuckHP * 100)},
        {"3025", percent(CureRate)}, {"3028", ToText(TrueDamage)},
    };
}
