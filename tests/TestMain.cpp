#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/core/Log.h"

// Following the storage that drivers load for each thread makes the search for leaks crash now and then.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

// Programs that run side by side write to folders of the same names, so each has a place of its own.
struct TempFolder {
    std::string path = testing::TempDir() + "test.XXXXXX";
    TempFolder() {
        if (!mkdtemp(path.data())) std::abort();
        setenv("TEST_TMPDIR", path.c_str(), 1);
        setenv("XDG_DATA_HOME", (path + "/home").c_str(), 1);  // and leave alone whoever plays here
    }
    ~TempFolder() { std::filesystem::remove_all(path); }
};

// What the program noted on the way to a failure.
struct NotesOfFailures : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { TakeNotes(); }
    void OnTestEnd(const testing::TestInfo& test) override {
        if (test.result()->Failed()) std::fputs(TakeNotes().c_str(), stderr);
    }
};

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new NotesOfFailures);
    TempFolder folder;
    return RUN_ALL_TESTS();
}
