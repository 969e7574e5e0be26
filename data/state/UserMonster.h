// One monster as the client works with it: the player's own, and those that battles and previews build. It
// joins the computed stats with what strengthening, skills and equipment add. Copies share nothing.
#pragma once

#include <set>

#include "data/tables/Monsters.h"
#include "data/tables/Strengthening.h"
#include "engine/core/OrderedMap.h"

class UserMonsterDataModel;
struct SkillDataModel;
enum class Enum_EquipPlace;

// What a strengthening step raises, and where it stands in the other numberings of the same stats:
// (number in the strengthening table, name, the stat it is a factor of, Enum_BuffAddType)
#define STRENGTHEN_STATS(X)            \
    X(101, HP, RoleHP, 1)              \
    X(102, ATK, RoleATK, 3)            \
    X(103, DEF, RoleDEF, 5)            \
    X(104, AS, RoleAS, 8)              \
    X(105, MS, RoleMS, 9)              \
    X(106, AR, RoleAR, 10)             \
    X(109, RD, RoleRD, 7)              \
    X(110, DR, RoleDR, 11)             \
    X(111, SB, RoleSB, 12)             \
    X(112, CS, RoleCS, 13)             \
    X(113, CD, RoleCD, 14)             \
    X(114, SuckHP, SuckHP, 15)         \
    X(115, SuckHPRate, SuckHPRate, 16) \
    X(116, SHRate, SHRate, 17)         \
    X(117, SHRRate, SHRRate, 18)       \
    X(118, PHRate, PHRate, 19)         \
    X(119, PHRRate, PHRRate, 20)       \
    X(120, LHRate, LHRate, 21)         \
    X(121, LHRRate, LHRRate, 22)       \
    X(122, BHRate, BHRate, 23)         \
    X(123, BHRRate, BHRRate, 24)       \
    X(124, SBL, RoleSBL, 25)           \
    X(125, CureRate, CureRate, 30)     \
    X(126, TrueDamage, TrueDamage, 26) \
    X(127, LAHRate, LAHRate, 27)       \
    X(128, LAHRRate, LAHRRate, 28)     \
    X(129, HD, RoleHD, 29)             \
    X(130, SV, RoleSV, 31)             \
    X(131, SVRate, SVRate, 32)         \
    X(132, FixedSuckHP, FixedSuckHP, 33)

struct MonsterSkill {
    static constexpr int kSelectable = 2;  // the kind of which the player chooses one

    MonsterSkill() = default;
    MonsterSkill(int skillId, int skillType, int index)
        : IsSelect(skillType != kSelectable), Index(index), SkillId(skillId), SkillType(skillType) {}

    bool IsLock = false;  // a strengthening step has yet to unlock it
    bool IsSelect = true;
    int Index = 0;  // 0 the basic attack, 1 the monster's own, then those of its occupation
    int SkillId = 0, SkillType = 0;
    int UnlockStrengthenLevel = -1;  // which step unlocks it, counted from 1; -1: none
    int StoredLevel = 1;
    int SkillLevel() const { return IsLock ? 0 : StoredLevel; }

    // Battle power: at level 1, what its levels add, and both.
    int64_t DefaultSkillAP() const;
    int64_t StrengthenSkillAP() const;
    int64_t FullSkillAP() const;
};

struct StrengthenStep {
    StrengthenDataModel Data;
    bool IsStrengthen = false;  // it has been taken
};

// A monster's strengthening steps in the table's order. A view: it lives no longer than its monster.
class StrengthenCollection {
public:
    explicit StrengthenCollection(const UserMonsterDataModel& monster) : _monster(monster) {}

    int Count() const;
    bool CanStrengthen() const { return Count() > 0; }
    int StrengthenCount() const;  // steps taken
    // The steps that can be taken now.
    std::vector<const StrengthenStep*> NextStrengthen() const;

#define STRENGTHEN_TOTAL(number, name, stat, power) \
    float Strengthen##name() const { return Total(number); }
    STRENGTHEN_STATS(STRENGTHEN_TOTAL)
#undef STRENGTHEN_TOTAL

    int64_t StrengthenAP() const;      // battle power of the stats that steps have raised
    int64_t NextStrengthenAP() const;  // what the first of the next steps would add
    // The lines of the monster's data list, beside those of its stats.
    std::vector<OccupationQualityDataModel::Number> GetNumbers() const;

private:
    float Total(int qualityType) const;
    float AmountOf(const StrengthenDataModel& step) const;
    const UserMonsterDataModel& _monster;
};

struct MonsterFavour {
    int level = 1, exp = 0;
    bool haveReward = false;
};
struct MonsterKey {
    int SequenceId = 0, MonsterId = 0, RarityId = 0, OccupationId = 0;
};

class UserMonsterDataModel {
public:
    enum SendState { None = 0, NoSend = 1, IsSend = 2, IsSet = 4, CanBattle = 6 };
    using Favour = MonsterFavour;
    using Key = MonsterKey;

    UserMonsterDataModel() = default;
    // `skills` are the rows, at any level, of the skills that the stats name.
    UserMonsterDataModel(const Key& key, OccupationQualityDataModel monsterData,
                         const std::vector<StrengthenDataModel>& strengthens,
                         const std::vector<SkillDataModel>& skills, int star = 0, bool myFavourite = false,
                         Favour favour = {});
    // With its stats, steps and skills from the tables, the default skill selected; none when there are no
    // such stats.
    static std::shared_ptr<UserMonsterDataModel> Create(const Key& key, int level, int star, float sizeScale,
                                                        float strength = 1);

    // ---- who it is
    int SequenceId = 0, MonsterId = 0, RarityId = 0, OccupationId = 0, Level = 0, Star = 0;
    bool MyFavourite = false;
    int FavorabilityLevel = 1, FavorabilityExp = 0, FavorabilityLevelMax = 0;
    bool HaveReward = false;   // a reward of its favour waits
    double Magnification = 1;  // of hit points, attack and defence, for enemies made to a battle power
    SendState SendType = NoSend;
    OccupationQualityDataModel MonsterData;
    OrderedMap<Enum_EquipPlace, int> EquipItems;  // the worn pieces by place; 0: none

    // ---- where it fights
    bool IsArenaAtkBattle = false, IsArenaDefBattle = false, IsMagicTowerBattle = false;
    bool IsAltarSunDoorBattle = false, IsAltarCloudDoorBattle = false, IsAltarWindDoorBattle = false,
         IsAltarThunderDoorBattle = false, IsAltarRainDoorBattle = false;
    static constexpr std::array<bool UserMonsterDataModel::*, 5> AltarMarks = {
        &UserMonsterDataModel::IsAltarSunDoorBattle, &UserMonsterDataModel::IsAltarCloudDoorBattle,
        &UserMonsterDataModel::IsAltarWindDoorBattle, &UserMonsterDataModel::IsAltarThunderDoorBattle,
        &UserMonsterDataModel::IsAltarRainDoorBattle};
    // False when nothing changes.
    bool AddMonsterBattle(int teamId) { return _mainTeams.insert(teamId).second; }
    bool RemoveMonsterBattle(int teamId) { return _mainTeams.erase(teamId) > 0; }
    bool CheakMonsterBattle(int teamId) const { return _mainTeams.contains(teamId); }
    bool AddHellMonsterBattle(int teamId) { return _hellTeams.insert(teamId).second; }
    bool RemoveHellMonsterBattle(int teamId) { return _hellTeams.erase(teamId) > 0; }
    bool CheakHellMonsterBattle(int teamId) const { return _hellTeams.contains(teamId); }
    int AllBattleTeamCount() const { return int(_mainTeams.size()); }
    bool InBattleTeam() const { return !_mainTeams.empty(); }

    // ---- stats without strengthening and equipment
    int64_t BasicHP() const { return MonsterData.RoleHP; }
    int BasicATK() const { return MonsterData.RoleATK; }
    int BasicDEF() const { return MonsterData.RoleDEF; }
    int Arms() const { return MonsterData.Arms; }
    int MaxLevel() const { return MonsterData.MaxLevel; }
    float SizeScale() const { return MonsterData.SizeScale; }
    int LevelUpMax() const;  // until its next change of occupation
    bool CanTransfer() const { return MonsterData.TransferLevel != 0 && Level >= MonsterData.TransferLevel; }
    int64_t AP() const;      // battle power of the stats alone
    int64_t FullAP() const;  // with strengthening and skills

    // ---- growth; raises ArgumentException when the stats are another monster's
    void LevelUpdate(const OccupationQualityDataModel& monsterData);
    void StarUpdate(const OccupationQualityDataModel& monsterData, const std::vector<SkillDataModel>& skills);
    void Transfer(const OccupationQualityDataModel& monsterData,
                  const std::vector<StrengthenDataModel>& strengthens,
                  const std::vector<SkillDataModel>& skills);

    // ---- strengthening
    StrengthenCollection Strengthens() const { return StrengthenCollection(*this); }
    const OrderedMap<int, StrengthenStep>& Steps() const { return _steps; }
    // Taking a step twice raises its skill twice.
    void StrengthenAbility(int strengthenId);
    void RemoveStrengthen(int strengthenId);
    // The first steps of the table, whatever they require.
    void StrengthenAbilitys(int count);
    void RemoveStrengthens(int count);

    // ---- skills
    const OrderedMap<int, MonsterSkill>& Skills() const { return _skills; }
    const MonsterSkill* Skill(int skillId) const { return _skills.Find(skillId); }
    const MonsterSkill* SkillSelect() const {
        return _skills.Find(_skillSelect);
    }  // none: nothing to choose from
    const MonsterSkill& NormalAttackSkill() const;
    void SelectSkill(int skillId);
    void MandatorySelectSkill();  // the first that can be chosen
    // Those of all stars, each with the star from which on the monster has it; unset until
    // MonsterSystem::GetSkillsByStar was asked.
    std::optional<std::vector<std::pair<MonsterSkill, int>>> SkillsByStar;
    int64_t DefaultSkillsAP() const;
    int64_t StrengthenSkillsAP() const;
    int64_t FullSkillsAP() const;

private:
    void BuildSteps(const std::vector<StrengthenDataModel>& strengthens);
    void BuildSkills(const std::vector<SkillDataModel>& skills);
    void Rebuild(const std::vector<StrengthenDataModel>& strengthens,
                 const std::vector<SkillDataModel>& skills);
    void SetStep(int strengthenId, bool taken);
    void WarnOfMissingSkill(int skillId) const;

    OrderedMap<int, StrengthenStep> _steps;
    OrderedMap<int, MonsterSkill> _skills;
    std::set<int> _mainTeams, _hellTeams;
    int _skillSelect = 0;
};

// The level 1 rows of the skills that the stats name.
std::vector<SkillDataModel> FirstLevelSkills(const OccupationQualityDataModel& data);
