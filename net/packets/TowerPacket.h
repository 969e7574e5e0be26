// The tower's battles and its team.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Stage.h"

// Collects a tower reward and stores or reads the team that fights there. The reward and the store
// go through SendAsync, the reading through AskAsync. Unlike the main line's teams, this one is a
// single list with no team number.
class TowerPacket : public PacketBase {
public:
    // These numbers follow closely on those of StagePacket, which go up to 20610, so look at both
    // classes before adding one.
    PURPOSES(TowerPacket, Tower_Get_Reward = 20612, Tower_Set_Team = 20613, Tower_Get_Team = 20614)

    Task<bool> SendTowerGetRewardAsync(int layerId, int towerId, int rewardId,
                                       PacketCallback<ZVRR_GetTowerReward> callback) {
        return SendAsync(NetSysEvt::Tower_Get_Reward, ZVR_GetTowerReward{layerId, towerId, rewardId},
                         std::move(callback));
    }
    Task<bool> SendTowerSetTeamAsync(std::vector<ZVMonsterTeamList> dataList,
                                     PacketCallback<ZVRR_TowerTeamSet> callback) {
        return SendAsync(NetSysEvt::Tower_Set_Team, ZVR_TowerTeamSet{std::move(dataList)},
                         std::move(callback));
    }
    Task<bool> SendTowerGetTeamAsync(PacketCallback<ZVRR_TowerTeamGet> callback, bool isLoading) {
        return AskAsync(NetSysEvt::Tower_Get_Team, ZVR_TowerTeamGet{}, std::move(callback),
                        {.isLoading = isLoading});
    }
};
