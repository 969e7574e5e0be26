// The database of the game's tables: one connection to one file, and the few statements that tables need.
// Names are constants of our own code; values are always bound, as text, and take on the type of their
// column.
//
//     sql.Select("item", {"Id"}, {id}, [&](const ZVSqlite::DataReader& row) {
//         place = ZVSqlite::GetInt32(row, "Place", 0);
//     });
//
// The reader is only good inside the call that got it. Several threads may read at the same time.
#pragma once

#include <mutex>
#include <unordered_map>

#include "framework/data/IDatabase.h"

struct sqlite3;
struct sqlite3_stmt;

namespace Zavel::Data {

enum class ConnectionState { Closed, Open };
class DataReader;

class ZVSqlite : public IDatabase<sqlite3*, ConnectionState, DataReader> {
    friend class Data::DataReader;
    struct Statement;

public:
    using Condition = Data::Condition;
    using enum Data::Condition;
    using ConnectionState = Data::ConnectionState;
    using DataReader = Data::DataReader;

    explicit ZVSqlite(std::string path) : _path(std::move(path)) {}
    ~ZVSqlite() override { ZVSqlite::Close(); }
    ZVSqlite(const ZVSqlite&) = delete;

    // A missing file is created. What SQLite refuses raises IOException, here and below.
    void Open() override;
    Task<> OpenAsync() override;
    // Not while a query runs.
    void Close() override;
    sqlite3* Connection() const override { return m_Connection; }
    ConnectionState State() const override {
        return m_Connection ? ConnectionState::Open : ConnectionState::Closed;
    }

    void SelectAll(std::string_view tableName, const RowAction& dataReaderAction) override;
    void SelectAll(std::string_view tableName, Names columnName, const RowAction& dataReaderAction) override;
    void Select(std::string_view tableName, Names decideColumnName, Values decideValues,
                const RowAction& dataReaderAction, Condition condition = AND) override;
    void Select(std::string_view tableName, Names columnName, Names decideColumnName, Values decideValues,
                const RowAction& dataReaderAction) override;
    // A whole statement of the caller's, with a ? for each value.
    void ExecuteReader(std::string_view commandText, const RowAction& dataReaderAction, Values values = {});

    void Insert(std::string_view tableName, Names columnName, Values values) override;
    void Update(std::string_view tableName, Names columnName, Values values, Names decideColumnName,
                Values decideValues) override;
    void Delete(std::string_view tableName, Names decideColumnName, Values decideValues) override;
    // SQLite takes 32,766 values at a time.
    void BatchInsert_1(std::string_view tableName, Names columnName,
                       std::span<const ValueList> values) override;
    void BatchInsert_2(std::string_view tableName, std::span<const std::string> columnName,
                       std::span<const ValueList> values) override;

    // The column of the current row, or nullValue where the database has none. Raise IndexOutOfRangeException
    // for a column that the statement didn't ask for, FormatException and OverflowException for a value that
    // is no such number.
    static int32_t GetInt32(const DataReader& dataReader, std::string_view key, int32_t nullValue);
    static int64_t GetInt64(const DataReader& dataReader, std::string_view key, int32_t nullValue);
    static float GetFloat(const DataReader& dataReader, std::string_view key, int32_t nullValue);
    static bool GetBoolean(const DataReader& dataReader, std::string_view key, bool nullValue);
    static std::string GetString(const DataReader& dataReader, std::string_view key,
                                 std::string_view nullValue);

private:
    // A prepared statement, lent to one call at a time and kept for the next one.
    struct Statement {
        sqlite3_stmt* handle = nullptr;
        std::vector<std::string> columns;
        int prepared = -1;  // how often SQLite had prepared it anew when the columns were read
        std::vector<Statement>* home = nullptr;  // where it is kept; none when it is used once

        void ReadColumns();
    };
    class Loan;

    Statement Take(const std::string& sql);
    void GiveBack(Statement statement);
    void Execute(const std::string& sql, std::initializer_list<Values> values,
                 const RowAction& dataReaderAction = {});
    [[noreturn]] void Fail() const;

    std::string _path;
    sqlite3* m_Connection = nullptr;
    std::mutex _lock;  // guards the kept statements
    std::unordered_map<std::string, std::vector<Statement>> _kept;
};

// The current row of a running query.
class DataReader {
    friend class ZVSqlite;
    explicit DataReader(const ZVSqlite::Statement& statement) : _statement(statement) {}
    int Place(std::string_view key) const;

    const ZVSqlite::Statement& _statement;
    mutable size_t _next = 0;  // columns are mostly read in their order
};

// An in-memory table: named columns, and rows of values.
struct DataTable {
    std::vector<std::string> columns;
    std::vector<ValueList> rows;
};

struct DataTableExtensions {
    // Lines of fields with a comma between them, as they are: nothing is quoted.
    static std::string ToCSV(const DataTable& dataTable);
};

}  // namespace Zavel::Data
