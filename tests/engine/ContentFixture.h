// A content folder of a test's own, with a clock that it steps; errors end up in `log`.
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/content/FolderCatalog.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Loop.h"

class ContentFixture : public testing::Test {
protected:
    // With the clock taken over, loads finish at once instead of on a worker. The sink holds
    // `this`, so TearDown has to remove it.
    void SetUp() override {
        Clock::TakeOver(0);
        SetErrorSink([this](const std::string& message) { log += message; });
    }
    // Errors while content and objects are cleared still reach `log`, and the files go last.
    void TearDown() override {
        Content::Clear();
        Loop::Clear();
        Clock::GiveBack();
        SetErrorSink({});
        std::filesystem::remove_all(folder);
    }
    void Write(const std::string& name, const std::string& text) {
        std::filesystem::create_directories(std::filesystem::path(folder + "/" + name).parent_path());
        std::ofstream(folder + "/" + name) << text;
    }
    void Open() { Content::AddCatalog(std::make_unique<FolderCatalog>(folder)); }

    // The process number keeps test programs that run side by side apart.
    std::string folder = testing::TempDir() + "content" + std::to_string(getpid());
    std::string log;
};
