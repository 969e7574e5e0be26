/*
 * Keeps rosters of enabled grounds, agents and obstacles and carries their state to and from a
 * navigation mesh in each frame. Step first lets obstacles and agents pass in their shapes, places
 * and goals, then advances the mesh, then moves the objects to where their agents got. The mesh is
 * built from the grounds when it is asked for after a change. Agents and obstacles notice a new
 * mesh by its pointer and make their handles anew.
 */
#include "engine/world/NavAgent.h"

#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/Roster.h"

namespace {

struct State {
    Roster<NavGround> grounds;
    Roster<NavAgent> agents;
    Roster<NavObstacle> obstacles;
    std::shared_ptr<NavigationMesh> mesh;
    bool stale = false;
};

State& Now() {
    static State& state = *new State;  // components end after all statics
    return state;
}

void Step() {
    auto agents = Now().agents.All();
    for (auto& obstacle : Now().obstacles.All()) obstacle->Prepare();
    for (auto& agent : agents) agent->Prepare();
    if (agents.empty() || !Now().mesh) return;
    Now().mesh->Step(Clock::FrameTime());
    for (auto& agent : agents) agent->Follow();
}

const bool g_everyFrame = Loop::On(Phase::Move, &Step);

}  // namespace

// ---------------------------------------------------------------- ground

void NavGround::OnEnable() { Now().grounds.Add(*this), Now().stale = true; }
void NavGround::OnDisable() { Now().grounds.Remove(*this), Now().stale = true; }

const std::shared_ptr<NavigationMesh>& NavGround::Mesh() {
    constexpr float kEven = 0.01f;  // nobody sees how much deeper feet stand
    State& now = Now();
    // Enabling or disabling a ground just marks the mesh as stale, so many changes at once cost a
    // single build here. Moving a ground does not mark it.
    if (!std::exchange(now.stale, false)) return now.mesh;
    std::vector<Vec3> triangles;
    for (auto& ground : now.grounds.All()) {
        auto model = ground->Holder().Get<ModelRenderer>();
        if (!model || !model->mesh) continue;
        Matrix4 placement = ground->Holder().WorldMatrix();
        // The tolerance counts in units of the mesh, so the object's scale is divided out: at a
        // scale of 2, 0.005 in the mesh is 0.01 in the world.
        const auto& mesh = model->mesh->Within(kEven / placement.Direction({0, 1, 0}).Length());
        for (uint32_t index : mesh.Indices())
            triangles.push_back(placement.Point(mesh.Vertices()[index].position));
    }
    now.mesh = nullptr;
    if (!triangles.empty()) now.mesh = std::make_shared<NavigationMesh>(triangles);
    return now.mesh;
}

std::optional<Vec3> NavGround::Nearest(Vec3 point, float distance) {
    return Mesh() ? Mesh()->Nearest(point, distance) : std::nullopt;
}

// ---------------------------------------------------------------- agents

void NavAgent::OnEnable() { Now().agents.Add(*this); }
void NavAgent::OnDisable() {
    Now().agents.Remove(*this);
    _agent = nullptr;
    _mesh = nullptr;
}

void NavAgent::SetDestination(Vec3 destination) { _destination = destination; }

void NavAgent::Prepare() {
    SceneObject& object = Holder();
    if (_mesh != NavGround::Mesh()) {
        _mesh = NavGround::Mesh();
        _agent = _mesh ? std::make_unique<NavigationAgent>(_mesh) : nullptr;
        // Any place but the real one will do, so that the comparison below warps the new agent to
        // its object.
        _placed = object.WorldPosition() + Vec3{1, 0, 0};
    }
    if (!_agent) return;
    _agent->radius = radius;
    _agent->height = height;
    _agent->speed = speed;
    _agent->angularSpeed = angularSpeed;
    _agent->stoppingDistance = stoppingDistance;
    _agent->avoidancePriority = avoidancePriority;
    // Follow notes where it left the object, so a different place now means that something else
    // moved it.
    if (object.WorldPosition() != _placed) _agent->Warp(object.WorldPosition());
    Vec3 forward = object.Forward();
    _agent->SetHeading(std::atan2(forward.x, forward.z) * kDegrees);
    if (_destination) _agent->SetDestination(*_destination);
    if (_stopped)
        _agent->Stop();
    else
        _agent->Resume();
    _agent->SetEnabled(true);
}

void NavAgent::Follow() {
    if (!_agent || !_agent->Enabled()) return;
    SceneObject& object = Holder();
    object.SetWorldPosition(_agent->Position());
    // Read back instead of taken from the agent: a parent's transform may round it, and the exact
    // comparison in Prepare would then warp the agent again.
    _placed = object.WorldPosition();
    // Without a destination, or while stopped, the object keeps the turn that others give it.
    if (_destination && !_stopped) object.SetWorldRotation(Quat::Euler({0, _agent->Heading(), 0}));
}

// ---------------------------------------------------------------- obstacles

void NavObstacle::OnEnable() { Now().obstacles.Add(*this); }
void NavObstacle::OnDisable() {
    Now().obstacles.Remove(*this);
    _obstacle = nullptr;
    _mesh = nullptr;
}

void NavObstacle::Prepare() {
    Vec3 place = Holder().WorldMatrix().Point(center);
    // Measured from the place last carved, not from the last frame, so a slow drift adds up until
    // it counts.
    if (_mesh == NavGround::Mesh() && Distance(place, _carved) < 0.01f) return;
    if (_mesh != NavGround::Mesh()) {
        _mesh = NavGround::Mesh();
        _obstacle = _mesh ? std::make_unique<NavigationObstacle>(_mesh) : nullptr;
    }
    if (!_obstacle) return;
    float scale = Holder().WorldMatrix().Direction({0, 1, 0}).Length();
    _obstacle->SetShape(place, radius * scale, height * scale);
    _obstacle->SetEnabled(true);
    _carved = place;
}

COMPONENTS(NavGround, NavAgent, NavObstacle)
