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

struct EquipData {
    int32_t EquipId = 0, EquipIdFluxing = 0;  // no piece: 0; its refine level
};

// One enemy of a battle.
struct IEnemyData {
    virtual ~IEnemyData() = default;

    int32_t SetPoint = 0, MonsterId = 0, RarityId = 0, OccupationId = 0, Level = 0, Star = 0;
    float SizeScale = 0, Strength = 0;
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

// Extra rewards for a team that isn't stronger than it must be: by type 1 than BonusValue times the enemies,
// by type 2 than BonusValue.
struct IStageBonus {
    virtual ~IStageBonus() = default;

    int32_t BonusType = 0;
    float BonusValue = 0;

    virtual RewardItems GetBonusItemDataEnumerable() const = 0;
    float BonusItemId() const { return float(GetBonusItemDataEnumerable()[0].ItemId); }
    float BonusItemQuantity() const { return float(GetBonusItemDataEnumerable()[0].ItemQuantity); }
};
