// A server's players as they see each other, and what they share. Most are neighbours: nobody can log in as
// one of them, but they gain levels, fight, chat and join guilds by the same operations as everybody else.
//
// A World serves one request (context.world). Whoever changes another player or a shared record in it changes
// the same one, and all is saved with the answer:
//
//     Player& other = context.world.PlayerOf(request._FriendUserId);
//     Guilds(context.world).Join(player.Id, request._SequenceId);        // Guilds.h
//     Arena(context.world).Fight(player.Id, opponent, outcome);          // Arena.h
//     Chat(context.world).Say(player.Id, channel, request._Message);     // Chat.h
//     SendMail(context.world, player, {.title = 50002, .items = {{201, 50}}});  // Mailbox.h
//
// Nothing runs between requests: each first lives through the time since the last one. What comes of it
// follows from the save and its seed alone, however many requests there were.
#pragma once

#include "net/records/Friend.h"
#include "server/PlayerStore.h"

struct Neighbour;

// What everybody may know of a player.
struct Person {
    int64_t id = 0;
    std::string name, headMarkId;  // no name: has not begun yet
    int32_t headFrameId = 0;
    int32_t gameStage = 0;  // the next to be won
    int64_t gloryPoints = 0;
    int64_t lastSeen = 0;  // ticks
    int32_t grails = 0;    // brought so far
};

class World {
public:
    World(PlayerStore& store, int serverNumber);

    // ---- who lives here
    std::vector<int64_t> Players();     // everybody, and those who have not begun yet
    std::vector<int64_t> Neighbours();  // the first are everybody's friends from the start
    bool IsNeighbour(int64_t player) { return NeighbourOf(player) != nullptr; }
    Person Meet(int64_t player);
    int StagesWon(int64_t player);   // of the main line
    bool IsAround(int64_t player);   // has been here within a week; others miss their rewards
    std::vector<Person> Everyone();  // all who have a name
    // With the monsters that it lends, as lists of players show it.
    ZVFriendDetailList Card(int64_t player);

    // ---- what they have
    // The same object for the same player throughout the request. Neighbours have only what others ask for;
    // see Teams.h for their monsters.
    Player& PlayerOf(int64_t player);
    // A record of the server itself. Guilds, Arena and Chat are the ones to use.
    template <WireRecord T>
    T& Shared() {
        return PlayerOf(-Number).Part<T>();
    }

    // The time in which it lives, in ticks: the past while it catches up.
    int64_t Now() const { return _now; }

    // ---- for GameServer
    // Lives through the time since the last request.
    void CatchUp();
    void Save();

    const int Number;

    // ---- for its own files
    Neighbour* NeighbourOf(int64_t player);  // none: a player
    void LiveAt(int64_t ticks) { _now = ticks; }
    int64_t NewAccount() { return _store.NewPlayer(Number); }

private:
    PlayerStore& _store;
    std::map<int64_t, Player> _players;
    int64_t _now;
};
