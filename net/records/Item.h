// The player's items and the rewards that are claimed one by one. Times are 100 ns ticks since year 1.
#pragma once

#include "net/records/Rewards.h"

// An element of ZVRR_CycleItemGetList. Its times are text, unlike the tick count in
// ZVRR_GetDailyCrystalTime, so they need parsing before the two can be compared.
struct ZVCycleItemList {
    int32_t _ItemId = 0;
    std::string _RemoveTime;  // "yyyy/MM/dd HH:mm:ss fff"
    std::string _RewardTime;
    int32_t _Quan_RewardCounttity = 0;  // the protocol spells it so
    WIRE(ZVCycleItemList, property(_ItemId), property(_RemoveTime), property(_RewardTime),
         property(_Quan_RewardCounttity))
};

struct ZVTowerReachRewardList {
    int32_t _LayerId = 0;
    WIRE(ZVTowerReachRewardList, property(_LayerId))
};

struct ZVRR_ItemList {
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_ItemList, plain(_DataList))
};

struct ZVR_ItemOffLineReward {
    int32_t _RewardType = 0;  // 1: doubled
    WIRE(ZVR_ItemOffLineReward, property(_RewardType))
};

// Items alone: unlike the answers built on REWARDS, this one has no room for monsters or equipment
// and no Rewards() to call.
struct ZVRR_ItemOffLineReward {
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_ItemOffLineReward, plain(_DataList))
};

// Names the day but not the items given, so the answer alone does not tell what was added.
struct ZVRR_ItemDailyReward {
    int32_t _DailyId = 0;  // the day whose reward was taken
    WIRE(ZVRR_ItemDailyReward, property(_DailyId))
};

struct ZVRR_CycleItemGetList {
    std::vector<ZVCycleItemList> _DataList;
    WIRE(ZVRR_CycleItemGetList, plain(_DataList))
};

struct ZVR_MSerialReward {
    std::string _Serial;
    WIRE(ZVR_MSerialReward, property(_Serial))
};

struct ZVRR_MSerialReward {
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_MSerialReward, plain(_DataList))
};

struct ZVR_GetMiningReward {
    int32_t _MiningId = 0;
    WIRE(ZVR_GetMiningReward, property(_MiningId))
};

struct ZVRR_GetMiningReward {
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_GetMiningReward, plain(_DataList))
};

// Both members default to 0, so a request left unfilled asks for zero packs of item 0.
struct ZVR_GetGiftPackReward {
    int32_t _GiftPackItemId = 0;
    int32_t _GiftPackCount = 0;
    WIRE(ZVR_GetGiftPackReward, property(_GiftPackItemId), property(_GiftPackCount))
};

struct ZVRR_GetGiftPackReward {
    // Becomes _ItemList, _MonsterList and _MonsterEquipList plus Rewards(), which returns
    // references to the three. Those references last only as long as this record, so copy the
    // lists if they must outlive it.
    REWARDS(_ItemList)
    WIRE(ZVRR_GetGiftPackReward, rewards(_ItemList))
};

struct ZVR_ItemExchenge {
    int32_t _ItemId = 0;
    int32_t _SequenceId = 0;  // the exchange option
    int32_t _Quantity = 0;
    WIRE(ZVR_ItemExchenge, property(_ItemId), property(_SequenceId), property(_Quantity))
};

struct ZVRR_ItemExchenge {
    REWARDS(_ItemList)
    WIRE(ZVRR_ItemExchenge, rewards(_ItemList))
};

struct ZVRR_GetRouletteReward {
    // Subtract 1 before using it as a zero-based index: slot 1 is index 0. The default 0 names no
    // slot.
    int32_t _ListId = 0;  // the slot won, from 1
    REWARDS(_ItemList)
    WIRE(ZVRR_GetRouletteReward, property(_ListId), rewards(_ItemList))
};

struct ZVRR_GetDailyCrystalTime {
    // An instant, not a remaining wait: subtract the current time in the same ticks to get the
    // wait. One hour is 36,000,000,000 ticks.
    int64_t _Ticks = 0;  // when the next can be taken
    WIRE(ZVRR_GetDailyCrystalTime, property(_Ticks))
};

struct ZVRR_GetDailyCrystal {
    std::vector<ZVItemList> _ItemList;
    WIRE(ZVRR_GetDailyCrystal, plain(_ItemList))
};

struct ZVRR_GetGrailCount {
    int32_t _ServerCount = 0;
    int32_t _PersonalCount = 0;
    WIRE(ZVRR_GetGrailCount, property(_ServerCount), property(_PersonalCount))
};

struct ZVR_GetGrailReward {
    int32_t _GrailId = 0;
    WIRE(ZVR_GetGrailReward, property(_GrailId))
};

struct ZVRR_GetGrailReward {
    REWARDS(_ItemList)
    WIRE(ZVRR_GetGrailReward, rewards(_ItemList))
};

struct ZVRR_GetGrailHistory {
    std::vector<int32_t> _DataList;  // the grail tasks whose reward was taken
    WIRE(ZVRR_GetGrailHistory, plain(_DataList))
};

struct ZVR_GetTowerReachReward {
    int32_t _LayerId = 0;
    WIRE(ZVR_GetTowerReachReward, property(_LayerId))
};

struct ZVRR_GetTowerReachReward {
    REWARDS(_ItemList)
    WIRE(ZVRR_GetTowerReachReward, rewards(_ItemList))
};

struct ZVRR_GetTowerReachRewardHistory {
    // Ids alone: a layer missing from the list has not had its reward taken, and an empty list
    // means that none has.
    std::vector<int32_t> _DataList;  // the layers whose reward was taken
    WIRE(ZVRR_GetTowerReachRewardHistory, plain(_DataList))
};

struct ZVRR_GetTowerMaxPass {
    int32_t _MaxLayerId = 0;
    WIRE(ZVRR_GetTowerMaxPass, property(_MaxLayerId))
};

// Without members.
WIRE_EMPTY(ZVR_ItemGetList, ZVR_ItemDailyReward, ZVR_CycleItemGetList, ZVR_GetRouletteReward,
           ZVR_GetDailyCrystalTime, ZVR_GetDailyCrystal, ZVR_GetGrailCount, ZVR_GetGrailHistory,
           ZVR_GetTowerReachRewardHistory, ZVR_GetTowerMaxPass)
