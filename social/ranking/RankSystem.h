// The ranking of all players by the stages they have cleared.
#pragma once

#include "net/packets/RankPacket.h"
#include "shell/FeatureSystem.h"

class RankSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    std::vector<ZVDailyStageList> RankList;  // best first
    int GetSelfPoint() const { return SelfRankPoint; }

    Task<bool> GetRankList(int StageType, bool bLoading, Done callback);

private:
    RankPacket m_RankPacket;
    int SelfRankPoint = 0;  // the player's glory
};
