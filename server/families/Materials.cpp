// The material stages: a few battles a day each. A battle begins with a key, with which its reward is
// claimed; what was won before can also be cleared without one.
#include "data/tables/Modes.h"
#include "net/packets/ActionMenuPacket.h"
#include "net/records/Account.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/GameServer.h"
#include "server/TaskBook.h"

// Runs battles that can be won a limited number of times a day. Begin checks the stage and stores
// a key, and Win takes that key back, counts the use and gives the reward. Refill sets a used-up
// count back to zero for a price, and Clear uses up the rest of the day without a battle on stages
// won before. They share today's use records, reached through UseOf, and the list of won stages,
// which Win extends and LeftToClear reads.
struct MaterialBattle {
    int32_t _ActiveId = 0;
    std::string _Key;  // when it began, in ticks; empty: none is under way
    WIRE(MaterialBattle, plain(_ActiveId), plain(_Key))
};
WIRE_RECORDS(MaterialBattle)

// What the player has used today.
static std::vector<ZVUserMaterialActiveList>& Uses(Player& player) {
    auto& uses = player.Part<ZVRR_StageGetMaterialRecordList>()._DataList;
    std::string today = DateTime::Now().ToString("yyyy/MM/dd");
    // Records of other days are dropped whenever the list is read, so a new day begins at zero
    // without a separate reset. The comparison is between texts, so UseOf has to write the day in
    // the same format.
    std::erase_if(uses, [&](const auto& use) { return use._ActiveDay != today; });
    return uses;
}
// Finds today's record of the stage or adds one with zero counts. The reference points into a
// vector that a later call may shrink or extend, so do not hold it while asking for another stage.
static ZVUserMaterialActiveList& UseOf(Player& player, int activeId) {
    auto& uses = Uses(player);
    auto use =
        std::find_if(uses.begin(), uses.end(), [&](auto& other) { return other._ActiveId == activeId; });
    if (use != uses.end()) return *use;
    return uses.emplace_back(
        ZVUserMaterialActiveList{activeId, 0, 0, 0, DateTime::Now().ToString("yyyy/MM/dd")});
}

// The comparison is strict: with a LimitStage of 30 the stage opens when _GameStage is 31.
static bool IsOpen(Player& player, const MaterialActiveDataModel& stage) {
    return stage.IsOpen(DateTime::Now()) && player.Part<ZVRR_AccountAUTH>()._GameStage > stage.LimitStage;
}
static MaterialActiveDataModel OpenStage(Player& player, int activeId) {
    auto stage = SelectMaterialActive(activeId);
    if (!stage || !IsOpen(player, *stage)) throw ServerError(kNothingToClaim);
    return *stage;
}

static ZVRR_StageGetMaterialRecordList GetRecord(Player& player, const ZVR_StageGetMaterialRecord&) {
    return {Uses(player)};
}

// ---------------------------------------------------------------- battles

static ZVRR_StageGetMaterialGameKey Begin(Player& player, const ZVR_StageGetMaterialGameKey& request) {
    auto stage = OpenStage(player, request._ActiveId);
    // Only a win raises the count, so a battle that is begun and given up uses nothing.
    int used = UseOf(player, request._ActiveId)._DailyUse;
    if (used >= stage.DailyLimit) throw ServerError(kNotEnough);
    auto& battle = player.Part<MaterialBattle>();
    // There is room for one battle, so beginning another replaces the key and the earlier battle
    // can no longer be claimed. The key doubles as the starting time, which Win reads back.
    battle = {request._ActiveId, std::to_string(DateTime::Now().Ticks())};
    return {used, battle._Key};
}

// It may have begun yesterday, when the stage was open.
static ZVRR_StageGetMaterialReward Win(RequestContext& context, Player& player,
                                       const ZVR_StageGetMaterialReward& request) {
    // The battle is emptied as it is read, so a key that has brought its reward finds nothing the
    // second time.
    auto battle = std::exchange(player.Part<MaterialBattle>(), {});
    auto stage = SelectMaterialActive(request._ActiveId);
    // The empty key needs its own test, because an empty _StageGUID would equal it when no battle
    // is under way. The limit is checked again, since the day's battles may have been cleared
    // after this one began.
    if (!stage || battle._Key.empty() || battle._Key != request._StageGUID ||
        battle._ActiveId != request._ActiveId ||
        UseOf(player, request._ActiveId)._DailyUse >= stage->DailyLimit)
        throw ServerError(kNothingToClaim);
    // The use counts on the day of the win: a battle begun before midnight and won after it takes
    // one from the new day.
    ++UseOf(player, request._ActiveId)._DailyUse;
    auto& won = player.Part<ZVRR_StageGetMaterialWinList>()._DataList;
    // Each stage is listed once, and being listed is what allows it to be cleared later.
    if (std::find(won.begin(), won.end(), request._ActiveId) == won.end()) won.push_back(request._ActiveId);
    BringGrail(player);
    CountForTasks(context, player, EnumConditionType::ActiveStageGetCount);
    // The scale is that of the moment when the battle began, not of the claim.
    int scale = RewardScale(*stage, DateTime(std::stoll(battle._Key)));
    return {Give(player, ItemsOf(stage->GetItemDataEnumerable(), scale))._ItemList};
}

static ZVRR_StageMaterialCBReset Refill(Player& player, const ZVR_StageMaterialCBReset& request) {
    auto stage = OpenStage(player, request._ActiveId);
    auto& use = UseOf(player, request._ActiveId);
    // The count goes back to zero, so a refill with battles left would waste them. With a limit of
    // 3 and 2 used, this throws.
    if (use._DailyUse < stage.DailyLimit) throw ServerError(kBadRequest);
    // _CBUse lives in the same daily record, so the number of refills also starts afresh each day.
    if (use._CBUse >= stage.DailyCBLimit) throw ServerError(kSoldOut);
    TakeItem(player, 201, stage.CBQuantity);
    use._DailyUse = 0;
    ++use._CBUse;
    return {};
}

// ---------------------------------------------------------------- clearing without a battle

// How many of today's battles the player can have without fighting them.
static int LeftToClear(Player& player, const MaterialActiveDataModel& stage) {
    const auto& won = player.Part<ZVRR_StageGetMaterialWinList>()._DataList;
    bool knows = std::find(won.begin(), won.end(), stage.ActiveId) != won.end();
    // UseOf adds a record when there is none, so it is only asked once the stage is known to be
    // won and open.
    return knows && IsOpen(player, stage) ? stage.DailyLimit - UseOf(player, stage.ActiveId)._DailyUse : 0;
}

// Half of what a refill with so many battles costs.
static int PriceToClear(const MaterialActiveDataModel& stage, int battles) {
    // Multiplies before dividing, so that the fraction is lost only once. With CBQuantity 50, a
    // DailyLimit of 3 and 2 battles, 100 / 6 gives 16. Callers pass only stages with battles left,
    // which keeps the divisor above zero.
    return stage.CBQuantity * battles / (2 * stage.DailyLimit);
}

static ZVRR_StageGetClearanceCrystalQuantity GetPrice(Player& player,
                                                      const ZVR_StageGetClearanceCrystalQuantity& request) {
    auto stage = OpenStage(player, request._ActiveId);
    int left = LeftToClear(player, stage);
    if (left <= 0) throw ServerError(kNothingToClaim);
    return {PriceToClear(stage, left)};
}

// One stage for diamonds, or everything on a page for those who have the pass.
static ZVRR_StageGetClearanceReward Clear(RequestContext& context, Player& player,
                                          const ZVR_StageGetClearanceReward& request) {
    constexpr int kPass = 9001;
    bool whole = request._ActiveId == 0;
    if (whole && !IsValid(player, kPass)) throw ServerError(kNotEnough);
    // Adds up by item, so that stages bringing the same item lead to one entry in the answer.
    std::map<int, int> rewards;
    int cleared = 0;
    for (const auto& stage : SelectAllMaterialActive()) {
        if (whole ? stage.PageType != request._PageType : stage.ActiveId != request._ActiveId) continue;
        int left = LeftToClear(player, stage);
        // Stages that are closed, never won or used up are skipped without an error, so a page may
        // be cleared in part.
        if (left <= 0) continue;
        if (!whole) TakeItem(player, 201, PriceToClear(stage, left));
        UseOf(player, stage.ActiveId)._DailyUse = stage.DailyLimit;
        // With 2 battles left and a scale of 3, the rewards are asked for at 6 times.
        for (const auto& [item, quantity] : ItemsOf(stage.GetItemDataEnumerable(), left * RewardScale(stage)))
            rewards[item] += quantity;
        cleared += left;
    }
    if (cleared == 0) throw ServerError(kNothingToClaim);
    // Tasks count battles, not stages: two stages with 3 and 1 left count as 4.
    CountForTasks(context, player, EnumConditionType::ActiveStageGetCount, 0, cleared);
    std::vector<ZVItemList> items;
    for (auto [item, quantity] : rewards) items.push_back({item, quantity});
    return {Give(player, items)._ItemList};
}

using Purpose = ActionMenuPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetMaterialRecord, GetRecord}, {Purpose::GetMaterialFightKey, Begin},
                  {Purpose::GetMaterialReward, Win, BattleBehind(activityUnLockLv)},
                  {Purpose::MaterialCBReset, Refill}, {Purpose::StageGetClearanceCrystalQuantity, GetPrice},
                  {Purpose::StageGetClearanceReward, Clear},
                  {Purpose::StageGetMaterialWinList,
                   Kept<ZVRR_StageGetMaterialWinList, ZVR_StageGetMaterialWinList>})
