/*
 * Checks how text files become table rows, and how the formulas in them are read and computed.
 * Small tables made up here stand in for the game's, and each case writes its text to a temporary
 * file, since the reader takes a file name. Rows shows what came out, Complaint the message of
 * what went wrong. The Formula tests at the end need no file.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

#include "engine/core/Errors.h"
#include "tools/tables/TableReader.h"

namespace {

using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

// Values come out in the order in which the columns are declared here: Id, Price, Weight, Name.
// Rows prints four values, so a table used with it needs at least four columns.
struct Treat {
    TABLE(Treat, "treat", key(Id), ints(Id, Price), floats(Weight), texts(Name))
};

struct Word {
    TABLE(Word, "word", key(Id), texts(Id, EN, JP), ints(Length))
};

struct Feast {
    TABLE(Feast, "feast", key(Id), ints(Id), times(Begin), optional_days(Last), optional_hours(Noon))
};

// Each row as its values with a "|" between them.
template <class Table = Treat>
std::vector<std::string> Rows(const std::string& text) {
    std::string file = testing::TempDir() + "treat.table";
    // The unnamed stream closes at the end of this statement, so the text is on disk before the
    // reader opens the file.
    std::ofstream(file) << text;
    std::vector<std::string> rows;
    Formula::Functions functions = Formula::BuiltIn();
    TableReader(Table::Table(), functions).Read(file, [&](const std::vector<std::string>& values) {
        rows.push_back(values[0] + "|" + values[1] + "|" + values[2] + "|" + values[3]);
    });
    return rows;
}

template <class Table = Treat>
std::string Complaint(const std::string& text) {
    // Text without a mistake gives an empty complaint, which fails the checks for a message.
    try {
        Rows<Table>(text);
        return "";
    } catch (const Exception& e) {
        return e.Message();
    }
}

TEST(TableReader, MakesRowsOfValuesRangesAndFormulas) {
    // Two spaces or a tab part the columns, so "Apple pie" stays whole. A "-" leaves the column at
    // its default, 0 or no text.
    EXPECT_THAT(Rows("# treats\nId  Price  Weight  Name\n1  20  1.2  Apple pie\n2\t30\t-\t-\n"),
                ElementsAre("1|20|1.2|Apple pie", "2|30|0|"));
    // A range may run downwards: 3..1 gives 3, 2, 1. The formula in the heading is computed for
    // each row, so 3 has the price 31.
    EXPECT_THAT(Rows("Id  Price=Id * 10 + 1\n3..1\n7,9\n"),
                ElementsAre("3|31|0|", "2|21|0|", "1|11|0|", "7|71|0|", "9|91|0|"));
    // The first range changes slowest. size and kind only feed the formulas: size 2 and kind 1
    // give the Id 21 and "1 of 4", and {0} stays in the text as it is.
    EXPECT_THAT(
        Rows("size  kind  Id=10 * size + kind  Name={kind} of {2 ^ size} {0}\n1..2  1..2\n"),
        ElementsAre("11|0|0|1 of 2 {0}", "12|0|0|2 of 2 {0}", "21|0|0|1 of 4 {0}", "22|0|0|2 of 4 {0}"));
    EXPECT_THAT(Rows("Id  Name\n1  a\\nb:\\s\n"), ElementsAre("1|0|0|a\nb: "));
    // Other columns from there on; a line that goes on with the one before; rows left out.
    EXPECT_THAT(Rows("Id\n1\nId  when=Id % 2\n  Name=odd\n2..5\n"),
                ElementsAre("1|0|0|", "3|0|0|odd", "5|0|0|odd"));
}

TEST(TableReader, RepeatsWhatRowsAboveSay) {
    const std::string names = "Id  EN  JP\nNAME_1  Fig  Ichijiku\nNAME_2  Pea  Mame\n";
    // {NAME_:n} takes the same column from the row NAME_1 or NAME_2. For n = 1 the JP text asks
    // for 3 - 1, so it gets Mame.
    EXPECT_THAT(
        Rows<Word>(names + "n  Id=JAM_{n}  EN={NAME_:n} jam {n > 1 ? 2 : 1}  JP=Jamu {NAME_:3 - n}\n1..2\n"),
        ElementsAre("NAME_1|Fig|Ichijiku|0", "NAME_2|Pea|Mame|0", "JAM_1|Fig jam 1|Jamu Mame|0",
                    "JAM_2|Pea jam 2|Jamu Ichijiku|0"));
    EXPECT_THAT(Complaint<Word>(names + "Id  EN\nJAM  {NAME_:3}\n"),
                HasSubstr(":5: EN: there is no row NAME_3 above"));
}

TEST(TableReader, NamesFileLineAndColumnOfMistakes) {
    struct {
        const char *text, *complaint;
    } cases[] = {
        {"1  2\n", ":1: a line of column names must come first"},
        {"Id  Colour\n1  2\n", ":1: Colour: the table has no such column"},
        {"Id  Price\n\n1\n", ":3: Price: the row ends before it"},
        {"Id\n1  2\n", ":2: no column for \"2\""},
        {"Id  Price\n1  Id *\n", ":2: Price: something is missing"},
        {"Id  Price\n1  Weight\n", ":2: Price: nothing before is called \"Weight\""},
        {"Id  Price\n1  3000000000\n", ":2: Price: "},
        {"Id  Name\n1  a\n2  b\n1  c\n", ":4: there is a row 1 already"},
        {"Id  Price\n1  pick(3, 1, 2)\n", ":2: Price: pick has no place 3"},
    };
    for (auto& c : cases) EXPECT_THAT(Complaint(c.text), HasSubstr(std::string("treat.table") + c.complaint));
}

// People who work in different files choose the same number; the game would show either text for both.
TEST(TableReader, TwoFilesOfATableDontHoldTheSameRow) {
    Formula::Functions functions = Formula::BuiltIn();
    // One reader for all the files, as it is the reader that remembers which rows it has seen.
    TableReader reader(Word::Table(), functions);
    auto read = [&](const char* text) {
        std::string file = testing::TempDir() + "word.table";
        std::ofstream(file) << text;
        reader.Read(file, [](auto&) {});
    };
    read("Id  EN\nNAME_1  Fig\n");
    EXPECT_THROW(read("NAME_2  Pea\n"), FormatException) << "each names its columns";
    read("Id  JP\nNAME_2  Mame\n");
    // NAME_1 came from the first file with the same column, two reads ago, and still counts as
    // taken.
    EXPECT_THROW(read("Id  EN\nNAME_1  Pea\n"), FormatException);
}

TEST(TableReader, TakesOnlyTimesThatTheGameCanRead) {
    // Begin has to be a full time. Last may be 0 and Noon may be left out, which gives an empty
    // text.
    EXPECT_THAT(
        Rows<Feast>("Id  Begin  Last  Noon\n1  2026/01/31 08:00:00 000  2026/02/01  12:00:00 000\n"
                    "2  2026/01/31 08:00:00 000  0  -\n"),
        ElementsAre("1|2026/01/31 08:00:00 000|2026/02/01|12:00:00 000", "2|2026/01/31 08:00:00 000|0|"));
    struct {
        const char *text, *complaint;
    } cases[] = {
        {"Id  Begin\n1  2026/01/32 08:00:00 000\n", ":2: Begin: "},
        {"Id  Begin\n1  0\n", ":2: Begin: "},
        {"Id\n1\n", ":2: Begin: "},
        {"Id  Begin=2026/01/31 08:00:00 000  Last\n1  2026-02-01\n", ":2: Last: "},
        {"Id  Begin=2026/01/31 08:00:00 000  Noon\n1  24:00:00 000\n", ":2: Noon: "},
    };
    for (auto& c : cases)
        EXPECT_THAT(Complaint<Feast>(c.text), HasSubstr(std::string("treat.table") + c.complaint)) << c.text;
}

// All cases use a = 3. The remainder takes the sign of the divisor, so -2 % 5 is 3. round(2.5) has
// to be 2, as the -1 and 1 added to it cancel out.
TEST(Formula, ReadsAsPeopleCalculate) {
    struct {
        const char* text;
        double value;
    } cases[] = {
        {"2 + 3 * 4 ^ 2", 50},
        {"-(a - 1) % 5", 3},
        {"10 - 3 - 2", 5},
        {"a > 2 and a < 4", 1},
        {"a == 3 ? 7 : a == 4 ? 8 : 9", 7},
        {"round(2.5) + floor(-0.5) + ceil(0.2)", 2},
        {"max(1, a, 2) + min(4, 5)", 7},
    };
    std::string names[] = {"a"};
    double numbers[] = {3};
    for (auto& c : cases)
        EXPECT_EQ(Formula(c.text, names, Formula::BuiltIn()).Compute(numbers), c.value) << c.text;
}

TEST(Formula, MixesEvenlyAndAlwaysAlike) {
    std::string names[] = {"n"};
    Formula mix("mix(4, n, 7)", names, Formula::BuiltIn());
    std::map<double, int> drawn;
    for (double n = 0; n < 1000; ++n) {
        double numbers[] = {n};
        ++drawn[mix.Compute(numbers)];
        EXPECT_EQ(mix.Compute(numbers), mix.Compute(numbers));
    }
    // A thousand draws have to hit all four numbers, each about 250 times. The draws depend on n
    // alone, so the counts are the same in every run.
    EXPECT_THAT(drawn, testing::SizeIs(4));
    for (auto [value, count] : drawn) EXPECT_NEAR(count, 250, 60) << value;
}

}  // namespace
