// A table of the game's database is declared once, in the record of its rows. Its columns and their types,
// how rows are read and what the database looks like all follow:
//
//     // The monsters that a summoning skill brings into battle.
//     struct MonsterCallDataModel {
//         TABLE(MonsterCallDataModel, "monstercall", key(SkillId, SequenceId),
//               ints(SkillId, SequenceId, MonsterId, RarityId), floats(SizeScale), texts(Note))
//     };
//
//     auto calls = SelectRows<MonsterCallDataModel>(sql, {"SkillId"}, {skillId});
//
// No two rows have the same key. Its first column has an index: put the one first that rows are looked up by.
// inherited(SetPoint) makes a column of a base record's member, and column(BattleMusicId, BattleMusic) gives
// a column and its member different names. Rows come in the order in which they were written.
//
// Times are kept as text, whose order is theirs. A mistake in one is told when the database is made; a row
// that has one all the same is left out, and the error log tells it once.
//
//     times(StartTime, EndTime)           DateTime, 2026/01/31 23:59:59 999
//     optional_times(DoubleStart)         the same, or nothing or 0 for none, which reads as DateTime()
//     optional_days(StarDay, EndDay)      DateTime, 2026/01/31, or none
//     optional_hours(DailyDoubleStart)    TimeSpan, 23:59:59 999 of any day, or none
#pragma once

#include <memory>

#include "engine/core/DateTime.h"
#include "engine/core/ForEach.h"
#include "engine/core/OrderedMap.h"
#include "framework/data/ZVSqlite.h"

namespace Zavel::Data {

constexpr std::string_view kTableTime = "yyyy/MM/dd HH:mm:ss fff";

struct TableColumn {
    enum Type : uint8_t { Integer, Real, Text, Time, OptionalTime, OptionalDay, OptionalHours };

    TableColumn(std::string_view name, const int32_t& member) : name(name), type(Integer), member(&member) {}
    TableColumn(std::string_view name, const float& member) : name(name), type(Real), member(&member) {}
    TableColumn(std::string_view name, const std::string& member) : name(name), type(Text), member(&member) {}
    TableColumn(std::string_view name, const DateTime& member, Type type = Time)
        : name(name), type(type), member(&member) {}
    TableColumn(std::string_view name, const TimeSpan& member)
        : name(name), type(OptionalHours), member(&member) {}

    bool IsNumber() const { return type == Integer || type == Real; }
    // The time that a text stands for in such a column; FormatException tells what it should look like.
    DateTime ReadTime(std::string_view text) const;

    std::string_view name;
    Type type;
    const void* member;  // of the sample row
    ptrdiff_t offset = 0;
};

struct TableData {
    TableData(std::string_view name, std::string_view key, const void* sample,
              std::initializer_list<TableColumn> columns);

    std::string_view TableName;
    std::vector<std::string_view> PrimaryKey;
    std::vector<TableColumn> Columns;

    const TableColumn* Column(std::string_view name) const;
    // The statements that create it.
    std::vector<std::string> Schema() const;
    // Every table that is read somewhere in the program, by name.
    static std::vector<const TableData*> All();
};

namespace detail {

const TableData& Register(const TableData& table);

// Reading a table is what enters it in the list of all.
template <class Row>
struct Registered {
    inline static const TableData& table = Register(Row::Table());
};

// Fills the record that newRow gives for each row found, and calls spoilt after one that couldn't be read to
// its end. Without key columns: every row.
void ReadRows(ZVSqlite& sql, const TableData& table, Names keys, Values values,
              const std::function<void*()>& newRow, const std::function<void()>& spoilt);
bool ReadRow(const ZVSqlite::DataReader& reader, const TableData& table, void* row);
std::vector<int32_t> ReadNumbers(ZVSqlite& sql, const TableData& table, std::string_view columnName,
                                 Names keys, Values values);
[[noreturn]] void FailTwice(const TableData& table);

}  // namespace detail

template <class Row>
std::vector<Row> SelectRows(ZVSqlite& sql, Names keys = {}, Values values = {}) {
    std::vector<Row> rows;
    detail::ReadRows(
        sql, detail::Registered<Row>::table, keys, values, [&] { return &rows.emplace_back(); },
        [&] { rows.pop_back(); });
    return rows;
}

// None when no row matches; the last one when several do.
template <class Row>
std::shared_ptr<Row> SelectRow(ZVSqlite& sql, Names keys, Values values) {
    auto rows = SelectRows<Row>(sql, keys, values);
    return rows.empty() ? nullptr : std::make_shared<Row>(std::move(rows.back()));
}
// By the table's own key.
template <class Row>
std::shared_ptr<Row> SelectRow(ZVSqlite& sql, Values values) {
    return SelectRow<Row>(sql, Names(detail::Registered<Row>::table.PrimaryKey), values);
}

// The whole table by one or several members: SelectMap(sql, &MonsterLevelDataModel::Level, ...).
// ArgumentException when two rows have the same.
template <class Row, class... Keys>
auto SelectMap(ZVSqlite& sql, Keys Row::*... keys) {
    using Key = std::conditional_t<sizeof...(Keys) == 1, std::tuple_element_t<0, std::tuple<Keys...>>,
                                   std::tuple<Keys...>>;
    OrderedMap<Key, Row> map;
    for (Row& row : SelectRows<Row>(sql))
        if (Key key(row.*keys...); !map.Add(key, std::move(row))) detail::FailTwice(Row::Table());
    return map;
}

// Rows of a statement that the caller writes, with a ? for each value.
template <class Row>
std::vector<Row> QueryRows(ZVSqlite& sql, std::string_view commandText, Values values) {
    std::vector<Row> rows;
    sql.ExecuteReader(
        commandText,
        [&](const ZVSqlite::DataReader& reader) {
            if (!detail::ReadRow(reader, detail::Registered<Row>::table, &rows.emplace_back()))
                rows.pop_back();
        },
        values);
    return rows;
}

// The rows between whose StartTime and EndTime, bounds included, that time lies. The columns are texts. By an
// index on one of them, SQLite would deliver the rows in its order.
template <class Row>
std::vector<Row> SelectByTime(ZVSqlite& sql, DateTime time) {
    std::string text = time.ToString(kTableTime), table(Row::Table().TableName);
    return QueryRows<Row>(
        sql, "SELECT * FROM `" + table + "` WHERE `StartTime` <= ? AND `EndTime` >= ? ORDER BY rowid",
        {text, text});
}

// The whole numbers that a statement selects AS number.
std::vector<int32_t> QueryNumbers(ZVSqlite& sql, std::string_view commandText, Values values = {});

// One column of whole numbers, without reading the rest.
template <class Row>
std::vector<int32_t> SelectNumbers(ZVSqlite& sql, std::string_view columnName, Names keys, Values values) {
    return detail::ReadNumbers(sql, detail::Registered<Row>::table, columnName, keys, values);
}

}  // namespace Zavel::Data

#define TABLE(Row, name, keys, ...)                                                             \
    FOR_GROUPS(TABLE_DECLARE, __VA_ARGS__)                                                      \
    static const ::Zavel::Data::TableData& Table() {                                            \
        static const Row row;                                                                   \
        static const ::Zavel::Data::TableData table(name, TABLE_##keys, &row,                   \
                                                    {FOR_GROUPS(TABLE_DESCRIBE, __VA_ARGS__)}); \
        return table;                                                                           \
    }
#define TABLE_key(...) #__VA_ARGS__

#define TABLE_DECLARE(group) TABLE_DECLARE_##group
#define TABLE_DECLARE_ints(...) FOR_EACH(TABLE_INT, __VA_ARGS__)
#define TABLE_DECLARE_floats(...) FOR_EACH(TABLE_FLOAT, __VA_ARGS__)
#define TABLE_DECLARE_texts(...) FOR_EACH(TABLE_TEXT, __VA_ARGS__)
#define TABLE_DECLARE_times(...) FOR_EACH(TABLE_TIME, __VA_ARGS__)
#define TABLE_DECLARE_optional_times(...) FOR_EACH(TABLE_TIME, __VA_ARGS__)
#define TABLE_DECLARE_optional_days(...) FOR_EACH(TABLE_TIME, __VA_ARGS__)
#define TABLE_DECLARE_optional_hours(...) FOR_EACH(TABLE_HOURS, __VA_ARGS__)
#define TABLE_DECLARE_inherited(...)
#define TABLE_DECLARE_column(name, member)
#define TABLE_INT(member) int32_t member = 0;
#define TABLE_FLOAT(member) float member = 0;
#define TABLE_TEXT(member) std::string member;
#define TABLE_TIME(member) DateTime member;
#define TABLE_HOURS(member) TimeSpan member;

#define TABLE_DESCRIBE(group) TABLE_DESCRIBE_##group
#define TABLE_DESCRIBE_ints(...) FOR_EACH(TABLE_COLUMN, __VA_ARGS__)
#define TABLE_DESCRIBE_floats(...) FOR_EACH(TABLE_COLUMN, __VA_ARGS__)
#define TABLE_DESCRIBE_texts(...) FOR_EACH(TABLE_COLUMN, __VA_ARGS__)
#define TABLE_DESCRIBE_times(...) FOR_EACH(TABLE_COLUMN, __VA_ARGS__)
#define TABLE_DESCRIBE_optional_times(...) FOR_EACH(TABLE_OPTIONAL_TIME, __VA_ARGS__)
#define TABLE_DESCRIBE_optional_days(...) FOR_EACH(TABLE_OPTIONAL_DAY, __VA_ARGS__)
#define TABLE_DESCRIBE_optional_hours(...) FOR_EACH(TABLE_COLUMN, __VA_ARGS__)
#define TABLE_DESCRIBE_inherited(...) FOR_EACH(TABLE_COLUMN, __VA_ARGS__)
#define TABLE_DESCRIBE_column(name, member) {#name, row.member},
#define TABLE_COLUMN(member) {#member, row.member},
#define TABLE_OPTIONAL_TIME(member) {#member, row.member, ::Zavel::Data::TableColumn::OptionalTime},
#define TABLE_OPTIONAL_DAY(member) {#member, row.member, ::Zavel::Data::TableColumn::OptionalDay},
