// The material stages: a few battles a day each. A battle begins with a key, with which its reward is
// claimed.
#include "data/tables/Modes.h"
#include "net/packets/ActionMenuPacket.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/GameServer.h"
#include "server/TaskBook.h"

struct MaterialBattle {
    int32_t _ActiveId = 0;
    std::string _Key;  // empty: none is under way
    WIRE(MaterialBattle, plain(_ActiveId), plain(_Key))
};
WIRE_RECORDS(MaterialBattle)

// What the player has used today.
static std::vector<ZVUserMaterialActiveList>& Uses(Player& player) {
    auto& uses = player.Part<ZVRR_StageGetMaterialRecordList>()._DataList;
    std::string today = DateTime::Now().ToString("yyyy/MM/dd");
    std::erase_if(uses, [&](const auto& use) { return use._ActiveDay != today; });
    return uses;
}
static ZVUserMaterialActiveList& UseOf(Player& player, int activeId) {
    auto& uses = Uses(player);
    auto use =
        std::find_if(uses.begin(), uses.end(), [&](auto& other) { return other._ActiveId == activeId; });
    if (use != uses.end()) return *use;
    return uses.emplace_back(
        ZVUserMaterialActiveList{activeId, 0, 0, 0, DateTime::Now().ToString("yyyy/MM/dd")});
}

static ZVRR_StageGetMaterialRecordList GetRecord(Player& player, const ZVR_StageGetMaterialRecord&) {
    return {Uses(player)};
}

static ZVRR_StageGetMaterialGameKey Begin(Player& player, const ZVR_StageGetMaterialGameKey& request) {
    auto stage = SelectMaterialActive(request._ActiveId);
    int used = UseOf(player, request._ActiveId)._DailyUse;
    if (!stage || used >= stage->DailyLimit) throw ServerError(kNotEnough);
    auto& battle = player.Part<MaterialBattle>();
    battle = {request._ActiveId, std::to_string(DateTime::Now().Ticks())};
    return {used, battle._Key};
}

static ZVRR_StageGetMaterialReward Win(RequestContext& context, Player& player,
                                       const ZVR_StageGetMaterialReward& request) {
    auto battle = std::exchange(player.Part<MaterialBattle>(), {});
    auto stage = SelectMaterialActive(request._ActiveId);
    if (!stage || battle._Key.empty() || battle._Key != request._StageGUID ||
        battle._ActiveId != request._ActiveId)
        throw ServerError(kNothingToClaim);
    ++UseOf(player, request._ActiveId)._DailyUse;
    auto& won = player.Part<ZVRR_StageGetMaterialWinList>()._DataList;
    if (std::find(won.begin(), won.end(), request._ActiveId) == won.end()) won.push_back(request._ActiveId);
    CountForTasks(context, player, EnumConditionType::ActiveStageGetCount);
    return {Give(player, ItemsOf(stage->GetItemDataEnumerable(), RewardScale(*stage)))._ItemList};
}

using Purpose = ActionMenuPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetMaterialRecord, GetRecord}, {Purpose::GetMaterialFightKey, Begin},
                  {Purpose::GetMaterialReward, Win},
                  {Purpose::StageGetMaterialWinList,
                   Kept<ZVRR_StageGetMaterialWinList, ZVR_StageGetMaterialWinList>})
