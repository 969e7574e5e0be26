// What follows a battle, whichever its kind.
#include "battle/flow/BattleReport.h"

#include "battle/BattleKind.h"
#include "battle/flow/BattleManager.h"
#include "battle/screens/WayOn.h"
#include "engine/core/Log.h"
#include "framework/ui/UIManager.h"
#include "social/ranking/GrailSystem.h"

// The player reads why first; then there is nothing left to do on the field.
static Task<> LeaveRefused() {
    constexpr int kPopOpens = 500;  // milliseconds
    co_await Delay(kPopOpens);
    auto reads = [] {
        auto pop = UIManager::Instance()->GetSceneUI("Pop_MessageError");
        return pop && pop->IsActive();
    };
    while (reads()) co_await NextFrameTask();
    GoHome();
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
    int error = co_await Report({status, Narrow(PlayerPower()), Narrow(EnemyPower())});
    if (error != 0) co_return co_await LeaveRefused();
    co_await GameApplication::Instance()->GetSystem<GrailSystem>()->SendGetGrailCountAsync({});
}
