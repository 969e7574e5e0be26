/*
 * Sends operations by name to the systems of one host and checks who receives them, how the
 * answers are collected and which failures throw. Garden and Cellar share the name Water but take
 * different values.
 */
#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/scene/Loop.h"
#include "framework/ServiceHost.h"

using namespace Zavel;

class Garden : public SystemBase {
public:
    BROADCAST(Garden, Water, Plants)
    void Water(int litres) { wet += litres; }
    int Plants() const { return wet / 10; }
    int wet = 0;

protected:
    void Initialize() override {}
};

class Cellar : public SystemBase {
public:
    BROADCAST(Cellar, Water)
    void Water(const std::string&) {}  // of other values
protected:
    void Initialize() override {}
};

TEST(ServiceHost, ReachesOperationsByTheirNames) {
    int notes = 0;
    SetErrorSink([&](const std::string&) { ++notes; });
    auto& host = SceneObject::Create("host").Add<ZVBehaviour>();
    host.AddSystem<Garden>().wet = 30;
    host.AddSystem<Cellar>();
    host.AddSystem<Garden>();
    // Water returns nothing, yet each system that took it counts as an answer. Cellar causes the
    // one error note.
    EXPECT_EQ(host.SendSystem("Water", {10}).size(), 2u) << "who takes other values is passed over";
    EXPECT_EQ(notes, 1);
    ValueList plants = host.SendSystem("Plants");
    ASSERT_EQ(plants.size(), 2u);
    // The first garden began with 30 and got 10, so 40 / 10 = 4. The second has 10 / 10 = 1.
    EXPECT_EQ(plants[0].As<int>(), 4);
    EXPECT_EQ(plants[1].As<int>(), 1);
    EXPECT_THROW(host.SendSystem("Water"), ArgumentException);
    EXPECT_THROW(host.SendSystem("Wine"), Exceptions::SendFuncException);
    EXPECT_THROW(host.SendController("Water", {10}), Exceptions::SendFuncException);
    SetErrorSink({});
    Loop::Clear();
}
