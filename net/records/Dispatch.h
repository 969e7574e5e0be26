// Missions on which monsters are away, which the protocol calls Send. Times are 100 ns ticks since year 1.
#pragma once

#include <array>
#include <utility>

#include "net/records/Rewards.h"

struct ZVSendIdList {
    int32_t _SendId = 0;
    WIRE(ZVSendIdList, property(_SendId))
};

// Two monsters and a friend's help for a mission.
struct ZVSendSetList {
    int32_t _SendId = 0;
    int32_t _MonsterSequence1 = 0;
    int32_t _MonsterSequence2 = 0;
    int64_t _FriendUserId = 0;
    WIRE(ZVSendSetList, property(_SendId), property(_MonsterSequence1), property(_MonsterSequence2),
         property(_FriendUserId))
};

// A mission and who is on it.
struct ZVSendList {
    int32_t _SendId = 0;
    int64_t _FinishTime = 0;  // 0: not started
    int32_t _MonsterSequence1 = 0;
    int32_t _MonsterSequence2 = 0;
    int32_t _MonsterId1 = 0;
    int32_t _MonsterId2 = 0;
    int32_t _OccupationId1 = 0;
    int32_t _OccupationId2 = 0;
    int64_t _FriendUserId = 0;
    int32_t _FinishSend = 0;
    int32_t _FinishType = 0;  // 1: finished

    // The mission under each of its two monsters, 0 for a free place.
    std::array<std::pair<int32_t, const ZVSendList*>, 2> GetSendLists() const {
        return {{{_MonsterSequence1, this}, {_MonsterSequence2, this}}};
    }
    WIRE(ZVSendList, property(_SendId), property(_FinishTime), property(_MonsterSequence1),
         property(_MonsterSequence2), property(_MonsterId1), property(_MonsterId2), property(_OccupationId1),
         property(_OccupationId2), property(_FriendUserId), property(_FinishSend), property(_FinishType))
};

struct ZVRR_SendGetList {
    std::vector<ZVSendList> _DataList;
    WIRE(ZVRR_SendGetList, plain(_DataList))
};

struct ZVR_SendSet {
    std::vector<ZVSendSetList> _DataList;
    WIRE(ZVR_SendSet, plain(_DataList))
};

struct ZVR_SendStart {
    std::vector<ZVSendIdList> _DataList;
    WIRE(ZVR_SendStart, plain(_DataList))
};

struct ZVRR_SendStart {
    std::vector<ZVSendList> _DataList;
    WIRE(ZVRR_SendStart, plain(_DataList))
};

struct ZVR_SendGetReward {
    std::vector<ZVSendIdList> _DataList;
    WIRE(ZVR_SendGetReward, plain(_DataList))
};

struct ZVRR_SendGetReward {
    REWARDS(_ItemList)
    WIRE(ZVRR_SendGetReward, rewards(_ItemList))
};

struct ZVRR_SendLimitUp {
    int32_t _SubCrystalCount = 0;  // what it cost
    int32_t _MaxSendRole = 0;
    WIRE(ZVRR_SendLimitUp, property(_SubCrystalCount), property(_MaxSendRole))
};

struct ZVR_SendSpeedFinish {
    int32_t _SendId = 0;
    WIRE(ZVR_SendSpeedFinish, property(_SendId))
};

struct ZVRR_SendSpeedFinish {
    int32_t _SubCrystalCount = 0;  // what it cost
    WIRE(ZVRR_SendSpeedFinish, property(_SubCrystalCount))
};

struct ZVR_SendGiveUp {
    int32_t _SendId = 0;
    WIRE(ZVR_SendGiveUp, property(_SendId))
};

struct ZVRR_SendGetFriendUseList {
    std::vector<int64_t> _DataList;  // the friends who have helped already
    WIRE(ZVRR_SendGetFriendUseList, plain(_DataList))
};

// Without members.
WIRE_EMPTY(ZVR_SendGetList, ZVR_SendLimitUp, ZVR_SendGetFriendUseList)
