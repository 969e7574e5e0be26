#include "data/tables/GameTables.h"

#include "data/tables/Caches.h"
#include "engine/core/Number.h"

using namespace Zavel::Data;

struct ClientrParameterDataModel {
    TABLE(ClientrParameterDataModel, "clientrparameter", key(Key), texts(Key, Value))
};

static thread_local GameTables* t_inUse = nullptr;

GameTables::GameTables() : GameTables(Aside()) { _current = this; }
GameTables::GameTables(Aside) : _caches(std::make_unique<Caches>()) {}
GameTables::~GameTables() {
    if (_current == this) _current = nullptr;
}
GameTables::InUse::InUse(GameTables& tables) { t_inUse = &tables; }
GameTables::InUse::~InUse() { t_inUse = nullptr; }
GameTables& GameTables::Current() {
    if (t_inUse) return *t_inUse;
    if (!_current) throw NullReferenceException("game tables");
    return *_current;
}

const BattlePowerBasis& GameTables::BattlePower() {
    return _caches->battlePower.Get({}, [&] {
        BattlePowerBasis basis{EnemyATK(), DEFOffset(), {}, SelectEquipMentSuit()};
        for (const auto& [id, row] : SelectMonsterCPIndexAll()) {
            if (id < 0) continue;
            if (size_t(id) >= basis.worth.size()) basis.worth.resize(size_t(id) + 1);
            basis.worth[size_t(id)] = std::pair(row.Ratio, row.CPValue);
        }
        return basis;
    });
}

std::string GameTables::Parameter(std::string_view key) {
    auto parameter = SelectRow<ClientrParameterDataModel>(Sql(), {key});
    if (!parameter) throw KeyNotFoundException("no such client parameter: " + std::string(key));
    return parameter->Value;
}
int32_t GameTables::NumberParameter(std::string_view key) { return Parse<int32_t>(Parameter(key)); }
float GameTables::RatioParameter(std::string_view key) { return Parse<float>(Parameter(key)); }
