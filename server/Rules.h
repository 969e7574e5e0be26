// Who may do what, and how often. The server looks before a family's function runs. For every request the
// monsters of a team are the player's own, each there once, on places that exist, and no more than may fight.
// Whoever is away on an errand keeps such places; battles leave them out meanwhile. Families only say what
// differs for them, beside their operations:
//
//     SERVER_OPERATIONS({Purpose::Tower_Get_Reward, Climb, BattleBehind(TowerUnLockLv)},
//                       {Purpose::Tower_Set_Team, SetTeam, {.quota = Quota}})
#pragma once

#include <span>

#include "data/UnLockLv.h"
#include "net/records/Team.h"

class Player;
struct RequestContext;
struct CheckpointDataAssets;

// What takes players time, so that nobody does it without end.
enum class Pace { Free, Battles, ChatLines };

// By how far the player has come. Nights and daily challenges are fought by fewer.
int QuotaOfProgress(const CheckpointDataAssets& limits, RequestContext& context, Player& player);

struct OperationRules {
    bool withoutSession = false;
    int opensBehind = 0;  // a stage of the main line; 0: it is open from the start
    Pace pace = Pace::Free;
    // How many monsters a team in the request may have.
    int (*quota)(const CheckpointDataAssets& limits, RequestContext& context,
                 Player& player) = QuotaOfProgress;
};
// For those that tell how a battle has ended.
constexpr OperationRules BattleBehind(int stage) { return {.opensBehind = stage, .pace = Pace::Battles}; }

// Both raise ServerError.
void Enforce(const OperationRules& rules, RequestContext& context, Player& player);
void CheckTeam(Player& player, std::span<const ZVMonsterTeamList> team, int quota);
