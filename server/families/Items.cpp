// The lists of what a player owns, and the rewards that are claimed one by one.
#include "data/tables/Items.h"

#include "data/tables/Events.h"
#include "data/tables/Shop.h"
#include "data/tables/Stages.h"
#include "net/packets/ItemPacket.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
#include "server/NewPlayer.h"
#include "server/TaskBook.h"

// ---------------------------------------------------------------- for coming back

// The chest fills for 12 hours, with what the player's stage gives.
static ZVRR_ItemOffLineReward OffLineReward(RequestContext& context, Player& player,
                                            const ZVR_ItemOffLineReward& request) {
    constexpr int kFullAfter = 720;  // minutes
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    auto reward = SelectOffLineReward(profile._GameStage);
    int minutes = int((DateTime::Now() - DateTime(profile._OfflineRewardTime)).TotalMinutes());
    if (!reward || minutes < 1) throw ServerError(kNothingToClaim);
    int64_t share = std::min(minutes, kFullAfter) * (request._RewardType == 1 ? 2 : 1);
    profile._OfflineRewardTime = DateTime::Now().Ticks();
    CountForTasks(context, player, EnumConditionType::GetOffLineTimes);
    return {Give(player, {{reward->RewardItem1, int(reward->Quantity1 * share / kFullAfter)},
                          {reward->RewardItem2, int(reward->Quantity2 * share / kFullAfter)}})
                ._ItemList};
}

struct DailyCrystal {
    int64_t _Next = 0;  // ticks
    WIRE(DailyCrystal, property(_Next))
};
WIRE_RECORDS(DailyCrystal)

static ZVRR_GetDailyCrystalTime CrystalTime(Player& player, const ZVR_GetDailyCrystalTime&) {
    return {player.Part<DailyCrystal>()._Next};
}

static ZVRR_GetDailyCrystal TakeCrystal(Player& player, const ZVR_GetDailyCrystal&) {
    constexpr int kDiamondBalls = 201, kAmount = 50;
    auto& crystal = player.Part<DailyCrystal>();
    if (DateTime::Now().Ticks() < crystal._Next) throw ServerError(kNothingToClaim);
    crystal._Next = (DateTime::Now() + TimeSpan::FromDays(1)).Ticks();
    return {Give(player, {{kDiamondBalls, kAmount}})._ItemList};
}

// ---------------------------------------------------------------- for an item

template <class Row>
static const Row& Draw(const std::vector<Row>& rows) {
    if (rows.empty()) throw ServerError(kBadRequest);
    int drawn = DrawChance();
    for (const Row& row : rows)
        if (row.ChanceStar <= drawn && drawn <= row.ChanceEnd) return row;
    return rows.back();
}

static ZVRR_GetGiftPackReward OpenGiftPack(Player& player, const ZVR_GetGiftPackReward& request) {
    constexpr int kMost = 1000;
    if (request._GiftPackCount < 1 || request._GiftPackCount > kMost) throw ServerError(kBadRequest);
    TakeItem(player, request._GiftPackItemId, request._GiftPackCount);
    auto contents = SelectGiftPackProbability(request._GiftPackItemId);
    std::map<int, int> drawn;  // one entry an item, however many packs it came from
    for (int i = 0; i < request._GiftPackCount; ++i) {
        const auto& row = Draw(contents);
        drawn[row.RewardItemId] += row.RewardQuantity;
    }
    std::vector<ZVItemList> items;
    for (const auto& [id, quantity] : drawn) items.push_back({id, quantity});
    auto gifts = Give(player, items);
    return {gifts._ItemList, gifts._MonsterList, gifts._MonsterEquipList};
}

static ZVRR_ItemExchenge Exchange(Player& player, const ZVR_ItemExchenge& request) {
    for (const auto& offer : SelectItemExchange(request._ItemId)) {
        if (offer.SequenceId != request._SequenceId) continue;
        TakeItem(player, offer.ItemId, offer.Quantity);
        auto gifts = Give(player, {{offer.ExchangeItemId, offer.ExchangeQuantity}});
        // What became a monster or a piece of equipment is told only as such.
        if (!gifts._MonsterList.empty() || !gifts._MonsterEquipList.empty()) gifts._ItemList.clear();
        return {gifts._ItemList, gifts._MonsterList, gifts._MonsterEquipList};
    }
    throw ServerError(kBadRequest);
}

static ZVRR_GetRouletteReward SpinRoulette(Player& player, const ZVR_GetRouletteReward&) {
    constexpr int kTicket = 605;
    TakeItem(player, kTicket, 1);
    auto slots = SelectRouletteReward();
    const auto& won = Draw(slots);
    auto gifts = Give(player, {{won.ItemId, won.Quantity}});
    return {won.ListId, gifts._ItemList, gifts._MonsterList, gifts._MonsterEquipList};
}

// ---------------------------------------------------------------- what players begin with

NEW_PLAYER([](Player& player) {
    // The currencies are always listed: a login doesn't bring them.
    constexpr ZVItemList kItems[] = {{101, 5000}, {102, 50}, {103, 0},  {104, 0},    {201, 300}, {202, 0},
                                     {301, 5},    {302, 1},  {303, 1},  {401, 2000}, {601, 5},   {605, 1},
                                     {1201, 10},  {2500, 1}, {2601, 1}, {5101, 10},  {5102, 10}, {5104, 10}};
    for (const auto& [id, quantity] : kItems) AddItem(player, id, quantity);
})

using Purpose = ItemPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GET_ITEM_ARRAY, Kept<ZVRR_ItemList, ZVR_ItemGetList>},
                  {Purpose::GET_CYCLELIST, Kept<ZVRR_CycleItemGetList, ZVR_CycleItemGetList>},
                  {Purpose::GET_OFFLINEREWARD, OffLineReward}, {Purpose::GET_DAILY_CRYSTAL_TIME, CrystalTime},
                  {Purpose::GET_DAILY_CRYSTAL, TakeCrystal}, {Purpose::GET_GIFTPACKREWARD, OpenGiftPack},
                  {Purpose::GET_ITEM_EXCHANGE, Exchange}, {Purpose::GET_ROULETTE_REWARD, SpinRoulette})
