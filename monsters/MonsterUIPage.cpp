#include "monsters/MonsterUIPage.h"

#include "shell/Notice.h"
#include "shell/Services.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "monsters/MonsterCells.h"
#include "monsters/MonsterSystem.h"
#include "monsters/SortUIPop.h"
#include "monsters/detail/MonsterInfoUIPop.h"

void MonsterUIPage::Initialize() {
    _loopScrollMonster->DataSetEvent.Add(this, &MonsterUIPage::FillCell);
    _loopScrollMonster->Clicked.Add(this, &MonsterUIPage::OpenMonster);
    constexpr int kTypes[] = {0, 2, 3};
    for (size_t i = 0; i < std::size(kTypes); ++i)
        _toggles.at(i)->onValueChanged.Add([this, type = kTypes[i]](bool isOn) {
            if (!isOn) return;
            _occupationType = type;
            UpdatePage();
        });
}

void MonsterUIPage::OnStart() {
    Super::OnStart();
    UpdatePage();
}

// Takes its place in the home page's menu, with what growing costs above it.
void MonsterUIPage::OnUIFocus(bool isFocus) {
    constexpr int kStars = 501;
    if (!isFocus) return;
    if (auto home = UIManager::Instance()->GetSceneUI<MainMainPage>()) home->SwitchToMonster();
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
    _noMonsterAfterSortGroupObject->SetActive(_filteredMonsterData.empty() && MonstersAreFiltered());
    _textBagQuantity->SetText(Format("{0}/{1}", User().UserMonsters.Count(), User().MonsterBagSize));
}

void MonsterUIPage::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    const UserMonsterDataModel& monster = *_filteredMonsterData.at(size_t(e.index));
    dynamic_cast<ScrollCell_Monster&>(cell).SetScrollCell(
        monster, monster.InBattleTeam() || monster.IsArenaDefBattle, false, false, false);
}

void MonsterUIPage::OpenMonster(ScrollCellBase&, MyButtonEventArgs e) {
    auto monster = _filteredMonsterData.at(size_t(e.index));
    _sequenceId = monster->SequenceId;
    MonsterInfoUIPop::Receiver receiver = [self = Ref<MonsterUIPage>(this)](const ValueList& message) {
        if (self) self->ReceiveMessage(message);
    };
    UIManager::Instance()->OpenPopAsync<MonsterInfoUIPop>([=](MonsterInfoUIPop& pop) {
        pop.ReceiveMessage({"MonsterData", monster, receiver});
    });
}

// A monster that has grown may stand elsewhere in the order.
void MonsterUIPage::ReceiveMessage(const ValueList& parameters) {
    auto* tag = parameters.at(0).Try<std::string>();
    if (!tag) return;
    if (*tag == "Refresh") _loopScrollMonster->RefreshCells();
    if (*tag != "UpdatePageMonster") return;
    UpdatePage();
    auto place = std::ranges::find(_filteredMonsterData, _sequenceId,
                                   [](const auto& monster) { return monster->SequenceId; });
    if (place != _filteredMonsterData.begin() && place != _filteredMonsterData.end())
        _loopScrollMonster->ScrollToCell(int(place - _filteredMonsterData.begin()));
}

void MonsterUIPage::OpenSortPop() {
    UIManager::Instance()->OpenPopAsync<SortUIPop>([self = Ref<MonsterUIPage>(this)](SortUIPop& pop) {
        pop.InitFromUiPages([self] {
            if (self) self->UpdatePage();
        });
    });
}

void MonsterUIPage::ShowLocked() { ::ShowLocked(); }
void MonsterUIPage::Close() { UIManager::Instance()->CloseUI(*this, true); }

COMPONENTS(MonsterUIPage)
