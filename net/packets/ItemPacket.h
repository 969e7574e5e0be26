// Owned items, and the rewards that turn into them.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Item.h"

// Reads the player's items and counts through AskAsync and claims rewards of many kinds through
// SendAsync. The claims return their own answer types and change nothing in this class, so the
// caller applies the answer or asks for the lists again. Several rewards come as a pair or a trio:
// a question that shows what is open or taken, and a claim. That order is left to the caller.
class ItemPacket : public PacketBase {
public:
    // Seventeen purposes, 20201 to 20217, each with its number written out, so a new one can be
    // added without moving the others.
    PURPOSES(ItemPacket, GET_ITEM_ARRAY = 20201, GET_OFFLINEREWARD = 20202, GET_LOGINREWARD = 20203,
             GET_CYCLELIST = 20204, GET_NUMBER = 20205, GET_MININGREWARD = 20206, GET_GIFTPACKREWARD = 20207,
             GET_ITEM_EXCHANGE = 20208, GET_ROULETTE_REWARD = 20209, GET_DAILY_CRYSTAL_TIME = 20210,
             GET_DAILY_CRYSTAL = 20211, GET_GRAIL_COUNT = 20212, GET_GRAIL_REWARD = 20213,
             GET_GRAIL_HISTORY = 20214, GET_TOWER_REACH_REWARD = 20215,
             GET_TOWER_REACH_REWARD_HISTORY = 20216, GET_TOWER_MAX_PASS = 20217)

    // These two insist where they follow something that the server has booked already: until they are
    // answered, the player's counts are wrong.
    Task<bool> SendGetItemListPacket(PacketCallback<ZVRR_ItemList> callback, bool isLoading,
                                     bool insists = false) {
        // The caller gives isLoading before insists, but the options name insists first:
        // designated initializers must follow the order in which the fields are declared.
        return AskAsync(NetSysEvt::GET_ITEM_ARRAY, ZVR_ItemGetList{}, std::move(callback),
                        {.insists = insists, .isLoading = isLoading});
    }
    // A claim, despite the Get in its name, so it can't insist as the lists can; rewardType goes
    // into the record unchanged.
    Task<bool> SendGetOffLineRewardPacket(int rewardType, PacketCallback<ZVRR_ItemOffLineReward> callback,
                                          bool isLoading) {
        return SendAsync(NetSysEvt::GET_OFFLINEREWARD, ZVR_ItemOffLineReward{rewardType}, std::move(callback),
                         {.isLoading = isLoading});
    }
    Task<bool> SendGetDailyLoginRewardPacket(PacketCallback<ZVRR_ItemDailyReward> callback, bool isLoading) {
        return SendAsync(NetSysEvt::GET_LOGINREWARD, ZVR_ItemDailyReward{}, std::move(callback),
                         {.isLoading = isLoading});
    }
    // The cycle items are a list apart from the ordinary ones, with their own record and answer,
    // so refreshing one doesn't refresh the other.
    Task<bool> SendGetCycleItemListPacket(PacketCallback<ZVRR_CycleItemGetList> callback, bool isLoading,
                                          bool insists = false) {
        return AskAsync(NetSysEvt::GET_CYCLELIST, ZVR_CycleItemGetList{}, std::move(callback),
                        {.insists = insists, .isLoading = isLoading});
    }
    // The serial is sent just as it was given: trimming or changing case is up to the caller.
    Task<bool> SendSerialRewardPacket(std::string serial, PacketCallback<ZVRR_MSerialReward> callback,
                                      bool isLoading) {
        return SendAsync(NetSysEvt::GET_NUMBER, ZVR_MSerialReward{std::move(serial)}, std::move(callback),
                         {.isLoading = isLoading});
    }
    Task<bool> SendGetMiningRewardPacket(int miningId, PacketCallback<ZVRR_GetMiningReward> callback,
                                         bool isLoading) {
        return SendAsync(NetSysEvt::GET_MININGREWARD, ZVR_GetMiningReward{miningId}, std::move(callback),
                         {.isLoading = isLoading});
    }
    // Several packs of one kind can be opened in one request. With giftPackItemId 50 and
    // giftPackCount 3 the record holds {50, 3}.
    Task<bool> SendGetGiftPackRewardPacket(int giftPackItemId, int giftPackCount,
                                           PacketCallback<ZVRR_GetGiftPackReward> callback) {
        return SendAsync(NetSysEvt::GET_GIFTPACKREWARD, ZVR_GetGiftPackReward{giftPackItemId, giftPackCount},
                         std::move(callback));
    }
    Task<bool> SendGetItemExchangePacket(int itemId, int sequenceId,
                                         PacketCallback<ZVRR_ItemExchenge> callback) {
        // The last field is fixed at 1, so itemId 12 with sequenceId 4 is sent as {12, 4, 1}.
        // Callers have no way to pass another value.
        return SendAsync(NetSysEvt::GET_ITEM_EXCHANGE, ZVR_ItemExchenge{itemId, sequenceId, 1},
                         std::move(callback));
    }
    Task<bool> SendGetRouletteRewardPacket(PacketCallback<ZVRR_GetRouletteReward> callback) {
        return SendAsync(NetSysEvt::GET_ROULETTE_REWARD, ZVR_GetRouletteReward{}, std::move(callback));
    }
    // Only asks about the time and claims nothing; SendGetDailyCrystalPacket makes the claim.
    Task<bool> SendGetDailyCrystalTimePacket(PacketCallback<ZVRR_GetDailyCrystalTime> callback) {
        return AskAsync(NetSysEvt::GET_DAILY_CRYSTAL_TIME, ZVR_GetDailyCrystalTime{}, std::move(callback));
    }
    Task<bool> SendGetDailyCrystalPacket(PacketCallback<ZVRR_GetDailyCrystal> callback) {
        return SendAsync(NetSysEvt::GET_DAILY_CRYSTAL, ZVR_GetDailyCrystal{}, std::move(callback));
    }
    Task<bool> GetGrailCountAsync(PacketCallback<ZVRR_GetGrailCount> callback) {
        return AskAsync(NetSysEvt::GET_GRAIL_COUNT, ZVR_GetGrailCount{}, std::move(callback));
    }
    // Claims one grail by its id, between two questions that take no argument: GetGrailCountAsync
    // for the count and GetGrailHistoryAsync for the history.
    Task<bool> GetGrailRewardAsync(int grailId, PacketCallback<ZVRR_GetGrailReward> callback) {
        return SendAsync(NetSysEvt::GET_GRAIL_REWARD, ZVR_GetGrailReward{grailId}, std::move(callback));
    }
    Task<bool> GetGrailHistoryAsync(PacketCallback<ZVRR_GetGrailHistory> callback) {
        return AskAsync(NetSysEvt::GET_GRAIL_HISTORY, ZVR_GetGrailHistory{}, std::move(callback));
    }
    // Claimed one layer at a time, by layerId. The history below is a separate question, so a
    // screen that marks claimed layers needs both.
    Task<bool> GetTowerReachRewardAsync(int layerId, PacketCallback<ZVRR_GetTowerReachReward> callback) {
        return SendAsync(NetSysEvt::GET_TOWER_REACH_REWARD, ZVR_GetTowerReachReward{layerId},
                         std::move(callback));
    }
    Task<bool> GetTowerReachRewardHistoryAsync(PacketCallback<ZVRR_GetTowerReachRewardHistory> callback) {
        return AskAsync(NetSysEvt::GET_TOWER_REACH_REWARD_HISTORY, ZVR_GetTowerReachRewardHistory{},
                        std::move(callback));
    }
    Task<bool> GetTowerMaxPassAsync(PacketCallback<ZVRR_GetTowerMaxPass> callback) {
        return AskAsync(NetSysEvt::GET_TOWER_MAX_PASS, ZVR_GetTowerMaxPass{}, std::move(callback));
    }
};
