// Whose monsters come along against a giant: those of up to two friends who haven't helped yet.
#pragma once

#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"
#include "social/friends/FriendCells.h"

class FriendHelpListPop : public MessagePopBase {
    PANEL(FriendHelpListPop, MessagePopBase, field(HelpFriendList), field(FriendPointCost),
          field(Non_Friends), action(StartCursade), action(DailyReset), action(Close))

public:
    static Task<> Open(int stageId);
    // ["Set_StageId", the stage]
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void OnStart() override;

private:
    void BuildSelectList();
    void FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e);
    void FriendSelClick(ScrollCellBase& cell, MyButtonEventArgs e);
    void ShowPoints();
    void StartCursade();
    void DailyReset() { Close(); }  // the giant leaves

    Ref<RecycleVerticalScrollRect> HelpFriendList;
    Ref<UIText> FriendPointCost;
    Ref<SceneObject> Non_Friends;
    FriendList CanHelpFriendList, SelFriendIDList;  // all, and those chosen
    int StageId = 0;
};
