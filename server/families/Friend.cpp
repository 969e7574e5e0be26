// Friends: who they are, who asks to become one, and what they have done for the player.
#include "data/state/UserData.h"
#include "data/tables/Stages.h"
#include "engine/core/DateTime.h"
#include "net/packets/FriendPacket.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
#include "server/Calendar.h"
#include "server/Errands.h"
#include "server/Friendships.h"
#include "server/GameServer.h"
#include "server/TaskBook.h"
#include "server/Teams.h"

// Answers what players ask about friends: finding and winning them, trading gifts, lending a
// support team and claiming rewards for friends' progress. Friendships and open requests are
// reached through World, while rewards, love counters and the support team are parts of the
// Player. How other players look is read from their cards for each answer. Gifts and love rewards
// both pay out kFriendPoints. GetStageRewards raises a kept total of the friends' stages, and both
// ways of claiming stage rewards measure against that total. The limit below holds separately for
// gifts sent and gifts collected.
static constexpr int kMostGifts = 30;  // a day

// ---------------------------------------------------------------- lists

// What is kept of a friend is who it is and the day's gifts; the rest is as others see it now.
static ZVRR_FriendGetList GetFriendList(RequestContext& context, Player& player, const ZVR_FriendGetList&) {
    // This is a copy, so the names and monsters filled in below reach the answer and not the kept
    // friendship.
    ZVRR_FriendGetList answer = FriendsOf(context.world, player);
    for (auto& row : answer._DataList) {
        auto card = context.world.Card(row._FriendUserId);
        // Assigns only the SupportMonsters part of the row. Assigning the whole card would
        // overwrite what is the row's own, such as the state of the day's gift.
        static_cast<SupportMonsters&>(row) = card;
        row._FriendName = card._FriendName;
        row._HeadMarkId = card._HeadMarkId;
        row._HeadFrameId = card._HeadFrameId;
        row._LastRequestTime = card._LastRequestTime;
        row._GameStage = card._GameStage;
    }
    return answer;
}

// Shows each request as the asker's present card. Only the time of asking comes from the request
// itself, so it has to be set after the card is copied in.
static ZVRR_FriendGetWaitList GetWaitList(RequestContext& context, Player& player,
                                          const ZVR_FriendGetWaitList&) {
    ZVRR_FriendGetWaitList answer;
    for (const auto& row : FriendRequests(context.world, player)) {
        answer._DataList.push_back(context.world.Card(row._FriendUserId));
        answer._DataList.back()._ApplyTime = row._ApplyTime;
    }
    return answer;
}

static ZVRR_FriendSearch Search(RequestContext& context, Player&, const ZVR_FriendSearch& request) {
    ZVRR_FriendSearch answer;
    // Somebody who isn't on this server gives an empty list and no error. The check comes first,
    // so a card is looked up only for an id that belongs here.
    if (context.store.ServerOf(request._FriendUserId) == context.world.Number)
        answer._DataList.push_back(context.world.Card(request._FriendUserId));
    return answer;
}

// Some of those whom the player doesn't know yet.
static ZVRR_FriendGetRecommendList Recommend(RequestContext& context, Player& player,
                                             const ZVR_FriendGetRecommendList&) {
    constexpr size_t kMostRecommended = 5;
    const auto& requests = FriendRequests(context.world, player);
    auto strangers = context.world.Everyone();
    // Leaves out the player, present friends and those whose request already waits for an answer.
    // The list is the function's own copy, so erasing from it changes nothing in the world.
    std::erase_if(strangers, [&](const Person& person) {
        return person.id == player.Id || FindFriend(context.world, player, person.id) ||
               std::ranges::count(requests, person.id, &ZVFriendDetailList::_FriendUserId);
    });
    ZVRR_FriendGetRecommendList answer;
    while (!strangers.empty() && answer._DataList.size() < kMostRecommended) {
        // Draws without putting back, so nobody is recommended twice. The remainder keeps the
        // index within the list: with 3 strangers left, a draw of 7 picks index 1. The loop's test
        // for an empty list also prevents a division by zero, and it ends the search early when
        // fewer than five are left.
        auto drawn = strangers.begin() + DrawChance() % int(strangers.size());
        answer._DataList.push_back(context.world.Card(drawn->id));
        // Erasing makes the iterator invalid, so the card has to be fetched before this.
        strangers.erase(drawn);
    }
    return answer;
}

// ---------------------------------------------------------------- making friends

// Neighbours agree at once. Who asks many gets as many friends as there are places left.
static ZVRR_FriendApply Apply(RequestContext& context, Player& player, const ZVR_FriendApply& request) {
    // Remembers whether there was a place at the start. If so, a list that fills up on the way
    // ends the loop quietly: with two places left and five ids that agree at once, the last three
    // are passed over. If it was full from the start, the loop doesn't stop for that and
    // AskForFriendship has to deal with it.
    bool hadRoom = FriendsOf(context.world, player)._DataList.size() < kMostFriends;
    for (const auto& [id] : request._DataList) {
        if (hadRoom && FriendsOf(context.world, player)._DataList.size() >= kMostFriends) break;
        if (id == player.Id || context.store.ServerOf(id) != context.world.Number)
            throw ServerError(kUnknownAccount);
        AskForFriendship(context.world, player.Id, id);
    }
    return {};
}

static ZVRR_FriendWaitApprove Approve(RequestContext& context, Player& player,
                                      const ZVR_FriendWaitApprove& request) {
    constexpr int kYes = 0;
    // A reference, because the answered request is erased from the kept list below.
    auto& requests = FriendRequests(context.world, player);
    auto isHis = [&](const auto& row) { return row._FriendUserId == request._FriendUserId; };
    // Only somebody who has really asked can be approved; otherwise any id sent here would become
    // a friend without having agreed.
    if (std::ranges::none_of(requests, isHis)) throw ServerError(kNotOnTheList);
    if (request._ApproveType == kYes)
        MakeFriends(context.world, player, context.world.PlayerOf(request._FriendUserId));
    // The request goes whether the answer was yes or no. Any _ApproveType other than 0 is a no and
    // does nothing but this.
    std::erase_if(requests, isHis);
    return {};
}

static ZVRR_FriendWaitRejectAll RejectAll(RequestContext& context, Player& player,
                                          const ZVR_FriendWaitRejectAll&) {
    // Rejecting leaves no trace with the askers here; only the player's own list is emptied.
    FriendRequests(context.world, player).clear();
    return {};
}

static ZVRR_FriendDelete Delete(RequestContext& context, Player& player, const ZVR_FriendDelete& request) {
    // Ids that aren't friends are skipped without an error, so sending the same list twice does no
    // harm. EndFriendship gets both players, since each has a friend list of their own.
    for (const auto& [id] : request._DataList)
        if (FindFriend(context.world, player, id))
            EndFriendship(context.world, player, context.world.PlayerOf(id));
    return {};
}

// ---------------------------------------------------------------- gifts

// A gift to every friend, and all that wait, as far as the day allows.
static ZVRR_FriendRunGift RunGifts(RequestContext& context, Player& player, const ZVR_FriendRunGift&) {
    // Must be a reference: the day's counts and the state of each gift are changed in place and
    // have to outlast this request.
    auto& friends = FriendsOf(context.world, player);
    for (auto& row : friends._DataList) {
        // Above the limit a gift keeps waiting instead of being lost. With 28 collected and 5
        // waiting, the first two in the list are paid and three stay as they are.
        if (row._RecommendedStatus == kGiftWaits && friends._DailyGetGiftCount < kMostGifts) {
            row._RecommendedStatus = kGiftCollected;
            ++friends._DailyGetGiftCount;
            AddItem(player, kFriendPoints, kGiftPoints);
        }
        // The limit is tested first, so at 30 GiveGift isn't called at all. When it returns false,
        // neither the day's count nor the task moves.
        if (friends._DailySendGiftCount < kMostGifts &&
            GiveGift(context.world, player, context.world.PlayerOf(row._FriendUserId))) {
            ++friends._DailySendGiftCount;
            CountForTasks(context, player, EnumConditionType::SendFriendGift);
        }
    }
    return {friends._DailySendGiftCount, friends._DailyGetGiftCount, ItemCount(player, kFriendPoints)};
}

static ZVRR_FriendGetReward TakeRewards(Player& player, const ZVR_FriendGetReward&) {
    // Takes the waiting rewards out and leaves an empty list in one step, so asking again finds
    // nothing and can't pay twice. An empty list is a valid answer here, not an error.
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

// _RewardCount is how many love rewards were taken since the daily renewal, not how many are left.
// TakeLoveReward moves both values.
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
    int64_t now = context.world.Now();
    // The one error covers three cases: not a friend, too early, or ten taken already. A reward
    // taken at 12:00 sets the tick to 12:30, and at 12:30 exactly the next one is allowed. Nothing
    // is changed before all three are passed.
    if (!FindFriend(context.world, player, request._FriendId) || now < profile._NextLoveRewardTick ||
        profile._FriendLoveCount >= kMostADay)
        throw ServerError(kNothingToClaim);
    ++profile._FriendLoveCount;
    // The wait belongs to the player and not to the friend, so turning to another friend doesn't
    // shorten it.
    profile._NextLoveRewardTick = now + kMinutesBetween * TimeSpan::kMinute;
    AddItem(player, kFriendPoints, kGiftPoints);
    return {ItemCount(player, kFriendPoints), profile._NextLoveRewardTick};
}

// Only the count starts again. The tick stays, so a reward taken at 23:50 still blocks the next
// until 0:20.
RENEWAL(Period::Day, [](World&, Player& player) { player.Part<ZVRR_AccountAUTH>()._FriendLoveCount = 0; })

// ---------------------------------------------------------------- what players lend

static ZVRR_FriendSetSupportTeam SetSupportTeam(RequestContext& context, Player& player,
                                                const ZVR_FriendSetSupportTeam& request) {
    constexpr int kMost = 5;
    std::vector<ZVMonsterTeamList> chosen;
    // A zero is an empty place. The others are numbered from 1 without gaps for the check: 12, 0,
    // 7, 0, 0 becomes place 1 with 12 and place 2 with 7.
    for (int sequence : {request._MonsterSequence1, request._MonsterSequence2, request._MonsterSequence3,
                         request._MonsterSequence4, request._MonsterSequence5})
        if (sequence != 0) chosen.push_back({int(chosen.size()) + 1, sequence});
    // Its result isn't used, so it can refuse a team only by throwing. That is why it stands
    // before the assignment.
    CheckTeam(player, chosen, kMost);
    // Keeps the places as they were sent, gaps included, and not the closed-up list that was
    // checked.
    player.Part<ZVRR_FriendGetSupportTeam>() = {request._MonsterSequence1, request._MonsterSequence2,
                                                request._MonsterSequence3, request._MonsterSequence4,
                                                request._MonsterSequence5};
    CountForTasks(context, player, EnumConditionType::SetSupportTeam);
    return {};
}

// ---------------------------------------------------------------- stages

// The stages that all friends have cleared. What was reached stays so when a friend is lost.
static ZVRR_FriendGetStageRewardFinishList GetStageRewards(RequestContext& context, Player& player,
                                                           const ZVR_FriendGetStageRewardFinishList&) {
    // Adds up the stages of each friend, so a stage that two friends have won counts twice.
    int cleared = 0;
    for (const auto& row : FriendsOf(context.world, player)._DataList)
        cleared += context.world.StagesWon(row._FriendUserId);
    auto& rewards = player.Part<ZVRR_FriendGetStageRewardFinishList>();
    // Only ever raises the kept total. If it is 120 and the friends now add up to 90, it stays
    // 120; at 150 it becomes 150. TakeStageRewards compares with this kept value and doesn't count
    // again.
    rewards._FriendStagePoint = std::max(rewards._FriendStagePoint, cleared);
    return rewards;
}

// The rewards of these rows that the player has reached and not had yet.
static Gifts TakeStageRewards(Player& player, const std::vector<FriendStageRewardDataModel>& rows) {
    auto& rewards = player.Part<ZVRR_FriendGetStageRewardFinishList>();
    std::vector<ZVItemList> items;
    for (const auto& row : rows) {
        // A reward is known by its StagePoint, in the table as in the list of those already had.
        // Reaching the number exactly is enough.
        if (row.StagePoint > rewards._FriendStagePoint ||
            std::ranges::count(rewards._DataList, row.StagePoint))
            continue;
        // Noted inside the loop, so a second row with the same StagePoint in this very request is
        // skipped as well.
        rewards._DataList.push_back(row.StagePoint);
        for (const auto& item : ItemsOf(REWARDS_3(row.ItemId, row.Quantity))) items.push_back(item);
    }
    return Give(player, items);
}

static ZVRR_FriendGetStageReward TakeStageReward(Player& player, const ZVR_FriendGetStageReward& request) {
    auto rows = SelectAllFriendStageReward();
    // Leaves only the rows for the point asked for, so the shared function can decide about them
    // as it does for a page.
    std::erase_if(rows, [&](auto& row) { return row.StagePoint != request._StagePoint; });
    auto given = TakeStageRewards(player, rows);
    // An unknown point, one not reached and one already claimed all end up here with nothing
    // given. Unlike for a page, that is an error.
    if (given._ItemList.empty()) throw ServerError(kNothingToClaim);
    return {given._ItemList, given._MonsterList, given._MonsterEquipList, request._StagePoint};
}

// A page of the list; the last one holds all that follow. Nothing to claim there is no error.
static ZVRR_FriendGetStageRewardAll TakePageOfStageRewards(Player& player,
                                                           const ZVR_FriendGetStageRewardAll& request) {
    constexpr size_t kOnAPage = 25, kLastPage = 7;
    auto rows = SelectAllFriendStageReward();
    // Pages are cut by position, so the order must be the same each time. Stable sorting keeps
    // rows with equal ListId in table order.
    std::ranges::stable_sort(rows, {}, &FriendStageRewardDataModel::ListId);
    // A negative _GroupId turns into a huge number here and fails the test against kLastPage
    // below.
    size_t page = size_t(request._GroupId), first = page * kOnAPage;
    if (page > kLastPage || first >= rows.size()) throw ServerError(kBadRequest);
    // Page 2 covers rows 50 to 74. Page 7 starts at row 175 and runs to the end, so with 230 rows
    // it holds 55.
    size_t end = page == kLastPage ? rows.size() : std::min(first + kOnAPage, rows.size());
    return TakeStageRewards(player, {rows.begin() + long(first), rows.begin() + long(end)});
}

using Purpose = FriendPacket::NetSysEvt;
// Ties each purpose to the function that answers it. GetSupportTeam needs no function of its own:
// Kept names the same type that SetSupportTeam stores. GetFriendGift both collects and sends, as
// RunGifts does the two together.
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
