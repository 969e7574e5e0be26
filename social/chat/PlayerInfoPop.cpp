/*
 * Fills the popup with one player's data and lets the user block or unblock them, or copy their
 * number. ReceiveMessage keeps a copy of the data; UpdatePop takes the blocked state from
 * ChatSystem, at opening and again after SwitchBlock has succeeded.
 */
#include "social/chat/PlayerInfoPop.h"

#include "framework/platform/PlatformBridges.h"
#include "shell/Notice.h"
#include "shell/Pictures.h"
#include "shell/StageOf.h"
#include "social/chat/ChatSystem.h"

void PlayerInfoPop::ReceiveMessage(const ValueList& parameters) {
    constexpr int kServer = 2708, kStage = 2709;
    _playerInfo = parameters.at(0).As<PlayerInfoDataModel>();
    ShowPicture(_playerIcon, _playerInfo.HeadMarkId);
    _playerName->SetText(PlainText(_playerInfo.UserName));
    _serverName->SetText(Format(Text(kServer), DataText("SERVER_NAME_", _playerInfo.ServerId)));
    _stageNumber->SetText(Format(Text(kStage), StageOf(_playerInfo.GameStage)));
    _playerId->SetText(Format("ID: {0}", _playerInfo.UserId));
    _blockButton->SetActive(!_playerInfo.IsSelf());
    UpdatePop();
}

void PlayerInfoPop::UpdatePop() {
    constexpr int kBlock = 2710, kUnblock = 2711;
    _isBlocked = System<ChatSystem>()->FindInBlockList(_playerInfo.UserId, _playerInfo.ServerId);
    _blockButtonText->SetText(Text(_isBlocked ? kUnblock : kBlock));
}

Task<> PlayerInfoPop::SwitchBlock(PlayerInfoDataModel player) {
    constexpr int kShownTitle = 2716, kShown = 2717, kHiddenTitle = 2719, kHidden = 2720;
    auto chat = System<ChatSystem>();
    BlockListDataModel entry{player.UserId, player.ServerId, player.UserName};
    // Kept from before the wait, so that the notice names what was asked for even if _isBlocked
    // has changed since.
    bool unblock = _isBlocked;
    bool done = co_await (unblock ? chat->UnBlockUserAsync(entry) : chat->BlockUserAsync(entry));
    if (!done) co_return;
    ShowNotice(unblock ? kShownTitle : kHiddenTitle, unblock ? kShown : kHidden);
    // The notice comes even when the popup was closed during the wait; the button's text is
    // touched just while the popup lives.
    if (Alive()) UpdatePop();
}

void PlayerInfoPop::OnCopyId() {
    constexpr int kCopied = 1034, kIdCopied = 1035;
    ClipboardTools::CopyTextToClipboard(std::to_string(_playerInfo.UserId));
    ShowNotice(kCopied, kIdCopied);
}

COMPONENTS(PlayerInfoPop)
