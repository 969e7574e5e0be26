// Guilds: members, donations and the guild boss.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Friend.h"
#include "net/records/Guild.h"

// Covers a guild from its founding to its disbanding, with the members, applications, settings,
// donations and boss fights between. The five lists and details are read through AskAsync, and
// everything that changes the guild goes through SendAsync. Callers pass the guild's sequenceId,
// and often their own userId, with each request, as the class remembers neither. Larger requests
// arrive as records already filled in and are passed on unchanged.
class GuildPacket : public PacketBase {
public:
    // The numbers run from 23001 to 23017, the first five for reading and the rest for changes.
    // Each is written out, so the order of the names carries no weight.
    PURPOSES(GuildPacket, GET_GUILD_LIST = 23001, GET_GUILD_DETAIL = 23002, GET_GUILD_MEMBER_LIST = 23003,
             GET_GUILD_APPLY_LIST = 23004, GET_GUILD_RANKING_LIST = 23005, GUILD_SEND_ANS = 23006,
             CREATE_GUILD = 23007, DISBAND_GUILD = 23008, JOIN_GUILD = 23009, APPLY_GUILD = 23010,
             LEAVE_GUILD = 23011, REPLY_GUILD_APPLY_LIST = 23012, EXPEL_GUILD_MEMBER = 23013,
             MODIFY_GUILD_SETTINGS = 23014, MODIFY_GUILD_MEMBER_SETTINGS = 23015, DONATE_GUILD = 23016,
             UPGRADE_GUILD = 23017)

    Task<bool> GetGuildListAsync(PacketCallback<ZVRR_GetGuildList> callback) {
        return AskAsync(NetSysEvt::GET_GUILD_LIST, ZVR_GetGuildList{}, std::move(callback));
    }
    // Any guild can be asked about, as the guild is chosen by sequenceId alone.
    Task<bool> GetGuildDetailAsync(int sequenceId, PacketCallback<ZVRR_GetGuildDetail> callback) {
        return AskAsync(NetSysEvt::GET_GUILD_DETAIL, ZVR_GetGuildDetail{sequenceId}, std::move(callback));
    }
    Task<bool> GetGuildMemberListAsync(int sequenceId, PacketCallback<ZVRR_GetGuildMemberList> callback) {
        return AskAsync(NetSysEvt::GET_GUILD_MEMBER_LIST, ZVR_GetGuildMemberList{sequenceId},
                        std::move(callback));
    }
    Task<bool> GetGuildApplyListAsync(int sequenceId, PacketCallback<ZVRR_GetGuildApplyList> callback) {
        return AskAsync(NetSysEvt::GET_GUILD_APPLY_LIST, ZVR_GetGuildApplyList{sequenceId},
                        std::move(callback));
    }
    Task<bool> GetGuildRankingListAsync(PacketCallback<ZVRR_GetGuildRankingList> callback) {
        return AskAsync(NetSysEvt::GET_GUILD_RANKING_LIST, ZVR_GetGuildRankingList{}, std::move(callback));
    }
    // Until a fight may begin nothing can be pressed, or it would begin twice.
    Task<bool> GuildSendAnsAsync(ZVR_GuildSendAns request, PacketCallback<ZVRR_GuildSendAns> callback) {
        // The request is copied, not moved, because request._Status is read in the same call and
        // the order in which arguments are evaluated isn't fixed. With _Status 0 isLoading is
        // true; with 1, or any other value, it is false. Error popups are off for every status.
        return SendAsync(NetSysEvt::GUILD_SEND_ANS, request, std::move(callback),
                         {.isLoading = request._Status == 0, .showErrorPop = false});
    }
    // Taken by value and moved on, so a caller may move its record in and spare a copy.
    Task<bool> CreateGuildAsync(ZVR_CreateGuild request, PacketCallback<ZVRR_CreateGuild> callback) {
        return SendAsync(NetSysEvt::CREATE_GUILD, std::move(request), std::move(callback));
    }
    // A swapped sequenceId and userId would still compile, with the 64-bit id narrowed to an int.
    // The same holds for the other methods that take this pair.
    Task<bool> DisbandGuildAsync(int sequenceId, int64_t userId, PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::DISBAND_GUILD, ZVR_DisbandGuild{sequenceId, userId}, std::move(callback));
    }
    // Joining has an answer type of its own, while ApplyGuildAsync gets the general
    // ZVRR_ReturnSpace, so the two callbacks can't be exchanged.
    Task<bool> JoinGuildAsync(int sequenceId, int64_t userId, PacketCallback<ZVRR_JoinGuild> callback) {
        return SendAsync(NetSysEvt::JOIN_GUILD, ZVR_JoinGuild{sequenceId, userId}, std::move(callback));
    }
    Task<bool> ApplyGuildAsync(int sequenceId, int64_t userId, PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::APPLY_GUILD, ZVR_ApplyGuild{sequenceId, userId}, std::move(callback));
    }
    Task<bool> LeaveGuildAsync(int sequenceId, int64_t userId, PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::LEAVE_GUILD, ZVR_LeaveGuild{sequenceId, userId}, std::move(callback));
    }
    Task<bool> ReplyGuildApplyListAsync(ZVR_ReplyGuildApplyList request,
                                        PacketCallback<ZVRR_ReplyGuildApplyList> callback) {
        return SendAsync(NetSysEvt::REPLY_GUILD_APPLY_LIST, std::move(request), std::move(callback));
    }
    // userId comes before expelId, and both are int64_t: swapped, the request would name the wrong
    // member and still compile.
    Task<bool> ExpelGuildMemberAsync(int sequenceId, int64_t userId, int64_t expelId,
                                     PacketCallback<ZVRR_ExpelGuildMember> callback) {
        return SendAsync(NetSysEvt::EXPEL_GUILD_MEMBER, ZVR_ExpelGuildMember{sequenceId, userId, expelId},
                         std::move(callback));
    }
    Task<bool> ModifyGuildSettingsAsync(ZVR_ModifyGuildSettings request,
                                        PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::MODIFY_GUILD_SETTINGS, std::move(request), std::move(callback));
    }
    Task<bool> ModifyGuildMemberSettingsAsync(ZVR_ModifyGuildMemberSettings request,
                                              PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::MODIFY_GUILD_MEMBER_SETTINGS, std::move(request), std::move(callback));
    }
    // After the two ids come three plain ints, weekly, itemId and scale, which the compiler can't
    // tell apart; keep them in this order.
    Task<bool> DonateGuildAsync(int sequenceId, int64_t userId, int weekly, int itemId, int scale,
                                PacketCallback<ZVRR_DonateGuild> callback) {
        return SendAsync(NetSysEvt::DONATE_GUILD, ZVR_DonateGuild{sequenceId, userId, weekly, itemId, scale},
                         std::move(callback));
    }
    Task<bool> UpgradeGuildAsync(int sequenceId, int64_t userId, PacketCallback<ZVRR_UpgradeGuild> callback) {
        return SendAsync(NetSysEvt::UPGRADE_GUILD, ZVR_UpgradeGuild{sequenceId, userId}, std::move(callback));
    }
};
