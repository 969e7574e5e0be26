// Finds ways over the ground. A NavigationMesh is baked once from the triangles that can be walked on; agents
// walk over it and keep clear of each other, and obstacles cut holes into it that may come, move and go.
//
//     auto mesh = std::make_shared<NavigationMesh>(triangles);
//     NavigationAgent agent(mesh);
//     agent.SetEnabled(true);
//     agent.SetDestination(enemy);
//     ... each frame: mesh->Step(seconds), then place the model at agent.Position() and agent.Heading()
//
// Equal steps give equal ways. Models, and so their agents, are a fraction of a unit wide.
#pragma once

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/Maths.h"

struct NavigationSettings {
    float agentRadius = 0.1f, agentHeight = 0.4f;  // how far ways keep from edges, and under what they fit
    float maxClimb = 0.1f, maxSlope = 45;          // units; degrees
    float cellSize = 0.05f;                        // of the grid that the mesh is drawn on
};

class NavigationMesh {
public:
    // Three corners a triangle. ArgumentException when nothing of it can be walked on.
    explicit NavigationMesh(std::span<const Vec3> triangles, const NavigationSettings& settings = {});
    ~NavigationMesh();
    // Moves the agents on.
    void Step(float seconds);
    // The nearest point of the mesh that lies within a distance.
    std::optional<Vec3> Nearest(Vec3 point, float distance) const;

private:
    friend class NavigationAgent;
    friend class NavigationObstacle;
    struct Parts;
    std::unique_ptr<Parts> _parts;
};

class NavigationAgent {
public:
    explicit NavigationAgent(std::shared_ptr<NavigationMesh> mesh);
    ~NavigationAgent();
    NavigationAgent(const NavigationAgent&) = delete;

    // What may change at any time.
    float radius = 0.1f, height = 0.4f;
    float speed = 1;                // units a second
    float angularSpeed = 180;       // degrees a second
    float stoppingDistance = 0.2f;  // how near is near enough
    int avoidancePriority = 3;      // 0 makes way for nobody; the higher, the more it makes way

    // Only enabled agents walk and are in others' way. One that stands beside the mesh begins on its nearest
    // point.
    void SetEnabled(bool enabled);
    bool Enabled() const { return _slot >= 0; }
    // Somewhere that can't be reached means as near to it as possible.
    void SetDestination(Vec3 destination) { _destination = destination; }
    // Stands still, and goes on to its destination when it is resumed.
    void Stop() { _stopped = true; }
    void Resume() { _stopped = false; }
    bool Stopped() const { return _stopped; }
    // Puts it somewhere else and forgets its destination.
    void Warp(Vec3 position);

    Vec3 Position() const { return _position; }
    float Heading() const {
        return _heading;
    }  // degrees about the vertical, from forward (z) to the right (x)
    void SetHeading(float degrees) { _heading = degrees; }

private:
    friend class NavigationMesh;
    void Withdraw();
    void Enter();
    void Leave();
    void BeforeStep();
    void AfterStep(float seconds);

    std::shared_ptr<NavigationMesh> _mesh;
    int _slot = -1;
    Vec3 _position, _goal;  // the goal is on the mesh
    std::optional<Vec3> _destination, _requested;
    float _heading = 0;
    bool _stopped = false;
};

// An upright capsule that others walk round, as a fighter who stands and casts. One that has just come is
// only in the agents' way, as holes cost much more than a crowd does; ways lead round it once it stays.
class NavigationObstacle {
public:
    explicit NavigationObstacle(std::shared_ptr<NavigationMesh> mesh) : _mesh(std::move(mesh)) {}
    ~NavigationObstacle() { SetEnabled(false); }
    NavigationObstacle(const NavigationObstacle&) = delete;

    void SetShape(Vec3 center, float radius, float height);
    void SetEnabled(bool enabled);
    bool Enabled() const { return _enabled; }

private:
    friend class NavigationMesh;
    void Appear();
    void Vanish();
    void Carve();

    std::shared_ptr<NavigationMesh> _mesh;
    Vec3 _center;
    float _radius = 0.1f, _height = 0.4f;
    bool _enabled = false;
    int _slot = -1;       // in the crowd, as long as it has no hole
    float _standing = 0;  // seconds in which it hasn't moved
    unsigned _hole = 0;
};
