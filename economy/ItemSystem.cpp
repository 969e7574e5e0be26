/*
 * Keeps the counts in the user data in step with what the server answers. A request hands Receive
 * a function that books the answer, together with the caller's callback; most of these functions
 * end in ModifyUserItem, either directly or through ModifyUserItems or ReceiveRewards.
 * ModifyUserItem is also where side effects hang: the money event, the flag for the recruitment
 * page and the request for expiry times. CycleCommodityList holds the last answer about limited
 * items, and stacks of that kind which it doesn't name are set to 0. Loading all items goes past
 * ModifyUserItem and writes to the user data itself.
 */
#include "economy/ItemSystem.h"

#include "data/tables/Items.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "monsters/MonsterSystem.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"

// ---------------------------------------------------------------- counts

std::vector<LoginLoad> ItemSystem::LoginLoads() {
    // The answer to the second request walks the stacks that are already there, so it can only
    // clear what the first one has loaded by then.
    return {{2, 0.08f, [this] { return SendGetItemListPacket({}, false); }, true},
            {3, 0.12f, [this] { return SendGetCycleItemListPacket({}); }}};
}

// What is for a limited time runs out while the game stays open too.
void ItemSystem::Initialize() {
    GameApplication::Instance()->OnTimeUpdate.Add(this, &ItemSystem::OnTimeUpdate);
}
// Asks at every time update, whatever its type. The answer does the expiring; no clock is compared
// here.
void ItemSystem::OnTimeUpdate(GameApplication::TimeUpdateType) { SendGetCycleItemListPacket({}, true); }

// Currencies are fields of the user data and are answered before any stack is looked up. For other
// ids a missing stack counts as 0, so callers can't tell an unknown item from one that has run
// out.
int ItemSystem::GetOwnItemCount(int itemID) const {
    const UserDataModel& user = User();
    switch (itemID) {
        case kSoulGold:
            return user.OwnMoney;
        case kFriendPoints:
            return user.FriendPoint;
        case kOrvoCoin:
            return user.OrvoCoin;
        case kDiamondBalls:
            return user.OwnDiamond;
        case kRedDiamonds:
            return user.OwnRedDiamond;
        default:
            auto stack = GetItemData(itemID);
            return stack ? stack->Quantity : 0;
    }
}

// The item table decides what is counted. An id without a row is taken for a piece of equipment, a
// row of another type than monster for a stack or currency, and a monster's row stands for the
// monsters owned.
int ItemSystem::GetOwnCount(int itemID) const {
    const UserDataModel& user = User();
    auto row = SelectItem(itemID);
    if (row && row->ItemType != int(ItemType::Monster)) return GetOwnItemCount(itemID);
    if (!row)
        return int(std::ranges::count_if(
            user.UserMonsterEquips, [=](const auto& owned) { return owned.second->EquipID() == itemID; }));
    // Monster and rarity must both match: the same monster owned at another rarity doesn't count
    // towards this item.
    return int(std::ranges::count_if(user.UserMonsters, [&](const auto& owned) {
        return owned.second->MonsterId == row->MonsterId && owned.second->RarityId == row->RarityId;
    }));
}

static bool IsRecruiting() {
    auto panels = UIManager::Instance();
    return panels && panels->GetSceneUI("Page_Cachapon");
}

// Only Less can be refused; Add and Replace go through unchecked. With 50 owned, taking 50 leaves
// 0, while taking 60 returns false before anything is written or announced.
bool ItemSystem::ModifyUserItem(int itemID, int count, QuantityChange changeType) {
    if (changeType == QuantityChange::Less && GetOwnItemCount(itemID) < count) {
        ZVDebugMsg::CustomDebugLog(Format("物品{0}數量有誤 不足扣除", itemID), "red");
        return false;
    }
    User().ReplaceUserItem(itemID, count, changeType);
    bool currency = itemID == kSoulGold || itemID == kDiamondBalls;
    // Fired after the new count is written, so that listeners who read it get the new one.
    if (currency) ModifyMoneyDiamondEvent();
    // Set only while the recruitment page exists, as that page is the one to clear it.
    if (changeType == QuantityChange::Add && (currency || (itemID >= 301 && itemID <= 303)) && IsRecruiting())
        bAddCachaponPacket = true;
    // Only the server knows when it runs out.
    auto stack = changeType == QuantityChange::Add ? GetItemData(itemID) : nullptr;
    // The stack is looked up after the change, so the first of its kind is found too. Replace must
    // not ask: the answer to this request itself sets expired stacks to 0 with Replace, and would
    // otherwise set off the next request.
    if (stack && stack->Data->CycleType == 1) SendGetCycleItemListPacket({}, true);
    return true;
}

void ItemSystem::ModifyUserItems(const std::vector<ZVItemList>& items, QuantityChange changeType) {
    for (const ZVItemList& item : items) ModifyUserItem(item._ItemId, item._Quantity, changeType);
}

// The caller shares ownership, so the stack outlives a reload of all items, but by then it is no
// longer the one in the list. Look it up again rather than keep it.
std::shared_ptr<UserItemDataModel> ItemSystem::GetItemData(int itemId) const {
    auto* stack = User().UserItem.Find(itemId);
    return stack ? *stack : nullptr;
}

// ---------------------------------------------------------------- rewards

void ItemSystem::ReceiveRewards(const RewardLists& rewards) {
    // Items of this type are left out of the counts, as are ids without a row. Monster items are
    // left out because the monsters themselves come in their own list, and GetOwnCount counts
    // those.
    constexpr int kNeverCounted = 6;
    for (const ZVItemList& item : rewards.items) {
        auto row = SelectItem(item._ItemId);
        if (row && row->ItemType != int(ItemType::Monster) && row->ItemType != kNeverCounted)
            ModifyUserItem(item._ItemId, item._Quantity, QuantityChange::Add);
    }
    System<MonsterSystem>()->ReplaceMonsters(rewards.monsters);
    for (const ZVEquipList& piece : rewards.equipment)
        User().ReplaceMonsterEquip(piece._EquipSequenceId, piece._EquipId, piece._MonsterSequenceId,
                                   piece._Fluxing);
}

int ItemSystem::GetMonsterItemCount(const std::vector<int>& itemIDs) {
    // Counts entries, not quantities: an id that is listed twice counts twice. Ids of 0 or less
    // are dropped before the table is asked.
    return int(std::count_if(itemIDs.begin(), itemIDs.end(), [](int id) {
        auto row = id > 0 ? SelectItem(id) : nullptr;
        return row && row->ItemType == int(ItemType::Monster);
    }));
}

int ItemSystem::GetMonsterItemQuantity(const std::vector<ZVItemList>& rewards) {
    int quantity = 0;
    // Both ranges include their ends, and the item table isn't consulted. For 2 of item 905, 1 of
    // item 2900 and 5 of item 301 the result is 3.
    for (const auto& [id, count] : rewards)
        if ((id >= 900 && id <= 999) || (id >= 2900 && id <= 2999)) quantity += count;
    return quantity;
}

bool ItemSystem::HasRoomFor(const std::vector<ZVItemList>& rewards, std::function<void()> leave) {
    int monsters = 0;
    // Asked for a single id, GetMonsterItemCount gives 0 or 1, which turns the quantity on or off.
    // A monster item times 3 beside a currency times 100 makes 3.
    for (const auto& [id, quantity] : rewards) monsters += GetMonsterItemCount({id}) * quantity;
    // Without monsters the house isn't checked at all, so an over-full one doesn't hold back other
    // rewards. HasRoomForMonsters(0) would check it.
    return monsters == 0 || HasRoomForMonsters(monsters, std::move(leave));
}

bool ItemSystem::HasRoomForMonsters(int quantity, std::function<void()> leave) {
    constexpr int kBagFull = 862, kBagFullText = 863, kMakeRoom = 739;
    constexpr const char* kMonsters = "Page_Monster";
    if (System<MonsterSystem>()->CheckMonsterBagEnough(quantity)) return true;
    // Without `leave` there is no way to the monster page from here, so the player gets a plain
    // notice.
    if (!leave) {
        ShowNotice(kBagFull, kBagFullText);
        return false;
    }
    // This returns false at once, while the player answers later. The claim isn't taken up again
    // afterwards, and whatever `leave` captures must still be valid when it runs.
    GameApplication::Instance()->OpenMessageText1Pop(Text(kBagFullText), Text(kBagFull), Text(kMakeRoom),
                                                     true, [leave = std::move(leave)] {
                                                         // First closes what stands in the way, then opens
                                                         // the page where room can be made.
                                                         leave();
                                                         UIManager::Instance()->OpenPanelAsync(kMonsters);
                                                     });
    return false;
}

// ---------------------------------------------------------------- items for a limited time

void ItemSystem::DeleteCycList(int itemId) {
    auto item = std::find_if(CycleCommodityList.begin(), CycleCommodityList.end(),
                             [&](const ZVCycleItemList& other) { return other._ItemId == itemId; });
    // An id that isn't listed changes nothing. Only the entry goes; the count of the stack stays
    // as it is.
    if (item != CycleCommodityList.end()) CycleCommodityList.erase(item);
}

std::optional<DateTime> ItemSystem::RemoveTime(const std::vector<int>& itemIds, DateTime notBefore) const {
    std::optional<DateTime> last;
    for (const ZVCycleItemList& item : CycleCommodityList) {
        if (std::find(itemIds.begin(), itemIds.end(), item._ItemId) == itemIds.end()) continue;
        auto end = DateTime::TryParseExact(item._RemoveTime, Zavel::Data::kTableTime);
        // Overwrites what was found before, even with an earlier time: ends on the 10th and then
        // on the 5th give the 5th. If `notBefore` is the 7th, the second is passed over and the
        // 10th stays.
        if (end >= notBefore) last = end;
    }
    return last;
}

// ---------------------------------------------------------------- loading

Task<bool> ItemSystem::SendGetItemListPacket(Done callback, bool isLoading, bool insists) {
    return m_ItemPacket.SendGetItemListPacket(Receive<ZVRR_ItemList>(
                                                  [](const ZVRR_ItemList& answer) {
                                                      // Emptied first, so that stacks the answer doesn't
                                                      // name disappear instead of keeping their old count.
                                                      User().UserItem.Clear();
                                                      // Writes past ModifyUserItem, so a full load neither
                                                      // flags new recruitment items nor sends a request
                                                      // for each limited item in it.
                                                      for (const auto& [id, quantity] : answer._DataList)
                                                          User().ReplaceUserItem(id, quantity,
                                                                                 QuantityChange::Replace);
                                                  },
                                                  std::move(callback)),
                                              isLoading, insists);
}

// The server has let go of what it lists no more.
Task<bool> ItemSystem::SendGetCycleItemListPacket(Done callback, bool insists) {
    auto apply = [this](const ZVRR_CycleItemGetList& answer) {
        // Must come before the search below, which compares the stacks with the new list.
        CycleCommodityList = answer._DataList;
        // The ids are gathered first and changed afterwards, so that the stacks aren't modified
        // while the loop walks through them.
        std::vector<int> over;
        for (const auto& [id, stack] : User().UserItem)
            if (stack->Data->CycleType == 1 &&
                !std::ranges::count(CycleCommodityList, id, &ZVCycleItemList::_ItemId))
                over.push_back(id);
        for (int id : over) ModifyUserItem(id, 0, QuantityChange::Replace);
    };
    return m_ItemPacket.SendGetCycleItemListPacket(
        Receive<ZVRR_CycleItemGetList>(apply, std::move(callback), PacketError(Purpose::GET_CYCLELIST)),
        false, insists);
}

// ---------------------------------------------------------------- claimed rewards

static auto IntoBag(ItemSystem& items) {
    // For answers that carry their items in _DataList. It books every entry whatever its type,
    // without the sorting out that ReceiveRewards does. The returned function refers to the system
    // and must not outlive it.
    return [&items](const auto& answer) { items.ModifyUserItems(answer._DataList, QuantityChange::Add); };
}

Task<bool> ItemSystem::SendGetOffLineRewardPacket(Claimed<ZVRR_ItemOffLineReward> callback, int rewardType) {
    return m_ItemPacket.SendGetOffLineRewardPacket(
        rewardType,
        Receive<ZVRR_ItemOffLineReward>(IntoBag(*this), std::move(callback),
                                        PacketError(Purpose::GET_OFFLINEREWARD)),
        true);
}

Task<bool> ItemSystem::SendGetDailyLoginRewardRequest(Claimed<ZVRR_ItemDailyReward> callback) {
    // Only the list of all items tells what it was.
    auto apply = [this](const ZVRR_ItemDailyReward&) {
        // Marks the day as taken by the game's own time, then loads all counts anew.
        User().SetCurDailyGet(GameSetting::CurrentTime());
        SendGetItemListPacket({}, false, true);
    };
    return m_ItemPacket.SendGetDailyLoginRewardPacket(
        Receive<ZVRR_ItemDailyReward>(apply, std::move(callback), PacketError(Purpose::GET_LOGINREWARD)),
        true);
}

Task<bool> ItemSystem::SendSerialRewardPacket(std::string serial, Claimed<ZVRR_MSerialReward> callback) {
    return m_ItemPacket.SendSerialRewardPacket(
        std::move(serial),
        Receive<ZVRR_MSerialReward>(IntoBag(*this), std::move(callback), PacketError(Purpose::GET_NUMBER)),
        true);
}

Task<bool> ItemSystem::SendGetMiningRewardPacket(int miningId, Claimed<ZVRR_GetMiningReward> callback) {
    return m_ItemPacket.SendGetMiningRewardPacket(
        miningId,
        Receive<ZVRR_GetMiningReward>(IntoBag(*this), std::move(callback),
                                      PacketError(Purpose::GET_MININGREWARD)),
        true);
}

Task<bool> ItemSystem::SendGetGiftPackRewardPacket(int giftPackItemId, int giftPackCount,
                                                   Claimed<ZVRR_GetGiftPackReward> callback) {
    // Copies the id and count, as it runs after this method has returned. The packs are taken off
    // here and not on sending, so a request that gets no answer needs nothing given back.
    auto apply = [=, this](const ZVRR_GetGiftPackReward& answer) {
        ReceiveRewards(answer.Rewards());
        ModifyUserItem(giftPackItemId, giftPackCount, QuantityChange::Less);
    };
    return m_ItemPacket.SendGetGiftPackRewardPacket(
        giftPackItemId, giftPackCount,
        Receive<ZVRR_GetGiftPackReward>(apply, std::move(callback),
                                        PacketError(Purpose::GET_GIFTPACKREWARD)));
}

Task<bool> ItemSystem::SendGetItemExchangePacket(int itemId, int sequenceId, int quantity,
                                                 Claimed<ZVRR_ItemExchenge> callback) {
    // Whatever it lists as an item is one, also avatars.
    auto apply = [=, this](const ZVRR_ItemExchenge& answer) {
        // Items are booked here without a look at their type, which is why ReceiveRewards gets an
        // empty item list below: filled, it would book most of them twice.
        ModifyUserItems(answer._ItemList, QuantityChange::Add);
        ReceiveRewards({{}, answer._MonsterList, answer._MonsterEquipList});
        // The price isn't part of the request, so the caller must pass the one that belongs to
        // `sequenceId`, or the local count will differ from the server's.
        ModifyUserItem(itemId, quantity, QuantityChange::Less);
    };
    return m_ItemPacket.SendGetItemExchangePacket(
        itemId, sequenceId,
        Receive<ZVRR_ItemExchenge>(apply, std::move(callback), PacketError(Purpose::GET_ITEM_EXCHANGE)));
}

Task<bool> ItemSystem::SendGetRouletteRewardPacket(Claimed<ZVRR_GetRouletteReward> callback) {
    auto apply = [this](const ZVRR_GetRouletteReward& answer) {
        ReceiveRewards(answer.Rewards());
        // One ticket a spin, taken after the prize is booked. With 1 ticket owned and 2 won, the
        // count goes from 3 to 2.
        ModifyUserItem(kRouletteTicket, 1, QuantityChange::Less);
    };
    return m_ItemPacket.SendGetRouletteRewardPacket(Receive<ZVRR_GetRouletteReward>(
        apply, std::move(callback), PacketError(Purpose::GET_ROULETTE_REWARD)));
}

Task<bool> ItemSystem::SendGetDailyCrystalTimeAsync(Claimed<ZVRR_GetDailyCrystalTime> callback) {
    // Books nothing; the answer is for the callback alone.
    return m_ItemPacket.SendGetDailyCrystalTimePacket(
        Receive<ZVRR_GetDailyCrystalTime>([](const auto&) {}, std::move(callback), "領取每日晶球失敗: {0}"));
}

Task<bool> ItemSystem::SendGetDailyCrystalAsync(Claimed<ZVRR_GetDailyCrystal> callback) {
    auto apply = [this](const ZVRR_GetDailyCrystal& answer) {
        // The same booking as IntoBag, which can't be used because this answer names its list
        // _ItemList.
        ModifyUserItems(answer._ItemList, QuantityChange::Add);
    };
    return m_ItemPacket.SendGetDailyCrystalPacket(
        Receive<ZVRR_GetDailyCrystal>(apply, std::move(callback), "取得每日晶球失敗: {0}"));
}
