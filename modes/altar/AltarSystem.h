// The five altars. Each is fought with a team of its own, the team of its door.
#pragma once

#include "battle/BattleSetting.h"
#include "battle/ModeTeam.h"
#include "net/packets/AltarPacket.h"
#include "shell/FeatureSystem.h"

class AltarSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    using AltarType = BattleSetting::AltarType;

    static std::optional<ModeTeam> Team(AltarType altarType);  // none: there is no such altar
    // All raise ArgumentException for such.
    Task<bool> SendGetAltarBattleTeamAsync(AltarType altarType, Done callback, bool isLoading);
    // Saves the team as it stands in the player's record.
    Task<bool> SendAltarBattleTeamSetAsync(AltarType altarType, Done callback, bool isLoading);
    void ReplaceUserAltarBattleTeam(AltarType altarType, int point, int sequenceId, bool isInBattle);

    // ---- the day's stages, as they were last asked for. Each altar's are won in their order.
    std::vector<ZVAltarList> Stages;
    Task<bool> UpdateChallengeStatusAsync(Done callback = {});
    const ZVAltarList* GetAltarStageData(int altarId) const;  // or none
    // The door's next stage after asking anew: none when all are won or one is lost.
    Task<std::optional<ZVAltarList>> GetNextAvailableAltarStage(AltarType altarType);
    Task<bool> SendGetAltarStageRewardAsync(int altarId, bool won, std::string activeDay,
                                            PacketCallback<ZVRR_GetAltarReward> callback, bool isLoading) {
        return _altarPacket.GetAltarReward(altarId, won, std::move(activeDay), std::move(callback),
                                           isLoading);
    }
    // Whether another day has begun since the stages were asked for.
    bool CheckDateSpan() const;

    // The levels of the player's soul stones.
    Task<bool> SendGetSoulStoneListAsync(PacketCallback<ZVRR_GetSoulStoneList> callback, bool isLoading) {
        return _altarPacket.GetSoulStoneList(std::move(callback), isLoading);
    }

    // The text that names one of an altar's five stages, from 1.
    static int GetStageOrderStringDbId(int order) { return 2624 + order; }

private:
    AltarPacket _altarPacket;
    DateTime _lastTime;  // of the stages
};
