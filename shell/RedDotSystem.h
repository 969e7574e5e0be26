// The notification dots on buttons. Features set the dot of what they learn; a parent dot shines while one of
// its children does.
#pragma once

#include <array>

#include "shell/FeatureSystem.h"

enum class Enum_RedDotType {
    Task_Main,
    Task_Daily,
    Task_Weekly,
    Task_Mainline,
    Task_Achievement,
    Task_Active,
    Social_Main,
    Social_OfflineBonus,
    Social_FriedGift,
    Mail_Main,
    Active_Main,
    Active_PgDaily,
    Active_PgChallege,
    Active_PgSpecial,
    StageReward,
    Social_WaitList,
    Cachapon_Main,
    Cachapon_Free,
    Dispatch_Main,
    OfflineProfit_Main,
    OfflineProfit_DailyCrystal,
    OfflineProfit_TreasureChest,
    OfflineProfit_FreeGift,
    Illustratedbook_Main,
    RankBoard_Main,
    Set_Main,
    Set_MonsterFiles,
    // The collection book, by class, with the rarities UR, R and N of each.
    Set_MF_Career1_UR,
    Set_MF_Career1_R,
    Set_MF_Career1_N,
    Set_MF_Career2_UR,
    Set_MF_Career2_R,
    Set_MF_Career2_N,
    Set_MF_Career3_UR,
    Set_MF_Career3_R,
    Set_MF_Career3_N,
    Set_MF_Career4_UR,
    Set_MF_Career4_R,
    Set_MF_Career4_N,
    Set_MF_Career5_UR,
    Set_MF_Career5_R,
    Set_MF_Career5_N,
    Social_Support,
    Max
};

class RedDotSystem : public FeatureSystem {
public:
    BROADCAST(RedDotSystem, LoginLoads, SetRedDot, GetRedDot)
    void SetRedDot(Enum_RedDotType type, bool value);
    bool GetRedDot(Enum_RedDotType type) const;

    // The dot that was set; whoever shows a parent reads it again.
    Event<Enum_RedDotType, bool> OnRedPoint;

private:
    std::array<bool, size_t(Enum_RedDotType::Max)> RedDotState{};
};
