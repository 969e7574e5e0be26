// Who walks over the ground of a scene, what stands in the way, and the ground itself. The mesh that ways are
// found on is baked when it is first needed after ground has come or gone.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/world/Navigation.h"

// The model of its object can be walked on.
class NavGround : public Component {
    COMPONENT(NavGround, Component)

public:
    // The mesh of all shown ground; none when there is none.
    static const std::shared_ptr<NavigationMesh>& Mesh();
    // The nearest place that can be walked on.
    static std::optional<Vec3> Nearest(Vec3 point, float distance);

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// Walks its object to a destination while it is enabled, and keeps clear of other agents. Without ground it
// stands still.
class NavAgent : public Component {
    COMPONENT(NavAgent, Component, field(radius), field(height), field(speed), field(angularSpeed),
              field(stoppingDistance), field(avoidancePriority), action(SetDestination))

public:
    float radius = 0.1f, height = 0.6f;
    float speed = 1;           // units a second
    float angularSpeed = 180;  // degrees a second
    float stoppingDistance = 0.2f;
    int avoidancePriority = 3;  // 0 makes way for nobody; the higher, the more it makes way

    void SetDestination(Vec3 destination);
    void Stop() { _stopped = true; }
    void Resume() { _stopped = false; }
    bool Stopped() const { return _stopped; }

    void Prepare();  // the frame calls these before and after all agents have moved
    void Follow();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::unique_ptr<NavigationAgent> _agent;
    std::shared_ptr<NavigationMesh> _mesh;
    std::optional<Vec3> _destination;
    Vec3 _placed;  // where it put its object; others may move it meanwhile
    bool _stopped = false;
};

// An upright capsule that agents walk round. It cuts a hole where its object stands.
class NavObstacle : public Component {
    COMPONENT(NavObstacle, Component, field(center), field(radius), field(height))

public:
    Vec3 center{0, 0.3f, 0};
    float radius = 0.1f, height = 0.6f;
    void Prepare();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::unique_ptr<NavigationObstacle> _obstacle;
    std::shared_ptr<NavigationMesh> _mesh;
    Vec3 _carved;
};
