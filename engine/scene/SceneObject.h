// One object of the tree that is everything on the screen and in the world: a name, a placement, whether it
// is shown, its components and its children. A parent owns its children; the scene owns those without a
// parent.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

class SceneObject final : public Object {
public:
    // A new, empty, shown object; without a parent it belongs to the current scene.
    static SceneObject& Create(std::string name, Ref<SceneObject> parent = {});
    // A copy of the object and all below it, named "<template>(Clone)". Its creation and enable hooks have
    // run when this returns, unless it or its parent is hidden.
    static SceneObject& Clone(SceneObject& original, Ref<SceneObject> parent = {});
    template <class T>
    static T& Clone(const Ref<T>& original, Ref<SceneObject> parent = {}) {
        return *Clone(original->Holder(), std::move(parent)).template Get<T>();
    }

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    std::string tag;
    int layer = 0;

    // ---- shown or hidden
    void SetActive(bool active);
    bool ActiveSelf() const { return _activeSelf; }
    bool IsActive() const { return _active; }  // itself and all its parents

    // ---- the tree
    Ref<SceneObject> Parent() const { return _parent; }
    bool IsWithin(const SceneObject& other) const;  // it is that one, or lies somewhere below it
    // Keeps the placement relative to the parent, or the one in the world.
    void SetParent(Ref<SceneObject> parent, bool keepWorldPlacement = false);
    // As they are now: whoever walks over them may change them on the way, or wait.
    std::vector<Ref<SceneObject>> Children() const { return _children; }
    // The list itself, for walks that change nothing.
    const std::vector<Ref<SceneObject>>& LiveChildren() const { return _children; }
    int ChildCount() const { return int(_children.size()); }
    SceneObject& Child(int index) const;
    void SetSiblingIndex(int index);
    // By the names of children, separated by slashes; none when there is no such object.
    Ref<SceneObject> FindPath(std::string_view path) const;
    // The first of that name below this object, hidden ones included.
    Ref<SceneObject> FindNamed(std::string_view name);
    // Survives a change of scene; only for objects without a parent.
    void KeepAcrossScenes() { _kept = true; }
    bool KeptAcrossScenes() const { return _kept; }

    // ---- components
    template <class T>
    T& Add() {
        return static_cast<T&>(Add(T::StaticType()));
    }
    Component& Add(const ComponentType& type);
    const std::vector<Ref<Component>>& Components() const { return _components; }
    // The first component that is a T, or none.
    template <class T>
    Ref<T> Get() const {
        for (const auto& component : _components)
            if (auto* found = dynamic_cast<T*>(component.Get())) return found;
        return {};
    }
    template <class T>
    T& GetOrAdd() {
        Ref<T> found = Get<T>();
        return found ? *found : Add<T>();
    }
    // In hierarchy order, this object first.
    template <class T>
    std::vector<Ref<T>> GetAll(bool includeHidden = true) {
        std::vector<Ref<T>> found;
        Visit([&](SceneObject& object) {
            if (!includeHidden && !object.IsActive()) return;
            for (const auto& component : object._components)
                if (auto* match = dynamic_cast<T*>(component.Get())) found.push_back(match);
        });
        return found;
    }
    template <class T>
    Ref<T> GetInChildren(bool includeHidden = true) {
        auto found = GetAll<T>(includeHidden);
        return found.empty() ? Ref<T>() : found.front();
    }
    template <class T>
    Ref<T> GetInParents() const {
        for (const SceneObject* object = this; object; object = object->_parent.Get())
            if (Ref<T> found = object->Get<T>()) return found;
        return {};
    }
    // Every object from here down, parents before their children.
    void Visit(const std::function<void(SceneObject&)>& visit);

    // ---- placement
    Vec3 position;  // relative to the parent
    Quat rotation;
    Vec3 scale{1, 1, 1};
    Matrix4 LocalMatrix() const { return Matrix4::Placement(position, rotation, scale); }
    Matrix4 WorldMatrix() const;
    Vec3 WorldPosition() const;
    Quat WorldRotation() const;
    void SetWorldPosition(Vec3 world);
    void SetWorldRotation(const Quat& world);
    Vec3 Forward() const { return WorldRotation() * Vec3{0, 0, 1}; }
    Vec3 Right() const { return WorldRotation() * Vec3{1, 0, 0}; }
    // Turns to look at a point in the world; its own position changes nothing.
    void LookAt(Vec3 world);

private:
    friend class Component;
    friend class Loop;
    SceneObject() = default;
    void Dispose() override;
    void Attach(Ref<SceneObject> parent);
    void Detach();
    static void TellChildrenChanged(const Ref<SceneObject>& parent);
    // Brings the hooks of this object and all below it in line with what is now shown.
    void RefreshActive();
    static SceneObject& CopyTree(const SceneObject& original, CloneMap& copies);

    std::string _name;
    std::vector<Ref<Component>> _components;
    std::vector<Ref<SceneObject>> _children;
    Ref<SceneObject> _parent;
    bool _activeSelf = true, _active = false, _kept = false;
};
