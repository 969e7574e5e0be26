// What a player owns, and how that changes. Every family that gives or takes something does it here.
//
//     TakeItem(player, 201, price);                       // raises ServerError when there is less
//     return Give(player, {{101, 500}, {901, 1}});        // soul gold, and a monster
#pragma once

#include "data/tables/StageRows.h"
#include "net/records/Item.h"
#include "net/records/Monster.h"
#include "server/GameServer.h"

// ---- items
int ItemCount(Player& player, int itemId);
void AddItem(Player& player, int itemId, int quantity);
void TakeItem(Player& player, int itemId, int quantity);
// Of those that last for a time: whether the player's still does.
bool IsValid(Player& player, int itemId);
// What these bring each day, for every day since this was last asked: nothing is lost on days away.
std::vector<ZVItemList> TakeDailyGifts(Player& player);

// ---- rewards
// As the tables list them, without the empty places.
std::vector<ZVItemList> ItemsOf(const RewardItems& rewards, int scale = 1);
struct Gifts {
    REWARDS(_ItemList)
    // The answer that tells of nothing else.
    template <WireRecord TAnswer>
    operator TAnswer() const {
        return {_ItemList, _MonsterList, _MonsterEquipList};
    }
};
// By the item table: some items stand for monsters, some run out, and equipment has ids of its own.
Gifts Give(Player& player, const std::vector<ZVItemList>& items);
// For answers of which clients count every item: only what is counted is listed among them.
Gifts GiveCounted(Player& player, const std::vector<ZVItemList>& items);
ZVSequenceList GiveMonster(Player& player, int monsterId, int rarityId, int occupationId, int level = 1,
                           int star = 0, float sizeScale = 1);
ZVEquipList GiveEquipment(Player& player, int equipId);

// From `from` up to but without `to`. What players win follows from these, so the numbers are the system's:
// nobody can foretell them.
int DrawNumber(int from, int to);
// For simulations, which have to be repeated: from here on they follow from the seed.
void RepeatDraws(uint64_t seed);
// A number from 1 to 10,000, in which the tables give their chances.
int DrawChance();
// The row whose range of chances holds such a number; the last one answers for what no range holds.
template <class Rows, class Row>
const Row& DrawRow(const Rows& rows, int32_t Row::*first, int32_t Row::*last) {
    if (rows.empty()) throw ServerError(kBadRequest);
    int drawn = DrawChance();
    for (const Row& row : rows)
        if (row.*first <= drawn && drawn <= row.*last) return row;
    return rows.back();
}

// ---- what it has; raise ServerError when it hasn't
ZVMonsterList& MonsterOf(Player& player, int sequenceId);
ZVEquipList& EquipmentOf(Player& player, int sequenceId);

int RoomLeft(Player& player);  // for monsters in its house; may be below 0
// Raises ServerError when so many more don't fit in.
void RequireRoom(Player& player, int monsters);

bool InMainTeam(Player& player, int sequenceId);
// One that its player may give away: neither locked, nor in a team of the main line, nor on an errand.
ZVMonsterList& LeavingMonster(Player& player, int sequenceId);
// Its equipment goes back into the bag.
void RemoveMonster(Player& player, int sequenceId);
