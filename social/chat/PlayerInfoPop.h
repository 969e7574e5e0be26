// What everybody may know of a player, and whether their chat lines are hidden.
//
//     PlayerInfoPop::Open(line);
#pragma once

#include "framework/ui/UIManager.h"
#include "shell/MessagePops.h"
#include "social/chat/ChatData.h"

// Holds a copy of the player it was opened for, and the buttons that act on that copy. SwitchBlock
// takes the player by value, since its task may outlast the popup.
class PlayerInfoPop : public MessagePopBase {
    PANEL(PlayerInfoPop, MessagePopBase, field(_playerIcon), field(_playerName), field(_serverName),
          field(_stageNumber), field(_playerId), field(_blockButton), field(_blockButtonText),
          action(OnBlock), action(OnCopyId), action(Close))

public:
    static Task<Ref<PlayerInfoPop>> Open(const PlayerInfoDataModel& player) {
        return OpenWith<PlayerInfoPop>({player});
    }
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void UpdatePop();
    void OnBlock() { SwitchBlock(_playerInfo); }
    Task<> SwitchBlock(PlayerInfoDataModel player);
    void OnCopyId();

    Ref<UIImage> _playerIcon;
    Ref<UIText> _playerName, _serverName, _stageNumber, _playerId, _blockButtonText;
    Ref<UIButton> _blockButton;
    PlayerInfoDataModel _playerInfo;
    // As UpdatePop last found it. SwitchBlock goes by this, so it has to match the button's text.
    bool _isBlocked = false;
};
