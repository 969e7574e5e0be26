// The stages of the main line, of its hard and of its hell side. Each is won once, in their order, and then
// gives its rewards.
#include "data/tables/Stages.h"
#include "net/packets/StagePacket.h"
#include "net/records/Account.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/Calendar.h"
#include "server/GameServer.h"
#include "server/ShopOffers.h"
#include "server/TaskBook.h"

enum { kMainLine = 1, kHell };
static constexpr int kHard = 100'000;  // the hard stage of the tenth is the 100,010th

// The hard stages that the player has won, and kAfterTheLast on the day of its victory.
static std::vector<ZVStageList>& Won(Player& player) {
    return player.Part<ZVRR_StageGetDifficultRecord>()._DataList;
}
static bool HasWon(Player& player, int stageId) {
    return std::ranges::count(Won(player), stageId, &ZVStageList::_StageId) > 0;
}
RENEWAL(Period::Day, [](World&, Player& player) {
    std::erase_if(Won(player), [](auto& stage) { return stage._StageId == kAfterTheLast; });
})

static void WinHardStage(Player& player, int stageId) {
    if (HasWon(player, stageId) || stageId - kHard >= player.Part<ZVRR_AccountAUTH>()._GameStage)
        throw ServerError(kNothingToClaim);
    Won(player).push_back({stageId});
}

// The player moves on. A stage whose turn it isn't raises ServerError.
static void Win(Player& player, int stageType, int stageId) {
    if (stageType == kMainLine && stageId > kHard) return WinHardStage(player, stageId);
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    if (stageType == kHell && profile._GameStage <= HellUnLockLv) throw ServerError(kNotOpenYet);
    int& stage = stageType == kHell ? profile._HellGameStage : profile._GameStage;
    bool afterTheLast = stageType == kMainLine && MainLineStage(stage) == kAfterTheLast;
    if (stageId != (afterTheLast ? kAfterTheLast : stage)) throw ServerError(kNothingToClaim);
    if (!afterTheLast)
        ++stage;
    else if (!HasWon(player, stageId))
        Won(player).push_back({stageId});  // nothing comes behind it
}

static std::vector<ZVItemList> RewardsOf(int stageType, int stageId, bool again) {
    RewardItems rewards;
    if (stageType == kHell) {
        auto stage = SelectHellStage(stageId);
        if (!stage) throw ServerError(kBadRequest);
        rewards = stage->GetItemDataEnumerable();
    } else {
        if (!SelectStageInfo(stageId)) throw ServerError(kBadRequest);
        rewards = MainLineRewards(stageId, again);
        if (auto present = SelectBurstReward(stageId))
            rewards.push_back({present->RewardItemId1, present->RewardQuantity1});
    }
    return ItemsOf(rewards);
}

// The text about what opens for the player behind a stage of the main line; 0: nothing does.
static int NewsBehind(int stageId) {
    static const std::map<int, int> news = {{20, 61650}, {30, 61651},  {40, 61652},  {50, 61653}, {60, 61654},
                                            {70, 61655}, {100, 61656}, {150, 61657}, {200, 61658}};
    auto found = news.find(stageId);
    return found == news.end() ? 0 : found->second;
}

static ZVRR_StageGetRewardList Finish(RequestContext& context, Player& player,
                                      const ZVR_StageGetReward& request) {
    constexpr int kWon = 0;
    auto count = [&](EnumConditionType what) { CountForTasks(context, player, what); };
    if (request._Ans != kWon) {
        count(EnumConditionType::BattleLostTimes);
        context.answer._CommondityId = PresentAfterDefeat(player, context.request._ServerId);
        return {};
    }

    bool again = request._StageType == kMainLine && HasWon(player, request._StageNum);
    auto items = RewardsOf(request._StageType, request._StageNum, again);
    Win(player, request._StageType, request._StageNum);
    BringGrail(player);
    auto bonus = SelectStageBonus(request._StageNum, request._StageType);
    bool earned = bonus && !again && EarnsBonus(*bonus, request._FPMT, request._StageAp);
    if (earned)
        for (const auto& item : ItemsOf(bonus->GetBonusItemDataEnumerable())) items.push_back(item);
    count(EnumConditionType::MainStageGetCount);
    if (request._StageNum > kHard) count(EnumConditionType::HardModeWin);

    auto gifts = Give(player, items);
    ZVRR_StageGetRewardList answer{gifts._ItemList, gifts._MonsterList, gifts._MonsterEquipList};
    answer._BounsReward = earned;
    if (request._StageType == kMainLine) answer._NoticeId1 = NewsBehind(request._StageNum);
    return answer;
}

using Purpose = StagePacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetStageReward, Finish, BattleBehind(0)},
                  {Purpose::GetDifficultRecord,
                   Kept<ZVRR_StageGetDifficultRecord, ZVR_StageGetDifficultRecord>})
