// Friends: who they are, who asks to become one, and what they have done for the player.
#include "data/MonsterBattlePower.h"
#include "data/state/UserData.h"
#include "data/tables/Stages.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "net/packets/FriendPacket.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
#include "server/GameServer.h"
#include "server/World.h"

static constexpr size_t kFirstRequests = 2, kMostFriends = 30, kMostRequests = 50;
static constexpr int kMostGifts = 30, kPointsForAGift = 5;
enum GiftState { kNone, kWaits, kCollected };

static World WorldOf(RequestContext& context) { return World(context.store, context.request._ServerId); }

template <class Row>
static Row* Find(std::vector<Row>& rows, int64_t player) {
    auto row = std::ranges::find(rows, player, &Row::_FriendUserId);
    return row == rows.end() ? nullptr : &*row;
}
template <class Row>
static void Remove(std::vector<Row>& rows, int64_t player) {
    std::erase_if(rows, [&](const Row& row) { return row._FriendUserId == player; });
}

// ---------------------------------------------------------------- days

// Since when the gifts have been counted.
struct FriendDay {
    int64_t _Day = 0;  // counted since year 1
    WIRE(FriendDay, plain(_Day))
};
WIRE_RECORDS(FriendDay)

// The player's friends as they are today. A new day brings a gift from each neighbour, and whoever lends
// monsters finds something from those who borrowed them.
static ZVRR_FriendGetList& FriendsToday(const World& world, Player& player) {
    ZVRR_FriendGetList& friends = world.Friends(player);
    int64_t today = Clock::CalendarTicks() / TimeSpan::kDay;
    int64_t before = std::exchange(player.Part<FriendDay>()._Day, today);
    if (before == 0 || before == today) return friends;
    friends._DailySendGiftCount = friends._DailyGetGiftCount = 0;
    auto neighbours = world.Neighbours();
    bool lends = player.Part<ZVRR_FriendGetSupportTeam>()._MonsterSequence1 > 0;
    for (auto& row : friends._DataList) {
        row._RecommendStatus = 0;
        bool neighbour = std::ranges::count(neighbours, row._FriendUserId) > 0;
        if (neighbour)
            row._RecommendedStatus = kWaits;
        else if (row._RecommendedStatus == kCollected)
            row._RecommendedStatus = kNone;
        if (neighbour && lends)
            player.Part<ZVRR_FriendGetReward>()._DataList.push_back({kFriendPoints, kPointsForAGift});
    }
    return friends;
}

// ---------------------------------------------------------------- lists

// What is kept of a friend is who it is and the day's gifts; the rest is as others see it now.
static ZVRR_FriendGetList GetFriendList(RequestContext& context, Player& player, const ZVR_FriendGetList&) {
    World world = WorldOf(context);
    ZVRR_FriendGetList answer = FriendsToday(world, player);
    for (auto& row : answer._DataList) {
        auto card = world.Card(row._FriendUserId);
        static_cast<SupportMonsters&>(row) = card;
        row._FriendName = card._FriendName;
        row._HeadMarkId = card._HeadMarkId;
        row._HeadFrameId = card._HeadFrameId;
        row._LastRequestTime = card._LastRequestTime;
        row._GameStage = card._GameStage;
    }
    return answer;
}

// Who asks to become a friend, and since when.
static std::vector<ZVFriendDetailList>& Requests(const World& world, Player& player) {
    auto& requests = player.Part<ZVRR_FriendGetWaitList>([&](ZVRR_FriendGetWaitList& requests) {
        auto ids = world.Neighbours();
        for (size_t i = World::kFirstFriends; i < std::min(ids.size(), World::kFirstFriends + kFirstRequests);
             ++i) {
            auto& row = requests._DataList.emplace_back();
            row._FriendUserId = ids[i];
            row._ApplyTime = world.Card(ids[i])._LastRequestTime;
        }
    });
    return requests._DataList;
}

static ZVRR_FriendGetWaitList GetWaitList(RequestContext& context, Player& player,
                                          const ZVR_FriendGetWaitList&) {
    World world = WorldOf(context);
    ZVRR_FriendGetWaitList answer;
    for (const auto& row : Requests(world, player)) {
        answer._DataList.push_back(world.Card(row._FriendUserId));
        answer._DataList.back()._ApplyTime = row._ApplyTime;
    }
    return answer;
}

static ZVRR_FriendSearch Search(RequestContext& context, Player&, const ZVR_FriendSearch& request) {
    ZVRR_FriendSearch answer;
    if (context.store.ServerOf(request._FriendUserId) == context.request._ServerId)
        answer._DataList.push_back(WorldOf(context).Card(request._FriendUserId));
    return answer;
}

// Some of those whom the player doesn't know yet.
static ZVRR_FriendGetRecommendList Recommend(RequestContext& context, Player& player,
                                             const ZVR_FriendGetRecommendList&) {
    constexpr size_t kMostRecommended = 5;
    World world = WorldOf(context);
    auto& friends = world.Friends(player)._DataList;
    auto& requests = Requests(world, player);
    auto strangers = world.Players();
    std::erase_if(strangers, [&](int64_t id) {
        return id == player.Id || Find(friends, id) || Find(requests, id) ||
               world.Card(id)._FriendName.empty();
    });
    ZVRR_FriendGetRecommendList answer;
    while (!strangers.empty() && answer._DataList.size() < kMostRecommended) {
        auto drawn = strangers.begin() + DrawChance() % int(strangers.size());
        answer._DataList.push_back(world.Card(*drawn));
        strangers.erase(drawn);
    }
    return answer;
}

// ---------------------------------------------------------------- making friends

// On both sides.
static void MakeFriends(const World& world, Player& player, Player& other) {
    for (auto [one, another] : {std::pair(&player, &other), std::pair(&other, &player)}) {
        auto& friends = world.Friends(*one)._DataList;
        if (Find(friends, another->Id)) continue;
        if (friends.size() >= kMostFriends) throw ServerError(kFriendsFull);
        friends.emplace_back()._FriendUserId = another->Id;
        Remove(Requests(world, *one), another->Id);
    }
}

// Neighbours are glad to be asked; others find the request when they look.
static ZVRR_FriendApply Apply(RequestContext& context, Player& player, const ZVR_FriendApply& request) {
    World world = WorldOf(context);
    auto neighbours = world.Neighbours();
    for (const auto& [id] : request._DataList) {
        if (id == player.Id || context.store.ServerOf(id) != context.request._ServerId)
            throw ServerError(kUnknownAccount);
        if (Find(world.Friends(player)._DataList, id)) continue;
        Player other(context.store, id);
        auto& requests = Requests(world, other);
        if (std::ranges::count(neighbours, id) > 0) {
            MakeFriends(world, player, other);
        } else if (!Find(requests, player.Id) && requests.size() < kMostRequests) {
            requests.emplace_back()._FriendUserId = player.Id;
            requests.back()._ApplyTime = Clock::CalendarTicks();
        }
        other.Save();
    }
    return {};
}

static ZVRR_FriendWaitApprove Approve(RequestContext& context, Player& player,
                                      const ZVR_FriendWaitApprove& request) {
    World world = WorldOf(context);
    auto& requests = Requests(world, player);
    if (!Find(requests, request._FriendUserId)) throw ServerError(kNotOnTheList);
    if (request._ApproveType == 0) {
        Player other(context.store, request._FriendUserId);
        MakeFriends(world, player, other);
        other.Save();
    }
    Remove(requests, request._FriendUserId);
    return {};
}

static ZVRR_FriendWaitRejectAll RejectAll(RequestContext& context, Player& player,
                                          const ZVR_FriendWaitRejectAll&) {
    Requests(WorldOf(context), player).clear();
    return {};
}

static ZVRR_FriendDelete Delete(RequestContext& context, Player& player, const ZVR_FriendDelete& request) {
    World world = WorldOf(context);
    for (const auto& [id] : request._DataList) {
        auto& friends = world.Friends(player)._DataList;
        if (!Find(friends, id)) continue;
        Remove(friends, id);
        Player other(context.store, id);
        Remove(world.Friends(other)._DataList, player.Id);
        other.Save();
    }
    return {};
}

// ---------------------------------------------------------------- gifts

// A gift to every friend, and all that wait, as far as the day allows.
static ZVRR_FriendRunGift RunGifts(RequestContext& context, Player& player, const ZVR_FriendRunGift&) {
    World world = WorldOf(context);
    auto& friends = FriendsToday(world, player);
    for (auto& row : friends._DataList) {
        if (row._RecommendedStatus == kWaits && friends._DailyGetGiftCount < kMostGifts) {
            row._RecommendedStatus = kCollected;
            ++friends._DailyGetGiftCount;
            AddItem(player, kFriendPoints, kPointsForAGift);
        }
        if (row._RecommendStatus != 0 || friends._DailySendGiftCount >= kMostGifts) continue;
        row._RecommendStatus = 1;
        ++friends._DailySendGiftCount;
        Player other(context.store, row._FriendUserId);
        if (auto* back = Find(FriendsToday(world, other)._DataList, player.Id))
            back->_RecommendedStatus = kWaits;
        other.Save();
    }
    return {friends._DailySendGiftCount, friends._DailyGetGiftCount, ItemCount(player, kFriendPoints)};
}

static ZVRR_FriendGetReward TakeRewards(Player& player, const ZVR_FriendGetReward&) {
    ZVRR_FriendGetReward answer = std::exchange(player.Part<ZVRR_FriendGetReward>(), {});
    for (const auto& item : answer._DataList) AddItem(player, item._ItemId, item._Quantity);
    return answer;
}

// One entry for each reward that waits to be collected.
static ZVRR_FriendGetRewardList SeeRewards(Player& player, const ZVR_FriendGetRewardList&) {
    ZVRR_FriendGetRewardList answer;
    for (const auto& item : player.Part<ZVRR_FriendGetReward>()._DataList) answer._DataList.push_back(item);
    return answer;
}

static ZVRR_FriendGetLoveInfo GetLoveInfo(Player& player, const ZVR_FriendGetLoveInfo&) {
    const auto& profile = player.Part<ZVRR_AccountAUTH>();
    ZVRR_FriendGetLoveInfo answer;
    answer._RewardCount = profile._FriendLoveCount;
    answer._NextLoveRewardTick = profile._NextLoveRewardTick;
    return answer;
}

static ZVRR_FriendGetLoveReward TakeLoveReward(RequestContext& context, Player& player,
                                               const ZVR_FriendGetLoveReward& request) {
    constexpr int kMostADay = 10, kMinutesBetween = 30;
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    int64_t now = Clock::CalendarTicks();
    bool known = Find(WorldOf(context).Friends(player)._DataList, request._FriendId);
    if (!known || now < profile._NextLoveRewardTick || profile._FriendLoveCount >= kMostADay)
        throw ServerError(kNothingToClaim);
    ++profile._FriendLoveCount;
    profile._NextLoveRewardTick = now + kMinutesBetween * TimeSpan::kMinute;
    AddItem(player, kFriendPoints, kPointsForAGift);
    return {ItemCount(player, kFriendPoints), profile._NextLoveRewardTick};
}

// ---------------------------------------------------------------- what players lend

// Others see them as they are now.
static ZVRR_FriendSetSupportTeam SetSupportTeam(Player& player, const ZVR_FriendSetSupportTeam& request) {
    int sequences[] = {request._MonsterSequence1, request._MonsterSequence2, request._MonsterSequence3,
                       request._MonsterSequence4, request._MonsterSequence5};
    SupportMonsters lent;
    int count = 0, levels = 0;
    for (int sequence : sequences) {
        if (sequence == 0) continue;
        const ZVMonsterList& own = MonsterOf(player, sequence);
        auto monster =
            UserMonsterDataModel::Create({sequence, own._MonsterId, own._RarityId, own._OccupationId},
                                         own._Level, own._Star, own._SizeScale);
        if (!monster) throw ServerError(kNotOwned);
        auto place = lent.Places()[size_t(count++)];
        place.MonsterArm = monster->Arms();
        place.MonsterId = own._MonsterId;
        place.OccupationId = own._OccupationId;
        place.RarityId = own._RarityId;
        place.Level = own._Level;
        place.Star = own._Star;
        place.Strength = own._Strength;
        place.SizeScale = own._SizeScale;
        place.MonsterAp =
            int32_t(std::min<int64_t>(MonsterBattlePower::MonsterFullAP(*monster, {}), INT32_MAX));
        for (int piece : own._EquipList)
            place.EquipList.push_back(piece ? ZVEnemyEquipList{EquipmentOf(player, piece)._EquipId,
                                                               EquipmentOf(player, piece)._Fluxing}
                                            : ZVEnemyEquipList{});
        levels += own._Level;
    }
    lent._LevelAvg = count ? levels / count : 0;
    static_cast<SupportMonsters&>(player.Part<ZVFriendDetailList>()) = lent;
    player.Part<ZVRR_FriendGetSupportTeam>() = {sequences[0], sequences[1], sequences[2], sequences[3],
                                                sequences[4]};
    return {};
}

// ---------------------------------------------------------------- stages

// The stages that all friends have cleared. What was reached stays so when a friend is lost.
static ZVRR_FriendGetStageRewardFinishList GetStageRewards(RequestContext& context, Player& player,
                                                           const ZVR_FriendGetStageRewardFinishList&) {
    World world = WorldOf(context);
    int cleared = 0;
    for (const auto& row : world.Friends(player)._DataList)
        cleared += std::max(world.Card(row._FriendUserId)._GameStage - 1, 0);
    auto& rewards = player.Part<ZVRR_FriendGetStageRewardFinishList>();
    rewards._FriendStagePoint = std::max(rewards._FriendStagePoint, cleared);
    return rewards;
}

// The rewards of these rows that the player has reached and not had yet.
static Gifts TakeStageRewards(Player& player, const std::vector<FriendStageRewardDataModel>& rows) {
    auto& rewards = player.Part<ZVRR_FriendGetStageRewardFinishList>();
    std::vector<ZVItemList> items;
    for (const auto& row : rows) {
        if (row.StagePoint > rewards._FriendStagePoint ||
            std::ranges::count(rewards._DataList, row.StagePoint))
            continue;
        rewards._DataList.push_back(row.StagePoint);
        for (auto [id, quantity] :
             {std::pair(row.ItemId1, row.Quantity1), std::pair(row.ItemId2, row.Quantity2),
              std::pair(row.ItemId3, row.Quantity3)})
            if (id > 0) items.push_back({id, quantity});
    }
    return Give(player, items);
}

static ZVRR_FriendGetStageReward TakeStageReward(Player& player, const ZVR_FriendGetStageReward& request) {
    auto rows = SelectAllFriendStageReward();
    std::erase_if(rows, [&](auto& row) { return row.StagePoint != request._StagePoint; });
    auto given = TakeStageRewards(player, rows);
    if (given._ItemList.empty()) throw ServerError(kNothingToClaim);
    return {given._ItemList, given._MonsterList, given._MonsterEquipList, request._StagePoint};
}

// A page of the list; the last one holds all that follow. Nothing to claim there is no error.
static ZVRR_FriendGetStageRewardAll TakePageOfStageRewards(Player& player,
                                                           const ZVR_FriendGetStageRewardAll& request) {
    constexpr size_t kOnAPage = 25, kLastPage = 7;
    auto rows = SelectAllFriendStageReward();
    std::ranges::stable_sort(rows, {}, &FriendStageRewardDataModel::ListId);
    size_t page = size_t(request._GroupId), first = page * kOnAPage;
    if (page > kLastPage || first >= rows.size()) throw ServerError(kBadRequest);
    size_t end = page == kLastPage ? rows.size() : std::min(first + kOnAPage, rows.size());
    auto given = TakeStageRewards(player, {rows.begin() + long(first), rows.begin() + long(end)});
    return {given._ItemList, given._MonsterList, given._MonsterEquipList};
}

using Purpose = FriendPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetFriendList, GetFriendList}, {Purpose::GetWaitList, GetWaitList},
                  {Purpose::SeeFriendReward, SeeRewards},
                  {Purpose::GetSupportTeam, Kept<ZVRR_FriendGetSupportTeam, ZVR_FriendGetSupportTeam>},
                  {Purpose::FriendApply, Apply}, {Purpose::WaitApprove, Approve},
                  {Purpose::WaitRejectAll, RejectAll}, {Purpose::FriendSearch, Search},
                  {Purpose::GetFriendGift, RunGifts}, {Purpose::FriendDelete, Delete},
                  {Purpose::GetFriendReward, TakeRewards}, {Purpose::GetRecommendList, Recommend},
                  {Purpose::SetSupportTeam, SetSupportTeam}, {Purpose::GetFriendLoveReward, TakeLoveReward},
                  {Purpose::GetPointReward, TakeStageReward},
                  {Purpose::GetAllPointRewards, TakePageOfStageRewards},
                  {Purpose::GetFriendLoveInfo, GetLoveInfo},
                  {Purpose::GetAlreadyGetRewardList, GetStageRewards})
