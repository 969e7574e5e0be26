// The player's monsters, their equipment and the collection book.
#pragma once

#include "net/records/Rewards.h"

// A monster of the player's, as the roster lists it.
struct ZVMonsterList {
    // The requests below pick a monster by this number; _MonsterId, _RarityId and _OccupationId
    // only describe its form.
    int32_t _SequenceId = 0;
    int32_t _MonsterId = 0;
    int32_t _RarityId = 0;
    int32_t _OccupationId = 0;
    int32_t _Level = 0;
    float _SizeScale = 0;
    int32_t _MyFavourite = 0;
    int32_t _AP = 0;
    int32_t _Star = 0;
    int32_t _Strength = 0;
    int32_t _VocationSkillId = 0;  // the chosen active skill
    int32_t _FavorabilityLevel = 0;
    int32_t _FavorabilityExp = 0;
    int32_t _HaveReward = 0;          // an affection reward is waiting
    // Place p is at index p - 1, so place 6 is _EquipList[5]. The vector starts empty and its type
    // promises no length, so check size() before indexing.
    std::vector<int32_t> _EquipList;  // the equipment worn in places 1 to 6; 0: none
    WIRE(ZVMonsterList, property(_SequenceId), property(_MonsterId), property(_RarityId),
         property(_OccupationId), property(_Level), property(_SizeScale), property(_MyFavourite),
         property(_AP), property(_Star), property(_Strength), property(_VocationSkillId),
         property(_FavorabilityLevel), property(_FavorabilityExp), property(_HaveReward), plain(_EquipList))
};

// A strengthening step that a monster has reached.
struct ZVMonsterStrengthenList {
    // Identifies the monster, not the step, so one monster can appear in several entries, one for
    // each step it has reached.
    int32_t _SequenceId = 0;
    int32_t _StrengthenId = 0;
    WIRE(ZVMonsterStrengthenList, property(_SequenceId), property(_StrengthenId))
};

// A form of monster that the player has ever owned.
struct ZVMonsterHistoryList {
    // There is no _SequenceId here: the entry tells of a form and not of a monster still owned, so
    // it cannot be used to address one.
    int32_t _MonsterId = 0;
    int32_t _RarityId = 0;
    int32_t _OccupationId = 0;
    WIRE(ZVMonsterHistoryList, property(_MonsterId), property(_RarityId), property(_OccupationId))
};

struct ZVIllustratedRarityBookList {
    int32_t _IllustratedBookRarityId = 0;
    // Compare with 2 exactly before offering a claim; a test for nonzero would also accept 3,
    // whose reward is already taken.
    int32_t _Status = 0;  // 2: a reward is waiting, 3: taken; the same in the records below
    WIRE(ZVIllustratedRarityBookList, property(_IllustratedBookRarityId), property(_Status))
};

struct ZVIllustratedBookArmsList {
    int32_t _IllustratedBookArmsId = 0;
    int32_t _Status = 0;
    WIRE(ZVIllustratedBookArmsList, property(_IllustratedBookArmsId), property(_Status))
};

// Identified by three ids together, the same three that ZVR_IllustratedBookOccupationGetReward
// sends to claim the reward. The rarity and arms entries each need a single id.
struct ZVIllustratedBookOccupationList {
    int32_t _MonsterId = 0;
    int32_t _OccupationId = 0;
    int32_t _RarityId = 0;
    int32_t _Status = 0;
    WIRE(ZVIllustratedBookOccupationList, property(_MonsterId), property(_OccupationId), property(_RarityId),
         property(_Status))
};

struct ZVRR_MonsterList {
    std::vector<ZVMonsterList> _DataList;
    WIRE(ZVRR_MonsterList, plain(_DataList))
};

struct ZVR_MonsterSale {
    // One value applies to every monster in _DataList, so selling some and restituting others
    // takes two requests.
    int32_t _SaleType = 0;           // 3: restitute
    std::vector<int32_t> _DataList;  // the monsters to sell or restitute
    WIRE(ZVR_MonsterSale, property(_SaleType), plain(_DataList))
};

struct ZVRR_MonsterSaleReward {
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_MonsterSaleReward, plain(_DataList))
};

struct ZVR_MonsterEvolve {
    int32_t _SequenceId = 0;
    int32_t _TargetLevel = 0;
    WIRE(ZVR_MonsterEvolve, property(_SequenceId), property(_TargetLevel))
};

struct ZVR_MonsterTransfer {
    int32_t _SequenceId = 0;
    int32_t _OccupationId = 0;
    WIRE(ZVR_MonsterTransfer, property(_SequenceId), property(_OccupationId))
};

// Repeats both members of the request, so the new occupation can be applied by _SequenceId without
// keeping the request at hand.
struct ZVRR_MonsterTransfer {
    int32_t _SequenceId = 0;
    int32_t _OccupationId = 0;
    WIRE(ZVRR_MonsterTransfer, property(_SequenceId), property(_OccupationId))
};

struct ZVR_MonsterStrengthen {
    int32_t _SequenceId = 0;
    int32_t _StrengthenId = 0;
    WIRE(ZVR_MonsterStrengthen, property(_SequenceId), property(_StrengthenId))
};

struct ZVR_MonsterFavourite {
    int32_t _SequenceId = 0;
    int32_t _FavouriteType = 0;
    WIRE(ZVR_MonsterFavourite, property(_SequenceId), property(_FavouriteType))
};

struct ZVR_MonsterBagAdd {
    int32_t _ItemType = 0;
    WIRE(ZVR_MonsterBagAdd, property(_ItemType))
};

struct ZVRR_MonsterStrengthenList {
    std::vector<ZVMonsterStrengthenList> _DataList;
    WIRE(ZVRR_MonsterStrengthenList, plain(_DataList))
};

struct ZVRR_MonsterHistory {
    std::vector<ZVMonsterHistoryList> _DataList;
    WIRE(ZVRR_MonsterHistory, plain(_DataList))
};

struct ZVR_MonsterStarUpgrade {
    int32_t _SequenceId = 0;
    // The request keeps the groups apart, but the answer returns a single list of monsters used
    // up, so the grouping cannot be read back from it.
    std::vector<int32_t> _DataListA;  // the two groups of monsters that are used up
    std::vector<int32_t> _DataListB;
    WIRE(ZVR_MonsterStarUpgrade, property(_SequenceId), plain(_DataListA), plain(_DataListB))
};

// Brings part of the raised monster's state. _AP, _Strength and the affection members of a held
// ZVMonsterList entry are not in it and need refreshing by other means.
struct ZVRR_MonsterStarUpgrade {
    int32_t _SequenceId = 0;
    int32_t _RarityId = 0;
    int32_t _OccupationId = 0;
    int32_t _Level = 0;
    int32_t _Star = 0;
    float _SizeScale = 0;
    // Drop these from a held roster when the raised monster is updated, or the roster keeps
    // monsters that no longer exist.
    std::vector<int32_t> _RemoveSequenceId;  // the monsters used up
    WIRE(ZVRR_MonsterStarUpgrade, property(_SequenceId), property(_RarityId), property(_OccupationId),
         property(_Level), property(_Star), property(_SizeScale), plain(_RemoveSequenceId))
};

struct ZVR_MonsterVocationSet {
    int32_t _SequenceId = 0;
    int32_t _VocationSkillId = 0;
    WIRE(ZVR_MonsterVocationSet, property(_SequenceId), property(_VocationSkillId))
};

struct ZVR_FavorabilityEvlove {
    int32_t _SequenceId = 0;
    int32_t _UseItemId = 0;
    int32_t _Quantity = 0;
    WIRE(ZVR_FavorabilityEvlove, property(_SequenceId), property(_UseItemId), property(_Quantity))
};

// The last three members bear the same names as in ZVMonsterList, so they can be copied onto the
// roster entry with the same _SequenceId.
struct ZVRR_FavorabilityEvlove {
    int32_t _SequenceId = 0;
    int32_t _FavorabilityLevel = 0;
    int32_t _FavorabilityExp = 0;
    int32_t _HaveReward = 0;
    WIRE(ZVRR_FavorabilityEvlove, property(_SequenceId), property(_FavorabilityLevel),
         property(_FavorabilityExp), property(_HaveReward))
};

struct ZVR_FavorabilityReward {
    int32_t _SequenceId = 0;
    WIRE(ZVR_FavorabilityReward, property(_SequenceId))
};

struct ZVRR_FavorabilityReward {
    int32_t _SequenceId = 0;
    REWARDS(_ItemList)
    WIRE(ZVRR_FavorabilityReward, property(_SequenceId), rewards(_ItemList))
};

// Worn and unworn pieces can stand side by side here; _MonsterSequenceId in each entry tells them
// apart, with 0 for nobody.
struct ZVRR_GetEquipMentList {
    std::vector<ZVEquipList> _DataList;
    WIRE(ZVRR_GetEquipMentList, plain(_DataList))
};

struct ZVR_SetMonsterEquipMent {
    int32_t _EquipSequenceId = 0;
    int32_t _EquipId = 0;
    int32_t _MonsterSequenceId = 0;
    // 0 is also the default, so a request left unfilled asks to put on, not to take off.
    int32_t _EquipType = 0;  // 0: put on, 1: take off
    int32_t _Fluxing = 0;    // refinement level
    WIRE(ZVR_SetMonsterEquipMent, property(_EquipSequenceId), property(_EquipId),
         property(_MonsterSequenceId), property(_EquipType), property(_Fluxing))
};

// Names no equipment, so the choice of the best pieces is left to whoever answers. The outcome
// comes back in ZVRR_SetMonsterAllEquipMent.
struct ZVR_SetMonsterAllEquipMent {
    int32_t _MonsterSequenceId = 0;
    int32_t _EquipType = 0;  // 0: put on the best, 1: take all off
    WIRE(ZVR_SetMonsterAllEquipMent, property(_MonsterSequenceId), property(_EquipType))
};

struct ZVRR_SetMonsterAllEquipMent {
    // Laid out like ZVMonsterList::_EquipList, so it can replace that list whole: with 7, 0, 9, 0,
    // 0, 0 only places 1 and 3 are filled.
    std::vector<int32_t> _EquipList;  // places 1 to 6; 0: none
    WIRE(ZVRR_SetMonsterAllEquipMent, plain(_EquipList))
};

struct ZVR_UpgareEquipMent {
    int32_t _EquipSequenceId = 0;
    int32_t _EquipId = 0;
    // The request gives the level it starts from: an upgrade from 4 to 5 sends 4.
    int32_t _Fluxing = 0;  // the level before
    WIRE(ZVR_UpgareEquipMent, property(_EquipSequenceId), property(_EquipId), property(_Fluxing))
};

struct ZVRR_UpgareEquipMent {
    // The default 0 does not read as success. The new level is not returned, so the caller has to
    // derive it from the level it sent.
    int32_t _Ans = 0;  // 1: it worked
    WIRE(ZVRR_UpgareEquipMent, property(_Ans))
};

// Carries the rarity and occupation entries; there is no list of arms entries in this answer.
struct ZVRR_IllustratedBookGetList {
    std::vector<ZVIllustratedRarityBookList> _BookRarityDataList;
    std::vector<ZVIllustratedBookOccupationList> _BookOccupationDataList;
    WIRE(ZVRR_IllustratedBookGetList, plain(_BookRarityDataList), plain(_BookOccupationDataList))
};

struct ZVR_IllustratedBookRarityGetReward {
    int32_t _IllustratedBookRarityId = 0;
    WIRE(ZVR_IllustratedBookRarityGetReward, property(_IllustratedBookRarityId))
};

// This and the two other book reward answers below hold the same lists, so one routine taking
// RewardLists can handle all three.
struct ZVRR_IllustratedBookRarityGetReward {
    REWARDS(_ItemList)
    WIRE(ZVRR_IllustratedBookRarityGetReward, rewards(_ItemList))
};

struct ZVR_IllustratedBookArmsGetReward {
    int32_t _IllustratedBookArmsId = 0;
    WIRE(ZVR_IllustratedBookArmsGetReward, property(_IllustratedBookArmsId))
};

struct ZVRR_IllustratedBookArmsGetReward {
    REWARDS(_ItemList)
    WIRE(ZVRR_IllustratedBookArmsGetReward, rewards(_ItemList))
};

struct ZVR_IllustratedBookOccupationGetReward {
    int32_t _MonsterId = 0;
    int32_t _OccupationId = 0;
    int32_t _RarityId = 0;
    WIRE(ZVR_IllustratedBookOccupationGetReward, property(_MonsterId), property(_OccupationId),
         property(_RarityId))
};

struct ZVRR_IllustratedBookOccupationGetReward {
    REWARDS(_ItemList)
    WIRE(ZVRR_IllustratedBookOccupationGetReward, rewards(_ItemList))
};

// Without members.
WIRE_EMPTY(ZVR_MonsterGetList, ZVR_MonsterStrengthenGet, ZVR_MonsterHistory, ZVR_GetEquipMentList,
           ZVRR_SetMonsterEquipMent, ZVR_IllustratedBookGetList)
