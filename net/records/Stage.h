// Battles against the game: stages, material stages, the tower, the daily challenge, and the ranking.
#pragma once

#include "net/records/Rewards.h"
#include "net/records/Team.h"

// A hard stage that the player has won, or today the fight behind the last stage.
struct ZVStageList {
    int32_t _StageId = 0;
    WIRE(ZVStageList, property(_StageId))
};

// What the player has used today of a material stage.
struct ZVUserMaterialActiveList {
    int32_t _ActiveId = 0;
    int32_t _DailyUse = 0;
    int32_t _ADUse = 0;  // resets by advertisement
    int32_t _CBUse = 0;  // resets by crystal ball
    std::string _ActiveDay;
    WIRE(ZVUserMaterialActiveList, property(_ActiveId), property(_DailyUse), property(_ADUse),
         property(_CBUse), property(_ActiveDay))
};

// A line of the ranking.
struct ZVDailyStageList {
    int32_t _ListId = 0;  // the rank, from 1
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    std::string _UserName;
    std::string _HeadMarkId;
    int64_t _GloryPoints = 0;
    int32_t _GuildId = 0;
    int32_t _GameStage = 0;
    int32_t _StageSequence = 0;
    int32_t _StageType = 0;
    WIRE(ZVDailyStageList, property(_ListId), property(_UserId), property(_ServerId), property(_UserName),
         property(_HeadMarkId), property(_GloryPoints), property(_GuildId), property(_GameStage),
         property(_StageSequence), property(_StageType))
};

struct ZVR_StageGetReward {
    int32_t _StageType = 0;
    int32_t _StageNum = 0;
    // Runs against the usual flag: the constructor turns true into 0. As 0 is also the default, a
    // default-made report reads as a win until this is set.
    int32_t _Ans = 0;      // 0: won, 1: lost
    int32_t _FPMT = 0;     // battle power of the player's team
    int32_t _StageAp = 0;  // battle power of the enemies
    int32_t _NowTeamId = 0;

    // The constructor below suppresses the implicit default one; without this line an empty record
    // could not be made and filled in later.
    ZVR_StageGetReward() = default;
    // The numbers are all int32_t, so the compiler will not notice two of them swapped: power goes
    // to _FPMT and enemyPower to _StageAp.
    ZVR_StageGetReward(int32_t stageType, int32_t stageNum, bool won, int32_t power, int32_t enemyPower,
                       int32_t teamId);
    WIRE(ZVR_StageGetReward, property(_StageType), property(_StageNum), property(_Ans), property(_FPMT),
         property(_StageAp), property(_NowTeamId))
};

// Rewards() gives only the three lists; the icons, notices and bonus mark have to be read from the
// record itself.
struct ZVRR_StageGetRewardList {
    REWARDS(_ItemList)
    int32_t _Icon1 = 0;
    int32_t _Icon2 = 0;
    int32_t _Icon3 = 0;
    int32_t _NoticeId1 = 0;
    int32_t _NoticeId2 = 0;
    int32_t _NoticeId3 = 0;
    int32_t _BounsReward = 0;  // 1: the stage's bonus reward as well
    WIRE(ZVRR_StageGetRewardList, rewards(_ItemList), property(_Icon1), property(_Icon2), property(_Icon3),
         property(_NoticeId1), property(_NoticeId2), property(_NoticeId3), property(_BounsReward))
};

struct ZVRR_StageGetMaterialRecordList {
    std::vector<ZVUserMaterialActiveList> _DataList;
    WIRE(ZVRR_StageGetMaterialRecordList, plain(_DataList))
};

// Depends on an earlier exchange: send ZVR_StageGetMaterialGameKey for the stage first and keep
// the _StageGUID from its answer for this claim.
struct ZVR_StageGetMaterialReward {
    int32_t _ActiveId = 0;
    std::string _StageGUID;  // as ZVRR_StageGetMaterialGameKey gave it
    WIRE(ZVR_StageGetMaterialReward, property(_ActiveId), property(_StageGUID))
};

struct ZVRR_StageGetMaterialReward {
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_StageGetMaterialReward, plain(_DataList))
};

// The answer has no members and so brings no new count; a held _ADUse has to be brought up to date
// by other means.
struct ZVR_StageMaterialADReset {
    int32_t _ActiveId = 0;
    WIRE(ZVR_StageMaterialADReset, property(_ActiveId))
};

struct ZVR_StageGetMaterialGameKey {
    int32_t _ActiveId = 0;
    WIRE(ZVR_StageGetMaterialGameKey, property(_ActiveId))
};

// Holds the key but not the stage it is for, so the caller has to remember which _ActiveId it
// asked with.
struct ZVRR_StageGetMaterialGameKey {
    int32_t _DailyUse = 0;
    std::string _StageGUID;
    WIRE(ZVRR_StageGetMaterialGameKey, property(_DailyUse), property(_StageGUID))
};

// As with the advertisement reset, the answer is empty; the count concerned is _CBUse.
struct ZVR_StageMaterialCBReset {
    int32_t _ActiveId = 0;
    WIRE(ZVR_StageMaterialCBReset, property(_ActiveId))
};

// Has the same two members as ZVR_StageGetClearanceReward. Use the same values in both, or the
// quantity shown belongs to a different clearance from the one claimed.
struct ZVR_StageGetClearanceCrystalQuantity {
    int32_t _PageType = 0;
    int32_t _ActiveId = 0;
    WIRE(ZVR_StageGetClearanceCrystalQuantity, property(_PageType), property(_ActiveId))
};

struct ZVRR_StageGetClearanceCrystalQuantity {
    int32_t _CrystalQuantity = 0;
    WIRE(ZVRR_StageGetClearanceCrystalQuantity, property(_CrystalQuantity))
};

struct ZVR_StageGetClearanceReward {
    int32_t _PageType = 0;
    int32_t _ActiveId = 0;
    WIRE(ZVR_StageGetClearanceReward, property(_PageType), property(_ActiveId))
};

struct ZVRR_StageGetClearanceReward {
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_StageGetClearanceReward, plain(_DataList))
};

struct ZVRR_StageGetDifficultRecord {
    std::vector<ZVStageList> _DataList;
    WIRE(ZVRR_StageGetDifficultRecord, plain(_DataList))
};

struct ZVRR_StageGetMaterialWinList {
    // A stage missing from this list still has to be fought.
    std::vector<int32_t> _DataList;  // the material stages that can be cleared without a battle
    WIRE(ZVRR_StageGetMaterialWinList, plain(_DataList))
};

struct ZVR_GetTowerReward {
    int32_t _LayerId = 0;
    int32_t _TowerId = 0;
    int32_t _RewardId = 0;
    WIRE(ZVR_GetTowerReward, property(_LayerId), property(_TowerId), property(_RewardId))
};

struct ZVRR_GetTowerReward {
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_GetTowerReward, plain(_DataList))
};

// Carries the same element type as ZVRR_TowerTeamGet, so teams read from that answer can be
// changed and sent back without conversion. The answer to this request is empty.
struct ZVR_TowerTeamSet {
    std::vector<ZVMonsterTeamList> _DataList;
    WIRE(ZVR_TowerTeamSet, plain(_DataList))
};

struct ZVRR_TowerTeamGet {
    std::vector<ZVMonsterTeamList> _DataList;
    WIRE(ZVRR_TowerTeamGet, plain(_DataList))
};

struct ZVR_GetDailyStageList {
    int32_t _StageType = 0;
    WIRE(ZVR_GetDailyStageList, property(_StageType))
};

struct ZVRR_GetDailyStageList {
    std::vector<ZVDailyStageList> _DataList;
    int32_t _GloryPoints = 0;
    WIRE(ZVRR_GetDailyStageList, plain(_DataList), property(_GloryPoints))
};

struct ZVRR_DailyChallengeGetData {
    int32_t _StageId = 0;
    int32_t _Status = 0;
    WIRE(ZVRR_DailyChallengeGetData, property(_StageId), property(_Status))
};

struct ZVR_DailyChallengeGetReward {
    int32_t _StageId = 0;
    // The constructor pads the year to four digits and month and day to two, so for four-digit
    // years the text sorts in date order.
    std::string _CompleteDay;   // "yyyy/MM/dd"
    // Hours 0 to 11 give 1 and hours 12 to 23 give 2. The default 0 is neither, and stays only if
    // nothing has set the member.
    int32_t _CompleteTime = 0;  // 1: before noon, 2: after
    int32_t _FPMT = 0;
    int32_t _StageAp = 0;

    ZVR_DailyChallengeGetReward() = default;
    // A Unix time in seconds would compile here but give a wrong date: 1,700,000,000 is less than
    // one hour of ticks and becomes "0001/01/01".
    ZVR_DailyChallengeGetReward(int32_t stageId, int64_t completedTicks, int32_t power, int32_t enemyPower);
    WIRE(ZVR_DailyChallengeGetReward, property(_StageId), property(_CompleteDay), property(_CompleteTime),
         property(_FPMT), property(_StageAp))
};

struct ZVRR_DailyChallengeGetReward {
    // WIRE names this ahead of the lists, while ZVRR_StageGetRewardList names it after them, so
    // the WIRE line of one answer does not fit the other.
    int32_t _BounsReward = 0;
    REWARDS(_ItemList)
    WIRE(ZVRR_DailyChallengeGetReward, property(_BounsReward), rewards(_ItemList))
};

// Without members.
WIRE_EMPTY(ZVR_StageGetMaterialRecord, ZVRR_StageMaterialADReset, ZVRR_StageMaterialCBReset,
           ZVR_StageGetDifficultRecord, ZVR_StageGetMaterialWinList, ZVRR_TowerTeamSet, ZVR_TowerTeamGet,
           ZVR_DailyChallengeGetData)
