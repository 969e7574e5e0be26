// Makes a monster that the player has owned their avatar. The message is ["EditUserIcon", receiver], who then
// gets
// ["UpdateUserIcon"].
#pragma once

#include "account/settings/SwitchLanguagePop.h"
#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"

class SwitchUserIconUIPop : public MessagePopBase {
    PANEL(SwitchUserIconUIPop, MessagePopBase, field(_loopScrollRectUserIcon), action(OnDetermine),
          action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    void OnStart() override;

private:
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void Choose(ScrollCellBase& cell, MyButtonEventArgs e);
    void OnDetermine();

    Ref<RecycleVerticalScrollRect> _loopScrollRectUserIcon;
    std::vector<std::string> _historysIds;  // content keys
    std::string _userHistorysId;            // the chosen one
    MessageReceiver _receiveMessage;
};
