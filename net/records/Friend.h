// Friends, and the monsters that players lend each other. Times are 100 ns ticks since year 1.
#pragma once

#include <array>

#include "net/records/Rewards.h"

// A piece of equipment of another player's monster.
struct ZVEnemyEquipList {
    int32_t _EquipId = 0;       // 0: none in this place
    int32_t _EquipFluxing = 0;  // refinement level
    WIRE(ZVEnemyEquipList, property(_EquipId), property(_EquipFluxing))
};

struct ZVGrailList {
    int32_t _GrailId = 0;
    WIRE(ZVGrailList, property(_GrailId))
};

// Wraps a single id as a record, so that ZVR_FriendApply, ZVR_FriendDelete and
// ZVRR_DareGetCanBattleFriend carry lists of records, not of bare numbers.
struct ZVFriendIdList {
    int64_t _FriendUserId = 0;
    WIRE(ZVFriendIdList, property(_FriendUserId))
};

// Up to five monsters that a player lends. Those whose names end in 1 make up the first, and so on; a monster
// id of 0 is an empty place.
struct SupportMonsters {
    // The digits are part of the contract: Places() pastes 1 to 5 onto these names, and
    // WIRE_supportMonsters passes the bare prefixes on. A new group of five needs a line here, a
    // member in Place, an entry in PLACE and one in WIRE_supportMonsters.
    int32_t _MonsterArm1 = 0, _MonsterArm2 = 0, _MonsterArm3 = 0, _MonsterArm4 = 0, _MonsterArm5 = 0;
    int32_t _MonsterId1 = 0, _MonsterId2 = 0, _MonsterId3 = 0, _MonsterId4 = 0, _MonsterId5 = 0;
    int32_t _OccupationId1 = 0, _OccupationId2 = 0, _OccupationId3 = 0, _OccupationId4 = 0,
            _OccupationId5 = 0;
    int32_t _RarityId1 = 0, _RarityId2 = 0, _RarityId3 = 0, _RarityId4 = 0, _RarityId5 = 0;
    int32_t _Level1 = 0, _Level2 = 0, _Level3 = 0, _Level4 = 0, _Level5 = 0;
    int32_t _Star1 = 0, _Star2 = 0, _Star3 = 0, _Star4 = 0, _Star5 = 0;
    int32_t _Strength1 = 0, _Strength2 = 0, _Strength3 = 0, _Strength4 = 0, _Strength5 = 0;
    float _SizeScale1 = 0, _SizeScale2 = 0, _SizeScale3 = 0, _SizeScale4 = 0, _SizeScale5 = 0;
    int32_t _MonsterAp1 = 0, _MonsterAp2 = 0, _MonsterAp3 = 0, _MonsterAp4 = 0,
            _MonsterAp5 = 0;  // battle power
    // One value for the whole group, so Place has no reference to it and it is listed by itself.
    int32_t _LevelAvg = 0;
    // Being vectors, these go through WIRE_fivePlain, as single vectors elsewhere go through
    // plain. An empty list means no entries at all, while an entry with an _EquipId of 0 still
    // takes up its place.
    std::vector<ZVEnemyEquipList> _EquipList1, _EquipList2, _EquipList3, _EquipList4, _EquipList5;

    // One of them, to read and to write.
    struct Place {
        // Writing through these changes the SupportMonsters they came from, so a Place must not
        // outlive that object. Copying a Place copies the references, not the monster. Places()
        // fills them by position, so keep this order in step with PLACE.
        int32_t &MonsterArm, &MonsterId, &OccupationId, &RarityId, &Level, &Star, &Strength;
        float& SizeScale;
        int32_t& MonsterAp;
        std::vector<ZVEnemyEquipList>& EquipList;
    };
    // Index 0 is the monster whose names end in 1, so Places()[2].MonsterId is _MonsterId3. All
    // five are returned, empty ones too, so test MonsterId for 0 before using the rest. It isn't
    // const because the references allow writing.
    std::array<Place, 5> Places();
};
// Listed as supportMonsters() within WIRE, just as WIRE_five is listed as five(). It stands for 51
// members: nine groups of five numbers, _LevelAvg and five equipment lists. SupportMonsters has no
// WIRE of its own, so a record derived from it must list this or leave the monsters out.
#define WIRE_supportMonsters()                                                                              \
    WIRE_five(_MonsterArm) WIRE_five(_MonsterId) WIRE_five(_OccupationId) WIRE_five(_RarityId)              \
        WIRE_five(_Level) WIRE_five(_Star) WIRE_five(_Strength) WIRE_five(_SizeScale) WIRE_five(_MonsterAp) \
            WIRE_property(_LevelAvg) WIRE_fivePlain(_EquipList)

// A friend.
struct ZVFriendList : SupportMonsters {
    int64_t _FriendUserId = 0;
    std::string _FriendName;
    std::string _HeadMarkId;
    int32_t _HeadFrameId = 0;
    // In ticks, of which 10,000,000 make a second; it needs 64 bits.
    int64_t _LastRequestTime = 0;
    int32_t _GameStage = 0;
    int32_t _LastRANK = 0;
    int32_t _RecommendStatus = 0;
    int32_t _RecommendedStatus = 0;
    // The members of the base come last, after the friend's own. They aren't marked inherited(),
    // unlike those of ZVRR_JoinGuild, whose base is a record itself.
    WIRE(ZVFriendList, property(_FriendUserId), property(_FriendName), property(_HeadMarkId),
         property(_HeadFrameId), property(_LastRequestTime), property(_GameStage), property(_LastRANK),
         property(_RecommendStatus), property(_RecommendedStatus), supportMonsters())
};

// A player who isn't a friend yet: asked, found or recommended.
struct ZVFriendDetailList : SupportMonsters {
    // Close to ZVFriendList but not interchangeable with it: this has _ApplyTime, lacks the two
    // recommendation states and lists _LastRequestTime after _LastRANK. The waiting list, the
    // search and the recommendations share it.
    int64_t _FriendUserId = 0;
    int64_t _ApplyTime = 0;
    std::string _FriendName;
    std::string _HeadMarkId;
    int32_t _HeadFrameId = 0;
    int32_t _GameStage = 0;
    int32_t _LastRANK = 0;
    int64_t _LastRequestTime = 0;
    WIRE(ZVFriendDetailList, property(_FriendUserId), property(_ApplyTime), property(_FriendName),
         property(_HeadMarkId), property(_HeadFrameId), property(_GameStage), property(_LastRANK),
         property(_LastRequestTime), supportMonsters())
};

// Answers whatever can only succeed or fail.
WIRE_EMPTY(ZVRR_ReturnSpace)

struct ZVR_FriendApply {
    // A list, so one request can ask several players; the answer has no members and doesn't tell
    // them apart.
    std::vector<ZVFriendIdList> _DataList;
    WIRE(ZVR_FriendApply, plain(_DataList))
};

struct ZVRR_FriendGetWaitList {
    std::vector<ZVFriendDetailList> _DataList;
    WIRE(ZVRR_FriendGetWaitList, plain(_DataList))
};

// Decides on one applicant. Refusing everybody has a request of its own, ZVR_FriendWaitRejectAll,
// with the same members.
struct ZVR_FriendWaitApprove {
    int64_t _FriendUserId = 0;
    int32_t _ApproveType = 0;
    WIRE(ZVR_FriendWaitApprove, property(_FriendUserId), property(_ApproveType))
};

// Both stay 0.
struct ZVR_FriendWaitRejectAll {
    int64_t _FriendUserId = 0;
    int32_t _ApproveType = 0;
    WIRE(ZVR_FriendWaitRejectAll, property(_FriendUserId), property(_ApproveType))
};

struct ZVRR_FriendGetRewardList {
    std::vector<WireObject> _DataList;  // only their number matters
    WIRE(ZVRR_FriendGetRewardList, plain(_DataList))
};

struct ZVR_FriendSearch {
    int64_t _FriendUserId = 0;
    WIRE(ZVR_FriendSearch, property(_FriendUserId))
};

// A list although the request names one id, so test it for being empty before taking the first
// entry.
struct ZVRR_FriendSearch {
    std::vector<ZVFriendDetailList> _DataList;
    WIRE(ZVRR_FriendSearch, plain(_DataList))
};

struct ZVRR_FriendGetList {
    int32_t _DailySendGiftCount = 0;
    int32_t _DailyGetGiftCount = 0;
    std::vector<ZVFriendList> _DataList;
    WIRE(ZVRR_FriendGetList, property(_DailySendGiftCount), property(_DailyGetGiftCount), plain(_DataList))
};

// The request names no friend, so a gift can't be aimed at one. The two daily counters are those
// of ZVRR_FriendGetList, which lets a held copy be brought up to date from here.
struct ZVRR_FriendRunGift {
    int32_t _DailySendGiftCount = 0;
    int32_t _DailyGetGiftCount = 0;
    int32_t _FriendCoinQuantity = 0;
    WIRE(ZVRR_FriendRunGift, property(_DailySendGiftCount), property(_DailyGetGiftCount),
         property(_FriendCoinQuantity))
};

struct ZVR_FriendDelete {
    std::vector<ZVFriendIdList> _DataList;
    WIRE(ZVR_FriendDelete, plain(_DataList))
};

// A plain list of items, unlike ZVRR_FriendGetStageReward, which declares its rewards with
// REWARDS. Code for one doesn't fit the other unchanged.
struct ZVRR_FriendGetReward {
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_FriendGetReward, plain(_DataList))
};

struct ZVRR_FriendGetRecommendList {
    std::vector<ZVFriendDetailList> _DataList;
    WIRE(ZVRR_FriendGetRecommendList, plain(_DataList))
};

struct ZVR_FriendSetSupportTeam {
    // These refer to the player's own monsters by sequence, whereas SupportMonsters describes a
    // lent monster in full. The digits 1 to 5 are needed by five(_MonsterSequence).
    int32_t _MonsterSequence1 = 0, _MonsterSequence2 = 0, _MonsterSequence3 = 0, _MonsterSequence4 = 0,
            _MonsterSequence5 = 0;
    WIRE(ZVR_FriendSetSupportTeam, five(_MonsterSequence))
};

struct ZVRR_FriendGetSupportTeam {
    int32_t _MonsterSequence1 = 0, _MonsterSequence2 = 0, _MonsterSequence3 = 0, _MonsterSequence4 = 0,
            _MonsterSequence5 = 0;
    WIRE(ZVRR_FriendGetSupportTeam, five(_MonsterSequence))
};

struct ZVRR_FriendGetLoveInfo {
    int64_t _FriendId = 0;
    int32_t _RewardCount = 0;
    // A point in time, not a waiting period: subtract the current time in the same ticks to get
    // what is left. An hour is 36,000,000,000 ticks, too many for an int32_t.
    int64_t _NextLoveRewardTick = 0;
    WIRE(ZVRR_FriendGetLoveInfo, property(_FriendId), property(_RewardCount), property(_NextLoveRewardTick))
};

struct ZVR_FriendGetLoveReward {
    // Spelled _FriendId in the love records and _FriendUserId elsewhere; WIRE takes the member's
    // name, so keep the two apart.
    int64_t _FriendId = 0;
    WIRE(ZVR_FriendGetLoveReward, property(_FriendId))
};

// Doesn't repeat the friend's id, so the caller has to remember which friend it asked about.
struct ZVRR_FriendGetLoveReward {
    int32_t _FriendPoint = 0;
    int64_t _NextLoveRewardTick = 0;
    WIRE(ZVRR_FriendGetLoveReward, property(_FriendPoint), property(_NextLoveRewardTick))
};

// A stage reward is known by its points, not by an id: if _DataList holds 50, the reward for 50
// points is gone. _FriendStagePoint is a value apart from that list.
struct ZVRR_FriendGetStageRewardFinishList {
    int32_t _FriendStagePoint = 0;
    std::vector<int32_t> _DataList;  // the points whose reward was taken
    WIRE(ZVRR_FriendGetStageRewardFinishList, property(_FriendStagePoint), plain(_DataList))
};

struct ZVR_FriendGetStageReward {
    int32_t _StagePoint = 0;
    WIRE(ZVR_FriendGetStageReward, property(_StagePoint))
};

struct ZVRR_FriendGetStageReward {
    // REWARDS declares what rewards() lists below, so both must be given the same name.
    REWARDS(_DataList)
    int32_t _StagePoint = 0;
    WIRE(ZVRR_FriendGetStageReward, rewards(_DataList), property(_StagePoint))
};

// Asks for the rewards of a whole group, where ZVR_FriendGetStageReward asks for those of one
// point value.
struct ZVR_FriendGetStageRewardAll {
    int32_t _GroupId = 0;
    WIRE(ZVR_FriendGetStageRewardAll, property(_GroupId))
};

// Has no _StagePoint, so it doesn't tell which point values were paid out.
struct ZVRR_FriendGetStageRewardAll {
    REWARDS(_DataList)
    WIRE(ZVRR_FriendGetStageRewardAll, rewards(_DataList))
};

// Without members.
WIRE_EMPTY(ZVRR_FriendApply, ZVR_FriendGetWaitList, ZVRR_FriendWaitApprove, ZVRR_FriendWaitRejectAll,
           ZVR_FriendGetRewardList, ZVR_FriendGetList, ZVR_FriendRunGift, ZVRR_FriendDelete,
           ZVR_FriendGetReward, ZVR_FriendGetRecommendList, ZVRR_FriendSetSupportTeam,
           ZVR_FriendGetSupportTeam, ZVR_FriendGetLoveInfo, ZVR_FriendGetStageRewardFinishList)
