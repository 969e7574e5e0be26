// What a server keeps of its neighbours. Only World's own files need it: Life.cpp moves them, Teams.cpp tells
// what they fight with.
#pragma once

#include "data/tables/Neighbours.h"
#include "server/World.h"

struct Neighbour {
    int64_t _UserId = 0;
    int32_t _Id = 0;        // its row in the table
    int32_t _Progress = 0;  // in hundredths of a stage
    int32_t _Grails = 0;
    int64_t _LastSeen = 0;
    int64_t _GuildQuitTime = 0;
    int32_t _Power = 0, _PowerStage = 0;  // of its team, as it was when it had won that stage
    WIRE(Neighbour, property(_UserId), property(_Id), property(_Progress), property(_Grails),
         property(_LastSeen), property(_GuildQuitTime), property(_Power), property(_PowerStage))

    int Stage() const { return _Progress / 100; }
    // None when the table has lost it.
    const NeighbourDataModel* Row() const;
};

// In the order of the table, and so of their accounts.
struct NeighbourBook {
    std::vector<Neighbour> _Neighbours;
    WIRE(NeighbourBook, plain(_Neighbours))
};
