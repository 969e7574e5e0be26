// The event lottery.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Events.h"

class ActivityDrawPacket : public PacketBase {
public:
    enum class NetSysEvt {
        GetReward = 25101,
    };

    ActivityDrawPacket() : PacketBase(NetEvt_Server::GAME, NetEvt_System::ACTIVITYDRAW) {}

    Task<bool> GetDrawReward(int activityId, int rewardType,
                             PacketCallback<ZVRR_ActivityDrawGetReward> callback) {
        return SendAsync(NetSysEvt::GetReward, ZVR_ActivityDrawGetReward{activityId, rewardType},
                         std::move(callback));
    }
};
