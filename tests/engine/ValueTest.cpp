/*
 * Checks that a Value answers to the exact type it was made from, so an enum doesn't pass for an
 * int, and that wrong and empty casts throw different exceptions.
 */
#include <gtest/gtest.h>

#include "engine/core/Value.h"

TEST(Value, IsTestedByItsExactType) {
    enum class Mode { A, B };
    ValueList list = {"text", 1, int64_t{1}, 1.0f, Mode::B, nullptr, std::vector<int>{1}};
    EXPECT_TRUE(list[0].Is<std::string>());
    EXPECT_TRUE(list[1].Is<int>());
    EXPECT_FALSE(list[1].Is<int64_t>());
    EXPECT_FALSE(list[4].Is<int>());
    EXPECT_EQ(list[4].As<Mode>(), Mode::B);
    EXPECT_TRUE(list[5].IsNone());
    EXPECT_THROW(list[5].As<int>(), NullReferenceException);
    EXPECT_THROW(list[2].As<int>(), InvalidCastException);
    EXPECT_TRUE(list[6].Is<std::vector<int>>());
}
