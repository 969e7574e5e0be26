// Recruitment draws and their chances.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Shop.h"

// Sends draws from a pool and asks for the chances of the pools. A draw goes through SendAsync, as
// it changes something, while the chances are a Question; both lead to system 7, CACHAPON.
class CachaponPacket : public PacketBase {
public:
    PURPOSES(CachaponPacket, GetCachapon = 20701, GetRateList = 20702)

    Task<bool> GetCachapon(int cachaponId, int quantity, PacketCallback<ZVRR_CachaponReward> callback,
                           bool isLoading) {
        return SendAsync(NetSysEvt::GetCachapon, ZVR_Cachapon{cachaponId, quantity}, std::move(callback),
                         {.isLoading = isLoading});
    }
    Task<bool> GetAllPoolRateList(PacketCallback<ZVRR_CachaponChanceList> callback, bool isLoading) {
        return AskAsync(NetSysEvt::GetRateList, ZVR_CachaponChanceList{}, std::move(callback),
                        {.isLoading = isLoading});
    }
};
