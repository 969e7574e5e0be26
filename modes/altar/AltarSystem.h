// The five altars. Each is fought with a team of its own, the team of its door.
#pragma once

#include "app/FeatureSystem.h"
#include "net/packets/AltarPacket.h"

class AltarSystem : public FeatureSystem {
public:
    enum class AltarType { Sun = 1, Cloud, Wind, Thunder, Rain };

    // Both raise ArgumentException when there is no such altar.
    Task<bool> SendGetAltarBattleTeamAsync(AltarType altarType, Done callback, bool isLoading);
    void ReplaceUserAltarBattleTeam(AltarType altarType, int point, int sequenceId, bool isInBattle);

private:
    AltarPacket _altarPacket;
};
