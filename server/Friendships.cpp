/*
 * Keeps each player's friends, requests and gifts in lists of the player's own. A friendship is
 * made by MakeFriends, which enters each in the other's list. When one of them is a neighbour,
 * nothing is written on that side, so the friendship stands in the player's list alone. In a row,
 * _RecommendStatus tells whether the player has given a gift today, and _RecommendedStatus what
 * became of the one from the friend.
 */
#include "server/Friendships.h"

#include "server/Belongings.h"
#include "server/Calendar.h"
#include "server/GameServer.h"
#include "server/TaskBook.h"

static constexpr size_t kFirstFriends = 5, kFirstRequests = 2, kMostRequests = 50;

template <class Row>
static Row* Find(std::vector<Row>& rows, int64_t player) {
    auto row = std::ranges::find(rows, player, &Row::_FriendUserId);
    return row == rows.end() ? nullptr : &*row;
}
template <class Row>
static void Remove(std::vector<Row>& rows, int64_t player) {
    std::erase_if(rows, [&](const Row& row) { return row._FriendUserId == player; });
}

// ---------------------------------------------------------------- who

ZVRR_FriendGetList& FriendsOf(World& world, Player& player) {
    return player.Part<ZVRR_FriendGetList>([&](ZVRR_FriendGetList& friends) {
        for (int64_t id : world.Neighbours()) {
            if (friends._DataList.size() == kFirstFriends) return;
            auto& row = friends._DataList.emplace_back();
            row._FriendUserId = id;
            row._RecommendedStatus = kGiftWaits;
        }
    });
}

ZVFriendList* FindFriend(World& world, Player& player, int64_t other) {
    return Find(FriendsOf(world, player)._DataList, other);
}

std::vector<ZVFriendDetailList>& FriendRequests(World& world, Player& player) {
    auto& requests = player.Part<ZVRR_FriendGetWaitList>([&](ZVRR_FriendGetWaitList& requests) {
        auto ids = world.Neighbours();
        // These are the neighbours after those who are friends from the start, so that nobody is
        // both. Of six neighbours only the sixth asks; with five or fewer nobody does.
        for (size_t i = kFirstFriends; i < std::min(ids.size(), kFirstFriends + kFirstRequests); ++i) {
            auto& row = requests._DataList.emplace_back();
            row._FriendUserId = ids[i];
            row._ApplyTime = world.Now();
        }
    });
    return requests._DataList;
}

// ---------------------------------------------------------------- coming and going

void AskForFriendship(World& world, int64_t from, int64_t to) {
    Player& other = world.PlayerOf(to);
    if (world.IsNeighbour(to)) return MakeFriends(world, world.PlayerOf(from), other);
    auto& requests = FriendRequests(world, other);
    // The one who asks isn't told that nothing was added: an existing friendship, a repeated
    // request and a full list all end here silently.
    if (FindFriend(world, other, from) || Find(requests, from) || requests.size() >= kMostRequests) return;
    requests.emplace_back()._FriendUserId = from;
    requests.back()._ApplyTime = world.Now();
}

// Neighbours always have a place, and remember their friends by their friends' lists.
static void Add(World& world, Player& player, int64_t other) {
    // Leaving when the friend is already listed also keeps the task from counting twice.
    if (world.IsNeighbour(player.Id) || FindFriend(world, player, other)) return;
    auto& friends = FriendsOf(world, player)._DataList;
    if (friends.size() >= kMostFriends) throw ServerError(kFriendsFull);
    friends.emplace_back()._FriendUserId = other;
    if (world.IsNeighbour(other)) friends.back()._RecommendedStatus = kGiftWaits;
    Remove(FriendRequests(world, player), other);
    CountForTasks(player, EnumConditionType::AddNewFriend);
}

// The second Add may raise kFriendsFull when the first list has changed already. No half
// friendship is stored, as GameServer::Answer saves the world only after the operation has ended
// without an error.
void MakeFriends(World& world, Player& player, Player& other) {
    Add(world, player, other.Id);
    Add(world, other, player.Id);
}

void EndFriendship(World& world, Player& player, Player& other) {
    for (auto [one, another] : {std::pair(&player, &other), {&other, &player}})
        if (!world.IsNeighbour(one->Id)) Remove(FriendsOf(world, *one)._DataList, another->Id);
}

// ---------------------------------------------------------------- gifts

bool GiveGift(World& world, Player& from, Player& to) {
    auto* row = FindFriend(world, from, to.Id);
    // False as well when the two aren't friends.
    if (!row || row->_RecommendStatus != 0) return false;
    row->_RecommendStatus = 1;
    if (world.IsNeighbour(to.Id)) return true;
    if (auto* back = FindFriend(world, to, from.Id)) back->_RecommendedStatus = kGiftWaits;
    return true;
}

// A new day brings a gift from each neighbour.
RENEWAL(Period::Day, [](World& world, Player& player) {
    auto& friends = FriendsOf(world, player);
    friends._DailySendGiftCount = friends._DailyGetGiftCount = 0;
    // A gift from another player that hasn't been collected stays; a collected one makes room for
    // the next. A neighbour's is set to waiting whatever it was, so missed days don't add up.
    for (auto& row : friends._DataList) {
        row._RecommendStatus = 0;
        if (world.IsNeighbour(row._FriendUserId))
            row._RecommendedStatus = kGiftWaits;
        else if (row._RecommendedStatus == kGiftCollected)
            row._RecommendedStatus = kNoGift;
    }
})
