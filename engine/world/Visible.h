// What the cameras go through.
#pragma once

#include "engine/core/Maths.h"
#include "engine/world/Roster.h"

class Camera;
class Collider;
class GroundShadow;
class ModelRenderer;
class ParticleEffect;

struct Visible {
    static inline Roster<ModelRenderer> models;
    static inline Roster<GroundShadow> shadows;
    static inline Roster<ParticleEffect> effects;
    static inline Roster<Collider> colliders;
    static inline Roster<Camera> cameras;
};

// Around a placed box, along the axes of the world.
Bounds BoundsOf(const Bounds& local, const Matrix4& placement);
