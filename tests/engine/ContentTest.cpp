/*
 * Follows assets from a key to the loaded thing: keys are located among the files of a temporary
 * folder, then loaded, instantiated or opened as a scene, and given back. Two kinds made up here,
 * one that fails and one that yields an object, stand beside plain texts. Loads finish at once
 * while the fixture holds the clock; the one test about loads under way gives it back and steps
 * until they arrive.
 */
#include "engine/content/Scenes.h"
#include "tests/engine/ContentFixture.h"

struct Broken {};
// Registers while the program starts, before a test runs. The error comes from the inner function,
// so reading the asset fails and not finding it.
static const bool g_broken = RegisterAsset<Broken>({"broken"}, [](const AssetLocation&) {
    return std::function<std::shared_ptr<Broken>()>(
        []() -> std::shared_ptr<Broken> { throw IOException("torn"); });
});
static const bool g_object = RegisterAsset<ObjectTemplate>({"thing"}, [](const AssetLocation& at) {
    // The job may run later on a worker, so it keeps its own copy of the key instead of a
    // reference to `at`.
    return std::function([key = at.key] {
        return std::make_shared<ObjectTemplate>(SceneObject::Create(key, ObjectTemplate::Home()));
    });
});

class ContentTest : public ContentFixture {
protected:
    void SetUp() override {
        ContentFixture::SetUp();
        Write("texts/a.txt", "first");
        Write("texts/b.txt", "second");
        Write("a.thing", "");
        Write("bad.broken", "");
        // Rules are tried from the top. "7-2_Story" fits the first with monster 7 and occupation 2
        // and leads to story7, whose text gets the 2 filled in. There is no story8, so "8-2_Story"
        // goes on to the second rule and ends at "a".
        Write("keys.txt",
              "# icons\n{monster}-{occupation}_Story = story{monster}\n{id}_Story = a\n{id}_Twins = "
              "twins{id}{id}\n");
        Write("others/twins33.txt", "both");
        Write("texts/story7.txt", "seven for {occupation}");
        Open();
    }
};

TEST_F(ContentTest, KeysAreFoundByKindFamilyAndLabel) {
    // A folder's name yields everything in it, with placeholders left as written. "_Story" finds
    // nothing because a placeholder needs at least one character, and "bad" because its file is of
    // another kind.
    struct {
        const char* key;
        std::vector<std::string> texts;
    } cases[] = {
        {"a", {"first"}},
        {"7-2_Story", {"seven for 2"}},
        {"8-2_Story", {"first"}},
        {"3_Twins", {"both"}},
        {"_Story", {}},
        {"texts", {"first", "second", "seven for {occupation}"}},
        {"bad", {}},
    };
    for (auto& c : cases) {
        std::vector<std::string> texts;
        for (auto& asset :
             Content::Load<TextAsset>(Content::Locate(c.key, typeid(TextAsset))).GetTask().Result())
            texts.push_back(asset->text);
        EXPECT_EQ(texts, c.texts) << c.key;
    }
    EXPECT_THROW(Content::Get<TextAsset>("nothing"), KeyNotFoundException);
}

TEST_F(ContentTest, ABrokenAssetYieldsNoneAndIsLogged) {
    auto load = Content::Load<Broken>(Content::Locate("bad", typeid(Broken))[0]);
    // A failed load still completes, with null as its result, so those who wait for it go on.
    ASSERT_TRUE(load.GetTask().Completed());
    EXPECT_EQ(load.GetTask().Result(), nullptr);
    EXPECT_EQ(log, "content \"bad\": torn");
}

TEST_F(ContentTest, ReleasingAnInstanceDestroysItWhereverItIs) {
    auto at = Content::Locate("a", typeid(ObjectTemplate))[0];
    auto& parent = SceneObject::Create("parent");
    auto handle = Content::Instantiate(at, parent);
    Ref<SceneObject> instance = handle.GetTask().Result();
    EXPECT_EQ(instance->Name(), "a(Clone)");
    EXPECT_EQ(instance->Parent(), &parent);
    EXPECT_TRUE(instance->IsActive());
    // The instance leaves its parent first, so it can only go because of its handle. Releasing
    // twice does no more than releasing once.
    instance->SetParent({});
    handle.Release();
    handle.Release();
    EXPECT_FALSE(instance);
}

TEST_F(ContentTest, AnInstanceOnItsWayFollowsItsHandleAndItsParent) {
    Clock::GiveBack();  // loads now run on a worker
    auto at = Content::Locate("a", typeid(ObjectTemplate))[0];
    auto& parent = SceneObject::Create("parent");
    // Three loads under way at the same time: one loses its handle, one its parent and one
    // nothing. The first two must end with no object instead of leaving one in the scene.
    auto released = Content::Instantiate(at), orphan = Content::Instantiate(at, parent),
         fine = Content::Instantiate(at);
    ASSERT_FALSE(fine.GetTask().Completed());
    released.Release();
    Destroy(parent);
    while (!fine.GetTask().Completed()) Loop::Step(0.001);
    EXPECT_FALSE(released.GetTask().Result());
    EXPECT_FALSE(orphan.GetTask().Result());
    EXPECT_TRUE(fine.GetTask().Result());
}

TEST_F(ContentTest, InitialisingTakesAFrameAndUnusedAssetsGo) {
    Task<> ready = Content::Initialize();
    EXPECT_FALSE(ready.Completed());
    Loop::Step(0.01);
    EXPECT_TRUE(ready.Completed());
    // The pointer returned is dropped at once, so only the content's own store still holds "a".
    // "b" stays because `used` holds it, and asking again gives the same object.
    std::weak_ptr<TextAsset> unused = Content::Get<TextAsset>("a");
    auto used = Content::Get<TextAsset>("b");
    Content::UnloadUnused();
    EXPECT_TRUE(unused.expired());
    EXPECT_EQ(Content::Get<TextAsset>("b"), used);
}

TEST_F(ContentTest, OfTwoSceneChangesTheLastCounts) {
    Write("more/b.thing", "");
    Content::AddCatalog(std::make_unique<FolderCatalog>(folder + "/more"));
    auto first = LoadScene("a"), second = LoadScene("b");
    for (int i = 0; i < 5; ++i) Loop::Step(0.01);
    // The scene asked for first is cancelled, and whoever waits for it learns so by an exception.
    // Result of the second would throw as well if its load had failed.
    EXPECT_THROW(first.Result(), TaskCanceledException);
    second.Result();
    std::set<std::string> names;
    for (const auto& root : Loop::Roots()) names.insert(root->Name());
    EXPECT_TRUE(names.contains("b(Clone)"));
    EXPECT_FALSE(names.contains("a(Clone)"));
}
