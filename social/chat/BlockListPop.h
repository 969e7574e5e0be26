// The players whose chat lines this player hides; each row lets them appear again.
#pragma once

#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"
#include "social/chat/ChatData.h"

// Keeps no list of its own: the number of rows and their contents both come from ChatSystem, so
// the two must be refreshed together through UpdatePop.
class BlockListPop : public MessagePopBase {
    PANEL(BlockListPop, MessagePopBase, field(_blockListScrollRect), field(_nobodyText), action(Close))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void OnStart() override;

private:
    // OnStart doesn't await this task, so it must check that the popup still lives before touching
    // it.
    Task<> InitializePop();
    void UpdatePop();
    void SetBlockScrollCell(ScrollCellBase& cell, DataSetEventArgs e);

    Ref<RecycleVerticalScrollRect> _blockListScrollRect;
    Ref<SceneObject> _nobodyText;
};

class ScrollCell_BlockedPlayer : public ScrollCellBase {
    PANEL(ScrollCell_BlockedPlayer, ScrollCellBase, field(_playerName), field(_serverName), action(OnUnBlock))

public:
    void SetScrollCell(const BlockListDataModel& block);

private:
    void OnUnBlock();

    Ref<UIText> _playerName, _serverName;
    // The player last given to SetScrollCell, and so the one whom OnUnBlock asks about.
    BlockListDataModel _block;
};
