// The tower, climbed layer by layer.
#pragma once

#include "app/FeatureSystem.h"
#include "net/packets/TowerPacket.h"

class TowerSystem : public FeatureSystem {
public:
    Task<bool> SendTowerGetTeamAsync(Done callback, bool isLoading);
    void ReplaceUserMagicTowerMonsterTeam(int point, int sequenceId, bool isBattle);

private:
    TowerPacket m_TowerPacket;
};
