/*
 * Keeps two sorts of pools: those filled by content key, with one Family for each type of object,
 * and those filled by cloning a template under a generated key. Both hand out the oldest waiting
 * object and make a new one only when none waits. Recycled objects are hidden and moved below a
 * root that outlives scene changes; one whose pool is gone by then is destroyed instead. Clearing
 * a content pool releases its handles, clearing a template pool destroys its clones, whether
 * waiting or out.
 */
#include "framework/content/MonoObjectPool.h"

#include <random>

#include "engine/ui/UIRect.h"
#include "engine/world/ParticleEffect.h"
#include "framework/Exceptions.h"
#include "framework/ZVDebugMsg.h"
#include "framework/content/ZVAddressable.h"

namespace Zavel {

namespace {

// Where waiting objects are kept, over all changes of scene.
SceneObject& Root() {
    static Ref<SceneObject> root;
    // Made on first use, and again should the root have been destroyed in between.
    if (!root) {
        root = SceneObject::Create("MonoObjectPool");
        root->KeepAcrossScenes();
    }
    return *root;
}

void PutAway(SceneObject& object, std::deque<Ref<SceneObject>>& waiting) {
    // Recycling an object twice must leave a single entry, or two later takers would be handed the
    // same object.
    if (std::find(waiting.begin(), waiting.end(), Ref<SceneObject>(object)) != waiting.end()) return;
    object.SetActive(false);
    object.SetParent(Root(), true);
    waiting.push_back(object);
}

// The oldest that nobody has destroyed meanwhile; none when no one waits.
Ref<SceneObject> TakeOldest(std::deque<Ref<SceneObject>>& waiting) {
    Ref<SceneObject> object;
    // Entries destroyed while waiting are dropped on the way: from {destroyed, B, C} this returns
    // B and leaves {C}.
    while (!object && !waiting.empty()) {
        object = waiting.front();
        waiting.pop_front();
    }
    return object;
}

template <class T>
Ref<T> As(const Ref<SceneObject>& object) {
    // The pools hold scene objects whatever the family, so any other type is looked up on the
    // object; an object without such a part gives none.
    if constexpr (std::same_as<T, SceneObject>)
        return object;
    else
        return object ? object->Get<T>() : nullptr;
}
template <class T>
SceneObject& ObjectOf(const Ref<T>& part) {
    if constexpr (std::same_as<T, SceneObject>)
        return *part;
    else
        return part->Holder();
}

// The pools of one kind of object, by content key.
template <class T>
class Family {
public:
    // The key comes by value because the coroutine still needs it after the caller's own string
    // may be gone.
    Task<Ref<T>> Take(std::string key, MonoObjectPool::Callback<T> callback) {
        // Indexing makes the pool if there is none, so a later Recycle under this key finds one
        // and puts the object away rather than destroying it.
        Ref<SceneObject> object = TakeOldest(_pools[key].waiting);
        ContentHandle<Ref<SceneObject>> handle;
        if (!object && ZVAddressable::TryInstantiateAsync(key, handle, Root())) {
            // Stored before the wait, so that a Clear arriving meanwhile releases this handle with
            // the others. The pool is looked up again instead of being held by reference, and
            // isn't touched after the wait.
            _pools[key].handles.push_back(handle);
            object = co_await handle;
        }
        Ref<T> taken = As<T>(object);
        // Called with none as well when nothing could be made, so a callback has to test what it
        // gets.
        if (callback) callback(taken);
        co_return taken;
    }
    // Copies are named after their key with "(Clone)", so an object's own name will do.
    void Recycle(std::string_view key, const Ref<T>& part) {
        // Cuts an object's name back to its key: "100066(Clone)" gives "100066". Without a
        // parenthesis find returns npos and the whole key is kept, so both forms work.
        auto pool = _pools.find(std::string(key.substr(0, key.find('('))));
        if (pool == _pools.end())
            Destroy(ObjectOf(part));
        else
            PutAway(ObjectOf(part), pool->second.waiting);
    }
    void Clear(const std::string& key) {
        // The pool leaves the map before its handles are released. Objects still out then find no
        // pool when they come back, unless a new Take has made one under the same key.
        auto pool = _pools.extract(key);
        if (!pool) return;
        for (const auto& handle : pool.mapped().handles) handle.Release();
    }
    // Starts again from the first pool each time, because Clear removes the entry and an iterator
    // to it would no longer be valid.
    void ClearAll() {
        while (!_pools.empty()) Clear(std::string(_pools.begin()->first));
    }

private:
    struct Pool {
        std::deque<Ref<SceneObject>> waiting;
        // One for each object instantiated here, waiting or out; a reused object adds none.
        std::vector<ContentHandle<Ref<SceneObject>>> handles;
    };
    std::unordered_map<std::string, Pool> _pools;
};

template <class T>
Family<T>& FamilyOf() {
    // One family for each type for the whole program. The same key taken as a UIRect and as a
    // SceneObject therefore uses two separate pools, and an object must go back through the
    // functions of the type it was taken by.
    static Family<T> family;
    return family;
}

struct TemplatePool {
    Ref<UIRect> original;
    std::deque<Ref<SceneObject>> waiting;
    // Each clone made, including those that are out, so that clearing can reach them all. The
    // template itself is only copied and never destroyed here.
    std::vector<Ref<SceneObject>> all;
};
std::unordered_map<std::string, TemplatePool>& TemplatePools() {
    static std::unordered_map<std::string, TemplatePool> pools;
    return pools;
}

// 8-4-4-4-12 hexadecimal digits
std::string NewKey() {
    static std::random_device random;
    // The layout of a random UUID: the fixed 4 is its version and the 8 its variant, and only the
    // x places are drawn.
    std::string key = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx";
    for (char& c : key)
        if (c == 'x') c = "0123456789abcdef"[random() % 16];
    return key;
}

}  // namespace

Task<Ref<ParticleEffect>> MonoObjectPool::GetAddressableParticleAsync(std::string key,
                                                                      Callback<ParticleEffect> callback) {
    return FamilyOf<ParticleEffect>().Take(std::move(key), std::move(callback));
}
void MonoObjectPool::RecycleAddressableParticle(std::string_view key, Ref<ParticleEffect> effect) {
    FamilyOf<ParticleEffect>().Recycle(key, effect);
}
void MonoObjectPool::ClearAddressableParticle(const std::string& key) {
    FamilyOf<ParticleEffect>().Clear(key);
}
void MonoObjectPool::ClearAddressableParticleAll() { FamilyOf<ParticleEffect>().ClearAll(); }

Task<> MonoObjectPool::GetAddressableParticleAuto(std::string key, Vec3 position, int time) {
    Ref<ParticleEffect> effect = co_await GetAddressableParticleAsync(key);
    if (!effect) {
        ZVDebugMsg::CustomDebugLog("GetParticleAuto Error :Key:" + key);
        co_return;
    }
    effect->Holder().SetWorldPosition(position);
    effect->SetActive(true);
    effect->Play();
    co_await Delay(time);
    // The effect may have been destroyed during the delay, hence the second test. Its name leads
    // back to the pool it came from.
    if (effect) RecycleAddressableParticle(effect->Name(), effect);
}

Task<Ref<SceneObject>> MonoObjectPool::GetAddressableObjectAsync(std::string key,
                                                                 Callback<SceneObject> callback) {
    return FamilyOf<SceneObject>().Take(std::move(key), std::move(callback));
}
void MonoObjectPool::RecycleAddressableObject(std::string_view key, Ref<SceneObject> object) {
    FamilyOf<SceneObject>().Recycle(key, object);
}
void MonoObjectPool::ClearAddressableObject(const std::string& key) { FamilyOf<SceneObject>().Clear(key); }
void MonoObjectPool::ClearAddressableObjectAll() { FamilyOf<SceneObject>().ClearAll(); }

Task<Ref<UIRect>> MonoObjectPool::GetAddressableUIObjectAsync(std::string key, Callback<UIRect> callback) {
    return FamilyOf<UIRect>().Take(std::move(key), std::move(callback));
}
void MonoObjectPool::RecycleAddressableUIObject(std::string_view key, Ref<UIRect> element) {
    FamilyOf<UIRect>().Recycle(key, element);
}
void MonoObjectPool::ClearAddressableUIObject(const std::string& key) { FamilyOf<UIRect>().Clear(key); }
void MonoObjectPool::ClearAddressableUIObjectAll() { FamilyOf<UIRect>().ClearAll(); }

std::string MonoObjectPool::CreateUIObjectPool(Ref<UIRect> original) {
    std::string key = NewKey();
    TemplatePools()[key].original = original;
    return key;
}

Ref<UIRect> MonoObjectPool::GetUIObject(const std::string& key, Callback<UIRect> callback) {
    auto pool = TemplatePools().find(key);
    // Here a key without a pool is an error, whereas an unknown content key yields none: template
    // keys come from CreateUIObjectPool and last until their pool is cleared.
    if (pool == TemplatePools().end()) throw ZVException("ObjectPool No " + key);
    Ref<SceneObject> object = TakeOldest(pool->second.waiting);
    if (!object) {
        object = SceneObject::Clone(pool->second.original->Holder(), Root());
        pool->second.all.push_back(object);
    }
    Ref<UIRect> element = object->Get<UIRect>();
    if (callback) callback(element);
    return element;
}

void MonoObjectPool::RecycleUIObjecte(const std::string& key, Ref<UIRect> element) {
    auto pool = TemplatePools().find(key);
    if (pool == TemplatePools().end())
        Destroy(element->Holder());
    else
        PutAway(element->Holder(), pool->second.waiting);
}

void MonoObjectPool::ClearUIObject(const std::string& key) {
    auto pool = TemplatePools().extract(key);
    if (!pool) return;
    // Clones that were destroyed elsewhere are still listed, so each is tested first.
    for (const auto& object : pool.mapped().all)
        if (object) Destroy(*object);
}
void MonoObjectPool::ClearUIObject() {
    while (!TemplatePools().empty()) ClearUIObject(std::string(TemplatePools().begin()->first));
}

}  // namespace Zavel
