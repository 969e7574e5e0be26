/*
 * Runs ZVSqlite against a small table in memory: searching, changing and deleting rows, converting
 * values, and surviving errors, nested queries and threads. The fixture opens the database and
 * fills three rows for each test; the helpers Ids() and Name() turn a select into a string that
 * can be compared. The tests at the end need no table.
 */
#include <gtest/gtest.h>

#include <thread>

#include "framework/data/ZVSqlite.h"

using namespace Zavel::Data;

namespace {

class Monsters : public testing::Test {
protected:
    Monsters() {
        sql.Open();
        // Note is declared without a type, so SQLite stores there what it is given without
        // converting it to suit the column.
        sql.ExecuteReader("CREATE TABLE monster (Id INT, Scale REAL, Name TEXT, Note)", {});
        sql.BatchInsert_1(
            "monster", {"Id", "Scale", "Name"},
            std::vector<ValueList>{{1, 1.2f, "Ember"}, {2, 1.f, "O'Neil\" --"}, {3, 0.5f, "7"}});
    }
    // The ids that a select finds, "1,3".
    std::string Ids(Names keys, Values values, ZVSqlite::Condition condition = ZVSqlite::AND) {
        std::string ids;
        sql.Select(
            "monster", keys, values, [&](auto& row) { ids += ZVSqlite::GetString(row, "Id", "") + ","; },
            condition);
        return ids;
    }
    std::string Name(int id) {
        std::string name;
        sql.Select("monster", {"Name"}, {"Id"}, {id},
                   [&](auto& row) { name = ZVSqlite::GetString(row, "Name", "none"); });
        return name;
    }
    ZVSqlite sql{":memory:"};
};

TEST_F(Monsters, AreFoundByValuesOfAnyKind) {
    EXPECT_EQ(Ids({"Id"}, {2}), "2,");
    // 1.2f is not exactly 1.2, so the row is found only if inserting and selecting convert the
    // float alike.
    EXPECT_EQ(Ids({"Scale"}, {1.2f}), "1,");
    // The number 7 must match the text "7" in a TEXT column.
    EXPECT_EQ(Ids({"Name"}, {7}), "3,");
    EXPECT_EQ(Ids({"Name"}, {"O'Neil\" --"}), "2,");
    // The quote is compared as part of a name. Pasted into the statement, it would match all three
    // rows.
    EXPECT_EQ(Ids({"Name"}, {"' OR 1 = 1 --"}), "");
    // A column may be named twice. No Id is both 1 and 3, so AND finds nothing while OR finds
    // both.
    EXPECT_EQ(Ids({"Id", "Id"}, {1, 3}), "");
    EXPECT_EQ(Ids({"Id", "Id"}, {1, 3}, ZVSqlite::OR), "1,3,");
    EXPECT_THROW(Ids({}, {}), IOException);
}

TEST_F(Monsters, AreChangedAndDeleted) {
    sql.Update("monster", {"Name", "Note"}, {"Ash", true}, {"Id", "Scale"}, {1, 1.2f});
    EXPECT_EQ(Name(1), "Ash");
    // The boolean written above is stored as the text "True", so searching for that text finds it.
    EXPECT_EQ(Ids({"Note"}, {"True"}), "1,");
    sql.Delete("monster", {"Id"}, {1});
    EXPECT_EQ(Ids({"Note"}, {"True"}), "");
    const std::vector<std::string> columns = {"Id", "Name"};
    sql.BatchInsert_2("monster", columns, std::vector<ValueList>{{4, "Fin"}, {5, "Moss"}});
    EXPECT_EQ(Name(4) + Name(5), "FinMoss");
    EXPECT_THROW(sql.BatchInsert_2("monster", columns, std::vector<ValueList>{{6}}), IOException);
}

TEST_F(Monsters, CountsThatDifferAreRefusedBeforeAnythingRuns) {
    // Returns the message of whatever the call throws, with "argument " in front for an
    // ArgumentException. That one is caught first, because the second handler would take it too
    // and the difference would be lost.
    auto message = [](auto call) -> std::string {
        try {
            call();
        } catch (const ArgumentException& e) {
            return "argument " + e.Message();
        } catch (const Exception& e) {
            return e.Message();
        }
        return "none";
    };
    const std::string text = "欄位數與資料個數不相等，欄位數：2, 資料個數：1";
    EXPECT_EQ(message([&] { Ids({"Id", "Name"}, {1}); }), "argument " + text);
    EXPECT_EQ(message([&] { sql.Insert("monster", {"Id", "Name"}, {1}); }), "argument " + text);
    // Delete and Update report the same text, but not as an ArgumentException. Callers that catch
    // by type see the difference.
    EXPECT_EQ(message([&] { sql.Delete("monster", {"Id", "Name"}, {1}); }), text);
    EXPECT_EQ(message([&] { sql.Update("monster", {"Id", "Name"}, {1}, {}, {1}); }), text);
}

TEST_F(Monsters, ValuesAreConvertedOrRefused) {
    sql.ExecuteReader("SELECT 2.5 AS half, 3000000000 AS large, ' 12 ' AS text, 'TRUE' AS yes, NULL AS gone",
                      [](auto& row) {
                          // 2.5 gives 2 both by cutting off and by rounding to even, so this
                          // doesn't settle which one is used.
                          EXPECT_EQ(ZVSqlite::GetInt32(row, "half", 0), 2);
                          EXPECT_EQ(ZVSqlite::GetFloat(row, "half", 0), 2.5f);
                          EXPECT_EQ(ZVSqlite::GetString(row, "half", ""), "2.5");
                          // Column names are found regardless of case.
                          EXPECT_EQ(ZVSqlite::GetInt64(row, "LARGE", 0), 3'000'000'000);
                          // 3000000000 is above the largest 32-bit value, 2147483647, and must not
                          // wrap around.
                          EXPECT_THROW(ZVSqlite::GetInt32(row, "large", 0), OverflowException);
                          EXPECT_EQ(ZVSqlite::GetInt32(row, "text", 0), 12);
                          EXPECT_TRUE(ZVSqlite::GetBoolean(row, "yes", false));
                          EXPECT_THROW(ZVSqlite::GetInt32(row, "yes", 0), FormatException);
                          // The default stands in for NULL only; a column that doesn't exist
                          // throws in spite of it.
                          EXPECT_EQ(ZVSqlite::GetInt32(row, "gone", 9), 9);
                          EXPECT_EQ(ZVSqlite::GetString(row, "gone", "none"), "none");
                          EXPECT_THROW(ZVSqlite::GetInt32(row, "other", 0), IndexOutOfRangeException);
                      });
}

TEST_F(Monsters, AFailingRowActionStopsTheQueryAndLeavesItUsable) {
    int rows = 0;
    auto failSecond = [&](auto&) {
        if (++rows == 2) throw FormatException("second");
    };
    EXPECT_THROW(sql.SelectAll("monster", failSecond), FormatException);
    EXPECT_EQ(rows, 2);
    sql.SelectAll("monster", [&](auto&) { ++rows; });
    // Two rows before the exception and all three afterwards. Had the broken query kept its place,
    // fewer would be added.
    EXPECT_EQ(rows, 5);
}

TEST_F(Monsters, AreReadInsideARowActionAndAfterTheTableChanged) {
    std::string names;
    auto readAll = [&] {
        names.clear();
        // Name() runs further selects while this one is still stepping through its rows, so the
        // inner queries must not reset the outer one.
        sql.SelectAll("monster", [&](auto& row) {
            int id = ZVSqlite::GetInt32(row, "Id", 0);
            names += Name(id) + (id == 3 ? "" : Name(id + 1)) + ",";
        });
    };
    readAll();
    EXPECT_EQ(names, "EmberO'Neil\" --,O'Neil\" --7,7,");
    // The same select ran before the column was dropped and runs again afterwards, so nothing
    // remembered about the old columns may be used.
    sql.ExecuteReader("ALTER TABLE monster DROP COLUMN Scale", {});
    sql.ExecuteReader("DELETE FROM monster WHERE Id <> ?", {}, {3});
    readAll();
    EXPECT_EQ(names, "7,");
}

TEST_F(Monsters, SeveralThreadsReadThroughOneConnection) {
    std::atomic<int> found = 0;
    auto read = [&] {
        // A round counts as 1 only if both names are right, so two threads with 200 rounds each
        // must reach 400. A result mixed up between the threads would lower the sum.
        for (int i = 0; i < 200; ++i) found += Name(1) == "Ember" && Name(3) == "7";
    };
    std::thread other(read);
    read();
    other.join();
    EXPECT_EQ(found, 400);
}

TEST(ZVSqlite, OpensWhenToldTo) {
    ZVSqlite sql("/nowhere/at/all.db");
    // Creating the object doesn't open the database, and a query doesn't do so on its own either.
    EXPECT_THROW(sql.SelectAll("item", {}), InvalidOperationException);
    EXPECT_THROW(sql.Open(), IOException);
    EXPECT_EQ(sql.State(), ZVSqlite::ConnectionState::Closed);
    Task<> opening = sql.OpenAsync();
    // The asynchronous way doesn't throw at the call; the error waits in the task until the result
    // is asked for.
    EXPECT_TRUE(opening.Failed());
    EXPECT_THROW(opening.Result(), IOException);
}

TEST(ZVSqlite, TablesBecomeLines) {
    EXPECT_EQ(DataTableExtensions::ToCSV({{"A", "B"}, {}}), "A,B\n");
    // An empty value leaves its field empty but keeps the comma, so the columns stay aligned.
    EXPECT_EQ(DataTableExtensions::ToCSV({{"A", "B"}, {{1, "x"}, {{}, 0.5f}}}), "A,B\n1,x\n,0.5\n");
}

}  // namespace
