/*
 * Looks a key up in the catalogs before starting any work, so an unknown one ends in a warning and
 * a fallback. The Try functions report whether something was started and leave the handle to the
 * caller; each InstantiateAsync calls its Try counterpart and waits for that handle. Where a key
 * has several locations, instantiating uses the first.
 */
#include "framework/content/ZVAddressable.h"

#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"

namespace Zavel {

std::vector<AssetLocation> ZVAddressable::Locate(std::string_view key, std::type_index kind) {
    auto locations = Content::Locate(key, kind);
    if (locations.empty())
        ZVDebugMsg::CustomLogWarn(Format("[AddressableResource] No {0} Resource", key), "yellow");
    return locations;
}

std::vector<AssetLocation> ZVAddressable::FirstLocations(const std::vector<std::string>& keys,
                                                         std::type_index kind, bool stopAtUnknown) {
    // Stopping early leaves fewer places than keys, by which TryLoadAssetsAsync knows not to load.
    // With x unknown, the keys {a, x, b} give {a} when stopping and {a, b} otherwise.
    std::vector<AssetLocation> found;
    for (const auto& key : keys) {
        auto locations = Locate(key, kind);
        if (!locations.empty())
            found.push_back(std::move(locations.front()));
        else if (stopAtUnknown)
            break;
    }
    return found;
}

Task<Ref<SceneObject>> ZVAddressable::InstantiateAsync(std::string key, Ref<SceneObject> errorObject,
                                                       Ref<SceneObject> parent,
                                                       bool instantiateInWorldSpace) {
    ContentHandle<Ref<SceneObject>> handle;
    if (!TryInstantiateAsync(key, handle, parent, instantiateInWorldSpace)) co_return errorObject;
    co_return co_await handle;
}

Task<Ref<SceneObject>> ZVAddressable::InstantiateAsync(std::string key, Ref<SceneObject> errorObject,
                                                       Vec3 position, Quat rotation,
                                                       Ref<SceneObject> parent) {
    ContentHandle<Ref<SceneObject>> handle;
    // The fallback is returned as it is, neither copied nor given the position, rotation or
    // parent.
    if (!TryInstantiateAsync(key, handle, position, rotation, parent)) co_return errorObject;
    co_return co_await handle;
}

bool ZVAddressable::TryInstantiateAsync(std::string_view key, ContentHandle<Ref<SceneObject>>& handle,
                                        Ref<SceneObject> parent, bool instantiateInWorldSpace) {
    // Emptied first, so that a handle the caller has used before can't pass for a new one when the
    // key is unknown.
    handle = {};
    auto locations = Locate(key, typeid(ObjectTemplate));
    if (!locations.empty()) handle = Content::Instantiate(locations.front(), parent, instantiateInWorldSpace);
    return bool(handle);
}

bool ZVAddressable::TryInstantiateAsync(std::string_view key, ContentHandle<Ref<SceneObject>>& handle,
                                        Vec3 position, Quat rotation, Ref<SceneObject> parent) {
    handle = {};
    auto locations = Locate(key, typeid(ObjectTemplate));
    if (!locations.empty()) handle = Content::Instantiate(locations.front(), position, rotation, parent);
    return bool(handle);
}

}  // namespace Zavel
