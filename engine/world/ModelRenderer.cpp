/*
 * Lists enabled renderers and shadows in Visible, gives a renderer its own material when one is
 * first asked for, and boxes its mesh in world space.
 */
#include "engine/world/ModelRenderer.h"

#include "engine/world/Visible.h"

Material& ModelRenderer::OwnMaterial() {
    // The shared material is copied before the first change, so other renderers keep their look.
    // SetMaterial goes back to sharing.
    if (!_own) _material = _material ? std::make_shared<Material>(*_material) : std::make_shared<Material>();
    _own = true;
    return *_material;
}

Bounds BoundsOf(const Bounds& local, const Matrix4& placement) {
    Vec3 half = local.Size() / 2, reach;
    const auto& m = placement.m;
    // Absolute values keep turned sides from cancelling out: a cube of 1 turned 45 degrees about y
    // becomes 1.41 wide.
    for (auto [axis, row] : {std::pair(&Vec3::x, 0), {&Vec3::y, 1}, {&Vec3::z, 2}})
        reach.*axis =
            std::abs(m[row]) * half.x + std::abs(m[4 + row]) * half.y + std::abs(m[8 + row]) * half.z;
    Vec3 center = placement.Point(local.Center());
    return {center - reach, center + reach};
}

Bounds ModelRenderer::WorldBounds() const {
    return BoundsOf(mesh ? mesh->Bounds() : ::Bounds(), Holder().WorldMatrix());
}

void ModelRenderer::OnEnable() { Visible::models.Add(*this); }
void ModelRenderer::OnDisable() { Visible::models.Remove(*this); }
void GroundShadow::OnEnable() { Visible::shadows.Add(*this); }
void GroundShadow::OnDisable() { Visible::shadows.Remove(*this); }

COMPONENTS(ModelRenderer, GroundShadow)
