#include "engine/platform/StoredSettings.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/core/Log.h"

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

    std::ofstream(path) << "{\"half";
    SetErrorSink([](const std::string&) {});
    StoredSettings::Open(path);
    SetErrorSink({});
    EXPECT_FALSE(StoredSettings::Has("User.Name"));
    EXPECT_TRUE(std::filesystem::exists(path.string() + ".spoilt"));
    StoredSettings::Open("");
}
