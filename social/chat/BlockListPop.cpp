/*
 * Shows the blocked players from ChatSystem's list and unblocks one after a confirmation. Opening
 * fetches the list, then UpdatePop sets the row count and the scroll rect asks SetBlockScrollCell
 * for the contents. Unblocking changes nothing here directly: the rows are read again when the
 * popup regains focus.
 */
#include "social/chat/BlockListPop.h"

#include "shell/Notice.h"
#include "social/chat/ChatSystem.h"

void BlockListPop::OnStart() {
    MessagePopBase::OnStart();
    _blockListScrollRect->DataSetEvent.Add(this, &BlockListPop::SetBlockScrollCell);
    InitializePop();
}

Task<> BlockListPop::InitializePop() {
    co_await System<ChatSystem>()->UpdateBlacklistAsync();
    // The popup may have been closed while the answer was awaited.
    if (Alive()) UpdatePop();
}

// A row has gone when its message closes.
void BlockListPop::OnUIFocus(bool isFocus) {
    if (isFocus) UpdatePop();
}

void BlockListPop::UpdatePop() {
    size_t count = System<ChatSystem>()->BlockList().size();
    // An empty list shows the note instead of rows.
    _nobodyText->SetActive(count == 0);
    _blockListScrollRect->ShowRows(int(count));
}

void BlockListPop::SetBlockScrollCell(ScrollCellBase& cell, DataSetEventArgs e) {
    dynamic_cast<ScrollCell_BlockedPlayer&>(cell).SetScrollCell(
        System<ChatSystem>()->BlockList().at(size_t(e.index)));
}

// ---------------------------------------------------------------- a row

void ScrollCell_BlockedPlayer::SetScrollCell(const BlockListDataModel& block) {
    _block = block;
    _playerName->SetText(PlainText(block.UserName));
    _serverName->SetText(DataText("SERVER_NAME_", block.ServerId));
}

static Task<> Unblock(BlockListDataModel block) {
    constexpr int kTitle = 2716, kShownAgain = 2717;
    // The notice appears only if the unblocking succeeded.
    if (co_await System<ChatSystem>()->UnBlockUserAsync(block)) ShowNotice(kTitle, kShownAgain);
}

void ScrollCell_BlockedPlayer::OnUnBlock() {
    constexpr int kTitle = 2714, kSure = 2715, kConfirm = 9903;
    // The callback takes its own copy of the player, since this cell may be given another one
    // before the question is answered.
    GameApplication::Instance()->OpenOKCancelPop(Text(kSure), Text(kTitle), Text(kConfirm),
                                                 [block = _block] { Unblock(block); });
}

COMPONENTS(BlockListPop, ScrollCell_BlockedPlayer)
