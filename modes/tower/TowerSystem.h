// The tower, climbed layer by layer.
#pragma once

#include "battle/ModeTeam.h"
#include "net/packets/TowerPacket.h"
#include "shell/FeatureSystem.h"

class TowerSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    static ModeTeam Team();
    Task<bool> SendTowerGetTeamAsync(Done callback, bool isLoading);
    Task<bool> SendTowerSetTeamAsync(Done callback);  // as it stands in the player's record
    void ReplaceUserMagicTowerMonsterTeam(int point, int sequenceId, bool isBattle);
    // A floor has been won: its reward is the player's, and the next floor open, when the callback runs.
    Task<bool> SendTowerGetRewardAsync(int layerId, int towerId, int rewardId,
                                       PacketCallback<ZVRR_GetTowerReward> callback);

private:
    TowerPacket m_TowerPacket;
};
