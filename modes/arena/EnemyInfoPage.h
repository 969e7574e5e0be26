// Whom the player will meet in the arena: all monsters of the opponent, and how full its team is.
#pragma once

#include "battle/screens/BattleWidgets.h"
#include "framework/ui/RecycleScrollRect.h"
#include "framework/ui/UIBase.h"
#include "monsters/MonsterLists.h"

class EnemyInfoPage : public UIPageBase {
    PANEL(EnemyInfoPage, UIPageBase, field(_slotEnemyCountInfo), field(_textSelectedMonsterQuantity),
          field(_textSelectedSpecialOccupationQuantity), field(_textSelectedMainBattleQuantity),
          field(_RecycleScrollMonster), field(_toggles), action(OnClose))

protected:
    void Initialize() override;
    void OnStart() override;

private:
    void SetRecycleScrollEnemy();
    void SetTextMonsterQuantity();
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OnClose();

    Ref<Slot_OccupationCount> _slotEnemyCountInfo;
    Ref<UIText> _textSelectedMonsterQuantity, _textSelectedSpecialOccupationQuantity,
        _textSelectedMainBattleQuantity;
    Ref<RecycleScrollRect> _RecycleScrollMonster;
    std::vector<Ref<ZVToggle>>
        _toggles;  // general, special, partners; each shows the whole list from its top
    MonsterList _enemyMonsters;
};
