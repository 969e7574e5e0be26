// The crusade, fought with friends' monsters.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Crusade.h"

// Fetches the crusade's stages and the friends who can help, reports how a stage went, and asks
// for a new set of stages. The two lists go through AskAsync and let the caller choose isLoading;
// the reward and the refresh go through SendAsync with the default options. The class keeps no
// copy of an answer, so whatever must last has to be saved by the callback.
class CursadePacket : public PacketBase {
public:
    PURPOSES(CursadePacket, GET_CURSADE_LIST = 21201, GET_CURSADE_REWARD = 21202, REFRESH_CURSADELIST = 21203,
             GET_SUPPORT_LIST = 21204)

    Task<bool> GetCursadeStageList(PacketCallback<ZVRR_DareGetStageList> callback, bool isLoading) {
        return AskAsync(NetSysEvt::GET_CURSADE_LIST, ZVR_DareGetStageList{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    // Both friend ids have the same type, so swapping them would compile unnoticed.
    Task<bool> GetCursadeReward(int stageId, int ans, int64_t friendUserId1, int64_t friendUserId2,
                                PacketCallback<ZVRR_DareGetReward> callback) {
        return SendAsync(NetSysEvt::GET_CURSADE_REWARD,
                         ZVR_DareGetReward{stageId, ans, friendUserId1, friendUserId2}, std::move(callback));
    }
    Task<bool> RefreshStageList(int dareType, PacketCallback<ZVRR_DareGetStageRefresh> callback) {
        return SendAsync(NetSysEvt::REFRESH_CURSADELIST, ZVR_DareGetStageRefresh{dareType},
                         std::move(callback));
    }
    Task<bool> GetCanBattleFriendList(PacketCallback<ZVRR_DareGetCanBattleFriend> callback, bool isLoading) {
        return AskAsync(NetSysEvt::GET_SUPPORT_LIST, ZVR_DareGetCanBattleFriend{}, std::move(callback),
                        {.isLoading = isLoading});
    }
};
