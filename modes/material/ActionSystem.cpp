/*
 * Keeps the material stages by id in ActionMenuList and brings server answers into them.
 * LoadFromDB rebuilds the map with full daily counts, and the record request then subtracts what
 * was used, so the two belong in that order. The requests hand Receive an apply function that
 * changes stages and items, together with the caller's callback. As a reload can happen while a
 * request is under way, those functions look their stage up by id when the answer comes. A rebuild
 * also refreshes the dots of the tabs, and a waiting task repeats that when doubled rewards begin
 * or end.
 */
#include "modes/material/ActionSystem.h"

#include "battle/screens/BattleResultUIPage.h"
#include "data/RewardScale.h"
#include "data/tables/Modes.h"
#include "economy/ItemSystem.h"
#include "shell/GameSetting.h"
#include "shell/RedDotSystem.h"

// A stage starts with its full daily limit left and no refills used. The row is copied along
// because opening days, doubled hours and the reward scale are read from it later.
actionMenuData::actionMenuData(const MaterialActiveDataModel& row)
    : Row(row),
      ActionID(row.ActiveId),
      StageID(row.StageId),
      BackPicId(row.BackPicId),
      ShowOrderBy(row.ShowOrderBy),
      PageType(Enum_ActionPageType(row.PageType)),
      LimitStage(row.LimitStage),
      ActionRewardItems{row.RewardItem1, row.RewardItem2, row.RewardItem3},
      ActionRewardCounts{row.Quantity1, row.Quantity2, row.Quantity3},
      MaxChallegeTimes(row.DailyLimit),
      CanChallegeTimes(row.DailyLimit),
      CBLimit(row.DailyCBLimit),
      CBCostBase(row.CBQuantity),
      DoubleScale(row.DoubleScale) {}

// The player must be beyond the limit, not at it: with LimitStage 10, a GameStage of 10 is still
// locked and 11 opens it.
bool actionMenuData::IsUnlocked() const { return User().GameStage() > LimitStage; }

bool actionMenuData::DoubleWorkTip() const { return RewardScale(Row, GameSetting::CurrentTime()) > 1; }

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
    // Counts of used battles are lost here, so except at a new day the record has to be asked for
    // again. Pointers that others still hold lead to the former stages, which are no longer
    // updated.
    ActionMenuList.Clear();
    DateTime now = GameSetting::CurrentTime();
    TimeSpan day = TimeSpan::FromDays(1);
    for (const auto& row : SelectAllMaterialActive()) {
        auto stage = std::make_shared<actionMenuData>(row);
        // A day of margin on both sides keeps stages that are about to begin or have just ended.
        // One that starts in four hours is kept, one that starts in three days is not; IsOpen
        // decides exactly when the list is read.
        if (row.StarDay - now > day || now - row.EndDay > day) continue;
        // The won ids live outside of the map, so a rebuild does not forget them.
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
                                         [](const auto& stage) { return stage->DoubleWorkTip(); }));
    }
    FollowDoubleTimes();
}

Task<> ActionSystem::FollowDoubleTimes() {
    DateTime now = GameSetting::CurrentTime();
    std::optional<DateTime> next;
    for (const auto& [id, stage] : ActionMenuList)
        for (TimeSpan hour : {stage->Row.DailyDoubleStart, stage->Row.DailyDoubleEnd}) {
            // The hours are times of day, so one that has passed today counts for tomorrow. With
            // doubling from 12:00 to 14:00 and now 13:00, the start becomes tomorrow 12:00, the
            // end stays today 14:00, and 14:00 is the next turn.
            DateTime turn = now.Date() + hour;
            if (turn <= now) turn = turn + TimeSpan::FromDays(1);
            next = std::min(next.value_or(turn), turn);
        }
    // exchange stores the new turn and gives back the former. If they are equal, a task already
    // waits for it, and a second one is not begun.
    if (!next || std::exchange(_nextDoubleTurn, next) == next) co_return;
    Ref<ActionSystem> self(this);
    // The conversion drops fractions of a millisecond; the added one keeps the task from waking
    // just before the turn.
    co_await Delay(int64_t((*next - now).TotalMilliseconds()) + 1);
    // A task whose turn has been replaced meanwhile ends here. Otherwise UpdateActiveTip calls
    // FollowDoubleTimes again, and so the chain goes on.
    if (self && _nextDoubleTurn == next) UpdateActiveTip();
}

std::vector<ActionSystem::Stage> ActionSystem::GetCurPageDataList(Enum_ActionPageType pageType) const {
    std::vector<Stage> open;
    DateTime now = GameSetting::CurrentTime();
    for (const auto& [id, stage] : ActionMenuList)
        if (stage->PageType == pageType && stage->IsOpen(now)) open.push_back(stage);
    return open;
}

bool ActionSystem::ModifyData(Stage data) {
    // Takes a non-null stage. Find gives a pointer into the map, so the assignment swaps the
    // object there, while holders of the former one keep it.
    Stage* held = ActionMenuList.Find(data->ActionID);
    if (held) *held = std::move(data);
    return held;
}

ActionSystem::Stage ActionSystem::GetActivityData(int id) const {
    auto stage = ActionMenuList.Find(id);
    return stage ? *stage : nullptr;
}

bool ActionSystem::GetBattleListActiveTipState() const {
    DateTime now = GameSetting::CurrentTime();
    // Also true when no stage is open, as none_of holds when nothing matches.
    return std::none_of(ActionMenuList.begin(), ActionMenuList.end(), [&](const auto& entry) {
        const actionMenuData& stage = *entry.second;
        return stage.IsOpen(now) && stage.IsUnlocked() && stage.CanChallegeTimes > 0;
    });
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
            // Stages without a record keep the full count from LoadFromDB, and records of stages
            // that are not held are passed over. With a limit of 3 and _DailyUse 2, one battle is
            // left.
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
        // Replaces the whole set and then marks the present stages; later rebuilds take their mark
        // from the set.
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
        MaterialStageGameKey.clear();  // not before: a claim that fails is made again
        if (auto stage = GetActivityData(ActionID)) --stage->CanChallegeTimes;
        System<ItemSystem>()->ModifyUserItems(answer._DataList, QuantityChange::Add);
        BattleResultUIPage::OpenVictory(answer._DataList);
    };
    return _actionMenuPacket.GetMaterialReward(
        ActionID, MaterialStageGameKey,
        Receive<ZVRR_StageGetMaterialReward>(apply, std::move(callback), "活動素材獎勵取得錯誤 錯誤碼:{0}"),
        true);
}

void ActionSystem::AddCanClearance(int actionId) {
    _canClearanceActionId.insert(actionId);
    if (auto stage = GetActivityData(actionId)) stage->CanClearance = true;
}

// ---------------------------------------------------------------- more battles, and fewer

Task<bool> ActionSystem::SendMaterialCBResetAsync(int actionId, Done callback) {
    auto apply = [this, actionId](const ZVRR_StageMaterialCBReset&) {
        auto stage = GetActivityData(actionId);
        if (!stage) return;
        // The local counts change once the server has agreed, so a refused request costs nothing
        // here.
        System<ItemSystem>()->ModifyUserItem(kDiamondBalls, stage->CBCostBase, QuantityChange::Less);
        stage->CanChallegeTimes = stage->MaxChallegeTimes;
        ++stage->CBuseTimes;
        UpdateActiveTip();
    };
    return _actionMenuPacket.MaterialCBResetChallegeTimes(
        actionId,
        Receive<ZVRR_StageMaterialCBReset>(apply, std::move(callback), "CB重置挑戰次數取得錯誤 錯誤碼:{0}"),
        true);
}

Task<bool> ActionSystem::SendStageGetClearanceCrystalQuantityAsync(
    Enum_ActionPageType pageType, int actionId,
    PacketCallback<ZVRR_StageGetClearanceCrystalQuantity> callback) {
    auto apply = [this, actionId](const ZVRR_StageGetClearanceCrystalQuantity& answer) {
        if (auto stage = GetActivityData(actionId)) stage->CrystalQuantity = answer._CrystalQuantity;
    };
    return _actionMenuPacket.SendStageGetClearanceCrystalQuantityAsync(
        int(pageType), actionId,
        Receive<ZVRR_StageGetClearanceCrystalQuantity>(apply, std::move(callback),
                                                       "制霸所需晶球數取得失敗: {0}"));
}

Task<bool> ActionSystem::SendStageGetClearanceRewardAsync(
    Enum_ActionPageType pageType, int actionId, PacketCallback<ZVRR_StageGetClearanceReward> callback) {
    auto apply = [=, this](const ZVRR_StageGetClearanceReward& answer) {
        auto items = System<ItemSystem>();
        // Action id 0 means the page: its stages that were won before lose their battles, the
        // others keep theirs. Another id touches that one stage.
        for (auto& [id, stage] : ActionMenuList)
            if (id == actionId || (actionId == 0 && stage->PageType == pageType && stage->CanClearance))
                stage->CanChallegeTimes = 0;
        auto stage = GetActivityData(actionId);
        if (stage && stage->CrystalQuantity)
            items->ModifyUserItem(kDiamondBalls, *stage->CrystalQuantity, QuantityChange::Less);
        items->ModifyUserItems(answer._DataList, QuantityChange::Add);
        // The day has turned since the price was told: only the server knows what it took.
        if (actionId != 0 && !(stage && stage->CrystalQuantity))
            items->SendGetItemListPacket({}, false, true);
    };
    return _actionMenuPacket.SendStageGetClearanceRewardAsync(
        int(pageType), actionId,
        Receive<ZVRR_StageGetClearanceReward>(apply, std::move(callback), "一鍵制霸失敗: {0}"));
}

Task<> ActionSystem::ClearanceReward(Enum_ActionPageType pageType, int actionId, Done callback) {
    constexpr int kYouGot = 728, kAllSwept = 9006, kConfirm = 9903;
    std::vector<ZVItemList> rewards;
    int error = 0;
    co_await SendStageGetClearanceRewardAsync(pageType, actionId, [&](int errorCode, const auto& answer) {
        error = errorCode;
        if (answer) rewards = answer->_DataList;
    });
    if (error != 0) co_return;
    // The callback is called by the pop-up, so after an error it does not run. It must hold a
    // function, since it is called untested.
    co_await GameApplication::Instance()->OpenMessageGetItemScrollUIPop(
        ColumnOf(rewards, &ZVItemList::_ItemId), ColumnOf(rewards, &ZVItemList::_Quantity), Text(kYouGot),
        Text(kAllSwept), Text(kConfirm), false, [callback] { callback(0); });
}
