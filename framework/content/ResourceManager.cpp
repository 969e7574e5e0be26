/*
 * Hands out copies of a template from named pools, each a stack of hidden objects below a root of
 * its own. Every copy carries a PoolObject with the pool's name; by it a returned object finds its
 * pool, and one destroyed while out is taken off the count. The stack is never emptied by taking,
 * because new copies are cloned from an object waiting on it.
 */
#include "framework/content/ResourceManager.h"

#include "engine/content/Content.h"
#include "engine/core/Log.h"

namespace Zavel {

void PoolObject::OnDestroy() {
    Component::OnDestroy();
    auto manager = ResourceManager::mInstance;
    // Only objects that are out are counted, so a waiting one has nothing to take off.
    if (isPooled || !manager) return;
    auto pool = manager->poolDict.find(poolName);
    if (pool != manager->poolDict.end()) pool->second.Forget();
}

Pool::Pool(std::string name, SceneObject& original, SceneObject& rootParent, int size, PoolInflationType type)
    : rootObj(SceneObject::Create(name + "Pool", rootParent)),
      inflationType(type),
      poolName(std::move(name)) {
    auto& marker = SceneObject::Clone(original, rootObj).GetOrAdd<PoolObject>();
    marker.poolName = poolName;
    AddObjectToPool(marker);
    // Comes on top of the first copy: a size of 5 makes 6 objects, 5 to hand out and one to clone
    // from.
    PopulatePool(std::max(size, 1));
}

void Pool::AddObjectToPool(PoolObject& marker) {
    SceneObject& object = marker.Holder();
    object.SetActive(false);
    object.SetName(poolName);
    object.SetParent(rootObj);
    marker.isPooled = true;
    availableObjStack.push_back(marker);
}

void Pool::PopulatePool(int count) {
    // A clone brings its PoolObject and the pool's name along, so only the first copy had to be
    // marked.
    for (int i = 0; i < count; ++i)
        AddObjectToPool(*SceneObject::Clone(availableObjStack.back()->Holder(), rootObj).Get<PoolObject>());
}

Ref<SceneObject> Pool::NextAvailableObject(bool autoActive) {
    int waiting = int(availableObjStack.size());
    // Grows while one object still waits, since PopulatePool needs it. With 1 waiting and 3 in
    // use, DOUBLE adds 4 and the pool goes from 4 to 8.
    if (waiting < 2)
        PopulatePool(inflationType == PoolInflationType::DOUBLE ? waiting + std::max(objectsInUse, 0) : 1);
    Ref<PoolObject> marker = availableObjStack.back();
    availableObjStack.pop_back();
    ++objectsInUse;
    marker->isPooled = false;
    if (autoActive) marker->SetActive(true);
    // Still below the pool's root; moving it elsewhere is up to the taker.
    return marker->Holder();
}

void Pool::ReturnObjectToPool(PoolObject& marker) {
    --objectsInUse;
    if (!marker.isPooled) AddObjectToPool(marker);
}

void Pool::Clear() {
    if (rootObj) Destroy(*rootObj);
    availableObjStack.clear();
}

ResourceManager& ResourceManager::Instance() {
    if (!mInstance) {
        SceneObject& object = SceneObject::Create("ResourceManager");
        object.position = {9999999, 9999999, 9999999};  // out of every camera's view
        object.KeepAcrossScenes();
        mInstance = object.Add<ResourceManager>();
    }
    return *mInstance;
}

void ResourceManager::InitPool(const std::string& poolName, int size, PoolInflationType type) {
    // An existing pool keeps its size and type, so GetObjectFromPool may pass autoCreate on every
    // call.
    if (poolDict.contains(poolName)) return;
    if (Content::Locate(poolName, typeid(ObjectTemplate)).empty())
        return LogError("[ResourceManager] Invalide prefab name for pooling :" + poolName);
    poolDict.try_emplace(poolName, poolName, Content::Get<ObjectTemplate>(poolName)->Object(), Holder(), size,
                         type);
}

void ResourceManager::InitPoolbyGB(Ref<SceneObject> original, int size, PoolInflationType type) {
    if (!original) throw ArgumentNullException("original");
    // Templates that share a name share a pool, and its copies come from the first of them.
    if (!poolDict.contains(original->Name()))
        poolDict.try_emplace(original->Name(), original->Name(), *original, Holder(), size, type);
}

Ref<SceneObject> ResourceManager::GetObjectFromPool(const std::string& poolName, bool autoActive,
                                                    int autoCreate) {
    if (autoCreate > 0) InitPool(poolName, autoCreate, PoolInflationType::INCREMENT);
    auto pool = poolDict.find(poolName);
    return pool == poolDict.end() ? nullptr : pool->second.NextAvailableObject(autoActive);
}

void ResourceManager::ReturnObjectToPool(Ref<SceneObject> object) {
    if (!object) throw ArgumentNullException("object");
    Ref<PoolObject> marker = object->Get<PoolObject>();
    auto pool = marker ? poolDict.find(marker->poolName) : poolDict.end();
    if (pool != poolDict.end()) pool->second.ReturnObjectToPool(*marker);
}

void ResourceManager::ReturnTransformToPool(Ref<SceneObject> node) {
    if (node) ReturnObjectToPool(node);
}

void ResourceManager::Clear() {
    for (auto& [name, pool] : poolDict) pool.Clear();
    poolDict.clear();
}

}  // namespace Zavel

COMPONENTS(Zavel::PoolObject, Zavel::ResourceManager)
