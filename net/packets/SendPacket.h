// Dispatch missions.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Dispatch.h"
#include "net/records/Friend.h"

// Sends what a player can do with dispatch missions: list them, set them up, start them, collect,
// raise the limit, finish early or give up. The two lists are read through AskAsync and the
// changes go through SendAsync. Setting, starting and collecting take a vector, so one request can
// cover several missions, while finishing early and giving up name a single sendId.
class SendPacket : public PacketBase {
public:
    PURPOSES(SendPacket, Send_Get_List = 21601, Send_Set = 21602, Send_Star = 21603, Send_Get_Reward = 21604,
             Send_Limit_Up = 21605, Send_Speed_Finish = 21606, Send_Give_Up = 21607,
             Send_Get_Friend_Use_List = 21608)

    // Also asked for between the login and the home page, whose loading bar needs no mask over it.
    Task<bool> SendGetListAsync(PacketCallback<ZVRR_SendGetList> callback, bool isLoading) {
        return AskAsync(NetSysEvt::Send_Get_List, ZVR_SendGetList{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    // Answered by ZVRR_ReturnSpace, as giving up is, and not by a record named after the request.
    Task<bool> SendSetAsync(std::vector<ZVSendSetList> dataList, PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::Send_Set, ZVR_SendSet{std::move(dataList)}, std::move(callback));
    }
    Task<bool> SendStarAsync(std::vector<ZVSendIdList> dataList, PacketCallback<ZVRR_SendStart> callback) {
        return SendAsync(NetSysEvt::Send_Star, ZVR_SendStart{std::move(dataList)}, std::move(callback));
    }
    // Takes the same ZVSendIdList rows as SendStarAsync, but wraps them in another request, so the
    // purpose and the record have to be changed together.
    Task<bool> SendGetRewardAsync(std::vector<ZVSendIdList> dataList,
                                  PacketCallback<ZVRR_SendGetReward> callback) {
        return SendAsync(NetSysEvt::Send_Get_Reward, ZVR_SendGetReward{std::move(dataList)},
                         std::move(callback));
    }
    Task<bool> SendLimitUpAsync(PacketCallback<ZVRR_SendLimitUp> callback) {
        return SendAsync(NetSysEvt::Send_Limit_Up, ZVR_SendLimitUp{}, std::move(callback));
    }
    Task<bool> SendSpeedFinishAsync(int sendId, PacketCallback<ZVRR_SendSpeedFinish> callback) {
        return SendAsync(NetSysEvt::Send_Speed_Finish, ZVR_SendSpeedFinish{sendId}, std::move(callback));
    }
    Task<bool> SendGiveUpAsync(int sendId, PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::Send_Give_Up, ZVR_SendGiveUp{sendId}, std::move(callback));
    }
    Task<bool> SendGetFriendUseListAsync(PacketCallback<ZVRR_SendGetFriendUseList> callback) {
        // No options are passed, so this read runs with the defaults, unlike SendGetListAsync,
        // where the caller decides on isLoading.
        return AskAsync(NetSysEvt::Send_Get_Friend_Use_List, ZVR_SendGetFriendUseList{}, std::move(callback));
    }
};
