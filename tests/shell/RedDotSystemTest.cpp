/*
 * Lights one red dot after another and checks that its parent follows it on and off, that
 * unrelated dots stay dark, and that listeners hear of it.
 */
#include <gtest/gtest.h>

#include "engine/scene/Loop.h"
#include "shell/RedDotSystem.h"

TEST(RedDotSystem, AParentShinesWhileOneOfItsChildrenDoes) {
    auto& dots = SceneObject::Create("host").Add<ZVBehaviour>().AddSystem<RedDotSystem>();
    using enum Enum_RedDotType;
    struct {
        Enum_RedDotType child, parent;
    } cases[] = {
        {Task_Active, Task_Main},
        {Social_WaitList, Social_Main},
        {Social_Support, Social_Main},
        {Active_PgSpecial, Active_Main},
        {OfflineProfit_FreeGift, OfflineProfit_Main},
        {Set_MF_Career5_N, Set_MonsterFiles},
    };
    int told = 0;
    dots.OnRedPoint.Add([&](const Enum_RedDotType&, const bool&) { ++told; });
    for (auto& c : cases) {
        dots.SetRedDot(c.child, true);
        EXPECT_TRUE(dots.GetRedDot(c.parent)) << int(c.child);
        dots.SetRedDot(c.child, false);
        EXPECT_FALSE(dots.GetRedDot(c.parent)) << int(c.child);
    }
    dots.SetRedDot(Mail_Main, true);
    EXPECT_FALSE(dots.GetRedDot(Social_Main));
    // Max is no dot of its own, so setting it must neither light anything nor be told.
    dots.SetRedDot(Max, true);
    EXPECT_FALSE(dots.GetRedDot(Max));
    // Six children go on and off, which makes 12, and Mail_Main goes on once. Parents are not told
    // separately.
    EXPECT_EQ(told, 13) << "each change of a real dot, once";
    Loop::Clear();
}
