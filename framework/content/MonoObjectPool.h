// Effects and other content objects that come and go many times: what was recycled waits hidden and is handed
// out again, oldest first, before anything is instantiated anew. A taken object keeps the state it was left
// in: placing and showing it is the caller's job, and so is giving it back under its key or its own name:
//
//     Ref<ParticleEffect> effect = co_await MonoObjectPool::GetAddressableParticleAsync("100066");
//     ...
//     MonoObjectPool::RecycleAddressableParticle(effect->Name(), effect);
//
// A key that names nothing yields none. The shell clears the content pools on every change of scene.
#pragma once

#include <functional>
#include <string>

#include "engine/core/Task.h"
#include "engine/scene/SceneObject.h"

class ParticleEffect;
class UIRect;

namespace Zavel {

class MonoObjectPool {
public:
    template <class T>
    using Callback = std::function<void(Ref<T>)>;

    // ---- by content key
    static Task<Ref<ParticleEffect>> GetAddressableParticleAsync(std::string key,
                                                                 Callback<ParticleEffect> callback = {});
    // Shows an effect for some milliseconds.
    static Task<> GetAddressableParticleAuto(std::string key, Vec3 position, int time);
    static void RecycleAddressableParticle(std::string_view key, Ref<ParticleEffect> effect);
    static void ClearAddressableParticle(const std::string& key);
    static void ClearAddressableParticleAll();

    static Task<Ref<SceneObject>> GetAddressableObjectAsync(std::string key,
                                                            Callback<SceneObject> callback = {});
    static void RecycleAddressableObject(std::string_view key, Ref<SceneObject> object);
    static void ClearAddressableObject(const std::string& key);
    static void ClearAddressableObjectAll();

    static Task<Ref<UIRect>> GetAddressableUIObjectAsync(std::string key, Callback<UIRect> callback = {});
    static void RecycleAddressableUIObject(std::string_view key, Ref<UIRect> element);
    static void ClearAddressableUIObject(const std::string& key);
    static void ClearAddressableUIObjectAll();

    // ---- by a template, under the key that its pool was given
    static std::string CreateUIObjectPool(Ref<UIRect> original);
    static Ref<UIRect> GetUIObject(const std::string& key, Callback<UIRect> callback = {});
    static void RecycleUIObjecte(const std::string& key, Ref<UIRect> element);
    static void ClearUIObject(const std::string& key);
    static void ClearUIObject();
};

}  // namespace Zavel
