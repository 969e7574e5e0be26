// The game's tables as the server knows them: those that came with the program.
#pragma once

#include <memory>

#include "data/tables/GameTables.h"
#include "server/Rounds.h"

class ServerTables : public GameTables {
public:
    ServerTables() : GameTables(Aside()) {}

protected:
    // Opened when they are first asked; raises IOException when there are none.
    Zavel::Data::ZVSqlite& Sql() override;

private:
    std::unique_ptr<Zavel::Data::ZVSqlite> _sql;
    Rounds _rounds;
};
