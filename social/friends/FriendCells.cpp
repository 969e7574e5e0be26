/*
 * Fills the cells that show another player, and passes answers to friend requests on to
 * SocialSystem. A cell that can answer keeps the data it was last given, and its buttons act on
 * that. HasRoom is asked both when a cell is filled, to enable the yes button, and in Answer at
 * the click.
 */
#include "social/friends/FriendCells.h"

#include "engine/core/Format.h"
#include "shell/StageOf.h"
#include "social/friends/SocialSystem.h"

static Ref<SocialSystem> Social() { return System<SocialSystem>(); }
static bool HasRoom() { return Social()->MyFriendList.size() < SocialSystem::kMostFriends; }
// To who asks to become a friend.
static void Answer(const std::shared_ptr<FriendData>& data, bool isWelcome) {
    // A no goes through even with a full list; a yes is dropped then, also when the button was
    // enabled while there was room.
    if (!isWelcome || HasRoom()) Social()->CheckPlayerInviteRequest(data, isWelcome);
}

void ScrollCell_Friend::SetFriendData(std::shared_ptr<FriendData> data, Enum_FriendMode mode) {
    using enum Enum_FriendMode;
    constexpr int kStage = 1757;
    ThisData = data;
    userAvatarSlot->SetSlotAsync(*data);
    FriendName->SetText(PlainText(data->Name));
    IslandName->SetText(Format(Text(kStage), StageOf(data->GameStage)));
    OnlineTime->SetText(GameApplication::TicksToOnlineTime(data->TimeTicks));
    AvgLevel->SetText(Format("Lv.{0}", data->AvgLevel));
    GroupSupport->SetActive(!data->SupportMonsters.empty() && mode != Delete);

    FriendSet->SetActive(mode == Normal);
    // Status 1 gives the icon alone, 2 the icon with its mask, 0 neither.
    Left_Icon->SetActive(data->RecommendedStatus != 0);
    Left_Mask->SetActive(data->RecommendedStatus == 2);
    Right_Mask->SetActive(data->RecommendStatus != 0);
    CheckSet->SetActive(mode == WaitCheck);
    btnOK->SetInteractable(HasRoom());
    // SelMask isn't touched here, so whoever fills a cell for choosing sets it with SetSelectMask.
    SelectSet->SetActive(mode == Delete || mode == FriendHelp);
    AddPlayerSet->SetActive(mode == AddPlayer && Social()->IsStranger(data->UserId));
}

void ScrollCell_Friend::ShowSupportMonsters() {
    constexpr int kSupportTeam = 584;
    GameApplication::Instance()->OpenMonstersPop("", Text(kSupportTeam), ThisData->SupportMonsters, 1);
}

void ScrollCell_Friend::CheckFrined_Yes() { Answer(ThisData, true); }
void ScrollCell_Friend::CheckFriend_No() { Answer(ThisData, false); }

void ScrollCell_Check::SetCheckData(std::shared_ptr<FriendData> data) {
    PlayerIcon->SetSlotAsync(*data);
    PlayerName->SetText(PlainText(data->Name));
    IslandName->SetText(GameApplication::StageNumToIslandName(StageOf(data->GameStage)));
    Btn_Yes->SetInteractable(HasRoom());
    _data = std::move(data);
}

void ScrollCell_Check::YesFunction() { Answer(_data, true); }
void ScrollCell_Check::NoFunction() { Answer(_data, false); }

void ScrollCell_DispatchFriend::SetFriendData(const FriendData& friendData) {
    userID = friendData.UserId;
    userAvatarIcon->SetSlotAsync(friendData);
    friendName->SetText(PlainText(friendData.Name));
}

// SetFriendData leaves the mark alone; a cell filled anew keeps it until this is called.
void ScrollCell_DispatchFriend::SetSelected(bool isSelected) {
    hasSelected = isSelected;
    selectEffect->SetActive(isSelected);
}

COMPONENTS(ScrollCell_Friend, ScrollCell_Check, ScrollCell_DispatchFriend)
