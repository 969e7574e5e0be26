#include <gtest/gtest.h>

// Following the storage that drivers load for each thread makes the search for leaks crash now and then.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
