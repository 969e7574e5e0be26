// Loads every screen file and help page of the content, so that a field, an operation or a picture that is
// missing in one of them is found here.
#include <gtest/gtest.h>

#include "engine/content/FolderCatalog.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Screen.h"
#include "story/help/HelperAsset.h"

TEST(Screens, AllLoad) {
    auto catalog = std::make_unique<FolderCatalog>("content");
    auto screens = catalog->All(typeid(ObjectTemplate));
    for (auto& help : catalog->All(typeid(HelperAsset))) screens.push_back(help);
    Content::AddCatalog(std::move(catalog));
    EXPECT_FALSE(screens.empty());
    for (const AssetLocation& screen : screens) {
        try {
            screen.loader->read(screen)();
        } catch (const Exception& e) {
            ADD_FAILURE() << e.Message();
        }
    }
    Content::Clear();
    Loop::Clear();
}
