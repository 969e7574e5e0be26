// A battle for a floor of the tower. With a pass the floors follow each other by themselves.
#include "battle/BattleKind.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Modes.h"
#include "economy/ItemSystem.h"
#include "engine/core/Format.h"
#include "modes/tower/TowerSystem.h"
#include "shell/GameSetting.h"

using Battle = BattleSetting;

static Ref<TowerSystem> Tower() { return System<TowerSystem>(); }

static std::string Name() {
    constexpr int kFloor = 421;
    return Format(Text(kFloor), Battle::MagicTowerLayerId);
}
static auto Floor() { return SelectTowerReward(Battle::MagicTowerLayerId, Battle::MagicTowerRewardId); }

// Only the rarest monsters may climb.
static void ExcludeCommon(MonsterList& monsters) {
    constexpr int kHighestRarity = 3;
    // Keeps rarity 3 exactly, not 3 and above: a monster of rarity 2 goes, and so would one of
    // rarity 4.
    std::erase_if(monsters, [](const auto& monster) { return monster->RarityId != kHighestRarity; });
}

// Registered below as the step for the beginning of a battle. The pass is looked up again each
// time against the current time, so one that ran out between two floors stops the automatic climb.
static void ClimbWithPass() {
    constexpr int kPass = 9001;
    auto items = System<ItemSystem>();
    Battle::SetTowerAuto(items->RemoveTime({kPass}, GameSetting::CurrentTime()).has_value());
}

static Task<int> ReportFloor(BattleEnd ended) {
    constexpr int kSeasonOver = 20700;
    // A lost floor sends nothing to the server. The comma waits for the page first and then makes
    // 0 the result, so a defeat does not count as an error.
    if (!ended.Won()) co_return co_await BattleResultUIPage::OpenFailed(), 0;
    Answer<ZVRR_GetTowerReward> answer;
    co_await Tower()->SendTowerGetRewardAsync(Battle::MagicTowerLayerId, Battle::MagicTowerTowerId,
                                              Battle::MagicTowerRewardId, answer.Taken());
    // This one error is dealt with here and turned into 0; other codes go back to the caller
    // without a victory page.
    if (answer.error == kSeasonOver) {
        co_await GameApplication::Instance()->OpenMessageText1Pop(
            "Please go back to the homepage and try again", "Error", "Confirm", false, [] { GoHome(); });
        co_return 0;
    }
    if (answer.error == 0) co_await BattleResultUIPage::OpenVictory(answer.data->_DataList);
    co_return answer.error;
}

// ---------------------------------------------------------------- the next floor

static void StartFloor(int layer) {
    GameApplication::Instance()->StartMagicTowerBattle(layer, Battle::MagicTowerTowerId,
                                                       Battle::MagicTowerRewardId);
}
static void StartNextFloor() { StartFloor(Battle::MagicTowerLayerId + 1); }

static Routine Climb() {
    // The pause leaves the player time to read the result and to act before the next floor starts.
    co_await WaitSeconds(2.4f);
    StartNextFloor();
}

static void WaysOn(BattleResultUIPage& page, bool won) {
    constexpr int kLastFloor = 200, kGoesOn = 2494_text, kStop = 2493_text, kNextFloor = 424_text;
    if (!won) {
        // A defeat ends the automatic climb, so that a lost floor isn't followed by the next one.
        Battle::SetTowerAuto(false);
        return BattleKind::LeadBack(page, won);
    }
    // LayerId is the floor still to be won and rises with the reward, so it passes 200 only after
    // floor 200 itself has been rewarded and stands at 201.
    bool done = User().LayerId > kLastFloor;
    if (!Battle::TowerAuto()) {
        page.Add({WayOn::Home(), WayOn::Back()});
        if (!done) page.Add({{WayOn::GoOn, kNextFloor, "Icon_Onward", StartNextFloor}});
        return;
    }
    // Checked before the routine is started, as there is no floor after the last to climb to.
    if (done) return page.Add({WayOn::Back()});
    page.SetDataNotice({kGoesOn});
    auto climbing = page.StartRoutine(Climb());
    page.Add({{WayOn::GoOn, kStop, "Icon_Pause", [&page, climbing] {
                   Battle::SetTowerAuto(false);
                   page.StopRoutine(climbing);
                   StartNextFloor();
               }}});
}

// Initialising this constant does the registering, so no other code has to call it. The entries
// without arguments read the battle settings when they are called, not now.
static const bool declared = BattleKind::Register(
    {Battle::MagicTower},
    {.name = Name,
     .stage = Floor,
     .enemies = [] { return OpponentsOf(SelectTowerStagetByLayerId(Battle::MagicTowerLayerId)); },
     .team = TowerSystem::Team,
     .saveTeam = [](auto done) { return Tower()->SendTowerSetTeamAsync(done); },
     .exclude = ExcludeCommon,
     .quota = [](const auto& limits, int) { return limits.MagicTowerData; },
     .prizes = [] { return PrizesOf(Floor()); },
     .startsByItself = true,
     .begun = ClimbWithPass,
     .report = {ReportFloor, TowerPacket::NetSysEvt::Tower_Get_Reward},
     .back = {423, "OpenTowerPage"},
     .again = [] { StartFloor(Battle::MagicTowerLayerId); },
     .waysOn = WaysOn});
