// Festivals and their tasks end when their tables say so. Nobody writes new times for the copy of the game
// that everybody has at home, so the server that comes with it lets them come round: when the last window of
// an event has closed, its first one opens again, and its tasks come with it. Clients of another server read
// that one's times as they are.
#pragma once

#include "engine/core/DateTime.h"
#include "framework/data/ZVSqlite.h"

class Rounds {
public:
    // Puts the times of the rounds that go on then in the place of the tables' own, for whoever asks through
    // this connection; its database stays as it is. Costs next to nothing until another round begins.
    //
    // `now` is the server's clock, also on the client: the device's may be months away from it.
    void Show(Zavel::Data::ZVSqlite& tables, DateTime now);

private:
    const Zavel::Data::ZVSqlite* _tables = nullptr;  // the connection that has them, in this time:
    DateTime _from, _until;
};
