// The five altars and their soul stones.
#pragma once

#include "net/records/Rewards.h"
#include "net/records/Team.h"

// Describes the altars' stages, the result of a stage and its reward, the team of each altar and
// the levels of the soul stones. The altar type, 1 to 5, ties these together: it picks the stages
// to refresh, the team to store or read, and the stone to raise. A stage's _AltarId and _ActiveDay
// come with the list and go back with the result.
struct ZVAltarList {
    int32_t _AltarId = 0;
    int32_t _AltarType = 0;  // 1: sun, 2: cloud, 3: wind, 4: thunder, 5: rain
    int32_t _StageOrder = 0;
    // The starting value 0 means failed, so a row made by hand has to be set to 2 if the stage was
    // not tried.
    int32_t _Status = 0;     // 0: failed, 1: won, 2: not tried
    std::string _ActiveDay;  // goes back with the result
    WIRE(ZVAltarList, property(_AltarId), property(_AltarType), property(_StageOrder), property(_Status),
         property(_ActiveDay))
};

// The level of each altar's stone.
struct ZVSoulStoneList {
    // The five levels stand in the order of the altar types, but as separate members, so a type
    // has to be matched to its member by hand: type 4 belongs to _ThunderstoneLv.
    int32_t _SunstoneLv = 0;
    int32_t _CloudstoneLv = 0;
    int32_t _WindstoneLv = 0;
    int32_t _ThunderstoneLv = 0;
    int32_t _RainstoneLv = 0;
    WIRE(ZVSoulStoneList, property(_SunstoneLv), property(_CloudstoneLv), property(_WindstoneLv),
         property(_ThunderstoneLv), property(_RainstoneLv))
};

struct ZVRR_GetAltarStageList {
    // Five altars with five stages make 25 rows. Row i belongs to type i / 5 + 1, so row 7 is a
    // cloud stage and rows 10 to 14 are the wind altar's.
    std::vector<ZVAltarList> _DataList;  // five for each altar, in the order of their types
    WIRE(ZVRR_GetAltarStageList, plain(_DataList))
};

struct ZVR_GetAltarReward {
    int32_t _AltarId = 0;
    // Uses the same 0 and 1 as _Status of ZVAltarList, but has no value for a stage that was not
    // tried.
    int32_t _Ans = 0;  // 0: failed, 1: won
    // Copied from the stage's row in the list, as text and unchanged.
    std::string _ActiveDay;
    WIRE(ZVR_GetAltarReward, property(_AltarId), property(_Ans), property(_ActiveDay))
};

struct ZVRR_GetAltarReward {
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_GetAltarReward, plain(_DataList))
};

struct ZVR_GetAltarStageRefresh {
    int32_t _AltarType = 0;
    WIRE(ZVR_GetAltarStageRefresh, property(_AltarType))
};

struct ZVRR_GetAltarStageRefresh {
    std::vector<ZVAltarList> _DataList;  // as above
    // Tells whether the refresh worked, not whether a battle was won as in ZVR_GetAltarReward.
    int32_t _Ans = 0;                    // 1: it worked
    WIRE(ZVRR_GetAltarStageRefresh, plain(_DataList), property(_Ans))
};

// Stores the team of one altar; the answer, ZVRR_AltarTeamSet, has no members.
struct ZVR_AltarTeamSet {
    int32_t _AltarType = 0;
    std::vector<ZVMonsterTeamList> _DataList;
    WIRE(ZVR_AltarTeamSet, property(_AltarType), plain(_DataList))
};

struct ZVR_AltarTeamGet {
    int32_t _AltarType = 0;
    WIRE(ZVR_AltarTeamGet, property(_AltarType))
};

struct ZVRR_AltarTeamGet {
    std::vector<ZVMonsterTeamList> _DataList;
    WIRE(ZVRR_AltarTeamGet, plain(_DataList))
};

struct ZVRR_GetSoulStoneList {
    // One row already holds all five levels, yet it comes in a vector, so check that it is not
    // empty before taking the first.
    std::vector<ZVSoulStoneList> _DataList;
    WIRE(ZVRR_GetSoulStoneList, plain(_DataList))
};

struct ZVR_UpGradeSoulStone {
    // Runs from 1 to 5, so the starting value 0 names no stone.
    int32_t _StoneId = 0;  // the altar's type
    int32_t _StoneLevel = 0;
    int32_t _ItemId = 0;
    int32_t _Quantity = 0;
    WIRE(ZVR_UpGradeSoulStone, property(_StoneId), property(_StoneLevel), property(_ItemId),
         property(_Quantity))
};

struct ZVRR_UpGradeSoulStone {
    int32_t _Ans = 0;  // 1: it worked
    // The levels come in the same form as in ZVRR_GetSoulStoneList, so one piece of code can read
    // both.
    std::vector<ZVSoulStoneList> _DataList;
    WIRE(ZVRR_UpGradeSoulStone, property(_Ans), plain(_DataList))
};

// Without members.
WIRE_EMPTY(ZVR_GetAltarStageList, ZVRR_AltarTeamSet, ZVR_GetSoulStoneList)
