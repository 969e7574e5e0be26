// The rows that GameTables keeps. They are read when they are first asked for and stay as long as it lives,
// also when another database takes the place of the first; a test that wants them fresh makes a new
// GameTables.
#pragma once

#include <mutex>
#include <unordered_map>
#include <variant>

#include "data/tables/Equipment.h"
#include "data/tables/GameTables.h"
#include "data/tables/Growth.h"
#include "data/tables/Monsters.h"
#include "data/tables/Skills.h"

// Remembers also that there was nothing. What it gives stays where it is.
template <class Key, class Found>
class Cache {
public:
    template <class Read>
    const Found& Get(const Key& key, const Read& read) {
        std::lock_guard guard(_lock);
        auto found = _found.find(key);
        if (found == _found.end()) found = _found.emplace(key, read()).first;
        return found->second;
    }

private:
    std::mutex _lock;
    std::unordered_map<Key, Found, KeyHash> _found;
};

struct GameTables::Caches {
    Cache<std::monostate, MapOf<std::tuple<int32_t, int32_t>, MonsterLevelDataModel>> levels;
    Cache<int32_t, RowOf<MonsterBaseDataModel>> monsters;
    Cache<std::tuple<int32_t, int32_t, int32_t, float>, RowOf<OccupationBaseDataModel>> occupations;
    Cache<std::tuple<int32_t, int32_t>, RowOf<const SkillDataModel>> skills;
    Cache<std::tuple<int32_t, int32_t>, RowsOf<StrengthenDataModel>> strengthenings;
    Cache<std::monostate, BattlePowerBasis> battlePower;
};
