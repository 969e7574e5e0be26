/*
 * Loads model files and builds object templates from them. The text is read into a plan, and the
 * registered loader returns a function that builds from this plan, so building needs no second
 * parsing. Build creates one object per node in order, gives it its parts, and finally equips the
 * root with what concerns the whole model.
 */
#include "engine/world/Model.h"

#include "engine/content/ReadFile.h"
#include "engine/world/Animator.h"
#include "engine/world/Collider.h"
#include "engine/world/ModelReader.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/NavAgent.h"

static const bool g_declared = RegisterAsset<ObjectTemplate>({"model"}, [](const AssetLocation& location) {
    auto plan = ModelPlan::Read(ReadText(location), location.file);
    return std::function([plan, key = location.key] { return plan->Build(key); });
});

std::shared_ptr<ModelPlan> ModelPlan::Read(std::string_view text, const std::string& file) {
    return ModelReader(file).Read(text);
}

std::shared_ptr<ObjectTemplate> ModelPlan::Build(const std::string& key) const {
    SceneObject& model = SceneObject::Create(key, ObjectTemplate::Home());
    std::vector<SceneObject*> objects;
    for (const Node& node : _nodes) {
        // A parent is an index into the objects made so far, so it has to come before its
        // children. A negative one means the root.
        SceneObject& parent = node.parent < 0 ? model : *objects[size_t(node.parent)];
        // A node that uses another model becomes a copy of that model's template and carries its
        // key as name.
        SceneObject& object =
            node.use.empty() ? SceneObject::Create(node.name, parent)
                             : SceneObject::Clone(Content::Get<ObjectTemplate>(node.use)->Object(), parent);
        if (!node.use.empty()) object.SetName(node.use);
        object.position = node.at;
        object.rotation = node.turn;
        object.scale = node.scale;
        objects.push_back(&object);
        // Without a mesh of its own, a node gets neither ground nor collider, even if marked walk
        // or solid.
        if (!node.mesh) continue;
        object.Add<ModelRenderer>().mesh = node.mesh;
        if (node.walk) object.Add<NavGround>();
        if (!node.solid) continue;
        auto& collider = object.Add<BoxCollider>();
        // The mesh's bounds and the collider share the object's own space, so the node's scale and
        // turn apply to both.
        collider.center = node.mesh->Bounds().Center();
        collider.size = node.mesh->Bounds().Size();
    }
    if (!_animator.empty()) {
        auto& animator = model.Add<Animator>();
        animator.controller = Content::Get<AnimatorController>(_animator);
        animator.reach = _reach;
    }
    if (_shadow > 0) model.Add<GroundShadow>().radius = _shadow;
    // Fights hide a fallen creature's last child, where effects of its own belong.
    if (_creature) SceneObject::Create("VFX", model);
    return std::make_shared<ObjectTemplate>(model);
}
