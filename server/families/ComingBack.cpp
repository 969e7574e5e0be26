// Rewards for players who come back: the chest that fills meanwhile, the day's crystal and login reward, and
// a free gift. A clock that was set back brings none of them again.
#include "data/tables/Items.h"
#include "data/tables/Stages.h"
#include "net/packets/ClientADPacket.h"
#include "net/packets/ItemPacket.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
#include "server/Calendar.h"
#include "server/GameServer.h"
#include "server/LoginRewards.h"
#include "server/TaskBook.h"

struct DailyCrystal {
    int64_t _Next = 0;  // ticks
    WIRE(DailyCrystal, property(_Next))
};
// The account's record holds the month of that day.
struct LoginReward {
    int64_t _LastDay = 0;  // ticks
    WIRE(LoginReward, property(_LastDay))
};
WIRE_RECORDS(DailyCrystal, LoginReward)

// The chest fills for 12 hours, with what the player's stage gives.
static ZVRR_ItemOffLineReward OffLineReward(RequestContext& context, Player& player,
                                            const ZVR_ItemOffLineReward& request) {
    constexpr int kFullAfter = 720;  // minutes
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    auto reward = SelectOffLineReward(profile._GameStage);
    int minutes = int((DateTime::Now() - DateTime(profile._OfflineRewardTime)).TotalMinutes());
    if (!reward || minutes < 1) throw ServerError(kNothingToClaim);
    int64_t share = std::min(minutes, kFullAfter) * (request._RewardType == 1 ? 2 : 1);
    profile._OfflineRewardTime = DateTime::Now().Ticks();
    CountForTasks(context, player, EnumConditionType::GetOffLineTimes);
    return {Give(player, {{reward->RewardItem1, int(reward->Quantity1 * share / kFullAfter)},
                          {reward->RewardItem2, int(reward->Quantity2 * share / kFullAfter)}})
                ._ItemList};
}

// The chest and the free gift count from when they were last taken. A damaged save may name a time to come,
// and nobody would get either again.
RENEWAL(Period::Minute, [](World& world, Player& player) {
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    for (int64_t* taken : {&profile._OfflineRewardTime, &profile._LastCrystalADTime})
        *taken = std::min(*taken, world.Now());
})

// ---------------------------------------------------------------- every day

static ZVRR_GetDailyCrystalTime CrystalTime(Player& player, const ZVR_GetDailyCrystalTime&) {
    return {player.Part<DailyCrystal>()._Next};
}

static ZVRR_GetDailyCrystal TakeCrystal(Player& player, const ZVR_GetDailyCrystal&) {
    constexpr int kDiamondBalls = 201, kAmount = 50;
    auto& crystal = player.Part<DailyCrystal>();
    if (DateTime::Now().Ticks() < crystal._Next) throw ServerError(kNothingToClaim);
    crystal._Next = (DateTime::Now() + TimeSpan::FromDays(1)).Ticks();
    return {Give(player, {{kDiamondBalls, kAmount}})._ItemList};
}

void RenewLoginRewards(Player& player) {
    DateTime last(player.Part<LoginReward>()._LastDay), today = DateTime::Today();
    if (last >= today || (last.Year() == today.Year() && last.Month() == today.Month())) return;
    std::ranges::replace(player.Part<ZVRR_AccountAUTH>()._DailyRewardRecord, '1', '0');
}

// One a day, in their order; asked again, the same answer gives nothing more.
static ZVRR_ItemDailyReward TakeLoginReward(Player& player, const ZVR_ItemDailyReward&) {
    RenewLoginRewards(player);
    std::string& record = player.Part<ZVRR_AccountAUTH>()._DailyRewardRecord;  // "1/0/0..."
    int64_t& last = player.Part<LoginReward>()._LastDay;
    DateTime today = DateTime::Today();
    bool due = last < today.Ticks();
    if (due) record.at(size_t(2 * (today.Day() - 1))) = '1', last = today.Ticks();

    int taken = int(std::ranges::count(record, '1'));
    auto rewards = SelectDailyReward();
    // The longest months have a day more than there are rewards.
    if (due && taken <= std::ssize(rewards)) {
        const auto& reward = rewards[size_t(taken - 1)];
        Give(player, {{reward.ItemId, reward.Quantity}});
    }
    return {taken};
}

// ---------------------------------------------------------------- every hour

// After the last comes the first.
static ZVRR_ClientViewADReward TakeFreeGift(Player& player, const ZVR_ClientViewADReward&) {
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    auto gifts = SelectAllADReward();
    bool due = DateTime::Now() - DateTime(profile._LastCrystalADTime) >= TimeSpan::FromHours(1);
    if (!due || gifts.empty()) throw ServerError(kNothingToClaim);
    auto gift = std::ranges::find(gifts, profile._CrystalADPoint, &ADRewardDataModel::ADId);
    if (gift == gifts.end()) gift = gifts.begin();
    auto next = gift + 1 == gifts.end() ? gifts.begin() : gift + 1;
    profile._CrystalADPoint = next->ADId;
    profile._LastCrystalADTime = DateTime::Now().Ticks();
    return {profile._CrystalADPoint, profile._LastCrystalADTime,
            Give(player, {{gift->ItemId, gift->Quantity}})._ItemList};
}

using Purpose = ItemPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GET_OFFLINEREWARD, OffLineReward}, {Purpose::GET_LOGINREWARD, TakeLoginReward},
                  {Purpose::GET_DAILY_CRYSTAL_TIME, CrystalTime}, {Purpose::GET_DAILY_CRYSTAL, TakeCrystal},
                  {ClientADPacket::NetSysEvt::ViewAD_GetReward, TakeFreeGift})
