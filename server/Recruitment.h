// The free draws of a player, which each day brings anew. Whoever shows or uses them asks for that first.
#pragma once

#include "server/PlayerStore.h"

void RenewFreeDraws(Player& player);
