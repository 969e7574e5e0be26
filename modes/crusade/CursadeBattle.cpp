// A battle of the crusade, alone or with the monsters of friends.
#include "battle/BattleKind.h"
#include "battle/screens/WayOn.h"
#include "data/RewardScale.h"
#include "data/tables/Modes.h"
#include "modes/crusade/CursadeSystem.h"

using Battle = BattleSetting;

static BattlePrizes Prizes() {
    constexpr int kCertain = 10'000;
    BattlePrizes prizes;
    auto row = SelectDareReward(Battle::StageId);
    if (!row) return prizes;
    int scale = RewardScale(*row, GameSetting::CurrentTime());
    for (const auto& [id, quantity, chance] : row->GetItemDataEnumerable())
        prizes.push_back({{id, quantity * scale}, chance >= kCertain});
    return prizes;
}

static Task<int> ReportCrusade(BattleEnd ended) {
    enum { kWon = 1, kLost };
    Outcome outcome;
    co_await System<CursadeSystem>()->GetCursadeRewardRequest(Battle::StageId, ended.Won() ? kWon : kLost,
                                                              Battle::FriendUserId1, Battle::FriendUserId2,
                                                              outcome.Told());
    co_return outcome.error;
}

static void Again() {
    GameApplication::Instance()->StartBattle(Battle::StageId, Battle::StageType, Battle::FriendUserId1,
                                             Battle::FriendUserId2, Battle::FriendName1, Battle::FriendName2,
                                             Battle::SupportMonster1, Battle::SupportMonster2);
}

// At noon and at midnight others are dealt. The server takes the time at which it is asked for that of the
// battle: what is doubled then stays so, however long the fight takes.
static Task<bool> IsStillDealt() {
    constexpr int kNote = 21515, kChooseAgain = 283;
    auto crusade = System<CursadeSystem>();
    if (crusade->bReGetStageList) co_return co_await TurnBack(kNote, kChooseAgain);
    if (!co_await crusade->GetCursadeStageList(true)) co_return false;
    co_return crusade->IsDealt(Battle::StageId) || co_await TurnBack(kNote, kChooseAgain);
}

static const bool declared =
    BattleKind::Register({Battle::Cursade, Battle::Cursade_Multi},
                         {.name = [] { return DataText("CURSADE_TITLE_", Battle::StageId); },
                          .prizes = Prizes,
                          .admit = IsStillDealt,
                          .report = {ReportCrusade, CursadePacket::NetSysEvt::GET_CURSADE_REWARD},
                          .back = {290, "OpenCursadePage"},
                          .again = Again});
