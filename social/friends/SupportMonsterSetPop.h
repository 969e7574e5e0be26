// The player chooses up to five monsters that friends may borrow.
#pragma once

#include "framework/ui/RecycleScrollRect.h"
#include "monsters/MonsterCells.h"
#include "shell/MessagePops.h"

// Holds the player's choice apart from the team in SocialSystem until it is sent. The scroll list
// offers CanSupportList by index, and SelectedList fills the places in the order of choosing.
class SupportMonsterSetPop : public MessagePopBase {
    PANEL(SupportMonsterSetPop, MessagePopBase, field(SetList), field(MonsterList), field(btnSet),
          field(btnAllNoSet), action(SetSupportMonsters), action(AllNoSetEvent), action(Close))

protected:
    void OnStart() override;

private:
    using Monsters = std::vector<SimpleMonsterData>;
    void SetCanSupportList();
    void ResetSupportTeam();
    Monsters::iterator Selected(const SimpleMonsterData& monster);
    void SupportDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e);
    void SupportClick(ScrollCellBase& cell, MyButtonEventArgs e);
    void AllNoSetEvent();
    void SetSupportMonsters();

    // Their number is also the limit on how many can be chosen.
    std::vector<Ref<ScrollCell_SimpleMonster>> SetList;  // the places
    Ref<RecycleVerticalScrollRect> MonsterList;
    Ref<UIButton> btnSet, btnAllNoSet;
    // CanSupportList must keep its order while the pop is open, since cells refer to it by index.
    Monsters CanSupportList, SelectedList;
};
