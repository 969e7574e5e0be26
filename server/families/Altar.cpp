// The altars. Each offers five stages a day, to be won in their order; a lost one ends the day's run. Who
// wins them all finds harder ones the next day.
#include "data/tables/Modes.h"
#include "net/packets/AltarPacket.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/Errands.h"
#include "server/GameServer.h"

// The team of each altar, as it was sent.
struct AltarTeams {
    std::vector<ZVR_AltarTeamSet> _Teams;
    WIRE(AltarTeams, plain(_Teams))
};
WIRE_RECORDS(AltarTeams)

static constexpr int kTeams = 5;

static ZVRR_AltarTeamSet SetTeam(Player& player, const ZVR_AltarTeamSet& request) {
    RefuseAway(player, request._DataList);
    TeamOf<AltarTeams>(player, request._AltarType, kTeams) = request;
    return {};
}
static ZVRR_AltarTeamGet GetTeam(Player& player, const ZVR_AltarTeamGet& request) {
    return {TeamOf<AltarTeams>(player, request._AltarType, kTeams)._DataList};
}

// ---------------------------------------------------------------- stages

enum { kLost, kWon, kNotTried };
static constexpr size_t kRun = 5;  // stages of an altar's day

// The stages of an altar have numbers of their own thousand: those of wind and thunder have changed places.
static int FirstStage(int altarType) { return 1000 * std::array{1, 2, 4, 3, 5}.at(size_t(altarType - 1)); }

static void Deal(std::vector<ZVAltarList>& stages, int altarType, const std::string& today) {
    constexpr int kGrades = 30;
    int grade = 1;
    size_t first = kRun * size_t(altarType - 1);
    if (first < stages.size()) {
        bool complete = std::all_of(stages.begin() + first, stages.begin() + first + kRun,
                                    [](const ZVAltarList& stage) { return stage._Status == kWon; });
        grade = stages[first]._AltarId - FirstStage(altarType);
        if (complete) grade = std::min(grade + int(kRun), kGrades - int(kRun) + 1);
    } else {
        stages.resize(first + kRun);
    }
    for (int i = 0; i < int(kRun); ++i)
        stages[first + size_t(i)] = {FirstStage(altarType) + grade + i, altarType, i + 1, kNotTried, today};
}

static std::vector<ZVAltarList>& StagesOf(Player& player) {
    auto& stages = player.Part<ZVRR_GetAltarStageList>()._DataList;
    std::string today = DateTime::Now().ToString("yyyy/MM/dd");
    if (stages.empty() || stages.front()._ActiveDay != today)
        for (int altarType = 1; altarType <= kTeams; ++altarType) Deal(stages, altarType, today);
    return stages;
}

static ZVRR_GetAltarStageList GetStages(Player& player, const ZVR_GetAltarStageList&) {
    return {StagesOf(player)};
}

// The next one of its altar that is still to be fought.
static ZVAltarList& NextStage(std::vector<ZVAltarList>& stages, int altarId) {
    for (size_t first = 0; first < stages.size(); first += kRun)
        for (size_t i = first; i < first + kRun && stages[i]._Status != kLost; ++i)
            if (stages[i]._Status == kNotTried) {
                if (stages[i]._AltarId == altarId) return stages[i];
                break;
            }
    throw ServerError(kNothingToClaim);
}

static ZVRR_GetAltarReward Finish(Player& player, const ZVR_GetAltarReward& request) {
    auto& stage = NextStage(StagesOf(player), request._AltarId);
    auto row = SelectAltarReward(request._AltarId);
    if (!row || request._ActiveDay != stage._ActiveDay) throw ServerError(kNothingToClaim);
    stage._Status = request._Ans == kWon ? kWon : kLost;
    if (stage._Status == kLost) return {};
    return {Give(player, ItemsOf(row->GetItemDataEnumerable()))._ItemList};
}

// ---------------------------------------------------------------- stones

// Nobody has polished a stone yet.
static ZVRR_GetSoulStoneList GetStones(Player&, const ZVR_GetSoulStoneList&) { return {{ZVSoulStoneList{}}}; }

using Purpose = AltarPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetAltarStageList, GetStages}, {Purpose::GetAltarReward, Finish},
                  {Purpose::AltarTeamSet, SetTeam}, {Purpose::AltarTeamGet, GetTeam},
                  {Purpose::GetSoulStoneList, GetStones})
