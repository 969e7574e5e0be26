// A battle for materials. The server counts the day's battles, and gives each a key.
#include "battle/BattleKind.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/RewardScale.h"
#include "data/tables/Modes.h"
#include "modes/material/ActionSystem.h"

using Battle = BattleSetting;

static Ref<ActionSystem> Stages() { return System<ActionSystem>(); }

static BattlePrizes Prizes() {
    // The row must exist for the current action id, as it is dereferenced below. The scale is that
    // of the moment of the call, so amounts differ inside and outside of the doubled hours.
    auto row = SelectMaterialActive(Battle::ActionId);
    BattlePrizes prizes = PrizesOf(row);
    for (auto& prize : prizes) prize.item.ItemQuantity *= RewardScale(*row, GameSetting::CurrentTime());
    return prizes;
}

// At midnight others open.
static Task<bool> TakeKey() {
    constexpr int kNewDay = 262, kAfresh = 261;
    auto stage = Stages()->GetActivityData(Battle::ActionId);
    if (!stage || !stage->IsOpen(GameSetting::CurrentTime())) co_return co_await TurnBack(kNewDay, kAfresh);
    Answer<ZVRR_StageGetMaterialGameKey> answer;
    co_await ActionMenuPacket().GetMaterialGameKey(Battle::ActionId, answer.Taken(), true);
    // Without data there is no key, and false tells that the battle is not admitted.
    if (!answer.data) {
        ZVDebugMsg::CustomLogWarn(Format("AD重置挑戰次數取得錯誤 錯誤碼:{0}", answer.error));
        co_return false;
    }
    // The service keeps the key until the reward has been claimed with it; the server's count
    // corrects the stage at the same time.
    Stages()->MaterialStageGameKey = answer.data->_StageGUID;
    Stages()->SetCanBattleTimes(Battle::ActionId, answer.data->_DailyUse);
    co_return true;
}

static Task<int> ReportMaterial(BattleEnd ended) {
    // A lost battle claims nothing: the failure screen is shown and the comma yields 0, for no
    // error.
    if (!ended.Won()) co_return co_await BattleResultUIPage::OpenFailed(), 0;
    Outcome outcome;
    co_await Stages()->SendSuccesGetMaterialReward(Battle::ActionId, outcome.Told());
    // A win that the server has confirmed makes the stage clearable at once, without asking for
    // the win list.
    if (outcome.error == 0) Stages()->AddCanClearance(Battle::ActionId);
    co_return outcome.error;
}

static void Again() {
    GameApplication::Instance()->StartBattle(Battle::StageId, Battle::Material, Battle::ActionId);
}

static void WaysOn(BattleResultUIPage& page, bool won) {
    page.Add({won ? WayOn::Back() : WayOn::Home()});
    if (!won) page.AddShortcuts();
    auto stage = Stages()->GetActivityData(Battle::ActionId);
    // Another round is offered after a defeat too, provided the stage is still held and has a
    // battle left.
    if (stage && stage->CanChallegeTimes >= 1) page.Add({WayOn::Again(Again)});
}

// Initialising this constant registers the functions above for material battles.
static const bool declared = BattleKind::Register(
    {Battle::Material}, {.name = [] { return DataText("ACTIVEMATERIAL_NAME_", Battle::ActionId); },
                         .prizes = Prizes,
                         .admit = TakeKey,
                         .report = {ReportMaterial, ActionMenuPacket::NetSysEvt::GetMaterialReward},
                         .back = {1605, "OpenActionPage"},
                         .waysOn = WaysOn});
