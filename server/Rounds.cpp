/*
 * Moves the times of events forward by whole rounds and writes them into temporary copies of two
 * tables, festivals first and their tasks second. Each table is copied, read into events, measured
 * for its longest one, shifted and written back. The span found for festivals carries over to the
 * tasks, so the order of the two tables matters. The result stands until the earliest next round
 * or midnight, and calls on the same connection before then return at once.
 */
#include "server/Rounds.h"

#include <algorithm>

#include "data/tables/Events.h"
#include "data/tables/Tasks.h"
#include "engine/core/Format.h"

using Zavel::Data::TableColumn;
using Zavel::Data::TableData;
using Zavel::Data::ZVSqlite;

// A table of this connection alone hides the one of the same name in the database.
static void Hide(ZVSqlite& tables, std::string_view name) {
    // SQLite looks for a bare name among temporary tables first. The first statement copies only
    // the columns; the other two refill the rows from main, so times moved by an earlier call are
    // not moved again.
    for (const char* statement :
         {"CREATE TEMP TABLE IF NOT EXISTS `{0}` AS SELECT * FROM main.`{0}` LIMIT 0",
          "DELETE FROM temp.`{0}`", "INSERT INTO temp.`{0}` SELECT * FROM main.`{0}`"})
        tables.ExecuteReader(Format(statement, name), {});
}

namespace {
struct Event {
    ValueList key;
    std::vector<DateTime> times;

    TimeSpan Length() const {
        auto [first, last] = std::ranges::minmax(times);
        return last - first;
    }
    // Returns when the next round begins; none: the first is still to come.
    std::optional<DateTime> MoveTo(DateTime now, TimeSpan round) {
        // With a first time on day 1, a round of 10 days and now on day 25, 24 days have passed,
        // which are two whole rounds. The times move by 20 days, and the next round begins on day
        // 31.
        DateTime first = std::ranges::min(times);
        TimeSpan since = now - first;
        if (since < TimeSpan() || round <= TimeSpan()) return {};
        TimeSpan passed(since.Ticks() / round.Ticks() * round.Ticks());
        for (DateTime& time : times) time += passed;
        return first + passed + round;
    }
};
}  // namespace

static std::vector<Event> EventsIn(ZVSqlite& tables, const TableData& table,
                                   const std::vector<const TableColumn*>& times) {
    std::vector<Event> events;
    // Only collects, so that no row is updated while the table is still being read. A row with an
    // unreadable time keeps its copied values.
    tables.SelectAll(table.TableName, [&](const ZVSqlite::DataReader& row) {
        Event event;
        for (std::string_view key : table.PrimaryKey) event.key.push_back(ZVSqlite::GetString(row, key, ""));
        try {
            for (auto* column : times)
                event.times.push_back(column->ReadTime(ZVSqlite::GetString(row, column->name, "")));
        } catch (const FormatException&) {
            return;  // whoever reads the row tells its mistake
        }
        events.push_back(std::move(event));
    });
    return events;
}

void Rounds::Show(ZVSqlite& tables, DateTime now) {
    // A clock that went back before _from also brings a new reckoning.
    if (_tables == &tables && _from <= now && now < _until) return;
    _tables = &tables, _from = now, _until = now.Date() + TimeSpan::FromDays(1);
    TimeSpan round;  // as long as a festival, also for its tasks, which take up a part of it
    for (const TableData* table : {&MainActivityDataModel::Table(), &ActiveTaskDataModel::Table()}) {
        Hide(tables, table->TableName);
        std::vector<const TableColumn*> times;
        std::vector<std::string_view> names;
        for (const TableColumn& column : table->Columns)
            if (column.type == TableColumn::Time) times.push_back(&column), names.push_back(column.name);
        auto events = EventsIn(tables, *table, times);
        // Starts from what the previous table left, and must be complete before the first event
        // moves.
        for (const Event& event : events) round = std::max(round, event.Length());
        for (Event& event : events) {
            if (auto next = event.MoveTo(now, round)) _until = std::min(_until, *next);
            ValueList texts;
            for (DateTime time : event.times) texts.push_back(time.ToString(Zavel::Data::kTableTime));
            tables.Update(table->TableName, names, texts, table->PrimaryKey, event.key);
        }
    }
}
