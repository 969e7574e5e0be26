// Goods that the server puts before a player, each kind once a day. 0: none today.
#pragma once

#include "server/PlayerStore.h"

int PresentOfTheDay(Player& player, int serverId);
int PresentAfterDefeat(Player& player, int serverId);
