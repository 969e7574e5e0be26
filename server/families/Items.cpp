// The lists of what a player owns, and what items turn into.
#include "data/tables/Items.h"

#include "data/GiftPacks.h"
#include "data/tables/Events.h"
#include "data/tables/Shop.h"
#include "net/packets/ItemPacket.h"
#include "server/Belongings.h"
#include "server/GameServer.h"
#include "server/Mailbox.h"
#include "server/NewPlayer.h"

// ---------------------------------------------------------------- lists

// What was for a limited time goes when that is over.
static void DropExpired(Player& player) {
    // Removes the entry and the item together, so the two lists can't disagree. All that the
    // player has of the item is taken, however it was come by. An item whose time is exactly now
    // is already over. The time must be written in the format of the tables, as ParseExact takes
    // no other.
    std::erase_if(player.Part<ZVRR_CycleItemGetList>()._DataList, [&](const ZVCycleItemList& item) {
        bool over = DateTime::ParseExact(item._RemoveTime, Zavel::Data::kTableTime) <= DateTime::Now();
        if (over) TakeItem(player, item._ItemId, ItemCount(player, item._ItemId));
        return over;
    });
}

static ZVRR_ItemList GetItems(Player& player, const ZVR_ItemGetList&) {
    // Has to come before the list is read, or items whose time is over would still be sent.
    // GetCycleItems does the same, so it doesn't matter which list is asked for first.
    DropExpired(player);
    return player.Part<ZVRR_ItemList>();
}

static ZVRR_CycleItemGetList GetCycleItems(Player& player, const ZVR_CycleItemGetList&) {
    DropExpired(player);
    return player.Part<ZVRR_CycleItemGetList>();
}

// ---------------------------------------------------------------- for an item

static ZVRR_GetGiftPackReward OpenGiftPack(RequestContext& context, Player& player,
                                           const ZVR_GetGiftPackReward& request) {
    // Tested before anything is taken. A count of zero or less would otherwise reach TakeItem and
    // then draw nothing.
    if (request._GiftPackCount < 1 || request._GiftPackCount > kMostPacksAtOnce)
        throw ServerError(kBadRequest);
    TakeItem(player, request._GiftPackItemId, request._GiftPackCount);
    auto contents = SelectGiftPackProbability(request._GiftPackItemId);
    // Adds up equal items: three packs that give 10 of item 101, 10 more of it and 5 of item 102
    // become two entries, 20 and 5.
    std::map<int, int> drawn;  // one entry an item, however many packs it came from
    for (int i = 0; i < request._GiftPackCount; ++i) {
        // Each pack draws from the same full rows, so one reward can come several times.
        const auto& row = DrawRow(contents, &GiftPackProbabilityDataModel::ChanceStar,
                                  &GiftPackProbabilityDataModel::ChanceEnd);
        drawn[row.RewardItemId] += row.RewardQuantity;
    }
    std::vector<ZVItemList> items;
    for (const auto& [id, quantity] : drawn) items.push_back({id, quantity});
    // Only what MailWhatHasNoRoom hands back is given and told here, so the answer may list less
    // than was drawn.
    return Give(player, MailWhatHasNoRoom(context.world, player, items));
}

static ZVRR_ItemExchenge Exchange(RequestContext& context, Player& player, const ZVR_ItemExchenge& request) {
    for (const auto& offer : SelectItemExchange(request._ItemId)) {
        // The item narrows the offers and the sequence id picks one. Price and gain are both read
        // from that offer, so the request can't set either.
        if (offer.SequenceId != request._SequenceId) continue;
        TakeItem(player, offer.ItemId, offer.Quantity);
        auto gifts = Give(player, MailWhatHasNoRoom(context.world, player,
                                                    {{offer.ExchangeItemId, offer.ExchangeQuantity}}));
        // What became a monster or a piece of equipment is told only as such.
        if (!gifts._MonsterList.empty() || !gifts._MonsterEquipList.empty()) gifts._ItemList.clear();
        return gifts;
    }
    // Reached only when no offer fits, and by then nothing has been taken.
    throw ServerError(kBadRequest);
}

static ZVRR_GetRouletteReward SpinRoulette(RequestContext& context, Player& player,
                                           const ZVR_GetRouletteReward&) {
    constexpr int kTicket = 605;
    // The ticket goes before the draw, so a player without one gets no result if TakeItem throws.
    // New players begin with one, as the list below shows.
    TakeItem(player, kTicket, 1);
    auto slots = SelectRouletteReward();
    // May refer to a row inside slots, so slots has to stay alive and unchanged until the answer
    // is built.
    const auto& won =
        DrawRow(slots, &RouletteRewardDataModel::ChanceStar, &RouletteRewardDataModel::ChanceEnd);
    auto gifts = Give(player, MailWhatHasNoRoom(context.world, player, {{won.ItemId, won.Quantity}}));
    // The ListId tells the screen which slot won, even if the prize itself wasn't given directly.
    return {won.ListId, gifts._ItemList, gifts._MonsterList, gifts._MonsterEquipList};
}

// No mine is worked yet, so none has anything to give.
static ZVRR_GetMiningReward GetMiningReward(Player&, const ZVR_GetMiningReward&) { return {}; }

// ---------------------------------------------------------------- what players begin with

NEW_PLAYER([](Player& player) {
    // The currencies are always listed: a login doesn't bring them.
    constexpr ZVItemList kItems[] = {{101, 5000}, {102, 50}, {103, 0},   {104, 0},    {201, 300}, {202, 0},
                                     {301, 5},    {302, 1},  {303, 1},   {401, 2000}, {601, 5},   {605, 1},
                                     {2500, 1},   {2601, 1}, {5101, 10}, {5102, 10},  {5104, 10}};
    // Entries with quantity 0, such as 103, go through AddItem too. Skipping them as useless would
    // leave those currencies out of the list.
    for (const auto& [id, quantity] : kItems) AddItem(player, id, quantity);
})

using Purpose = ItemPacket::NetSysEvt;
// The purposes for the grail belong to this same packet but are bound in Grail.cpp.
SERVER_OPERATIONS({Purpose::GET_ITEM_ARRAY, GetItems}, {Purpose::GET_CYCLELIST, GetCycleItems},
                  {Purpose::GET_GIFTPACKREWARD, OpenGiftPack}, {Purpose::GET_ITEM_EXCHANGE, Exchange},
                  {Purpose::GET_ROULETTE_REWARD, SpinRoulette}, {Purpose::GET_MININGREWARD, GetMiningReward})
