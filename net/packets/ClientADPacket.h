// Rewards for advertisements that were watched to the end.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Shop.h"

class ClientADPacket : public PacketBase {
public:
    enum class NetSysEvt {
        ViewAD_GetReward = 21501,
    };

    ClientADPacket() : PacketBase(NetEvt_Server::GAME, NetEvt_System::CLIENTAD) {}

    Task<bool> GetRewardbyViewAD(PacketCallback<ZVRR_ClientViewADReward> callback) {
        return SendAsync(NetSysEvt::ViewAD_GetReward, ZVR_ClientViewADReward{}, std::move(callback));
    }
};
