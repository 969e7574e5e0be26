// Rewards for advertisements that were watched to the end.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Shop.h"

class ClientADPacket : public PacketBase {
public:
    PURPOSES(ClientADPacket, ViewAD_GetReward = 21501)

    Task<bool> GetRewardbyViewAD(PacketCallback<ZVRR_ClientViewADReward> callback) {
        return SendAsync(NetSysEvt::ViewAD_GetReward, ZVR_ClientViewADReward{}, std::move(callback));
    }
};
