// How questions to the game's tables are answered; only their source files need it. Such a file lists its
// tables, so that nobody else has to compile how their rows are read:
//
//     TABLES(IslandsDataModel, NodeDataModel)
#pragma once

#include <unordered_map>
#include <variant>

#include "data/tables/GameTables.h"
#include "data/tables/Questions.h"

// The database to ask, for the statements of framework/data/Table.h.
inline Zavel::Data::ZVSqlite& Sql() { return GameTables::Current().Sql(); }

template <class Row>
RowOf<Row> SelectRow(Zavel::Data::Values key) {
    return Zavel::Data::SelectRow<Row>(Sql(), key);
}
template <class Row>
RowOf<Row> SelectRow(Zavel::Data::Names columns, Zavel::Data::Values values) {
    return Zavel::Data::SelectRow<Row>(Sql(), columns, values);
}
template <class Row>
RowsOf<Row> SelectRows(Zavel::Data::Names columns, Zavel::Data::Values values) {
    return Zavel::Data::SelectRows<Row>(Sql(), columns, values);
}

#define TABLES(...) FOR_EACH(TABLES_ROW, __VA_ARGS__)
#define TABLES_ROW(Row)                                                          \
    template RowOf<Row> SelectRow<Row>(Zavel::Data::Values);                     \
    template RowOf<Row> SelectRow<Row>(Zavel::Data::Names, Zavel::Data::Values); \
    template RowsOf<Row> SelectRows<Row>(Zavel::Data::Names, Zavel::Data::Values);

// Rows that are asked for again and again. They are read when they are first asked for and stay where they
// are as long as their GameTables live, also when another database takes the place of the first.
//
//     static Cache<int32_t, RowOf<MonsterBaseDataModel>> s_monsters;
//     const auto& monster = s_monsters.Get(id, [&] { return SelectMonsterBase(id); });
template <class Key, class Found>
class Cache {
public:
    // Remembers also that there was nothing.
    template <class Read>
    const Found& Get(const Key& key, const Read& read) {
        GameTables& tables = GameTables::Current();
        std::lock_guard guard(tables._keeping);
        if (_place >= tables._kept.size()) tables._kept.resize(_place + 1);
        auto& kept = tables._kept[_place];
        if (!kept) kept = std::make_shared<Rows>();
        auto& rows = *static_cast<Rows*>(kept.get());
        auto found = rows.find(key);
        if (found == rows.end()) found = rows.emplace(key, read()).first;
        return found->second;
    }

private:
    using Rows = std::unordered_map<Key, Found, KeyHash>;
    const size_t _place = GameTables::s_caches++;
};
