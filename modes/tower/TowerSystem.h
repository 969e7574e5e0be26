// The tower, climbed layer by layer.
#pragma once

#include "app/FeatureSystem.h"
#include "net/packets/TowerPacket.h"

class TowerSystem : public FeatureSystem {
public:
    Task<bool> SendTowerGetTeamAsync(Done callback, bool isLoading);
    Task<bool> SendTowerSetTeamAsync(Done callback);  // as it stands in the player's record
    void ReplaceUserMagicTowerMonsterTeam(int point, int sequenceId, bool isBattle);

private:
    TowerPacket m_TowerPacket;
};
