// Monsters that are away: no team may have them, and nobody may use them up.
#pragma once

#include "server/PlayerStore.h"

bool IsAway(Player& player, int monsterSequence);
// Somebody is back and waits for the player.
bool ErrandIsOver(Player& player);
// Those that haven't set out do without it; one that has nobody left is forgotten.
void LeaveErrands(Player& player, int monsterSequence);
// Raises ServerError when it is.
void RefuseAwayMonster(Player& player, int monsterSequence);
