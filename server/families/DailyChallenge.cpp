// The daily challenge: the table names a stage for each half of a weekday, which can be cleared once.
#include "data/tables/Modes.h"
#include "net/packets/DailyChallengePacket.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/GameServer.h"

// The last half day that the player has cleared, counted since year 1.
struct ClearedChallenge {
    int64_t _HalfDay = 0;
    WIRE(ClearedChallenge, plain(_HalfDay))
};
WIRE_RECORDS(ClearedChallenge)

static constexpr int64_t kHalfDay = 12 * TimeSpan::kHour;

static int StageOf(int64_t halfDay) {
    DateTime time(halfDay * kHalfDay);
    auto row = SelectDailyChallenge(time.DayOfWeek() == 0 ? 7 : time.DayOfWeek());
    if (!row) throw ServerError(kServerFailed);
    return time.Hour() < 12 ? row->StageAMId : row->StagePMId;
}

static ZVRR_DailyChallengeGetData GetData(Player& player, const ZVR_DailyChallengeGetData&) {
    int64_t now = DateTime::Now().Ticks() / kHalfDay;
    ZVRR_DailyChallengeGetData answer;
    answer._StageId = StageOf(now);
    answer._Status = player.Part<ClearedChallenge>()._HalfDay == now;
    return answer;
}

// A battle may end in the next half day, but counts for the one in which it began.
static ZVRR_DailyChallengeGetReward Win(Player& player, const ZVR_DailyChallengeGetReward& request) {
    auto day = DateTime::TryParseExact(request._CompleteDay, "yyyy/MM/dd");
    if (!day) throw ServerError(kBadRequest);
    int64_t now = DateTime::Now().Ticks() / kHalfDay,
            fought = day->Ticks() / kHalfDay + (request._CompleteTime == 2);
    int64_t& cleared = player.Part<ClearedChallenge>()._HalfDay;
    if (fought <= cleared || fought > now || fought < now - 1 || request._StageId != StageOf(fought))
        throw ServerError(kNothingToClaim);
    cleared = fought;
    BringGrail(player);

    auto stage = SelectDailyChallengeStage(request._StageId);
    if (!stage) throw ServerError(kServerFailed);
    bool bonus = EarnsBonus(*stage, request._FPMT, request._StageAp);
    auto gifts =
        Give(player, ItemsOf(bonus ? stage->GetAllItemDataEnumerable() : stage->GetItemDataEnumerable()));
    return {bonus, gifts._ItemList, gifts._MonsterList, gifts._MonsterEquipList};
}

using Purpose = DailyChallengePacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::DailyChallenge_Get_Data, GetData},
                  {Purpose::DailyChallenge_Get_Reward, Win, BattleBehind(dailyChallengeUnLockLv)})
