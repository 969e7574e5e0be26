// Lists of other players: who asks to become a friend, friends to part with, and friends on an isle.
#pragma once

#include <set>

#include "shell/MessagePops.h"
#include "framework/ui/RecycleScrollRect.h"
#include "social/friends/FriendCells.h"

// Each request is accepted or refused in its row.
class PlayerInviteListPop : public MessagePopBase {
    PANEL(PlayerInviteListPop, MessagePopBase, field(PlayerList), field(btnAllNo), field(NOList),
          field(OverCountTip), action(AllNoEvent), action(Close))

public:
    void ReceiveMessage(const ValueList&) override {}

protected:
    void OnStart() override;
    void Close() override { CloseThen({}); }

private:
    void SetPlayerList();
    void PopAndResetPop();
    void FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e);
    void AllNoEvent();

    Ref<RecycleVerticalScrollRect> PlayerList;
    Ref<UIButton> btnAllNo;
    Ref<SceneObject> NOList, OverCountTip;
};

// Friends are chosen, and then parted with together.
class FriendDelModePop : public MessagePopBase {
    PANEL(FriendDelModePop, MessagePopBase, field(FriendCount), field(DelFriendList), field(DelText),
          field(btnDel), action(DelSelFriends), action(Close))

public:
    void ReceiveMessage(const ValueList&) override {}

protected:
    void OnStart() override;
    void Close() override { CloseThen({}); }

private:
    void SetDelModeFriendList();
    void ShowChosen();
    void FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e);
    void FriendSelClick(ScrollCellBase& cell, MyButtonEventArgs e);
    void DelSelFriends();
    void AgreeDelFriends();

    Ref<UIText> FriendCount, DelText;
    Ref<RecycleVerticalScrollRect> DelFriendList;
    Ref<UIButton> btnDel;
    std::set<std::shared_ptr<FriendData>> SelFriendIDList;
};

// The message is [anything, FriendList].
class MapFriendListPop : public MessagePopBase {
    PANEL(MapFriendListPop, MessagePopBase, field(MapFriendList), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    void Close() override { CloseThen({}); }

private:
    void FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e);

    Ref<RecycleVerticalScrollRect> MapFriendList;
    ::FriendList _friends;
};

class ScrollCell_MapFriend : public ScrollCellBase {
    PANEL(ScrollCell_MapFriend, ScrollCellBase, field(friendName), field(stageNum), field(avatarSlot))

public:
    void SetFriendData(const FriendData& data);

private:
    Ref<UIText> friendName, stageNum;
    Ref<Slot_HeadIcon> avatarSlot;
};
