/*
 * Holds one flag per dot type and derives a parent's flag from its children whenever one of them
 * is set. SetRedDot stores the value, walks the table of families and raises OnRedPoint last, so a
 * listener that reads the parent finds it up to date. Types from Max upward are ignored and read
 * as false.
 */
#include "shell/RedDotSystem.h"

using RedDot = Enum_RedDotType;

// A parent and its children; a run of types is named by its ends.
struct DotFamily {
    RedDot parent;
    // Both ends are included and the enum's order decides what lies between: Task_Daily to
    // Task_Active also takes in Task_Weekly, so a type inserted there joins the family.
    std::vector<std::pair<RedDot, RedDot>> children;
};
static const std::vector<DotFamily>& Families() {
    static const std::vector<DotFamily> families = {
        {RedDot::Task_Main, {{RedDot::Task_Daily, RedDot::Task_Active}}},
        {RedDot::Social_Main,
         {{RedDot::Social_OfflineBonus, RedDot::Social_FriedGift},
          {RedDot::Social_WaitList, RedDot::Social_WaitList},
          {RedDot::Social_Support, RedDot::Social_Support}}},
        {RedDot::Active_Main, {{RedDot::Active_PgDaily, RedDot::Active_PgSpecial}}},
        {RedDot::OfflineProfit_Main, {{RedDot::OfflineProfit_DailyCrystal, RedDot::OfflineProfit_FreeGift}}},
        {RedDot::Set_MonsterFiles, {{RedDot::Set_MF_Career1_UR, RedDot::Set_MF_Career5_N}}},
    };
    return families;
}

bool RedDotSystem::GetRedDot(RedDot type) const { return type < RedDot::Max && RedDotState[size_t(type)]; }

void RedDotSystem::SetRedDot(RedDot type, bool value) {
    if (type >= RedDot::Max) return;
    RedDotState[size_t(type)] = value;
    for (const DotFamily& family : Families()) {
        bool member = false, any = false;
        for (auto [first, last] : family.children)
            for (int child = int(first); child <= int(last); ++child) {
                member |= child == int(type);
                any |= RedDotState[size_t(child)];
            }
        // Clearing Task_Daily while Task_Active is set leaves Task_Main set.
        if (member) RedDotState[size_t(family.parent)] = any;
    }
    OnRedPoint(type, value);
}
