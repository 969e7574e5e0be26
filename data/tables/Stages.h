// The stages of the main line and of its hell twin, where they lie on the map, and what they give. An
// island's id is its world's times 100 and its place there, from 1.
#pragma once

#include "data/tables/StageRows.h"
#include "framework/data/Table.h"

// The columns that the tables of stages share, for TABLE.
#define STAGE_COLUMNS                                                                                \
    inherited(StageId, StageSBProbability, KillSBProbability, StageObjectId, TimeLimit, BattleMusic, \
              AmbientMusic, SunstoneLv, CloudstoneLv, WindstoneLv, ThunderstoneLv, RainstoneLv)

// ---------------------------------------------------------------- the main line and its map

struct StageInfoDataModel : IStageData {
    TABLE(StageInfoDataModel, "stageinfo", key(StageId), STAGE_COLUMNS, inherited(Worldid, IslandsId, NodeId))
};
// The one with the largest SizeScale is the stage's boss.
struct GameStageDataModel : EquippedEnemy {
    TABLE(GameStageDataModel, "gamestage", key(StageId, SetPoint), ints(StageId, StageType), ENEMY_COLUMNS)
};
struct IslandsDataModel {
    TABLE(IslandsDataModel, "islands", key(Id), ints(Id, WorldId, Music))
};
struct NodeDataModel {
    TABLE(NodeDataModel, "node", key(Id), ints(Id, WorldId, IslandsId, StageId))
};

// ---------------------------------------------------------------- what stages give and tell

struct StageRewardDataModel : IRewardItem {
    TABLE(StageRewardDataModel, "stagereward", key(StageId, ItemId), ints(StageId, ItemId, Quantity))
    RewardItems GetItemDataEnumerable() const override { return {{ItemId, Quantity}}; }
};
// Of the main line (StageType 1) and of the hell stages (2).
struct StageBonusDataModel : IStageBonus {
    TABLE(StageBonusDataModel, "stagebonus", key(StageId, StageType), ints(StageId, StageType),
          inherited(BonusType, BonusValue), ints(ItemId1, Quantity1, ItemId2, Quantity2, ItemId3, Quantity3))
    RewardItems GetBonusItemDataEnumerable() const override { return REWARDS_3(ItemId, Quantity); }
};
// A single reward that is announced with a monster's picture: at once (TriggerScene 1) or at home (2).
struct BurstRewardDataModel {
    TABLE(BurstRewardDataModel, "burstreward", key(StageId),
          ints(StageId, TriggerScene, RewardItemId1, RewardQuantity1), texts(MonsterImageId, MonsterTextId))
};
// What the chest holds after 12 hours, for a player at this stage.
struct OfflineRewardDataModel {
    TABLE(OfflineRewardDataModel, "offlinereward", key(StageId),
          ints(StageId, RewardItem1, RewardItem2, Quantity1, Quantity2, DailyADLimit), floats(TransferScale))
    std::vector<int32_t> GetItemIds() const { return {RewardItem1, RewardItem2}; }
    std::vector<int32_t> GetItemQuantitys() const { return {Quantity1, Quantity2}; }
};
// For the stage points that a player's friends have together.
struct FriendStageRewardDataModel {
    TABLE(FriendStageRewardDataModel, "friendstagereward", key(StagePoint),
          ints(StagePoint, ListId, ItemId1, Quantity1, ItemId2, Quantity2, ItemId3, Quantity3, GroupId))
};
// One line of a dialogue; OrderBy is its place.
struct StageDialogueDataModel {
    TABLE(StageDialogueDataModel, "stagedialogue", key(StageId, OrderBy, TriggerType),
          ints(StageId, OrderBy, TriggerType, DialogueBGId), texts(DialogueIllustrationId),
          ints(DialogueTextId), texts(SoundEffectId))
};
enum class StageDramaTriggerType { BigIsland = 1 };

// ---------------------------------------------------------------- hell, the dice board and the training

struct HellStageDataModel : IStageData, IRewardItem {
    TABLE(HellStageDataModel, "hellstage", key(StageId), STAGE_COLUMNS, inherited(Worldid, IslandsId, NodeId),
          ints(RewardItemId1, RewardQuantity1, RewardItemId2, RewardQuantity2, RewardItemId3,
               RewardQuantity3))
    RewardItems GetItemDataEnumerable() const override { return REWARDS_3(RewardItemId, RewardQuantity); }
};
struct HellStageEnemyDataModel : EquippedEnemy {
    TABLE(HellStageEnemyDataModel, "hellstageenemy", key(StageId, SetPoint), ints(StageId, StageType),
          ENEMY_COLUMNS)
};

// Battles on the dice board.
struct NewStageInfoDataModel : IStageData, IRewardItem {
    TABLE(NewStageInfoDataModel, "newstageinfo", key(StageId), STAGE_COLUMNS,
          ints(StageType, RewardItemId1, RewardItemId2, RewardItemId3, RewardQuantity1, RewardQuantity2,
               RewardQuantity3))
    RewardItems GetItemDataEnumerable() const override { return REWARDS_3(RewardItemId, RewardQuantity); }
};
struct NewStageEnemyDataModel : EquippedEnemy {
    TABLE(NewStageEnemyDataModel, "newstageenemy", key(StageId, SetPoint), ints(StageId), ENEMY_COLUMNS)
};

// Both sides of the first five stages: TeamType 0 is the player's, 1 the enemy's. None wears equipment.
struct GameTrainDataModel : IEnemyData {
    TABLE(GameTrainDataModel, "gametrain", key(StageId, SetPoint, TeamType), ints(StageId, TeamType),
          inherited(SetPoint, MonsterId, RarityId, OccupationId, Level, Star, SizeScale, Strength,
                    TargetPower))
    std::vector<EquipData> GetEquipDatas() const override { return {{}}; }
};
struct NewPlayDataModel {
    TABLE(NewPlayDataModel, "newplay", key(StepId), ints(StepId, MaxCount, CanFullScreen))
};
