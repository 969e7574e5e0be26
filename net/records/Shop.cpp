/*
 * Lists the shop, draw and advertisement records for WIRE_RECORDS. ZVGoodRateList is among them
 * although the client makes it and never sends it.
 */
#include "net/records/Shop.h"

WIRE_RECORDS(ZVCachaponRewardList, ZVCachaponChanceList, ZVCachaponGuaranteedList, ZVGoodRateList,
             ZVCommodityList, ZVR_Cachapon, ZVRR_CachaponReward, ZVR_CachaponChanceList,
             ZVRR_CachaponChanceList, ZVR_CommodityListGet, ZVRR_CommodityList, ZVR_CommodityPay,
             ZVRR_CommodityPayReward, ZVR_CommodityTransfer, ZVRR_CommodityTransfer, ZVR_ClientViewADReward,
             ZVRR_ClientViewADReward)
