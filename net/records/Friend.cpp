/*
 * Hands the friend records to WIRE_RECORDS and gives indexed access to the five lent monsters,
 * whose members are numbered by name instead of being kept in an array.
 */
#include "net/records/Friend.h"

WIRE_RECORDS(ZVEnemyEquipList, ZVGrailList, ZVFriendIdList, ZVFriendList, ZVFriendDetailList,
             ZVRR_ReturnSpace, ZVR_FriendApply, ZVRR_FriendApply, ZVR_FriendGetWaitList,
             ZVRR_FriendGetWaitList, ZVR_FriendWaitApprove, ZVRR_FriendWaitApprove, ZVR_FriendWaitRejectAll,
             ZVRR_FriendWaitRejectAll, ZVR_FriendGetRewardList, ZVRR_FriendGetRewardList, ZVR_FriendSearch,
             ZVRR_FriendSearch, ZVR_FriendGetList, ZVRR_FriendGetList, ZVR_FriendRunGift, ZVRR_FriendRunGift,
             ZVR_FriendDelete, ZVRR_FriendDelete, ZVR_FriendGetReward, ZVRR_FriendGetReward,
             ZVR_FriendGetRecommendList, ZVRR_FriendGetRecommendList, ZVR_FriendSetSupportTeam,
             ZVRR_FriendSetSupportTeam, ZVR_FriendGetSupportTeam, ZVRR_FriendGetSupportTeam,
             ZVR_FriendGetLoveInfo, ZVRR_FriendGetLoveInfo, ZVR_FriendGetLoveReward, ZVRR_FriendGetLoveReward,
             ZVR_FriendGetStageRewardFinishList, ZVRR_FriendGetStageRewardFinishList,
             ZVR_FriendGetStageReward, ZVRR_FriendGetStageReward, ZVR_FriendGetStageRewardAll,
             ZVRR_FriendGetStageRewardAll)

std::array<SupportMonsters::Place, 5> SupportMonsters::Places() {
// Pastes the number onto each member name: PLACE(2) binds _MonsterArm2, _MonsterId2 and so on. The
// order must be that of the members of Place, since most are int32_t& and a swap would still
// compile.
#define PLACE(n)                                                                                          \
    Place {                                                                                               \
        _MonsterArm##n, _MonsterId##n, _OccupationId##n, _RarityId##n, _Level##n, _Star##n, _Strength##n, \
            _SizeScale##n, _MonsterAp##n, _EquipList##n                                                   \
    }
    // Place holds references, so the array has to be filled as it is created and can't be assigned
    // to later.
    return {PLACE(1), PLACE(2), PLACE(3), PLACE(4), PLACE(5)};
#undef PLACE
}
