// The five altars. Each is fought with a team of its own, the team of its door.
#pragma once

#include "app/FeatureSystem.h"
#include "battle/BattleSetting.h"
#include "net/packets/AltarPacket.h"

class AltarSystem : public FeatureSystem {
public:
    using AltarType = BattleSetting::AltarType;

    // All raise ArgumentException when there is no such altar.
    Task<bool> SendGetAltarBattleTeamAsync(AltarType altarType, Done callback, bool isLoading);
    // Saves the team as it stands in the player's record.
    Task<bool> SendAltarBattleTeamSetAsync(AltarType altarType, Done callback, bool isLoading);
    void ReplaceUserAltarBattleTeam(AltarType altarType, int point, int sequenceId, bool isInBattle);

    // The levels of the player's soul stones.
    Task<bool> SendGetSoulStoneListAsync(PacketCallback<ZVRR_GetSoulStoneList> callback, bool isLoading) {
        return _altarPacket.GetSoulStoneList(std::move(callback), isLoading);
    }

    // The text that names one of an altar's five stages, from 1.
    static int GetStageOrderStringDbId(int order) { return 2624 + order; }

private:
    AltarPacket _altarPacket;
};
