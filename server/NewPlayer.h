// What a player begins with. Each family adds its part, so that a new account has all that its lists show:
//     NEW_PLAYER([](Player& player) { player.Part<ZVRR_ItemList>()._DataList = ...; })
#pragma once

#include "server/PlayerStore.h"

bool AddNewPlayerStep(void (*step)(Player&));
void FillNewPlayer(Player& player);
#define NEW_PLAYER(...) [[maybe_unused]] static const bool g_newPlayer = AddNewPlayerStep(__VA_ARGS__);
