/*
 * Passes the monster, equipment and collection-book records to WIRE_RECORDS. They include types
 * that serve as elements of a list, such as ZVMonsterList inside ZVRR_MonsterList, as well as the
 * requests and answers themselves. Records without members are listed too, among them
 * ZVRR_SetMonsterEquipMent, an answer. Spellings such as ZVR_UpgareEquipMent are those of the
 * header and must match it letter for letter.
 */
#include "net/records/Monster.h"

WIRE_RECORDS(ZVMonsterList, ZVMonsterStrengthenList, ZVMonsterHistoryList, ZVIllustratedRarityBookList,
             ZVIllustratedBookArmsList, ZVIllustratedBookOccupationList, ZVR_MonsterGetList, ZVRR_MonsterList,
             ZVR_MonsterSale, ZVRR_MonsterSaleReward, ZVR_MonsterEvolve, ZVR_MonsterTransfer,
             ZVRR_MonsterTransfer, ZVR_MonsterStrengthen, ZVR_MonsterFavourite, ZVR_MonsterBagAdd,
             ZVR_MonsterStrengthenGet, ZVRR_MonsterStrengthenList, ZVR_MonsterHistory, ZVRR_MonsterHistory,
             ZVR_MonsterStarUpgrade, ZVRR_MonsterStarUpgrade, ZVR_MonsterVocationSet, ZVR_FavorabilityEvlove,
             ZVRR_FavorabilityEvlove, ZVR_FavorabilityReward, ZVRR_FavorabilityReward, ZVR_GetEquipMentList,
             ZVRR_GetEquipMentList, ZVR_SetMonsterEquipMent, ZVRR_SetMonsterEquipMent,
             ZVR_SetMonsterAllEquipMent, ZVRR_SetMonsterAllEquipMent, ZVR_UpgareEquipMent,
             ZVRR_UpgareEquipMent, ZVR_IllustratedBookGetList, ZVRR_IllustratedBookGetList,
             ZVR_IllustratedBookRarityGetReward, ZVRR_IllustratedBookRarityGetReward,
             ZVR_IllustratedBookArmsGetReward, ZVRR_IllustratedBookArmsGetReward,
             ZVR_IllustratedBookOccupationGetReward, ZVRR_IllustratedBookOccupationGetReward)
