// Another player in a list: a friend, somebody who asks to become one, or a stranger to ask.
//
//     dynamic_cast<ScrollCell_Friend&>(cell).SetFriendData(social->MyFriendList[row],
//     Enum_FriendMode::Normal);
#pragma once

#include "account/profile/Slot_HeadIcon.h"
#include "framework/Names.h"
#include "framework/ui/ScrollCellBase.h"
#include "social/friends/FriendData.h"

// What can be done with them. In the modes Delete and FriendHelp players are chosen.
enum class Enum_FriendMode { Normal, WaitCheck, Delete, AddPlayer, FriendHelp };

class ScrollCell_Friend : public ScrollCellBase {
    PANEL(ScrollCell_Friend, ScrollCellBase, field(userAvatarSlot), field(FriendName), field(IslandName),
          field(OnlineTime), field(AvgLevel), field(GroupSupport), field(FriendSet), field(Left_Icon),
          field(Left_Mask), field(Right_Mask), field(CheckSet), field(btnOK), field(SelectSet),
          field(SelMask), field(AddPlayerSet), action(ShowSupportMonsters), action(CheckFrined_Yes),
          action(CheckFriend_No))

public:
    void SetFriendData(std::shared_ptr<FriendData> data, Enum_FriendMode mode);
    void SetSelectMask(bool bl) { SelMask->SetActive(bl); }

    std::shared_ptr<FriendData> ThisData;  // the one shown

private:
    void ShowSupportMonsters();
    void CheckFrined_Yes();
    void CheckFriend_No();

    Ref<Slot_HeadIcon> userAvatarSlot;
    Ref<UIText> FriendName, IslandName, OnlineTime, AvgLevel;
    Ref<SceneObject> GroupSupport;
    // Friends: the gift that came, dark once it is collected, and whether one was sent back.
    Ref<SceneObject> FriendSet, Left_Icon, Left_Mask, Right_Mask;
    Ref<SceneObject> CheckSet, SelectSet, SelMask, AddPlayerSet;  // the other modes
    Ref<UIButton> btnOK;
};

// Somebody who asks to become a friend, in short: for lists on other screens.
class ScrollCell_Check : public ScrollCellBase {
    PANEL(ScrollCell_Check, ScrollCellBase, field(PlayerIcon), field(PlayerName), field(IslandName),
          field(Btn_Yes), action(YesFunction), action(NoFunction))

public:
    void SetCheckData(std::shared_ptr<FriendData> data);

private:
    void YesFunction();
    void NoFunction();

    Ref<Slot_HeadIcon> PlayerIcon;
    Ref<UIText> PlayerName, IslandName;
    Ref<UIButton> Btn_Yes;
    std::shared_ptr<FriendData> _data;
};

// Where a friend goes on a mission with the player's monsters.
class ScrollCell_DispatchFriend : public ScrollCellBase {
    PANEL(ScrollCell_DispatchFriend, ScrollCellBase, field(friendName), field(selectEffect),
          field(userAvatarIcon))

public:
    void SetFriendData(const FriendData& friendData);
    void SetSelected(bool isSelected);

    int64_t userID = 0;
    bool hasSelected = false;

private:
    Ref<UIText> friendName;
    Ref<SceneObject> selectEffect;
    Ref<Slot_HeadIcon> userAvatarIcon;
};
