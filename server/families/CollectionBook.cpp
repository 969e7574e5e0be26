// The collection book: the occupations that a player's monsters have had, and a reward for each, for each
// rarity of a class that is complete.
#include "server/CollectionBook.h"

#include "data/MonsterKeys.h"
#include "data/tables/CollectionBook.h"
#include "net/packets/IllustratedBookPacket.h"
#include "net/packets/MonsterPacket.h"
#include "server/Belongings.h"
#include "server/GameServer.h"

// Only what has been collected is kept; the rest of the list stands in the tables.
using Book = ZVRR_IllustratedBookGetList;
// These numbers go into the player's book and into answers, so their order must stay. NotCollected
// is never entered in the player's own book: GetList puts it into its answer where the book has
// nothing.
enum Status { NoReward, NotCollected, RewardWaits, RewardClaimed };

// All three ids must match, so the same monster with another occupation or rarity is another
// entry. The pointer leads into the list itself: a claim writes through it, and the next push_back
// may leave it dangling.
static ZVIllustratedBookOccupationList* EntryOf(Book& book, int monsterId, int occupationId, int rarityId) {
    auto& entries = book._BookOccupationDataList;
    auto it = std::ranges::find_if(entries, [&](const auto& entry) {
        return entry._MonsterId == monsterId && entry._OccupationId == occupationId &&
               entry._RarityId == rarityId;
    });
    return it == entries.end() ? nullptr : &*it;
}

// Null means that the group isn't complete yet, for Enter adds a group only then.
static ZVIllustratedRarityBookList* GroupOf(Book& book, int id) {
    auto& groups = book._BookRarityDataList;
    auto it = std::ranges::find(groups, id, &ZVIllustratedRarityBookList::_IllustratedBookRarityId);
    return it == groups.end() ? nullptr : &*it;
}

// Both the first filling of a book and each later monster come through here, so entries and
// complete groups follow one rule.
static void Enter(Book& book, int monsterId, int occupationId, int rarityId) {
    auto row = SelectIllustratedBookOccupation(monsterId, occupationId, rarityId);
    // A form that the tables don't know, or that has book id 0, is entered too, but with NoReward.
    bool hasTab = row && row->IllustratedBookRarityId != 0;
    // A form that is already entered stays as it is; otherwise a claimed reward would wait again
    // and its group could be added twice.
    if (EntryOf(book, monsterId, occupationId, rarityId)) return;
    // This has to come before the check of the group, which looks for the new entry as well.
    // Without it the last missing form would never complete anything.
    book._BookOccupationDataList.push_back(
        {monsterId, occupationId, rarityId, hasTab ? RewardWaits : NoReward});
    if (!hasTab) return;  // the player has met it all the same
    const auto& group = SelectIllustratedBookOccupationByBookId(row->IllustratedBookRarityId);
    // Only presence counts, whatever the status. Of a group of three forms with two entered, the
    // third makes this true, and the group's own reward waits from then on.
    if (std::ranges::all_of(group, [&](const auto& entry) {
            return EntryOf(book, entry.MonsterId, entry.OccupationId, entry.RarityId);
        }))
        book._BookRarityDataList.push_back({row->IllustratedBookRarityId, RewardWaits});
}

// The function handed to Part fills a book from the monsters that the player has at that time.
// Reach the book through here, or that filling is left out.
static Book& BookOf(Player& player) {
    return player.Part<Book>([&](Book& book) {
        for (const ZVMonsterList& monster : player.Part<ZVRR_MonsterList>()._DataList)
            Enter(book, monster._MonsterId, monster._OccupationId, monster._RarityId);
    });
}

// It may be called for every monster gained, since a known form changes nothing.
void EnterInBook(Player& player, int monsterId, int occupationId, int rarityId) {
    Enter(BookOf(player), monsterId, occupationId, rarityId);
}

// True for an unclaimed form as well as for an unclaimed group; NoReward and RewardClaimed don't
// count.
bool BookRewardWaits(Player& player) {
    const Book& book = BookOf(player);
    auto waits = [](const auto& state) { return state._Status == RewardWaits; };
    return std::ranges::any_of(book._BookOccupationDataList, waits) ||
           std::ranges::any_of(book._BookRarityDataList, waits);
}

// Older books lack those without a tab.
int KindsEverOwned(Player& player) {
    // The set counts a monster once, whatever its occupations: entries for monster 5 with
    // occupations 1 and 2 and for monster 7 make 2.
    std::set<int> kinds;
    for (const auto& entry : BookOf(player)._BookOccupationDataList) kinds.insert(entry._MonsterId);
    for (const auto& monster : player.Part<ZVRR_MonsterList>()._DataList) kinds.insert(monster._MonsterId);
    return int(kinds.size());
}

bool HasLookedSo(Player& player, const std::string& icon) {
    // Rarity plays no part in the key, so a form matches in whichever rarity it was met.
    auto isIt = [&](const auto& form) { return MonsterIconKey(form._MonsterId, form._OccupationId) == icon; };
    return std::ranges::any_of(BookOf(player)._BookOccupationDataList, isIt) ||
           std::ranges::any_of(player.Part<ZVRR_MonsterList>()._DataList, isIt);
}

// ---------------------------------------------------------------- operations

static Book GetList(Player& player, const ZVR_IllustratedBookGetList&) {
    // The player's own book is only read here; the answer is built beside it from the tables, tab
    // by tab, with each group and its forms.
    Book &own = BookOf(player), all;
    for (const auto& tab : SelectAllIllustratedBookArms())
        for (const auto& group : SelectIllustratedBookRarityByBookId(tab.Id)) {
            // What the book lacks is told as NotCollected rather than left out, so the client gets
            // the full list.
            auto* state = GroupOf(own, group.Id);
            all._BookRarityDataList.push_back({group.Id, state ? state->_Status : NotCollected});
            for (const auto& e : SelectIllustratedBookOccupationByBookId(group.Id)) {
                auto* entry = EntryOf(own, e.MonsterId, e.OccupationId, e.RarityId);
                all._BookOccupationDataList.push_back(
                    {e.MonsterId, e.OccupationId, e.RarityId, entry ? entry->_Status : NotCollected});
            }
        }
    return all;
}

// Groups and single forms are claimed alike. The state must point into the player's book, not into
// a copy, or the claim would be forgotten.
template <class TAnswer, class State, class Row>
static TAnswer Claim(Player& player, State* state, const Row& row) {
    // Not collected, unknown to the tables, without a reward or claimed before: each ends in the
    // same error, before anything has changed.
    if (!state || !row || state->_Status != RewardWaits) throw ServerError(kNothingToClaim);
    state->_Status = RewardClaimed;
    return Give(player, ItemsOf(REWARDS_5(row->RewardItemId, row->RewardQuantity)));
}

static ZVRR_IllustratedBookRarityGetReward ClaimGroup(Player& player,
                                                      const ZVR_IllustratedBookRarityGetReward& request) {
    int id = request._IllustratedBookRarityId;
    // An incomplete group gives a null state here, which Claim refuses.
    return Claim<ZVRR_IllustratedBookRarityGetReward>(player, GroupOf(BookOf(player), id),
                                                      SelectIllustratedBookRarity(id));
}

// The tables know no reward for a whole class.
static ZVRR_IllustratedBookArmsGetReward ClaimArms(Player&, const ZVR_IllustratedBookArmsGetReward&) {
    throw ServerError(kNothingToClaim);
}

static ZVRR_IllustratedBookOccupationGetReward ClaimEntry(
    Player& player, const ZVR_IllustratedBookOccupationGetReward& request) {
    auto [monster, occupation, rarity] =
        std::tuple(request._MonsterId, request._OccupationId, request._RarityId);
    // A form's reward is apart from that of its group: claiming one leaves the other waiting.
    return Claim<ZVRR_IllustratedBookOccupationGetReward>(
        player, EntryOf(BookOf(player), monster, occupation, rarity),
        SelectIllustratedBookOccupation(monster, occupation, rarity));
}

// Each form that a player has met is an icon too.
static ZVRR_MonsterHistory GetHistory(Player& player, const ZVR_MonsterHistory&) {
    ZVRR_MonsterHistory history;
    // Forms with NoReward are told too. Mind the order of the fields: here the rarity comes before
    // the occupation, in the book after it.
    for (const auto& entry : BookOf(player)._BookOccupationDataList)
        history._DataList.push_back({entry._MonsterId, entry._RarityId, entry._OccupationId});
    return history;
}

using Purpose = IllustratedBookPacket::NetSysEvt;
SERVER_OPERATIONS({MonsterPacket::NetSysEvt::GET_UESR_MONSTERHISTORY, GetHistory},
                  {Purpose::GetList, GetList}, {Purpose::GetReward, ClaimGroup},
                  {Purpose::GetArmsReward, ClaimArms}, {Purpose::GetOccupationReward, ClaimEntry})
