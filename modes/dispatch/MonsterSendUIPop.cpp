/*
 * Shows the table of errands page by page and acts on many of them with one request. The rows come
 * from the table once at the start, while states and monsters come from SendSystem's held errands,
 * so SetDataSlot can redraw without asking the server. UpdatePage fetches the list first and then
 * redraws. Collecting and starting end in UpdatePage, whereas choosing for all and raising the
 * limit redraw from what is held.
 */
#include "modes/dispatch/MonsterSendUIPop.h"

#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "shell/Notice.h"
#include "social/friends/SocialSystem.h"

static Ref<SendSystem> Errands() { return System<SendSystem>(); }

void MonsterSendUIPop::OnStart() {
    MessagePopBase::OnStart();
    mSendProbabilityDataList = SelectAllSendProbability();
    UpdatePage();
    // The first update isn't awaited, so FollowTime works on whatever errands are held by then.
    Repeat(this, &MonsterSendUIPop::FollowTime, 1, 1);
}

Task<> MonsterSendUIPop::UpdatePage() {
    co_await Errands()->SendGetListAsync();
    if (!Alive()) co_return;
    SetDataSlot();
    CheckFriends();
}

// Who isn't a friend any more won't help either.
void MonsterSendUIPop::CheckFriends() {
    // The choices are gathered first and sent afterwards, since sending changes the very map that
    // is walked here. Each keeps its two monsters and names no friend, which takes the friend off.
    // Errands under way are left as they are.
    std::vector<ZVSendSetList> alone;
    for (const auto& [id, errand] : Errands()->Errands())
        if (errand->CurrentState() == DispatchDataModel::State::Preparing && errand->FriendId > 0 &&
            !System<SocialSystem>()->Find(errand->FriendId))
            alone.push_back({id, errand->Monsters[0].SequenceId, errand->Monsters[1].SequenceId});
    if (!alone.empty()) Errands()->SendSetAsync(alone, {});
}

// What is under way comes back while the list is open.
void MonsterSendUIPop::FollowTime() {
    // An errand comes back by the clock alone, without an answer from the server, so states have
    // to be read again and again. Hidden slots have no row behind them and are passed over.
    for (auto& slot : _slotMonsterSends)
        if (slot->IsActive()) slot->ShowStatus();
    _buttonOneClickItemGet->SetInteractable(!ErrandsIn(DispatchDataModel::State::Finished).empty());
}

void MonsterSendUIPop::SetDataSlot() {
    constexpr int kOut = 21002;
    for (int i = 0; i < kOnAPage; ++i) {
        // On page 2 the third slot shows row 2 * 4 + 2 = 10. On the last page, rows past the end
        // hide their slots.
        size_t row = size_t(pageindex * kOnAPage + i);
        auto& slot = *_slotMonsterSends.at(size_t(i));
        slot.SetActive(row < mSendProbabilityDataList.size());
        if (slot.IsActive()) slot.Initialize(mSendProbabilityDataList[row], *this);
    }
    _textNumber->SetText(Text(kOut) + Format("{0}/{1}", Errands()->MonstersOut(), User().MaxSendRoleNum));
    _buttonAddSend->SetActive(User().MaxSendRoleNum < SelectSendLimitMax());
    _buttonLeft->SetActive(pageindex > 0);
    _buttonRight->SetActive(pageindex + 1 < Pages());
    for (int i = 0; i < int(Dots.size()); ++i) {
        Dots[size_t(i)]->SetActive(i < Pages());
        Dots[size_t(i)]->SetColor(i == pageindex ? nowColor : dotColor);
    }
    _buttonOneClickItemGet->SetInteractable(!ErrandsIn(DispatchDataModel::State::Finished).empty());
    _buttonOneClickStart->SetInteractable(!ErrandsIn(DispatchDataModel::State::Preparing).empty());
}

void MonsterSendUIPop::Turn(int pages) {
    // Kept within the pages there are. The inner max gives 0 for an empty table, where clamp would
    // otherwise get an upper bound below the lower one.
    pageindex = std::clamp(pageindex + pages, 0, std::max(Pages() - 1, 0));
    SetDataSlot();
}

std::vector<int> MonsterSendUIPop::ErrandsIn(DispatchDataModel::State state) const {
    std::vector<int> ids;
    for (const auto& [id, errand] : Errands()->Errands())
        if (errand->CurrentState() == state) ids.push_back(id);
    return ids;
}

// ---------------------------------------------------------------- all at once

Task<> MonsterSendUIPop::OnOneClickSet() {
    auto helpers = co_await Errands()->GetAvailableFriendListAsync();
    auto choices = ChooseForAll(mSendProbabilityDataList, helpers);
    if (choices.empty()) {
        // Partners stay at home unless the player sends them, so it can't say that nobody could go.
        constexpr int kErrands = 21538, kFull = 60501, kNobodyElse = 60508;
        bool full = Errands()->MonstersOut() >= User().MaxSendRoleNum;
        co_return void(ShowNotice(kErrands, full ? kFull : kNobodyElse));
    }
    int highest = 0;
    // Choices without a monster don't count, so the page turns to the farthest errand that
    // somebody really goes on.
    for (const auto& choice : choices)
        if (choice._MonsterSequence1 || choice._MonsterSequence2) highest = std::max(highest, choice._SendId);
    int error = 0;
    co_await Errands()->SendSetAsync(choices, [&](int errorCode) { error = errorCode; });
    // After an error the old page stays. SendSetAsync has fetched the list again by now, so a
    // redraw from what is held is enough.
    if (error != 0 || !Alive()) co_return;
    auto row = std::ranges::find(mSendProbabilityDataList, highest, &SendProbabilityDataModel::SendId);
    // Row 9 lies on page 9 / 4 = 2. If nobody was chosen, highest is still 0, and without a row
    // for it the page stays.
    if (row != mSendProbabilityDataList.end())
        pageindex = int(row - mSendProbabilityDataList.begin()) / kOnAPage;
    SetDataSlot();
}

Task<> MonsterSendUIPop::OnOneClickItemGet() {
    constexpr int kBack = 21010;
    auto finished = ErrandsIn(DispatchDataModel::State::Finished);
    if (finished.empty()) co_return;
    std::vector<ZVItemList> found;
    co_await Errands()->SendGetRewardAsync(finished, [&](int, const auto& answer) {
        // One answer covers all the errands asked for, so found is assigned once and not added to.
        if (answer) found = answer->_ItemList;
    });
    // The page is brought up to date behind the message, without waiting for it. The finds are
    // shown even if the page has been closed meanwhile, because they have been received.
    if (Alive()) UpdatePage();
    if (!found.empty()) co_await ShowReceived(found, HowMuchWasFound(found.size()), kBack);
}

void MonsterSendUIPop::OnOneClickStart() {
    auto ready = ErrandsIn(DispatchDataModel::State::Preparing);
    if (ready.empty()) return;
    AskAndStart(ready, [self = Ref<MonsterSendUIPop>(this)] {
        if (self) self->UpdatePage();
    });
}

void MonsterSendUIPop::OpenAddSendPop() {
    constexpr int kTitle = 21519, kPay = 21520, kShort = 853, kTooLittle = 1329;
    // Costs are kept by the limit to be reached: with a limit of 6 the cost for 7 is looked up.
    // Without such a row there is nothing to buy.
    auto cost = SelectSendLimitCost(User().MaxSendRoleNum + 1);
    if (!cost) return;
    // Runs only once the player agrees, so what is owned is counted at that moment and not when
    // the question opens. The page may be gone by the time of the answer, hence the check of self.
    auto pay = [cost, self = Ref<MonsterSendUIPop>(this)] {
        if (System<ItemSystem>()->GetOwnItemCount(cost->ItemId) < cost->Quantity)
            return void(ShowNotice(kShort, kTooLittle));
        Errands()->SendLimitUpAsync(*cost, [self](int errorCode) {
            if (errorCode == 0 && self) self->SetDataSlot();
        });
    };
    AskToConfirm(kTitle, Format(Text(kPay), cost->Quantity), pay);
}

COMPONENTS(MonsterSendUIPop)
