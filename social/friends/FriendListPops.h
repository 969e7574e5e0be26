// Lists of other players: who asks to become a friend, friends to part with, and friends on an isle.
#pragma once

#include <set>

#include "framework/ui/RecycleScrollRect.h"
#include "framework/ui/UIManager.h"
#include "shell/MessagePops.h"
#include "social/friends/FriendCells.h"

// Each request is accepted or refused in its row.
class PlayerInviteListPop : public MessagePopBase {
    PANEL(PlayerInviteListPop, MessagePopBase, field(PlayerList), field(btnAllNo), field(NOList),
          field(OverCountTip), action(AllNoEvent), action(Close))

protected:
    void OnStart() override;

private:
    void SetPlayerList();
    void TellOfNewFriend();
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

protected:
    void OnStart() override;

private:
    void SetDelModeFriendList();
    void ShowChosen();
    void FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e);
    void FriendSelClick(ScrollCellBase& cell, MyButtonEventArgs e);
    void DelSelFriends();

    Ref<UIText> FriendCount, DelText;
    Ref<RecycleVerticalScrollRect> DelFriendList;
    Ref<UIButton> btnDel;
    std::set<int64_t> SelFriendIDList;
};

class MapFriendListPop : public MessagePopBase {
    PANEL(MapFriendListPop, MessagePopBase, field(_title), field(MapFriendList), field(_nobodyText),
          field(tgGuild), action(ShowThose), action(Close))

public:
    static Task<Ref<MapFriendListPop>> Open(std::string island, ::FriendList friends) {
        return OpenWith<MapFriendListPop>({std::move(island), std::move(friends)});
    }
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    void FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e);
    // All of them, or those of the player's guild.
    Task<> ShowThose();

    Ref<UIText> _title, _nobodyText;
    Ref<RecycleVerticalScrollRect> MapFriendList;
    Ref<UIToggle> tgGuild;
    ::FriendList _friends, _shown;
};

class ScrollCell_MapFriend : public ScrollCellBase {
    PANEL(ScrollCell_MapFriend, ScrollCellBase, field(friendName), field(stageNum), field(avatarSlot))

public:
    void SetFriendData(const FriendData& data);

private:
    Ref<UIText> friendName, stageNum;
    Ref<Slot_HeadIcon> avatarSlot;
};

// A friend's picture on a map. When there is none of that name it keeps what it shows.
class Slot_MapFriend : public Component {
    PANEL(Slot_MapFriend, Component, field(FriendIcon))

public:
    void SetMapFriend(const std::string& FriendIconKey);

private:
    Ref<UIImage> FriendIcon;
};
