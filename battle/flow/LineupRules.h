// Who may join the player's side in the coming battle, and the team that puts itself together.
#pragma once

#include "monsters/MonsterCells.h"
#include "monsters/MonsterLists.h"

// The player's monsters that this battle has places for, whether any is free or not.
MonsterList EligibleMonsters();
// How full the player's side is.
LineupState NowLineupState();
// Whether any of the others could join it.
bool SomebodyMayJoin();
// Adds the best monsters while there is room. Partners join by themselves only when they are of the highest
// rarity. Completes once all of them have arrived.
Task<> FillLineup();
