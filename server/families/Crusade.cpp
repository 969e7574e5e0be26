// The crusade. Each half day every player is dealt other stages, the same number to fight alone and with
// friends, and may win a few of them.
#include "data/state/UserData.h"
#include "data/tables/Modes.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/core/Random.h"
#include "net/packets/CursadePacket.h"
#include "net/records/Account.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/Friendships.h"
#include "server/GameServer.h"
#include "server/TaskBook.h"

struct CrusadeDeal {
    int64_t _HalfDay = 0;  // counted since year 1
    std::vector<ZVDareList> _Stages;
    WIRE(CrusadeDeal, plain(_HalfDay), plain(_Stages))
};
WIRE_RECORDS(CrusadeDeal)

static std::vector<ZVDareList> Deal(uint64_t seed) {
    constexpr int kStagesOfAKind = 5;
    auto rows = SelectAllDareReward();
    Random(seed).Shuffle(rows);
    std::vector<ZVDareList> stages;
    std::map<int, int> dealt;  // by kind
    for (const auto& row : rows)
        if (dealt[row.DareType]++ < kStagesOfAKind) stages.push_back({row.StageId});
    return stages;
}

static std::vector<ZVDareList>& StagesOf(Player& player) {
    auto& deal = player.Part<CrusadeDeal>();
    int64_t halfDay = Clock::CalendarTicks() / (12 * TimeSpan::kHour);
    if (deal._HalfDay == halfDay) return deal._Stages;
    deal = {halfDay, Deal(uint64_t(halfDay) << 32 ^ uint64_t(player.Id))};
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    profile._DareDailyPersonalUse = profile._DareDailyMultiUse = 0;
    return deal._Stages;
}

static ZVRR_DareGetStageList GetStages(Player& player, const ZVR_DareGetStageList&) {
    ZVRR_DareGetStageList answer;
    answer._DataList = StagesOf(player);
    return answer;
}

static ZVRR_DareGetReward Finish(RequestContext& context, Player& player, const ZVR_DareGetReward& request) {
    constexpr int kWon = 1, kWithFriends = 2, kPointsAFriend = 5;
    auto& stages = StagesOf(player);
    auto stage = std::find_if(stages.begin(), stages.end(),
                              [&](const ZVDareList& dealt) { return dealt._StageId == request._StageId; });
    auto row = SelectDareReward(request._StageId);
    if (!row) throw ServerError(kBadRequest);
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    if (request._Ans != kWon) return {profile._DareDailyPersonalUse, profile._DareDailyMultiUse};

    bool friends = row->DareType == kWithFriends;
    int& used = friends ? profile._DareDailyMultiUse : profile._DareDailyPersonalUse;
    if (stage == stages.end() || stage->_Finished ||
        used >= (friends ? profile._DareMultiMax : profile._DarePersonalMax))
        throw ServerError(kNothingToClaim);
    stage->_Finished = 1;
    ++used;
    int helpers = (request._FriendUserId1 != 0) + (request._FriendUserId2 != 0);
    AddItem(player, kFriendPoints, kPointsAFriend * helpers);
    std::vector<ZVItemList> items;
    for (const auto& [id, quantity, chance] : row->GetItemDataEnumerable())
        if (id > 0 && quantity > 0 && DrawChance() <= chance)
            items.push_back({id, quantity * RewardScale(*row)});
    CountForTasks(context, player, EnumConditionType::CursadeTimes);
    return {profile._DareDailyPersonalUse, profile._DareDailyMultiUse, Give(player, items)._ItemList};
}

static ZVRR_DareGetCanBattleFriend GetHelpers(RequestContext& context, Player& player,
                                              const ZVR_DareGetCanBattleFriend&) {
    ZVRR_DareGetCanBattleFriend answer;
    for (const auto& other : FriendsOf(context.world, player)._DataList)
        answer._DataList.push_back({other._FriendUserId});
    return answer;
}

using Purpose = CursadePacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GET_CURSADE_LIST, GetStages}, {Purpose::GET_CURSADE_REWARD, Finish},
                  {Purpose::GET_SUPPORT_LIST, GetHelpers})
