// The arena: opponents, defence teams, results and ranks.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Arena.h"
#include "net/records/Friend.h"

// Builds the arena's requests, from finding an opponent to reporting the result. The player's
// data, an enemy's team, rankings, history and the stored team are asked for through AskAsync; the
// other operations are sent, even some with Get in their names. Most take no loading choice and
// run with the default options. Who is asking is not part of the records, since the envelope
// carries it.
class ArenaPacket : public PacketBase {
public:
    // 21001 leads to system 10, ARENA, on the game server, and so do the others, as they differ
    // only in the last two digits.
    PURPOSES(ArenaPacket, Arena_Get_Data = 21001, Arena_Get_Enemy = 21002, Arena_Get_EnemyTeam = 21003,
             Arena_SendAns = 21004, Arena_RankingList = 21005, Arena_Protect = 21006,
             Arena_Get_History = 21007, Arena_Team_Set = 21008, Arena_Team_Get = 21009, Arena_Detect = 21010,
             Arena_Get_GameKey = 21011, Arena_Stage_Reset = 21012)

    Task<bool> SendArenaGetDataAsync(PacketCallback<ZVRR_ArenaGetData> callback) {
        return AskAsync(NetSysEvt::Arena_Get_Data, ZVR_ArenaGetData{}, std::move(callback));
    }
    Task<bool> SendArenaGetEnemyAsync(int refrishType, PacketCallback<ZVRR_ArenaGetEnemy> callback) {
        // Sent, not asked for, and steered by refrishType, whereas the team of one enemy is a
        // Question.
        return SendAsync(NetSysEvt::Arena_Get_Enemy, ZVR_ArenaGetEnemy{refrishType}, std::move(callback));
    }
    Task<bool> SendArenaGetEnemyTeamAsync(int64_t userId, int serverId,
                                          PacketCallback<ZVRR_ArenaGetEnemyTeam> callback) {
        // The user and server ids name whose team is wanted; the player's own ids travel in the
        // envelope.
        return AskAsync(NetSysEvt::Arena_Get_EnemyTeam, ZVR_ArenaGetEnemyTeam{userId, serverId},
                        std::move(callback));
    }
    Task<bool> SendArenaSendAnsAsync(int64_t userId, int serverId, int rank, int resultType, int fpmt,
                                     int targetFPMT, std::string gamaKey,
                                     PacketCallback<ZVRR_ArenaSendAns> callback) {
        // After the user id come five ints in a row, filled by position, so rank, result and the
        // two fpmt values have to keep this order.
        return SendAsync(
            NetSysEvt::Arena_SendAns,
            ZVR_ArenaSendAns{userId, serverId, rank, resultType, fpmt, targetFPMT, std::move(gamaKey)},
            std::move(callback));
    }
    Task<bool> SendArenaRankingListAsync(int rankingType, PacketCallback<ZVRR_ArenaRankingList> callback) {
        return AskAsync(NetSysEvt::Arena_RankingList, ZVR_ArenaRankingList{rankingType}, std::move(callback));
    }
    Task<bool> SendArenaProtectAsync(PacketCallback<ZVRR_ArenaProtect> callback) {
        return SendAsync(NetSysEvt::Arena_Protect, ZVR_ArenaProtect{}, std::move(callback));
    }
    Task<bool> SendArenaGetHistoryAsync(PacketCallback<ZVRR_ArenaGetHistory> callback) {
        return AskAsync(NetSysEvt::Arena_Get_History, ZVR_ArenaGetHistory{}, std::move(callback));
    }
    Task<bool> SendArenaTeamSetAsync(int teamType, std::vector<ZVMonsterTeamList> dataList,
                                     PacketCallback<ZVRR_ReturnSpace> callback) {
        // The answer type is ZVRR_ReturnSpace, where reading the team back gives
        // ZVRR_ArenaTeamGet.
        return SendAsync(NetSysEvt::Arena_Team_Set, ZVR_ArenaTeamSet{teamType, std::move(dataList)},
                         std::move(callback));
    }
    Task<bool> SendArenaTeamGetAsync(int teamType, PacketCallback<ZVRR_ArenaTeamGet> callback,
                                     bool isLoading) {
        // The only arena request whose caller decides about isLoading.
        return AskAsync(NetSysEvt::Arena_Team_Get, ZVR_ArenaTeamGet{teamType}, std::move(callback),
                        {.isLoading = isLoading});
    }
    Task<bool> SendArenaDetectAsync(PacketCallback<ZVRR_ArenaDetect> callback) {
        return SendAsync(NetSysEvt::Arena_Detect, ZVR_ArenaDetect{}, std::move(callback));
    }
    Task<bool> SendArenaGetGameKeyAsync(PacketCallback<ZVRR_ArenaGetGameKey> callback) {
        // Takes nothing from the caller: the record is empty, so purpose and envelope say it all.
        return SendAsync(NetSysEvt::Arena_Get_GameKey, ZVR_ArenaGetGameKey{}, std::move(callback));
    }
    Task<bool> SendArenaResetStageAsync(PacketCallback<ZVRR_ArenaStageReset> callback) {
        return SendAsync(NetSysEvt::Arena_Stage_Reset, ZVR_ArenaStageReset{}, std::move(callback));
    }
};
