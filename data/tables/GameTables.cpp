/*
 * Finds the game's tables for the calling thread and reads client parameters, which are stored as
 * text and parsed into numbers on each request.
 */
#include "data/tables/GameTables.h"

#include "engine/core/Number.h"
#include "framework/data/Table.h"

using namespace Zavel::Data;

struct ClientrParameterDataModel {
    TABLE(ClientrParameterDataModel, "clientrparameter", key(Key), texts(Key, Value))
};

static thread_local GameTables* t_inUse = nullptr;

GameTables::~GameTables() {
    // A newer object may have taken the place by now, so it is cleared only while it still points
    // here.
    if (_current == this) _current = nullptr;
}
GameTables::InUse::InUse(GameTables& tables) { t_inUse = &tables; }
GameTables::InUse::~InUse() { t_inUse = nullptr; }
GameTables& GameTables::Current() {
    // The thread's own tables win over the shared ones.
    if (t_inUse) return *t_inUse;
    if (!_current) throw NullReferenceException("game tables");
    return *_current;
}

std::string GameTables::Parameter(std::string_view key) {
    auto parameter = SelectRow<ClientrParameterDataModel>(Sql(), {key});
    if (!parameter) throw KeyNotFoundException("no such client parameter: " + std::string(key));
    return parameter->Value;
}
int32_t GameTables::NumberParameter(std::string_view key) { return Parse<int32_t>(Parameter(key)); }
float GameTables::RatioParameter(std::string_view key) { return Parse<float>(Parameter(key)); }
