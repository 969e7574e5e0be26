/*
 * Sets walkers on a small field, steps its mesh and checks where they end up, what they go round
 * and how near they come to each other. Each test builds its own mesh, and the agents and
 * obstacles are made with the mesh they belong to. Limits are loose where steering decides the
 * exact way, but equal runs must give exactly equal places.
 */
#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/world/Navigation.h"

namespace {

// The height follows x: both corners at low.x take low.y, both at high.x take high.y. The
// triangles lie on opposite sides of the diagonal from a to c, which both run along the same way,
// so the mesh has to take either winding.
void AddFloor(std::vector<Vec3>& triangles, Vec3 low, Vec3 high) {
    Vec3 a{low.x, low.y, low.z}, b{high.x, high.y, low.z}, c{high.x, high.y, high.z}, d{low.x, low.y, high.z};
    triangles.insert(triangles.end(), {a, c, b, a, c, d});  // one faces down
}

// A battle floor of 8 by 8 units, and an island that no way leads to.
std::shared_ptr<NavigationMesh> MakeField() {
    std::vector<Vec3> triangles;
    AddFloor(triangles, {-4, 1, -4}, {4, 1, 4});
    AddFloor(triangles, {8, 1, -1}, {10, 1, 1});
    return std::make_shared<NavigationMesh>(triangles);
}

struct Walker : NavigationAgent {
    Walker(const std::shared_ptr<NavigationMesh>& mesh, Vec3 from) : NavigationAgent(mesh) {
        Warp(from);
        SetEnabled(true);
    }
};

float FlatDistance(Vec3 a, Vec3 b) { return Vec2{a.x - b.x, a.z - b.z}.Length(); }

void Walk(
    NavigationMesh& mesh, float seconds, const std::function<void()>& each = [] {}) {
    // Whole steps of a sixtieth: 0.5 seconds are 30 steps, and a fraction of a step is dropped.
    // The callback runs after each step, so it sees the places on the way as well as the last one.
    for (int i = 0; i < int(seconds * 60); ++i) {
        mesh.Step(1 / 60.0f);
        each();
    }
}

}  // namespace

TEST(Navigation, WalksRoundObstaclesAndStopsNearEnough) {
    auto mesh = MakeField();
    NavigationObstacle rock(mesh);
    rock.SetShape({0, 1.2f, 0}, 0.6f, 0.4f);
    rock.SetEnabled(true);
    Walker agent(mesh, {-3, 1, 0});
    agent.SetDestination({3, 1, 0});
    float nearest = 10, wayOff = 0;
    Walk(*mesh, 10, [&] {
        nearest = std::min(nearest, FlatDistance(agent.Position(), {0, 0, 0}));
        wayOff = std::max(wayOff, std::abs(agent.Position().z));
        EXPECT_NEAR(agent.Position().y, 1, 0.011) << "stands on the ground";
    });
    EXPECT_GT(nearest, 0.6f);
    EXPECT_LT(wayOff, 1.2f) << "no longer way than needed";
    EXPECT_NEAR(FlatDistance(agent.Position(), {3, 0, 0}), agent.stoppingDistance, 0.1);

    rock.SetEnabled(false);
    agent.SetDestination({-3, 1, 0});
    wayOff = 0;
    Walk(*mesh, 10, [&] { wayOff = std::max(wayOff, std::abs(agent.Position().z)); });
    EXPECT_LT(wayOff, 0.2f) << "straight over where the rock was";
    EXPECT_LT(agent.Position().x, -2.7f);
}

TEST(Navigation, FindsTheNearestPointWithinADistanceOrNone) {
    auto mesh = MakeField();
    // The floor ends at x = -4 and agents stay 0.1 from its edge, so from x = -6 the nearest place
    // is 2.1 away: found within 20, not within 1.5. From a height of 40 the floor is 39 below,
    // beyond 20.
    struct {
        Vec3 point;
        float distance;
        std::optional<Vec3> found;
    } cases[] = {
        {{1, 1, 2}, 0.1f, Vec3{1, 1, 2}},
        {{1, 4, 2}, 20, Vec3{1, 1, 2}},
        {{-6, 1, 0}, 20, Vec3{-3.9f, 1, 0}},  // ways keep the agents' radius from edges
        {{-6, 1, 0}, 1.5f, {}},
        {{0, 40, 0}, 20, {}},
    };
    for (auto& c : cases) {
        auto found = mesh->Nearest(c.point, c.distance);
        ASSERT_EQ(found.has_value(), c.found.has_value()) << c.point.x << " " << c.distance;
        if (found)
            EXPECT_LT(Distance(*found, *c.found), 0.08f) << c.point.x << " " << found->x << " " << found->y;
    }
    NavigationObstacle obstacle(mesh);
    obstacle.SetShape({1, 1.2f, 2}, 0.3f, 0.4f);
    obstacle.SetEnabled(true);
    // The obstacle's 0.3 and the agents' 0.1 make a hole of 0.4, and no step lies between enabling
    // and asking.
    EXPECT_NEAR(FlatDistance(*mesh->Nearest({1, 1, 2}, 20), {1, 0, 2}), 0.4f, 0.1f) << "carved at once";
    EXPECT_THROW(NavigationMesh({}), ArgumentException);
}

// Fighters carve the ground they stand on while they cast, and walk on from there.
TEST(Navigation, LeavesTheHoleOfItsOwnObstacle) {
    auto mesh = MakeField();
    NavigationObstacle self(mesh), enemy(mesh);
    Walker agent(mesh, {-1, 1, 0});
    // A push of only 0.001 a round would add up to 0.1 after a hundred rounds, twice what is let
    // through.
    for (int i = 0; i < 100; ++i) {
        agent.SetEnabled(false);
        self.SetShape(agent.Position() + Vec3{0, 0.2f, 0}, 0.1f, 0.4f);
        self.SetEnabled(true);
        mesh->Step(0.02f);
        self.SetEnabled(false);
        agent.SetEnabled(true);
    }
    EXPECT_NEAR(FlatDistance(agent.Position(), {-1, 0, 0}), 0, 0.05) << "turning on and off moves nobody";

    enemy.SetShape({2, 1.2f, 0}, 0.1f, 0.4f);
    enemy.SetEnabled(true);
    self.SetEnabled(true);  // on top of the walking agent
    agent.SetDestination({2, 1, 0});
    Walk(*mesh, 6);
    // The hole reaches 0.2 from its middle, 0.1 for the enemy and 0.1 for the agent. The agent may
    // come to rest as far as its stopping distance from that rim.
    EXPECT_GT(FlatDistance(agent.Position(), {2, 0, 0}), 0.15f) << "beside the enemy's hole";
    EXPECT_LT(FlatDistance(agent.Position(), {2, 0, 0}), 0.2f + agent.stoppingDistance + 0.05f);
    enemy.SetEnabled(false);
    // With the enemy's hole closed the old destination counts again, without a new SetDestination;
    // the smaller stopping distance brings the agent within 0.1 of it.
    agent.stoppingDistance = 0.05f;
    Walk(*mesh, 1);
    EXPECT_NEAR(FlatDistance(agent.Position(), {2, 0, 0}), 0, 0.1f) << "on to where the enemy stood";
}

// They stand there from one moment to the next, close together, when the walker is nearly upon them.
TEST(Navigation, NobodyWalksThroughThoseWhoHaveJustStoppedNorIsStuckBeforeThem) {
    auto mesh = MakeField();
    Walker agent(mesh, {-2, 1, 0.02f});
    agent.speed = 2;
    agent.SetDestination({2, 1, 0});
    while (agent.Position().x < -0.3f) mesh->Step(1 / 30.0f);
    std::vector<std::unique_ptr<NavigationObstacle>> row;
    // Circles of radius 0.1 set 0.2 apart touch, so no gap is left to slip through and the way
    // leads round an end of the row.
    for (float z : {-0.4f, -0.2f, 0.0f, 0.2f, 0.4f}) {
        row.push_back(std::make_unique<NavigationObstacle>(mesh));
        row.back()->SetShape({0, 1.2f, z}, 0.1f, 0.4f);
        row.back()->SetEnabled(true);
    }
    float nearest = 10;
    Walk(*mesh, 5, [&] {
        for (float z : {-0.4f, -0.2f, 0.0f, 0.2f, 0.4f})
            nearest = std::min(nearest, FlatDistance(agent.Position(), {0, 0, z}));
    });
    EXPECT_GT(nearest, 0.14f) << "two radii, but for a little squeeze";
    EXPECT_NEAR(agent.Position().x, 1.8f, 0.1f);
}

TEST(Navigation, StopsResumesWarpsAndTurnsAsFastAsItMay) {
    auto mesh = MakeField();
    Walker agent(mesh, {0, 1, 0});
    agent.SetDestination({0, 1, -3});  // behind it
    Walk(*mesh, 0.5f);
    // The goal lies 180 degrees from the first heading, and half a second turns the agent by 90.
    // Either way round will do, hence the abs.
    EXPECT_NEAR(std::abs(agent.Heading()), 90, 15) << "180 degrees a second";
    agent.Stop();
    Walk(*mesh, 0.3f);
    Vec3 stopped = agent.Position();
    Walk(*mesh, 1);
    EXPECT_EQ(agent.Position(), stopped);
    mesh->Step(0);
    agent.Resume();
    Walk(*mesh, 5);
    EXPECT_NEAR(agent.Position().z, -2.8f, 0.1f);
    agent.Warp({3, 1, 3});
    Walk(*mesh, 1);
    EXPECT_NEAR(FlatDistance(agent.Position(), {3, 0, 3}), 0, 0.05f) << "has no destination any more";
    agent.SetDestination({9, 1, 0});
    agent.speed = 4;
    Walk(*mesh, 4);
    EXPECT_NEAR(agent.Position().x, 3.8f, 0.3f) << "as near to the island as it gets";
}

TEST(Navigation, CrowdsKeepApartAndEqualStepsGiveEqualWays) {
    auto run = [] {
        auto mesh = MakeField();
        std::vector<std::unique_ptr<Walker>> crowd;
        // Odd ones start at x = -3 and cross to 3, even ones the other way, so the two halves meet
        // in the middle.
        for (int i = 0; i < 20; ++i) {
            crowd.push_back(
                std::make_unique<Walker>(mesh, Vec3{i % 2 ? -3.0f : 3.0f, 1, float(i) * 0.3f - 3}));
            crowd.back()->SetDestination({i % 2 ? 3.0f : -3.0f, 1, 0});
        }
        Walk(*mesh, 8);
        std::vector<Vec3> places;
        for (auto& agent : crowd) places.push_back(agent->Position());
        return places;
    };
    std::vector<Vec3> places = run();
    for (size_t i = 0; i < places.size(); ++i) {
        EXPECT_GT(places[i].x * (i % 2 ? 1 : -1), 1.5f) << i;
        for (size_t k = 0; k < i; ++k) EXPECT_GT(FlatDistance(places[i], places[k]), 0.15f) << i << " " << k;
    }
    EXPECT_EQ(places, run());
}

TEST(Navigation, TheLessImportantMakeWay) {
    auto mesh = MakeField();
    // The minion starts 0.01 off the line, so the two do not meet perfectly head on, with either
    // side as good as the other.
    Walker boss(mesh, {-2, 1, 0}), minion(mesh, {2, 1, 0.01f});
    boss.avoidancePriority = 0;
    boss.SetDestination({2, 1, 0});
    minion.SetDestination({-2, 1, 0});
    float bossOff = 0, minionOff = 0;
    Walk(*mesh, 5, [&] {
        bossOff = std::max(bossOff, std::abs(boss.Position().z));
        minionOff = std::max(minionOff, std::abs(minion.Position().z));
    });
    EXPECT_LT(bossOff, 0.06f);
    EXPECT_GT(minionOff, 0.1f);
}
