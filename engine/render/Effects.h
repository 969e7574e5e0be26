// What a material's parameters do to a pixel, for pictures and models alike.
#pragma once

#include "engine/render/Material.h"

struct Effects {
    explicit Effects(const Material* material);
    // False: nothing differs from drawing without the material, apart from `tint`.
    bool Any() const { return dissolve > 0 || stone > 0 || gray > 0 || mask > 0 || inverse > 0; }
    void Send(uint32_t program) const;  // into the uniforms that kEffectsShader declares

    float dissolve = 0, stone = 0, gray = 0, mask = 0, inverse = 0;
    Color tint;  // with the opacity
    Color rim;   // of models only
    Vec2 offset;
    bool additive = false;
};

// vec4 Affect(vec4 color, vec3 place): premultiplied colour; place: 0…1 across the thing.
extern const char* const kEffectsShader;
