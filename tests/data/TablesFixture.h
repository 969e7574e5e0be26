// A database with every table, made from their declarations and filled by each test with what it needs.
#pragma once

#include <gtest/gtest.h>

#include "data/tables/GameTables.h"
#include "framework/data/Table.h"

class TablesTest : public testing::Test, public GameTables {
protected:
    TablesTest() {
        sql.Open();
        for (auto* table : Zavel::Data::TableData::All())
            for (const std::string& statement : table->Schema()) sql.ExecuteReader(statement, {});
    }
    Zavel::Data::ZVSqlite& Sql() override { return sql; }

    // Columns that aren't named stay NULL.
    void Fill(std::string_view table, Zavel::Data::Names columns, const std::vector<ValueList>& rows) {
        sql.BatchInsert_1(table, columns, rows);
    }

    // People whom a server plays: the first has won 3 stages, each other one 6 more. Each has five monsters
    // of the kind 11101, whose stats the test fills.
    void FillNeighbours(int count) {
        Fill("clientrparameter", {"Key", "Value"}, {{"MainLineMaxStage", "200"}});
        for (int id = 1; id <= count; ++id)
            Fill("neighbour", {"Id", "Name", "Language", "Begin", "Reach"},
                 {{id, "Neighbour", 2, 6 * id - 3, 6 * id - 3}});
        for (int point = 1; point <= 5; ++point)
            Fill("neighbourteam",
                 {"Stage", "SetPoint", "MonsterId", "RarityId", "OccupationId", "Level", "SizeScale"},
                 {{1, point, 11101, 1, 111101, 5, 1.0f}});
    }

    Zavel::Data::ZVSqlite sql{":memory:"};
};
