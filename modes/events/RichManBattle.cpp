// A battle on an isle of the dice board.
#include "battle/BattleKind.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Stages.h"
#include "modes/events/NewActivitySystem.h"

using Battle = BattleSetting;

// Looked up at each call from the stage id in the battle settings, which must therefore be set
// before the battle is prepared or reported.
static auto Stage() { return SelectNewStageInfo(Battle::RichManActivity.StageId); }

// Sends the outcome, waits for the answer, and opens the result page only when the server has
// accepted it. The rewards are booked by SendRichManBattleAns; this only shows them.
static Task<int> ReportRichMan(BattleEnd ended) {
    enum { kWon, kLost };
    auto events = System<NewActivitySystem>();
    Answer<ZVRR_RichManSendBattleAns> answer;
    co_await events->SendRichManBattleAns(Battle::RichManActivity.NodeId, ended.Won() ? kWon : kLost,
                                          ended.power, ended.enemyPower, answer.Taken());
    // Leaves before the result is stored, so the board's page doesn't see a battle that wasn't
    // accepted.
    if (answer.error != 0) co_return answer.error;
    // Not the numbers sent above: there a win is 0, here it is 1, which leaves 0 for no battle.
    events->RichManBattleResult = ended.Won() ? 1 : 2;
    // The comma makes the coroutine return 0 after the page's wait.
    if (!ended.Won()) co_return co_await BattleResultUIPage::OpenFailed(), 0;
    auto items = Filled(Stage()->GetItemDataEnumerable());
    co_await BattleResultUIPage::Open(
        {"Victory", ColumnOf(items, &RewardItem::ItemId), ColumnOf(items, &RewardItem::ItemQuantity)});
    co_return 0;
}

// The variable exists so that the registration runs while the program's statics are set up.
static const bool declared = BattleKind::Register(
    {Battle::Activity_RichMan},
    {.name =
         [] {
             constexpr int kDiceBoard = 40115;
             return Text(kDiceBoard);
         },
     .stage = Stage,
     .enemies = [] { return OpponentsOf(SelectNewStageEnemy(Battle::RichManActivity.StageId)); },
     .locks = BattleKind::Locks::None,
     .prizes = [] { return PrizesOf(Stage()); },
     .leave = [] { GoHome(); },
     .report = {ReportRichMan, RichManPacket::NetSysEvt::BattleAns},
     .back = {40106, "OpenActivityRichMan"}});
