// Draws the world as one camera sees it: lit meshes, soft round shadows and particles. Solid things come in
// any order; see-through ones are sorted. What was drawn is on the surface when the painter is gone.
//
//     WorldPainter world(surface, view);
//     world.Draw(sphere, Matrix4::Placement(position, rotation, scale), {.color = skin});
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Surface.h"

struct Lighting {
    Vec3 sunDirection = {-0.4f, -1, 0.6f};  // the way the light goes
    Color sun = {1, 0.96f, 0.9f, 1};
    Color sky = {0.74f, 0.78f, 0.88f, 1};     // what light comes from above where the sun doesn't reach,
    Color ground = {0.66f, 0.56f, 0.55f, 1};  // and from below
    float rim = 0.35f;                        // bright edge against the background
};

struct WorldView {
    Vec3 position;
    Quat rotation;
    Matrix4 projection;
    Color background = {0, 0, 0, 0};  // see-through: what the surface showed before stays
    Texture backdrop;                 // fills the surface behind everything
    Lighting light;
};

struct MeshStyle {
    Color color;
    Texture texture;
    const Material* material = nullptr;
};

struct Particle {
    Vec3 position;
    float size = 1, turn = 0;  // turn: degrees
    Color color;
};

class WorldPainter {
public:
    WorldPainter(Surface& surface, const WorldView& view);
    ~WorldPainter();
    WorldPainter(const WorldPainter&) = delete;
    WorldPainter& operator=(const WorldPainter&) = delete;

    // The mesh must live until the painter is gone.
    void Draw(const Mesh& mesh, const Matrix4& placement, const MeshStyle& style = {});
    // A soft disc on level ground.
    void DrawShadow(Vec3 center, float radius, const Color& color);
    // Squares that face the camera; without a texture, soft round dots.
    void Draw(std::span<const Particle> particles, const Texture& texture, Blend blend);

private:
    class Scene;
    std::unique_ptr<Scene> _scene;
};
