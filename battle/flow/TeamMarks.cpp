/*
 * Reads and writes which monsters belong to a team, in the place that the current kind of battle
 * uses. A kind with its own team function keeps a mark in a member of the monster; otherwise
 * membership goes by team number, with separate numbers and lists for hell battles.
 */
#include "battle/flow/TeamMarks.h"

#include "battle/BattleKind.h"
#include "shell/Services.h"

int KivoExtension::GetNowTeamId(const UserDataModel& player) {
    return BattleKind::Now().hell ? player.NowHellTeamId : player.NowTeamId;
}
void KivoExtension::SetNowTeamId(UserDataModel& player, int teamId) {
    (BattleKind::Now().hell ? player.NowHellTeamId : player.NowTeamId) = teamId;
}

bool KivoExtension::GetMonsterIsBattle(const UserMonsterDataModel& monster, int teamId) {
    const BattleKind& kind = BattleKind::Now();
    // This comes before the hell test, so a kind's own team wins. If the function yields no team,
    // nobody counts as a member.
    if (kind.team) {
        auto team = kind.team();
        return team && monster.*team->mark;
    }
    return kind.hell ? monster.CheakHellMonsterBattle(teamId) : monster.CheakMonsterBattle(teamId);
}

void KivoExtension::SetMonsterIsBattle(UserMonsterDataModel& monster, int teamId, bool isBattle) {
    const BattleKind& kind = BattleKind::Now();
    if (kind.team) {
        if (auto team = kind.team()) monster.*team->mark = isBattle;
    } else if (kind.hell) {
        isBattle ? monster.AddHellMonsterBattle(teamId) : monster.RemoveHellMonsterBattle(teamId);
    } else {
        isBattle ? monster.AddMonsterBattle(teamId) : monster.RemoveMonsterBattle(teamId);
    }
    // Raised on all paths, even when the monster already had that mark.
    User().BattlePowerIsDirty = true;
}
