// The altars. Each offers five stages a day, to be won in their order; a lost one ends the day's run. Who
// wins them all finds harder ones the next day.
#include <span>

#include "data/CheckpointDataAssets.h"
#include "data/tables/Growth.h"
#include "data/tables/Modes.h"
#include "data/tables/Monsters.h"
#include "data/tables/Shop.h"
#include "net/packets/AltarPacket.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/GameServer.h"
#include "server/Teams.h"

WIRE_RECORDS(AltarTeams)

static constexpr int kTeams = 5;

static int Quota(const CheckpointDataAssets& limits, RequestContext&, Player&) {
    return limits.AltarData.Capacity();
}
static ZVRR_AltarTeamSet SetTeam(Player& player, const ZVR_AltarTeamSet& request) {
    // The request replaces the stored team as a whole; nothing of the former one is merged in.
    TeamOf<AltarTeams>(player, request._AltarType, kTeams) = request;
    return {};
}
// Without whoever has become something since that the door doesn't admit.
static ZVRR_AltarTeamGet GetTeam(Player& player, const ZVR_AltarTeamGet& request) {
    // This is a reference to the stored team, so whoever is struck out below is gone from it for
    // good, not just from this answer.
    auto& team = TeamOf<AltarTeams>(player, request._AltarType, kTeams)._DataList;
    auto door = SelectAltarDefine(request._AltarType);
    // It goes through the player's monsters rather than the members, since the occupation is read
    // from the monster. One whose occupation has no arms is tested as 0, and without a row for the
    // door nobody is struck out.
    for (const auto& monster : player.Part<ZVRR_MonsterList>()._DataList)
        if (door && !door->Admits(SelectOccupationBaseConvertArms(monster._OccupationId).value_or(0)))
            std::erase_if(team, [&](auto& member) { return member._SequenceId == monster._SequenceId; });
    return {team};
}

// ---------------------------------------------------------------- stages

static constexpr size_t kRun = 5;  // stages of an altar's day

using enum AltarPacket::AltarStageStatus;
static AltarPacket::AltarStageStatus StatusOf(const ZVAltarList& stage) {
    return AltarPacket::AltarStageStatus(stage._Status);
}

// Days are kept and compared as this text, so a stage belongs to today only if its text is exactly
// the same.
static std::string DayOf(DateTime time) { return time.ToString("yyyy/MM/dd"); }

// The stages of an altar have numbers of their own thousand: those of wind and thunder have changed places.
static int FirstStage(int altarType) { return 1000 * std::array{1, 2, 4, 3, 5}.at(size_t(altarType - 1)); }

// The five of an altar.
static std::span<ZVAltarList> RunOf(std::vector<ZVAltarList>& stages, int altarType) {
    // The altars' fives lie one after another: altar 1 has indexes 0 to 4, altar 3 has 10 to 14.
    // The type must be 1 to 5 and the list must already hold all 25, for nothing is checked here.
    return std::span(stages).subspan(kRun * size_t(altarType - 1), kRun);
}
static bool Complete(std::span<const ZVAltarList> run) {
    return std::ranges::all_of(run, [](auto& stage) { return StatusOf(stage) == Success; });
}
static bool Lost(std::span<const ZVAltarList> run) {
    return std::ranges::any_of(run, [](auto& stage) { return StatusOf(stage) == Failed; });
}

// Replaces an altar's five with fresh ones. The old run decides how hard they are, so it must
// still be in place when this is called.
static void Deal(std::vector<ZVAltarList>& stages, int altarType) {
    constexpr int kGrades = 30;
    auto run = RunOf(stages, altarType);
    // The grade isn't stored by itself but read back from the first stage's number: 4006 at altar
    // 3, whose numbers start from 4000, gives 6. The number 0 means that nothing was dealt yet,
    // and starts at 1.
    int grade = run[0]._AltarId ? run[0]._AltarId - FirstStage(altarType) : 1;
    // A run won moves on by five grades, 1 to 6 for instance. The limit is 26, so that the fifth
    // stage is at most grade 30; who wins that run gets the same grades again. Any other run keeps
    // its grade.
    if (Complete(run)) grade = std::min(grade + int(kRun), kGrades - int(kRun) + 1);
    int order = 0;
    for (ZVAltarList& stage : run) {
        // With altar 1 at grade 6 this gives the stages 1006 to 1010 in the orders 1 to 5. It
        // overwrites what the grade was read from, so the grade has to be settled before the loop.
        stage = {FirstStage(altarType) + grade + order, altarType, order + 1, int(NotInvolved),
                 DayOf(DateTime::Now())};
        ++order;
    }
}

// Gives today's stages and deals them anew on the first call of a day. Later calls that day return
// the stored list as it is, with its results.
static std::vector<ZVAltarList>& StagesOf(Player& player) {
    auto& stages = player.Part<ZVRR_GetAltarStageList>()._DataList;
    // The first stage's day speaks for the whole list.
    if (!stages.empty() && stages.front()._ActiveDay == DayOf(DateTime::Now())) return stages;
    // The list is resized, not cleared, because Deal reads the grade and the results from
    // yesterday's stages. For a new player it makes room for all 25.
    stages.resize(kRun * kTeams);
    for (int altarType = 1; altarType <= kTeams; ++altarType) Deal(stages, altarType);
    return stages;
}

static ZVRR_GetAltarStageList GetStages(Player& player, const ZVR_GetAltarStageList&) {
    return {StagesOf(player)};
}

// Those that a battle was fought for. It may have been paused over midnight.
static std::vector<ZVAltarList>& StagesOf(Player& player, const std::string& day) {
    auto& stages = player.Part<ZVRR_GetAltarStageList>()._DataList;
    // After midnight the old day's list still answers to its battle, as long as nothing has dealt
    // new stages in the meantime. Otherwise today's list is returned, and Finish refuses it
    // because the days differ.
    bool theirs = !stages.empty() && stages.front()._ActiveDay == day;
    return theirs ? stages : StagesOf(player);
}

// The next one of its altar that is still to be fought.
static ZVAltarList& NextStage(std::vector<ZVAltarList>& stages, int altarId) {
    for (int altarType = 1; altarType <= kTeams; ++altarType) {
        auto run = RunOf(stages, altarType);
        // The first stage not yet fought is the only one that counts, which keeps the order: after
        // 1001 is won, 1002 is accepted and 1003 is not.
        auto next = std::ranges::find(run, NotInvolved, StatusOf);
        if (next != run.end() && next->_AltarId == altarId && !Lost(run)) return *next;
    }
    throw ServerError(kNothingToClaim);
}

static ZVRR_GetAltarReward Finish(Player& player, const ZVR_GetAltarReward& request) {
    auto& stage = NextStage(StagesOf(player, request._ActiveDay), request._AltarId);
    auto row = SelectAltarReward(request._AltarId);
    // These checks come before the stage is marked, so a refused request changes no result.
    if (!row || request._ActiveDay != stage._ActiveDay) throw ServerError(kNothingToClaim);
    using Result = AltarPacket::AltarStageResult;
    bool won = Result(request._Ans) == Result::Success;
    // The mark also keeps a reward from being given twice: NextStage no longer finds this stage,
    // and a lost one closes the rest of its run.
    stage._Status = int(won ? Success : Failed);
    if (!won) return {};
    BringGrail(player);
    return {Give(player, ItemsOf(row->GetItemDataEnumerable()))._ItemList};
}

// For a candle of the altar, once its run has ended. One that still burns takes none.
static ZVRR_GetAltarStageRefresh Relight(Player& player, const ZVR_GetAltarStageRefresh& request) {
    using Result = AltarPacket::AltarStageRefreshResult;
    // In the order of the altar types, so the third altar takes 1059 and the fourth 1058.
    constexpr std::array kCandles = {1056, 1057, 1059, 1058, 1060};
    if (request._AltarType < 1 || request._AltarType > kTeams) throw ServerError(kBadRequest);
    auto& stages = StagesOf(player);
    auto run = RunOf(stages, request._AltarType);
    // The refusal is an answer with the unchanged stages, not an error, and comes before a candle
    // is taken.
    if (!Lost(run) && !Complete(run)) return {stages, int(Result::Failed)};
    TakeItem(player, kCandles[size_t(request._AltarType - 1)], 1);
    // What comes next depends on how the run ended: after a loss the same five grades, after five
    // victories those five grades higher, on the same day.
    Deal(stages, request._AltarType);
    return {stages, int(Result::Success)};
}

// ---------------------------------------------------------------- stones

static ZVSoulStoneList& StonesOf(Player& player) {
    auto& stones = player.Part<ZVRR_GetSoulStoneList>()._DataList;
    // A player has a single record for all five stones, made when it is first asked for.
    if (stones.empty()) stones.emplace_back();
    return stones.front();
}
static ZVRR_GetSoulStoneList GetStones(Player& player, const ZVR_GetSoulStoneList&) {
    return {{StonesOf(player)}};
}

// Luck and stones are gone either way.
static ZVRR_UpGradeSoulStone Upgrade(Player& player, const ZVR_UpGradeSoulStone& request) {
    constexpr int kMostLevel = 50, kClover = 709, kCertain = 10'000;
    constexpr std::array kStones = {1051, 1052, 1054, 1053, 1055};
    constexpr std::array kLevels = {&ZVSoulStoneList::_SunstoneLv, &ZVSoulStoneList::_CloudstoneLv,
                                    &ZVSoulStoneList::_WindstoneLv, &ZVSoulStoneList::_ThunderstoneLv,
                                    &ZVSoulStoneList::_RainstoneLv};
    if (request._StoneId < 1 || request._StoneId > kTeams || request._Quantity < 0)
        throw ServerError(kBadRequest);
    size_t stone = size_t(request._StoneId - 1);
    // A reference into the player's record, picked by the stone's number, so raising it below
    // changes what is kept.
    int& level = StonesOf(player).*kLevels[stone];
    auto row = SelectSoulStone(request._StoneId, level);
    // The client must name the level it sees. A repeated request for an upgrade that has already
    // worked names the old level and is refused before it costs anything.
    if (!row || level >= kMostLevel || level != request._StoneLevel) throw ServerError(kBadRequest);
    // Both costs are taken before the draw, so its outcome can't change them.
    TakeItem(player, kStones[stone], row->UpgradeQuantity);
    TakeItem(player, kClover, request._Quantity);
    auto luck = SelectLuckyBoost(kClover);
    // Chances are fractions of 1, and every clover adds its share. A chance of 0.25 with two
    // clovers at 0.05 each makes 0.35, so draws up to 3500 succeed. Rounding matters, as the float
    // product may lie just below the whole number.
    float chance = row->ShowChance + (luck ? luck->IncreaseChance * float(request._Quantity) : 0);
    bool works = DrawChance() <= std::lround(chance * kCertain);
    if (works) ++level;
    using Result = AltarPacket::SoulStoneUpgradeResult;
    // The levels go back in either case, so the client sees the old one after a failure.
    return {int(works ? Result::Success : Result::Failed), {StonesOf(player)}};
}

using Purpose = AltarPacket::NetSysEvt;
// The quota applies to storing a team, not to reading one.
SERVER_OPERATIONS({Purpose::GetAltarStageList, GetStages},
                  {Purpose::GetAltarReward, Finish, BattleBehind(AltarUnLockLv)},
                  {Purpose::GetAltarStageRefresh, Relight},
                  {Purpose::AltarTeamSet, SetTeam, {.quota = Quota}}, {Purpose::AltarTeamGet, GetTeam},
                  {Purpose::GetSoulStoneList, GetStones}, {Purpose::UpgradeSoulStone, Upgrade})
