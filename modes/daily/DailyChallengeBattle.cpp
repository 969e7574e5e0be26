// The battle of the half day.
#include "battle/BattleKind.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Modes.h"
#include "modes/daily/DailyChallengeSystem.h"
#include "shell/GameSetting.h"

using Battle = BattleSetting;

static std::string Name() { return DailyChallengeSystem::NameAt(Battle::DailyChallenge.LastDateTime); }
static auto Stage() { return SelectDailyChallengeStage(Battle::DailyChallenge.StageId); }

// A lost battle shows the failure page and returns 0 without sending a report. For a win, an error
// code goes back to the caller before answer.data is read or the victory page opens, so a refused
// report shows no rewards.
static Task<int> ReportChallenge(BattleEnd ended) {
    if (!ended.Won()) co_return co_await BattleResultUIPage::OpenFailed(), 0;
    auto [stageId, time] = Battle::DailyChallenge;
    Answer<ZVRR_DailyChallengeGetReward> answer;
    co_await System<DailyChallengeSystem>()->SendArenaGetRewardAsync(stageId, time, ended.power,
                                                                     ended.enemyPower, answer.Taken());
    if (answer.error != 0) co_return answer.error;
    int bonus = answer.data->_BounsReward;
    auto items = Filled(bonus == 1 ? Stage()->GetAllItemDataEnumerable() : Stage()->GetItemDataEnumerable());
    co_await BattleResultUIPage::Open({"DailyChallengeVictory", ColumnOf(items, &RewardItem::ItemId),
                                       ColumnOf(items, &RewardItem::ItemQuantity), bonus});
    co_return 0;
}

// It can still be won in the next half day, but not later.
static Task<bool> IsStillOpen() {
    constexpr int64_t kHalfDay = TimeSpan::kDay / 2;
    constexpr int kNewDay = 262, kAfresh = 261;
    // Times are compared as whole half days since tick 0, by integer division. A battle begun in
    // half day 1460 is still admitted in 1461; from 1462 on, the answer of TurnBack decides.
    int64_t now = GameSetting::CurrentTime().Ticks(), begun = Battle::DailyChallenge.LastDateTime.Ticks();
    co_return now / kHalfDay <= begun / kHalfDay + 1 || co_await TurnBack(kNewDay, kAfresh);
}

// Starts from the stage and time stored with the battle, not from the system's present ones, which
// change when a new half day is set.
static void Again() {
    auto [stageId, time] = Battle::DailyChallenge;
    GameApplication::Instance()->StartDailyChallengeBattle(stageId, time);
}

// Registration happens while this constant is initialised, before a battle has been set up. Name,
// Stage and the lambdas are therefore passed as functions that read Battle::DailyChallenge when
// they are called.
static const bool declared = BattleKind::Register(
    {Battle::Daily_Challenge},
    {.name = Name,
     .stage = Stage,
     .enemies =
         [] { return OpponentsOf(SelectDailyChallengeEnemyByStageId(Battle::DailyChallenge.StageId)); },
     .quota = &CheckpointDataAssets::HellMainLine,
     .prizes = [] { return PrizesOf(Stage()); },
     .bonus = Stage,
     .bonusText = "DAILYCHALLENGE_STAGEBONUS_NAME_",
     .bonusInFormation = false,
     .admit = IsStillOpen,
     .report = {ReportChallenge, DailyChallengePacket::NetSysEvt::DailyChallenge_Get_Reward},
     .back = {60200, "OpenBattleListPage"},
     .again = Again});
