/*
 * Hands the item and reward-claim records to the wire layer through one WIRE_RECORDS list. The
 * list takes in the records that carry members as well as those the header declares with
 * WIRE_EMPTY, so a record added or renamed in the header has to be matched here.
 */
#include "net/records/Item.h"

WIRE_RECORDS(ZVCycleItemList, ZVTowerReachRewardList, ZVR_ItemGetList, ZVRR_ItemList, ZVR_ItemOffLineReward,
             ZVRR_ItemOffLineReward, ZVR_ItemDailyReward, ZVRR_ItemDailyReward, ZVR_CycleItemGetList,
             ZVRR_CycleItemGetList, ZVR_MSerialReward, ZVRR_MSerialReward, ZVR_GetMiningReward,
             ZVRR_GetMiningReward, ZVR_GetGiftPackReward, ZVRR_GetGiftPackReward, ZVR_ItemExchenge,
             ZVRR_ItemExchenge, ZVR_GetRouletteReward, ZVRR_GetRouletteReward, ZVR_GetDailyCrystalTime,
             ZVRR_GetDailyCrystalTime, ZVR_GetDailyCrystal, ZVRR_GetDailyCrystal, ZVR_GetGrailCount,
             ZVRR_GetGrailCount, ZVR_GetGrailReward, ZVRR_GetGrailReward, ZVR_GetGrailHistory,
             ZVRR_GetGrailHistory, ZVR_GetTowerReachReward, ZVRR_GetTowerReachReward,
             ZVR_GetTowerReachRewardHistory, ZVRR_GetTowerReachRewardHistory, ZVR_GetTowerMaxPass,
             ZVRR_GetTowerMaxPass)
