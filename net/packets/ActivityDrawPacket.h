// The event lottery.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Events.h"

// Sends one draw for an activity and a reward type with the default options; 25101 leads to system
// 51, ACTIVITYDRAW, on the game server.
class ActivityDrawPacket : public PacketBase {
public:
    PURPOSES(ActivityDrawPacket, GetReward = 25101)

    Task<bool> GetDrawReward(int activityId, int rewardType,
                             PacketCallback<ZVRR_ActivityDrawGetReward> callback) {
        return SendAsync(NetSysEvt::GetReward, ZVR_ActivityDrawGetReward{activityId, rewardType},
                         std::move(callback));
    }
};
