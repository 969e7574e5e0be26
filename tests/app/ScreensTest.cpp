// Loads every screen file and help page of the content, so that a field, an operation, a picture or a text
// that is missing in one of them is found here.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/content/FolderCatalog.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UITextId.h"
#include "framework/data/ZVSqlite.h"
#include "story/help/HelperAsset.h"

class Screens : public testing::Test {
protected:
    Screens() { Content::AddCatalog(std::make_unique<FolderCatalog>("content")); }
    ~Screens() override {
        Content::Clear();
        Loop::Clear();
    }
};

TEST_F(Screens, AllLoad) {
    Zavel::Data::ZVSqlite tables(std::filesystem::canonical("/proc/self/exe").parent_path() / "data.db");
    tables.Open();
    FolderCatalog catalog("content");
    auto screens = catalog.All(typeid(ObjectTemplate));
    EXPECT_FALSE(screens.empty());
    for (const AssetLocation& at : screens) {
        try {
            auto screen = Content::Get<ObjectTemplate>(at.key);
            for (const auto& text : screen->Object().GetAll<UITextId>()) {
                bool found = false;
                tables.Select("lnterfacelanguage", {"Id"}, {text->id}, [&](const auto&) { found = true; });
                EXPECT_TRUE(found) << at.file << ": there is no text " << text->id;
            }
        } catch (const Exception& e) {
            ADD_FAILURE() << e.Message();
        }
    }
    for (const AssetLocation& help : catalog.All(typeid(HelperAsset)))
        EXPECT_NO_THROW(help.loader->read(help)()) << help.file;
}

TEST_F(Screens, DraftsOfAllPanelsLoadAsTheyAre) {
    for (const ComponentType* type : ComponentType::All()) {
        if (!type->make || !type->FindField("SysInstruction")) continue;
        std::string draft = DraftScreen(*type);
        EXPECT_NO_THROW(BuildScreen(draft, "draft", type->name)) << draft;
    }
}
