// The players of a server, as they see each other. Neighbours live there from the first day: nobody can log
// in as one of them, but they have names, progress, a guild and monsters to lend.
#pragma once

#include "net/records/Friend.h"
#include "net/records/Guild.h"
#include "server/PlayerStore.h"

class World {
public:
    World(PlayerStore& store, int serverNumber);

    std::vector<int64_t> Players() const { return _store.Players(_server); }
    std::vector<int64_t> Neighbours() const;  // the least advanced first
    // What others see of a player.
    ZVFriendDetailList Card(int64_t player) const;
    // Who they are and the day's gifts. Everybody begins with some of the neighbours.
    static constexpr size_t kFirstFriends = 5;
    ZVRR_FriendGetList& Friends(Player& player) const;
    const std::vector<ZVGuildList>& Guilds() const { return _guilds; }

private:
    void Settle(const std::vector<ZVGuildList>& guilds);

    PlayerStore& _store;
    int _server;
    std::vector<ZVGuildList> _guilds;
};
