/*
 * Checks that a ZVFile creates its folder and file, replaces its content only when a write
 * succeeds, and decodes text by its byte-order mark. It works on real files in the temporary
 * folder of the test run.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/Errors.h"
#include "framework/io/ZVFile.h"

using Zavel::IO::ZVFile;

TEST(ZVFile, IsMadeWithItsFolderAndKeepsWhatItHolds) {
    std::string folder = testing::TempDir() + "zvfile/a/b";
    // Leftovers of an earlier run would hide a constructor that fails to create the folders.
    std::filesystem::remove_all(testing::TempDir() + "zvfile");
    ZVFile file(folder, "x.txt");
    EXPECT_EQ(file.FilePath(), folder + "/x.txt");
    EXPECT_EQ(file.GetMd5(), "d41d8cd98f00b204e9800998ecf8427e");
    file.WriteAllText("小火龍");
    // Three characters of three bytes each in UTF-8; a mark would make it 12.
    EXPECT_EQ(file.ReadAllBytes().size(), 9u) << "no byte-order mark";
    EXPECT_EQ(ZVFile(folder, "x.txt").ReadAllText(), "小火龍");

    std::filesystem::create_directory(folder + "/x.txt.new");  // stands in the way of writing
    EXPECT_THROW(file.WriteAllText("lost"), IOException);
    EXPECT_EQ(file.ReadAllText(), "小火龍") << "a failed write leaves the old content";
    std::filesystem::remove_all(folder);
    EXPECT_THROW(file.ReadAllText(), IOException);
}

TEST(ZVFile, ReadsTextInTheEncodingOfItsMark) {
    using namespace std::string_view_literals;
    ZVFile file(testing::TempDir() + "zvfile", "marks.txt");
    struct {
        const char* name;
        // A string_view with the sv suffix keeps the length, since the UTF-32 samples contain zero
        // bytes that would end a plain C string.
        std::string_view bytes;
    } cases[] = {
        {"UTF-8",
         "\xEF\xBB\xBF"
         "龍\xF0\x9F\x90\x89"sv},
        {"UTF-16, low byte first", "\xFF\xFE\x8D\x9F\x3D\xD8\x09\xDC"sv},
        {"UTF-16, high byte first", "\xFE\xFF\x9F\x8D\xD8\x3D\xDC\x09"sv},
        {"UTF-32, low byte first", "\xFF\xFE\0\0\x8D\x9F\0\0\x09\xF4\x01\0"sv},
        {"UTF-32, high byte first", "\0\0\xFE\xFF\0\0\x9F\x8D\0\x01\xF4\x09"sv},
    };
    for (auto& c : cases) {
        file.WriteAllBytes(BytesOf(c.bytes));
        EXPECT_EQ(file.ReadAllText(), "龍🐉") << c.name;
    }
}
