/*
 * Covers loading by key and the pools built on it: ZVAddressable, the named pools of
 * ResourceManager, and the pools of MonoObjectPool for objects, effects and UI elements. Each test
 * gets two catalogs, one with a and b, one with b and c, so b is held twice and x nowhere. Objects
 * go from template to copy, out to the scene and back into a pool. A Ref turns false once its
 * object is destroyed, which is how the tests see what was cleared.
 */
#include "engine/ui/UIRect.h"
#include "engine/world/ParticleEffect.h"
#include "framework/Exceptions.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/content/ResourceManager.h"
#include "framework/content/ZVAddressable.h"
#include "tests/engine/ContentFixture.h"

using namespace Zavel;

// Serves texts and objects of its own, and counts what is loaded.
class ShelfCatalog : public Catalog {
public:
    explicit ShelfCatalog(std::vector<std::string> keys) : _keys(std::move(keys)) {}
    // An unknown key gives an empty list, a known one a single place whose loader depends on the
    // kind asked for. The loaders are static because the places hold pointers to them.
    std::vector<AssetLocation> Locate(std::string_view key, std::type_index kind) const override {
        static const AssetLoader text{typeid(TextAsset), [](const AssetLocation& at) {
                                          ++g_loads;
                                          return [at]() -> AnyAsset {
                                              return std::make_shared<TextAsset>(at.key);
                                          };
                                      }};
        static const AssetLoader object{typeid(ObjectTemplate), [](const AssetLocation& at) {
                                            return [at]() -> AnyAsset {
                                                return std::make_shared<ObjectTemplate>(
                                                    SceneObject::Create(at.key, ObjectTemplate::Home()));
                                            };
                                        }};
        if (std::find(_keys.begin(), _keys.end(), key) == _keys.end()) return {};
        return {{std::string(key), "", {}, kind == typeid(TextAsset) ? &text : &object}};
    }
    // Shared by both catalogs and all tests, hence the reset in SetUp; only texts are counted, not
    // objects.
    static inline int g_loads = 0;

private:
    std::vector<std::string> _keys;
};

class Witness : public Component {
    LOCAL_COMPONENT(Witness, Component)

public:
    bool created = false;

protected:
    void OnCreate() override { created = true; }
};

class ContentPools : public ContentFixture {
protected:
    void SetUp() override {
        ContentFixture::SetUp();
        Content::AddCatalog(std::make_unique<ShelfCatalog>(std::vector<std::string>{"a", "b"}));
        Content::AddCatalog(std::make_unique<ShelfCatalog>(std::vector<std::string>{"b", "c"}));
        ShelfCatalog::g_loads = 0;
    }
};

TEST_F(ContentPools, UnknownKeysStartNothing) {
    auto fallback = std::make_shared<TextAsset>("error");
    EXPECT_EQ(ZVAddressable::LoadAssetAsync<TextAsset>("x", fallback).Result(), fallback);
    EXPECT_EQ(ZVAddressable::LoadAssetAsync<TextAsset>("c", fallback).Result()->text, "c");

    ContentHandle<std::vector<std::shared_ptr<TextAsset>>> many;
    ShelfCatalog::g_loads = 0;
    // One unknown key spoils the whole group: the handle stays empty and not even a or b is
    // loaded.
    EXPECT_FALSE(ZVAddressable::TryLoadAssetsAsync<TextAsset>(std::vector<std::string>{"a", "x", "b"}, many));
    EXPECT_FALSE(many);
    EXPECT_EQ(ShelfCatalog::g_loads, 0);
    ASSERT_TRUE(ZVAddressable::TryLoadAssetsAsync<TextAsset>(std::vector<std::string>{"c", "a"}, many));
    EXPECT_EQ(many.GetTask().Result()[0]->text, "c");

    // Here the unknown key is merely left out; the order asked for stays, and b gives one place
    // though two catalogs hold it.
    auto places = ZVAddressable::GetResourceLocations<TextAsset>({"b", "x", "a"});
    ASSERT_EQ(places.size(), 2u);
    EXPECT_EQ(places[1].key, "a");
    EXPECT_FALSE(ZVAddressable::InstantiateAsync("x").Result());
    EXPECT_EQ(ZVAddressable::InstantiateAsync("a").Result()->Name(), "a(Clone)");
}

TEST_F(ContentPools, NamedPoolsGrowWhenOneIsLeft) {
    struct {
        PoolInflationType type;
        int afterSix;
    } cases[] = {{PoolInflationType::DOUBLE, 6}, {PoolInflationType::INCREMENT, 1}};
    for (auto& c : cases) {
        auto& manager = ResourceManager::Instance();
        SceneObject& cell = SceneObject::Create("cell", ObjectTemplate::Home());
        cell.Add<Witness>();
        // Five are asked for and one more is made, so there are 6. Five takes leave 1; the sixth
        // finds the last one and lets the pool grow first, by 6 when doubling (1 + 6 - 1 = 6) or
        // by 1 (1 + 1 - 1 = 1).
        manager.InitPoolbyGB(cell, 5, c.type);
        Ref<SceneObject> root = manager.Holder().FindNamed("cellPool");
        EXPECT_EQ(root->ChildCount(), 6);
        std::vector<Ref<SceneObject>> taken;
        for (int i = 0; i < 6; ++i) {
            taken.push_back(manager.GetObjectFromPool("cell"));
            EXPECT_TRUE(taken.back()->IsActive());
            EXPECT_TRUE(taken.back()->Get<Witness>()->created);
            // A taken object stays a child of the pool's root until it is moved, so without this
            // the child counts would not show what is left.
            taken.back()->SetParent({});
        }
        EXPECT_EQ(root->ChildCount(), c.afterSix);
        manager.ReturnObjectToPool(taken[0]);
        manager.ReturnObjectToPool(taken[0]);
        EXPECT_EQ(root->ChildCount(), c.afterSix + 1);
        EXPECT_FALSE(taken[0]->IsActive());
        EXPECT_EQ(taken[0]->Name(), "cell");

        manager.Clear();
        manager.ReturnObjectToPool(taken[1]);
        EXPECT_TRUE(taken[1]->IsActive()) << "late returns are left alone";
        EXPECT_FALSE(manager.GetObjectFromPool("cell"));
        Destroy(cell);
        Loop::ClearScene();
    }
}

TEST_F(ContentPools, RowsThatGoWithTheirListAreNoLongerInUse) {
    auto& manager = ResourceManager::Instance();
    SceneObject& cell = SceneObject::Create("cell", ObjectTemplate::Home());
    manager.InitPoolbyGB(cell, 5);
    for (int opened = 0; opened < 50; ++opened) {
        SceneObject& list = SceneObject::Create("list");
        // The rows die with their list and are never handed back. Were they still counted as in
        // use, doubling would go by ever larger numbers over 50 rounds; the pool has to stay below
        // 20.
        for (int row = 0; row < 6; ++row) manager.GetObjectFromPool("cell")->SetParent(list);
        Destroy(list);
    }
    EXPECT_LT(manager.Holder().FindNamed("cellPool")->ChildCount(), 20);
    manager.Clear();
    Destroy(cell);
}

TEST_F(ContentPools, NamedPoolsComeFromContentToo) {
    auto& manager = ResourceManager::Instance();
    EXPECT_FALSE(manager.GetObjectFromPool("x", true, 3));
    EXPECT_EQ(log, "[ResourceManager] Invalide prefab name for pooling :x");
    EXPECT_EQ(manager.GetObjectFromPool("a", true, 3)->Name(), "a");
    // Three plus one; the copy just taken is still among them, as nobody moved it.
    EXPECT_EQ(manager.Holder().FindNamed("aPool")->ChildCount(), 4);
}

TEST_F(ContentPools, ContentObjectsComeBackOldestFirst) {
    auto take = [](const char* key) { return MonoObjectPool::GetAddressableObjectAsync(key).Result(); };
    Ref<SceneObject> first = take("a"), second = take("a"), out = take("a"), other = take("b");
    for (auto& object : {first, second, first})  // giving back twice counts once
        MonoObjectPool::RecycleAddressableObject(object->Name(), object);
    EXPECT_FALSE(first->IsActive());
    EXPECT_EQ(take("a"), first);
    EXPECT_EQ(take("a"), second);
    EXPECT_NE(take("a"), first);

    bool told = false;
    EXPECT_FALSE(MonoObjectPool::GetAddressableObjectAsync("x", [&](Ref<SceneObject> none) {
                     told = !none;
                 }).Result());
    EXPECT_TRUE(told);

    // Taken out and moved to the top of the scene: clearing a destroys even copies in use, and
    // leaves those of b alone.
    out->SetParent({});
    MonoObjectPool::ClearAddressableObject("a");
    EXPECT_FALSE(first || out) << "wherever they are";
    EXPECT_TRUE(other);
    MonoObjectPool::ClearAddressableObjectAll();
    // With the pools cleared, an object that comes back has no pool to go to and is destroyed.
    other = SceneObject::Create("b(Clone)");
    MonoObjectPool::RecycleAddressableObject("b(Clone)", other);
    EXPECT_FALSE(other) << "nobody keeps it";
}

TEST_F(ContentPools, AnEffectShowsForItsTime) {
    auto original = Content::Get<ObjectTemplate>("a");
    // Added to the loaded original, so the copies taken from it carry an effect.
    original->Object().Add<ParticleEffect>().data = std::make_shared<EffectData>();
    auto shown = MonoObjectPool::GetAddressableParticleAuto("a", {1, 2, 3}, 1000);
    auto lost = MonoObjectPool::GetAddressableParticleAuto("a", {}, 1000);
    std::vector<Ref<ParticleEffect>> effects;
    for (auto& root : Loop::Roots())
        for (auto& effect : root->GetAll<ParticleEffect>(false)) effects.push_back(effect);
    ASSERT_EQ(effects.size(), 2u);
    EXPECT_EQ(effects[0]->Holder().WorldPosition(), (Vec3{1, 2, 3}));
    EXPECT_TRUE(effects[0]->Playing());
    // Destroyed before its 1000 ms are over; its task must complete all the same.
    Destroy(effects[1]->Holder());
    Loop::Step(1.1);
    EXPECT_TRUE(shown.Completed() && lost.Completed());
    EXPECT_FALSE(effects[0]->IsActive());
    // The effect went back to the pool after its time, so the next request gets the same one.
    EXPECT_EQ(MonoObjectPool::GetAddressableParticleAsync("a").Result(), effects[0]);
    MonoObjectPool::ClearAddressableParticleAll();
    EXPECT_FALSE(effects[0]);
}

TEST_F(ContentPools, ElementsComeFromTheirTemplate) {
    UIRect& original = SceneObject::Create("star").Add<UIRect>();
    std::string key = MonoObjectPool::CreateUIObjectPool(original);
    Ref<UIRect> star = MonoObjectPool::GetUIObject(key), next = MonoObjectPool::GetUIObject(key);
    MonoObjectPool::RecycleUIObjecte(key, star);
    EXPECT_EQ(MonoObjectPool::GetUIObject(key), star);
    MonoObjectPool::ClearUIObject();
    EXPECT_FALSE(star || next);
    // Clearing forgets the key with its elements, so asking again throws instead of giving
    // nothing.
    EXPECT_THROW(MonoObjectPool::GetUIObject(key), ZVException);
}
