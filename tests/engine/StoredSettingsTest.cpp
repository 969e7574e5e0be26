#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/content/ReadFile.h"
#include "engine/core/Log.h"
#include "engine/platform/StoredSettings.h"

TEST(StoredSettings, LastBetweenRunsAndSurviveASpoiltFile) {
    auto path = std::filesystem::temp_directory_path() / "settings-test" / "settings.json";
    std::filesystem::remove_all(path.parent_path());
    StoredSettings::Open(path);
    StoredSettings::Set("Audio.MusicVolume", 0.25f);
    StoredSettings::Set("User.Name", "小火龍");
    StoredSettings::Set("Count", 7);
    StoredSettings::Delete("Count");
    StoredSettings::Open(path);
    EXPECT_EQ(StoredSettings::GetFloat("Audio.MusicVolume"), 0.25f);
    EXPECT_EQ(StoredSettings::GetString("User.Name"), "小火龍");
    EXPECT_FALSE(StoredSettings::Has("Count"));
    EXPECT_EQ(StoredSettings::GetInt("User.Name", 3), 3) << "a text is no number";

    SetErrorSink([](const std::string&) {});
    struct {
        const char *written, *place;                 // where such a file is put
    } cases[] = {{R"({"User.Name": "Hazel"})", ""},  // by the first versions
                 {R"({"User.Name": "Hazel", "Version": 1})", ""},
                 {R"({"User.Name": "Hazel", "Version": 2})", ".newer"},
                 {R"({"User.Name": {"Version": 3}, "Version": 3})", ".newer-2"},
                 {R"({"half)", ".spoilt"}};
    for (auto& c : cases) {
        std::ofstream(path) << c.written;
        std::string aside = StoredSettings::Open(path);
        EXPECT_EQ(aside, *c.place ? path.string() + c.place : "") << c.written;
        EXPECT_EQ(StoredSettings::Has("User.Name"), aside.empty()) << c.written;
        if (!aside.empty()) EXPECT_EQ(ReadFile(aside), c.written);
    }
    SetErrorSink({});
    StoredSettings::Open("");
}

TEST(StoredSettings, AreWrittenAsSoonAsThereIsRoomAgain) {
    auto folder = std::filesystem::temp_directory_path() / "settings-room";
    std::filesystem::remove_all(folder);
    std::ofstream(folder) << "in the folder's place";
    int told = 0;
    StoredSettings::TellUnsaved([&] { ++told; });
    SetErrorSink([](const std::string&) {});
    StoredSettings::Open(folder / "settings.json");
    StoredSettings::Set("User.Password", "secret");
    StoredSettings::Set("Count", 7);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(StoredSettings::GetInt("Count"), 7);
    std::filesystem::remove(folder);
    StoredSettings::Set("Count", 8);
    SetErrorSink({});
    StoredSettings::TellUnsaved({});
    StoredSettings::Open(folder / "settings.json");
    EXPECT_EQ(StoredSettings::GetString("User.Password"), "secret");
    StoredSettings::Open("");
}
