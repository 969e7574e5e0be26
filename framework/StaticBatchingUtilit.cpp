#include "framework/StaticBatchingUtilit.h"

#include "engine/ui/UIPointer.h"
#include "engine/world/ModelRenderer.h"

// Into a mesh of the root's own, which also keeps what was melted before. Models with a material of their own
// stay as they are: it may change them.
static void Melt(SceneObject& root) {
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;
    Matrix4 toRoot = root.WorldMatrix().Inverse();
    for (auto& model : root.GetAll<ModelRenderer>(false)) {
        if (!model->Enabled() || !model->mesh || model->GetMaterial()) continue;
        Matrix4 place = toRoot * model->Holder().WorldMatrix();
        auto first = uint32_t(vertices.size());
        for (MeshVertex vertex : model->mesh->Vertices()) {
            vertex.position = place.Point(vertex.position);
            vertex.normal = place.Direction(vertex.normal).Normalized();
            vertex.color = vertex.color * model->tint;
            vertices.push_back(vertex);
        }
        for (uint32_t index : model->mesh->Indices()) indices.push_back(first + index);
        model->SetEnabled(false);
    }
    auto& whole = root.GetOrAdd<ModelRenderer>();
    whole.mesh = std::make_shared<Mesh>(std::move(vertices), std::move(indices));
    whole.tint = {};
    whole.SetEnabled(true);
}

void StaticBatchingUtilit::OnUpdate() {
    if (!UIPointer::KeyPressed("a")) return;
    SceneObject::Clone(*_TEST, _staticBatchRoot);
    Melt(*_staticBatchRoot);
}

COMPONENTS(StaticBatchingUtilit)
