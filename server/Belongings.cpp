/*
 * Changes what is stored of a player's items, monsters and equipment. Give is the way in for
 * rewards: it looks each id up in the item table, then adds to a stack or makes monsters or pieces
 * of equipment, and reports what came of it. Items with a lifetime have a second record beside
 * their stack, which AddCycleItem extends and TakeDailyGifts pays out from. Monsters and pieces
 * are found by sequence number. Giving does not check for room in the house; RequireRoom does that
 * and has to be called before.
 */
#include "server/Belongings.h"

#include <random>

#include "data/tables/Items.h"
#include "data/tables/Texts.h"
#include "engine/core/DateTime.h"
#include "engine/core/Number.h"
#include "engine/core/Random.h"
#include "net/records/Account.h"
#include "net/records/Dispatch.h"
#include "net/records/Team.h"
#include "server/CollectionBook.h"
#include "server/Errands.h"
#include "server/GameServer.h"
#include "server/Teams.h"

// ---------------------------------------------------------------- items

template <class T, class Id>
static T* Find(std::vector<T>& list, Id T::*id, Id wanted) {
    // The pointer leads into the list and holds only until an entry is added or removed.
    auto it = std::find_if(list.begin(), list.end(), [&](const T& entry) { return entry.*id == wanted; });
    return it == list.end() ? nullptr : &*it;
}

static ZVItemList* StackOf(Player& player, int itemId) {
    return Find(player.Part<ZVRR_ItemList>()._DataList, &ZVItemList::_ItemId, itemId);
}

int ItemCount(Player& player, int itemId) {
    auto* stack = StackOf(player, itemId);
    return stack ? stack->_Quantity : 0;
}

void AddItem(Player& player, int itemId, int quantity) {
    // Added in 64 bits, as the sum of two ints may not fit into one, and only then handed to
    // Narrow.
    if (auto* stack = StackOf(player, itemId))
        stack->_Quantity = Narrow(int64_t(stack->_Quantity) + quantity);
    else
        player.Part<ZVRR_ItemList>()._DataList.push_back({itemId, quantity});
}

// Empty stacks stay, so that currencies are always listed.
void TakeItem(Player& player, int itemId, int quantity) {
    // A negative quantity would add to the stack, so it is refused too. Taking 0 is allowed
    // without a stack, which is why the next line tests the quantity before it uses StackOf.
    if (quantity < 0 || ItemCount(player, itemId) < quantity) throw ServerError(kNotEnough);
    if (quantity > 0) StackOf(player, itemId)->_Quantity -= quantity;
}

using Zavel::Data::kTableTime;

bool IsValid(Player& player, int itemId) {
    auto* item = Find(player.Part<ZVRR_CycleItemGetList>()._DataList, &ZVCycleItemList::_ItemId, itemId);
    return item && DateTime::ParseExact(item->_RemoveTime, kTableTime) > DateTime::Now();
}

// Another one makes it last longer.
static void AddCycleItem(Player& player, int itemId, int quantity) {
    auto cycle = SelectCycleItemReward(itemId);
    if (!cycle) return;
    auto& list = player.Part<ZVRR_CycleItemGetList>()._DataList;
    auto* owned = Find(list, &ZVCycleItemList::_ItemId, itemId);
    // A new entry ends now, so the test below treats it like one that has run out.
    if (!owned) owned = &list.emplace_back(ZVCycleItemList{itemId, DateTime::Now().ToString(kTableTime)});
    DateTime from = DateTime::ParseExact(owned->_RemoveTime, kTableTime);
    // One that has run out starts again from now, with today's gift due. One that still runs is
    // extended from its end: with three days left and a LifeCycle of 1440 minutes, a quantity of 2
    // makes it five days.
    if (from <= DateTime::Now()) {
        from = DateTime::Now();
        owned->_RewardTime = from.Date().ToString(kTableTime);
    }
    owned->_RemoveTime = (from + TimeSpan::FromMinutes(cycle->LifeCycle * quantity)).ToString(kTableTime);
}

// _RewardTime is the first day whose gift is still due. The day on which it ends, having begun within
// another, has none.
std::vector<ZVItemList> TakeDailyGifts(Player& player) {
    const TimeSpan kDay(TimeSpan::kDay);
    std::map<int, int> gifts;
    for (ZVCycleItemList& item : player.Part<ZVRR_CycleItemGetList>()._DataList) {
        auto row = SelectCycleItemReward(item._ItemId);
        if (!row) continue;
        DateTime end = DateTime::ParseExact(item._RemoveTime, kTableTime),
                 day = DateTime::TryParseExact(item._RewardTime, kTableTime).value_or(DateTime::Today());
        int days = 0;
        // A day counts once it has begun, and only if it ends no later than the item does. Two
        // days from the 1st at 15:00 end on the 3rd at 15:00: the 1st and the 2nd count, the 3rd
        // does not.
        for (; day <= DateTime::Now() && day + kDay <= end; day += kDay) ++days;
        // The first day not yet paid is stored, so asking again on the same day gives nothing
        // more.
        item._RewardTime = day.ToString(kTableTime);
        // Different items may bring the same thing; the map adds these up into one entry.
        for (const auto& [id, quantity] : row->GetItemIdAndQuantitys())
            if (id > 0 && quantity * days > 0) gifts[id] += quantity * days;
    }
    std::vector<ZVItemList> items;
    for (const auto& [id, quantity] : gifts) items.push_back({id, quantity});
    return items;
}

// ---------------------------------------------------------------- rewards

std::vector<ZVItemList> ItemsOf(const RewardItems& rewards, int scale) {
    std::vector<ZVItemList> items;
    for (const auto& [id, quantity] : rewards)
        if (id > 0 && quantity > 0) items.push_back({id, quantity * scale});
    return items;
}

// Number what a player owns, monsters and equipment each from 1; a number is never used again.
struct SequenceNumbers {
    int32_t _LastMonster = 0, _LastPiece = 0;
    WIRE(SequenceNumbers, property(_LastMonster), property(_LastPiece))
};
WIRE_RECORDS(SequenceNumbers)

ZVSequenceList GiveMonster(Player& player, int monsterId, int rarityId, int occupationId, int level, int star,
                           float sizeScale) {
    ZVMonsterList monster;
    // Counted up before use, so the first number is 1 and 0 stays free to mean no monster.
    monster._SequenceId = ++player.Part<SequenceNumbers>()._LastMonster;
    monster._MonsterId = monsterId;
    monster._RarityId = rarityId;
    monster._OccupationId = occupationId;
    monster._Level = level;
    monster._Star = star;
    monster._SizeScale = sizeScale;
    monster._FavorabilityLevel = 1;
    monster._EquipList.resize(6);
    player.Part<ZVRR_MonsterList>()._DataList.push_back(monster);
    EnterInBook(player, monsterId, occupationId, rarityId);
    auto avatar = SelectPlayerHeadOf(monsterId, occupationId, rarityId);
    // Given once: a player who already owns the avatar gets no second one.
    if (avatar && ItemCount(player, avatar->ItemId) == 0) AddItem(player, avatar->ItemId, 1);
    return {monster._SequenceId, monsterId, rarityId, occupationId, sizeScale, level, star};
}

ZVEquipList GiveEquipment(Player& player, int equipId) {
    ZVEquipList piece{++player.Part<SequenceNumbers>()._LastPiece, equipId};
    player.Part<ZVRR_GetEquipMentList>()._DataList.push_back(piece);
    return piece;
}

Gifts Give(Player& player, const std::vector<ZVItemList>& items) {
    Gifts gifts{items};
    for (const auto& [id, quantity] : items) {
        auto item = SelectItem(id);
        // An id that the item table doesn't know is taken as a piece of equipment. Monsters and
        // equipment are made one by one, quantity times, and get no stack.
        if (item && item->ItemType != int(ItemType::Monster)) {
            AddItem(player, id, quantity);
            if (item->CycleType == 1) AddCycleItem(player, id, quantity);
        } else {
            for (int i = 0; i < quantity; ++i)
                if (item)
                    gifts._MonsterList.push_back(GiveMonster(player, item->MonsterId, item->RarityId,
                                                             item->OccupationId, item->RoleLevel, item->Star,
                                                             item->SizeScale));
                else
                    gifts._MonsterEquipList.push_back(GiveEquipment(player, id));
        }
    }
    return gifts;
}

Gifts GiveCounted(Player& player, const std::vector<ZVItemList>& items) {
    Gifts gifts = Give(player, items);
    // Only the list in the answer gets shorter: what is left out has been given and stands in the
    // other two lists.
    std::erase_if(gifts._ItemList, [](const ZVItemList& given) {
        auto item = SelectItem(given._ItemId);
        return !item || item->ItemType == int(ItemType::Monster);
    });
    return gifts;
}

static std::optional<Random> g_repeated;
void RepeatDraws(uint64_t seed) { g_repeated.emplace(seed); }

int DrawNumber(int from, int to) {
    // Once RepeatDraws was called, every draw comes from its generator; nothing here goes back to
    // the system's.
    if (g_repeated) return g_repeated->Range(from, to);
    static std::random_device system;  // requests are handled one at a time
    // The distribution includes its upper end, hence to - 1; from has to be below to.
    return std::uniform_int_distribution(from, to - 1)(system);
}
int DrawChance() { return DrawNumber(1, 10'001); }

// ---------------------------------------------------------------- what it has

ZVMonsterList& MonsterOf(Player& player, int sequenceId) {
    auto* monster = Find(player.Part<ZVRR_MonsterList>()._DataList, &ZVMonsterList::_SequenceId, sequenceId);
    if (!monster) throw ServerError(kNotOwned);
    return *monster;
}

ZVEquipList& EquipmentOf(Player& player, int sequenceId) {
    auto* piece =
        Find(player.Part<ZVRR_GetEquipMentList>()._DataList, &ZVEquipList::_EquipSequenceId, sequenceId);
    if (!piece) throw ServerError(kNotOwned);
    return *piece;
}

int RoomLeft(Player& player) {
    return player.Part<ZVRR_AccountAUTH>()._MonsterBagSize -
           int(player.Part<ZVRR_MonsterList>()._DataList.size());
}
void RequireRoom(Player& player, int monsters) {
    if (RoomLeft(player) < monsters) throw ServerError(kHouseFull);
}

bool InMainTeam(Player& player, int sequenceId) {
    return std::ranges::any_of(TeamsIn(player.Part<ZVRR_MonsterTeamList>()), [=](auto* team) {
        return std::ranges::count(*team, sequenceId, &ZVMonsterTeamList::_SequenceId) > 0;
    });
}

ZVMonsterList& LeavingMonster(Player& player, int sequenceId) {
    ZVMonsterList& monster = MonsterOf(player, sequenceId);
    if (monster._MyFavourite || InMainTeam(player, sequenceId) || IsAway(player, sequenceId))
        throw ServerError(kBadRequest);
    return monster;
}

void RemoveMonster(Player& player, int sequenceId) {
    // Comes before the steps that change something, so that a refusal leaves everything as it was.
    RefuseAwayMonster(player, sequenceId);
    LeaveErrands(player, sequenceId);
    LeaveTeams(player, sequenceId);
    // 0 means that no monster wears the piece; the piece itself stays in the list.
    for (ZVEquipList& piece : player.Part<ZVRR_GetEquipMentList>()._DataList)
        if (piece._MonsterSequenceId == sequenceId) piece._MonsterSequenceId = 0;
    auto isIts = [&](const auto& entry) { return entry._SequenceId == sequenceId; };
    std::erase_if(player.Part<ZVRR_MonsterStrengthenList>()._DataList, isIts);
    // This moves the monsters behind the removed one, so references from MonsterOf or
    // LeavingMonster must not be used afterwards.
    std::erase_if(player.Part<ZVRR_MonsterList>()._DataList, isIts);
}
