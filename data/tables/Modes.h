// The arena, the tower, the altars, the daily challenge, the crusade and the material stages.
#pragma once

#include <array>

#include "data/tables/Questions.h"
#include "data/tables/StageRows.h"

// ---- Arena

struct ArenaScheduleDataModel {
    // The key is the period and not ArenaId, which is why seasons are looked up by time. ArenaId
    // then leads to the rewards.
    TABLE(ArenaScheduleDataModel, "arenaschedule", key(StartTime, EndTime), times(StartTime, EndTime),
          optional_times(SportsStart, SportsEnd), ints(ArenaId, ArenaType))
};
RowsOf<ArenaScheduleDataModel> SelectArenaSchedule(DateTime time);  // the seasons at that time

// What a season gives for the places StartListId to EndListId.
struct ArenaRewardDataModel {
    // StartListId is part of the key, so each band of places has its own row within a season and
    // reward type.
    TABLE(ArenaRewardDataModel, "arenareward", key(ArenaId, RewardType, StartListId),
          ints(ArenaId,
               RewardType,  // 1 daily, 2 at the end
               StartListId, EndListId, ItemId1, Quantity1, ItemId2, Quantity2, ItemId3, Quantity3, ItemId4,
               Quantity4, ItemId5, Quantity5))

    RewardItems GetItemIdAndQuantitys() const { return REWARDS_5(ItemId, Quantity); }
    // Both this and the quantities come from the same reward list, so equal positions belong
    // together.
    std::vector<int32_t> GetItemId() const { return ColumnOf(GetItemIdAndQuantitys(), &RewardItem::ItemId); }
    std::vector<int32_t> GetItemQuantity() const {
        return ColumnOf(GetItemIdAndQuantitys(), &RewardItem::ItemQuantity);
    }
};
// Daily and final rewards come mixed, with all their bands; tell them apart by RewardType.
inline auto SelectArenaReward(int32_t arenaId) {
    return SelectRows<ArenaRewardDataModel>({"ArenaId"}, {arenaId});
}
// Finds the rows of reward type 1 whose band contains the place; empty if no band does.
RowsOf<ArenaRewardDataModel> SelectArenaRewardDaily(int32_t arenaId, int32_t ranking);
// The same for reward type 2.
RowsOf<ArenaRewardDataModel> SelectArenaRewardWeekly(int32_t arenaId, int32_t ranking);

// Opponents that nobody plays, and the stage whose monsters they field.
struct ArenaEnemyDataModel {
    // The key takes both numbers, so an Id identifies an opponent only together with its RankId.
    TABLE(ArenaEnemyDataModel, "arenaenemy", key(Id, RankId), ints(Id, RankId), texts(HeadId),
          ints(Score, StageId))
};
// Null if the tier has no opponents.
RowOf<ArenaEnemyDataModel> SelectArenaEnemyinfo(int32_t rankId);  // the first of that tier
inline auto SelectArenaEnemy(int32_t id, int32_t rankId) {
    return SelectRow<ArenaEnemyDataModel>({id, rankId});
}

// ---- Tower

struct TowerScheduleDataModel {
    // RewardId chooses the set of floor rewards for the season, so several seasons can share one
    // set.
    TABLE(TowerScheduleDataModel, "towerschedule", key(TowerId), ints(TowerId, TowerType, RewardId),
          times(StartTime, EndTime))
};
RowsOf<TowerScheduleDataModel> SelectTowerSchedule(DateTime time);

// A floor, as the season's set of rewards has it.
struct TowerRewardDataModel : IStageData, IRewardItem {
    // The same floor can have a row in several sets. Its rewards, scene, time limit and music may
    // thus differ by season, while the enemies are found by the floor alone.
    TABLE(TowerRewardDataModel, "towerreward", key(LayerId, RewardId),
          ints(LayerId, RewardId, RewardItemId1, RewardItemId2, RewardQuantity1, RewardQuantity2),
          inherited(StageObjectId, TimeLimit, BattleMusic, AmbientMusic))

    RewardItems GetItemDataEnumerable() const override { return REWARDS_2(RewardItemId, RewardQuantity); }
};
// The values follow the order of the key, floor before set. Both are plain numbers, so swapping
// them compiles and looks up another row.
inline auto SelectTowerReward(int32_t layerId, int32_t rewardId) {
    return SelectRow<TowerRewardDataModel>({layerId, rewardId});
}
// With one argument it is the set, not the floor: all floors of that set come back.
inline auto SelectTowerReward(int32_t rewardId) {
    return SelectRows<TowerRewardDataModel>({"RewardId"}, {rewardId});
}

struct TowerStageDataModel : EquippedEnemy {
    // SetPoint completes the key, so a floor has one row for each place that an enemy takes.
    // ENEMY_COLUMNS stands for the columns shared with the altar and daily challenge enemies.
    TABLE(TowerStageDataModel, "towerstage", key(LayerId, SetPoint), ints(LayerId), ENEMY_COLUMNS,
          ints(SkillId, OrderBy))
};
inline auto SelectTowerStagetByLayerId(int32_t layerId) {
    return SelectRows<TowerStageDataModel>({"LayerId"}, {layerId});
}
inline auto SelectTowerStage() { return SelectRows<TowerStageDataModel>(); }

// For reaching a floor.
struct TowerReachRewardDataModel : IRewardItem {
    // Keyed by the floor alone, so unlike the floor rewards above these don't depend on the
    // season.
    TABLE(TowerReachRewardDataModel, "towerreachreward", key(LayerId),
          ints(LayerId, RewardItemId1, RewardItemId2, RewardItemId3, RewardItemId4, RewardItemId5,
               RewardQuantity1, RewardQuantity2, RewardQuantity3, RewardQuantity4, RewardQuantity5))

    RewardItems GetItemDataEnumerable() const override { return REWARDS_5(RewardItemId, RewardQuantity); }
};
// Empty for a floor that has no such reward.
inline auto SelectTowerReachReward(int32_t layerId) {
    return SelectRow<TowerReachRewardDataModel>({layerId});
}
inline auto SelectTowerReachRewardAll() { return SelectRows<TowerReachRewardDataModel>(); }

// ---- Altars; their types are 1 sun, 2 cloud, 3 wind, 4 thunder, 5 rain

// The weapon classes that may fight there.
struct AltarDefineDataModel {
    // Three columns hold the admitted classes, and matching one of them is enough for Admits().
    TABLE(AltarDefineDataModel, "altardefine", key(AltarType),
          ints(AltarType, ArmsDefine1, ArmsDefine2, ArmsDefine3))

    bool Admits(int arms) const { return arms == ArmsDefine1 || arms == ArmsDefine2 || arms == ArmsDefine3; }
};
inline auto SelectAltarDefine(int32_t altarType) { return SelectRow<AltarDefineDataModel>({altarType}); }

struct AltarRewardDataModel : IStageData, IRewardItem {
    // AltarId names one stage of an altar and AltarType the altar it belongs to. The stone levels
    // are inherited fields, while StageLevel and the rewards are declared here.
    TABLE(AltarRewardDataModel, "altarreward", key(AltarId), ints(AltarId, AltarType),
          inherited(SunstoneLv, CloudstoneLv, WindstoneLv, ThunderstoneLv, RainstoneLv),
          ints(StageLevel, RewardItemId1, RewardQuantity1, RewardItemId2, RewardQuantity2),
          inherited(StageObjectId, TimeLimit, BattleMusic, AmbientMusic))

    RewardItems GetItemDataEnumerable() const override { return REWARDS_2(RewardItemId, RewardQuantity); }
};
inline auto SelectAltarReward(int32_t altarId) { return SelectRow<AltarRewardDataModel>({altarId}); }

struct AltarStageDataModel : EquippedEnemy {
    // The enemies share AltarId with the reward row above, so one id brings both the stage and
    // those who stand in it.
    TABLE(AltarStageDataModel, "altarstage", key(AltarId, SetPoint), ints(AltarId, AltarType), ENEMY_COLUMNS)
};
inline auto SelectAltarStage(int32_t altarId) {
    return SelectRows<AltarStageDataModel>({"AltarId"}, {altarId});
}

// ---- Daily challenge

// The stages of a weekday, before noon and after; 1 is Monday, 7 Sunday.
struct DailyChallengeDataModel {
    // Each weekday has one row with two stage ids, and either of them leads to a row of
    // dailychallengestage.
    TABLE(DailyChallengeDataModel, "dailychallenge", key(WeekId), ints(WeekId, StageAMId, StagePMId))
};
// Expects 1 to 7. A day number that counts Sunday as 0 has to be turned into 7 first, or no Sunday
// row is found.
inline auto SelectDailyChallenge(int32_t weekId) { return SelectRow<DailyChallengeDataModel>({weekId}); }

// The third reward is the bonus.
struct DailyChallengeStageDataModel : IStageData, IRewardItem, IStageBonus {
    // The music columns are named BattleMusicId and AmbientMusicId in this table, so column() maps
    // them to the inherited fields that the other stages fill directly.
    TABLE(DailyChallengeStageDataModel, "dailychallengestage", key(StageId),
          inherited(StageId, BonusType, BonusValue, SunstoneLv, CloudstoneLv, WindstoneLv, ThunderstoneLv,
                    RainstoneLv),
          ints(RewardItemId1, RewardQuantity1, RewardItemId2, RewardQuantity2, RewardItemId3,
               RewardQuantity3),
          inherited(StageObjectId, TimeLimit), column(BattleMusicId, BattleMusic),
          column(AmbientMusicId, AmbientMusic))

    RewardItems GetItemDataEnumerable() const override { return REWARDS_2(RewardItemId, RewardQuantity); }
    // Kept apart from the first two, so that the bonus can be given on its own condition.
    // GetItemDataEnumerable() doesn't contain it.
    RewardItems GetBonusItemDataEnumerable() const override { return {{RewardItemId3, RewardQuantity3}}; }
    // The two ordinary rewards and the bonus in one list. Adding the bonus list to this one would
    // count the third reward twice.
    RewardItems GetAllItemDataEnumerable() const { return REWARDS_3(RewardItemId, RewardQuantity); }
};
inline auto SelectDailyChallengeStage(int32_t stageId) {
    return SelectRow<DailyChallengeStageDataModel>({stageId});
}

struct DailyChallengeEnemyDataModel : EquippedEnemy {
    // One row for each SetPoint of a stage, found by the StageId that the day's row names for
    // morning or afternoon.
    TABLE(DailyChallengeEnemyDataModel, "dailychallengeenemy", key(StageId, SetPoint), ints(StageId),
          ENEMY_COLUMNS)
};
inline auto SelectDailyChallengeEnemyByStageId(int32_t stageId) {
    return SelectRows<DailyChallengeEnemyDataModel>({"StageId"}, {stageId});
}

// ---- Crusade

struct DareRewardDataModel {
    // Doubled rewards are described by dates and daily hours together, and both are optional
    // columns. This type only carries them; it doesn't work out whether they apply.
    TABLE(DareRewardDataModel, "darereward", key(StageId),
          ints(StageId, DegreeType,
               DareType,  // 1 alone, 2 with friends
               OrderId,
               FriendShow1,  // seconds until the friends' monsters join
               FriendShow2,
               DoubleScale),  // of the rewards, daily between the two times
          optional_times(DoubleStart, DoubleEnd), optional_hours(DailyDoubleStart, DailyDoubleEnd),
          ints(ItemId1, ItemId2, ItemId3, ItemId4, ItemId5, Quantity1, Quantity2, Quantity3, Quantity4,
               Quantity5, Chance1, Chance2, Chance3, Chance4, Chance5))

    struct Item {
        // A chance of 2500 is therefore 25 percent.
        int32_t itemId, itemQuantity, itemChance;  // in ten thousand
    };
    // Not the list of RewardItem that other stages give, since each entry carries its chance too.
    // There are five entries even when the data leaves slots at 0, so callers have to skip those.
    std::array<Item, 5> GetItemDataEnumerable() const {
        return {{{ItemId1, Quantity1, Chance1},
                 {ItemId2, Quantity2, Chance2},
                 {ItemId3, Quantity3, Chance3},
                 {ItemId4, Quantity4, Chance4},
                 {ItemId5, Quantity5, Chance5}}};
    }
};
inline auto SelectDareReward(int32_t stageId) { return SelectRow<DareRewardDataModel>({stageId}); }
inline auto SelectAllDareReward() { return SelectRows<DareRewardDataModel>(); }

// ---- Material stages

struct MaterialActiveDataModel : IRewardItem {
    // Limits, hours and doubling are plain data here. StarDay and EndDay are required, while the
    // hours and the doubling times may be missing.
    TABLE(MaterialActiveDataModel, "materialactive", key(ActiveId),
          ints(ActiveId, MondayOpen, TuesdayOpen, WednesdayOpen, ThursdayOpen, FridayOpen, SaturdayOpen,
               SundayOpen, Difficulty, BackPicId, StageObjectId,
               LimitStage,  // of the main line, behind which it opens
               RewardItem1, RewardItem2, RewardItem3, Quantity1, Quantity2, Quantity3,
               DailyLimit,    // tries a day
               DailyADLimit,  // more of them for watching advertisements
               DailyCBLimit,  // how often diamonds bring the tries back
               CBQuantity,    // how many diamonds that takes
               StageId, PageType, ShowOrderBy),
          optional_hours(StarTime, EndTime),
          ints(DoubleScale),  // of the rewards; below 2 there is no such time
          optional_times(DoubleStart, DoubleEnd), optional_hours(DailyDoubleStart, DailyDoubleEnd),
          times(StarDay, EndDay))

    RewardItems GetItemDataEnumerable() const override { return REWARDS_3(RewardItem, Quantity); }
    // Looks at the days from StarDay to EndDay and at the weekday. The hours from StarTime to
    // EndTime, LimitStage and the daily tries aren't part of the answer, so a caller checks them
    // separately.
    bool IsOpen(DateTime now) const;
};
inline auto SelectMaterialActive(int32_t activeId) { return SelectRow<MaterialActiveDataModel>({activeId}); }
// Includes stages that are closed now; IsOpen() tells them apart.
inline auto SelectAllMaterialActive() { return SelectRows<MaterialActiveDataModel>(); }
