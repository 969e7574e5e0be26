/*
 * Keeps track of which daily stage is on offer and whether it has been cleared. The stage comes
 * either from the server's answer or, when OnTimeUpdate fires, from the table row of the weekday.
 * Both ways end in SetStage, which stamps the time and makes the data ready. A reported win marks
 * the stage as cleared and books its rewards.
 */
#include "modes/daily/DailyChallengeSystem.h"

#include "data/tables/Modes.h"
#include "economy/ItemSystem.h"
#include "shell/GameSetting.h"

std::vector<LoginLoad> DailyChallengeSystem::LoginLoads() {
    return {{33, 1, [this] { return SendArenaGetDataAsync({}); }}};
}

void DailyChallengeSystem::Initialize() {
    GameApplication::Instance()->OnTimeUpdate.Add(this, &DailyChallengeSystem::ReLoadDailyChallengeData);
}

static bool IsMorning(DateTime time) { return time.Hour() < 12; }

std::string DailyChallengeSystem::NameAt(DateTime time) {
    constexpr int kMorning = 2487, kAfternoon = 2491;
    return Text(IsMorning(time) ? kMorning : kAfternoon);
}

Task<bool> DailyChallengeSystem::SendArenaGetDataAsync(Done callback) {
    _ready = false;  // until a good answer comes
    auto apply = [this](const ZVRR_DailyChallengeGetData& answer) {
        SetStage(answer._StageId, StageStatus(answer._Status));
    };
    return _dailyChallengePacket.SendDailyChallengeGetDataAsync(Receive<ZVRR_DailyChallengeGetData>(
        apply, std::move(callback), PacketError(DailyChallengePacket::NetSysEvt::DailyChallenge_Get_Data)));
}

// The rewards are booked whatever stage is current by then. If stage 12 is reported after stage 13
// has been set, its items still arrive and 13 stays uncleared.
Task<bool> DailyChallengeSystem::SendArenaGetRewardAsync(
    int stageId, DateTime time, int fpmt, int stageAp,
    PacketCallback<ZVRR_DailyChallengeGetReward> callback) {
    auto apply = [this, stageId](const ZVRR_DailyChallengeGetReward& answer) {
        if (stageId == _stageId) _stageStatus = StageStatus::Clearance;  // not that of the next half day
        System<ItemSystem>()->ReceiveRewards(answer.Rewards());
    };
    return _dailyChallengePacket.SendDailyChallengeGetRewardAsync(
        stageId, time.Ticks(), fpmt, stageAp,
        Receive<ZVRR_DailyChallengeGetReward>(
            apply, std::move(callback),
            PacketError(DailyChallengePacket::NetSysEvt::DailyChallenge_Get_Reward)));
}

void DailyChallengeSystem::ReLoadDailyChallengeData() {
    DateTime now = GameSetting::CurrentTime();
    // A DayOfWeek of 0 is looked up as 7, so the rows run from 1 to 7. At 11:59 the row's
    // StageAMId is taken, at 12:00 its StagePMId. The status starts again as Not_Clearance, so a
    // call within a cleared half day would forget the clearance.
    int weekId = now.DayOfWeek() == 0 ? 7 : now.DayOfWeek();
    auto row = SelectDailyChallenge(weekId);
    if (row) return SetStage(IsMorning(now) ? row->StageAMId : row->StagePMId, StageStatus::Not_Clearance);
    _ready = false;
    ZVDebugMsg::CustomLogWarn("梅日挑戰表無該星期資料");
}

void DailyChallengeSystem::SetStage(int stageId, StageStatus status) {
    _stageId = stageId;
    _stageStatus = status;
    _lastDateTime = GameSetting::CurrentTime();
    _ready = true;
}
