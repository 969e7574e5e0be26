// What the player owns: how many of each item and currency, every change of a count, and the items that last
// only for a time. The costs and rewards of all features pass through here.
//
//     if (!items->ModifyUserItem(kDiamondBalls, price, QuantityChange::Less)) return;
#pragma once

#include "net/packets/ItemPacket.h"
#include "shell/FeatureSystem.h"

class ItemSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    // ---- counts
    int GetOwnItemCount(int itemID) const;
    // The same, and how many there are of the monsters or pieces of equipment that come as that item.
    int GetOwnCount(int itemID) const;
    // False, and nothing changes, when there is less than is to be taken away.
    bool ModifyUserItem(int itemID, int count, QuantityChange changeType);
    // One after the other; those that are refused stop none of the others.
    void ModifyUserItems(const std::vector<ZVItemList>& items, QuantityChange changeType);
    // The stack of an item that isn't a currency; none when there is none.
    std::shared_ptr<UserItemDataModel> GetItemData(int itemId) const;
    // Soul gold or diamond balls, but not when all items are loaded.
    Event<> ModifyMoneyDiamondEvent;

    // Something that monsters are recruited with has come in; the page for it refreshes itself and clears
    // this.
    bool bAddCachaponPacket = false;

    // ---- rewards
    // Everything that an answer gives: items, monsters and equipment.
    void ReceiveRewards(const RewardLists& rewards);
    // Monsters are delivered as items too; whoever claims them asks first whether there is room for so many.
    static int GetMonsterItemCount(const std::vector<int>& itemIDs);            // by the items' type
    static int GetMonsterItemQuantity(const std::vector<ZVItemList>& rewards);  // by the ids that mails use
    // Whether the monsters among the rewards fit in. If not, the player is told so; where `leave` closes what
    // stands in the way, they can go and make room.
    bool HasRoomFor(const std::vector<ZVItemList>& rewards, std::function<void()> leave = {});
    bool HasRoomForMonsters(int quantity, std::function<void()> leave = {});  // 0: the house isn't over-full

    // ---- items for a limited time
    const std::vector<ZVCycleItemList>& GetCycList() const { return CycleCommodityList; }
    void DeleteCycList(int itemId);  // one of them
    // When these run out; of several the last listed counts. Nothing when none is listed.
    std::optional<DateTime> RemoveTime(const std::vector<int>& itemIds, DateTime notBefore = {}) const;

    // ---- loading
    // After something that the server has booked they insist, as the counts are wrong until the answer comes.
    Task<bool> SendGetItemListPacket(Done callback, bool isLoading, bool insists = false);
    Task<bool> SendGetCycleItemListPacket(Done callback = {}, bool insists = false);

    // ---- rewards that are claimed; they are the player's when the callback runs
    template <class TAnswer>
    using Claimed = PacketCallback<TAnswer>;
    Task<bool> SendGetOffLineRewardPacket(Claimed<ZVRR_ItemOffLineReward> callback,
                                          int rewardType);  // 1: doubled
    // The day's; it may have been taken before.
    Task<bool> SendGetDailyLoginRewardRequest(Claimed<ZVRR_ItemDailyReward> callback);
    Task<bool> SendSerialRewardPacket(std::string serial, Claimed<ZVRR_MSerialReward> callback);
    Task<bool> SendGetMiningRewardPacket(int miningId, Claimed<ZVRR_GetMiningReward> callback);
    Task<bool> SendGetGiftPackRewardPacket(int giftPackItemId, int giftPackCount,
                                           Claimed<ZVRR_GetGiftPackReward> callback);
    // One of the things that the item can be exchanged for, at that price.
    Task<bool> SendGetItemExchangePacket(int itemId, int sequenceId, int quantity,
                                         Claimed<ZVRR_ItemExchenge> callback);
    Task<bool> SendGetRouletteRewardPacket(Claimed<ZVRR_GetRouletteReward> callback);
    Task<bool> SendGetDailyCrystalTimeAsync(Claimed<ZVRR_GetDailyCrystalTime> callback);
    Task<bool> SendGetDailyCrystalAsync(Claimed<ZVRR_GetDailyCrystal> callback);

protected:
    void Initialize() override;

private:
    using Purpose = ItemPacket::NetSysEvt;
    void OnTimeUpdate(GameApplication::TimeUpdateType turn);

    ItemPacket m_ItemPacket;
    std::vector<ZVCycleItemList> CycleCommodityList;
};
