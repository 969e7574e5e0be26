// The crusade, which the protocol calls Dare.
#pragma once

#include "net/records/Friend.h"

// One stage in the _DataList of ZVRR_DareGetStageList.
struct ZVDareList {
    int32_t _StageId = 0;
    int32_t _Finished = 0;  // 1: cleared today
    WIRE(ZVDareList, property(_StageId), property(_Finished))
};

struct ZVRR_DareGetStageList {
    int32_t _DareDailyPersonalRefresh = 0;
    int32_t _DareDailyMultiRefresh = 0;
    std::vector<ZVDareList> _DataList;
    WIRE(ZVRR_DareGetStageList, property(_DareDailyPersonalRefresh), property(_DareDailyMultiRefresh),
         plain(_DataList))
};

// Reports the outcome of one stage and asks for its reward in the same message.
struct ZVR_DareGetReward {
    int32_t _StageId = 0;
    int32_t _Ans = 0;
    // Two fixed places rather than a list, so no more than two friends can be named.
    int64_t _FriendUserId1 = 0;
    int64_t _FriendUserId2 = 0;
    WIRE(ZVR_DareGetReward, property(_StageId), property(_Ans), property(_FriendUserId1),
         property(_FriendUserId2))
};

// These counters end in Use, those of the stage list in Refresh: they are separate values, so
// don't copy one pair over the other.
struct ZVRR_DareGetReward {
    int32_t _DareDailyPersonalUse = 0;
    int32_t _DareDailyMultiUse = 0;
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_DareGetReward, property(_DareDailyPersonalUse), property(_DareDailyMultiUse), plain(_DataList))
};

struct ZVR_DareGetStageRefresh {
    int32_t _DareType = 0;
    WIRE(ZVR_DareGetStageRefresh, property(_DareType))
};

// Brings both counters although the request names a single _DareType.
struct ZVRR_DareGetStageRefresh {
    int32_t _DareDailyPersonalRefresh = 0;
    int32_t _DareDailyMultiRefresh = 0;
    WIRE(ZVRR_DareGetStageRefresh, property(_DareDailyPersonalRefresh), property(_DareDailyMultiRefresh))
};

// Holds ids alone; names and monsters have to be looked up in a ZVFriendList.
struct ZVRR_DareGetCanBattleFriend {
    std::vector<ZVFriendIdList> _DataList;
    WIRE(ZVRR_DareGetCanBattleFriend, plain(_DataList))
};

// Without members.
WIRE_EMPTY(ZVR_DareGetStageList, ZVR_DareGetCanBattleFriend)
