// Loads every screen file of the content, so that a field, an operation or a picture that is missing in one
// of them is found here.
#include <gtest/gtest.h>

#include "engine/content/FolderCatalog.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Screen.h"

TEST(Screens, AllLoad) {
    auto catalog = std::make_unique<FolderCatalog>("content");
    auto screens = catalog->All(typeid(ObjectTemplate));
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
