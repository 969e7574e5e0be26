// A look-up by key through the wrapper, beside the same look-up on SQLite itself; aim: at most 1.3 times.
#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include "framework/data/ZVSqlite.h"

using namespace Zavel::Data;

namespace {

constexpr int kRows = 2000;

// Both benchmarks share this one database. It lives in memory and lasts only as long as its
// connection, so nobody may close it between runs.
ZVSqlite& Items() {
    static ZVSqlite sql(":memory:");
    // Only the first call gets past this line and fills the table; later ones would add every row
    // twice.
    if (sql.State() == ZVSqlite::ConnectionState::Open) return sql;
    sql.Open();
    sql.ExecuteReader("CREATE TABLE item (Id INT, Type INT, Scale REAL, Name TEXT, Icon TEXT)", {});
    // Without the index each look-up would go through all 2,000 rows, and that would hide what the
    // wrapper costs.
    sql.ExecuteReader("CREATE INDEX item_Id ON item (Id)", {});
    std::vector<ValueList> rows;
    for (int id = 0; id < kRows; ++id) rows.push_back({id, id % 7, 0.5f, "the name of an item", "icon"});
    sql.BatchInsert_1("item", {"Id", "Type", "Scale", "Name", "Icon"}, rows);
    return sql;
}

struct Item {
    int32_t id, type;
    float scale;
    std::string name, icon;
};

void ThroughWrapper(benchmark::State& state) {
    ZVSqlite& sql = Items();
    int id = 0;
    for (auto _ : state) {
        Item item;
        sql.Select("item", {"Id"}, {id = (id + 577) % kRows}, [&](const ZVSqlite::DataReader& row) {
            item = {ZVSqlite::GetInt32(row, "Id", 0), ZVSqlite::GetInt32(row, "Type", 0),
                    ZVSqlite::GetFloat(row, "Scale", 0), ZVSqlite::GetString(row, "Name", ""),
                    ZVSqlite::GetString(row, "Icon", "")};
        });
        benchmark::DoNotOptimize(item);
    }
}
BENCHMARK(ThroughWrapper);

void OnSqliteItself(benchmark::State& state) {
    sqlite3_stmt* select;
    sqlite3_prepare_v2(Items().Connection(), "SELECT * FROM item WHERE Id = ?", -1, &select, nullptr);
    // SQLite's pointer holds only until the next step or reset, hence the copy. The text is asked
    // for before its length, so that the length is that of the converted text.
    auto text = [&](int column) {
        auto* bytes = reinterpret_cast<const char*>(sqlite3_column_text(select, column));
        return std::string(bytes, size_t(sqlite3_column_bytes(select, column)));
    };
    int id = 0;
    for (auto _ : state) {
        Item item;
        // The key is bound as text. Since Id is an integer column, SQLite turns "577" into a
        // number before it compares, so the row is found.
        std::string key = std::to_string(id = (id + 577) % kRows);
        sqlite3_bind_text(select, 1, key.data(), int(key.size()), SQLITE_TRANSIENT);
        // Columns go by position here, in the order of CREATE TABLE; a new column in the middle
        // would shift them.
        while (sqlite3_step(select) == SQLITE_ROW)
            item = {sqlite3_column_int(select, 0), sqlite3_column_int(select, 1),
                    float(sqlite3_column_double(select, 2)), text(3), text(4)};
        // A statement that has been stepped takes no new binding before its reset.
        sqlite3_reset(select);
        benchmark::DoNotOptimize(item);
    }
    sqlite3_finalize(select);
}
BENCHMARK(OnSqliteItself);

}  // namespace
