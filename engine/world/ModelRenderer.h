// Shows a mesh of the world where its object stands.
#pragma once

#include "engine/render/WorldPainter.h"
#include "engine/scene/SceneObject.h"

class ModelRenderer : public Component {
    COMPONENT(ModelRenderer, Component, field(mesh), field(tint))

public:
    std::shared_ptr<const Mesh> mesh;  // copies share it
    Color tint;

    // This renderer's own shading parameters (Material.h), such as "_Dissolve", "_Stone" and "_Opaqce".
    Material& OwnMaterial();
    void SetFloat(std::string_view name, float value) { OwnMaterial().Set(name, value); }
    // Shades it like others that share the material; none: plain.
    void SetMaterial(std::shared_ptr<Material> material) { _material = std::move(material), _own = false; }
    const Material* GetMaterial() const { return _material.get(); }

    // Around the mesh, along the axes of the world.
    ::Bounds WorldBounds() const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::shared_ptr<Material> _material;
    bool _own = false;
};

// A soft spot on the ground below an object.
class GroundShadow : public Component {
    COMPONENT(GroundShadow, Component, field(radius), field(color))

public:
    float radius = 0.2f;
    Color color{0.05f, 0.04f, 0.1f, 0.35f};

protected:
    void OnEnable() override;
    void OnDisable() override;
};
