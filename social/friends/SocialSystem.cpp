/*
 * Keeps friends, requests, gifts, lent monsters and stage rewards in step with the server. A
 * request method builds an apply step, which writes a good answer into the shared lists and
 * counts, and hands it to FriendPacket through Receive; the returned task tells whether it went
 * well. Changes to the friends or the requests are announced by FriendsChanged and
 * RequestsChanged, and red dots are worked out from the same state. Lists may be replaced while a
 * request is under way, so answers are applied by player id and not by position.
 */
#include "social/friends/SocialSystem.h"

#include "data/MonsterBattlePower.h"
#include "economy/ItemSystem.h"
#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"
#include "shell/RedDotSystem.h"
#include "shell/StageOf.h"

using Purpose = FriendPacket::NetSysEvt;

// Friends stand before requests because UpdateWaitCheckList leaves out those who are friends
// already. Should the requests come first all the same, UpdateMyFriendList removes such players
// later.
std::vector<LoginLoad> SocialSystem::LoginLoads() {
    return {{20, 0.68f, [this] { return UpdateMyFriendList(false); }},
            {21, 0.72f, [this] { return UpdateWaitCheckList(false); }},
            {24, 0.76f, [this] { return CheckOfflineReward(false); }},
            {25, 0.8f, [this] { return GetSupportTeam(); }},
            {29, 0.95f, [this] { return UpdateStagePointRewardList({}, false); }},
            {31, 1, [this] { return GetFriendLoveInfo({}, false); }}};
}

void SocialSystem::Initialize() {
    Load();
    GameApplication::Instance()->OnTimeUpdate.Add(this, &SocialSystem::BeginDay);
    // New ones bring a gift, and the stages that they have won count.
    FriendsChanged.Add([this] {
        CheckGetGiftStatus();
        // Until the first stage reward answer has come, a change of friends asks for nothing here:
        // the login load fetches that list itself.
        if (_pointsKnown) UpdateStagePointRewardList({}, false, true);
    });
}

// It brings new gifts.
void SocialSystem::BeginDay(GameApplication::TimeUpdateType turn) {
    if (turn == GameApplication::TimeUpdateType::Hour_24) UpdateAll(true);
}

// For an answer: whoever waits for it is told. They may ask again and wait for that answer: it is the next
// one.
FeatureSystem::Done SocialSystem::TellReturn() {
    return [this](int errorCode) {
        // Emptied before the error is looked at, so a failure drops the listeners too. Otherwise a
        // later answer to another request would call them.
        auto waiting = std::exchange(OnSocialRequstReturn, {});
        if (errorCode == 0) waiting();
    };
}

// ---------------------------------------------------------------- lists

Task<> SocialSystem::UpdateAll(bool insists) {
    // The system may go away during a wait, so this reference is checked before members are used
    // again. The results are not looked at: a failed request doesn't keep the next one from being
    // sent.
    Ref<SocialSystem> self(this);
    co_await CheckOfflineReward(false, insists);
    if (self) co_await UpdateMyFriendList(false, insists);
    if (!self) co_return;
    // CheckOfflineReward just sets the count; the dot follows here.
    HasOffLine();
    co_await UpdateWaitCheckList(false, insists);
}

// Compares ids, not pointers, because a refreshed list holds new objects for the same players. A
// player who isn't in the list is no error.
static void Remove(FriendList& list, int64_t player) {
    std::erase_if(list, [&](auto& other) { return other->UserId == player; });
}

void SocialSystem::TellOfRequests() {
    // The dot is set before the event, since listeners such as SocialPop::ResetList read it.
    CheckWaitList();
    RequestsChanged();
}

Task<bool> SocialSystem::UpdateMyFriendList(bool bLoading, bool insists) {
    auto apply = [this](const ZVRR_FriendGetList& answer) {
        DailySendGiftCount = answer._DailySendGiftCount;
        DailyGetGiftCount = answer._DailyGetGiftCount;
        // The rows become new objects. Whoever still holds an old FriendData keeps it alive, but
        // it no longer follows the list.
        MyFriendList.clear();
        for (auto& row : answer._DataList) MyFriendList.push_back(std::make_shared<FriendData>(row));
        // Sorts downwards by time, then by level: (100, 5), (200, 1), (100, 9) become (200, 1),
        // (100, 9), (100, 5). Full ties keep the order of the answer.
        std::stable_sort(MyFriendList.begin(), MyFriendList.end(), [](auto& a, auto& b) {
            return std::pair(a->TimeTicks, a->AvgLevel) > std::pair(b->TimeTicks, b->AvgLevel);
        });
        // Who asked may have become one another way.
        if (std::erase_if(WaitCheckList, [this](auto& other) { return !IsStranger(other->UserId); }))
            TellOfRequests();
        // Raised last, when the counts, the order and the requests already fit the new list.
        FriendsChanged();
    };
    return m_friendPacket.GetMyFriendList(
        Receive<ZVRR_FriendGetList>(apply, TellReturn(), "好友清單取得錯誤 錯誤碼:{0}"), bLoading, insists);
}

Task<bool> SocialSystem::UpdateWaitCheckList(bool bLoading, bool insists) {
    auto apply = [this](const ZVRR_FriendGetWaitList& answer) {
        // The player and present friends are left out below, judged by MyFriendList as it is at
        // this moment.
        WaitCheckList.clear();
        for (auto& row : answer._DataList)
            if (IsStranger(row._FriendUserId)) WaitCheckList.push_back(std::make_shared<FriendData>(row));
        TellOfRequests();
    };
    return m_friendPacket.GetFriendWaitList(
        Receive<ZVRR_FriendGetWaitList>(apply, TellReturn(), "待審清單取得錯誤 錯誤碼:{0}"), bLoading,
        insists);
}

Task<bool> SocialSystem::GetRecommandFriendList() {
    auto apply = [this](const ZVRR_FriendGetRecommendList& answer) {
        RecommandList.clear();
        // Drops repeated players: ids 7, 9, 7 give 7, 9, with the first row kept.
        std::set<int64_t> known;
        for (auto& row : answer._DataList)
            if (known.insert(row._FriendUserId).second)
                RecommandList.push_back(std::make_shared<FriendData>(row));
    };
    return m_friendPacket.GetRecommendFList(
        Receive<ZVRR_FriendGetRecommendList>(apply, TellReturn(), PacketError(Purpose::GetRecommendList)));
}

// Goes by the stage each friend has reached. The result shares its FriendData with MyFriendList
// and keeps its order; it is empty when nobody is there.
FriendList SocialSystem::GetFriendListforEachIsland(const std::string& IslandName) const {
    FriendList there;
    std::ranges::copy_if(MyFriendList, std::back_inserter(there), [&](auto& other) {
        return GameApplication::StageNumToIslandName(StageOf(other->GameStage)) == IslandName;
    });
    return there;
}

// ---------------------------------------------------------------- making friends

std::shared_ptr<FriendData> SocialSystem::Find(int64_t player) const {
    auto found = std::ranges::find_if(MyFriendList, [&](auto& other) { return other->UserId == player; });
    return found == MyFriendList.end() ? nullptr : *found;
}

bool SocialSystem::IsStranger(int64_t player) const { return player != User().Id && !Find(player); }

Task<bool> SocialSystem::SearchFriend(
    int64_t id, std::function<void(const std::shared_ptr<FriendData>& found)> callback) {
    // The callback gets null when nobody was found, and the last row if there are several. It
    // isn't called when the request fails.
    auto tell = [callback = std::move(callback)](const ZVRR_FriendSearch& answer) {
        const auto& found = answer._DataList;
        callback(found.empty() ? nullptr : std::make_shared<FriendData>(found.back()));
    };
    return m_friendPacket.SearchFriend(id, Receive<ZVRR_FriendSearch>(tell, {}, "搜尋好友錯誤 錯誤碼:{0}"));
}

// Some say yes at once: the list tells who.
Task<bool> SocialSystem::SendFriendApplyAsync(std::vector<ZVFriendIdList> players, Done callback) {
    Ref<SocialSystem> self(this);
    // The answer itself is not used, so apply is empty. The callback is the end step and hears of
    // errors too. The result tells whether the application was sent, not whether the list was
    // refreshed afterwards.
    bool sent = co_await m_friendPacket.SendFriendApply(
        std::move(players),
        Receive<ZVRR_FriendApply>([](auto&) {}, std::move(callback), PacketError(Purpose::FriendApply)));
    if (sent && self) co_await UpdateMyFriendList(false);
    co_return sent;
}

// Of a new friend's gift only the list tells.
Task<bool> SocialSystem::CheckPlayerInviteRequest(std::shared_ptr<FriendData> data, bool bApprove) {
    // These values go to the server: 0 approves and 1 rejects, so their order must not change.
    enum { Approve, Reject };
    Ref<SocialSystem> self(this);
    // Holds its own pointer to the data, because the removal below may drop the list's one.
    auto apply = [this, data, bApprove](const ZVRR_FriendWaitApprove&) {
        Remove(WaitCheckList, data->UserId);  // the list may have come anew since
        // A refresh may have brought the new friend already; without Find they would be listed
        // twice. The entry goes to the end, and the refresh after the answer puts it in order.
        if (bApprove && !Find(data->UserId)) MyFriendList.push_back(data);
        if (bApprove) FriendsChanged();
        (bApprove ? AfterCheckYesReturn : AfterCheckNoReturn)();
        TellOfRequests();
    };
    bool agreed = co_await m_friendPacket.CheckWaitFriend(
        data->UserId, bApprove ? Approve : Reject,
        Receive<ZVRR_FriendWaitApprove>(apply, {}, "審核錯誤 錯誤碼:{0}"));
    if (agreed && bApprove && self) co_await UpdateMyFriendList(false);
    co_return agreed;
}

Task<bool> SocialSystem::RejectAllWaitFriend() {
    auto apply = [this](const ZVRR_FriendWaitRejectAll&) {
        // Cleared without asking for the list again; after a failure the requests stay as they
        // were.
        WaitCheckList.clear();
        TellOfRequests();
    };
    return m_friendPacket.RejectAllWaitFriend(
        Receive<ZVRR_FriendWaitRejectAll>(apply, {}, "一鍵拒絕錯誤 錯誤碼:{0}"));
}

Task<bool> SocialSystem::DelFriends(std::vector<int64_t> players) {
    // Built before the lambda below takes the players over by move; afterwards the vector must not
    // be read.
    std::vector<ZVFriendIdList> ids;
    for (int64_t player : players) ids.push_back({player});
    auto apply = [this, players = std::move(players)](const ZVRR_FriendDelete&) {
        for (int64_t player : players) Remove(MyFriendList, player);
        FriendsChanged();
    };
    return m_friendPacket.DelFriends(std::move(ids),
                                     Receive<ZVRR_FriendDelete>(apply, {}, "刪除好友錯誤 錯誤碼:{0}"));
}

// ---------------------------------------------------------------- what friends give

Task<bool> SocialSystem::GetAllFriendsGifts() {
    auto apply = [this](const ZVRR_FriendRunGift& answer) {
        DailySendGiftCount = answer._DailySendGiftCount;
        DailyGetGiftCount = answer._DailyGetGiftCount;
        // Repeats on the local list what the exchange did, so no new list is needed. A friend with
        // RecommendStatus 0 and RecommendedStatus 1 goes to 1 and 2; a RecommendedStatus of 0
        // stays, as nothing was there to collect. FriendsChanged is not raised, so the caller
        // redraws.
        for (auto& other : MyFriendList) {
            other->RecommendStatus = 1;
            if (other->RecommendedStatus > 0) other->RecommendedStatus = 2;
        }
        // Must come before the total is overwritten: from 500 to 530 the gain is 30, the other way
        // round it would be 0.
        FriendPoint_DiffCount = answer._FriendCoinQuantity - User().FriendPoint;
        User().FriendPoint = answer._FriendCoinQuantity;
    };
    return m_friendPacket.ExcuteFriendGift(
        Receive<ZVRR_FriendRunGift>(apply, TellReturn(), "收送禮物錯誤 錯誤碼:{0}"));
}

Task<bool> SocialSystem::GetMyFReward(std::function<void(const std::vector<ZVItemList>&)> callback) {
    auto apply = [this, callback = std::move(callback)](const ZVRR_FriendGetReward& answer) {
        System<ItemSystem>()->ModifyUserItems(answer._DataList, QuantityChange::Add);
        // The count and its dot are cleared before the callback, so that a redraw from there no
        // longer offers the bonus.
        OffLineCount = 0;
        HasOffLine();
        callback(answer._DataList);
    };
    return m_friendPacket.GetMyFReward(Receive<ZVRR_FriendGetReward>(apply, {}, "領取收益錯誤 錯誤碼:{0}"));
}

Task<bool> SocialSystem::GetFriendLoveReward(int64_t FriendID, Done callback) {
    auto apply = [](const ZVRR_FriendGetLoveReward& answer) {
        User().FriendPoint = answer._FriendPoint;
        User().NextLoveRewardTick = answer._NextLoveRewardTick;
        // The answer carries no count, so it is counted on here; GetFriendLoveInfo later replaces
        // it with the server's number.
        ++User().FriendLoveCount;
    };
    return m_friendPacket.GetFriendLoveReward(FriendID,
                                              Receive<ZVRR_FriendGetLoveReward>(apply, std::move(callback)));
}

Task<bool> SocialSystem::CheckOfflineReward(bool bLoading, bool insists) {
    auto apply = [this](const ZVRR_FriendGetRewardList& answer) {
        // Just the number of rows is kept. The rewards themselves come with GetMyFReward.
        OffLineCount = int(answer._DataList.size());
    };
    auto failed = [this](int errorCode) {
        // After a failure nothing is known to wait, so an old count must not go on offering a
        // bonus.
        if (errorCode != 0) OffLineCount = 0;
    };
    return m_friendPacket.CheckReward(
        Receive<ZVRR_FriendGetRewardList>(apply, Done(failed), "查詢離線收益錯誤 錯誤碼:{0}"), bLoading,
        insists);
}

Task<bool> SocialSystem::GetFriendLoveInfo(PacketCallback<ZVRR_FriendGetLoveInfo> callback, bool bLoadMask) {
    auto apply = [](const ZVRR_FriendGetLoveInfo& answer) {
        User().FriendLoveCount = answer._RewardCount;
        User().NextLoveRewardTick = answer._NextLoveRewardTick;
    };
    return m_friendPacket.GetFriendLoveInfo(Receive<ZVRR_FriendGetLoveInfo>(apply, std::move(callback)),
                                            bLoadMask);
}

Task<bool> SocialSystem::UpdateStagePointRewardList(Done callback, bool bLoadMask, bool insists) {
    auto apply = [this, callback = std::move(callback)](const ZVRR_FriendGetStageRewardFinishList& answer) {
        // Comes first because the dot below is worked out from the updated StagePointRewardList.
        // One reward in the state Reached is enough to light it.
        Update(answer);
        _pointsKnown = true;
        SetDot(Enum_RedDotType::StageReward, std::ranges::any_of(StagePointRewardList, [](auto& reward) {
                   return reward.RewardState == StagePointRewardData::Reached;
               }));
        StagePointRewardsUpdated();
        if (callback) callback(0);
    };
    return m_friendPacket.GetAlreadyGetRewardList(Receive<ZVRR_FriendGetStageRewardFinishList>(apply, {}),
                                                  bLoadMask, insists);
}

// The list follows, whether or not the rewards came: they may have been claimed elsewhere. Until it has come
// it would offer them again.
template <class TAnswer>
PacketCallback<TAnswer> SocialSystem::TakeStageRewards(PacketCallback<TAnswer> callback) {
    // Rewards() is what this template needs from TAnswer; both claims, for one reward and for a
    // group, go through it.
    auto apply = [](const TAnswer& answer) { System<ItemSystem>()->ReceiveRewards(answer.Rewards()); };
    auto done = [this, callback = std::move(callback)](int errorCode,
                                                       const std::shared_ptr<TAnswer>& answer) {
        // Started but not waited for, so the callback may run before the new list is there.
        // StagePointRewardsUpdated tells when it is.
        UpdateStagePointRewardList({}, false, true);
        if (errorCode == 0 && callback) callback(0, answer);
    };
    return Receive<TAnswer>(apply, PacketCallback<TAnswer>(std::move(done)));
}

Task<bool> SocialSystem::GetStagePointReward(int StagePoint,
                                             PacketCallback<ZVRR_FriendGetStageReward> callback) {
    return m_friendPacket.GetFriendStagePointReward(StagePoint, TakeStageRewards(std::move(callback)));
}

Task<bool> SocialSystem::GetAllStagePointReward(int GroupID,
                                                PacketCallback<ZVRR_FriendGetStageRewardAll> callback) {
    return m_friendPacket.GetAllStagePointRewards(GroupID, TakeStageRewards(std::move(callback)));
}

// ---------------------------------------------------------------- what the player lends

Task<bool> SocialSystem::GetSupportTeam() {
    auto apply = [this](const ZVRR_FriendGetSupportTeam& answer) {
        SetSupportTeam(answer);
        // Shines as long as the player lends no monster.
        SetDot(Enum_RedDotType::Social_Support, MonsterSequences.empty());
    };
    return m_friendPacket.GetSupportFriendTeam(
        Receive<ZVRR_FriendGetSupportTeam>(apply, TellReturn(), "取得支援魔物錯誤 錯誤碼:{0}"));
}

// Its equipment stands by place, empty ones too.
SimpleMonsterData SocialSystem::Lent(const UserMonsterDataModel& monster) {
    SimpleMonsterData lent(User(), monster);
    lent.ArmsId = monster.Arms();
    // Replaces whatever the constructor put in. A place without a piece gets an empty entry: with
    // pieces in the first and third places, the third would otherwise move up to second.
    lent.EquipDatas.clear();
    for (const auto& [place, sequence] : monster.EquipItems) {
        auto* piece = User().UserMonsterEquips.Find(sequence);
        lent.EquipDatas.push_back(piece ? ZVEnemyEquipList{(*piece)->EquipID(), (*piece)->Level}
                                        : ZVEnemyEquipList{});
    }
    return lent;
}

void SocialSystem::SetSupportTeam(const ZVRR_FriendGetSupportTeam& answer) {
    // Numbers that match none of the player's monsters are skipped, so the list has no gaps even
    // if the answer has.
    MonsterSequences.clear();
    for (int sequence : {answer._MonsterSequence1, answer._MonsterSequence2, answer._MonsterSequence3,
                         answer._MonsterSequence4, answer._MonsterSequence5})
        if (auto* monster = User().UserMonsters.Find(sequence)) MonsterSequences.push_back(Lent(**monster));
}

Task<bool> SocialSystem::SetSupportFriendTeam(std::vector<SimpleMonsterData> team,
                                              std::function<void()> callback) {
    std::array<int, 5> places{};
    // Unused places stay 0: two monsters 12 and 7 are sent as 12, 7, 0, 0, 0. A sixth makes at()
    // throw before anything is sent. This has to run before the team is moved into the lambda.
    for (size_t i = 0; i < team.size(); ++i) places.at(i) = team[i].Sequence;
    auto apply = [this, team = std::move(team), callback = std::move(callback)](const auto&) {
        MonsterSequences = team;
        // Power is worked out anew from the player's own monster; an entry whose monster is no
        // longer found keeps the power it came with.
        for (auto& lent : MonsterSequences)
            if (auto* monster = User().UserMonsters.Find(lent.Sequence))
                lent.Power = int(MonsterBattlePower::MonsterFullAP(**monster, {User(), **monster}));
        SetDot(Enum_RedDotType::Social_Support, MonsterSequences.empty());
        callback();
    };
    return m_friendPacket.SetSupportFriendTeam(
        places[0], places[1], places[2], places[3], places[4],
        Receive<ZVRR_FriendSetSupportTeam>(apply, {}, "設定支援魔物錯誤 錯誤碼:{0}"));
}

// ---------------------------------------------------------------- red dots

bool SocialSystem::SetDot(Enum_RedDotType dot, bool shines) {
    // Returns what it was given, so the checks below can set a dot and answer in one step. Calling
    // them is therefore not a mere question: the dot changes too.
    System<RedDotSystem>()->SetRedDot(dot, shines);
    return shines;
}
bool SocialSystem::HasOffLine() { return SetDot(Enum_RedDotType::Social_OfflineBonus, OffLineCount > 0); }
bool SocialSystem::CheckWaitList() {
    return SetDot(Enum_RedDotType::Social_WaitList, !WaitCheckList.empty());
}
// Takes a plain function pointer, so the lambdas passed in can't capture anything.
bool SocialSystem::SetGiftDot(bool (*waits)(const FriendData&)) {
    return SetDot(Enum_RedDotType::Social_FriedGift,
                  std::ranges::any_of(MyFriendList, [&](auto& other) { return waits(*other); }));
}
bool SocialSystem::CheckGetGiftStatus() {
    return SetGiftDot([](const FriendData& other) { return other.RecommendedStatus == 1; });
}
// Sets the same dot as CheckGetGiftStatus but by a wider rule, and the later call decides. A
// friend with RecommendStatus 0 and RecommendedStatus 2 lights it here and not there.
bool SocialSystem::CheckCanSendGift() {
    return SetGiftDot(
        [](const FriendData& other) { return other.RecommendStatus == 0 || other.RecommendedStatus == 1; });
}
