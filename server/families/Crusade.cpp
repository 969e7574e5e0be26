// The crusade. Each half day every player is dealt other stages, the same number to fight alone and with
// friends, and may win a few of them. For a price others are dealt sooner.
#include "data/state/UserData.h"
#include "data/tables/Modes.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/core/Random.h"
#include "net/packets/CursadePacket.h"
#include "net/records/Account.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/Calendar.h"
#include "server/Friendships.h"
#include "server/GameServer.h"
#include "server/TaskBook.h"

enum { kAlone = 1, kWithFriends };

struct CrusadeDeal {
    int64_t _HalfDay = 0;  // counted since year 1
    std::vector<ZVDareList> _Stages;
    std::vector<int32_t> _Won;  // in this half day, also of those that were dealt before
    std::vector<ZVFriendIdList> _Helpers;
    int64_t _Listed = 0;  // in ticks: clients ask for the stages before each battle, so it began then
    WIRE(CrusadeDeal, plain(_HalfDay), plain(_Stages), plain(_Won), plain(_Helpers), plain(_Listed))
};
WIRE_RECORDS(CrusadeDeal)

// The counters that a login tells.
RENEWAL(Period::HalfDay, [](World&, Player& player) {
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    profile._DareDailyPersonalUse = profile._DareDailyMultiUse = 0;
    profile._DareDailyPersonalRefresh = profile._DareDailyMultiRefresh = 0;
})

// ---------------------------------------------------------------- stages

static bool IsOf(int stageId, int kind) {
    auto row = SelectDareReward(stageId);
    return row && row->DareType == kind;
}

// The giants that a player can take on: their order is the stage of the main line that they are like. Whoever
// is up to all of them meets one of each kind of monster with friends, for only that one carries its coins.
static std::vector<int32_t> Giants(Player& player, int kind) {
    constexpr int kAhead = 6, kNearby = 12, kOfEachKind = 27;
    auto rows = SelectAllDareReward();
    std::erase_if(rows, [&](auto& row) { return row.DareType != kind; });
    std::ranges::sort(rows, {}, &DareRewardDataModel::OrderId);
    int reach = player.Part<ZVRR_AccountAUTH>()._GameStage + kAhead;
    bool all = rows.empty() || rows.back().OrderId <= reach;
    int choice = all && kind == kWithFriends ? kOfEachKind : kNearby;
    while (std::ssize(rows) > choice && rows.back().OrderId > reach) rows.pop_back();
    if (std::ssize(rows) > choice) rows.erase(rows.begin(), rows.end() - choice);
    return ColumnOf(rows, &DareRewardDataModel::StageId);
}

// Five others of that kind, as far as there are any.
static void Deal(Player& player, CrusadeDeal& deal, int kind, uint64_t seed) {
    constexpr size_t kStagesOfAKind = 5;
    auto giants = Giants(player, kind);
    Random(seed).Shuffle(giants);
    std::ranges::stable_partition(giants, [&](int32_t stage) {
        return !std::ranges::count(deal._Stages, stage, &ZVDareList::_StageId) &&
               !std::ranges::count(deal._Won, stage);
    });
    giants.resize(std::min(giants.size(), kStagesOfAKind));
    std::erase_if(deal._Stages, [&](auto& dealt) { return IsOf(dealt._StageId, kind); });
    for (int32_t stage : giants) deal._Stages.push_back({stage, std::ranges::count(deal._Won, stage) > 0});
}

static int64_t HalfDayOf(int64_t ticks) { return Count(Period::HalfDay, ticks); }

static CrusadeDeal& DealOf(Player& player) {
    auto& deal = player.Part<CrusadeDeal>();
    int64_t halfDay = HalfDayOf(Clock::CalendarTicks());
    if (deal._HalfDay == halfDay) return deal;
    deal = {halfDay};
    for (int kind : {kAlone, kWithFriends})
        Deal(player, deal, kind, uint64_t(halfDay) << 32 ^ uint64_t(player.Id) << 1 ^ uint64_t(kind));
    return deal;
}

static ZVRR_DareGetStageList GetStages(Player& player, const ZVR_DareGetStageList&) {
    auto& deal = DealOf(player);
    deal._Listed = DateTime::Now().Ticks();
    const auto& profile = player.Part<ZVRR_AccountAUTH>();
    return {profile._DareDailyPersonalRefresh, profile._DareDailyMultiRefresh, deal._Stages};
}

// The first one is free, and each further one costs more.
static ZVRR_DareGetStageRefresh Refresh(Player& player, const ZVR_DareGetStageRefresh& request) {
    constexpr int kDearer = 20;
    if (request._DareType != kAlone && request._DareType != kWithFriends) throw ServerError(kBadRequest);
    auto& deal = DealOf(player);
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    int& refreshes =
        request._DareType == kAlone ? profile._DareDailyPersonalRefresh : profile._DareDailyMultiRefresh;
    TakeItem(player, kDiamondBalls, refreshes * kDearer);
    ++refreshes;
    Deal(player, deal, request._DareType, uint64_t(DrawNumber(0, INT32_MAX)));
    return {profile._DareDailyPersonalRefresh, profile._DareDailyMultiRefresh};
}

// ---------------------------------------------------------------- battles

// Friends who haven't helped yet since the stages were dealt.
static std::vector<ZVFriendIdList> Helpers(World& world, Player& player, const CrusadeDeal& deal) {
    std::vector<ZVFriendIdList> helpers;
    for (const auto& other : FriendsOf(world, player)._DataList)
        if (!std::ranges::count(deal._Helpers, other._FriendUserId, &ZVFriendIdList::_FriendUserId))
            helpers.push_back({other._FriendUserId});
    return helpers;
}

// Who has helped can't help again; the player gets so many tea leaves for it.
static int ThankHelpers(World& world, Player& player, CrusadeDeal& deal, std::set<int64_t> friends) {
    constexpr int kPointsAFriend = 5;
    int points = 0;
    for (const auto& helper : Helpers(world, player, deal)) {
        if (!friends.contains(helper._FriendUserId)) continue;
        deal._Helpers.push_back(helper);
        points += kPointsAFriend;
    }
    return points;
}

static ZVRR_DareGetReward Finish(RequestContext& context, Player& player, const ZVR_DareGetReward& request) {
    constexpr int kWon = 1;
    auto row = SelectDareReward(request._StageId);
    if (!row) throw ServerError(kBadRequest);
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    if (request._Ans != kWon) return {profile._DareDailyPersonalUse, profile._DareDailyMultiUse};

    // Others are dealt when the player asks for them. A battle that began before belongs to that time,
    // however long it was paused, and counts among what was won then.
    auto& deal = player.Part<CrusadeDeal>();
    bool late = deal._HalfDay != HalfDayOf(Clock::CalendarTicks());
    auto stage = std::ranges::find(deal._Stages, request._StageId, &ZVDareList::_StageId);
    bool friends = row->DareType == kWithFriends;
    auto won = std::ranges::count_if(deal._Won, [&](int stage) { return IsOf(stage, row->DareType); });
    bool usedUp = won >= (friends ? profile._DareMultiMax : profile._DarePersonalMax);
    if (stage == deal._Stages.end() || stage->_Finished || usedUp) throw ServerError(kNothingToClaim);
    stage->_Finished = 1;
    deal._Won.push_back(request._StageId);
    if (!late) ++(friends ? profile._DareDailyMultiUse : profile._DareDailyPersonalUse);
    std::vector<ZVItemList> items;
    int scale = RewardScale(*row, DateTime(deal._Listed));
    for (const auto& [id, quantity, chance] : row->GetItemDataEnumerable())
        if (id > 0 && quantity > 0 && DrawChance() <= chance) items.push_back({id, quantity * scale});
    if (int points = friends ? ThankHelpers(context.world, player, deal,
                                            {request._FriendUserId1, request._FriendUserId2})
                             : 0)
        items.push_back({kFriendPoints, points});
    BringGrail(player);
    CountForTasks(context, player, EnumConditionType::CursadeTimes);
    return {profile._DareDailyPersonalUse, profile._DareDailyMultiUse, Give(player, items)._ItemList};
}

static ZVRR_DareGetCanBattleFriend GetHelpers(RequestContext& context, Player& player,
                                              const ZVR_DareGetCanBattleFriend&) {
    return {Helpers(context.world, player, DealOf(player))};
}

using Purpose = CursadePacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GET_CURSADE_LIST, GetStages},
                  {Purpose::GET_CURSADE_REWARD, Finish, BattleBehind(cursadeUnLockLv)},
                  {Purpose::REFRESH_CURSADELIST, Refresh}, {Purpose::GET_SUPPORT_LIST, GetHelpers})
