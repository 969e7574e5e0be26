// What follows a battle, whichever its kind.
#include "battle/flow/BattleReport.h"

#include "battle/BattleKind.h"
#include "battle/flow/BattleManager.h"
#include "battle/flow/UntoldBattle.h"
#include "battle/screens/WayOn.h"
#include "engine/core/Log.h"
#include "engine/core/Number.h"
#include "framework/ui/UIManager.h"
#include "social/ranking/GrailSystem.h"

static Task<> PlayerReadsWhy() {
    constexpr int kPopOpens = 500;  // milliseconds
    co_await Delay(kPopOpens);
    auto reads = [] {
        auto pop = UIManager::Instance()->GetSceneUI("Pop_MessageError");
        return pop && pop->IsActive();
    };
    while (reads()) co_await NextFrameTask();
}

// What was won isn't lost because the server has failed.
static Task<bool> WantsToTellAgain() {
    constexpr int kNotSaved = 61352, kTitle = 125, kGiveUp = 522, kTryAgain = 9954;
    TaskCompletionSource<bool> answer;
    co_await GameApplication::Instance()->OpenMessageText2Pop(
        Text(kNotSaved), Text(kTitle), Text(kGiveUp), Text(kTryAgain), false,
        [answer] { answer.SetResult(false); }, [answer] { answer.SetResult(true); });
    co_return co_await answer.GetTask();
}

// Whatever fails on the way, the player must not stay on the field.
static Task<int> Report(BattleEnd ended) {
    try {
        co_return co_await BattleKind::Now().report(ended);
    } catch (...) {
        LogError("the battle's outcome: " + MessageOf(std::current_exception()));
    }
    GameApplication::Instance()->ShowPacketError(kUselessAnswerCode);
    co_return kUselessAnswerCode;
}

Task<> BattleManager::BattleResult(BattleResultStatus status) {
    BattleEnd ended{status, Narrow(PlayerPower()), Narrow(EnemyPower())};
    int error = 0;
    UntoldBattle untold(BattleKind::Now().report);
    do {
        error = co_await Report(ended);
        if (!CanBeToldAgain(error)) UntoldBattle::Forget();
        if (error != 0) co_await PlayerReadsWhy();
    } while (CanBeToldAgain(error) && co_await WantsToTellAgain());
    UntoldBattle::Forget();
    if (error != 0) co_return GoHome();  // there is nothing left to do on the field
    co_await System<GrailSystem>()->SendGetGrailCountAsync({});
}
