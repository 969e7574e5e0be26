/*
 * Checks that an announcement without guid and date gets both when its file is read, and that they
 * are written back, so that a second reading gives the same document.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/content/ReadFile.h"
#include "engine/platform/Files.h"
#include "server/Announcements.h"

TEST(Announcements, ANewOneKeepsTheGuidAndTheDateThatItGets) {
    std::string file = testing::TempDir() + "announcements.txt";
    ReplaceFile(file, "announcement guid=old date=2026/12/01 type=2\nannouncement\n    en title=\"Tea\"\n");
    std::string document = AnnouncementDocument(file);
    auto items = nlohmann::json::parse(document).at("item");
    // Each item is a string that holds JSON itself, hence the second parse. Item 1 came without
    // any attributes.
    auto news = nlohmann::json::parse(items.at(1).get<std::string>());
    EXPECT_EQ(news.at("guid").get<std::string>().size(), 36u);
    EXPECT_EQ(news.at("type"), 11);
    EXPECT_THAT(news.at("date").get<std::string>(), testing::MatchesRegex("..../../.."));
    EXPECT_EQ(AnnouncementDocument(file), document) << "or players would read it as new";
    EXPECT_THAT(ReadFile(file),
                testing::StartsWith("announcement guid=old date=2026/12/01 type=2\nannouncement guid="));
    std::filesystem::remove(file);
}
