#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

// Following the storage that drivers load for each thread makes the search for leaks crash now and then.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

// Programs that run side by side write to folders of the same names, so each has a place of its own.
struct TempFolder {
    std::string path = testing::TempDir() + "test.XXXXXX";
    TempFolder() {
        if (!mkdtemp(path.data())) std::abort();
        setenv("TEST_TMPDIR", path.c_str(), 1);
    }
    ~TempFolder() { std::filesystem::remove_all(path); }
};

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    TempFolder folder;
    return RUN_ALL_TESTS();
}
