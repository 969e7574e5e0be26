// The events: the dice board (RichMan), the card duel (ThanSize) and the lottery (ActivityDraw).
#pragma once

#include "net/records/Rewards.h"

// A place on the board and the lap in which it was explored.
struct ZVRichManExploreHistory {
    int32_t _NodeId = 0;
    int32_t _Cycle = 0;
    WIRE(ZVRichManExploreHistory, property(_NodeId), property(_Cycle))
};

struct ZVRR_RichManGetData {
    int32_t _RichManCount = 0;                 // steps so far
    int32_t _RichManDailyQuantity = 0;         // rolls left today
    std::vector<int32_t> _CycleRewardHistory;  // the lap rewards taken
    std::vector<ZVRichManExploreHistory> _MapExploreHistory;
    WIRE(ZVRR_RichManGetData, property(_RichManCount), property(_RichManDailyQuantity),
         plain(_CycleRewardHistory), plain(_MapExploreHistory))
};

struct ZVRR_RichManDice {
    int32_t _RichManDailyQuantity = 0;
    int32_t _OneCount = 0;  // steps of this roll
    int32_t _AllCount = 0;  // steps so far
    REWARDS(_ItemList)
    WIRE(ZVRR_RichManDice, property(_RichManDailyQuantity), property(_OneCount), property(_AllCount),
         rewards(_ItemList))
};

struct ZVR_RichManGetReward {
    int32_t _RewardType = 0;
    int32_t _RewardId = 0;
    WIRE(ZVR_RichManGetReward, property(_RewardType), property(_RewardId))
};

struct ZVRR_RichManGetReward {
    REWARDS(_ItemList)
    WIRE(ZVRR_RichManGetReward, rewards(_ItemList))
};

struct ZVR_RichManSendBattleAns {
    int32_t _NodeId = 0;
    int32_t _Ans = 0;
    int32_t _FPMT = 0;     // battle power of the player's team
    int32_t _StageAp = 0;  // battle power of the enemies
    WIRE(ZVR_RichManSendBattleAns, property(_NodeId), property(_Ans), property(_FPMT), property(_StageAp))
};

struct ZVRR_RichManSendBattleAns {
    int32_t _OneCount = 0;
    int32_t _AllCount = 0;
    REWARDS(_ItemList)
    WIRE(ZVRR_RichManSendBattleAns, property(_OneCount), property(_AllCount), rewards(_ItemList))
};

struct ZVRR_ThanSizeGetData {
    int32_t _DailyBattleUse = 0;
    int32_t _Score = 0;
    std::vector<int32_t> _ScoreRewardHistory;  // the score rewards taken
    WIRE(ZVRR_ThanSizeGetData, property(_DailyBattleUse), property(_Score), plain(_ScoreRewardHistory))
};

struct ZVRR_ThanSizeBattleStart {
    std::string _CompletionKey;
    WIRE(ZVRR_ThanSizeBattleStart, property(_CompletionKey))
};

struct ZVR_ThanSizeBattleAns {
    std::string _CompletionKey;  // as ZVRR_ThanSizeBattleStart gave it
    int32_t _UserScore = 0;
    int32_t _EnemyScore = 0;
    WIRE(ZVR_ThanSizeBattleAns, property(_CompletionKey), property(_UserScore), property(_EnemyScore))
};

struct ZVRR_ThanSizeBattleAns {
    REWARDS(_ItemList)
    WIRE(ZVRR_ThanSizeBattleAns, rewards(_ItemList))
};

struct ZVR_ThanSizeGetReward {
    int32_t _RewardType = 0;  // 1: for accumulated wins
    int32_t _RewardId = 0;
    WIRE(ZVR_ThanSizeGetReward, property(_RewardType), property(_RewardId))
};

struct ZVRR_ThanSizeGetReward {
    REWARDS(_ItemList)
    WIRE(ZVRR_ThanSizeGetReward, rewards(_ItemList))
};

struct ZVR_ActivityDrawGetReward {
    int32_t _ActivityId = 0;
    int32_t _RewardType = 0;  // 1: one draw, 2: several
    WIRE(ZVR_ActivityDrawGetReward, property(_ActivityId), property(_RewardType))
};

struct ZVRR_ActivityDrawGetReward {
    std::vector<int32_t> _ListId;  // the prizes drawn, at least one
    REWARDS(_ItemList)
    WIRE(ZVRR_ActivityDrawGetReward, plain(_ListId), rewards(_ItemList))
};

// Without members.
WIRE_EMPTY(ZVR_RichManGetData, ZVR_RichManDice, ZVR_RichManUpdateData, ZVRR_RichManUpdateData,
           ZVR_ThanSizeGetData, ZVR_ThanSizeBattleStart)
