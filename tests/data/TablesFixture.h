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

    Zavel::Data::ZVSqlite sql{":memory:"};
};
