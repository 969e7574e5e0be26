// Which monsters a player has ever owned, for the collection book, and the rewards that wait for them.
// Whoever gives a monster or changes its occupation enters it.
#pragma once

#include "server/PlayerStore.h"

void EnterInBook(Player& player, int monsterId, int occupationId, int rarityId);
bool BookRewardWaits(Player& player);
int KindsEverOwned(Player& player);
// Whether one of its monsters does or did, by the key of the icon.
bool HasLookedSo(Player& player, const std::string& icon);
