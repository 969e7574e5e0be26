// Named pools of scene objects that are all copies of one template: the cells of lists, the lines of
// subtitles. Emptied on every change of scene; an object that is still out then and comes back later is left
// alone.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Zavel {

// How a pool grows when it runs out: by one, or to twice its size.
enum class PoolInflationType { INCREMENT, DOUBLE };

// Says which pool an object came from.
class PoolObject : public Component {
    COMPONENT(PoolObject, Component, field(poolName))

public:
    std::string poolName;
    bool isPooled = false;

protected:
    void OnDestroy() override;
};

// Waiting objects are hidden, bear the pool's name and lie below its root; one always stays to be copied.
class Pool {
public:
    Pool(std::string name, SceneObject& original, SceneObject& rootParent, int size, PoolInflationType type);
    Ref<SceneObject> NextAvailableObject(bool autoActive);
    void ReturnObjectToPool(PoolObject& marker);
    // One that was out has been destroyed, such as a row with its list.
    void Forget() { --objectsInUse; }
    void Clear();

private:
    void AddObjectToPool(PoolObject& marker);
    void PopulatePool(int count);

    std::vector<Ref<PoolObject>> availableObjStack;
    Ref<SceneObject> rootObj;
    PoolInflationType inflationType;
    std::string poolName;
    int objectsInUse = 0;
};

class ResourceManager : public Component {
    COMPONENT(ResourceManager, Component)

public:
    static ResourceManager& Instance();

    // From the template of that key; an unknown one is logged and makes no pool.
    void InitPool(const std::string& poolName, int size, PoolInflationType type = PoolInflationType::DOUBLE);
    // Named after the template.
    void InitPoolbyGB(Ref<SceneObject> original, int size,
                      PoolInflationType type = PoolInflationType::DOUBLE);
    // None when there is no such pool; with `autoCreate` above 0 one of that size is made first.
    Ref<SceneObject> GetObjectFromPool(const std::string& poolName, bool autoActive = true,
                                       int autoCreate = 0);
    void ReturnObjectToPool(Ref<SceneObject> object);
    void ReturnTransformToPool(Ref<SceneObject> node);  // none is passed over
    void Clear();

private:
    friend class PoolObject;
    std::unordered_map<std::string, Pool> poolDict;
    inline static Ref<ResourceManager> mInstance;
};

}  // namespace Zavel
