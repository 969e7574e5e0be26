// What can be done with items, for the popups and cells that offer it. `then` runs when it is done, also
// after the server has refused.
#pragma once

#include "data/state/UserData.h"
#include "shell/MessagePops.h"

using ItemStack = std::shared_ptr<UserItemDataModel>;

// Shows what was in the packs, and with `unwrap` first how they are opened.
void OpenGiftPacks(int itemId, int count, bool unwrap, Action0 then);
// Lets the player choose what to exchange it for.
void OpenExchange(const ItemStack& stack, Action0 then);
// Nobody can challenge the player for a while; only for the arena's shield, 3001.
constexpr int kArenaShield = 3001;
void UseArenaShield(const ItemStack& stack, std::function<void(int left)> used);
