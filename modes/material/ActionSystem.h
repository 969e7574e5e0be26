// Material stages: battles that give what monsters grow with. Each is open on some weekdays and can be fought
// a few times a day.
#pragma once

#include "net/packets/ActionMenuPacket.h"
#include "shell/FeatureSystem.h"

struct MaterialActiveDataModel;

enum class Enum_ActionPageType { DailyPage = 1, ChallegePage, SpecialPage };

// One stage, with what the player has left of it today.
struct actionMenuData {
    explicit actionMenuData(const MaterialActiveDataModel& row);

    int ActionID, StageID, BackPicId, ShowOrderBy;
    Enum_ActionPageType PageType;
    int LimitStage;  // of the main line, behind which it opens; 0: none
    std::array<int, 3> ActionRewardItems, ActionRewardCounts;

    DateTime StarDay, EndDay;
    std::array<int, 7> OpenWeekTag;  // from Sunday; 1: open

    int MaxChallegeTimes, CanChallegeTimes;  // a day, and left today
    int CBLimit, CBuseTimes = 0;             // how often diamonds may bring them back, and have today
    int CBCostBase;                          // the diamonds that it takes each time
    bool CanClearance = false;               // won before, so it can be cleared without a battle

    // Rewards are multiplied between these days, daily between these times.
    int DoubleScale;  // below 2: never
    DateTime DoubleStart, DoubleEnd;
    TimeSpan DoubleStartTime, DoubleEndTime;
    bool DoubleWorkTip = false;  // right now

    bool IsOpen(DateTime now) const;
    void UpdateTipState();
};

class ActionSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    // The stages of a page that are open now, in the table's order.
    std::vector<std::shared_ptr<actionMenuData>> GetCurPageDataList(Enum_ActionPageType pageType) const;
    std::shared_ptr<actionMenuData> GetActivityData(int id) const;

    // All stages anew, with a whole day's battles left.
    // A page of stages shines while one of them gives more than usual.
    void UpdateActiveTip();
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

protected:
    void Initialize() override;

private:
    void OnTimeUpdate(GameApplication::TimeUpdateType type);

    ActionMenuPacket _actionMenuPacket;
    OrderedMap<int, std::shared_ptr<actionMenuData>> ActionMenuList;
    std::set<int> _canClearanceActionId;
};
