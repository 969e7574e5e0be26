// A feature opens once the player has won this stage of the main line. The home page shows its ways locked
// until then, and the server pays for nothing there.
#pragma once

constexpr int activityUnLockLv = 20, DispatchUnLockLv = 30, GuildUnLockLv = 40, cursadeUnLockLv = 50,
              arenaUnLockLv = 60, ChatUnLockLv = 60, dailyChallengeUnLockLv = 70, TowerUnLockLv = 100,
              HellUnLockLv = 150, AltarUnLockLv = 200;
// Before that stage of the main line nobody has to watch the battle power.
constexpr int kPowersMatter = 11;
