// What the arena's places earn, every day and at the end of the season.
#pragma once

#include "data/tables/Modes.h"
#include "economy/items/ItemWidgets.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"

class ArenaRewardUIPop : public MessagePopBase {
    PANEL(ArenaRewardUIPop, MessagePopBase, field(_textSeasonTime), field(_slotUserReward),
          field(_toggleDailyReward), field(_toggleSeasonReward), field(_scrollCellRewad),
          action(ShowOwnReward), action(Close))

protected:
    void Initialize() override;
    void OnStart() override;

private:
    void SetArenaData();
    void SwitchReward();
    void SetUserReward();
    void ShowOwnReward();
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OnClicked(ScrollCellBase& cell, MyButtonEventArgs e);

    Ref<UIText> _textSeasonTime;
    Ref<ScrollCell_Reward> _slotUserReward;  // what the player's own place earns
    Ref<ZVToggle> _toggleDailyReward, _toggleSeasonReward;
    Ref<RecycleScrollRect> _scrollCellRewad;
    std::vector<ArenaRewardDataModel> _arenaRewards, _shown;  // of the season, and of the open tab
    std::optional<ArenaRewardDataModel> _ownReward;
};
