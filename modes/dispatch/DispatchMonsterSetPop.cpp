/*
 * Lets the player put together the company for one errand, and holds a second popup for marking
 * monsters in a list. ReceiveMessage copies the errand's present company into _chosen and
 * selectedFriendId, and clicks change these copies while the errand itself stays as it was. After
 * a change the cells are refreshed, ShowChoice redraws the slots and CheckDispatchSetup settles
 * the confirm button and the tab. SetSend is what finally hands the choice to SendSystem. The
 * friends load separately and may come in after the popup is already in use.
 */
#include "modes/dispatch/DispatchMonsterSetPop.h"

#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"
#include "framework/ui/UIManager.h"
#include "monsters/MonsterSystem.h"
#include "shell/Notice.h"
#include "social/friends/FriendCells.h"
#include "social/friends/SocialSystem.h"

static Ref<SendSystem> Errands() { return System<SendSystem>(); }

Task<> DispatchMonsterSetPop::Open(SendSystem::Errand errand, Action0 closed) {
    co_await OpenWith<DispatchMonsterSetPop>({errand, closed});
}

void DispatchMonsterSetPop::Initialize() {
    monsterScrollRect->DataSetEvent.Add(this, &DispatchMonsterSetPop::FillMonster);
    monsterScrollRect->Clicked.Add(this, &DispatchMonsterSetPop::ClickMonster);
    friendScrollRect->DataSetEvent.Add(this, &DispatchMonsterSetPop::FillFriend);
    friendScrollRect->Clicked.Add(this, &DispatchMonsterSetPop::ClickFriend);
    for (size_t place = 0; place < monsterSlotButtons.size(); ++place)
        monsterSlotButtons[place]->onClick.Add([this, place] { MonsterSlotClicked(place); });
    // On the friend tab the slot lets the chosen friend go; from the monster tab it only leads
    // over to the friends.
    friendSlotButton->onClick.Add(
        [this] { currentToggle == ToggleType::Friend ? ChooseFriend(0) : Select(ToggleType::Friend); });
    // A toggle going off is ignored, since the one going on names the tab to show.
    for (auto [toggle, tab] :
         {std::pair(toggleMonster, ToggleType::Monster), {toggleFriend, ToggleType::Friend}})
        toggle->onValueChanged.Add([this, tab = tab](bool isOn) {
            if (isOn) Select(tab);
        });
}

void DispatchMonsterSetPop::ReceiveMessage(const ValueList& parameters) {
    auto* errand = parameters.at(0).Try<SendSystem::Errand>();
    if (!errand) return;
    dispatchData = *errand;
    closeCallback = CallbackIn(parameters, 1);
    for (size_t place = 0; place < 2; ++place) {
        ShowPicture(monsterArms.at(place), dispatchData->PictureOf(place));
        _chosen[place] = dispatchData->Monsters[place].SequenceId;
    }
    // Who isn't a friend any more can't come along.
    selectedFriendId =
        System<SocialSystem>()->IsStranger(dispatchData->FriendId) ? 0 : dispatchData->FriendId;
    // Busy monsters of the two classes stay in the list; FillMonster covers them, so the player
    // sees why they can't be picked.
    optionalMonsters = System<MonsterSystem>()->GetUserMonsters();
    std::erase_if(optionalMonsters, [this](auto& monster) {
        return monster->Arms() != dispatchData->Monsters[0].Arms &&
               monster->Arms() != dispatchData->Monsters[1].Arms;
    });
    SendSystem::StrongestFirst(optionalMonsters);
    ShowTab();
    ShowChoice();
    CheckDispatchSetup();
    // Not awaited: the monster tab is usable while the friends are still on their way.
    LoadFriends();
}

bool DispatchMonsterSetPop::IsChosen(const UserMonsterDataModel& monster) const {
    return std::ranges::count(_chosen, monster.SequenceId) > 0;
}

// Counts the ids that aren't 0: {7, 0} gives 1.
static int CountOf(const std::array<int, 2>& monsters) { return int(2 - std::ranges::count(monsters, 0)); }

// How many may go: those that other errands leave.
int DispatchMonsterSetPop::MostToGo() const {
    // This errand's own monsters are taken off the count when SendSystem already holds it, because
    // they may be placed anew. With a limit of 5, four out and two of them here, the others use 2
    // and leave 3, so two open places allow 2. If the others used 4, just 1 could go.
    int open = dispatchData->IsOpen(0) + dispatchData->IsOpen(1);
    bool held = bool(Errands()->Find(dispatchData->SendId));
    int others = Errands()->MonstersOut() - (held ? CountOf(dispatchData->SequenceIds()) : 0);
    return std::min(open, User().MaxSendRoleNum - others);
}

std::optional<size_t> DispatchMonsterSetPop::FreePlaceFor(const UserMonsterDataModel& monster) const {
    // The limit is checked before the places, so an open place of the right class is still refused
    // once the limit is reached. When both places ask for the same class, the first one is filled
    // first.
    if (CountOf(_chosen) >= MostToGo()) return {};
    for (size_t place = 0; place < 2; ++place)
        if (_chosen[place] == 0 && dispatchData->IsOpen(place) &&
            dispatchData->Monsters[place].Arms == monster.Arms())
            return place;
    return {};
}

// ---------------------------------------------------------------- what is chosen

void ShowCompany(const std::vector<Ref<ScrollCell_SimpleMonster>>& slots, Slot_HeadIcon& helper,
                 const std::array<int, 2>& sequenceIds, int64_t friendId) {
    // The ids are read with at(), so a screen must not pass more than two slots. A slot whose id
    // finds no monster is hidden, as is the helper when the friend isn't found.
    for (size_t place = 0; place < slots.size(); ++place) {
        auto monster = System<MonsterSystem>()->GetMonsterBySequenceId(sequenceIds.at(place));
        slots[place]->SetActive(bool(monster));
        if (monster) slots[place]->SetMonsterData(SimpleMonsterData(User(), *monster));
    }
    auto found = System<SocialSystem>()->Find(friendId);
    helper.SetActive(bool(found));
    if (found) helper.SetSlotAsync(*found);
}

Task<> TellWhatOpensSecondPlace(int sendId) {
    constexpr int kDispatch = 21538, kHardStage = 60505;
    // Without a table row for the errand or for its hard stage, no notice appears.
    auto errand = SelectSendProbability(sendId);
    auto stage = errand ? SelectStageInfo(errand->DifficultStage) : nullptr;
    if (stage)
        co_await ShowNotice(kDispatch, Format(Text(kHardStage), DataText("NODE_NAME_", stage->NodeId)));
}

// Empty while somebody is chosen or can be. Those who only fit the second place wait for it in any case.
std::string DispatchMonsterSetPop::WhyNobodyMayGo() const {
    constexpr int kBusy = 60506, kOnlyThisClass = 60507;
    // An empty list needs no reason here, as ShowTab has its own text for it.
    if (optionalMonsters.empty() || CountOf(_chosen) > 0) return "";
    bool fits = false;
    for (const auto& monster : optionalMonsters) {
        // The place is tested before the monster's readiness. One that fits but may not go leads
        // to the busy text; if none fits, the text names the class of the first place.
        if (!FreePlaceFor(*monster)) continue;
        if (SendSystem::MayGo(*monster)) return "";
        fits = true;
    }
    return fits ? Text(kBusy)
                : Format(Text(kOnlyThisClass),
                         MonsterSystem::GetArmsNameByArmsId(dispatchData->Monsters[0].Arms));
}

void DispatchMonsterSetPop::ShowQuestion() {
    constexpr int kWho = 21535, kFriend = 21547;
    if (currentToggle == ToggleType::Friend) return content->SetText(Text(kFriend));
    std::string why = WhyNobodyMayGo(), land = "<color=#96540A>" + dispatchData->LandName() + "</color>";
    content->SetText(why.empty() ? Format(Text(kWho), land) : why);
}

void DispatchMonsterSetPop::ShowChoice() {
    ShowQuestion();
    ShowCompany(monsterSlots, *friendSlot, _chosen, selectedFriendId);
}

// Nobody waits for a companion who can't come.
void DispatchMonsterSetPop::CheckDispatchSetup() {
    bool nobody = CountOf(_chosen) == 0, takesBack = nobody && Errands()->Find(dispatchData->SendId);
    // Something is missing while nobody is chosen, or while a free monster could still fill a
    // place. With two open places and one chosen, a ready monster of the second class keeps the
    // button off; without one, the button comes on. An errand that SendSystem already holds may
    // also be confirmed empty, which takes its monsters back.
    bool missing = nobody || std::ranges::any_of(optionalMonsters, [this](const auto& monster) {
                       return !IsChosen(*monster) && SendSystem::MayGo(*monster) && FreePlaceFor(*monster);
                   });
    confirmButton->SetInteractable(!missing || takesBack);
    // Leads the player to what is left to do: back to the monsters if a friend is chosen but a
    // place could be filled, on to the friends if the monsters are settled and no friend is
    // chosen. Otherwise the tab stays.
    if (missing && selectedFriendId) Select(ToggleType::Monster);
    if (!missing && !selectedFriendId) Select(ToggleType::Friend);
}

void DispatchMonsterSetPop::Select(ToggleType tab) {
    // Asking for the tab that is already shown does nothing, so callers needn't check first. The
    // toggle is then set without notifying, as the tab is redrawn right here.
    if (std::exchange(currentToggle, tab) == tab) return;
    (tab == ToggleType::Monster ? toggleMonster : toggleFriend)->SetIsOnWithoutNotify(true);
    ShowTab();
}

void DispatchMonsterSetPop::ShowTab() {
    constexpr int kNobody = 21549, kNoFriend = 316;
    bool monsters = currentToggle == ToggleType::Monster;
    ShowQuestion();
    monsterScrollRect->SetActive(monsters);
    friendScrollRect->SetActive(!monsters);
    bool empty = monsters ? optionalMonsters.empty() : optionalFriends.empty();
    noMonsterText->SetActive(empty);
    noMonsterText->SetText(monsters ? Format(Text(kNobody), dispatchData->LandName()) : Text(kNoFriend));
    noMonsterBackground->SetActive(empty);
    ShowPicture(noMonsterBackground, monsters ? "Pic_NoMonster" : "Pic_NoFriend");
    auto& list = monsters ? monsterScrollRect : friendScrollRect;
    // The count must be set before RefillCells, which lays out the cells by it.
    list->totalCount = int(monsters ? optionalMonsters.size() : optionalFriends.size());
    list->RefillCells();
}

// ---------------------------------------------------------------- monsters

void DispatchMonsterSetPop::FillMonster(ScrollCellBase& cell, DataSetEventArgs e) {
    // A negative index names no row; turned into size_t it would make at() throw.
    if (e.index < 0) return;
    const auto& monster = *optionalMonsters.at(size_t(e.index));
    auto& view = dynamic_cast<ScrollCell_Monster&>(cell);
    view.SetScrollCell(monster, monster.InBattleTeam(), false, false, false);
    bool chosen = IsChosen(monster);
    view.ImageSelected().SetActive(chosen);
    // Despite its name, ImageCanSelect is shown on a monster that can't be picked: one not chosen
    // that either may not go or finds no free place.
    view.ImageCanSelect().SetActive(!chosen && (!SendSystem::MayGo(monster) || !FreePlaceFor(monster)));
}

void DispatchMonsterSetPop::ClickMonster(ScrollCellBase& cell, MyButtonEventArgs e) {
    // The cover that FillMonster put on the cell serves as the refusal. A chosen monster is never
    // covered, so it can be clicked again to leave.
    if (e.index < 0 || dynamic_cast<ScrollCell_Monster&>(cell).ImageCanSelect().IsActive()) return;
    const auto& monster = *optionalMonsters.at(size_t(e.index));
    if (IsChosen(monster))
        std::ranges::replace(_chosen, monster.SequenceId, 0);
    else if (auto place = FreePlaceFor(monster))
        _chosen[*place] = monster.SequenceId;
    // All the visible cells are refreshed, not just the clicked one: filling the last place covers
    // the other monsters, and emptying one uncovers them.
    monsterScrollRect->RefreshCells();
    ShowChoice();
    CheckDispatchSetup();
}

void DispatchMonsterSetPop::MonsterSlotClicked(size_t place) {
    // A locked place explains itself and changes nothing. From the friend tab, the first click
    // just returns to the monsters; a click on the monster tab empties the place, and on an empty
    // place has no effect.
    if (!dispatchData->IsOpen(place)) return void(TellWhatOpensSecondPlace(dispatchData->SendId));
    if (currentToggle != ToggleType::Monster) return Select(ToggleType::Monster);
    if (std::exchange(_chosen.at(place), 0) == 0) return;
    monsterScrollRect->RefreshCells();
    ShowChoice();
    CheckDispatchSetup();
}

// ---------------------------------------------------------------- friends

// They may arrive late.
Task<> DispatchMonsterSetPop::LoadFriends() {
    auto friends = co_await Errands()->GetAvailableFriendListAsync();
    // The popup may have closed during the wait, so its members aren't touched before this check.
    if (!Alive()) co_return;
    optionalFriends = std::move(friends);
    // On the monster tab nothing is redrawn, because Select calls ShowTab when the player changes
    // over.
    if (currentToggle == ToggleType::Friend) ShowTab();
}

void DispatchMonsterSetPop::FillFriend(ScrollCellBase& cell, DataSetEventArgs e) {
    if (e.index < 0) return;
    auto& view = dynamic_cast<ScrollCell_DispatchFriend&>(cell);
    view.SetFriendData(*optionalFriends.at(size_t(e.index)));
    view.SetSelected(view.userID == selectedFriendId);
}

void DispatchMonsterSetPop::ClickFriend(ScrollCellBase&, MyButtonEventArgs e) {
    if (e.index < 0) return;
    int64_t id = optionalFriends.at(size_t(e.index))->UserId;
    // Clicking the chosen friend again lets them go; 0 stands for nobody.
    ChooseFriend(id == selectedFriendId ? 0 : id);
}

void DispatchMonsterSetPop::ChooseFriend(int64_t friendId) {
    selectedFriendId = friendId;
    friendScrollRect->RefreshCells();
    ShowChoice();
    CheckDispatchSetup();
}

// ---------------------------------------------------------------- done

Task<> DispatchMonsterSetPop::SetSend() {
    // Switched off before the wait, so that a second press can't send the choice twice. The popup
    // closes whatever the answer was, and places left empty are sent as 0.
    confirmButton->SetInteractable(false);
    co_await Errands()->SendSetAsync({{dispatchData->SendId, _chosen[0], _chosen[1], selectedFriendId}}, {});
    if (Alive()) Close();
}

// ---------------------------------------------------------------- marking

void DispatchMonsterDownSetPop::Initialize() {
    MonsterList->DataSetEvent.Add([this](ScrollCellBase& cell, DataSetEventArgs e) {
        if (e.index < 0) return;
        auto& view = dynamic_cast<ScrollCell_Monster&>(cell);
        const auto& monster = _monsters.at(size_t(e.index));
        // Marks are found by comparing pointers, so _marked has to hold the same objects as
        // _monsters.
        view.SetScrollCell_PageDownBattle(*monster, std::ranges::count(_marked, monster) > 0);
    });
    MonsterList->Clicked.Add([this](ScrollCellBase&, MyButtonEventArgs e) {
        const auto& monster = _monsters.at(size_t(e.index));
        // A click toggles: erase returns 0 when the monster wasn't marked, and then it is added.
        if (std::erase(_marked, monster) == 0) _marked.push_back(monster);
        MonsterList->RefreshCells();
    });
}

void DispatchMonsterDownSetPop::ReceiveMessage(const ValueList& parameters) {
    Title->SetText(parameters.at(0).As<std::string>());
    Content->SetText(parameters.at(1).As<std::string>());
    _monsters = parameters.at(2).As<std::vector<std::shared_ptr<UserMonsterDataModel>>>();
    _closed = CallbackIn(parameters, 3);
    // _closed is already set at this point, so closing at once for an empty list still passes it
    // on to CloseThen.
    if (_monsters.empty()) {
        ZVDebugMsg::CustomDebugLog("無任何可選擇資料", "red");
        return Close();
    }
    MonsterList->totalCount = int(_monsters.size());
    MonsterList->RefillCells();
}

void DispatchMonsterDownSetPop::Clear() {
    // The cells read _marked when they are filled, so they are refreshed after it is emptied.
    _marked.clear();
    MonsterList->RefreshCells();
}

COMPONENTS(DispatchMonsterSetPop, DispatchMonsterDownSetPop)
