// Finds components below an object by the exact name of the object that carries them, hidden ones included.
#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

namespace Zavel {

class TransformExpansions {
public:
    // In hierarchy order, the object itself first.
    template <class T>
    static std::vector<Ref<T>> GetComponentsInChildren(Ref<SceneObject> transform, std::string_view name) {
        if (!transform) throw ArgumentNullException("transform");
        if (name.empty()) throw ArgumentNullException("name");
        auto found = transform->GetAll<T>();
        std::erase_if(found, [name](const Ref<T>& component) { return component->Name() != name; });
        return found;
    }
    // The first of them, or none.
    template <class T>
    static Ref<T> GetComponentInChildren(Ref<SceneObject> transform, std::string_view name) {
        auto found = GetComponentsInChildren<T>(std::move(transform), name);
        return found.empty() ? Ref<T>() : found.front();
    }
};

}  // namespace Zavel
