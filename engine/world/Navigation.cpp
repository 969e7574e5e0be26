/*
 * Turns triangles into a Detour mesh and moves a crowd of agents over it in small, equal steps.
 * Each Step first renews the tiles that obstacles have changed, then lets the agents tell the
 * crowd what they want, updates the crowd and reads their new places and headings back. Parts is
 * what they share: the mesh, the tile cache, the crowd and the list of enabled agents. Obstacles
 * only queue their holes and set a flag; RebuildTiles does the work before anything is looked up
 * or walked.
 */
#include "engine/world/Navigation.h"

#include <DetourCommon.h>
#include <DetourCrowd.h>
#include <DetourNavMeshQuery.h>

#include "engine/core/Errors.h"
#include "engine/world/NavigationBake.h"

// The crowd is given both limits when it is made and can't grow past them: Enter throws when all
// slots are taken, and ParametersOf cuts a wider radius down.
static constexpr int kAgents = 256;
static constexpr float kWidestAgent = 0.4f;

// Detour's objects have to go back through the function that matches their maker, not through
// delete. As that function is a template argument, the deleter holds nothing and the pointer stays
// as small as a plain one.
template <auto Free>
struct Freeing {
    template <class T>
    void operator()(T* held) const {
        Free(held);
    }
};

// Members are destroyed from the last to the first, so the crowd and the query go before the mesh
// they point into. Keep that order when adding one.
struct NavigationMesh::Parts {
    NavigationSettings settings;
    std::unique_ptr<dtTileCache, Freeing<dtFreeTileCache>> tiles{dtAllocTileCache()};
    std::unique_ptr<dtNavMesh, Freeing<dtFreeNavMesh>> mesh{dtAllocNavMesh()};
    std::unique_ptr<dtNavMeshQuery, Freeing<dtFreeNavMeshQuery>> query{dtAllocNavMeshQuery()};
    std::unique_ptr<dtCrowd, Freeing<dtFreeCrowd>> crowd{dtAllocCrowd()};
    std::vector<NavigationAgent*> agents;  // the enabled ones
    bool changed = false;                  // obstacles came or went

    // The mesh lies above the ground, by half a step of its heights on average.
    Vec3 OnGround(const float* point) const {
        return {point[0], point[1] - CellHeight(settings) / 2, point[2]};
    }

    struct Place {
        dtPolyRef polygon = 0;
        float point[3];
    };
    // The nearest ground. It mostly lies close by, where few polygons have to be asked.
    Place Find(Vec3 point, float distance) const {
        // The box grows eightfold until it reaches the distance: 0.25, 2, 16, 128 and 1000 for
        // FindAnywhere. A point found in a corner of the box may lie farther off than its reach,
        // and a nearer one could then be just outside, so it only counts within the reach. Polygon
        // 0 means that nothing was found.
        for (float reach = std::min(0.25f, distance);; reach = std::min(reach * 8, distance)) {
            Place place;
            float box[3] = {reach, reach, reach};
            query->findNearestPoly(&point.x, box, crowd->getFilter(0), &place.polygon, place.point);
            if (place.polygon && Distance(OnGround(place.point), point) <= reach) return place;
            if (reach == distance) return {};
        }
    }
    // As far as any ground there is.
    Place FindAnywhere(Vec3 point) const { return Find(point, 1000); }
    // One update of the cache rebuilds one tile at most, hence the loop until it reports that it
    // is done. Clearing what the agents have requested makes BeforeStep look for their ways again.
    void RebuildTiles() {
        if (!std::exchange(changed, false)) return;
        for (bool done = false; !done;) tiles->update(0, mesh.get(), &done);
        for (NavigationAgent* agent : agents)
            agent->_requested = {};  // there may be a better way, or a nearer end
    }
};

NavigationMesh::NavigationMesh(std::span<const Vec3> triangles, const NavigationSettings& settings)
    : _parts(std::make_unique<Parts>()) {
    _parts->settings = settings;
    if (!BakeNavigation(triangles, settings, *_parts->tiles, *_parts->mesh))
        throw ArgumentException("no ground to walk on");
    // Both are bound to the mesh, so they come after the bake. Later rebuilds change tiles inside
    // this same mesh, and neither has to be made again.
    if (dtStatusFailed(_parts->query->init(_parts->mesh.get(), 2048)) ||
        !_parts->crowd->init(kAgents, kWidestAgent, _parts->mesh.get()))
        throw InvalidOperationException("no memory for navigation");
    // Few samples: crowds of a hundred have to fit into a frame.
    dtObstacleAvoidanceParams avoidance = *_parts->crowd->getObstacleAvoidanceParams(0);
    avoidance.velBias = 0.5f;
    avoidance.adaptiveDivs = 5;
    avoidance.adaptiveRings = 2;
    avoidance.adaptiveDepth = 1;
    // Set 0 is the one the agents use, as ParametersOf leaves their avoidance type at zero.
    _parts->crowd->setObstacleAvoidanceParams(0, &avoidance);
}
NavigationMesh::~NavigationMesh() = default;

std::optional<Vec3> NavigationMesh::Nearest(Vec3 point, float distance) const {
    _parts->RebuildTiles();
    Parts::Place place = _parts->Find(point, distance);
    if (!place.polygon) return {};
    return _parts->OnGround(place.point);
}

void NavigationMesh::Step(float seconds) {
    constexpr float kLongest = 0.05f;  // longer steps would run past corners
    // This comes before the return, so holes appear even while time stands still.
    _parts->RebuildTiles();
    if (seconds <= 0) return;
    // A frame of 0.12 seconds gives 2.4, so 3 steps of 0.04 each.
    int steps = int(std::ceil(seconds / kLongest));
    for (int i = 0; i < steps; ++i) {
        // BeforeStep may leave and enter the crowd again, but that doesn't touch this list, so it
        // can be walked through meanwhile.
        for (NavigationAgent* agent : _parts->agents) agent->BeforeStep();
        _parts->crowd->update(seconds / float(steps), nullptr);
        for (NavigationAgent* agent : _parts->agents) agent->AfterStep(seconds / float(steps));
    }
}

// ---------------------------------------------------------------- agents

// Who stands only minds those beside it.
static dtCrowdAgentParams ParametersOf(const NavigationAgent& agent, bool walks) {
    dtCrowdAgentParams parameters{};
    parameters.radius = std::min(agent.radius, kWidestAgent);
    parameters.height = agent.height;
    parameters.maxSpeed = agent.speed;
    parameters.maxAcceleration = agent.speed * 10;  // fighters start and stop at once
    // A radius of 0.1 looks 1.2 units around while walking and 0.4 while standing, which spares
    // much work in a standing crowd.
    parameters.collisionQueryRange = parameters.radius * (walks ? 12 : 4);
    parameters.pathOptimizationRange = parameters.radius * 30;
    // Priority 3 weighs 1.5, and from 10 on it stays at 5. At 0 the two flags below are left out
    // as well, so the agent doesn't steer round others.
    parameters.separationWeight = float(std::min(agent.avoidancePriority, 10)) * 0.5f;
    parameters.updateFlags = DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OPTIMIZE_VIS | DT_CROWD_OPTIMIZE_TOPO;
    if (agent.avoidancePriority > 0)
        parameters.updateFlags |= DT_CROWD_OBSTACLE_AVOIDANCE | DT_CROWD_SEPARATION;
    return parameters;
}

NavigationAgent::NavigationAgent(std::shared_ptr<NavigationMesh> mesh) : _mesh(std::move(mesh)) {}
// The mesh's list holds plain pointers, so an agent must be off it before it goes.
NavigationAgent::~NavigationAgent() {
    if (Enabled()) Withdraw();
}

void NavigationAgent::SetEnabled(bool enabled) {
    if (enabled == Enabled()) return;
    if (!enabled) return Withdraw();
    // The agent is listed only once it has a slot. When Enter throws, it is still disabled and the
    // mesh knows nothing of it.
    Enter();
    _mesh->_parts->agents.push_back(this);
}

void NavigationAgent::Withdraw() {
    std::erase(_mesh->_parts->agents, this);
    Leave();
}

void NavigationAgent::Enter() {
    auto& parts = *_mesh->_parts;
    parts.RebuildTiles();
    auto place = parts.FindAnywhere(_position);
    dtCrowdAgentParams parameters = ParametersOf(*this, false);
    _slot = parts.crowd->addAgent(place.polygon ? place.point : &_position.x, &parameters);
    if (_slot < 0) throw InvalidOperationException("too many walk at once");
    if (place.polygon) _position = parts.OnGround(place.point);
    // A new slot has no target, so the destination has to be requested again.
    _requested = {};
}

// A slot of -1 is also what Enabled() reads. The list of agents is left to Withdraw, as BeforeStep
// calls this only to enter again.
void NavigationAgent::Leave() {
    _mesh->_parts->crowd->removeAgent(_slot);
    _slot = -1;
}

// It stays in the crowd: who is knocked back is put elsewhere in each frame.
void NavigationAgent::Warp(Vec3 position) {
    // This is kept for a disabled agent too: Enter starts from it later.
    _position = position;
    _destination = _requested = {};
    if (!Enabled()) return;
    auto& parts = *_mesh->_parts;
    parts.RebuildTiles();
    auto place = parts.FindAnywhere(position);
    if (!place.polygon) return;
    _position = parts.OnGround(place.point);
    parts.crowd->resetMoveTarget(_slot);
    dtCrowdAgent& agent = *parts.crowd->getEditableAgent(_slot);
    // The crowd moves an agent along its corridor of polygons, so the corridor must start at the
    // new place along with the position. The old speed is dropped, or it would slide on from
    // there.
    agent.corridor.reset(place.polygon, place.point);
    dtVcopy(agent.npos, place.point);
    dtVset(agent.vel, 0, 0, 0);
}

void NavigationAgent::BeforeStep() {
    auto& parts = *_mesh->_parts;
    // An obstacle that was put on top of it took its ground away.
    if (parts.crowd->getAgent(_slot)->state == DT_CROWDAGENT_STATE_INVALID) {
        Leave();
        Enter();
    }
    uint8_t request = parts.crowd->getAgent(_slot)->targetState;
    // An agent without a target, or whose way wasn't found, has to ask again if it still wants to
    // walk.
    bool lost = request == DT_CROWDAGENT_TARGET_NONE || request == DT_CROWDAGENT_TARGET_FAILED;
    NavigationMesh::Parts::Place place;
    if (_destination && (_destination != _requested)) {
        place = parts.FindAnywhere(*_destination);
        // Without any ground the goal is where it stands, so the distance below is zero and it
        // stays.
        _goal = place.polygon ? parts.OnGround(place.point) : _position;
        _requested = _destination;
        lost = true;
    }
    // This is asked anew in each step, so an agent that was pushed away from its goal by more than
    // the stopping distance walks back. Its target was reset on arrival, which counts as lost and
    // leads to a new request.
    bool walks = _destination && !_stopped && Distance(_position, _goal) > stoppingDistance;
    dtCrowdAgentParams parameters = ParametersOf(*this, walks);
    parts.crowd->updateAgentParameters(_slot, &parameters);
    if (!walks && request != DT_CROWDAGENT_TARGET_NONE) parts.crowd->resetMoveTarget(_slot);
    if (!walks || !lost) return;
    // The place is only known here if the destination is new; otherwise it is found again from the
    // goal.
    if (!place.polygon) place = parts.FindAnywhere(_goal);
    if (place.polygon) parts.crowd->requestMoveTarget(_slot, place.polygon, place.point);
}

void NavigationAgent::AfterStep(float seconds) {
    const dtCrowdAgent& agent = *_mesh->_parts->crowd->getAgent(_slot);
    _position = _mesh->_parts->OnGround(agent.npos);
    Vec3 way{agent.vel[0], 0, agent.vel[2]};
    if (way.Length() < speed * 0.1f) return;  // being pushed turns nobody round
    // The remainder picks the shorter way round. From heading 170 to a way at -170 the difference
    // is -340, which becomes a turn of 20. At 180 degrees a second, a step of 0.05 seconds allows
    // 9 of them, giving 179.
    float turn = std::remainder(std::atan2(way.x, way.z) * kDegrees - _heading, 360.0f);
    _heading =
        std::remainder(_heading + std::clamp(turn, -angularSpeed * seconds, angularSpeed * seconds), 360.0f);
}

// ---------------------------------------------------------------- obstacles

void NavigationObstacle::SetShape(Vec3 center, float radius, float height) {
    // An unchanged shape costs nothing here, while any change takes the old hole away and cuts a
    // new one.
    if (center == _center && radius == _radius && height == _height) return;
    if (_enabled) Mend();
    _center = center;
    _radius = radius;
    _height = height;
    if (_enabled) Carve();
}

void NavigationObstacle::SetEnabled(bool enabled) {
    // Enabling twice must not cut two holes, as only the last one is remembered in _hole.
    if (std::exchange(_enabled, enabled) != enabled) enabled ? Carve() : Mend();
}

void NavigationObstacle::Carve() {
    auto& parts = *_mesh->_parts;
    // Ways are for the middle of an agent, so the hole is wider by its radius. It reaches down to ground that
    // the capsule just floats over.
    float low[3] = {_center.x, _center.y - _height / 2 - parts.settings.maxClimb, _center.z};
    // A radius of 0.1 and a height of 0.4 with the default settings cut a hole 0.2 in radius and
    // 0.5 high, whose top is level with that of the capsule.
    auto add = [&] {
        return dtStatusSucceed(parts.tiles->addObstacle(low, _radius + parts.settings.agentRadius,
                                                        _height + parts.settings.maxClimb, &_hole));
    };
    // Adding fails when the cache's queue is full or its obstacles are used up. A rebuild empties
    // the queue and frees removed obstacles; if it fails again, there are too many.
    if (!add()) {
        parts.RebuildTiles();  // too many changes wait
        if (!add()) throw InvalidOperationException("too many obstacles");
    }
    // The mesh itself changes at the next rebuild, so obstacles that move in one frame share it.
    parts.changed = true;
}

// Removing is queued like adding, and a full queue is likewise emptied by a rebuild before the
// second try.
void NavigationObstacle::Mend() {
    auto& parts = *_mesh->_parts;
    if (dtStatusFailed(parts.tiles->removeObstacle(_hole))) {
        parts.RebuildTiles();
        parts.tiles->removeObstacle(_hole);
    }
    parts.changed = true;
}
