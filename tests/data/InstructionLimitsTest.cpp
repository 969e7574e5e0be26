/*
 * Writes a small instruction file into a temporary folder, adds that folder as a content catalog
 * and checks the numbers of the asset loaded by its name.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "data/SystemInstructionDataAssets.h"
#include "engine/content/FolderCatalog.h"

// No page of ours shows them; whoever writes one finds them in content.
TEST(InstructionLimits, AreReadFromTheirFile) {
    const std::string folder = testing::TempDir() + "instruction";
    std::filesystem::create_directories(folder);
    // The stream is a temporary, so it is closed and the text written out before the catalog looks
    // for it.
    std::ofstream(folder + "/Limits.instruction") << "instruction maxPoint=40\n"
                                                     "    progress Checkpoint=6 OpenPoint=5\n"
                                                     "    gold GeneralQuantity=3 SpecialQuantity=2\n";
    Content::AddCatalog(std::make_unique<FolderCatalog>(folder));
    auto limits = Content::Get<SystemInstructionDataAssets>("Limits");
    EXPECT_EQ(limits->maxPoint, 40);
    EXPECT_EQ(limits->checkpointDatas.at(0).OpenPoint, 5);
    // The sum of both quantities, 3 + 2.
    EXPECT_EQ(limits->goldData.FillQuantity(), 5);
    Content::Clear();
    std::filesystem::remove_all(folder);
}
