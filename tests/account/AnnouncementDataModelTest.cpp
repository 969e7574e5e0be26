/*
 * Checks how announcements are read from JSON: title by language, date in a fixed form, and a list
 * in which a bad entry is dropped while a bad document throws. Each case starts from the same
 * complete announcement.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "account/news/AnnouncementDataModel.h"
#include "engine/core/Log.h"
#include "shell/GameSetting.h"

using nlohmann::json;

static json Announcement(const char* date = "2021/3/5") {
    json none = {{"tc", ""}, {"en", ""}, {"jp", ""}};
    return {{"guid", "a1"},
            {"title", {{"tc", "公告"}, {"en", "News"}, {"jp", "お知らせ"}}},
            {"titleContentImageId", none},
            {"isTitleContentImage", false},
            {"content", none},
            {"contentImageId", none},
            {"isContentImage", false},
            {"type", 1},
            {"date", date}};
}

TEST(AnnouncementDataModel, SpeaksTheChosenLanguage) {
    GameSetting::SetGameLanguage(GameSetting::LanguageType::Traditional_Chinese);
    AnnouncementDataModel announcement(Announcement().dump());
    EXPECT_EQ(announcement.Date(), "2021/03/05");
    EXPECT_EQ(announcement.Title(), "公告");
    GameSetting::SetGameLanguage(GameSetting::LanguageType::Japanese);
    // The same object answers in the new language, so the title must be chosen at each call and
    // not when the text is read.
    EXPECT_EQ(announcement.Title(), "お知らせ");
    GameSetting::SetGameLanguage(GameSetting::LanguageType::Traditional_Chinese);
    // A date without month and day is filled up with zeros instead of being refused.
    EXPECT_EQ(AnnouncementDataModel(Announcement("2021").dump()).Date(), "2021/00/00");
}

TEST(AnnouncementDataModel, ABrokenOneCostsOnlyItself) {
    int logged = 0;
    SetErrorSink([&](const std::string&) { ++logged; });
    json incomplete = Announcement();
    incomplete.erase("guid");
    // Entries must be texts that hold JSON. The first and the last are good; the other four, among
    // them an announcement given as an object, are each logged and left out.
    json document = {
        {"item",
         {Announcement().dump(), "no json", incomplete.dump(), Announcement(), 7, Announcement().dump()}}};
    EXPECT_EQ(AnnouncementDataModel::ParseDocument(document.dump()).size(), 2u);
    EXPECT_EQ(logged, 4);
    for (const char* text : {"", "[]", "{}", "<html>", R"({"item": {}})"})
        EXPECT_THROW(AnnouncementDataModel::ParseDocument(text), FormatException) << text;
    SetErrorSink({});
}
