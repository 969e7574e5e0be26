/*
 * Describes tables at run time and fills records from rows without knowing their types. A
 * TableData notes for each column its type and how far its member lies from the start of a record;
 * ReadRow uses both to write into whatever record it is given. The templates in the header supply
 * the records and drop those that fail. The same descriptions yield the SQL that creates the
 * tables, and Register gathers them for All.
 */
#include "framework/data/Table.h"

#include <mutex>
#include <set>

#include "engine/core/Log.h"

namespace Zavel::Data {

namespace {

// Filled while the program's libraries are loaded, by one thread.
std::vector<const TableData*>& Registry() {
    // Local to the function, so that it exists at the first Register, whichever library's statics
    // are initialized first.
    static std::vector<const TableData*> tables;
    return tables;
}

// "A, B" as the declaration gives it.
std::vector<std::string_view> SplitNames(std::string_view names) {
    // "SkillId, SequenceId" is cut at 7, and removing 9 characters leaves "SequenceId". There find
    // gives npos, which min turns into the length 10, and the rest is removed. A comma without a
    // space after it doesn't separate names. The parts are views, so the text must outlive them.
    std::vector<std::string_view> split;
    while (!names.empty()) {
        size_t end = std::min(names.find(", "), names.size());
        split.push_back(names.substr(0, end));
        names.remove_prefix(std::min(end + 2, names.size()));
    }
    return split;
}

// A bad row is read again and again, and from several threads.
void TellOnce(const std::string& mistake) {
    static std::mutex lock;
    static std::set<std::string> told;
    std::lock_guard guard(lock);
    // The whole text is the key, so different mistakes in one column are each told. The lock also
    // covers the logging.
    if (told.insert(mistake).second) LogError(mistake);
}

}  // namespace

DateTime TableColumn::ReadTime(std::string_view text) const {
    // A column of type Time has no such way out: an empty text or "0" goes on to ParseExact and
    // counts as a mistake.
    if (type != Time && (text.empty() || text == "0")) return {};
    return DateTime::ParseExact(text, type == OptionalDay     ? "yyyy/MM/dd"
                                      : type == OptionalHours ? "HH:mm:ss fff"
                                                              : kTableTime);
}

TableData::TableData(std::string_view name, std::string_view key, const void* sample,
                     std::initializer_list<TableColumn> columns)
    : TableName(name), PrimaryKey(SplitNames(key)), Columns(columns) {
    // The distance holds for every record of the sample's exact type. In MonsterCallDataModel,
    // SequenceId follows one int32_t and gets 4.
    for (TableColumn& column : Columns)
        column.offset = static_cast<const char*>(column.member) - static_cast<const char*>(sample);
}

const TableColumn* TableData::Column(std::string_view name) const {
    auto found = std::ranges::find(Columns, name, &TableColumn::name);
    return found == Columns.end() ? nullptr : &*found;
}

std::vector<const TableData*> TableData::All() {
    // A copy, so sorting leaves the registry itself in the order of registration.
    auto tables = Registry();
    std::ranges::sort(tables, {}, &TableData::TableName);
    return tables;
}

// The key is no PRIMARY KEY: by one, SQLite would deliver rows in the key's order, and an INT column, unlike
// an INTEGER one, can't stand for the row's number. For the same reason the index has one column only.
std::vector<std::string> TableData::Schema() const {
    std::string name(TableName), columns;
    // Every kind of time becomes TEXT. The example in the header gives "`SkillId` INT, ...,
    // `SizeScale` REAL, `Note` TEXT".
    for (const TableColumn& column : Columns)
        columns += (columns.empty() ? "`" : ", `") + std::string(column.name) +
                   (column.type == TableColumn::Integer ? "` INT"
                    : column.type == TableColumn::Real  ? "` REAL"
                                                        : "` TEXT");
    std::vector<std::string> schema{"CREATE TABLE `" + name + "` (" + columns + ")"};
    // For that table: CREATE INDEX `monstercall_key` ON `monstercall` (`SkillId`). A table without
    // a key gets no index.
    if (!PrimaryKey.empty())
        schema.push_back("CREATE INDEX `" + name + "_key` ON `" + name + "` (`" + std::string(PrimaryKey[0]) +
                         "`)");
    return schema;
}

namespace detail {

const TableData& Register(const TableData& table) {
    // Only the address is kept, so the table must live as long as the program, as the static one
    // in Table() does.
    Registry().push_back(&table);
    return table;
}

// False: it has a mistake, which has been told.
static bool ReadColumn(const ZVSqlite::DataReader& reader, const TableData& table, const TableColumn& column,
                       void* member) {
    // The casts rely on the type matching the member, which the constructors of TableColumn see to
    // by overloading on the member's type.
    switch (column.type) {
        case TableColumn::Integer:
            *static_cast<int32_t*>(member) = ZVSqlite::GetInt32(reader, column.name, 0);
            return true;
        case TableColumn::Real:
            *static_cast<float*>(member) = ZVSqlite::GetFloat(reader, column.name, 0);
            return true;
        case TableColumn::Text:
            *static_cast<std::string*>(member) = ZVSqlite::GetString(reader, column.name, "");
            return true;
        default:
            break;
    }
    try {
        // The four kinds of time end up here. For OptionalHours only the time of day is kept, so
        // the date that parsing yields doesn't matter.
        DateTime time = column.ReadTime(ZVSqlite::GetString(reader, column.name, ""));
        if (column.type == TableColumn::OptionalHours)
            *static_cast<TimeSpan*>(member) = time.TimeOfDay();
        else
            *static_cast<DateTime*>(member) = time;
        return true;
    } catch (const FormatException& e) {
        TellOnce(std::string(table.TableName) + "." + std::string(column.name) + ": " + e.Message());
        return false;
    }
}

bool ReadRow(const ZVSqlite::DataReader& reader, const TableData& table, void* row) {
    for (const TableColumn& column : table.Columns) {
        // The try stands inside the loop, so a missing column costs only itself and the ones after
        // it are still read. After false the record is half filled, and the caller has to discard
        // it.
        try {
            if (!ReadColumn(reader, table, column, static_cast<char*>(row) + column.offset)) return false;
        } catch (const IndexOutOfRangeException& e) {
            // The tables of another server may be older than this column: the record's own value stays.
            TellOnce(std::string(table.TableName) + ": " + e.Message());
        }
    }
    return true;
}

void ReadRows(ZVSqlite& sql, const TableData& table, Names keys, Values values,
              const std::function<void*()>& newRow, const std::function<void()>& spoilt) {
    auto read = [&](const ZVSqlite::DataReader& reader) {
        // spoilt runs before the next newRow, so the failed record is still the last one and
        // pop_back removes the right one.
        if (!ReadRow(reader, table, newRow())) spoilt();
    };
    if (keys.empty())
        sql.SelectAll(table.TableName, read);
    else
        sql.Select(table.TableName, keys, values, read);
}

void FailTwice(const TableData& table) {
    throw ArgumentException("two rows of " + std::string(table.TableName) + " have the same key");
}

std::vector<int32_t> ReadNumbers(ZVSqlite& sql, const TableData& table, std::string_view columnName,
                                 Names keys, Values values) {
    std::vector<int32_t> numbers;
    // Goes past ReadRow, so a row that SelectRows would leave out for a malformed time still gives
    // its number here.
    sql.Select(table.TableName, {columnName}, keys, values, [&](const ZVSqlite::DataReader& reader) {
        numbers.push_back(ZVSqlite::GetInt32(reader, columnName, 0));
    });
    return numbers;
}

}  // namespace detail

std::vector<int32_t> QueryNumbers(ZVSqlite& sql, std::string_view commandText, Values values) {
    std::vector<int32_t> numbers;
    sql.ExecuteReader(
        commandText,
        [&](const ZVSqlite::DataReader& reader) {
            // The statement has to name its result so, as in "SELECT MonsterId AS number". Nothing
            // here catches the exception for a missing column, as ReadRow does.
            numbers.push_back(ZVSqlite::GetInt32(reader, "number", 0));
        },
        values);
    return numbers;
}

}  // namespace Zavel::Data
