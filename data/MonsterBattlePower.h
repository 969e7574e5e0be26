// One number for how strong a monster is, with its growth, skills, equipment and suit. Teams are compared by
// it, and enemies are scaled to it. Arithmetic is in single precision, in the order written.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "data/state/UserMonster.h"
#include "data/tables/Equipment.h"
#include "data/tables/StageRows.h"

class UserDataModel;

// What a monster wears: the rows of its pieces, and the suit that they complete.
struct MonsterEquipment {
    std::vector<MonsterEquipDataModel> pieces;
    std::shared_ptr<MonsterEquipSuitDataModel> suit;

    MonsterEquipment() = default;
    explicit MonsterEquipment(std::vector<MonsterEquipDataModel> worn);
    // An enemy's; rows that don't exist are passed over.
    explicit MonsterEquipment(const IEnemyData& enemy);
    // What one of the player's monsters wears.
    MonsterEquipment(const UserDataModel& player, const UserMonsterDataModel& monster);

    // The first suit in the table of which all pieces are there, by their equipment ids; or none.
    static std::shared_ptr<MonsterEquipSuitDataModel> CheckSuitActiveStateEquip(
        const std::vector<int32_t>& equipIds);
    static std::shared_ptr<MonsterEquipSuitDataModel> CheckSuitActiveStateEquip(
        const std::vector<MonsterEquipDataModel>& worn);
};

// Hit points with strengthening and equipment.
float FullLife(const UserMonsterDataModel& monster, const std::vector<MonsterEquipDataModel>& worn);
int64_t FullLife(const IEnemyData& enemy);  // 0: the tables have no such monster
// Who has just begun meets only a part of the enemies' life.
float BeginnersShare(int stageId);

// What every battle power is computed from; kept.
struct BattlePowerBasis {
    float enemyATK = 0, defOffset = 0;  // of a standard attacker
    // By CPId: so many points for so much of a stat.
    std::vector<std::optional<std::pair<float, int32_t>>> worth;
    std::vector<MonsterEquipSuitDataModel> suits;
};
const BattlePowerBasis& PowerBasis();

class MonsterBattlePower {
public:
    // What single values are converted for: the rows of the combat-power index.
    enum BattlePowerType {
        HP = 1,
        MaxHP,
        Atk,
        AtkRate,
        Def,
        DefRate,
        RD,
        AS,
        MS,
        AR,
        DR,
        SB,
        CS,
        CD,
        SuckHP,
        SuckHPRate,
        SHRate,
        SHRRate,
        PHRate,
        PHRRate,
        LHRate,
        LHRRate,
        BHRate,
        BHRRate,
        SBL,
        TrueDamage,
        LAHRate,
        LAHRRate,
        HD,
        CureRate,
        SV,
        SVRate,
        FixedSuckHP,
        skill1 = 101,
        skill2,
        skill3,
        skill4,
        skill5,
        skill6,
        skill7,
        skill8,
        skill9,
        skill10,
        skill11,
        skill12,
        EquipSkill1,
        EquipSkill2,
        EquipSkill3
    };

    static int64_t MonsterFullAP(const UserMonsterDataModel& monster, const MonsterEquipment& equipment,
                                 float* def = nullptr);
    // What a stage's enemies add up to.
    static int64_t GetStageBattlePower(int stageId);
    static std::shared_ptr<UserMonsterDataModel> CreateEnemy(const IEnemyData& enemy,
                                                             const MonsterEquipment& equipment, int stageId);
    // The factor of hit points, attack and defence that brings the monster to a power; none when there is no
    // such.
    static std::optional<double> ConvertMonsterAP(const UserMonsterDataModel& monster,
                                                  const MonsterEquipment& equipment, int targetPower);
    // What another star, or so many steps of strengthening, would add.
    static int64_t GetPowerByStar(const UserMonsterDataModel& monster, const MonsterEquipment& equipment,
                                  int star);
    static int64_t GetPowerByStrengthen(const UserMonsterDataModel& monster,
                                        const MonsterEquipment& equipment, int count);

    struct Stats {
        float atk = 0, def = 0, hp = 0, as = 0, ar = 0, cd = 0, cs = 0, sb = 0, sbl = 0, dr = 0, rd = 0,
              sv = 0;
    };
    static int64_t NewBaseAP(const Stats& stats, float gainRate);
    // What a monster's attacks do in a second, critical hits among them.
    static float MonsterBaseDPS(float as, float ar, float atk, float cd, float cs) {
        return as * atk * ar * ((cd - 1) * cs + 1);
    }
    // The harm that a standard attacker does.
    static float MonsterHitValue(float def, float sb, float sbl, float dr, float rd);

    // How much a single value is worth, by its row in the combat-power index; 0 without one.
    static int64_t ConvertBattlePower(float value, int id);
};
