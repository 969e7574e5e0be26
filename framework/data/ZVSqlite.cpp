#include "framework/data/ZVSqlite.h"

#include <sqlite3.h>

#include "engine/core/Format.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"

namespace Zavel::Data {

namespace {

// Statements that a caller builds for many values at once are rarely asked for again.
constexpr size_t kLongestKept = 1000;

void AppendName(std::string& sql, std::string_view name) { ((sql += '`') += name) += '`'; }

void AppendNames(std::string& sql, Names names, std::string_view between) {
    for (size_t i = 0; i < names.size(); ++i) {
        if (i) sql += between;
        AppendName(sql, names[i]);
    }
}

void AppendTerms(std::string& sql, Names names, std::string_view between) {
    for (size_t i = 0; i < names.size(); ++i) {
        if (i) sql += between;
        AppendName(sql, names[i]);
        sql += " = ?";
    }
}

void AppendMarks(std::string& sql, size_t count, std::string_view between) {
    for (size_t i = 0; i < count; ++i) {
        if (i) sql += between;
        sql += '?';
    }
}

// Room for an ordinary select, so that building it allocates once.
std::string Start(std::string_view words) {
    std::string sql;
    sql.reserve(160);
    return sql += words;
}

template <class Failure>
void CheckCounts(Names names, Values values) {
    if (names.size() != values.size())
        throw Failure(
            Format("欄位數與資料個數不相等，欄位數：{0}, 資料個數：{1}", names.size(), values.size()));
}

}  // namespace

// ---------------------------------------------------------------- the connection

void ZVSqlite::Open() {
    if (m_Connection) throw InvalidOperationException("the database is open already: " + _path);
    int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX;
    if (sqlite3_open_v2(_path.c_str(), &m_Connection, flags, nullptr) == SQLITE_OK) return;
    std::string reason = sqlite3_errmsg(m_Connection);
    sqlite3_close(std::exchange(m_Connection, nullptr));
    throw IOException(_path + ": " + reason);
}

Task<> ZVSqlite::OpenAsync() {
    Open();
    co_return;
}

void ZVSqlite::Close() {
    for (auto& [sql, statements] : _kept)
        for (auto& statement : statements) sqlite3_finalize(statement.handle);
    _kept.clear();
    sqlite3_close(std::exchange(m_Connection, nullptr));
}

void ZVSqlite::Fail() const { throw IOException(_path + ": " + sqlite3_errmsg(m_Connection)); }

// ---------------------------------------------------------------- the statements

void ZVSqlite::SelectAll(std::string_view tableName, const RowAction& dataReaderAction) {
    std::string sql = Start("SELECT * FROM ");
    AppendName(sql, tableName);
    Execute(sql, {}, dataReaderAction);
}

void ZVSqlite::SelectAll(std::string_view tableName, Names columnName, const RowAction& dataReaderAction) {
    std::string sql = Start("SELECT ");
    AppendNames(sql, columnName, ", ");
    AppendName(sql += " FROM ", tableName);
    Execute(sql, {}, dataReaderAction);
}

void ZVSqlite::Select(std::string_view tableName, Names decideColumnName, Values decideValues,
                      const RowAction& dataReaderAction, Condition condition) {
    CheckCounts<ArgumentException>(decideColumnName, decideValues);
    std::string sql = Start("SELECT * FROM ");
    AppendName(sql, tableName);
    AppendTerms(sql += " WHERE ", decideColumnName, condition == OR ? " OR " : " AND ");
    Execute(sql, {decideValues}, dataReaderAction);
}

void ZVSqlite::Select(std::string_view tableName, Names columnName, Names decideColumnName,
                      Values decideValues, const RowAction& dataReaderAction) {
    CheckCounts<ArgumentException>(decideColumnName, decideValues);
    std::string sql = Start("SELECT ");
    AppendNames(sql, columnName, ", ");
    AppendName(sql += " FROM ", tableName);
    AppendTerms(sql += " WHERE ", decideColumnName, " AND ");
    Execute(sql, {decideValues}, dataReaderAction);
}

void ZVSqlite::ExecuteReader(std::string_view commandText, const RowAction& dataReaderAction, Values values) {
    Execute(std::string(commandText), {values}, dataReaderAction);
}

void ZVSqlite::Insert(std::string_view tableName, Names columnName, Values values) {
    CheckCounts<ArgumentException>(columnName, values);
    std::string sql = Start("INSERT INTO ");
    AppendName(sql, tableName);
    AppendNames(sql += " (", columnName, ",");
    AppendMarks(sql += ") VALUES (", values.size(), ",");
    Execute(sql += ")", {values});
}

void ZVSqlite::Update(std::string_view tableName, Names columnName, Values values, Names decideColumnName,
                      Values decideValues) {
    CheckCounts<Exception>(columnName, values);
    CheckCounts<Exception>(decideColumnName, decideValues);
    std::string sql = Start("UPDATE ");
    AppendName(sql, tableName);
    AppendTerms(sql += " SET ", columnName, ", ");
    AppendTerms(sql += " WHERE ", decideColumnName, " AND ");
    Execute(sql, {values, decideValues});
}

void ZVSqlite::Delete(std::string_view tableName, Names decideColumnName, Values decideValues) {
    CheckCounts<Exception>(decideColumnName, decideValues);
    std::string sql = Start("DELETE FROM ");
    AppendName(sql, tableName);
    AppendTerms(sql += " WHERE ", decideColumnName, " AND ");
    Execute(sql, {decideValues});
}

void ZVSqlite::BatchInsert_1(std::string_view tableName, Names columnName,
                             std::span<const ValueList> values) {
    std::string sql = Start("INSERT INTO ");
    AppendName(sql, tableName);
    AppendNames(sql += " (", columnName, ", ");
    sql += ") VALUES ";
    ValueList all;
    for (const ValueList& row : values) {
        AppendMarks(sql += all.empty() ? "(" : ", (", row.size(), ", ");
        sql += ")";
        all.insert(all.end(), row.begin(), row.end());
    }
    Execute(sql, {all});
}

void ZVSqlite::BatchInsert_2(std::string_view tableName, std::span<const std::string> columnName,
                             std::span<const ValueList> values) {
    std::vector<std::string_view> names(columnName.begin(), columnName.end());
    BatchInsert_1(tableName, names, values);
}

// ---------------------------------------------------------------- running them

// A statement on loan from the connection for one call. A call inside a row action borrows another.
class ZVSqlite::Loan {
public:
    Loan(ZVSqlite& owner, const std::string& sql) : statement(owner.Take(sql)), _owner(owner) {}
    ~Loan() {
        sqlite3_reset(statement.handle);
        sqlite3_clear_bindings(statement.handle);
        _owner.GiveBack(std::move(statement));
    }
    Loan(const Loan&) = delete;

    Statement statement;

private:
    ZVSqlite& _owner;
};

ZVSqlite::Statement ZVSqlite::Take(const std::string& sql) {
    if (!m_Connection) throw InvalidOperationException("the database is closed: " + _path);
    Statement statement;
    if (sql.size() <= kLongestKept) {
        std::lock_guard guard(_lock);
        auto& kept = _kept[sql];
        if (!kept.empty()) {
            statement = std::move(kept.back());
            kept.pop_back();
            return statement;
        }
        statement.home = &kept;
    }
    if (sqlite3_prepare_v3(m_Connection, sql.data(), int(sql.size()), SQLITE_PREPARE_PERSISTENT,
                           &statement.handle, nullptr) != SQLITE_OK)
        Fail();
    return statement;
}

void ZVSqlite::GiveBack(Statement statement) {
    if (!statement.home) {
        sqlite3_finalize(statement.handle);
        return;
    }
    std::lock_guard guard(_lock);
    statement.home->push_back(std::move(statement));
}

void ZVSqlite::Execute(const std::string& sql, std::initializer_list<Values> values,
                       const RowAction& dataReaderAction) {
    Loan loan(*this, sql);
    sqlite3_stmt* statement = loan.statement.handle;
    int place = 0;
    for (Values list : values)
        for (const Value& value : list) {
            // Text stays where it is until the statement has run.
            auto* text = value.Try<std::string>();
            std::string form = text ? std::string() : ToText(value);
            if (!text) text = &form;
            if (sqlite3_bind_text(statement, ++place, text->data(), int(text->size()),
                                  text == &form ? SQLITE_TRANSIENT : SQLITE_STATIC) != SQLITE_OK)
                Fail();
        }
    int result = sqlite3_step(statement);
    if (result == SQLITE_ROW) loan.statement.ReadColumns();
    for (; result == SQLITE_ROW; result = sqlite3_step(statement))
        if (dataReaderAction) dataReaderAction(DataReader(loan.statement));
    if (result != SQLITE_DONE) Fail();
}

void ZVSqlite::Statement::ReadColumns() {
    int now = sqlite3_stmt_status(handle, SQLITE_STMTSTATUS_REPREPARE, false);
    if (prepared == now) return;
    prepared = now;
    columns.clear();
    for (int i = 0; i < sqlite3_column_count(handle); ++i) columns.push_back(sqlite3_column_name(handle, i));
}

// ---------------------------------------------------------------- reading a row

int DataReader::Place(std::string_view key) const {
    const auto& columns = _statement.columns;
    if (_next < columns.size() && columns[_next] == key) return int(_next++);
    for (size_t i = 0; i < columns.size(); ++i)
        if (EqualsIgnoringCase(columns[i], key)) {
            _next = i + 1;
            return int(i);
        }
    throw IndexOutOfRangeException("no such column was selected: " + std::string(key));
}

namespace {

std::string_view TextOf(sqlite3_stmt* row, int column) {
    auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
    return {text ? text : "", size_t(sqlite3_column_bytes(row, column))};
}

template <class Number>
Number NumberOf(sqlite3_stmt* row, int column, int32_t nullValue) {
    switch (sqlite3_column_type(row, column)) {
        case SQLITE_NULL:
            return Number(nullValue);
        case SQLITE_INTEGER:
            if constexpr (std::integral<Number>)
                return Convert<Number>(int64_t(sqlite3_column_int64(row, column)));
            else
                return Number(sqlite3_column_int64(row, column));
        case SQLITE_FLOAT:
            if constexpr (std::integral<Number>)
                return Convert<Number>(sqlite3_column_double(row, column));
            else
                return Number(sqlite3_column_double(row, column));
        default:
            return Parse<Number>(TextOf(row, column));
    }
}

}  // namespace

int32_t ZVSqlite::GetInt32(const DataReader& dataReader, std::string_view key, int32_t nullValue) {
    return NumberOf<int32_t>(dataReader._statement.handle, dataReader.Place(key), nullValue);
}
int64_t ZVSqlite::GetInt64(const DataReader& dataReader, std::string_view key, int32_t nullValue) {
    return NumberOf<int64_t>(dataReader._statement.handle, dataReader.Place(key), nullValue);
}
float ZVSqlite::GetFloat(const DataReader& dataReader, std::string_view key, int32_t nullValue) {
    return NumberOf<float>(dataReader._statement.handle, dataReader.Place(key), nullValue);
}

bool ZVSqlite::GetBoolean(const DataReader& dataReader, std::string_view key, bool nullValue) {
    sqlite3_stmt* row = dataReader._statement.handle;
    int column = dataReader.Place(key);
    int type = sqlite3_column_type(row, column);
    if (type == SQLITE_NULL) return nullValue;
    if (type == SQLITE_INTEGER || type == SQLITE_FLOAT) return sqlite3_column_double(row, column) != 0;
    std::string_view text = TextOf(row, column);
    if (EqualsIgnoringCase(text, "true")) return true;
    if (EqualsIgnoringCase(text, "false")) return false;
    throw FormatException("neither True nor False: " + std::string(text));
}

std::string ZVSqlite::GetString(const DataReader& dataReader, std::string_view key,
                                std::string_view nullValue) {
    sqlite3_stmt* row = dataReader._statement.handle;
    int column = dataReader.Place(key);
    int type = sqlite3_column_type(row, column);
    if (type == SQLITE_FLOAT) return ToText(sqlite3_column_double(row, column));
    return std::string(type == SQLITE_NULL ? nullValue : TextOf(row, column));
}

// ---------------------------------------------------------------- tables as text

std::string DataTableExtensions::ToCSV(const DataTable& dataTable) {
    std::string csv = Join(",", dataTable.columns) + "\n";
    for (const ValueList& row : dataTable.rows) {
        std::vector<std::string> fields;
        for (const Value& field : row) fields.push_back(ToText(field));
        csv += Join(",", fields) + "\n";
    }
    return csv;
}

}  // namespace Zavel::Data
