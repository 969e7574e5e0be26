/*
 * Delivers the game's tables: addresses of documents carry the program version, and the open
 * database is handed out only after the hook has had its turn at it.
 */
#include "data/KivoGameDataController.h"

#include "engine/platform/Device.h"

std::string KivoGameDataController::ContentUrl(std::string_view document) {
    return ContentAddress + kProgramVersion + "/GameData/" + std::string(document);
}

KivoGameDataController::KivoGameDataController(Ref<Zavel::ZVBehaviour> zvBehaviour)
    : GameDataController(std::move(zvBehaviour), ContentUrl("CatalogData.json"),
                         ContentUrl("CatalogData.sig"), "data.db") {}

Zavel::Data::ZVSqlite& KivoGameDataController::Sql() {
    auto* sql = GameDataController::Sql();
    // The hook takes a reference, so a missing database must raise here first.
    if (!sql) throw NullReferenceException("the game's database");
    if (BeforeQuestions) BeforeQuestions(*sql);
    return *sql;
}
