// The record of a player's login rewards, which each month begins anew. Whoever shows or gives them asks for
// that first.
#pragma once

#include "server/PlayerStore.h"

void RenewLoginRewards(Player& player);
