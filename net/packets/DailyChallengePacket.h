// The daily challenge.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Stage.h"

// Reads the state of the daily challenge through AskAsync, with isLoading off, and reports a
// finished stage through SendAsync with the default options.
class DailyChallengePacket : public PacketBase {
public:
    PURPOSES(DailyChallengePacket, DailyChallenge_Get_Data = 22201, DailyChallenge_Get_Reward = 22202)

    Task<bool> SendDailyChallengeGetDataAsync(PacketCallback<ZVRR_DailyChallengeGetData> callback) {
        return AskAsync(NetSysEvt::DailyChallenge_Get_Data, ZVR_DailyChallengeGetData{}, std::move(callback),
                        {.isLoading = false});
    }
    Task<bool> SendDailyChallengeGetRewardAsync(int stageId, int64_t completedTicks, int battlePower,
                                                int stageAp,
                                                PacketCallback<ZVRR_DailyChallengeGetReward> callback) {
        // Parentheses, unlike braces, let a narrowing conversion pass, so the compiler won't
        // object if completedTicks lands in the place of an int. Keep the order stageId,
        // completedTicks, battlePower, stageAp.
        return SendAsync(NetSysEvt::DailyChallenge_Get_Reward,
                         ZVR_DailyChallengeGetReward(stageId, completedTicks, battlePower, stageAp),
                         std::move(callback));
    }
};
