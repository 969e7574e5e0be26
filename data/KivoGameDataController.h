// The game's tables as a service of the application: it delivers their database and answers every question of
// GameTables from the one that is open. Before the first is open, asking raises NullReferenceException.
#pragma once

#include "data/tables/GameTables.h"
#include "framework/data/GameDataController.h"

class KivoGameDataController : public Zavel::Data::GameDataController, public GameTables {
public:
    explicit KivoGameDataController(Ref<Zavel::ZVBehaviour> zvBehaviour);

    // Where the web server keeps the game's files; ends in "/". Set it before the service is made.
    static inline std::string ContentAddress = "http://127.0.0.1:8080/";
    // A document for this version of the client, such as "app.json".
    static std::string ContentUrl(std::string_view document);

    Zavel::Data::ZVSqlite& Sql() override;
    // Called before each question. None: the tables are read as they are; the server that comes with the
    // program changes some times in them (server/Rounds.h).
    static inline std::function<void(Zavel::Data::ZVSqlite&)> BeforeQuestions;
};
