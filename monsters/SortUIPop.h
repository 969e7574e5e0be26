// How the player's monsters are ordered and which of them are listed. Whoever opens it is told when the
// choices have been stored:
//     UIManager::Instance()->OpenPopAsync<SortUIPop>([](SortUIPop& pop) { pop.InitFromUiPages(refresh); });
#pragma once

#include "economy/items/FlagToggles.h"
#include "shell/MessagePops.h"

class SortUIPop : public MessagePopBase {
    PANEL(SortUIPop, MessagePopBase, field(sortToggles), field(sortOrderToggle),
          field(priorityInBattleSortToggle), field(inBattleToggleGroup), field(rarityToggleGroup),
          field(classToggleGroup), action(OnResetButtonClicked), action(OnDetermine), action(Close))

public:
    void InitFromUiPages(Action0 callback) { _callback = std::move(callback); }

protected:
    void Initialize() override;

private:
    void OnToggleSort(size_t toggle);
    void OnResetButtonClicked();
    void OnDetermine();

    std::vector<Ref<UIToggle>> sortToggles;  // level, stars, steps, time
    Ref<UIToggle> sortOrderToggle;           // on: from low to high
    Ref<UIToggle> priorityInBattleSortToggle;
    Ref<FlagToggles> inBattleToggleGroup, rarityToggleGroup, classToggleGroup;
    GameSetting::Sort _sort = GameSetting::Sort::Level;
    GameSetting::Sort _lastSort = _sort;  // the one that the direction was chosen for
    Action0 _callback;
};
