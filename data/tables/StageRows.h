// What the tables of all battle modes have in common, so that battles, maps and rewards read them alike. A
// member for which a table has no column stays 0.
#pragma once

#include <cstdint>
#include <vector>

// The setting of a battle.
struct IStageData {
    virtual ~IStageData() = default;

    int32_t StageId = 0, Worldid = 0, IslandsId = 0, NodeId = 0;
    // Percent: that a soul ball appears on the field, and where an enemy was beaten.
    float StageSBProbability = 0, KillSBProbability = 0;
    int32_t StageObjectId = 0, TimeLimit = 0 /* seconds */, BattleMusic = 0, AmbientMusic = 0;
    // The enemy side's soul stones.
    int32_t SunstoneLv = 0, CloudstoneLv = 0, WindstoneLv = 0, ThunderstoneLv = 0, RainstoneLv = 0;
};

// The same apart from any table; the soul stones may change.
struct StageInfoData {
    StageInfoData(int32_t stageObjectId, int32_t timeLimit, int32_t battleMusic, int32_t ambientMusic,
                  float stageSBProbability, float killSBProbability, int32_t sunstoneLv, int32_t cloudstoneLv,
                  int32_t windstoneLv, int32_t thunderstoneLv, int32_t rainstoneLv)
        : StageObjectId(stageObjectId),
          TimeLimit(timeLimit),
          BattleMusic(battleMusic),
          AmbientMusic(ambientMusic),
          StageSBProbability(stageSBProbability),
          KillSBProbability(killSBProbability),
          SunstoneLv(sunstoneLv),
          CloudstoneLv(cloudstoneLv),
          WindstoneLv(windstoneLv),
          ThunderstoneLv(thunderstoneLv),
          RainstoneLv(rainstoneLv) {}
    explicit StageInfoData(const IStageData& row)
        : StageInfoData(row.StageObjectId, row.TimeLimit, row.BattleMusic, row.AmbientMusic,
                        row.StageSBProbability, row.KillSBProbability, row.SunstoneLv, row.CloudstoneLv,
                        row.WindstoneLv, row.ThunderstoneLv, row.RainstoneLv) {}

    const int32_t StageObjectId, TimeLimit, BattleMusic, AmbientMusic;
    const float StageSBProbability, KillSBProbability;
    int32_t SunstoneLv, CloudstoneLv, WindstoneLv, ThunderstoneLv, RainstoneLv;
};

struct EquipData {
    int32_t EquipId = 0, EquipIdFluxing = 0;  // no piece: 0; its refine level
};

// What a piece of equipment adds.
struct EquipBonus {
    int32_t buffType;  // 1: a fraction of the stat, 0: an amount
    int32_t buffAdd;   // an Enum_BuffAddType; 0: no bonus
    float buffValue;
};

// One enemy of a battle.
struct IEnemyData {
    virtual ~IEnemyData() = default;

    int32_t SetPoint = 0, MonsterId = 0, RarityId = 0, OccupationId = 0, Level = 0, Star = 0;
    float SizeScale = 0, Strength = 0;
    float Life = 1;  // times the usual
    int32_t StrengthCount = 0;
    // From 1 on the monster is scaled to this battle power, and Strength doesn't count.
    int32_t TargetPower = 0;

    virtual std::vector<EquipData> GetEquipDatas() const = 0;
};

// An enemy with six places for equipment.
struct EquippedEnemy : IEnemyData {
    int32_t EquipId1 = 0, EquipIdFluxing1 = 0, EquipId2 = 0, EquipIdFluxing2 = 0, EquipId3 = 0,
            EquipIdFluxing3 = 0, EquipId4 = 0, EquipIdFluxing4 = 0, EquipId5 = 0, EquipIdFluxing5 = 0,
            EquipId6 = 0, EquipIdFluxing6 = 0;

    std::vector<EquipData> GetEquipDatas() const override {
        return {{EquipId1, EquipIdFluxing1}, {EquipId2, EquipIdFluxing2}, {EquipId3, EquipIdFluxing3},
                {EquipId4, EquipIdFluxing4}, {EquipId5, EquipIdFluxing5}, {EquipId6, EquipIdFluxing6}};
    }
};
// The columns that the tables of enemies share, for TABLE.
#define ENEMY_COLUMNS                                                                                       \
    inherited(SetPoint, MonsterId, RarityId, OccupationId, Level, Star, SizeScale, Strength, StrengthCount, \
              EquipId1, EquipIdFluxing1, EquipId2, EquipIdFluxing2, EquipId3, EquipIdFluxing3, EquipId4,    \
              EquipIdFluxing4, EquipId5, EquipIdFluxing5, EquipId6, EquipIdFluxing6, TargetPower)

// An item and how many of it; an empty place has id 0.
struct RewardItem {
    int32_t ItemId = 0, ItemQuantity = 0;
    bool operator==(const RewardItem&) const = default;
};
using RewardItems = std::vector<RewardItem>;

// One number of each record in a list: ColumnOf(rewards, &RewardItem::ItemId).
template <class List, class Record>
std::vector<int32_t> ColumnOf(const List& records, int32_t Record::*number) {
    std::vector<int32_t> column;
    for (const Record& record : records) column.push_back(record.*number);
    return column;
}

// Numbered columns as a list: REWARDS_3(ItemId, Quantity) is {{ItemId1, Quantity1}, ...}.
#define REWARDS_2(id, quantity)                      \
    {                                                \
        {id##1, quantity##1}, { id##2, quantity##2 } \
    }
#define REWARDS_3(id, quantity)                                            \
    {                                                                      \
        {id##1, quantity##1}, {id##2, quantity##2}, { id##3, quantity##3 } \
    }
#define REWARDS_5(id, quantity)                                                                   \
    {                                                                                             \
        {id##1, quantity##1}, {id##2, quantity##2}, {id##3, quantity##3}, {id##4, quantity##4}, { \
            id##5, quantity##5                                                                    \
        }                                                                                         \
    }

// A row that names rewards, empty places included.
struct IRewardItem {
    virtual ~IRewardItem() = default;
    virtual RewardItems GetItemDataEnumerable() const = 0;
};

// Extra rewards for a team that isn't stronger than it must be: than BonusValue times the enemies, or than
// BonusValue. Any other type is no bonus.
struct IStageBonus {
    virtual ~IStageBonus() = default;

    enum Type { TimesEnemies = 1, Fixed };
    bool IsBonus() const { return BonusType == TimesEnemies || BonusType == Fixed; }
    int32_t BonusType = 0;
    float BonusValue = 0;

    virtual RewardItems GetBonusItemDataEnumerable() const = 0;
    float BonusItemId() const { return float(GetBonusItemDataEnumerable()[0].ItemId); }
    float BonusItemQuantity() const { return float(GetBonusItemDataEnumerable()[0].ItemQuantity); }
};
