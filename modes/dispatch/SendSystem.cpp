/*
 * Holds the player's errands by SendId, sends each request about them and applies the answer to
 * what is held. An errand has no stored state: it follows from FinishTime and the clock. Most
 * changes end in MarkMonsters, which rebuilds the mark on every monster from the errands and drops
 * those prepared for nobody. RemindOfReturn then sets a timer for the next return where times may
 * have changed. Pages share the errand objects, but Hold and Choose put new ones in their place,
 * so pages must fetch them again.
 */
#include "modes/dispatch/SendSystem.h"

#include "data/MonsterKeys.h"
#include "economy/ItemSystem.h"
#include "monsters/MonsterSystem.h"
#include "shell/GameSetting.h"
#include "shell/RedDotSystem.h"
#include "social/friends/SocialSystem.h"

using Purpose = SendPacket::NetSysEvt;

// ---------------------------------------------------------------- an errand

DispatchDataModel::DispatchDataModel(const ZVSendList& sendList)
    : SendId(sendList._SendId),
      FinishTime(sendList._FinishTime),
      FriendId(sendList._FriendUserId),
      SearchId(sendList._FinishSend) {
    auto row = SelectSendProbability(SendId);
    auto finds = row ? SelectSendItem(row->SearchId3) : nullptr;
    // Both the row and its finds must exist. Minutes and Chances rely on this when they use the
    // row without a check.
    if (!finds) throw KeyNotFoundException("no such errand: " + std::to_string(SendId));
    LandId = LandOf(row->GameStage);
    SearchTime = TimeSpan::FromMinutes(row->SearchTime);
    Monsters = {{{row->Arms1, sendList._MonsterSequence1, sendList._MonsterId1, sendList._OccupationId1},
                 {row->Arms2, sendList._MonsterSequence2, sendList._MonsterId2, sendList._OccupationId2}}};
    // Only the first three finds have a chance of their own. The other three are extra kinds and
    // are left without one.
    RewardPreviews = {{{finds->ItemId1, finds->Quantity1, row->Chance1},
                       {finds->ItemId2, finds->Quantity2, row->Chance2},
                       {finds->ItemId3, finds->Quantity3, row->Chance3},
                       {finds->ItemId4, finds->Quantity4},
                       {finds->ItemId5, finds->Quantity5},
                       {finds->ItemId6, finds->Quantity6}}};
}

std::string DispatchDataModel::LandName() const { return DataText("ISLANDS_NAME_", LandId); }

DispatchDataModel::operator ZVSendList() const {
    const auto& [first, second] = Monsters;
    return {._SendId = SendId,
            ._FinishTime = FinishTime.Ticks(),
            ._MonsterSequence1 = first.SequenceId,
            ._MonsterSequence2 = second.SequenceId,
            ._MonsterId1 = first.MonsterId,
            ._MonsterId2 = second.MonsterId,
            ._OccupationId1 = first.OccupationId,
            ._OccupationId2 = second.OccupationId,
            ._FriendUserId = FriendId,
            ._FinishSend = SearchId,
            ._FinishType = CurrentState() == State::Finished};
}

DispatchDataModel::State DispatchDataModel::CurrentState() const {
    // Zero ticks means that it hasn't set out. This must be asked first, since zero lies before
    // any present time and would otherwise count as finished. At the exact finish time the errand
    // is already back.
    if (FinishTime.Ticks() == 0) return State::Preparing;
    return GameSetting::CurrentTime() < FinishTime ? State::Dispatching : State::Finished;
}

bool DispatchDataModel::IsOpen(size_t place) const {
    auto row = SelectSendProbability(SendId);
    // The first place is always open. The second opens once the player's hard stages contain the
    // one that the row names, and stays shut if there is no row.
    return place == 0 || (row && std::ranges::count(User().GameStage_Hard, row->DifficultStage) > 0);
}

std::string DispatchDataModel::PictureOf(size_t place) const {
    return IsOpen(place) ? ClassIconKey(Monsters.at(place).Arms) : "Icon_Lock";
}

ErrandCompany DispatchDataModel::Company() const {
    ErrandCompany company;
    // Empty places and monsters that can't be found are left out, so the company may have none,
    // one or two. Without a friend in the list friendStage keeps its default.
    for (int sequence : SequenceIds())
        if (auto monster = System<MonsterSystem>()->GetMonsterBySequenceId(sequence))
            company.monsters.push_back({monster->RarityId, monster->Star, monster->Level});
    if (auto helper = System<SocialSystem>()->Find(FriendId)) company.friendStage = helper->GameStage;
    return company;
}
int DispatchDataModel::Minutes() const { return SendMinutes(*SelectSendProbability(SendId), Company()); }
std::array<float, 3> DispatchDataModel::Chances() const {
    return SendChances(*SelectSendProbability(SendId), Company());
}

// ---------------------------------------------------------------- what is held

// After the teams, which whoever is away has left.
std::vector<LoginLoad> SendSystem::LoginLoads() {
    return {{37, 1, [this] { return SendGetListAsync({}, false); }}};
}

void SendSystem::Initialize() {
    System<SocialSystem>()->AfterCheckYesReturn.Add(this, &SendSystem::ForgetHelpers);
    System<SocialSystem>()->FriendsChanged.Add(this, &SendSystem::ForgetHelpers);
    GameApplication::Instance()->OnTimeUpdate.Add(this, &SendSystem::ForgetHelpers);
}

SendSystem::Errand SendSystem::Find(int sendId) const {
    auto* errand = m_AllDispatchDataBySendId.Find(sendId);
    return errand ? *errand : nullptr;
}

std::vector<ZVSendList> SendSystem::SendDatas() const {
    std::vector<ZVSendList> rows;
    for (const auto& [id, errand] : m_AllDispatchDataBySendId) rows.push_back(ZVSendList(*errand));
    return rows;
}

// Replaces the errands given and leaves the others alone. A caller with the full list must clear
// the map first, as SendGetListAsync does.
void SendSystem::Hold(const std::vector<ZVSendList>& errands) {
    for (const ZVSendList& errand : errands)
        m_AllDispatchDataBySendId.Set(errand._SendId, std::make_shared<DispatchDataModel>(errand));
    MarkMonsters();
}

// A monster that is only chosen for an errand (IsSet) may still go, so it can be moved to another.
// Only one that has set out is refused.
bool SendSystem::MayGo(const UserMonsterDataModel& monster) {
    return !monster.InBattleTeam() && !monster.IsArenaDefBattle &&
           monster.SendType != UserMonsterDataModel::IsSend;
}

void SendSystem::StrongestFirst(std::vector<std::shared_ptr<UserMonsterDataModel>>& monsters) {
    std::ranges::stable_sort(monsters, std::greater(), [](const auto& monster) {
        // Tuples compare from left to right: rarity 5 with 1 star goes before rarity 4 with 6
        // stars, and level decides only between equals in both. Those alike in all three keep
        // their order.
        return std::tuple(monster->RarityId, monster->Star, monster->Level);
    });
}

// Whom the player has no longer, or has called to the main team or the defence since, leaves the place empty.
void SendSystem::MarkMonsters() {
    // All marks are cleared first and set again from the errands. Otherwise a monster that has
    // come back would keep IsSend, and MayGo would refuse it for good.
    for (const auto& [id, monster] : User().UserMonsters)
        SetSendIsBattle(*monster, UserMonsterDataModel::NoSend);
    std::vector<int> forNobody;
    for (const auto& [id, errand] : m_AllDispatchDataBySendId) {
        bool prepares = errand->CurrentState() == DispatchDataModel::State::Preparing;
        for (auto& place : errand->Monsters) {
            auto monster = System<MonsterSystem>()->GetMonsterBySequenceId(place.SequenceId);
            // While an errand is prepared, its monster must be free and of the class that the
            // place asks for. Once it has set out, the place is emptied only if the monster can't
            // be found.
            if (!monster || (prepares && (!MayGo(*monster) || monster->Arms() != place.Arms)))
                place.SequenceId = place.MonsterId = place.OccupationId = 0;
            else
                SetSendIsBattle(*monster,
                                prepares ? UserMonsterDataModel::IsSet : UserMonsterDataModel::IsSend);
        }
        // Errands under way or back stay even with both places empty, so that their finds can
        // still be collected. Ids are noted here and removed after the loop, because removing
        // would disturb the walk through the map.
        if (prepares && errand->SequenceIds() == std::array<int, 2>{}) forNobody.push_back(id);
    }
    for (int id : forNobody) m_AllDispatchDataBySendId.Remove(id);
}

// Of the next one to come back.
void SendSystem::RemindOfReturn() {
    std::optional<DateTime> next;
    for (const auto& [id, errand] : m_AllDispatchDataBySendId)
        if (errand->CurrentState() == DispatchDataModel::State::Dispatching)
            next = std::min(next.value_or(errand->FinishTime), errand->FinishTime);
    if (next) LightDotAt(*next);
}

// The server says it with each answer too, but nothing may be asked for a while.
Task<> SendSystem::LightDotAt(DateTime time) {
    // Several answers in a row often give the same next return, and one timer for it is enough.
    if (std::exchange(_nextReturn, time) == time) co_return;
    Ref<SendSystem> self(this);
    // The cast cuts off the fraction and the added millisecond makes up for it: 1500.7 becomes
    // 1501, so the timer doesn't wake just before the return.
    co_await Delay(int64_t((time - GameSetting::CurrentTime()).TotalMilliseconds()) + 1);
    // An earlier timer isn't cancelled when the next return changes. It looks at the states afresh
    // on waking, so one that has lost its errand lights nothing.
    if (self && std::ranges::any_of(Errands(), [](const auto& entry) {
            return entry.second->CurrentState() == DispatchDataModel::State::Finished;
        }))
        System<RedDotSystem>()->SetRedDot(Enum_RedDotType::Dispatch_Main, true);
}

Task<bool> SendSystem::SendGetListAsync(Done callback, bool isLoading) {
    auto apply = [this](const ZVRR_SendGetList& answer) {
        // Errands that the server no longer lists must go, which Hold alone wouldn't do. The
        // reminder comes last because it reads the new map.
        m_AllDispatchDataBySendId.Clear();
        Hold(answer._DataList);
        RemindOfReturn();
    };
    return m_SendPacket.SendGetListAsync(
        Receive<ZVRR_SendGetList>(apply, std::move(callback), PacketError(Purpose::Send_Get_List)),
        isLoading);
}

Task<std::vector<SendSystem::Errand>> SendSystem::GetAllDispatchDataAsync() {
    // Asks the server only when nothing is held. Marks are renewed in either case, since teams may
    // have changed without any word from the dispatch requests.
    if (m_AllDispatchDataBySendId.Count() == 0) co_await SendGetListAsync();
    MarkMonsters();
    std::vector<Errand> errands;
    for (const auto& [id, errand] : m_AllDispatchDataBySendId) errands.push_back(errand);
    co_return errands;
}

// Counts chosen monsters as well as those away or back: errands with two and one give 3. This is
// the number held against MaxSendRoleNum.
int SendSystem::MonstersOut() const {
    int count = 0;
    for (const auto& [id, errand] : m_AllDispatchDataBySendId)
        for (const auto& place : errand->Monsters) count += place.SequenceId > 0;
    return count;
}

// ---------------------------------------------------------------- choosing

// Other errands may lose a monster or their friend to it, as on the server.
void SendSystem::Choose(const ZVSendSetList& choice) {
    // The answer to a choice carries no errands, so the outcome is worked out here.
    const std::array go = {choice._MonsterSequence1, choice._MonsterSequence2};
    for (const auto& [id, errand] : m_AllDispatchDataBySendId) {
        if (errand->CurrentState() != DispatchDataModel::State::Preparing) continue;
        if (errand->FriendId == choice._FriendUserId) errand->FriendId = 0;
        // Only the class asked for is kept when a place loses its monster. The errand being chosen
        // may be emptied here too, but it is replaced as a whole below.
        for (auto& place : errand->Monsters)
            if (std::ranges::count(go, place.SequenceId) > 0) place = {place.Arms};
    }
    // No finish time is given, so the new errand counts as being prepared. With no monster in
    // either place it is still put in the map, and the MarkMonsters that follows takes it out.
    // That is how a choice is undone.
    auto chosen = std::make_shared<DispatchDataModel>(
        ZVSendList{._SendId = choice._SendId, ._FriendUserId = choice._FriendUserId});
    for (size_t i = 0; i < go.size(); ++i)
        if (auto monster = System<MonsterSystem>()->GetMonsterBySequenceId(go[i])) {
            auto& place = chosen->Monsters[i];
            place = {place.Arms, monster->SequenceId, monster->MonsterId, monster->OccupationId};
        }
    m_AllDispatchDataBySendId.Set(choice._SendId, chosen);
}

Task<bool> SendSystem::SendSetAsync(std::vector<ZVSendSetList> choices, Done callback) {
    // The choices are copied into the handler, and marks are set once after the last, when it is
    // settled who goes where.
    auto apply = [this, choices](const ZVRR_ReturnSpace&) {
        for (const ZVSendSetList& choice : choices) Choose(choice);
        MarkMonsters();
    };
    int error = 0;
    co_await m_SendPacket.SendSetAsync(
        choices, Receive<ZVRR_ReturnSpace>(apply, Done([&](int errorCode) { error = errorCode; }),
                                           PacketError(Purpose::Send_Set)));
    if (error == 0) co_await SendGetListAsync();  // others may have changed since the last one
    // Called after the list has come in, so a page that redraws in its callback sees the new
    // state. It gets the error of the choice, not that of the list.
    if (callback) callback(error);
    co_return error == 0;
}

Task<FriendList> SendSystem::GetAvailableFriendListAsync() {
    if (m_AvailableFriendList) co_return *m_AvailableFriendList;
    // A copy is sorted and thinned out, so the social list keeps its order. Friends with the
    // highest stage come first.
    FriendList friends = System<SocialSystem>()->MyFriendList;
    std::stable_sort(friends.begin(), friends.end(),
                     [](auto& a, auto& b) { return a->GameStage > b->GameStage; });
    auto take = [&friends](const ZVRR_SendGetFriendUseList& answer) {
        std::erase_if(friends,
                      [&](auto& other) { return std::ranges::count(answer._DataList, other->UserId) > 0; });
    };
    bool known = co_await m_SendPacket.SendGetFriendUseListAsync(
        Receive<ZVRR_SendGetFriendUseList>(take, Done(), PacketError(Purpose::Send_Get_Friend_Use_List)));
    // Kept only if the server has told who is already in use. After a failure the caller gets the
    // unfiltered list, and the next call asks again.
    if (known) m_AvailableFriendList = friends;
    co_return friends;
}

Task<bool> SendSystem::SendLimitUpAsync(SendLimitCostDataModel cost, Done callback) {
    // Both the amount taken and the new limit come from the answer, not from the cost that was
    // shown. Only the item is taken from the cost.
    auto apply = [item = cost.ItemId](const ZVRR_SendLimitUp& answer) {
        System<ItemSystem>()->ModifyUserItem(item, answer._SubCrystalCount, QuantityChange::Less);
        User().MaxSendRoleNum = answer._MaxSendRole;
    };
    return m_SendPacket.SendLimitUpAsync(
        Receive<ZVRR_SendLimitUp>(apply, std::move(callback), PacketError(Purpose::Send_Limit_Up)));
}

// ---------------------------------------------------------------- setting out

int SendSystem::Price::Total() const {
    int total = 0;
    for (const auto& [item, quantity] : items) total += quantity;
    return total;
}
bool SendSystem::Price::Affordable() const {
    return std::all_of(items.begin(), items.end(), [](auto& entry) {
        return System<ItemSystem>()->GetOwnItemCount(entry.first) > entry.second;
    });
}

SendSystem::Price SendSystem::StartPrice(const std::vector<int>& sendIds) const {
    auto items = System<ItemSystem>();
    auto owns = [&](int item) { return item > 0 && items->GetOwnItemCount(item) > 0; };
    Price price;
    // Sums are kept per item: two monsters at 100 and 150 of the same one give a single entry of
    // 250. Unknown errands, empty places and rarities without a cost add nothing.
    for (int id : sendIds)
        if (auto errand = Find(id))
            for (const auto& place : errand->Monsters) {
                auto monster = System<MonsterSystem>()->GetMonsterBySequenceId(place.SequenceId);
                auto cost = monster ? SelectSendCost(monster->RarityId) : nullptr;
                if (cost) price.items[cost->ItemId] += SendPrice(*cost, monster->Level, owns);
            }
    return price;
}

static std::vector<ZVSendIdList> Ids(const std::vector<int>& sendIds) {
    std::vector<ZVSendIdList> ids;
    for (int id : sendIds) ids.push_back({id});
    return ids;
}

Task<bool> SendSystem::SendStarAsync(std::vector<int> sendIds, Done callback) {
    // The price is worked out before the request goes out and kept for the answer, because Hold
    // replaces the errands that it is reckoned from.
    auto apply = [this, price = StartPrice(sendIds)](const ZVRR_SendStart& answer) {
        for (const auto& [item, quantity] : price.items)
            System<ItemSystem>()->ModifyUserItem(item, quantity, QuantityChange::Less);
        // Friends sent along are in use from now on, so the next choice must ask the server who is
        // left.
        m_AvailableFriendList.reset();
        Hold(answer._DataList);
        RemindOfReturn();
    };
    return m_SendPacket.SendStarAsync(
        Ids(sendIds), Receive<ZVRR_SendStart>(apply, std::move(callback), PacketError(Purpose::Send_Star)));
}

// ---------------------------------------------------------------- coming back

Task<bool> SendSystem::SendGetRewardAsync(std::vector<int> sendIds, Claimed callback) {
    auto apply = [this, sendIds](const ZVRR_SendGetReward& answer) {
        // The errands must be gone before the marks are renewed, or their monsters would be marked
        // as sent again.
        for (int id : sendIds) m_AllDispatchDataBySendId.Remove(id);
        System<ItemSystem>()->ReceiveRewards(answer.Rewards());
        MarkMonsters();
    };
    return m_SendPacket.SendGetRewardAsync(
        Ids(sendIds),
        Receive<ZVRR_SendGetReward>(apply, std::move(callback), PacketError(Purpose::Send_Get_Reward)));
}

Task<bool> SendSystem::SendSpeedFinishAsync(SendSpeedUpCostDataModel cost, int sendId, Done callback) {
    auto apply = [this, item = cost.ItemId, sendId](const ZVRR_SendSpeedFinish& answer) {
        System<ItemSystem>()->ModifyUserItem(item, answer._SubCrystalCount, QuantityChange::Less);
        // The held errand is changed in place, so pages that share it see the return at once. The
        // earlier of the two times is taken, so one that is already back isn't given a later
        // finish.
        if (auto errand = Find(sendId))
            errand->FinishTime = std::min(errand->FinishTime, GameSetting::CurrentTime());
        RemindOfReturn();
    };
    return m_SendPacket.SendSpeedFinishAsync(
        sendId,
        Receive<ZVRR_SendSpeedFinish>(apply, std::move(callback), PacketError(Purpose::Send_Speed_Finish)));
}

Task<bool> SendSystem::SendGiveUpAsync(int sendId, Done callback) {
    auto apply = [this, sendId](const ZVRR_ReturnSpace&) {
        // Removed first, so that MarkMonsters frees its monsters and the reminder looks only at
        // errands that are still away.
        m_AllDispatchDataBySendId.Remove(sendId);
        MarkMonsters();
        RemindOfReturn();
    };
    return m_SendPacket.SendGiveUpAsync(
        sendId, Receive<ZVRR_ReturnSpace>(apply, std::move(callback), PacketError(Purpose::Send_Give_Up)));
}
