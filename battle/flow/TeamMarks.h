// Who fights in the battle that BattleSetting names. Modes with a single team don't look at the team's
// number.
#pragma once

#include "data/state/UserData.h"

namespace KivoExtension {

int GetNowTeamId(const UserDataModel& player);
void SetNowTeamId(UserDataModel& player, int teamId);
bool GetMonsterIsBattle(const UserMonsterDataModel& monster, int teamId);
void SetMonsterIsBattle(UserMonsterDataModel& monster, int teamId, bool isBattle);

}  // namespace KivoExtension
