#include "modes/material/ActionSystem.h"

#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Modes.h"
#include "economy/ItemSystem.h"
#include "shell/GameSetting.h"
#include "shell/RedDotSystem.h"

actionMenuData::actionMenuData(const MaterialActiveDataModel& row)
    : ActionID(row.ActiveId),
      StageID(row.StageId),
      BackPicId(row.BackPicId),
      ShowOrderBy(row.ShowOrderBy),
      PageType(Enum_ActionPageType(row.PageType)),
      LimitStage(row.LimitStage),
      ActionRewardItems{row.RewardItem1, row.RewardItem2, row.RewardItem3},
      ActionRewardCounts{row.Quantity1, row.Quantity2, row.Quantity3},
      StarDay(row.StarDay),
      EndDay(row.EndDay),
      OpenWeekTag{row.SundayOpen,   row.MondayOpen, row.TuesdayOpen, row.WednesdayOpen,
                  row.ThursdayOpen, row.FridayOpen, row.SaturdayOpen},
      MaxChallegeTimes(row.DailyLimit),
      CanChallegeTimes(row.DailyLimit),
      CBLimit(row.DailyCBLimit),
      CBCostBase(row.CBQuantity),
      DoubleScale(row.DoubleScale),
      DoubleStart(row.DoubleStart),
      DoubleEnd(row.DoubleEnd),
      DoubleStartTime(row.DailyDoubleStart),
      DoubleEndTime(row.DailyDoubleEnd) {
    UpdateTipState();
}

bool actionMenuData::IsOpen(DateTime now) const {
    return StarDay <= now && now <= EndDay && OpenWeekTag[now.DayOfWeek()] == 1;
}

void actionMenuData::UpdateTipState() {
    if (DoubleScale < 2) return;
    DateTime now = GameSetting::CurrentTime();
    DoubleWorkTip = DoubleStart <= now && now <= DoubleEnd && DoubleStartTime <= now.TimeOfDay() &&
                    now.TimeOfDay() <= DoubleEndTime;
}

std::vector<LoginLoad> ActionSystem::LoginLoads() {
    return {{16, 0.52f, [this] { return SendAllMaterialRecordGet({}, false); }},
            {17, 0.56f, [this] { return SendStageGetMaterialWinListAsync({}, false); }}};
}

void ActionSystem::Initialize() {
    GameApplication::Instance()->OnTimeUpdate.Add(this, &ActionSystem::OnTimeUpdate);
    LoadFromDB();
}

void ActionSystem::OnTimeUpdate(GameApplication::TimeUpdateType type) {
    if (type == GameApplication::TimeUpdateType::Hour_24) LoadFromDB();
}

void ActionSystem::LoadFromDB() {
    ActionMenuList.Clear();
    DateTime now = GameSetting::CurrentTime();
    TimeSpan day = TimeSpan::FromDays(1);
    for (const auto& row : SelectAllMaterialActive()) {
        auto stage = std::make_shared<actionMenuData>(row);
        if (stage->StarDay - now > day || now - stage->EndDay > day) continue;
        stage->CanClearance = _canClearanceActionId.contains(row.ActiveId);
        ActionMenuList.Set(row.ActiveId, std::move(stage));
    }
    UpdateActiveTip();
}

void ActionSystem::UpdateActiveTip() {
    auto dots = System<RedDotSystem>();
    if (!dots) return;  // they come later than this service
    for (auto [page, dot] : {std::pair(Enum_ActionPageType::DailyPage, Enum_RedDotType::Active_PgDaily),
                             {Enum_ActionPageType::ChallegePage, Enum_RedDotType::Active_PgChallege},
                             {Enum_ActionPageType::SpecialPage, Enum_RedDotType::Active_PgSpecial}}) {
        auto open = GetCurPageDataList(page);
        dots->SetRedDot(dot, std::any_of(open.begin(), open.end(),
                                         [](const auto& stage) { return stage->DoubleWorkTip; }));
    }
}

std::vector<std::shared_ptr<actionMenuData>> ActionSystem::GetCurPageDataList(
    Enum_ActionPageType pageType) const {
    std::vector<std::shared_ptr<actionMenuData>> open;
    DateTime now = GameSetting::CurrentTime();
    for (const auto& [id, stage] : ActionMenuList)
        if (stage->PageType == pageType && stage->IsOpen(now)) open.push_back(stage);
    return open;
}

std::shared_ptr<actionMenuData> ActionSystem::GetActivityData(int id) const {
    auto stage = ActionMenuList.Find(id);
    return stage ? *stage : nullptr;
}

void ActionSystem::SetCanBattleTimes(int ActionID, int AlreadyUseTime) {
    if (auto stage = GetActivityData(ActionID))
        stage->CanChallegeTimes = stage->MaxChallegeTimes - AlreadyUseTime;
}

Task<bool> ActionSystem::SendAllMaterialRecordGet(Done callback, bool isLoading) {
    auto apply = [this](const ZVRR_StageGetMaterialRecordList& answer) {
        // The stages may still be another player's, or by a clock that the server has corrected since.
        LoadFromDB();
        for (const auto& record : answer._DataList) {
            auto stage = GetActivityData(record._ActiveId);
            if (!stage) continue;
            stage->CanChallegeTimes = stage->MaxChallegeTimes - record._DailyUse;
            stage->CBuseTimes = record._CBUse;
        }
    };
    return _actionMenuPacket.GetAllMaterialRecord(
        Receive<ZVRR_StageGetMaterialRecordList>(apply, std::move(callback),
                                                 "活動素材紀錄取得錯誤 錯誤碼:{0}"),
        isLoading);
}

Task<bool> ActionSystem::SendStageGetMaterialWinListAsync(Done callback, bool isLoading) {
    auto apply = [this](const ZVRR_StageGetMaterialWinList& answer) {
        _canClearanceActionId = {answer._DataList.begin(), answer._DataList.end()};
        for (auto& [id, stage] : ActionMenuList) stage->CanClearance = _canClearanceActionId.contains(id);
    };
    return _actionMenuPacket.SendStageGetMaterialWinListAsync(
        Receive<ZVRR_StageGetMaterialWinList>(apply, std::move(callback), "取得素材關卡通關記錄失敗: {0}"),
        isLoading);
}

// ---------------------------------------------------------------- a battle

Task<bool> ActionSystem::SendSuccesGetMaterialReward(int ActionID, Done callback) {
    auto apply = [this, ActionID](const ZVRR_StageGetMaterialReward& answer) {
        if (auto stage = GetActivityData(ActionID)) --stage->CanChallegeTimes;
        System<ItemSystem>()->ModifyUserItems(answer._DataList, QuantityChange::Add);
        BattleResultUIPage::OpenVictory(answer._DataList);
    };
    return _actionMenuPacket.GetMaterialReward(
        ActionID, std::exchange(MaterialStageGameKey, {}),
        Receive<ZVRR_StageGetMaterialReward>(apply, std::move(callback), "活動素材獎勵取得錯誤 錯誤碼:{0}"),
        true);
}

void ActionSystem::AddCanClearance(int actionId) {
    _canClearanceActionId.insert(actionId);
    if (auto stage = GetActivityData(actionId)) stage->CanClearance = true;
}
