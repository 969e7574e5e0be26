// Guilds: _SequenceId always names the guild, _UserId the player who acts. Times are 100 ns ticks since
// year 1.
#pragma once

#include "net/wire/Wire.h"

// A guild as the list of guilds shows it; experience, ranking and members come only with
// ZVRR_GetGuildDetail.
struct ZVGuildList {
    int32_t _SequenceId = 0;
    std::string _Name;
    std::string _Introduce;
    int32_t _Level = 0;
    int32_t _HeadIconId = 0;
    int32_t _JoinType = 0;      // 0: at once, 1: by application; the same in the records below
    int32_t _PositionType = 0;  // 1: hardcore, 2: casual
    int32_t _ClaimStage = 0;
    int32_t _MemberCount = 0;
    WIRE(ZVGuildList, property(_SequenceId), property(_Name), property(_Introduce), property(_Level),
         property(_HeadIconId), property(_JoinType), property(_PositionType), property(_ClaimStage),
         property(_MemberCount))
};

struct ZVGuildMemberList {
    int64_t _UserId = 0;
    std::string _UserName;
    // A string here and in ZVGuildApplyList, but an int32_t where the same name belongs to a
    // guild, so the two can't be assigned to each other.
    std::string _HeadIconId;
    // 0 is also the initial value, so a record that was never filled in reads as a master.
    int32_t _RoleType = 0;  // 0: master, 1: vice master, 2: member
    int32_t _WeekActiveValue = 0;
    int32_t _TotalActiveValue = 0;
    int64_t _JoinTime = 0;
    int64_t _LastLogonTime = 0;
    WIRE(ZVGuildMemberList, property(_UserId), property(_UserName), property(_HeadIconId),
         property(_RoleType), property(_WeekActiveValue), property(_TotalActiveValue), property(_JoinTime),
         property(_LastLogonTime))
};

// Somebody who waits to be let in. It has the stage reached and the time of applying in place of a
// member's role and activity.
struct ZVGuildApplyList {
    int64_t _UserId = 0;
    std::string _UserName;
    std::string _HeadIconId;
    int32_t _GameStage = 0;
    int64_t _ApplyTime = 0;
    int64_t _LastLogonTime = 0;
    WIRE(ZVGuildApplyList, property(_UserId), property(_UserName), property(_HeadIconId),
         property(_GameStage), property(_ApplyTime), property(_LastLogonTime))
};

struct ZVGuildRankingList {
    int32_t _SequenceId = 0;
    std::string _Name;
    int32_t _Level = 0;
    int32_t _HeadIconId = 0;
    int32_t _WeekRanking = 0;
    int32_t _ClearedGuildStageCount = 0;
    // A rate, not the hit points themselves, which _GuildStageHP holds as a whole number in other
    // records.
    float _GuildStageHPRate = 0;
    WIRE(ZVGuildRankingList, property(_SequenceId), property(_Name), property(_Level), property(_HeadIconId),
         property(_WeekRanking), property(_ClearedGuildStageCount), property(_GuildStageHPRate))
};

struct ZVReplyGuildApplyList {
    int64_t _UserId = 0;
    // An entry left at its initial value refuses the applicant, so acceptance has to be set
    // explicitly.
    int32_t _ApplyResult = 0;  // 1: accepted, 0: refused
    WIRE(ZVReplyGuildApplyList, property(_UserId), property(_ApplyResult))
};

struct ZVRR_GetGuildList {
    int32_t _GuildSequenceId = 0;  // the player's own
    std::vector<ZVGuildList> _DataList;
    WIRE(ZVRR_GetGuildList, property(_GuildSequenceId), plain(_DataList))
};

struct ZVR_GetGuildDetail {
    int32_t _SequenceId = 0;
    WIRE(ZVR_GetGuildDetail, property(_SequenceId))
};

// Also the base of ZVRR_JoinGuild, which names these members one by one. A member added here must
// be added to that list too, or it won't be among those of the joined guild.
struct ZVRR_GetGuildDetail {
    int32_t _SequenceId = 0;
    std::string _Name;
    std::string _Introduce;
    int32_t _Level = 0;
    int32_t _Exp = 0;
    int32_t _HeadIconId = 0;
    int32_t _JoinType = 0;
    int32_t _PositionType = 0;
    int32_t _ClaimStage = 0;
    int64_t _CreateTime = 0;
    std::string _RoleTalk;
    int32_t _WeekRanking = 0;
    int32_t _LastWeekRanking = 0;
    // The members come along, in the same form as in ZVRR_GetGuildMemberList.
    std::vector<ZVGuildMemberList> _DataList;
    // Sent apart from _DataList and not computed from it, so whoever changes the list locally has
    // to adjust this as well.
    int32_t _MemberCount = 0;
    int32_t _ChallengeTimes = 0;
    int32_t _GuildStageId = 0;
    int32_t _GuildStageHP = 0;
    std::vector<int32_t> _ClearedStageList;  // stage ids
    WIRE(ZVRR_GetGuildDetail, property(_SequenceId), property(_Name), property(_Introduce), property(_Level),
         property(_Exp), property(_HeadIconId), property(_JoinType), property(_PositionType),
         property(_ClaimStage), property(_CreateTime), property(_RoleTalk), property(_WeekRanking),
         property(_LastWeekRanking), plain(_DataList), property(_MemberCount), property(_ChallengeTimes),
         property(_GuildStageId), property(_GuildStageHP), plain(_ClearedStageList))
};

struct ZVR_GetGuildMemberList {
    int32_t _SequenceId = 0;
    WIRE(ZVR_GetGuildMemberList, property(_SequenceId))
};

// Repeats the guild's id, so an answer can be matched to its guild without keeping the request.
struct ZVRR_GetGuildMemberList {
    int32_t _SequenceId = 0;
    std::vector<ZVGuildMemberList> _DataList;
    WIRE(ZVRR_GetGuildMemberList, property(_SequenceId), plain(_DataList))
};

struct ZVR_GetGuildApplyList {
    int32_t _SequenceId = 0;
    WIRE(ZVR_GetGuildApplyList, property(_SequenceId))
};

struct ZVRR_GetGuildApplyList {
    int32_t _SequenceId = 0;
    std::vector<ZVGuildApplyList> _DataList;
    WIRE(ZVRR_GetGuildApplyList, property(_SequenceId), plain(_DataList))
};

// Its request has no members, so the ranking can't be asked for a particular guild; find that one
// by _SequenceId.
struct ZVRR_GetGuildRankingList {
    std::vector<ZVGuildRankingList> _DataList;
    WIRE(ZVRR_GetGuildRankingList, plain(_DataList))
};

// Reports a battle against the guild's boss.
struct ZVR_GuildSendAns {
    int32_t _SequenceId = 0;
    int64_t _UserId = 0;
    int32_t _GuildStageId = 0;
    int32_t _GuildBattleId = 0;
    int32_t _Weekly = 0;
    // Holds up to 2,147,483,647; a larger total has to be limited before it is stored here.
    int32_t _HurtDamage = 0;
    int32_t _Status = 0;
    WIRE(ZVR_GuildSendAns, property(_SequenceId), property(_UserId), property(_GuildStageId),
         property(_GuildBattleId), property(_Weekly), property(_HurtDamage), property(_Status))
};

// Stage, hit points, cleared stages and week ranking have the names and types they have in
// ZVRR_GetGuildDetail, so a held detail can be updated from this. _ChallengeTimes isn't among
// them.
struct ZVRR_GuildSendAns {
    int32_t _SequenceId = 0;
    int32_t _GuildStageId = 0;
    int32_t _GuildStageHP = 0;
    std::vector<int32_t> _ClearedStageList;  // stage ids
    float _GuildStageHPRate = 0;
    int32_t _WeekRanking = 0;
    WIRE(ZVRR_GuildSendAns, property(_SequenceId), property(_GuildStageId), property(_GuildStageHP),
         plain(_ClearedStageList), property(_GuildStageHPRate), property(_WeekRanking))
};

// Has no _SequenceId because the guild doesn't exist yet; the answer brings it. _RoleTalk is
// missing too and can be given later with ZVR_ModifyGuildSettings.
struct ZVR_CreateGuild {
    int64_t _UserId = 0;
    std::string _Name;
    std::string _Introduce;
    int32_t _HeadIconId = 0;
    int32_t _JoinType = 0;
    int32_t _PositionType = 0;
    int32_t _ClaimStage = 0;
    WIRE(ZVR_CreateGuild, property(_UserId), property(_Name), property(_Introduce), property(_HeadIconId),
         property(_JoinType), property(_PositionType), property(_ClaimStage))
};

// Brings little more than the new id. Name, icon and the other settings must be kept from the
// request or fetched with ZVR_GetGuildDetail.
struct ZVRR_CreateGuild {
    int32_t _SequenceId = 0;
    int32_t _ChallengeTimes = 0;
    WIRE(ZVRR_CreateGuild, property(_SequenceId), property(_ChallengeTimes))
};

// Disbanding, joining, applying, leaving and upgrading have the same two members. Only the type
// tells them apart, so choosing the wrong one still compiles.
struct ZVR_DisbandGuild {
    int32_t _SequenceId = 0;
    int64_t _UserId = 0;
    WIRE(ZVR_DisbandGuild, property(_SequenceId), property(_UserId))
};

// For guilds whose _JoinType is 0; those with 1 are asked through ZVR_ApplyGuild. This one is
// answered with the whole guild, as the player is in it at once.
struct ZVR_JoinGuild {
    int32_t _SequenceId = 0;
    int64_t _UserId = 0;
    WIRE(ZVR_JoinGuild, property(_SequenceId), property(_UserId))
};

// The guild joined. A record with a base names the members that it inherits after that base.
struct ZVRR_JoinGuild : ZVRR_GetGuildDetail {
    // The two vectors are listed as plain and come first, though the base has them among the
    // others. The 17 members after them are marked inherited(), which makes 19, as many as the
    // base lists.
    WIRE(ZVRR_JoinGuild, plain(_DataList), plain(_ClearedStageList),
         inherited(ZVRR_GetGuildDetail, _SequenceId), inherited(ZVRR_GetGuildDetail, _Name),
         inherited(ZVRR_GetGuildDetail, _Introduce), inherited(ZVRR_GetGuildDetail, _Level),
         inherited(ZVRR_GetGuildDetail, _Exp), inherited(ZVRR_GetGuildDetail, _HeadIconId),
         inherited(ZVRR_GetGuildDetail, _JoinType), inherited(ZVRR_GetGuildDetail, _PositionType),
         inherited(ZVRR_GetGuildDetail, _ClaimStage), inherited(ZVRR_GetGuildDetail, _CreateTime),
         inherited(ZVRR_GetGuildDetail, _RoleTalk), inherited(ZVRR_GetGuildDetail, _WeekRanking),
         inherited(ZVRR_GetGuildDetail, _LastWeekRanking), inherited(ZVRR_GetGuildDetail, _MemberCount),
         inherited(ZVRR_GetGuildDetail, _ChallengeTimes), inherited(ZVRR_GetGuildDetail, _GuildStageId),
         inherited(ZVRR_GetGuildDetail, _GuildStageHP))
};

struct ZVR_ApplyGuild {
    int32_t _SequenceId = 0;
    int64_t _UserId = 0;
    WIRE(ZVR_ApplyGuild, property(_SequenceId), property(_UserId))
};

struct ZVR_LeaveGuild {
    int32_t _SequenceId = 0;
    int64_t _UserId = 0;
    WIRE(ZVR_LeaveGuild, property(_SequenceId), property(_UserId))
};

// _UserId is the one who decides; the applicants are in _DataList. One request can accept some and
// refuse others, each by its own _ApplyResult.
struct ZVR_ReplyGuildApplyList {
    int32_t _SequenceId = 0;
    int64_t _UserId = 0;
    std::vector<ZVReplyGuildApplyList> _DataList;
    WIRE(ZVR_ReplyGuildApplyList, property(_SequenceId), property(_UserId), plain(_DataList))
};

// The entries are members, not applicants, so they have a role and activity values that
// ZVGuildApplyList lacks.
struct ZVRR_ReplyGuildApplyList {
    int32_t _SequenceId = 0;
    std::vector<ZVGuildMemberList> _DataList;
    WIRE(ZVRR_ReplyGuildApplyList, property(_SequenceId), plain(_DataList))
};

struct ZVR_ExpelGuildMember {
    int32_t _SequenceId = 0;
    int64_t _UserId = 0;
    // The member to remove, while _UserId is the one who removes. Both are int64_t, so swapping
    // them compiles.
    int64_t _ExpelId = 0;
    WIRE(ZVR_ExpelGuildMember, property(_SequenceId), property(_UserId), property(_ExpelId))
};

// Repeats _ExpelId, by which the caller can take the member out of a list that it holds.
struct ZVRR_ExpelGuildMember {
    int32_t _SequenceId = 0;
    int64_t _ExpelId = 0;
    WIRE(ZVRR_ExpelGuildMember, property(_SequenceId), property(_ExpelId))
};

// Nothing marks which settings changed, so fill in the current values of those that should stay;
// otherwise they are left empty or 0. The name isn't among them and can't be changed this way.
struct ZVR_ModifyGuildSettings {
    int32_t _SequenceId = 0;
    int64_t _UserId = 0;
    std::string _Introduce;
    int32_t _HeadIconId = 0;
    int32_t _JoinType = 0;
    int32_t _PositionType = 0;
    int32_t _ClaimStage = 0;
    std::string _RoleTalk;
    WIRE(ZVR_ModifyGuildSettings, property(_SequenceId), property(_UserId), property(_Introduce),
         property(_HeadIconId), property(_JoinType), property(_PositionType), property(_ClaimStage),
         property(_RoleTalk))
};

struct ZVR_ModifyGuildMemberSettings {
    int32_t _SequenceId = 0;
    int64_t _UserId = 0;
    // The member whose role changes; _UserId is the one who changes it.
    int64_t _MemberId = 0;
    // Coded as in ZVGuildMemberList, where 0 is the master, so the initial value is a real role
    // and must be replaced on purpose.
    int32_t _RoleType = 0;
    WIRE(ZVR_ModifyGuildMemberSettings, property(_SequenceId), property(_UserId), property(_MemberId),
         property(_RoleType))
};

struct ZVR_DonateGuild {
    int32_t _SequenceId = 0;
    int64_t _UserId = 0;
    int32_t _Weekly = 0;
    int32_t _ItemId = 0;
    int32_t _Scale = 0;
    WIRE(ZVR_DonateGuild, property(_SequenceId), property(_UserId), property(_Weekly), property(_ItemId),
         property(_Scale))
};

// Level and experience come together, in the same form as in ZVRR_UpgradeGuild. What the donation
// cost the player isn't included.
struct ZVRR_DonateGuild {
    int32_t _SequenceId = 0;
    int32_t _Level = 0;
    int32_t _Exp = 0;
    WIRE(ZVRR_DonateGuild, property(_SequenceId), property(_Level), property(_Exp))
};

struct ZVR_UpgradeGuild {
    int32_t _SequenceId = 0;
    int64_t _UserId = 0;
    WIRE(ZVR_UpgradeGuild, property(_SequenceId), property(_UserId))
};

// Brings _Exp beside _Level, so update both in a held ZVRR_GetGuildDetail rather than raising the
// level alone.
struct ZVRR_UpgradeGuild {
    int32_t _SequenceId = 0;
    int32_t _Level = 0;
    int32_t _Exp = 0;
    WIRE(ZVRR_UpgradeGuild, property(_SequenceId), property(_Level), property(_Exp))
};

// Without members.
WIRE_EMPTY(ZVR_GetGuildList, ZVR_GetGuildRankingList)
