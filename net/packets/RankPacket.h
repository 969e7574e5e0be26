// Ranking boards.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Stage.h"

// Asks through AskAsync for the ranking of one stageType; the callback gets a
// ZVRR_GetDailyStageList, whose name speaks of daily stages rather than ranks.
class RankPacket : public PacketBase {
public:
    PURPOSES(RankPacket, Get_RankList = 21701)

    Task<bool> GetRankList(int stageType, PacketCallback<ZVRR_GetDailyStageList> callback, bool isLoading) {
        return AskAsync(NetSysEvt::Get_RankList, ZVR_GetDailyStageList{stageType}, std::move(callback),
                        {.isLoading = isLoading});
    }
};
