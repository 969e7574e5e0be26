#include "engine/world/ModelRenderer.h"

#include "engine/world/Visible.h"

Material& ModelRenderer::OwnMaterial() {
    if (!_own) _material = _material ? std::make_shared<Material>(*_material) : std::make_shared<Material>();
    _own = true;
    return *_material;
}

Bounds BoundsOf(const Bounds& local, const Matrix4& placement) {
    Vec3 first = placement.Point(local.min);
    Bounds bounds{first, first};
    for (int corner = 1; corner < 8; ++corner)
        bounds.Include(
            placement.Point({corner & 1 ? local.max.x : local.min.x, corner & 2 ? local.max.y : local.min.y,
                             corner & 4 ? local.max.z : local.min.z}));
    return bounds;
}

Bounds ModelRenderer::WorldBounds() const {
    return BoundsOf(mesh ? mesh->Bounds() : ::Bounds(), Holder().WorldMatrix());
}

void ModelRenderer::OnEnable() { Visible::models.Add(*this); }
void ModelRenderer::OnDisable() { Visible::models.Remove(*this); }
void GroundShadow::OnEnable() { Visible::shadows.Add(*this); }
void GroundShadow::OnDisable() { Visible::shadows.Remove(*this); }

COMPONENTS(ModelRenderer, GroundShadow)
