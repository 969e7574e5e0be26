// Material stages: battles that give what monsters grow with. Each is open on some weekdays and can be fought
// a few times a day. One that was won before can also be cleared without a battle.
#pragma once

#include "data/tables/Modes.h"
#include "net/packets/ActionMenuPacket.h"
#include "shell/FeatureSystem.h"

enum class Enum_ActionPageType { DailyPage = 1, ChallegePage, SpecialPage };

// One stage, with what the player has left of it today.
struct actionMenuData {
    explicit actionMenuData(const MaterialActiveDataModel& row);

    MaterialActiveDataModel Row;
    int ActionID, StageID, BackPicId, ShowOrderBy;
    Enum_ActionPageType PageType;
    int LimitStage;  // of the main line, behind which it opens; 0: none
    std::array<int, 3> ActionRewardItems, ActionRewardCounts;

    int MaxChallegeTimes, CanChallegeTimes;  // a day, and left today
    int CBLimit, CBuseTimes = 0;             // how often diamonds may bring them back, and have today
    int CBCostBase;                          // the diamonds that it takes each time
    bool CanClearance = false;               // won before, so it can be cleared without a battle
    std::optional<int> CrystalQuantity;      // the diamonds that this takes, once the server has told

    bool IsOpen(DateTime now) const { return Row.IsOpen(now); }
    bool IsUnlocked() const;
    // Its rewards are multiplied right now; DoubleScale tells by how much.
    int DoubleScale;
    bool DoubleWorkTip() const;
};

class ActionSystem : public FeatureSystem {
public:
    using Stage = std::shared_ptr<actionMenuData>;

    std::vector<LoginLoad> LoginLoads() override;
    // The stages of a page that are open now, in the table's order.
    std::vector<Stage> GetCurPageDataList(Enum_ActionPageType pageType) const;
    Stage GetActivityData(int id) const;
    bool ModifyData(Stage data);  // in place of the one with its id; false: there is none
    // Nothing that the player may enter today has a battle left.
    bool GetBattleListActiveTipState() const;
    // A page of stages shines while one of them gives more than usual.
    void UpdateActiveTip();

    // All stages anew, with a whole day's battles left.
    void LoadFromDB();
    // What has been used of them today.
    Task<bool> SendAllMaterialRecordGet(Done callback, bool isLoading);
    // Which have been won before.
    Task<bool> SendStageGetMaterialWinListAsync(Done callback, bool isLoading);

    // ---- a battle: it begins with a key from the server, with which its reward is claimed
    std::string MaterialStageGameKey;
    void SetCanBattleTimes(int ActionID, int AlreadyUseTime);
    // Claims and shows what the won battle gives.
    Task<bool> SendSuccesGetMaterialReward(int ActionID, Done callback = {});
    void AddCanClearance(int actionId);

    // ---- the day's battles once more, for diamonds
    Task<bool> SendMaterialCBResetAsync(int actionId, Done callback);

    // ---- clearing without a battle: one stage for diamonds, or with action id 0 the whole page for the pass
    Task<bool> SendStageGetClearanceCrystalQuantityAsync(
        Enum_ActionPageType pageType, int actionId,
        PacketCallback<ZVRR_StageGetClearanceCrystalQuantity> callback);
    Task<bool> SendStageGetClearanceRewardAsync(Enum_ActionPageType pageType, int actionId,
                                                PacketCallback<ZVRR_StageGetClearanceReward> callback);
    // Shows what it gives; the callback runs when the player has seen it.
    Task<> ClearanceReward(Enum_ActionPageType pageType, int actionId, Done callback);

protected:
    void Initialize() override;

private:
    void OnTimeUpdate(GameApplication::TimeUpdateType type);
    Task<> FollowDoubleTimes();

    ActionMenuPacket _actionMenuPacket;
    OrderedMap<int, Stage> ActionMenuList;
    std::set<int> _canClearanceActionId;
    std::optional<DateTime> _nextDoubleTurn;  // when rewards are doubled, or are so no longer
};
