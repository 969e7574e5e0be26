// Who is whose friend, who asks to become one, and the gifts between them. Neighbours always agree.
#pragma once

#include "server/World.h"

constexpr size_t kMostFriends = 30;
constexpr int kGiftPoints = 5;  // friend points
enum GiftState { kNoGift, kGiftWaits, kGiftCollected };

// With the gifts of today. Everybody begins with some of the neighbours.
ZVRR_FriendGetList& FriendsOf(World& world, Player& player);
ZVFriendList* FindFriend(World& world, Player& player, int64_t other);  // none: they aren't friends
// Who asks the player, and since when.
std::vector<ZVFriendDetailList>& FriendRequests(World& world, Player& player);

void AskForFriendship(World& world, int64_t from, int64_t to);
// On both sides; kFriendsFull when one of them has no place left.
void MakeFriends(World& world, Player& player, Player& other);
void EndFriendship(World& world, Player& player, Player& other);
// Once a day; false when it was given already.
bool GiveGift(World& world, Player& from, Player& to);
