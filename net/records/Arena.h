// Battles between players. Times are 100 ns ticks since year 1.
#pragma once

#include "net/records/Altar.h"
#include "net/records/Friend.h"

// Carries an arena battle from choosing an enemy to its result, along with rankings, history,
// shields, detectors and teams. ZVRR_ArenaGetEnemy lists enemies, and the _UserId and _ServerId of
// a row ask for that enemy's team. ZVRR_ArenaGetGameKey gives a key that goes back with the result
// in ZVR_ArenaSendAns, so the key has to be fetched before the result is sent. The answer to that
// brings the new points, ranks and items.
struct ZVArenaEnemyList {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _Rank = 0;
    int32_t _LastRANK = 0;
    int32_t _FPMT = 0;  // battle power of the team, here and below
    std::string _HeadMarkId;
    int32_t _HeadFrameId = 0;
    std::string _UserName;
    // Names the enemy when _Virtual is 1; otherwise the name is in _UserName.
    int32_t _VirtualNameId = 0;
    std::string _GuildName;
    int32_t _PT = 0;       // arena points, here and below
    int32_t _Virtual = 0;  // 1: not a real player, and named by _VirtualNameId
    WIRE(ZVArenaEnemyList, property(_UserId), property(_ServerId), property(_Rank), property(_LastRANK),
         property(_FPMT), property(_HeadMarkId), property(_HeadFrameId), property(_UserName),
         property(_VirtualNameId), property(_GuildName), property(_PT), property(_Virtual))
};

// One monster of an enemy's team with its values written out, so that it can be shown and fought
// without looking it up among the player's own.
struct ZVArenaEnemyMonsterTeamList {
    int32_t _PointId = 0;  // where it stands
    int32_t _MonsterId = 0;
    int32_t _RarityId = 0;
    int32_t _OccupationId = 0;
    int32_t _RoleLevel = 0;
    int32_t _Star = 0;
    float _Scale = 0;
    int32_t _AP = 0;
    int32_t _Strength = 0;
    int32_t _VocationSkillId = 0;
    int32_t _FavorabilityLevel = 0;
    // A list within a list row: the equipment belongs to this monster, not to the whole team.
    std::vector<ZVEnemyEquipList> _EquipList;
    WIRE(ZVArenaEnemyMonsterTeamList, property(_PointId), property(_MonsterId), property(_RarityId),
         property(_OccupationId), property(_RoleLevel), property(_Star), property(_Scale), property(_AP),
         property(_Strength), property(_VocationSkillId), property(_FavorabilityLevel), plain(_EquipList))
};

struct ZVArenaRankingList {
    // Not the same as _Rank below. Both are ints with nearly the same name, so the compiler does
    // not catch a mix-up.
    int32_t _Ranking = 0;
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    std::string _HeadMarkId;
    int32_t _HeadFrameId = 0;
    std::string _UserName;
    int32_t _GuildId = 0;
    std::string _GuildName;
    int32_t _PT = 0;
    int32_t _Rank = 0;
    int32_t _LastRANK = 0;
    int32_t _FPMT = 0;
    WIRE(ZVArenaRankingList, property(_Ranking), property(_UserId), property(_ServerId),
         property(_HeadMarkId), property(_HeadFrameId), property(_UserName), property(_GuildId),
         property(_GuildName), property(_PT), property(_Rank), property(_LastRANK), property(_FPMT))
};

struct ZVArenaHistoryList {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    std::string _HeadMarkId;
    int32_t _HeadFrameId = 0;
    std::string _UserName;
    // Text, unlike the tick times elsewhere, so it cannot be compared with _SysTicks.
    std::string _Time;
    // A change and not a total: -12 means that twelve points were lost.
    int32_t _PT = 0;  // won; below 0: lost
    // This row has no _VirtualNameId to go with it, unlike ZVArenaEnemyList.
    int32_t _Virtual = 0;
    WIRE(ZVArenaHistoryList, property(_UserId), property(_ServerId), property(_HeadMarkId),
         property(_HeadFrameId), property(_UserName), property(_Time), property(_PT), property(_Virtual))
};

struct ZVUserArenaHistory {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    std::string _ArenaTime;
    std::string _ArenaDay;
    int32_t _ArenaMonth = 0;
    int32_t _TargetId = 0;
    int32_t _ResultType = 0;
    int32_t _Integral = 0;
    WIRE(ZVUserArenaHistory, property(_UserId), property(_ServerId), property(_ArenaTime),
         property(_ArenaDay), property(_ArenaMonth), property(_TargetId), property(_ResultType),
         property(_Integral))
};

struct ZVRR_ArenaGetData {
    std::string _GuildName;
    int32_t _FPMT = 0;
    int32_t _PT = 0;
    // Spelt _RANK here and in ZVRR_ArenaSendAns but _Rank in the list rows, so code written for
    // one does not compile for the other.
    int32_t _RANK = 0;
    int32_t _LastRANK = 0;
    int32_t _Ranking = 0;
    // The same count also comes with ZVRR_ArenaGetEnemy and ZVRR_ArenaSendAns, so a copy kept
    // elsewhere has to follow all three answers.
    int32_t _TodayRefrish = 0;
    // Less _SysTicks of the same answer, this is the time the shield has left: 36,000,000,000
    // ticks are 3,600 seconds, or one hour. Zero or less means that it has run out.
    int64_t _ProtectTick = 0;    // end of the shield
    int32_t _ArenaQuantity = 0;  // battles today
    int64_t _SysTicks = 0;
    WIRE(ZVRR_ArenaGetData, property(_GuildName), property(_FPMT), property(_PT), property(_RANK),
         property(_LastRANK), property(_Ranking), property(_TodayRefrish), property(_ProtectTick),
         property(_ArenaQuantity), property(_SysTicks))
};

struct ZVR_ArenaGetEnemy {
    int32_t _RefrishType = 0;
    WIRE(ZVR_ArenaGetEnemy, property(_RefrishType))
};

struct ZVRR_ArenaGetEnemy {
    int32_t _TodayRefrish = 0;
    std::vector<ZVArenaEnemyList> _DataList;
    WIRE(ZVRR_ArenaGetEnemy, property(_TodayRefrish), plain(_DataList))
};

// Both numbers are needed to name the enemy, and both stand in its ZVArenaEnemyList row.
struct ZVR_ArenaGetEnemyTeam {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    WIRE(ZVR_ArenaGetEnemyTeam, property(_UserId), property(_ServerId))
};

struct ZVRR_ArenaGetEnemyTeam {
    std::vector<ZVArenaEnemyMonsterTeamList> _DataList;
    // The enemy's stone levels, in the altars' own record; it is a vector, so check for an empty
    // one before reading the first row.
    std::vector<ZVSoulStoneList> _StoneList;
    WIRE(ZVRR_ArenaGetEnemyTeam, plain(_DataList), plain(_StoneList))
};

// Names the enemy by the same pair of numbers as ZVR_ArenaGetEnemyTeam and adds the result, the
// battle power of both sides and the key.
struct ZVR_ArenaSendAns {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _Rank = 0;
    int32_t _ResultType = 0;
    // The player's own team; the enemy's goes into _TargetFPMT. Both are ints, so a swap would go
    // unnoticed.
    int32_t _FPMT = 0;
    int32_t _TargetFPMT = 0;
    std::string _GamaKey;  // as ZVRR_ArenaGetGameKey gave it
    WIRE(ZVR_ArenaSendAns, property(_UserId), property(_ServerId), property(_Rank), property(_ResultType),
         property(_FPMT), property(_TargetFPMT), property(_GamaKey))
};

struct ZVRR_ArenaSendAns {
    int32_t _PT = 0;
    int32_t _SinglePT = 0;
    int32_t _RANK = 0;
    int32_t _Ranking = 0;
    int32_t _TodayRefrish = 0;
    // Items that come with the result; the list may be empty.
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_ArenaSendAns, property(_PT), property(_SinglePT), property(_RANK), property(_Ranking),
         property(_TodayRefrish), plain(_DataList))
};

struct ZVR_ArenaRankingList {
    int32_t _RankingType = 0;
    WIRE(ZVR_ArenaRankingList, property(_RankingType))
};

struct ZVRR_ArenaRankingList {
    std::vector<ZVArenaRankingList> _DataList;
    WIRE(ZVRR_ArenaRankingList, plain(_DataList))
};

// Has the same members as ZVRR_ArenaDetect, but _ItemQuantity counts another item, so the two
// answers must not be taken for each other.
struct ZVRR_ArenaProtect {
    int64_t _ProtectTick = 0;
    int32_t _ItemQuantity = 0;  // how many shields are left
    WIRE(ZVRR_ArenaProtect, property(_ProtectTick), property(_ItemQuantity))
};

struct ZVRR_ArenaGetHistory {
    std::vector<ZVArenaHistoryList> _DataList;
    WIRE(ZVRR_ArenaGetHistory, plain(_DataList))
};

// Stores the team under a _TeamType, and ZVR_ArenaTeamGet reads it back by the same number. No
// answer record named after this request is declared here.
struct ZVR_ArenaTeamSet {
    int32_t _TeamType = 0;
    std::vector<ZVMonsterTeamList> _DataList;
    WIRE(ZVR_ArenaTeamSet, property(_TeamType), plain(_DataList))
};

struct ZVR_ArenaTeamGet {
    int32_t _TeamType = 0;
    WIRE(ZVR_ArenaTeamGet, property(_TeamType))
};

struct ZVRR_ArenaTeamGet {
    std::vector<ZVMonsterTeamList> _DataList;
    WIRE(ZVRR_ArenaTeamGet, plain(_DataList))
};

struct ZVRR_ArenaDetect {
    int64_t _ProtectTick = 0;
    int32_t _ItemQuantity = 0;  // how many detectors are left
    WIRE(ZVRR_ArenaDetect, property(_ProtectTick), property(_ItemQuantity))
};

struct ZVRR_ArenaGetGameKey {
    // To be kept until the battle is over and then put unchanged into _GamaKey of
    // ZVR_ArenaSendAns.
    std::string _GamaKey;
    WIRE(ZVRR_ArenaGetGameKey, property(_GamaKey))
};

struct ZVRR_ArenaStageReset {
    // The count of today's battles after the reset, to replace the one that ZVRR_ArenaGetData
    // gave.
    int32_t _ArenaQuantity = 0;
    WIRE(ZVRR_ArenaStageReset, property(_ArenaQuantity))
};

// Without members.
WIRE_EMPTY(ZVR_ArenaGetData, ZVR_ArenaProtect, ZVR_ArenaGetHistory, ZVR_ArenaDetect, ZVR_ArenaGetGameKey,
           ZVR_ArenaStageReset)
