/*
 * Drives the batching tool by key presses and checks the mesh that it leaves on the root. Each
 * press of A adds a copy of the original, and the root then draws all copies as one mesh.
 */
#include "engine/world/ModelRenderer.h"
#include "framework/StaticBatchingUtilit.h"
#include "tests/engine/UIFixture.h"

TEST_F(UIFixture, EachPressOfAMeltsOneMoreCopyIntoTheRoot) {
    auto& original = SceneObject::Create("original");
    original.position = {0, 2, 0};
    original.Add<ModelRenderer>().mesh = std::make_shared<Mesh>(
        std::vector<MeshVertex>{{{0, 0, 0}, {0, 1, 0}}, {{1, 0, 0}, {0, 1, 0}}, {{0, 0, 1}, {0, 1, 0}}},
        std::vector<uint32_t>{0, 1, 2});
    auto& root = SceneObject::Create("root");
    root.position = {5, 0, 0};
    auto& tool = SceneObject::Create("tool").Add<StaticBatchingUtilit>();
    // Both references are set through the type's field table, by name.
    tool.Type().FindField("_TEST")->type->refer(tool.Type().FindField("_TEST")->at(&tool), original);
    tool.Type()
        .FindField("_staticBatchRoot")
        ->type->refer(tool.Type().FindField("_staticBatchRoot")->at(&tool), root);
    Key("b");
    EXPECT_EQ(root.ChildCount(), 0);
    for (size_t copies : {1, 2}) {
        Key("a");
        int drawn = 0;
        for (auto& model : root.GetAll<ModelRenderer>()) drawn += model->Enabled();
        EXPECT_EQ(drawn, 1) << "all at once";
        EXPECT_EQ(root.Get<ModelRenderer>()->mesh->Indices().size(), copies * 3);
        // The original's position counts from the root: {5, 0, 0} + {0, 2, 0} = {5, 2, 0}. The
        // second copy covers the first, so the size stays.
        EXPECT_EQ(root.Get<ModelRenderer>()->WorldBounds().Size(), (Vec3{1, 0, 1}))
            << "where the copies stand";
        EXPECT_EQ(root.Get<ModelRenderer>()->WorldBounds().min, (Vec3{5, 2, 0}));
    }
}
