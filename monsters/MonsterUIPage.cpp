/*
 * Lists the player's monsters for one tab and lets the player open one, or pick several to convert
 * or to take out of their teams. UpdatePage rebuilds _filteredMonsterData from the user's data,
 * and the scroll list then has FillCell draw cells by index into it, so that list and totalCount
 * have to change together. SetState switches between browsing and the two ways of picking, and
 * drops the picks. UpdatePicked refreshes the texts and buttons that depend on _picked and on the
 * bag's size.
 */
#include "monsters/MonsterUIPage.h"

#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "monsters/ExpansionBackpackPop.h"
#include "monsters/MonsterCells.h"
#include "monsters/MonsterConvertUIPop.h"
#include "monsters/MonsterSystem.h"
#include "monsters/MonsterTeamSystem.h"
#include "monsters/SortUIPop.h"
#include "monsters/detail/MonsterInfoUIPop.h"
#include "shell/InLanguage.h"
#include "shell/Notice.h"
#include "shell/Services.h"

static constexpr int kRarityN = 1;

void MonsterUIPage::Initialize() {
    _loopScrollMonster->DataSetEvent.Add(this, &MonsterUIPage::FillCell);
    _loopScrollMonster->Clicked.Add(this, &MonsterUIPage::OnCellClicked);
    // By toggle: the first takes every type, the second type 2, the third type 3. With fewer
    // toggles than types, at() throws.
    constexpr int kTypes[] = {0, 2, 3};
    for (size_t i = 0; i < std::size(kTypes); ++i)
        _toggles.at(i)->onValueChanged.Add([this, type = kTypes[i]](bool isOn) {
            // The toggle that goes off reports too; without this the page would also be built for
            // the tab that is being left.
            if (!isOn) return;
            _occupationType = type;
            // Picks for converting end with their tab. Those for leaving teams outlast it, so
            // _picked can then hold monsters that aren't listed.
            if (_state == PageState::MonsterConvert) _picked.clear();
            UpdatePage();
        });
}

void MonsterUIPage::OnStart() {
    Super::OnStart();
    SetState(PageState::General);
}

// What growing costs stands above it.
void MonsterUIPage::OnUIFocus(bool isFocus) {
    constexpr int kStars = 501;
    if (!isFocus) return;
    GameApplication::Instance()->SetPageTopBar(
        {{kMonsterExperience, false}, {kSoulGold, false}, {kStars, false}, {kDiamondBalls, true}});
}

void MonsterUIPage::UpdatePage() {
    _filteredMonsterData.clear();
    for (const auto& [id, monster] : User().UserMonsters)
        if (_occupationType == 0 || monster->MonsterData.OccupationType == _occupationType)
            _filteredMonsterData.push_back(monster);
    SortMonster(_filteredMonsterData, GameSetting::MonsterSort, GameSetting::MonsterSortType,
                GameSetting::SortPriorityInBattle);
    FilterMonsters(_filteredMonsterData, GameSetting::MonsterInBattleFilters,
                   GameSetting::MonsterRarityFilters, GameSetting::MonsterClassFilters);
    _loopScrollMonster->totalCount = int(_filteredMonsterData.size());
    _loopScrollMonster->RefillCells();
    _sortButtonHighlightObject->SetActive(MonstersAreFiltered());
    // A tab that is empty without any filter at work doesn't show this note.
    _noMonsterAfterSortGroupObject->SetActive(_filteredMonsterData.empty() && MonstersAreFiltered());
    // Counts the listed monsters of that rarity, even those that Pick would refuse or that are
    // picked already. OnSelectAllN turns the button off, and the next UpdatePage decides anew.
    _buttonSelectAllN->SetInteractable(
        std::ranges::count(_filteredMonsterData, kRarityN, &UserMonsterDataModel::RarityId) > 0);
    UpdatePicked();
}

void MonsterUIPage::FillCell(ScrollCellBase& listCell, DataSetEventArgs e) {
    auto& cell = dynamic_cast<ScrollCell_Monster&>(listCell);
    const Monster& monster = _filteredMonsterData.at(size_t(e.index));
    bool picked = IsPicked(monster);
    if (_state == PageState::MonsterDown) {
        // A picked monster already looks as if it had left its teams, though nothing changes
        // before OnConfirmDown.
        cell.SetScrollCell_PageDownBattle(*monster, monster->InBattleTeam() && !picked);
        if (picked) cell.ImageInBattle().SetActive(false);
    } else {
        cell.SetScrollCell(*monster, IsNeeded(*monster), _state == PageState::MonsterConvert, picked, false);
    }
}

void MonsterUIPage::OnCellClicked(ScrollCellBase&, MyButtonEventArgs e) {
    Monster monster = _filteredMonsterData.at(size_t(e.index));
    if (_state == PageState::General) return OpenMonster(monster);
    Pick(monster);
    _loopScrollMonster->RefreshCells();
    UpdatePicked();
}

void MonsterUIPage::OpenMonster(const Monster& monster) {
    // ReceiveMessage finds the monster by this id after a rebuild, when its old index may be
    // wrong.
    _sequenceId = monster->SequenceId;
    MonsterInfoUIPop::Receiver receiver = [self = Ref<MonsterUIPage>(this)](const ValueList& message) {
        if (self) self->ReceiveMessage(message);
    };
    OpenWith<MonsterInfoUIPop>({"MonsterData", monster, receiver});
}

// A monster that has grown may stand elsewhere in the order.
void MonsterUIPage::ReceiveMessage(const ValueList& parameters) {
    auto* tag = parameters.at(0).Try<std::string>();
    if (!tag) return;
    // Only redraws the cells in place; the other message rebuilds the list and may scroll.
    if (*tag == "Refresh") _loopScrollMonster->RefreshCells();
    if (*tag != "UpdatePageMonster") return;
    UpdatePage();
    auto place = std::ranges::find(_filteredMonsterData, _sequenceId,
                                   [](const auto& monster) { return monster->SequenceId; });
    // There is no scrolling to the first entry, nor to a monster that the tab or the filters now
    // leave out.
    if (place != _filteredMonsterData.begin() && place != _filteredMonsterData.end())
        _loopScrollMonster->ScrollToCell(int(place - _filteredMonsterData.begin()));
}

void MonsterUIPage::OpenSortPop() {
    UIManager::Instance()->OpenPopAsync<SortUIPop>([self = Ref<MonsterUIPage>(this)](SortUIPop& pop) {
        // SortUIPop stores its choices in GameSetting before it calls back, so UpdatePage already
        // works with the new ones.
        pop.InitFromUiPages([self] {
            if (self) self->UpdatePage();
        });
    });
}

void MonsterUIPage::OpenExpansionBackpackPop() {
    ExpansionBackpackPop::Open([self = Ref<MonsterUIPage>(this)] {
        if (self) self->UpdatePicked();
    });
}

// ---------------------------------------------------------------- picking

void MonsterUIPage::SetState(PageState state) {
    _state = state;
    _picked.clear();
    // The state's value is the index into _controls: General 0, MonsterConvert 1, MonsterDown 2. A
    // new state needs its object at the matching place.
    for (size_t i = 0; i < _controls.size(); ++i) _controls[i]->SetActive(i == size_t(state));
    UpdatePage();
}

// Who leaves its teams is picked once; who leaves for good may still stay.
void MonsterUIPage::Pick(const Monster& monster) {
    bool leavesTeams = _state == PageState::MonsterDown;
    // The || belongs to the last branch alone: leaving teams refuses monsters that are in none,
    // converting refuses favourites and those that are needed.
    if (leavesTeams ? !monster->InBattleTeam() : monster->MyFavourite || IsNeeded(*monster)) return;
    if (!IsPicked(monster))
        _picked.push_back(monster);
    else if (!leavesTeams)
        std::erase(_picked, monster);
}

// While converting, Pick would drop a monster that is picked already, so those are skipped.
// Favourites and needed ones are still refused by Pick.
void MonsterUIPage::OnSelectAllN() {
    for (const Monster& monster : _filteredMonsterData)
        if (monster->RarityId == kRarityN && !IsPicked(monster)) Pick(monster);
    _loopScrollMonster->RefreshCells();
    UpdatePicked();
    _buttonSelectAllN->SetInteractable(false);
}

void MonsterUIPage::UpdatePicked() {
    const UserDataModel& user = User();
    _textBagQuantity->SetText(Format("{0}/{1}", user.UserMonsters.Count(), user.MonsterBagSize));
    _buttonBagQuantityAdd->SetActive(user.MonsterBagSize < SelectMonsterBackpackExpansionQuantityMax());
    // The bag can be enlarged only while browsing; once its size reaches the maximum the button is
    // hidden altogether.
    _buttonBagQuantityAdd->SetInteractable(_state == PageState::General);
    _textSelectMonsterCount->SetText(SelectedCountsText());
    _buttonConfirmConvert->SetInteractable(!_picked.empty());
    _buttonConfirmDown->SetInteractable(!_picked.empty());
}

std::string MonsterUIPage::SelectedCountsText() const {
    constexpr int kChosen = 1251;
    // Two picked R give "R   2" inside the tag with #FFDC60. A count of zero stays plain, and so
    // does N, whose color is empty.
    auto count = [this](int rarity, std::string_view name, std::string_view color) {
        auto number =
            std::ranges::count_if(_picked, [=](auto& monster) { return monster->RarityId == rarity; });
        std::string text = Format("{0}   {1}", name, number);
        return number > 0 && !color.empty() ? Format("<color={0}>{1}</color>", color, text) : text;
    };
    return Text(kChosen) + InLanguage("：", ": ", "：") +
           Format("{0} /{1} /{2} ", count(1, "N", ""), count(2, "R", "#FFDC60"), count(3, "UR", "#EB476F"));
}

void MonsterUIPage::OnConfirmConvert() {
    MonsterConvertUIPop::Open(_picked, [self = Ref<MonsterUIPage>(this)] {
        if (self) self->SetState(PageState::General);
    });
}

// Whoever was picked leaves all five teams; teams that can't be saved stay as they are, and so do the picks.
Task<> MonsterUIPage::OnConfirmDown() {
    constexpr int kTitle = 624, kHaveRoom = 2901, kTeam = 2902;
    // A copy: places are removed from it while the loop below walks the user's own teams, so no
    // container changes under its iterator, and the user's teams stay untouched until the server
    // agrees.
    auto teams = User().UserMosterTeams;
    std::string changed;
    for (size_t i = 0; i < teams.size(); ++i) {
        for (const auto& [place, sequenceId] : User().UserMosterTeams[i])
            if (std::ranges::count(_picked, sequenceId, [](auto& monster) { return monster->SequenceId; }))
                teams[i].Remove(place);
        // Equal counts mean that nobody left this team, so it is neither named in the notice nor
        // altered.
        if (teams[i].Count() == User().UserMosterTeams[i].Count()) continue;
        changed += (changed.empty() ? "" : InLanguage("、", ", ", "、")) + Format(Text(kTeam), i + 1);
    }
    // Keeps a second tap from sending the teams again while the answer is awaited.
    _buttonConfirmDown->SetInteractable(false);
    bool saved = false;
    // The teams and picks are copied, so the data is updated even if the page closes meanwhile.
    // saved is a reference into this coroutine, so apply must run before the coroutine ends.
    auto apply = [&saved, teams, picked = _picked](int errorCode) {
        if (errorCode != 0) return;
        saved = true;
        User().UserMosterTeams = teams;
        User().BattlePowerIsDirty = true;
        // Each monster is told as well, with teams counted from 1, whereas the vector counts from
        // 0.
        for (const Monster& monster : picked)
            for (int team = 1; team <= int(teams.size()); ++team) monster->RemoveMonsterBattle(team);
    };
    co_await System<MonsterTeamSystem>()->SendMonsterTeamModifyPacket(teams, apply);
    // The page may have been destroyed during the wait; from here on its members are used.
    if (!Alive()) co_return;
    // The picks are still there, so this enables the confirm button again for another try.
    if (!saved) co_return UpdatePicked();
    SetState(PageState::General);
    ShowNotice(kTitle, Format(Text(kHaveRoom), changed));
}

void MonsterUIPage::Close() { UIManager::Instance()->CloseUI(*this, true); }

COMPONENTS(MonsterUIPage)
