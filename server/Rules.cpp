/*
 * Decides whether a request may run, raising ServerError at the first rule that it breaks. Enforce
 * asks for the stage, then the teams, then the pace. Teams are found through the request's own
 * field descriptions, so a new kind of request needs no code here. The pace is kept in a part of
 * the player, one time for each limited kind of action.
 */
#include "server/Rules.h"

#include "data/CheckpointDataAssets.h"
#include "engine/core/DateTime.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
#include "server/GameServer.h"

// ---------------------------------------------------------------- how often

// When the player may again do as much at once as anybody, in ticks.
struct Paces {
    int64_t _Battles = 0, _ChatLines = 0;
    WIRE(Paces, property(_Battles), property(_ChatLines))
};
WIRE_RECORDS(Paces)

struct PaceLimit {
    int64_t Paces::*free;
    int atOnce;
    int64_t every;  // ticks until another one
};
// KeepPace returns before this for Free. Whatever isn't Battles gets the limit for chat, so a new
// pace needs a case of its own.
static PaceLimit LimitOf(Pace pace) {
    // Where scripts make time hurry, a battle takes a second, and the main line may be fought in one go.
    if (pace == Pace::Battles) return {&Paces::_Battles, 150, 3 * TimeSpan::kSecond};
    return {&Paces::_ChatLines, 10, 2 * TimeSpan::kSecond};
}

static void KeepPace(Pace pace, Player& player, int64_t now) {
    if (pace == Pace::Free) return;
    auto [member, atOnce, every] = LimitOf(pace);
    int64_t& free = player.Part<Paces>().*member;
    int64_t last = now + atOnce * every;
    // Each use pushes the time ahead by one step. Ten chat lines at one moment bring it to 20
    // seconds ahead, which is just the limit; the eleventh makes 22 and is refused. A time long
    // past counts as now, so waiting saves up no more than ten.
    free = std::clamp(free, now, last) + every;  // also after a clock was set back
    if (free > last) throw ServerError(kTooFast);
}

// ---------------------------------------------------------------- teams

int QuotaOfProgress(const CheckpointDataAssets& limits, RequestContext&, Player& player) {
    return EntryFor(limits.CheckpointDatas, player.Part<ZVRR_AccountAUTH>()._GameStage).Capacity();
}

void CheckTeam(Player& player, std::span<const ZVMonsterTeamList> team, int quota) {
    if (std::ssize(team) > quota) throw ServerError(kTeamTooLarge);
    // Made anew for each team, so two teams of one request may share a monster.
    std::set<int> places, monsters;
    for (auto [place, monster] : team) {
        // Called for its refusal alone; the result isn't used.
        MonsterOf(player, monster);
        if (place < 1 || place > CheckpointDataAssets::InFile().MaxPoint || !places.insert(place).second ||
            !monsters.insert(monster).second)
            throw ServerError(kBadRequest);
    }
}

static void CheckTeams(const OperationRules& rules, RequestContext& context, Player& player) {
    const WireObject& request = context.request._RequestObject;
    for (const WireMember& member : request.Class()->members) {
        // Looks at the request's direct members only. Those without a record must be passed over
        // before record is called; the right type is known by the address of its class.
        if (!member.type->record || &member.type->record() != &ZVMonsterTeamList::Wire()) continue;
        auto [first, count] = member.type->items(static_cast<const char*>(request.Data()) + member.offset);
        std::span team(static_cast<const ZVMonsterTeamList*>(first), count);
        CheckTeam(player, team, rules.quota(CheckpointDataAssets::InFile(), context, player));
    }
}

// ---------------------------------------------------------------- all of them

void Enforce(const OperationRules& rules, RequestContext& context, Player& player) {
    // A stage equal to the limit is still refused: with 20, it opens at 21.
    if (rules.opensBehind && player.Part<ZVRR_AccountAUTH>()._GameStage <= rules.opensBehind)
        throw ServerError(kNotOpenYet);
    CheckTeams(rules, context, player);
    // Comes last, so that a request refused above uses up nothing of the pace.
    KeepPace(rules.pace, player, context.world.Now());
}
