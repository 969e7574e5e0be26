// A battle of the crusade, alone or with the monsters of friends.
#include "battle/BattleKind.h"
#include "data/tables/Modes.h"
#include "modes/crusade/CursadeSystem.h"

using Battle = BattleSetting;

static BattlePrizes Prizes() {
    constexpr int kCertain = 10'000;
    BattlePrizes prizes;
    if (auto row = SelectDareReward(Battle::StageId))
        for (const auto& [id, quantity, chance] : row->GetItemDataEnumerable())
            prizes.push_back({{id, quantity}, chance >= kCertain});
    return prizes;
}

static Task<int> ReportCrusade(BattleEnd ended) {
    enum { kWon = 1, kLost };
    auto crusade = System<CursadeSystem>();
    Outcome outcome;
    co_await crusade->GetCursadeRewardRequest(Battle::StageId, ended.Won() ? kWon : kLost,
                                              Battle::FriendUserId1, Battle::FriendUserId2, outcome.Told());
    // Who has helped can't do so again today.
    if (outcome.error == 0 && ended.Won() && Battle::StageType == Battle::Cursade_Multi)
        crusade->GetCanHelpFriendList(false);
    co_return outcome.error;
}

static void Again() {
    GameApplication::Instance()->StartBattle(Battle::StageId, Battle::StageType, Battle::FriendUserId1,
                                             Battle::FriendUserId2, Battle::FriendName1, Battle::FriendName2,
                                             Battle::SupportMonster1, Battle::SupportMonster2);
}

static const bool declared =
    BattleKind::Register({Battle::Cursade, Battle::Cursade_Multi},
                         {.name = [] { return DataText("CURSADE_TITLE_", Battle::StageId); },
                          .prizes = Prizes,
                          .report = {ReportCrusade, CursadePacket::NetSysEvt::GET_CURSADE_REWARD},
                          .back = {290, "OpenCursadePage"},
                          .again = Again});
