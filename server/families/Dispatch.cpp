// Errands: two monsters and a friend's help are chosen for each, go away for a while and bring something
// back.
#include "data/state/UserData.h"
#include "data/tables/Dispatches.h"
#include "data/tables/Monsters.h"
#include "net/packets/SendPacket.h"
#include "net/records/Account.h"
#include "net/records/Stage.h"
#include "server/Arena.h"
#include "server/Belongings.h"
#include "server/Errands.h"
#include "server/Friendships.h"
#include "server/GameServer.h"
#include "server/TaskBook.h"
#include "server/Teams.h"

using Errands = std::vector<ZVSendList>;

// Those that have somebody; the ones that are back wait to be collected.
static Errands& ErrandsOf(Player& player) { return player.Part<ZVRR_SendGetList>()._DataList; }
// The reference leads into the player's list, so it is good only until an errand is added or
// removed.
static ZVSendList& ErrandOf(Player& player, int sendId) {
    for (auto& errand : ErrandsOf(player))
        if (errand._SendId == sendId) return errand;
    throw ServerError(kBadRequest);
}
// Whatever is left in the errand goes with it, so its finds must be read before.
static void End(Player& player, int sendId) {
    std::erase_if(ErrandsOf(player), [&](auto& errand) { return errand._SendId == sendId; });
}
static SendProbabilityDataModel ErrandRow(int sendId) {
    auto row = SelectSendProbability(sendId);
    if (!row) throw ServerError(kBadRequest);
    return *row;
}

// A monster counts as away from setting out until its errand is collected or given up, even when
// the time is over. One that is merely chosen isn't away.
bool IsAway(Player& player, int monsterSequence) {
    for (const auto& errand : ErrandsOf(player))
        if (errand._FinishTime &&
            (errand._MonsterSequence1 == monsterSequence || errand._MonsterSequence2 == monsterSequence))
            return monsterSequence != 0;
    return false;
}
void RefuseAwayMonster(Player& player, int monsterSequence) {
    if (IsAway(player, monsterSequence)) throw ServerError(kMonsterAway);
}

// A finish time of 0 means that the errand hasn't set out, so it must not pass for one long over.
static bool IsBack(const ZVSendList& errand) {
    return errand._FinishTime && errand._FinishTime <= DateTime::Now().Ticks();
}
bool ErrandIsOver(Player& player) { return std::ranges::any_of(ErrandsOf(player), IsBack); }

static bool HasNobody(const ZVSendList& errand) {
    return !errand._MonsterSequence1 && !errand._MonsterSequence2;
}
// Takes the monster out of errands that are still being planned; those under way keep theirs. An
// errand that loses its last monster is dropped, so references into the list may not outlive this
// call.
void LeaveErrands(Player& player, int monsterSequence) {
    std::erase_if(ErrandsOf(player), [&](auto& errand) {
        if (errand._FinishTime) return false;
        if (errand._MonsterSequence1 == monsterSequence)
            errand._MonsterSequence1 = errand._MonsterId1 = errand._OccupationId1 = 0;
        if (errand._MonsterSequence2 == monsterSequence)
            errand._MonsterSequence2 = errand._MonsterId2 = errand._OccupationId2 = 0;
        return HasNobody(errand);
    });
}

// ---------------------------------------------------------------- friends, who help once a day

struct HelpersToday {
    // The midnight that began the day, in ticks.
    int64_t _Day = 0;
    std::vector<int64_t> _Friends;
    WIRE(HelpersToday, property(_Day), plain(_Friends))
};
WIRE_RECORDS(HelpersToday)

static std::vector<int64_t>& UsedToday(Player& player) {
    auto& helpers = player.Part<HelpersToday>();
    int64_t today = DateTime::Today().Ticks();
    // Assigning the whole record empties the list of friends along with setting the day.
    if (helpers._Day < today) helpers = {today};  // a clock that was set back brings nobody again
    return helpers._Friends;
}

// ---------------------------------------------------------------- choosing

// The monster may stand there: 0 leaves the place empty.
static void Check(Player& player, int sequence, int arms) {
    if (sequence == 0) return;
    const auto& monster = MonsterOf(player, sequence);
    RefuseAwayMonster(player, sequence);
    // A monster that defends in the arena or stands in the main team can't be chosen, nor one
    // whose occupation belongs to another class than the place asks for.
    bool defends = std::ranges::count(Arena::DefendersOf(player), sequence, &ZVMonsterTeamList::_SequenceId);
    if (defends || InMainTeam(player, sequence) ||
        SelectOccupationBaseConvertArms(monster._OccupationId) != arms)
        throw ServerError(kBadRequest);
}

static bool HasWonHard(Player& player, int stage) {
    const auto& won = player.Part<ZVRR_StageGetDifficultRecord>()._DataList;
    return std::any_of(won.begin(), won.end(), [&](auto& other) { return other._StageId == stage; });
}

// Counts places taken in all errands: planned, under way and waiting to be collected. An errand
// with two monsters counts 2.
static int MonstersOut(Player& player) {
    int count = 0;
    for (const auto& errand : ErrandsOf(player))
        count += (errand._MonsterSequence1 > 0) + (errand._MonsterSequence2 > 0);
    return count;
}

// Each choice replaces what was planned for its errand. Nothing is paid and no friend is used up
// until SetOut.
static ZVRR_ReturnSpace Choose(RequestContext& context, Player& player, const ZVR_SendSet& request) {
    for (const ZVSendSetList& choice : request._DataList) {
        auto row = ErrandRow(choice._SendId);
        int first = choice._MonsterSequence1, second = choice._MonsterSequence2;
        // The same monster can't fill both places, but both may be 0, which clears the plan. The
        // second place opens only with the hard stage that the row names.
        if (player.Part<ZVRR_AccountAUTH>()._GameStage < row.GameStage || (first && first == second) ||
            (second && !HasWonHard(player, row.DifficultStage)))
            throw ServerError(kBadRequest);
        Check(player, first, row.Arms1);
        Check(player, second, row.Arms2);
        if (choice._FriendUserId && (!FindFriend(context.world, player, choice._FriendUserId) ||
                                     std::ranges::count(UsedToday(player), choice._FriendUserId)))
            throw ServerError(kNotOnTheList);
        // A monster moves here from its former plan. This comes before the search below because it
        // may remove errands, even the one being chosen, which is then added afresh.
        for (int monster : {first, second})
            if (monster) LeaveErrands(player, monster);
        auto& errands = ErrandsOf(player);
        for (auto& other : errands)  // a friend helps with one only
            if (!other._FinishTime && other._FriendUserId == choice._FriendUserId) other._FriendUserId = 0;
        auto old = std::find_if(errands.begin(), errands.end(),
                                [&](auto& errand) { return errand._SendId == choice._SendId; });
        // An errand that has set out can't be changed, also when it is back and not yet collected.
        if (old != errands.end() && old->_FinishTime) throw ServerError(kBadRequest);
        if (old == errands.end()) old = errands.insert(errands.end(), {choice._SendId});
        old->_MonsterSequence1 = first;
        old->_MonsterSequence2 = second;
        old->_FriendUserId = choice._FriendUserId;
        // The pointers let one loop fill both places. An empty place gets 0 for both ids, so
        // nothing of its former monster remains.
        for (auto [monster, id, occupation] : {std::tuple(first, &old->_MonsterId1, &old->_OccupationId1),
                                               {second, &old->_MonsterId2, &old->_OccupationId2}}) {
            *id = monster ? MonsterOf(player, monster)._MonsterId : 0;
            *occupation = monster ? MonsterOf(player, monster)._OccupationId : 0;
        }
    }
    // A choice with both places empty ends here, even if it named a friend.
    std::erase_if(ErrandsOf(player), HasNobody);
    // Counted after all choices are entered, so a monster that moved from one errand to another
    // isn't counted twice.
    if (MonstersOut(player) > player.Part<ZVRR_AccountAUTH>()._MaxSendRole) throw ServerError(kNoPlaceLeft);
    return {};
}

// ---------------------------------------------------------------- setting out

static void SetOut(RequestContext& context, Player& player, ZVSendList& errand) {
    if (errand._FinishTime) throw ServerError(kBadRequest);
    auto row = ErrandRow(errand._SendId);
    ErrandCompany company;
    for (int sequence : {errand._MonsterSequence1, errand._MonsterSequence2}) {
        if (!sequence) continue;
        const auto& monster = MonsterOf(player, sequence);
        company.monsters.push_back({monster._RarityId, monster._Star, monster._Level});
        // Each monster has its own price, by rarity and level; a rarity without a row costs
        // nothing. The function tells SendPrice whether the player has at least one of an item.
        if (auto cost = SelectSendCost(monster._RarityId))
            TakeItem(player, cost->ItemId, SendPrice(*cost, monster._Level, [&](int item) {
                         return item > 0 && ItemCount(player, item) > 0;
                     }));
    }
    // The friendship may have ended since the choice; then the errand goes without that help
    // instead of failing.
    if (errand._FriendUserId && !FindFriend(context.world, player, errand._FriendUserId))
        errand._FriendUserId = 0;
    if (errand._FriendUserId) {
        // From here on Choose refuses this friend for the rest of the day, even if the errand is
        // given up.
        UsedToday(player).push_back(errand._FriendUserId);
        company.friendStage = context.world.StagesWon(errand._FriendUserId);
    }
    errand._FinishTime = (DateTime::Now() + TimeSpan::FromMinutes(SendMinutes(row, company))).Ticks();
    auto [little, more, much] = SendChances(row, company);
    float drawn = float(DrawChance()) / 10'000;
    // What will be found is settled at departure. With much 0.1 and more 0.3, a draw of 500 is
    // 0.05 and gives SearchId3, 3500 is 0.35 and gives SearchId2, and 8000 gives SearchId1. The
    // first chance isn't compared, as it is what remains.
    errand._FinishSend = drawn <= much ? row.SearchId3 : drawn <= much + more ? row.SearchId2 : row.SearchId1;
}

static ZVRR_SendStart Depart(RequestContext& context, Player& player, const ZVR_SendStart& request) {
    ZVRR_SendStart answer;
    for (auto [id] : request._DataList) {
        // An id that is named twice fails the second time, because its errand has a finish time by
        // then.
        SetOut(context, player, ErrandOf(player, id));
        CountForTasks(context, player, EnumConditionType::SearchTimes);
        // Copied after setting out, so the client gets the finish time.
        answer._DataList.push_back(ErrandOf(player, id));
    }
    return answer;
}

static ZVRR_SendGetList List(Player& player, const ZVR_SendGetList&) {
    // Where the tables have lost one, whoever is out is home again.
    std::erase_if(ErrandsOf(player), [](auto& errand) { return !SelectSendProbability(errand._SendId); });
    ZVRR_SendGetList answer{ErrandsOf(player)};
    // Whether an errand is back is worked out for the answer's copy at each asking; the stored
    // errands don't change.
    for (auto& errand : answer._DataList) errand._FinishType = IsBack(errand);
    return answer;
}

// ---------------------------------------------------------------- coming back

static ZVRR_SendGetReward Collect(Player& player, const ZVR_SendGetReward& request) {
    std::vector<ZVItemList> found;
    for (auto [id] : request._DataList) {
        const auto& errand = ErrandOf(player, id);
        // This also refuses an errand that never set out.
        if (!IsBack(errand)) throw ServerError(kNothingToClaim);
        auto row = SelectSendItem(errand._FinishSend);
        // The moment of collecting decides about the bonus, not that of the return. A scale of 0
        // in the table counts as 1, so the finds can't vanish.
        int scale = row && IsOn(DateTime::Now(), row->DoubleStart, row->DoubleEnd, row->DailyDoubleStart,
                                row->DailyDoubleEnd)
                        ? std::max(row->DoubleScale, 1)
                        : 1;
        if (row)
            for (const auto& item : ItemsOf(row->GetItemIdAndQuantitys(), scale)) found.push_back(item);
        // Last in the loop, since it removes the errand that the reference above leads to. If the
        // table has no row for the find, the errand ends all the same, with nothing.
        End(player, id);
    }
    return Give(player, found);
}

static ZVRR_SendSpeedFinish CallBack(Player& player, const ZVR_SendSpeedFinish& request) {
    auto& errand = ErrandOf(player, request._SendId);
    auto cost = SelectSendSpeedUpCost(request._SendId);
    if (!errand._FinishTime || !cost) throw ServerError(kBadRequest);
    int price = SpeedUpPrice(*cost, DateTime::Now(), DateTime(errand._FinishTime));
    TakeItem(player, cost->ItemId, price);
    // IsBack holds from this moment, and the finds still have to be collected. The smaller time is
    // kept, so an errand that was over already isn't moved later.
    errand._FinishTime = std::min(errand._FinishTime, DateTime::Now().Ticks());
    return {price};
}

static ZVRR_ReturnSpace GiveUp(Player& player, const ZVR_SendGiveUp& request) {
    if (IsBack(ErrandOf(player, request._SendId))) throw ServerError(kBadRequest);  // its finds wait
    // Planned errands and those under way can both be given up. What was paid at departure isn't
    // returned.
    End(player, request._SendId);
    return {};
}

static ZVRR_SendLimitUp AddPlace(Player& player, const ZVR_SendLimitUp&) {
    int& places = player.Part<ZVRR_AccountAUTH>()._MaxSendRole;
    // The row is that of the place to be added: with 2 places, row 3 is looked up. Where the rows
    // end, so do the places.
    auto cost = SelectSendLimitCost(places + 1);
    if (!cost) throw ServerError(kSoldOut);
    TakeItem(player, cost->ItemId, cost->Quantity);
    return {cost->Quantity, ++places};
}

static ZVRR_SendGetFriendUseList Helpers(Player& player, const ZVR_SendGetFriendUseList&) {
    // Going through UsedToday drops the friends of an earlier day first.
    return {UsedToday(player)};
}

using Purpose = SendPacket::NetSysEvt;
// Only setting out is bound to the unlock level here; the other operations carry no such
// condition.
SERVER_OPERATIONS({Purpose::Send_Get_List, List}, {Purpose::Send_Set, Choose},
                  {Purpose::Send_Star, Depart, {.opensBehind = DispatchUnLockLv}},
                  {Purpose::Send_Get_Reward, Collect}, {Purpose::Send_Limit_Up, AddPlace},
                  {Purpose::Send_Speed_Finish, CallBack}, {Purpose::Send_Give_Up, GiveUp},
                  {Purpose::Send_Get_Friend_Use_List, Helpers})
