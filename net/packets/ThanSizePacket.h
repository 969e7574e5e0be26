// The card duel.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Events.h"

// Covers a card duel from its data through the start and the reported scores to the reward for
// victories. The data is read through AskAsync; starting, reporting and collecting go through
// SendAsync. The caller decides on isLoading for all four, and has to keep the completionKey
// itself, since nothing is stored here between the start and the report.
class ThanSizePacket : public PacketBase {
public:
    PURPOSES(ThanSizePacket, GetThanSizeData = 24201, StartThanSizeBattle = 24202,
             GetThanSizeBattleAnswer = 24203, GetThanSizeReward = 24204)

    enum class GetRewardType { AccumReward = 1 };  // for so many victories in all

    Task<bool> GetThanSizeDataAsync(PacketCallback<ZVRR_ThanSizeGetData> callback, bool isLoading) {
        return AskAsync(NetSysEvt::GetThanSizeData, ZVR_ThanSizeGetData{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    Task<bool> StartThanSizeBattleAsync(PacketCallback<ZVRR_ThanSizeBattleStart> callback, bool isLoading) {
        return SendAsync(NetSysEvt::StartThanSizeBattle, ZVR_ThanSizeBattleStart{}, std::move(callback),
                         {.isLoading = isLoading});
    }
    Task<bool> GetThanSizeBattleAnswerAsync(std::string completionKey, int userScore, int enemyScore,
                                            PacketCallback<ZVRR_ThanSizeBattleAns> callback, bool isLoading) {
        // The player's score goes before the enemy's; both are ints, so the compiler would accept
        // them the wrong way round.
        return SendAsync(NetSysEvt::GetThanSizeBattleAnswer,
                         ZVR_ThanSizeBattleAns{std::move(completionKey), userScore, enemyScore},
                         std::move(callback), {.isLoading = isLoading});
    }
    Task<bool> GetThanSizeRewardAsync(GetRewardType rewardType, int rewardId,
                                      PacketCallback<ZVRR_ThanSizeGetReward> callback, bool isLoading) {
        // An enum class does not turn into an int by itself, hence the cast: AccumReward goes out
        // as 1.
        return SendAsync(NetSysEvt::GetThanSizeReward, ZVR_ThanSizeGetReward{int(rewardType), rewardId},
                         std::move(callback), {.isLoading = isLoading});
    }
};
