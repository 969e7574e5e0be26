// Battles in the arena: against another player's defence, against those whom nobody plays, and the player's
// own defence, which is only arranged.
#include "battle/BattleKind.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Modes.h"
#include "data/tables/Skills.h"
#include "data/tables/Stages.h"
#include "modes/arena/ArenaSystem.h"
#include "shell/GameSetting.h"

using Battle = BattleSetting;

static Ref<ArenaSystem> Arena() { return System<ArenaSystem>(); }

// ---------------------------------------------------------------- the field

// The first tier of the player's league: all its players fight on the same floor.
static int League() {
    int tier = Battle::UesrArenaRank ? int(Battle::UesrArenaRank->m_Rank) : 0;
    // The whole-number division drops the step within the league: tier 13 gives 12 / 5 * 5 + 1 =
    // 11, and tier 5 gives 1. An unknown tier, or one outside 1 to 20, gives 0.
    return tier >= 1 && tier <= 20 ? (tier - 1) / 5 * 5 + 1 : 0;
}

// Takes the floor from the league's row and puts the opponent's soul stone levels on it. Without a
// row for the league or its stage there is no stage.
static std::shared_ptr<IStageData> Stage() {
    auto league = SelectArenaEnemyinfo(League());
    auto stage = league ? SelectStageInfo(league->StageId) : nullptr;
    if (!stage) return nullptr;
    // An empty list leaves the levels as the stage has them; with several entries the last one
    // counts.
    for (const ZVSoulStoneList& stones : Battle::EnemyArenaSoulStone) {
        stage->SunstoneLv = stones._SunstoneLv;
        stage->CloudstoneLv = stones._CloudstoneLv;
        stage->WindstoneLv = stones._WindstoneLv;
        stage->ThunderstoneLv = stones._ThunderstoneLv;
        stage->RainstoneLv = stones._RainstoneLv;
    }
    return stage;
}

// Builds the opponent's team from what the arena has told about it, each monster with its place on
// the field and the pieces it wears.
static Opponents Defenders() {
    Opponents defenders;
    for (const ZVArenaEnemyMonsterTeamList& enemy : Battle::EnemyArenaMonsters) {
        auto monster = MakeMonster(enemy._MonsterId, enemy._RarityId, enemy._OccupationId, enemy._RoleLevel,
                                   enemy._Star, enemy._Scale, 1);
        // A monster that can't be made is left out, so the team may be smaller than the list.
        if (!monster) continue;
        monster->SelectSkill(enemy._VocationSkillId);
        monster->StrengthenAbilitys(enemy._Strength);
        defenders.push_back({enemy._PointId, monster, WornPieces(enemy._EquipList)});
    }
    return defenders;
}

// The limits depend on the player's tier alone, so the second parameter is not used. Without a
// known rank those of tier 1 apply.
static CheckpointDataAssets::CheckpointData Quota(const CheckpointDataAssets& limits, int) {
    return EntryFor(limits.ArenaDatas, Battle::UesrArenaRank ? int(Battle::UesrArenaRank->m_Rank) : 1);
}

// ---------------------------------------------------------------- the battle

// It costs a chance, and only the key makes its result count.
static Task<bool> TakeKey() {
    Outcome key;
    co_await Arena()->SendArenaGetGameKeyAsync(key.Told());
    co_return key.error == 0;
}

static Task<int> ReportArena(BattleEnd ended) {
    // These numbers go out with the request, so their order matters: 0 for won, 1 for lost, 2 for
    // time over.
    enum { kWon, kLost, kTimeOver };
    bool late = ended.status == BattleResultStatus::TimeOver;
    Answer<ZVRR_ArenaSendAns> answer;
    // EnemyArenaRank must be set by now, as it is read without a check.
    co_await Arena()->SendArenaSendAnsAsync(*Battle::EnemyArenaRank,
                                            ended.Won() ? kWon
                                            : late      ? kTimeOver
                                                        : kLost,
                                            ended.power, ended.enemyPower, answer.Taken());
    // On an error the caller gets the code, and neither the result page nor new opponents follow.
    if (answer.error != 0) co_return answer.error;
    int points = Arena()->LastChange.points;
    // A victory passes item ids and quantities as two lists in the same order, then the points.
    // Defeat and time over share the other page, which gets just the points.
    if (ended.Won())
        co_await BattleResultUIPage::Open({"ArenaVictory",
                                           ColumnOf(answer.data->_DataList, &ZVItemList::_ItemId),
                                           ColumnOf(answer.data->_DataList, &ZVItemList::_Quantity), points});
    else
        co_await BattleResultUIPage::Open({"ArenaFailed", points});
    // Runs after a reported battle whether it was won or not, once the wait for the result page's
    // Open is over.
    co_await Arena()->SendArenaGetEnemyAsync(ArenaSystem::AfterBattle);
    co_return 0;
}

// The arena shows a change of the tier.
static void ReturnToArena() {
    auto [before, after, points] = Arena()->LastChange;
    if (before == after) return GoHome("OpenArenaPage");
    // Both tiers are stored before GoHome, so they are in place when the page with the animation
    // opens.
    GameSetting::ArenaRankkOld = int(before);
    GameSetting::ArenaRankNew = int(after);
    GoHome("OpenArenaPageAnim");
}

// Leaving leads through ReturnToArena, which picks the page by the change of tier. Shortcuts are
// added when the battle was not won.
static void WaysOn(BattleResultUIPage& page, bool won) {
    page.Add({{WayOn::Leave, BattleKind::Now().back.text, "Icon_Back", ReturnToArena}});
    if (!won) page.AddShortcuts();
}

// ---------------------------------------------------------------- the kinds

static const bool declared = [] {
    constexpr int kArena = 603;
    BattleKind kind{
        .name = [] { return Text(kArena); },
        .stage = Stage,
        .soulBalls = false,
        .mayGiveUp = false,
        .team = [] { return ArenaSystem::Team(ArenaSystem::AttackTeam); },
        .saveTeam = [](auto done) { return Arena()->SendArenaTeamSetAsync(ArenaSystem::AttackTeam, done); },
        .quota = Quota,
        .locks = BattleKind::Locks::ArenaTiers,
        .page = "MainPage_ArenaBattle",
        .admit = TakeKey,
        .report = {ReportArena, ArenaPacket::NetSysEvt::Arena_SendAns},
        .back = {1606, "OpenArenaPage"},
        .waysOn = WaysOn};
    BattleKind::Register({Battle::Arena_Virtual}, kind);
    // The order matters: Arena_Virtual has been registered before Defenders is set, so it goes
    // without this source of enemies, while Arena gets it. All else is the same for both.
    kind.enemies = Defenders;
    BattleKind::Register({Battle::Arena}, kind);
    // Arranging the defence takes no key and reports nothing. It reads and saves the defence team,
    // where the two kinds above use the attack team.
    return BattleKind::Register(
        {Battle::Arena_BattleLayout},
        {.stage = Stage,
         .team = [] { return ArenaSystem::Team(ArenaSystem::DefenceTeam); },
         .saveTeam = [](auto done) { return Arena()->SendArenaTeamSetAsync(ArenaSystem::DefenceTeam, done); },
         .quota = Quota,
         .locks = BattleKind::Locks::ArenaTiers,
         .page = "MainPage_BattleLayout"});
}();
