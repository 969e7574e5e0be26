// Owned monsters and every step of their growth.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Friend.h"
#include "net/records/Monster.h"

// Reads the owned monsters, their strengthening and their history through AskAsync, and sends each
// step of growth, sale or setting through SendAsync. A monster is named by its sequenceId, which
// tells apart two of the same kind. Many changes answer only with the general ZVRR_ReturnSpace, so
// the caller must remember what it asked for to bring its own copy up to date. Nothing is kept
// here between calls.
class MonsterPacket : public PacketBase {
public:
    PURPOSES(MonsterPacket, GET_MONSTER_ARRAY = 20301, MONSTER_SELL = 20302, MONSTER_LEVEL_UP = 20303,
             MONSTER_TRANSFER = 20304, MONSTER_STRENGTHEN = 20305, MONSTER_MY_FAVOURITE = 20306,
             MONSTER_BAG_ADD = 20307, GET_STRENGTHEN_ARRAY = 20308, GET_UESR_MONSTERHISTORY = 20309,
             MONSTER_STAR_UP = 20310, MONSTER_ACTIVESKILL_SET = 20311, MONSTER_FAVORABILITY_LVUP = 20312,
             MONSTER_FAVORABILITY_REWARD = 20313, MONSTER_RESTITUTE = 20314)

    Task<bool> SendGetMonsterListPacket(PacketCallback<ZVRR_MonsterList> callback, bool isLoading) {
        // The one request in this class that sets its own timeOut; the others keep the default.
        return AskAsync(NetSysEvt::GET_MONSTER_ARRAY, ZVR_MonsterGetList{}, std::move(callback),
                        {.isLoading = isLoading, .timeOut = 15000});
    }
    Task<bool> SendMonsterSalePacket(std::vector<int32_t> sequenceIds, int saleType,
                                     PacketCallback<ZVRR_MonsterSaleReward> callback) {
        // The record wants saleType first and the list second, the reverse of the parameters. The
        // list is moved, so it can't be used after this line.
        return SendAsync(NetSysEvt::MONSTER_SELL, ZVR_MonsterSale{saleType, std::move(sequenceIds)},
                         std::move(callback));
    }
    // Takes the level to reach, not the number of levels to add: to bring monster 7 from level 18
    // to 20, pass 7 and 20.
    Task<bool> SendMonsterLevelUpPacket(int sequenceId, int targetLevel,
                                        PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::MONSTER_LEVEL_UP, ZVR_MonsterEvolve{sequenceId, targetLevel},
                         std::move(callback));
    }
    // Has its own answer type, unlike the level-up and the strengthening, so their callbacks don't
    // fit here.
    Task<bool> SendMonsterTransferPacket(int sequenceId, int occupationId,
                                         PacketCallback<ZVRR_MonsterTransfer> callback) {
        return SendAsync(NetSysEvt::MONSTER_TRANSFER, ZVR_MonsterTransfer{sequenceId, occupationId},
                         std::move(callback));
    }
    Task<bool> SendMonsterStrengthenPacket(int sequenceId, int strengthenId,
                                           PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::MONSTER_STRENGTHEN, ZVR_MonsterStrengthen{sequenceId, strengthenId},
                         std::move(callback));
    }
    // favouriteType goes out as given, so this one method serves whatever settings the type can
    // express.
    Task<bool> SendMonsterMyFavouritePacket(int sequenceId, int favouriteType,
                                            PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::MONSTER_MY_FAVOURITE, ZVR_MonsterFavourite{sequenceId, favouriteType},
                         std::move(callback));
    }
    // Concerns the bag and no single monster, hence no sequenceId.
    Task<bool> SendMonsterBagAdd(int itemType, PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::MONSTER_BAG_ADD, ZVR_MonsterBagAdd{itemType}, std::move(callback));
    }
    Task<bool> SendGetStrengthenList(PacketCallback<ZVRR_MonsterStrengthenList> callback, bool isLoading) {
        return AskAsync(NetSysEvt::GET_STRENGTHEN_ARRAY, ZVR_MonsterStrengthenGet{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    Task<bool> SendGetUesrMonsterHistoryPacket(PacketCallback<ZVRR_MonsterHistory> callback, bool isLoading) {
        return AskAsync(NetSysEvt::GET_UESR_MONSTERHISTORY, ZVR_MonsterHistory{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    // The two lists have the same type and differ only in position, so a swapped pair would
    // compile. Both are moved into the record in the order dataListA, dataListB.
    Task<bool> SendMonsterStarUp(int sequenceId, std::vector<int32_t> dataListA,
                                 std::vector<int32_t> dataListB,
                                 PacketCallback<ZVRR_MonsterStarUpgrade> callback) {
        return SendAsync(NetSysEvt::MONSTER_STAR_UP,
                         ZVR_MonsterStarUpgrade{sequenceId, std::move(dataListA), std::move(dataListB)},
                         std::move(callback));
    }
    // One of the few changes here that let the caller choose isLoading; the record it fills is
    // ZVR_MonsterVocationSet.
    Task<bool> SendMonsterActiveSkillSetPacket(int sequenceId, int vocationSkillId,
                                               PacketCallback<ZVRR_ReturnSpace> callback, bool isLoading) {
        return SendAsync(NetSysEvt::MONSTER_ACTIVESKILL_SET,
                         ZVR_MonsterVocationSet{sequenceId, vocationSkillId}, std::move(callback),
                         {.isLoading = isLoading});
    }
    // Spends several of one item in a single request: useItemId 30 with quantity 5 on monster 7 is
    // sent as {7, 30, 5}.
    Task<bool> SendMonsterFavorabilityUp(int sequenceId, int useItemId, int quantity,
                                         PacketCallback<ZVRR_FavorabilityEvlove> callback) {
        return SendAsync(NetSysEvt::MONSTER_FAVORABILITY_LVUP,
                         ZVR_FavorabilityEvlove{sequenceId, useItemId, quantity}, std::move(callback));
    }
    // Collecting the reward is a request of its own; raising favorability above has a different
    // purpose and answer.
    Task<bool> GetMonsterFavorabilityReward(int sequenceId,
                                            PacketCallback<ZVRR_FavorabilityReward> callback) {
        return SendAsync(NetSysEvt::MONSTER_FAVORABILITY_REWARD, ZVR_FavorabilityReward{sequenceId},
                         std::move(callback));
    }
    Task<bool> SendMonsterRestitutePacket(std::vector<int32_t> sequenceIds, int saleType,
                                          PacketCallback<ZVRR_MonsterSaleReward> callback) {
        // Uses the same record and answer type as the sale, so only the purpose tells the server
        // which of the two is meant. A wrong purpose here would still compile and would sell the
        // monsters.
        return SendAsync(NetSysEvt::MONSTER_RESTITUTE, ZVR_MonsterSale{saleType, std::move(sequenceIds)},
                         std::move(callback));
    }
};
