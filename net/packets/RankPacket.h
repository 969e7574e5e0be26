// Ranking boards.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Stage.h"

class RankPacket : public PacketBase {
public:
    enum class NetSysEvt {
        Get_RankList = 21701,
    };

    RankPacket() : PacketBase(NetEvt_Server::GAME, NetEvt_System::RANK) {}

    Task<bool> GetRankList(int stageType, PacketCallback<ZVRR_GetDailyStageList> callback, bool isLoading) {
        return SendAsync(NetSysEvt::Get_RankList, ZVR_GetDailyStageList{stageType}, std::move(callback),
                         {.isLoading = isLoading});
    }
};
