// The tower, climbed floor by floor, and the rewards for those who come high.
#pragma once

#include "battle/ModeTeam.h"
#include "net/packets/ItemPacket.h"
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

    // Who waits on each floor, at most six.
    const std::map<int, std::vector<SimpleMonsterData>>& TowerStages();

    // ---- rewards for reaching a floor
    const std::set<int>& AlreadyGetLayer() const { return _alreadyGetLayer; }
    int MaxLayer() const { return _maxLayer; }  // the highest that was won
    Task<bool> GetTowerReachRewardHistoryAsync();
    Task<bool> GetTowerMaxLayerAsync();
    Task<bool> TowerReachRewardPacket(int layerId, PacketCallback<ZVRR_GetTowerReachReward> callback);

private:
    TowerPacket m_TowerPacket;
    ItemPacket m_ItemPacket;
    std::map<int, std::vector<SimpleMonsterData>> _towerStages;
    std::set<int> _alreadyGetLayer;
    int _maxLayer = 0;
};
