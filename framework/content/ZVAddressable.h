// Content by key for screens and battles. A key that no catalog knows is no failure: the caller gets its
// fallback, or false and nothing was started. Screens usually pass the application's error sprite:
//
//     _icon->SetSprite(co_await ZVAddressable::LoadAssetAsync<Sprite>(id + "_ItemIcon", errorSprite));
//
// Nothing here releases content: whoever keeps a handle does.
#pragma once

#include "engine/content/Content.h"

namespace Zavel {

class ZVAddressable {
public:
    template <class M>
    using Asset = std::shared_ptr<M>;

    template <class M>
    static Task<Asset<M>> LoadAssetAsync(std::string key, Asset<M> errorObject = {}) {
        ContentHandle<Asset<M>> handle;
        if (!TryLoadAssetAsync<M>(key, handle)) co_return errorObject;
        co_return co_await handle;
    }
    template <class M>
    static bool TryLoadAssetAsync(std::string_view key, ContentHandle<Asset<M>>& handle) {
        auto locations = Locate(key, typeid(M));
        handle = locations.empty() ? ContentHandle<Asset<M>>() : Content::Load<M>(locations.front());
        return bool(handle);
    }
    // Everything that the key, or label, stands for.
    template <class M>
    static bool TryLoadAssetsAsync(std::string_view key, ContentHandle<std::vector<Asset<M>>>& handle) {
        auto locations = Locate(key, typeid(M));
        handle = locations.empty() ? ContentHandle<std::vector<Asset<M>>>() : Content::Load<M>(locations);
        return bool(handle);
    }
    // One asset for each key, in their order; nothing is loaded when one of them is unknown.
    template <class M>
    static bool TryLoadAssetsAsync(const std::vector<std::string>& keys,
                                   ContentHandle<std::vector<Asset<M>>>& handle) {
        std::vector<AssetLocation> found = FirstLocations(keys, typeid(M), true);
        handle =
            found.size() < keys.size() ? ContentHandle<std::vector<Asset<M>>>() : Content::Load<M>(found);
        return bool(handle);
    }
    // The places of the known ones among the keys, for Content::Load.
    template <class M>
    static std::vector<AssetLocation> GetResourceLocations(const std::vector<std::string>& keys) {
        return FirstLocations(keys, typeid(M), false);
    }

    static Task<Ref<SceneObject>> InstantiateAsync(std::string key, Ref<SceneObject> errorObject = {},
                                                   Ref<SceneObject> parent = {},
                                                   bool instantiateInWorldSpace = false);
    static Task<Ref<SceneObject>> InstantiateAsync(std::string key, Ref<SceneObject> errorObject,
                                                   Vec3 position, Quat rotation,
                                                   Ref<SceneObject> parent = {});
    static bool TryInstantiateAsync(std::string_view key, ContentHandle<Ref<SceneObject>>& handle,
                                    Ref<SceneObject> parent = {}, bool instantiateInWorldSpace = false);
    static bool TryInstantiateAsync(std::string_view key, ContentHandle<Ref<SceneObject>>& handle,
                                    Vec3 position, Quat rotation, Ref<SceneObject> parent = {});

private:
    static std::vector<AssetLocation> Locate(std::string_view key, std::type_index kind);
    static std::vector<AssetLocation> FirstLocations(const std::vector<std::string>& keys,
                                                     std::type_index kind, bool stopAtUnknown);
};

}  // namespace Zavel
