/*
 * Keeps one flag per dot type and derives a parent's flag from its children. SetRedDot stores the
 * value, recomputes the parents whose families contain the type, then passes the type on to
 * OnRedPoint.
 */
#include "app/RedDotSystem.h"

using Dot = Enum_RedDotType;

// A parent and its children; a run of types is named by its ends.
struct DotFamily {
    Dot parent;
    std::vector<std::pair<Dot, Dot>> children;
};
static const std::vector<DotFamily>& Families() {
    // Both ends of a run belong to it, so its members depend on the enum's order.
    static const std::vector<DotFamily> families = {
        {Dot::Task_Main, {{Dot::Task_Daily, Dot::Task_Active}}},
        {Dot::Social_Main, {{Dot::Social_OfflineBonus, Dot::Social_FriedGift}, {Dot::Social_WaitList, Dot::Social_WaitList}, {Dot::Social_Support, Dot::Social_Support}}},
        {Dot::Active_Main, {{Dot::Active_PgDaily, Dot::Active_PgSpecial}}},
        {Dot::OfflineProfit_Main, {{Dot::OfflineProfit_DailyCrystal, Dot::OfflineProfit_FreeGift}}},
        {Dot::Set_MonsterFiles, {{Dot::Set_MF_Career1_UR, Dot::Set_MF_Career5_N}}},
    };
    return families;
}

bool RedDotSystem::GetRedDot(Dot type) const { return type < Dot::Max && RedDotState[size_t(type)]; }

void RedDotSystem::SetRedDot(Dot type, bool value) {
    if (type >= Dot::Max) return;
    RedDotState[size_t(type)] = value;
    for (const DotFamily& family : Families()) {
        bool member = false, any = false;
        for (auto [first, last] : family.children)
            for (int child = int(first); child <= int(last); ++child) {
                member |= child == int(type);
                any |= RedDotState[size_t(child)];
            }
        // With Task_Daily cleared but Task_Active still set, any is true and Task_Main stays lit.
        if (member) RedDotState[size_t(family.parent)] = any;
    }
    // Called last, so whoever reads a parent from here finds it up to date.
    OnRedPoint(type, value);
}
