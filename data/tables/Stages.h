// The stages of the main line and of its hell twin, where they lie on the map, and what they give. An
// island's id is its world's times 100 and its place there, from 1.
#pragma once

#include "data/tables/Questions.h"
#include "data/tables/StageRows.h"

// The columns that the tables of stages share, for TABLE.
#define STAGE_COLUMNS                                                                                \
    inherited(StageId, StageSBProbability, KillSBProbability, StageObjectId, TimeLimit, BattleMusic, \
              AmbientMusic, SunstoneLv, CloudstoneLv, WindstoneLv, ThunderstoneLv, RainstoneLv)

// ---------------------------------------------------------------- the main line and its map

struct StageInfoDataModel : IStageData {
    TABLE(StageInfoDataModel, "stageinfo", key(StageId), STAGE_COLUMNS, inherited(Worldid, IslandsId, NodeId))
};
inline auto SelectStageInfo(int32_t stageId) { return SelectRow<StageInfoDataModel>({stageId}); }
inline auto SelectStageInfoByIslandsId(int32_t islandsId) {
    return SelectRows<StageInfoDataModel>({"IslandsId"}, {islandsId});
}
std::vector<int32_t> SelectStageInfoIslandsIds();

// The one with the largest SizeScale is the stage's boss.
struct GameStageDataModel : EquippedEnemy {
    TABLE(GameStageDataModel, "gamestage", key(StageId, SetPoint), ints(StageId, StageType), ENEMY_COLUMNS)
};
inline auto SelectGameStage(int32_t stageId) {
    return SelectRows<GameStageDataModel>({"StageId"}, {stageId});
}

struct IslandsDataModel {
    TABLE(IslandsDataModel, "islands", key(Id), ints(Id, WorldId, Music))
};
inline auto SelectIslands(int32_t id) { return SelectRow<IslandsDataModel>({id}); }
inline auto SelectIslandsByWorldId(int32_t worldid) {
    return SelectRows<IslandsDataModel>({"WorldId"}, {worldid});
}
inline auto SelectIslandsAll() { return SelectRows<IslandsDataModel>(); }

struct NodeDataModel {
    TABLE(NodeDataModel, "node", key(Id), ints(Id, WorldId, IslandsId, StageId))
};
inline auto SelectNodeByIslandsId(int32_t islandsId) {
    return SelectRows<NodeDataModel>({"IslandsId"}, {islandsId});
}

// ---------------------------------------------------------------- what stages give and tell

struct StageRewardDataModel : IRewardItem {
    TABLE(StageRewardDataModel, "stagereward", key(StageId, ItemId), ints(StageId, ItemId, Quantity))
    RewardItems GetItemDataEnumerable() const override { return {{ItemId, Quantity}}; }
};
inline auto SelectStageRewardByStageId(int32_t stageId) {
    return SelectRows<StageRewardDataModel>({"StageId"}, {stageId});
}

// Behind the last stage of the main line one fight goes on, which pays in full once a day.
inline constexpr int kAfterTheLast = 9999;
// Which one comes next for players with that progress.
int MainLineStage(int progress);
// What a victory brings. `again`: the stage is among those that the player has won already.
RewardItems MainLineRewards(int stageId, bool again);

// Of the main line (StageType 1) and of the hell stages (2).
struct StageBonusDataModel : IStageBonus {
    TABLE(StageBonusDataModel, "stagebonus", key(StageId, StageType), ints(StageId, StageType),
          inherited(BonusType, BonusValue), ints(ItemId1, Quantity1, ItemId2, Quantity2, ItemId3, Quantity3))
    RewardItems GetBonusItemDataEnumerable() const override { return REWARDS_3(ItemId, Quantity); }
};
inline auto SelectStageBonus(int32_t stageId, int32_t stageType) {
    return SelectRow<StageBonusDataModel>({stageId, stageType});
}

// A single reward that is announced with a monster's picture: at once (TriggerScene 1) or at home (2).
struct BurstRewardDataModel {
    TABLE(BurstRewardDataModel, "burstreward", key(StageId),
          ints(StageId, TriggerScene, RewardItemId1, RewardQuantity1), texts(MonsterImageId, MonsterTextId))
};
inline auto SelectBurstReward(int32_t stageId) { return SelectRow<BurstRewardDataModel>({stageId}); }

// What the chest holds after 12 hours, for a player at this stage.
struct OfflineRewardDataModel {
    TABLE(OfflineRewardDataModel, "offlinereward", key(StageId),
          ints(StageId, RewardItem1, RewardItem2, Quantity1, Quantity2, DailyADLimit), floats(TransferScale))
    std::vector<int32_t> GetItemIds() const { return {RewardItem1, RewardItem2}; }
    std::vector<int32_t> GetItemQuantitys() const { return {Quantity1, Quantity2}; }
};
inline auto SelectOffLineReward(int32_t stageId) { return SelectRow<OfflineRewardDataModel>({stageId}); }

// For the stage points that a player's friends have together.
struct FriendStageRewardDataModel {
    TABLE(FriendStageRewardDataModel, "friendstagereward", key(StagePoint),
          ints(StagePoint, ListId, ItemId1, Quantity1, ItemId2, Quantity2, ItemId3, Quantity3, GroupId))
};
inline auto SelectFriendStageReward(int32_t stagepoint) {
    return SelectRow<FriendStageRewardDataModel>({stagepoint});
}
inline auto SelectAllFriendStageReward() { return SelectRows<FriendStageRewardDataModel>(); }

// One line of a dialogue; OrderBy is its place.
struct StageDialogueDataModel {
    TABLE(StageDialogueDataModel, "stagedialogue", key(StageId, OrderBy, TriggerType),
          ints(StageId, OrderBy, TriggerType, DialogueBGId), texts(DialogueIllustrationId),
          ints(DialogueTextId), texts(SoundEffectId))
};
inline auto SelectStageDialogue(int32_t stageId, int32_t triggerType) {
    return SelectRows<StageDialogueDataModel>({"StageId", "TriggerType"}, {stageId, triggerType});
}

enum class StageDramaTriggerType { BigIsland = 1 };

// ---------------------------------------------------------------- hell, the dice board and the training

struct HellStageDataModel : IStageData, IRewardItem {
    TABLE(HellStageDataModel, "hellstage", key(StageId), STAGE_COLUMNS, inherited(Worldid, IslandsId, NodeId),
          ints(RewardItemId1, RewardQuantity1, RewardItemId2, RewardQuantity2, RewardItemId3,
               RewardQuantity3))
    RewardItems GetItemDataEnumerable() const override { return REWARDS_3(RewardItemId, RewardQuantity); }
};
inline auto SelectHellStage(int32_t stageId) { return SelectRow<HellStageDataModel>({stageId}); }
std::vector<int32_t> SelectHellStageIslandsIds();

struct HellStageEnemyDataModel : EquippedEnemy {
    TABLE(HellStageEnemyDataModel, "hellstageenemy", key(StageId, SetPoint), ints(StageId, StageType),
          ENEMY_COLUMNS)
};
inline auto SelectHellStageEnemy(int32_t stageId) {
    return SelectRows<HellStageEnemyDataModel>({"StageId"}, {stageId});
}

// Battles on the dice board.
struct NewStageInfoDataModel : IStageData, IRewardItem {
    TABLE(NewStageInfoDataModel, "newstageinfo", key(StageId), STAGE_COLUMNS,
          ints(StageType, RewardItemId1, RewardItemId2, RewardItemId3, RewardQuantity1, RewardQuantity2,
               RewardQuantity3))
    RewardItems GetItemDataEnumerable() const override { return REWARDS_3(RewardItemId, RewardQuantity); }
};
inline auto SelectNewStageInfo(int32_t stageId) { return SelectRow<NewStageInfoDataModel>({stageId}); }

struct NewStageEnemyDataModel : EquippedEnemy {
    TABLE(NewStageEnemyDataModel, "newstageenemy", key(StageId, SetPoint), ints(StageId), ENEMY_COLUMNS)
};
inline auto SelectNewStageEnemy(int32_t stageId) {
    return SelectRows<NewStageEnemyDataModel>({"StageId"}, {stageId});
}

// Both sides of the first five stages: TeamType 0 is the player's, 1 the enemy's. None wears equipment.
struct GameTrainDataModel : IEnemyData {
    TABLE(GameTrainDataModel, "gametrain", key(StageId, SetPoint, TeamType), ints(StageId, TeamType),
          inherited(SetPoint, MonsterId, RarityId, OccupationId, Level, Star, SizeScale, Strength, Life,
                    TargetPower))
    std::vector<EquipData> GetEquipDatas() const override { return {{}}; }
};
inline auto SelectGameTrain(int32_t stageId, int32_t teamType) {
    return SelectRows<GameTrainDataModel>({"StageId", "TeamType"}, {stageId, teamType});
}

struct NewPlayDataModel {
    TABLE(NewPlayDataModel, "newplay", key(StepId), ints(StepId, MaxCount, CanFullScreen))
};
inline auto SelectNewPlay(int32_t stepId) { return SelectRow<NewPlayDataModel>({stepId}); }
