#include "data/tables/GameTables.h"

#include "data/tables/Caches.h"
#include "engine/core/Number.h"

using namespace Zavel::Data;

struct ClientrParameterDataModel {
    TABLE(ClientrParameterDataModel, "clientrparameter", key(Key), texts(Key, Value))
};

GameTables::GameTables() : _caches(std::make_unique<Caches>()) {}
GameTables::~GameTables() = default;

std::string GameTables::Parameter(std::string_view key) {
    auto parameter = SelectRow<ClientrParameterDataModel>(Sql(), {key});
    if (!parameter) throw KeyNotFoundException("no such client parameter: " + std::string(key));
    return parameter->Value;
}
int32_t GameTables::NumberParameter(std::string_view key) { return Parse<int32_t>(Parameter(key)); }
float GameTables::RatioParameter(std::string_view key) { return Parse<float>(Parameter(key)); }
