/*
 * Keeps the stages dealt to the player, the friends who can help, and the daily counters, and
 * carries a battle from its start to its reward. Server answers come in through callbacks given to
 * the packet object; they rewrite the lists and the counters in User(). bReGetStageList ties it
 * together: a time update or a paid refresh sets it, and only a stage list that has been applied
 * clears it, so a failed fetch leaves the lists marked as out of date.
 */
#include "modes/crusade/CursadeSystem.h"

#include "battle/BattleSetting.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Modes.h"
#include "economy/ItemSystem.h"
#include "shell/GameSetting.h"

static constexpr int kCertain = 10'000;

// Joins the fixed table row with the one thing the server adds for this player, whether the stage
// is cleared.
static CursadeMenuDeta StageOf(const DareRewardDataModel& row, bool cleared) {
    CursadeMenuDeta stage;
    stage.Stage_ID = row.StageId;
    stage.Difficulty = Enum_CursadeDifficulty(row.DegreeType);
    stage.Type = Enum_CursadeType(row.DareType);
    stage.Order = row.OrderId;
    for (const auto& reward : row.GetItemDataEnumerable()) {
        // Empty rewards are left out of all three vectors at once, so that one index means the
        // same reward in each.
        if (reward.itemId <= 0 || reward.itemQuantity <= 0) continue;
        stage.Cursade_Reward_ItemID.push_back(reward.itemId);
        stage.Cursade_Reward_Item_Count.push_back(reward.itemQuantity);
        // True means uncertain: a chance of 10,000 gives false, 9,999 gives true.
        stage.Cursade_Reward_Chance.push_back(reward.itemChance != kCertain);
    }
    stage.DoubleScale = row.DoubleScale;
    stage.DailyDoubleStart = row.DailyDoubleStart;
    stage.DailyDoubleEnd = row.DailyDoubleEnd;
    stage.IsClearToday = cleared;
    return stage;
}

std::vector<LoginLoad> CursadeSystem::LoginLoads() {
    return {{18, 0.6f, [this] { return GetCursadeStageList(false); }},
            {19, 0.64f, [this] { return GetCanHelpFriendList(false); }}};
}

void CursadeSystem::Initialize() {
    GameApplication::Instance()->OnTimeUpdate.Add(this, &CursadeSystem::OnTimeUpdate);
}

const std::vector<CursadeMenuDeta>& CursadeSystem::GetCursadeMenuDeta(Enum_CursadeType type) const {
    return type == Enum_CursadeType::Friend ? DailyCursadeList_Friend : DailyCursadeList_Single;
}

// The pointer leads into one of the lists, and SetStages clears both: don't keep it across a
// fetch.
const CursadeMenuDeta* CursadeSystem::GetCursadeData(int stageId) const {
    for (auto type : {Enum_CursadeType::Single, Enum_CursadeType::Friend})
        for (const CursadeMenuDeta& stage : GetCursadeMenuDeta(type))
            if (stage.Stage_ID == stageId) return &stage;
    return nullptr;
}

Task<bool> CursadeSystem::GetCursadeStageList(bool isLoading) {
    auto apply = [this](const ZVRR_DareGetStageList& answer) { SetStages(answer); };
    return _cursadePacket.GetCursadeStageList(
        Receive<ZVRR_DareGetStageList>(apply, {}, "取得討伐關卡資訊錯誤 錯誤碼:{0}"), isLoading);
}

void CursadeSystem::SetStages(const ZVRR_DareGetStageList& answer) {
    User().DareDailyPersonalRefresh = answer._DareDailyPersonalRefresh;
    User().DareDailyMultiRefresh = answer._DareDailyMultiRefresh;
    DailyCursadeList_Single.clear();
    DailyCursadeList_Friend.clear();
    for (const auto& dealt : answer._DataList) {
        auto row = SelectDareReward(dealt._StageId);
        // A stage without a table row is dropped, so the lists can be shorter than the answer.
        if (!row) continue;
        CursadeMenuDeta stage = StageOf(*row, dealt._Finished == 1);
        if (stage.Type == Enum_CursadeType::Single)
            DailyCursadeList_Single.push_back(std::move(stage));
        else if (stage.Type == Enum_CursadeType::Friend)
            DailyCursadeList_Friend.push_back(std::move(stage));
    }
    // Stable, so stages with the same Order stay as the server sent them.
    for (auto* list : {&DailyCursadeList_Single, &DailyCursadeList_Friend})
        std::ranges::stable_sort(*list, {}, &CursadeMenuDeta::Order);
    bReGetStageList = false;
}

// Looks only at the lists as they are; a caller who needs certainty checks bReGetStageList and
// fetches first.
bool CursadeSystem::IsDealt(int stageId) const {
    auto has = [=](const auto& list) {
        return std::ranges::count(list, stageId, &CursadeMenuDeta::Stage_ID);
    };
    return has(DailyCursadeList_Single) || has(DailyCursadeList_Friend);
}

Task<bool> CursadeSystem::GetCanHelpFriendList(bool isLoading) {
    auto apply = [this](const ZVRR_DareGetCanBattleFriend& answer) {
        CanHelpFriendIDList.clear();
        for (const auto& other : answer._DataList) CanHelpFriendIDList.push_back(other._FriendUserId);
    };
    return _cursadePacket.GetCanBattleFriendList(
        Receive<ZVRR_DareGetCanBattleFriend>(apply, {}, "取得可支援討伐好友列表錯誤 錯誤碼:{0}"), isLoading);
}

bool CursadeMenuDeta::RewardDouble_Statememt() const {
    TimeSpan now = GameSetting::CurrentTime().TimeOfDay();
    // The start is excluded and the end included: with 12:00 to 14:00, exactly 12:00 gives false
    // and exactly 14:00 true. A scale of 1 or less never counts as doubled.
    return DoubleScale > 1 && DailyDoubleStart < now && now <= DailyDoubleEnd;
}

// The old stages are void from the answer on, also when the new ones don't come.
Task<bool> CursadeSystem::RefreshCursadeStageList(Enum_CursadeType type) {
    Cur_CursadeType = type;
    auto apply = [this, type](const ZVRR_DareGetStageRefresh& answer) {
        bool single = type == Enum_CursadeType::Single;
        int refreshes = single ? answer._DareDailyPersonalRefresh : answer._DareDailyMultiRefresh;
        (single ? User().DareDailyPersonalRefresh : User().DareDailyMultiRefresh) = refreshes;
        // The answer counts this refresh too, while the price goes by those before it: an answer
        // of 3 takes RefreshPrice(2), 40 diamonds, the same sum the page showed when its counter
        // stood at 2. An answer of 1 was the free one.
        if (refreshes > 1)
            System<ItemSystem>()->ModifyUserItem(kDiamondBalls, RefreshPrice(refreshes - 1),
                                                 QuantityChange::Less);
        bReGetStageList = true;
    };
    bool paid = co_await _cursadePacket.RefreshStageList(
        int(type), Receive<ZVRR_DareGetStageRefresh>(apply, Done(), "刷新討伐關卡錯誤 錯誤碼:{0}"));
    // False has two meanings: the refresh failed, or it was paid for and the stages didn't come.
    // In the second case bReGetStageList is still set, and the page then loads again without
    // paying twice.
    co_return paid&& co_await GetCursadeStageList(true);
}

// ---------------------------------------------------------------- a battle

void CursadeSystem::StartCursadeBattle(int StageID, Enum_CursadeType type, const FriendList& helpers) {
    Cur_CursadeType = type;
    // Set anew for each battle, so one without helpers brings it back to 0.
    FriendPoint = kPointsAFriend * int(helpers.size());
    auto& game = *GameApplication::Instance();
    // Without helpers the battle runs as the single kind, even for a friend stage; Cur_CursadeType
    // still keeps the type that was passed.
    if (helpers.empty()) return game.StartBattle(StageID, BattleSetting::Cursade);
    const auto& first = *helpers.front();
    // Only the first two helpers go into battle, though the points above count each entry; the
    // list popup lets no more than two be chosen.
    const FriendData* second = helpers.size() > 1 ? helpers[1].get() : nullptr;
    game.StartBattle(StageID, BattleSetting::Cursade_Multi, first.UserId, second ? second->UserId : 0,
                     first.Name, second ? second->Name : "", first.SupportMonsters,
                     second ? second->SupportMonsters : GameApplication::Monsters());
}

Task<bool> CursadeSystem::GetCursadeRewardRequest(int StageID, int Ans, int64_t Friend1_ID,
                                                  int64_t Friend2_ID, Done callback) {
    constexpr int kWon = 1;
    auto apply = [this, Ans](const ZVRR_DareGetReward& answer) {
        // A lost battle ends here: no use is counted, no item added and the stage stays open.
        if (Ans != kWon) return void(BattleResultUIPage::OpenFailed());
        // Before the victory page opens, so that items and counters already include the reward.
        TakeReward(answer);
        BattleResultUIPage::OpenVictory(answer._DataList);
    };
    return _cursadePacket.GetCursadeReward(
        StageID, Ans, Friend1_ID, Friend2_ID,
        Receive<ZVRR_DareGetReward>(apply, std::move(callback), "討伐獎勵取得錯誤 錯誤碼:{0}"));
}

void CursadeSystem::TakeReward(const ZVRR_DareGetReward& answer) {
    User().DareDailyPersonalUse = answer._DareDailyPersonalUse;
    User().DareDailyMultiUse = answer._DareDailyMultiUse;
    System<ItemSystem>()->ModifyUserItems(answer._DataList, QuantityChange::Add);
    // The stage is found through BattleSetting, not the StageID of the request; marking it here
    // closes its cell without another fetch.
    for (auto* list : {&DailyCursadeList_Single, &DailyCursadeList_Friend})
        for (CursadeMenuDeta& stage : *list)
            if (stage.Stage_ID == BattleSetting::StageId) stage.IsClearToday = true;
}
