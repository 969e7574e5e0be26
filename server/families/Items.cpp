// The lists of what a player owns.
#include "net/packets/ItemPacket.h"
#include "server/Belongings.h"
#include "server/GameServer.h"
#include "server/NewPlayer.h"

static ZVRR_ItemList GetItems(Player& player, const ZVR_ItemGetList&) { return player.Part<ZVRR_ItemList>(); }

static ZVRR_CycleItemGetList GetCycleItems(Player& player, const ZVR_CycleItemGetList&) {
    return player.Part<ZVRR_CycleItemGetList>();
}

NEW_PLAYER([](Player& player) {
    // The currencies are always listed: a login doesn't bring them.
    player.Part<ZVRR_ItemList>()._DataList = {{101, 5000}, {102, 50},  {103, 0},  {104, 0},    {201, 300},
                                              {202, 0},    {301, 5},   {302, 1},  {401, 2000}, {601, 5},
                                              {605, 1},    {1201, 10}, {2500, 1}, {5104, 10}};
})

using Purpose = ItemPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GET_ITEM_ARRAY, GetItems}, {Purpose::GET_CYCLELIST, GetCycleItems})
