// The dice-board event.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Events.h"

// Turns the moves of the dice-board event into requests: reading its data, throwing the dice,
// taking a reward, reporting a battle and updating. GetAllRecordDatas goes through AskAsync, the
// rest through SendAsync. No board is kept here, so whatever a throw or a battle changes reaches
// the game through the callbacks.
class RichManPacket : public PacketBase {
public:
    PURPOSES(RichManPacket, GetData = 24101, Dice = 24102, GetcycReward = 24103, BattleAns = 24104,
             Update = 24105)

    Task<bool> GetAllRecordDatas(PacketCallback<ZVRR_RichManGetData> callback, bool isLoading) {
        return AskAsync(NetSysEvt::GetData, ZVR_RichManGetData{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    Task<bool> RichManDicePlay(PacketCallback<ZVRR_RichManDice> callback) {
        return SendAsync(NetSysEvt::Dice, ZVR_RichManDice{}, std::move(callback));
    }
    Task<bool> GetCycReward(int rewardType, int rewardId, PacketCallback<ZVRR_RichManGetReward> callback) {
        return SendAsync(NetSysEvt::GetcycReward, ZVR_RichManGetReward{rewardType, rewardId},
                         std::move(callback));
    }
    Task<bool> SendRichManBattleAns(int nodeId, int ans, int fpmt, int stageAp,
                                    PacketCallback<ZVRR_RichManSendBattleAns> callback) {
        // Four ints in a row are matched by position alone, so their order must stay that of the
        // record's members.
        return SendAsync(NetSysEvt::BattleAns, ZVR_RichManSendBattleAns{nodeId, ans, fpmt, stageAp},
                         std::move(callback));
    }
    Task<bool> UpdateRichMan(PacketCallback<ZVRR_RichManUpdateData> callback, bool isLoading) {
        // Carries isLoading like GetAllRecordDatas, yet goes through SendAsync and not AskAsync.
        return SendAsync(NetSysEvt::Update, ZVR_RichManUpdateData{}, std::move(callback),
                         {.isLoading = isLoading});
    }
};
