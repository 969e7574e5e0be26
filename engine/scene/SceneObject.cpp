/*
 * Keeps the tree of objects and brings their components along with it. Each link has two ends,
 * _parent and an entry in the parent's _children or in Loop's root list, which Attach and Detach
 * change together. RefreshActive derives _active from _activeSelf and the parent, then lets the
 * affected components follow. Hooks may change the tree, so components are gathered before their
 * hooks run, or lists are walked by index.
 */
#include "engine/scene/SceneObject.h"

#include "engine/scene/Loop.h"

// Loop gives its root list out as const; attaching, detaching and reordering change it through
// this.
static std::vector<Ref<SceneObject>>& RootList() {
    return const_cast<std::vector<Ref<SceneObject>>&>(Loop::Roots());
}

SceneObject& SceneObject::Create(std::string name, Ref<SceneObject> parent) {
    auto* object = new SceneObject;
    object->_name = std::move(name);
    object->Attach(std::move(parent));
    // Set directly, as a new object has no components that would have to hear of it.
    object->_active = !object->_parent || object->_parent->_active;
    return *object;
}

// First half of a clone: builds objects and components and notes each pair in `copies`. Declared
// fields still have their defaults afterwards.
SceneObject& SceneObject::CopyTree(const SceneObject& original, CloneMap& copies) {
    auto* copy = new SceneObject;
    copies.emplace(&original, copy);
    copy->_name = original._name;
    copy->tag = original.tag;
    copy->layer = original.layer;
    copy->position = original.position;
    copy->rotation = original.rotation;
    copy->scale = original.scale;
    copy->_activeSelf = original._activeSelf;
    for (const auto& component : original._components) {
        Component* twin = component->Type().make();
        twin->_holder = copy;
        twin->_enabled = component->_enabled;
        copy->_components.push_back(twin);
        copies.emplace(component.Get(), twin);
    }
    copy->_children.reserve(original._children.size());
    for (const auto& child : original._children) {
        SceneObject& twin = CopyTree(*child, copies);
        // Linked by hand and not by Attach, so that no hook sees a half-built tree.
        twin._parent = copy;
        copy->_children.push_back(twin);
    }
    return *copy;
}

SceneObject& SceneObject::Clone(SceneObject& original, Ref<SceneObject> parent) {
    CloneMap copies;
    SceneObject& copy = CopyTree(original, copies);
    // Fields wait until the whole tree is copied, because a reference may point at something
    // copied later. One to a component inside the tree finds its twin in `copies`; one to an
    // object outside stays as it is.
    for (const auto& [from, to] : copies) {
        auto* source = dynamic_cast<const Component*>(from);
        if (!source) continue;
        // A type lists only the fields it declares itself, so the bases are walked too.
        for (const ComponentType* type = &source->Type(); type; type = type->base)
            for (const Field& field : type->fields)
                field.type->copy(field.at(const_cast<Component*>(source)),
                                 field.at(static_cast<Component*>(to)), copies);
    }
    copy._name = original._name + "(Clone)";
    copy.Attach(std::move(parent));
    // Comes last: the components need their fields filled, and the active state depends on the new
    // parent.
    copy.RefreshActive();
    return copy;
}

// The object must not be in any list yet; moving it takes a Detach first.
void SceneObject::Attach(Ref<SceneObject> parent) {
    _parent = std::move(parent);
    (_parent ? _parent->_children : RootList()).push_back(this);
    for (size_t i = 0; i < _components.size(); ++i) _components[i]->OnParentChanged();
    TellChildrenChanged(_parent);
}

void SceneObject::Detach() {
    std::erase(_parent ? _parent->_children : RootList(), Ref<SceneObject>(this));
    // _parent is already empty when the old parent's components hear of the change.
    TellChildrenChanged(std::exchange(_parent, {}));
}

void SceneObject::TellChildrenChanged(const Ref<SceneObject>& parent) {
    if (!parent) return;
    for (size_t i = 0; i < parent->_components.size(); ++i) parent->_components[i]->OnChildrenChanged();
}

void SceneObject::SetActive(bool active) {
    if (_activeSelf == active) return;
    _activeSelf = active;
    RefreshActive();
}

void SceneObject::RefreshActive() {
    // If this object's state stays, nothing below it changes either. Showing an object under a
    // hidden parent, for instance, only sets _activeSelf.
    if (_active == (_activeSelf && (!_parent || _parent->_active))) return;
    // Hooks may change the tree, so the walk ends before the first of them runs.
    std::vector<Keep<Component>> changed;
    // Visit reaches parents first, so each child compares itself with its parent's new state.
    Visit([&](SceneObject& object) {
        bool active = object._activeSelf && (!object._parent || object._parent->_active);
        if (active == object._active) return;
        object._active = active;
        for (const auto& component : object._components) changed.emplace_back(*component);
    });
    // Two passes, so that Create has been called on all of them before the first Refresh.
    for (auto& component : changed) component->Create();
    for (auto& component : changed) component->Refresh();
}

void SceneObject::SetParent(Ref<SceneObject> parent, bool keepWorldPlacement) {
    // Starts at the new parent itself and runs before Detach, so a refused move leaves the tree
    // untouched.
    for (const SceneObject* above = parent.Get(); above; above = above->_parent.Get())
        if (above == this) throw InvalidOperationException("an object can't be below itself: " + _name);
    // Taken while the old parent still counts. Scale is not converted, so the size may change
    // under a scaled parent.
    Vec3 worldPosition = WorldPosition();
    Quat worldRotation = WorldRotation();
    Detach();
    Attach(std::move(parent));
    if (keepWorldPlacement) {
        SetWorldPosition(worldPosition);
        SetWorldRotation(worldRotation);
    }
    RefreshActive();
}

bool SceneObject::IsWithin(const SceneObject& other) const {
    return this == &other || (_parent && _parent->IsWithin(other));
}

SceneObject& SceneObject::Child(int index) const {
    if (index < 0 || index >= ChildCount())
        throw IndexOutOfRangeException(_name + " has no child " + std::to_string(index));
    return *_children[index];
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = _parent ? _parent->_children : RootList();
    Ref<SceneObject> self(this);
    std::erase(siblings, self);
    // The index counts without the object itself: in A B C D, moving A to 2 gives B C A D. Values
    // out of range mean the first or last place.
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), self);
    TellChildrenChanged(_parent);
}

// The first child of a matching name decides: if the rest of the path is missing below it, a later
// child of the same name isn't tried.
Ref<SceneObject> SceneObject::FindPath(std::string_view path) const {
    size_t slash = path.find('/');
    std::string_view first = path.substr(0, slash);
    for (const auto& child : _children) {
        if (child->_name != first) continue;
        return slash == path.npos ? child : child->FindPath(path.substr(slash + 1));
    }
    return {};
}

// Searches depth first: all that is below one child comes before the next child. The object's own
// name isn't tested.
Ref<SceneObject> SceneObject::FindNamed(std::string_view name) {
    for (const auto& child : _children) {
        if (child->_name == name) return child;
        if (Ref<SceneObject> found = child->FindNamed(name)) return found;
    }
    return {};
}

void SceneObject::Visit(const std::function<void(SceneObject&)>& visit) {
    visit(*this);
    for (size_t i = 0; i < _children.size(); ++i) _children[i]->Visit(visit);
}

Component& SceneObject::Add(const ComponentType& type) {
    if (!type.make) throw InvalidOperationException(std::string(type.name) + " is abstract");
    Component* component = type.make();
    // Holder and list entry are set before Create, so that hooks can already use both.
    component->_holder = this;
    _components.push_back(component);
    component->Create();
    component->Refresh();
    return *component;
}

void SceneObject::Dispose() {
    _activeSelf = false;
    // Hides the tree first, so components that were active go through Refresh before End.
    RefreshActive();
    // The hooks of the whole tree run while all of it can still be used.
    std::vector<Keep<Component>> components;
    Visit([&](SceneObject& object) {
        for (const auto& component : object._components) components.emplace_back(*component);
    });
    for (auto& component : components) component->End();
    for (auto& component : components) Destroy(*component);
    while (!_children.empty()) Destroy(*_children.back());
    // Last, so the parent is there until the end. Leaving its list is also what lets a parent's
    // loop over its children finish.
    Detach();
}

Matrix4 SceneObject::WorldMatrix() const {
    return _parent ? _parent->WorldMatrix() * LocalMatrix() : LocalMatrix();
}
Vec3 SceneObject::WorldPosition() const {
    return _parent ? _parent->WorldMatrix().Point(position) : position;
}
Quat SceneObject::WorldRotation() const { return _parent ? _parent->WorldRotation() * rotation : rotation; }
void SceneObject::SetWorldPosition(Vec3 world) {
    // The position is relative to the parent, so the parent's matrix is undone, without this
    // object's own.
    position = _parent ? _parent->WorldMatrix().Inverse().Point(world) : world;
}
void SceneObject::SetWorldRotation(const Quat& world) {
    // World rotation is parent times local, so the parent's inverse goes on the left.
    rotation = _parent ? _parent->WorldRotation().Inverse() * world : world;
}
void SceneObject::LookAt(Vec3 world) {
    Vec3 way = world - WorldPosition();
    // A target at almost the same place gives no direction; the rotation then stays.
    if (way.Length() > 1e-5f) SetWorldRotation(Quat::Look(way));
}
