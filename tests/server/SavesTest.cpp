// Players' files hold records by the names that records and members have in the program. saves.txt lists all
// that were ever written, a record a line with its members and their kinds, and then the files' tables with
// their columns.
#include <gtest/gtest.h>

#include <fstream>
#include <map>

#include "engine/core/Text.h"
#include "server/PlayerStore.h"

static void Describe(const WireClass& record, std::map<std::string, std::string>& lines) {
    auto [line, isNew] = lines.emplace(record.name, record.name);
    if (!isNew) return;
    for (const WireMember& member : record.members) {
        line->second += " " + std::string(member.name) + ":" + std::to_string(int(member.type->kind));
        if (member.type->record) Describe(member.type->record(), lines);
    }
}

TEST(Saves, StayReadable) {
    std::map<std::string, std::string> now;
    for (const WireClass* record : KeptRecords()) Describe(*record, now);
    for (const SaveTable& table : SaveTables())
        now[table.name] = table.name + (" " + Replace(table.ColumnNames(), ",", ""));
    std::ifstream list("tests/server/saves.txt");
    for (std::string line; std::getline(list, line);) {
        auto words = Split(line, " ");
        auto known = now.extract(words[0]);
        ASSERT_TRUE(known) << "players' files hold a " << words[0];
        auto has = Split(known.mapped(), " ");
        for (const std::string& member : words)
            EXPECT_TRUE(std::ranges::count(has, member))
                << "players' files hold " << words[0] << " " << member;
        EXPECT_EQ(has.size(), words.size()) << "saves.txt lacks what is new:\n" << known.mapped();
    }
    for (const auto& [name, line] : now) ADD_FAILURE() << "saves.txt lacks what is new:\n" << line;
}
