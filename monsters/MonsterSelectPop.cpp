/*
 * Lets the player pick one monster from a given list and hands its id to the caller's callback.
 * ReceiveMessage keeps the Choice, FillCell draws from it by index, and a click reads the id back
 * from the cell.
 */
#include "monsters/MonsterSelectPop.h"

#include "framework/ui/UIManager.h"

Task<> MonsterSelectPop::Open(Choice choice) { co_await OpenWith<MonsterSelectPop>({std::move(choice)}); }

void MonsterSelectPop::Initialize() {
    MonsterList->DataSetEvent.Add(this, &MonsterSelectPop::FillCell);
    MonsterList->Clicked.Add(this, &MonsterSelectPop::OnClicked);
}

void MonsterSelectPop::ReceiveMessage(const ValueList& parameters) {
    _choice = parameters.at(0).As<Choice>();
    // With nobody to choose from, the pop closes without calling `chosen`.
    if (_choice.monsters.empty()) return Close();
    Title->SetText(_choice.title);
    Content->SetText(_choice.content);
    Content->SetActive(!_choice.content.empty());
    // FillCell uses the cell's index on this same list, so the count must match before the refill.
    MonsterList->totalCount = int(_choice.monsters.size());
    MonsterList->RefillCells();
}

void MonsterSelectPop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    const auto& monster = *_choice.monsters.at(size_t(e.index));
    auto& shown = dynamic_cast<ScrollCell_Monster&>(cell);
    shown.SetScrollCell(monster, monster.InBattleTeam(), false, false, false);
    // Comes after SetScrollCell, which clears the mark. At favour 10 of 10 the monster can't be
    // chosen.
    if (_choice.type == Enum_MonsterSelectType::Favor)
        shown.ImageCanSelect().SetActive(monster.FavorabilityLevel >= monster.FavorabilityLevelMax);
}

void MonsterSelectPop::OnClicked(ScrollCellBase& cell, MyButtonEventArgs) {
    auto& shown = dynamic_cast<ScrollCell_Monster&>(cell);
    // The mark itself is the rule: whatever FillCell barred is ignored here.
    if (shown.ImageCanSelect().ActiveSelf()) return;
    // Callback and id are copied, so the call needs neither the pop nor the cell.
    CloseThen([chosen = _choice.chosen, id = shown.MonsterSeqID] { chosen(id); });
}

COMPONENTS(MonsterSelectPop)
