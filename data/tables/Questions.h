// How the game asks its tables. A question stands beside the record of its rows, in a header for each family:
//
//     inline auto SelectIslands(int32_t id) { return SelectRow<IslandsDataModel>({id}); }
//     inline auto SelectIslandsAll() { return SelectRows<IslandsDataModel>(); }
//
// All ask GameTables::Current(), from any thread. A row that doesn't exist is none, and a list of none is
// empty. Rows belong to the caller, who may change them; those that are const are kept and shared.
#pragma once

#include "framework/data/Table.h"

template <class T>
using RowOf = std::shared_ptr<T>;
template <class T>
using RowsOf = std::vector<T>;
// In the order of the table.
template <class Key, class T>
using MapOf = OrderedMap<Key, T>;

// By the table's key, or by other columns. The family's source file lists the table (TABLES in Answers.h).
template <class Row>
RowOf<Row> SelectRow(Zavel::Data::Values key);
template <class Row>
RowOf<Row> SelectRow(Zavel::Data::Names columns, Zavel::Data::Values values);
// Without columns: the whole table.
template <class Row>
RowsOf<Row> SelectRows(Zavel::Data::Names columns = {}, Zavel::Data::Values values = {});
