/*
 * Hands the guild records to WIRE_RECORDS, the five list entries first, then each request with its
 * answer where it has one. Disbanding, applying, leaving and changing settings or roles have no
 * answer record here.
 */
#include "net/records/Guild.h"

WIRE_RECORDS(ZVGuildList, ZVGuildMemberList, ZVGuildApplyList, ZVGuildRankingList, ZVReplyGuildApplyList,
             ZVR_GetGuildList, ZVRR_GetGuildList, ZVR_GetGuildDetail, ZVRR_GetGuildDetail,
             ZVR_GetGuildMemberList, ZVRR_GetGuildMemberList, ZVR_GetGuildApplyList, ZVRR_GetGuildApplyList,
             ZVR_GetGuildRankingList, ZVRR_GetGuildRankingList, ZVR_GuildSendAns, ZVRR_GuildSendAns,
             ZVR_CreateGuild, ZVRR_CreateGuild, ZVR_DisbandGuild, ZVR_JoinGuild, ZVRR_JoinGuild,
             ZVR_ApplyGuild, ZVR_LeaveGuild, ZVR_ReplyGuildApplyList, ZVRR_ReplyGuildApplyList,
             ZVR_ExpelGuildMember, ZVRR_ExpelGuildMember, ZVR_ModifyGuildSettings,
             ZVR_ModifyGuildMemberSettings, ZVR_DonateGuild, ZVRR_DonateGuild, ZVR_UpgradeGuild,
             ZVRR_UpgradeGuild)
