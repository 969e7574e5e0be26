/*
 * Turns a monster's stats, skills and equipment into a battle power, and scales enemies until they
 * reach a given one. MonsterFullAP is the centre: it takes basic stats with strengthening, adds
 * equipment and then shields, applies the magnification, and lets NewBaseAP combine offence with
 * endurance. CreateEnemy builds an enemy from its row and may ask ConvertMonsterAP for the
 * magnification, which in turn measures the monster with MonsterFullAP. The previews of growth
 * subtract two full powers. PowerBasis holds table values that these steps share, so the tables
 * must be open when it is filled.
 */
#include "data/MonsterBattlePower.h"

#include "data/state/UserData.h"
#include "data/tables/Answers.h"
#include "data/tables/Equipment.h"
#include "data/tables/Growth.h"
#include "data/tables/Skills.h"
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "engine/core/Number.h"
#include "framework/ZVDebugMsg.h"
#include "framework/ZVMath.h"

using Zavel::ZVDebugMsg;

// ---------------------------------------------------------------- equipment

std::shared_ptr<MonsterEquipSuitDataModel> MonsterEquipment::CheckSuitActiveStateEquip(
    const std::vector<int32_t>& equipIds) {
    auto worn = [&](int32_t id) { return std::find(equipIds.begin(), equipIds.end(), id) != equipIds.end(); };
    for (const auto& suit : PowerBasis().suits) {
        auto ids = suit.GetEqIDs();
        // A row without a first piece never counts as complete; all_of alone would accept an empty
        // list of ids.
        if (suit.EquipId1 > 0 && std::all_of(ids.begin(), ids.end(), worn))
            return std::make_shared<MonsterEquipSuitDataModel>(suit);
    }
    return nullptr;
}

std::shared_ptr<MonsterEquipSuitDataModel> MonsterEquipment::CheckSuitActiveStateEquip(
    const std::vector<MonsterEquipDataModel>& worn) {
    std::vector<int32_t> ids;
    for (const auto& piece : worn) ids.push_back(piece.EquipId);
    return CheckSuitActiveStateEquip(ids);
}

// The suit is looked up in the member, since the argument has been moved from by then; this relies
// on pieces being declared before suit.
MonsterEquipment::MonsterEquipment(std::vector<MonsterEquipDataModel> worn)
    : pieces(std::move(worn)), suit(CheckSuitActiveStateEquip(pieces)) {}

MonsterEquipment::MonsterEquipment(const IEnemyData& enemy) {
    for (auto [id, fluxing] : enemy.GetEquipDatas()) {
        // Id 0 stands for no piece, so it is passed over without the warning that an unknown id
        // gets.
        if (id == 0) continue;
        if (auto row = SelectEquipMent(id, fluxing))
            pieces.push_back(*row);
        else
            ZVDebugMsg::CustomLogWarn(
                Format("關卡敵人資料表，無該編號資料，Id:{0}、EquipIdFluxing:{1}", id, fluxing), "yellow");
    }
    suit = CheckSuitActiveStateEquip(pieces);
}

MonsterEquipment::MonsterEquipment(const UserDataModel& player, const UserMonsterDataModel& monster) {
    for (const auto& [place, sequenceId] : monster.EquipItems) {
        // A piece that the player doesn't hold, or that has no table row, is left out silently and
        // so can't complete a suit either.
        auto* piece = player.UserMonsterEquips.Find(sequenceId);
        if (piece && (*piece)->EquipBaseData) pieces.push_back(*(*piece)->EquipBaseData);
    }
    suit = CheckSuitActiveStateEquip(pieces);
}

// Shares are taken of the basic hit points, not of the running sum, so bonuses don't compound.
// With 1000 basic, 200 from strengthening, a share of 0.1 and an amount of 50, the result is 1200
// + 100 + 50 = 1350.
float FullLife(const UserMonsterDataModel& monster, const std::vector<MonsterEquipDataModel>& worn) {
    float basic = float(monster.BasicHP()), hp = monster.Strengthens().StrengthenHP() + basic;
    for (const auto& piece : worn) {
        if (piece.BuffAdd1 < 1) continue;  // its second bonus counts only beside a first one
        for (const auto& bonus : piece.GetMonsterEquipNumbers()) {
            if (bonus.buffAdd != int(Enum_BuffAddType::Blood)) continue;
            if (bonus.buffType == 1) hp += bonus.buffValue * basic;
            if (bonus.buffType == 0) hp += bonus.buffValue;
        }
    }
    return hp;
}

// ---------------------------------------------------------------- the formula

static Cache<std::monostate, BattlePowerBasis> s_basis;

const BattlePowerBasis& PowerBasis() {
    return s_basis.Get({}, [] {
        auto& tables = GameTables::Current();
        BattlePowerBasis basis{tables.EnemyATK(), tables.DEFOffset(), {}, SelectEquipMentSuit()};
        for (const auto& [id, row] : SelectMonsterCPIndexAll()) {
            // A negative id would turn into a huge index once cast to size_t.
            if (id < 0) continue;
            // The list is indexed by id and grows to the highest one met: id 7 makes it 8 long.
            // Ids that the table leaves out stay empty, and ConvertBattlePower answers 0 for them.
            if (size_t(id) >= basis.worth.size()) basis.worth.resize(size_t(id) + 1);
            basis.worth[size_t(id)] = std::pair(row.Ratio, row.CPValue);
        }
        return basis;
    });
}

// Half to even. What can't be reckoned is worth nothing: a mistake in the tables must not keep players out.
static int64_t Whole(double value) { return TryConvert<int64_t>(value).value_or(0); }

float MonsterBattlePower::MonsterHitValue(float def, float sb, float sbl, float dr, float rd) {
    const auto& basis = PowerBasis();
    float attack = basis.enemyATK, offset = basis.defOffset;
    // Of each attack at least this much comes through: who could not be harmed would be worth any number.
    constexpr float kLeast = 0.02f;
    float rest = std::max(kLeast, 1 - def / (offset + def) - rd);
    // The first part is attacks neither blocked (sb) nor dodged (dr), the second the blocked ones,
    // reduced by sbl. With attack 100, rest 0.5, sb 0.2, dr 0.1 and sbl 0.5 that is 35 + 5 = 40.
    // The floor applies here again, so with a positive enemyATK the result stays above zero and
    // NewBaseAP can divide by it.
    return std::max(kLeast * attack * rest, (1 - sb - dr) * attack * rest + (1 - sbl) * (attack * sb * rest));
}

int64_t MonsterBattlePower::NewBaseAP(const Stats& s, float gainRate) {
    float offence = MonsterBaseDPS(s.as, s.ar, s.atk, s.cd, s.cs);
    float endurance = (s.hp + s.sv) / MonsterHitValue(s.def, s.sb, s.sbl, s.dr, s.rd);
    // The root makes the power grow in step when offence and endurance grow alike. Offence 400 and
    // endurance 25 give 100, times 20 is 2000; a gain rate of 0.25 then adds 500. The base is
    // rounded before the rate is applied to it.
    int64_t base = Whole(std::pow(double(offence * endurance), 0.5) * 20);
    return base + Whole(float(base) * gainRate);
}

// What skills of a monster and its suit add: as a rate for each unit of reach, as a rate, and as a shield.
struct SkillGains {
    float byReach = 0, others = 0;
    std::vector<SkillDataModel> shields;

    // Rates of type 1 are kept apart because MonsterFullAP divides them by the monster's ar before
    // adding the others.
    void Add(const SkillDataModel& row) { (row.SkillAPType == 1 ? byReach : others) += row.SkillGainRate; }
};

static constexpr int kShieldByHP = 406, kShieldByATK = 407, kShieldByDEF = 409;

static SkillGains GainsOf(const UserMonsterDataModel& monster, const MonsterEquipment& equipment) {
    std::vector<int32_t> ids, levels;
    for (const auto& [id, skill] : monster.Skills()) {
        // Of the selectable skills just the chosen ones count, so a monster with none selected
        // gets a lower power.
        if (skill.SkillType == MonsterSkill::kSelectable && !skill.IsSelect) continue;
        ids.push_back(id);
        levels.push_back(skill.SkillLevel());
    }
    SkillGains gains;
    for (size_t i = 0; i < ids.size(); ++i) {
        const auto& row = SelectSkill(ids[i], levels[i]);
        if (!row) continue;
        gains.Add(*row);
        if (row->PurposeType == kShieldByHP || row->PurposeType == kShieldByATK ||
            row->PurposeType == kShieldByDEF)
            gains.shields.push_back(*row);
    }
    // The suit's skill adds its gain rate alone; it is never listed among the shields.
    if (equipment.suit && equipment.suit->EquipSkill > 0)
        if (const auto& row = SelectSkill(equipment.suit->EquipSkill, equipment.suit->SkillLevel))
            gains.Add(*row);
    return gains;
}

static float ShieldValue(const std::vector<SkillDataModel>& rows, const MonsterBattlePower::Stats& s) {
    float shield = 0;
    for (const auto& row : rows) {
        // The trigger is a divisor below, so a row with 0 is reported and gives no shield.
        if (row.SkillTrigger == 0) {
            ZVDebugMsg::CustomLogWarn(
                Format("Run MonsterSvEffect Error，SkillId:{0}、SkillLevel:{1}", row.SkillId, row.SkillLevel),
                "yellow");
            continue;
        }
        float base = row.PurposeType == kShieldByHP ? s.hp : row.PurposeType == kShieldByATK ? s.atk : s.def;
        // The last factor is how long the shield lasts over the time between two triggers, with 1
        // / as for one attack. With as 2, trigger 4 and LifeCycle 4 it is 4 / 2 = 2; SkillBase 1
        // and HarmRatio 0.5 of 1000 hit points then make a shield of 1000.
        shield +=
            row.SkillBase * (row.HarmRatio * base * (row.LifeCycle / ((1 / s.as) * float(row.SkillTrigger))));
    }
    return shield;
}

// Stats that are rates themselves; equipment only adds shares to them.
static float* RateOf(MonsterBattlePower::Stats& s, Enum_BuffAddType stat) {
    using enum Enum_BuffAddType;
    // Hit points, attack and defence end in the default as well; AddEquipment handles those
    // itself, because their shares need a basic value.
    switch (stat) {
        case RD_Rate:
            return &s.rd;
        case ATK_Speed:
            return &s.as;
        case Dodge_Rate:
            return &s.dr;
        case SB_Rate:
            return &s.sb;
        case CH_Rate:
            return &s.cs;
        case CriticalHit:
            return &s.cd;
        case SBL_Rate:
            return &s.sbl;
        default:
            return nullptr;
    }
}

static void AddEquipment(MonsterBattlePower::Stats& s, const UserMonsterDataModel& monster,
                         const MonsterEquipment& equipment) {
    using enum Enum_BuffAddType;
    constexpr int kAmount = 0, kShare = 1;
    for (const auto& piece : equipment.pieces)
        for (const auto& bonus : piece.GetMonsterEquipNumbers()) {
            auto raise = [&](float& stat, float basic) {
                // Shares refer to the basic value without strengthening or other pieces, so the
                // order of the pieces doesn't change what a bonus is worth.
                if (bonus.buffType == kShare) stat += bonus.buffValue * basic;
                if (bonus.buffType == kAmount) stat += bonus.buffValue;
            };
            auto stat = Enum_BuffAddType(bonus.buffAdd);
            if (stat == Blood) raise(s.hp, float(monster.BasicHP()));
            if (stat == ATK) raise(s.atk, float(monster.BasicATK()));
            if (stat == DEF) raise(s.def, float(monster.BasicDEF()));
            // An amount, as opposed to a share, has no effect on a rate.
            if (float* rate = RateOf(s, stat); rate && bonus.buffType == kShare) *rate += bonus.buffValue;
        }
}

int64_t MonsterBattlePower::MonsterFullAP(const UserMonsterDataModel& monster,
                                          const MonsterEquipment& equipment, float* def) {
    const auto& basic = monster.MonsterData;
    auto grown = monster.Strengthens();
    Stats s;
    s.atk = float(basic.RoleATK) + grown.StrengthenATK();
    s.def = float(basic.RoleDEF) + grown.StrengthenDEF();
    s.hp = float(basic.RoleHP) + grown.StrengthenHP();
    s.as = basic.RoleAS + grown.StrengthenAS();
    s.ar = basic.RoleAR + grown.StrengthenAR();
    s.cd = basic.RoleCD + grown.StrengthenCD();
    s.cs = basic.RoleCS + grown.StrengthenCS();
    s.sb = basic.RoleSB + grown.StrengthenSB();
    s.sbl = basic.RoleSBL + grown.StrengthenSBL();
    s.dr = basic.RoleDR + grown.StrengthenDR();
    s.rd = basic.RoleRD + grown.StrengthenRD();
    SkillGains gains = GainsOf(monster, equipment);
    AddEquipment(s, monster, equipment);
    // Shields are measured on hit points, attack, defence and attack speed, so equipment must be
    // in already. The magnification comes later and leaves sv as it is.
    s.sv = ShieldValue(gains.shields, s);

    float magnification = float(monster.Magnification);
    for (float* stat : {&s.atk, &s.def, &s.hp}) *stat *= magnification;
    // Growth or bonuses may push a rate below zero; it then counts as none.
    for (float* stat : {&s.as, &s.cd, &s.cs, &s.sb, &s.sbl, &s.dr, &s.rd}) *stat = std::max(*stat, 0.0f);
    // This is the defence after the magnification, which ConvertMonsterAP needs for its equation.
    if (def) *def = s.def;
    return NewBaseAP(s, gains.others + gains.byReach / s.ar);
}

std::optional<double> MonsterBattlePower::ConvertMonsterAP(const UserMonsterDataModel& monster,
                                                           const MonsterEquipment& equipment,
                                                           int targetPower) {
    float def = 0, offset = PowerBasis().defOffset;
    int64_t power = MonsterFullAP(monster, equipment, &def);
    // The power is the divisor of the next line, and without one no factor could reach the target.
    if (power <= 0) return std::nullopt;
    float times = float(targetPower) / float(power);
    // Scaling attack, hit points and defence by k multiplies the squared power by k² * (offset + k
    // * def) / (offset + def). Setting that equal to times² gives def * k³ + offset * k² - times²
    // * (def + offset) = 0. With def 900, offset 700 and times 2.5 it reads 900k³ + 700k² = 10000,
    // so k is 2. Damage reduction (rd), shields and the floors of MonsterHitValue don't enter, so
    // with them the target is met approximately.
    double constant = -(double(times) * times) * (def + offset);
    if (def == 0) return times;  // no cubic: nothing but attack and hit points grows
    // With positive def and offset and a target other than 0 the signs change once, so exactly one
    // root is positive.
    for (const auto& root : Zavel::RealPolynomialRootFinder::FindRoots({def, offset, 0, constant}))
        if (root.real() > 0 && root.imag() == 0) return root.real();
    return std::nullopt;
}

// ---------------------------------------------------------------- enemies and previews

float BeginnersShare(int stageId) { return stageId < 5 ? 0.2f : stageId == 5 ? 0.5f : 1.0f; }

std::shared_ptr<UserMonsterDataModel> MonsterBattlePower::CreateEnemy(const IEnemyData& enemy,
                                                                      const MonsterEquipment& equipment,
                                                                      int stageId) {
    // An enemy with a target power is scaled by its magnification below, so its own strength must
    // not count as well.
    float strength = enemy.TargetPower < 1 ? enemy.Strength : 1;
    auto monster = UserMonsterDataModel::Create({0, enemy.MonsterId, enemy.RarityId, enemy.OccupationId},
                                                enemy.Level, enemy.Star, enemy.SizeScale, strength);
    if (!monster) return nullptr;
    // The cut comes before the power is measured: in stage 3, with Life 1, 1000 basic hit points
    // become 200, and a target power is then reached from those.
    if (float share = BeginnersShare(stageId) * enemy.Life; share != 1)
        monster->MonsterData.RoleHP = Whole(float(monster->MonsterData.RoleHP) * share);
    monster->StrengthenAbilitys(enemy.StrengthCount);
    // Strengthening has to be in before this, as the factor is computed from the monster's present
    // power. Without a solution the monster stays unscaled.
    if (enemy.TargetPower > 0)
        monster->Magnification = ConvertMonsterAP(*monster, equipment, enemy.TargetPower).value_or(1);
    return monster;
}

int64_t FullLife(const IEnemyData& enemy) {
    // From stage 6 on BeginnersShare is 1, so the life isn't cut.
    constexpr int kNotAmongTheFirst = 6;
    MonsterEquipment equipment(enemy);
    auto monster = MonsterBattlePower::CreateEnemy(enemy, equipment, kNotAmongTheFirst);
    return monster ? Whole(FullLife(*monster, equipment.pieces)) : 0;
}

int64_t MonsterBattlePower::GetStageBattlePower(int stageId) {
    int64_t power = 0;
    auto add = [&](const auto& enemies) {
        for (const IEnemyData& enemy : enemies) {
            MonsterEquipment equipment(enemy);
            if (auto monster = CreateEnemy(enemy, equipment, stageId))
                power += MonsterFullAP(*monster, equipment);
        }
    };
    constexpr int kTheirs = 1;
    add(SelectGameTrain(stageId, kTheirs));  // whom the first stages really bring
    // The stage's own table is asked when the first one yields no power; the two are never added
    // together.
    if (power == 0) add(SelectGameStage(stageId));
    return power;
}

static int64_t Gain(const UserMonsterDataModel& monster, const MonsterEquipment& equipment, int star,
                    int steps) {
    auto grown = UserMonsterDataModel::Create({0, monster.MonsterId, monster.RarityId, monster.OccupationId},
                                              monster.Level, star, monster.SizeScale());
    if (!grown) return 0;
    // A newly created monster doesn't carry the player's choice over, and GainsOf ignores
    // unselected skills, so the difference would otherwise miss that skill. It is passed over if
    // the grown monster doesn't have it.
    if (auto* chosen = monster.SkillSelect(); chosen && grown->Skill(chosen->SkillId))
        grown->SelectSkill(chosen->SkillId);
    grown->StrengthenAbilitys(steps);
    return MonsterBattlePower::MonsterFullAP(*grown, equipment) -
           MonsterBattlePower::MonsterFullAP(monster, equipment);
}

int64_t MonsterBattlePower::GetPowerByStar(const UserMonsterDataModel& monster,
                                           const MonsterEquipment& equipment, int star) {
    // The steps stay as they are, so the difference comes from the star alone;
    // GetPowerByStrengthen does the reverse.
    return Gain(monster, equipment, star, monster.Strengthens().StrengthenCount());
}
int64_t MonsterBattlePower::GetPowerByStrengthen(const UserMonsterDataModel& monster,
                                                 const MonsterEquipment& equipment, int count) {
    return Gain(monster, equipment, monster.Star, count);
}

int64_t MonsterBattlePower::ConvertBattlePower(float value, int id) {
    const auto& worth = PowerBasis().worth;
    if (id < 0 || size_t(id) >= worth.size() || !worth[size_t(id)]) {
        ZVDebugMsg::CustomLogWarn(Format("無該編號的戰力轉換資料，Id：{0}", id), "yellow");
        return 0;
    }
    auto [ratio, points] = *worth[size_t(id)];
    // With a ratio of 10 and 5 points, a value of 200 is worth 200 / 10 * 5 = 100.
    return Whole(value / ratio * float(points));
}
