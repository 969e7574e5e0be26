/*
 * Lets the player pick the monsters to lend from a sorted list. OnStart copies the present team
 * into SelectedList and builds CanSupportList; taps change just that copy, and ResetSupportTeam
 * redraws the places and buttons after each change. SetSupportMonsters sends the choice, so
 * closing the pop before then leaves the team as it was.
 */
#include "social/friends/SupportMonsterSetPop.h"

#include "monsters/MonsterSystem.h"
#include "shell/Services.h"
#include "social/friends/SocialSystem.h"

static SocialSystem& Social() { return *System<SocialSystem>(); }

void SupportMonsterSetPop::OnStart() {
    MonsterList->DataSetEvent.Add(this, &SupportMonsterSetPop::SupportDataSetSlot);
    MonsterList->Clicked.Add(this, &SupportMonsterSetPop::SupportClick);
    SelectedList = Social().MonsterSequences;
    ResetSupportTeam();
    // Has to follow ResetSupportTeam, which turns this button on.
    btnSet->SetInteractable(false);  // nothing has changed yet
    SetCanSupportList();
}

// The strongest come first. Of each monster of the highest rarity only the strongest may go. Friends borrow a
// copy, so whoever is away on an errand can help as well.
void SupportMonsterSetPop::SetCanSupportList() {
    constexpr int kHighestRarity = 3;
    auto monsters = System<MonsterSystem>()->GetUserMonsters();
    // Compared from left to right, greatest first. The sequence is negated so that the lower one
    // wins a tie: of 4 and 9, -4 is greater and 4 comes first.
    std::ranges::sort(monsters, std::greater(), [](auto& monster) {
        return std::tuple(monster->RarityId, monster->Level, monster->Strengthens().StrengthenCount(),
                          monster->Star, -monster->SequenceId);
    });
    std::set<int> highest;
    for (const auto& monster : monsters) {
        if (monster->RarityId > kHighestRarity) continue;
        // The list is sorted by now, so the first of a MonsterId is its strongest and insert fails
        // for the others. Lower rarities don't enter the set and may repeat.
        if (monster->RarityId == kHighestRarity && !highest.insert(monster->MonsterId).second) continue;
        // Entries are only added, which suits the single call from OnStart; a further call would
        // double them.
        CanSupportList.push_back(SocialSystem::Lent(*monster));
    }
    MonsterList->totalCount = int(CanSupportList.size());
    MonsterList->RefillCells();
}

void SupportMonsterSetPop::ResetSupportTeam() {
    // Places past the end of the choice are hidden, so after a removal the later monsters move up.
    for (size_t i = 0; i < SetList.size(); ++i) {
        SetList[i]->SetActive(i < SelectedList.size());
        if (i < SelectedList.size()) SetList[i]->SetMonsterData(SelectedList[i]);
    }
    btnSet->SetInteractable(true);
    btnAllNoSet->SetInteractable(!SelectedList.empty());
}

SupportMonsterSetPop::Monsters::iterator SupportMonsterSetPop::Selected(const SimpleMonsterData& monster) {
    // Sequence tells two monsters of the same kind apart. The iterator is good only until
    // SelectedList changes.
    return std::ranges::find(SelectedList, monster.Sequence, &SimpleMonsterData::Sequence);
}

void SupportMonsterSetPop::SupportDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e) {
    const auto& monster = CanSupportList.at(size_t(e.index));
    auto& place = dynamic_cast<ScrollCell_SimpleMonster&>(cell);
    place.SetMonsterData(monster);
    place.SwtichSelMode(Selected(monster) != SelectedList.end());
}

void SupportMonsterSetPop::SupportClick(ScrollCellBase& cell, MyButtonEventArgs e) {
    const auto& monster = CanSupportList.at(size_t(e.index));
    auto selected = Selected(monster);
    bool joins = selected == SelectedList.end();
    // With all places taken a further monster is ignored, while a chosen one can still be tapped
    // away.
    if (joins && SelectedList.size() >= SetList.size()) return;
    if (joins)
        SelectedList.push_back(monster);
    else
        SelectedList.erase(selected);
    // Only the tapped cell changes its mark, so the list needn't be refreshed.
    dynamic_cast<ScrollCell_SimpleMonster&>(cell).SwtichSelMode(joins);
    ResetSupportTeam();
}

void SupportMonsterSetPop::AllNoSetEvent() {
    SelectedList.clear();
    ResetSupportTeam();
    // Any number of visible cells may have been marked, so they are all asked for again.
    MonsterList->RefreshCells();
}

void SupportMonsterSetPop::SetSupportMonsters() {
    Social().SetSupportFriendTeam(SelectedList, [] {
        constexpr int kTitle = 584, kChanged = 954;
        // Shows the team that SocialSystem holds after the answer, not the local choice; the
        // callback captures nothing of this pop.
        GameApplication::Instance()->OpenMonstersPop(Text(kChanged), Text(kTitle), Social().MonsterSequences,
                                                     0);
    });
}

COMPONENTS(SupportMonsterSetPop)
