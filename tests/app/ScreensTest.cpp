// Loads every screen file and help page of the content, so that a field, an operation, a picture or a text
// that is missing in one of them is found here.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/content/FolderCatalog.h"
#include "engine/core/Text.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"
#include "engine/ui/UITextId.h"
#include "framework/data/ZVSqlite.h"
#include "story/guide/GuidebookAsset.h"
#include "story/help/HelperAsset.h"
#include "story/help/TipAsset.h"
#include "story/pages/StorybookSO.h"

class Screens : public testing::Test {
protected:
    Screens() { Content::AddCatalog(std::make_unique<FolderCatalog>("content")); }
    ~Screens() override {
        Content::Clear();
        Loop::Clear();
    }
};

TEST_F(Screens, AllLoad) {
    // The tables are read from beside the test program, whatever folder it is started in.
    Zavel::Data::ZVSqlite tables(std::filesystem::canonical("/proc/self/exe").parent_path() / "data.db");
    tables.Open();
    FolderCatalog catalog("content");
    auto screens = catalog.All(typeid(ObjectTemplate));
    EXPECT_FALSE(screens.empty());
    for (const AssetLocation& at : screens) {
        // Caught for each screen, so that one broken file doesn't hide the faults of those after
        // it.
        try {
            auto screen = Content::Get<ObjectTemplate>(at.key);
            for (const auto& text : screen->Object().GetAll<UITextId>()) {
                bool found = false;
                // The callback runs for a row that matches, so found stays false if the table has
                // no such Id.
                tables.Select("lnterfacelanguage", {"Id"}, {text->id}, [&](const auto&) { found = true; });
                EXPECT_TRUE(found) << at.file << ": there is no text " << text->id;
            }
        } catch (const Exception& e) {
            ADD_FAILURE() << e.Message();
        }
    }
    // Reading has two steps, the read itself and the call of what it returns, and neither may
    // throw.
    for (std::type_index kind : {std::type_index(typeid(HelperAsset)), std::type_index(typeid(TipAsset)),
                                 std::type_index(typeid(StorybookSO))})
        for (const AssetLocation& at : catalog.All(kind)) EXPECT_NO_THROW(at.loader->read(at)()) << at.file;
}

// A lesson that points to nothing ends there.
TEST_F(Screens, LessonsPointToWidgetsThatAreThere) {
    FolderCatalog catalog("content");
    auto lessons = catalog.All(typeid(GuidebookAsset));
    EXPECT_FALSE(lessons.empty());
    for (const AssetLocation& at : lessons) {
        auto lesson = Content::Get<GuidebookAsset>(at.key);
        // Both keys may be empty; one that is given must lead to a lesson.
        for (const std::string& key : {lesson->NextGuidebook, lesson->SaveKey})
            EXPECT_TRUE(key.empty() || !Content::Locate(key, typeid(GuidebookAsset)).empty())
                << at.file << ": there is no lesson " << key;
        for (const GuidePageAsset& page : lesson->GuidePages) {
            // Pages that don't wait for a tap on their target are not checked.
            if (!page.WaitTargetOnClick) continue;
            Ref<SceneObject> found = Content::Get<ObjectTemplate>(page.TargetUI)->Object();
            // Follows the path down from the top of the screen, and once a name isn't found the
            // result stays empty. Of a step only the part before "|" is looked up, and steps with
            // Monster_ are passed over: "list/Monster_1/icon|2" looks for list and then for icon
            // below it.
            for (const std::string& step : Split(page.TargetPath, "/"))
                if (found && !step.starts_with("Monster_")) found = found->FindNamed(Split(step, "|")[0]);
            EXPECT_TRUE(found) << at.file << ": " << page.TargetUI << " has no " << page.TargetPath;
        }
    }
}

// Whoever plays by keys gets out of whatever can be left.
TEST_F(Screens, EscapeLeadsBackFromEachPanel) {
    // The screens that escape must not leave. The comparison below works both ways, so a listed
    // screen that gets such a button fails too.
    const std::set<std::string_view> kStay = {"Page_BattleResult", "Page_CachaponPlay",   "Page_Download",
                                              "Page_Prologue",     "Page_RewardShow",     "Pop_Guide",
                                              "Pop_InputUserName", "Pop_MonsterTransfer", "Pop_PacketError",
                                              "Pop_PrivacyPolicy"};
    for (const AssetLocation& at : FolderCatalog("content").All(typeid(ObjectTemplate))) {
        if (!at.key.starts_with("Pop_") && !at.key.starts_with("Page_")) continue;
        auto buttons = Content::Get<ObjectTemplate>(at.key)->Object().GetAll<UIButton>();
        bool leadsBack = std::ranges::any_of(buttons, [](const auto& button) {
            // A button named "close" only counts while it is switched on itself; others with the
            // escape key count even when hidden.
            bool cross = button->Name() == "close";  // many windows have one, and some hide it
            return button->key == "escape" && (!cross || button->Holder().ActiveSelf());
        });
        EXPECT_EQ(leadsBack, !kStay.contains(at.key)) << at.file;
    }
}

// How much lighter one colour is than the other, as eyes see it: 1 the same, 21 black and white.
static float Contrast(const Color& a, const Color& b) {
    // Undoes the curve of the stored values and weighs the three parts. Black gives 0.05 and white
    // 0.05 + 1 = 1.05, so their ratio is 21. The 0.05 also keeps the division away from zero, and
    // the order of the two colours doesn't matter.
    auto light = [](const Color& color) {
        auto part = [](float value) {
            return value <= 0.04045f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f);
        };
        return 0.05f + 0.2126f * part(color.r) + 0.7152f * part(color.g) + 0.0722f * part(color.b);
    };
    return std::max(light(a), light(b)) / std::min(light(a), light(b));
}

// The shape that an object stands on, if it has no picture; none for one that stands on the scene.
static Ref<UIImage> GroundOf(Ref<SceneObject> object) {
    // Begins with the object itself and goes up to the first image that is nearly opaque. Fainter
    // ones are passed over. If that image has a picture the search ends with none, since one
    // colour can't stand for it.
    for (; object; object = object->Parent())
        if (auto image = object->Get<UIImage>(); image && image->GetColor().a > 0.9f)
            return image->GetSprite() ? nullptr : image;
    return {};
}

// Letters with an edge bring their own ground along.
TEST_F(Screens, LettersStandOutFromTheShapeBehindThem) {
    constexpr float kReadable = 4.2f;
    for (const AssetLocation& at : FolderCatalog("content").All(typeid(ObjectTemplate)))
        for (const auto& text : Content::Get<ObjectTemplate>(at.key)->Object().GetAll<UIText>()) {
            Ref<UIImage> ground = GroundOf(text->Holder());
            if (text->outline > 0 || !ground) continue;
            const Color &top = ground->GetColor(), &low = ground->bottomColor;
            // A negative red in the bottom colour means that the shape has just one colour.
            // Otherwise the letters are measured against the middle of the two: 0.2 above and 0.4
            // below count as 0.3.
            EXPECT_GT(Contrast(text->GetColor(), low.r < 0 ? top : Lerp(top, low, 0.5f)), kReadable)
                << at.file << ": " << text->Holder().Name();
        }
}

TEST_F(Screens, DraftsOfAllPanelsLoadAsTheyAre) {
    for (const ComponentType* type : ComponentType::All()) {
        // Leaves out types that can't be created and those without this field.
        if (!type->make || !type->FindField("SysInstruction")) continue;
        std::string draft = DraftScreen(*type);
        // The draft written from the type must be readable again as a screen; it is printed if it
        // isn't.
        EXPECT_NO_THROW(BuildScreen(draft, "draft", type->name)) << draft;
    }
}
