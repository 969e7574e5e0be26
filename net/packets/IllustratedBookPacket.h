// The collection book and its rewards.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Monster.h"

// Reads the collection book through AskAsync and claims its three kinds of reward, by rarity, by
// arms and by occupation, through SendAsync. Each kind has its own purpose, record and answer
// type, so a callback written for one won't fit another. What has been claimed isn't noted here.
class IllustratedBookPacket : public PacketBase {
public:
    PURPOSES(IllustratedBookPacket, GetList = 22101, GetReward = 22102, GetArmsReward = 22103,
             GetOccupationReward = 22104)

    Task<bool> GetBookList(PacketCallback<ZVRR_IllustratedBookGetList> callback, bool isLoading) {
        return AskAsync(NetSysEvt::GetList, ZVR_IllustratedBookGetList{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    Task<bool> GetReward(int illustratedBookRarityId,
                         PacketCallback<ZVRR_IllustratedBookRarityGetReward> callback) {
        // Inside the class the plain name GetReward means the method, so the purpose needs
        // NetSysEvt:: before it. The arms and occupation rewards share their names in the same
        // way.
        return SendAsync(NetSysEvt::GetReward, ZVR_IllustratedBookRarityGetReward{illustratedBookRarityId},
                         std::move(callback));
    }
    Task<bool> GetArmsReward(int illustratedBookArmsId,
                             PacketCallback<ZVRR_IllustratedBookArmsGetReward> callback) {
        return SendAsync(NetSysEvt::GetArmsReward, ZVR_IllustratedBookArmsGetReward{illustratedBookArmsId},
                         std::move(callback));
    }
    // Needs three ids, where the other two rewards need one.
    Task<bool> GetOccupationReward(int monsterId, int occupationId, int rarityId,
                                   PacketCallback<ZVRR_IllustratedBookOccupationGetReward> callback) {
        return SendAsync(NetSysEvt::GetOccupationReward,
                         ZVR_IllustratedBookOccupationGetReward{monsterId, occupationId, rarityId},
                         std::move(callback));
    }
};
