// Whom the player can challenge in the arena. The page shows them side by side, the popup tells more of each.
#pragma once

#include "modes/arena/ArenaCells.h"
#include "shell/MessagePops.h"

class Slot_FindOpponent : public ScrollCell_ArenaRankBase {
    PANEL(Slot_FindOpponent, ScrollCell_ArenaRankBase, field(_buttonDare), action(OnBeginStartDare))

public:
    void InitializeSlot(const ArenaBattleEnemyDataModel& opponent);
    const Ref<UIButton>& ButtonDare() const { return _buttonDare; }

private:
    void OnBeginStartDare();
    Task<> FightPlayer();

    Ref<UIButton> _buttonDare;
    std::shared_ptr<ArenaBattleEnemyDataModel> _enemyArenaRank;
};

// All of them, and the button that brings others.
class ArenaOpponents : public Component {
    PANEL(ArenaOpponents, Component, field(_slotFindOpponents), field(_opponentsListMaskImage),
          field(_refreshListButton), field(_refreshListButtonText), action(OnBeginRefresh))

public:
    void Show();  // as the service knows them
    Task<> GetOpponentList(int refrishType);

protected:
    void OnEnable() override { StartRoutine(FollowTime()); }

private:
    Routine FollowTime();
    void ShowWhatIsLeft();
    void OnBeginRefresh();

    std::vector<Ref<Slot_FindOpponent>> _slotFindOpponents;
    Ref<SceneObject> _opponentsListMaskImage;  // lies over them once all chances are used
    Ref<UIButton> _refreshListButton;
    Ref<UIText> _refreshListButtonText;
};

class FindOpponentUIPop : public MessagePopBase {
    PANEL(FindOpponentUIPop, MessagePopBase, field(_opponents), action(Close))

protected:
    void OnStart() override;

private:
    Ref<ArenaOpponents> _opponents;
};
