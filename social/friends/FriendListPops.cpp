/*
 * Runs three popups over friend lists: answering requests, removing friends, and showing the
 * friends on an isle. The first two draw straight from SocialSystem's lists and redraw when its
 * events fire. The third keeps the list it was opened with and shows a copy, which can be narrowed
 * to members of the player's guild.
 */
#include "social/friends/FriendListPops.h"

#include "framework/content/ZVAddressable.h"
#include "shell/Notice.h"
#include "shell/Pictures.h"
#include "shell/StageOf.h"
#include "social/friends/SocialSystem.h"
#include "social/guild/GuildSystem.h"

static SocialSystem& Social() { return *System<SocialSystem>(); }

// ---------------------------------------------------------------- requests

void PlayerInviteListPop::OnStart() {
    Social().AfterCheckYesReturn.Add(this, &PlayerInviteListPop::TellOfNewFriend);
    Social().RequestsChanged.Add(this, &PlayerInviteListPop::SetPlayerList);
    // A change of friends matters too: it decides the tip about a full list and whether the rows'
    // yes buttons can be pressed.
    Social().FriendsChanged.Add(this, &PlayerInviteListPop::SetPlayerList);
    // Attached before SetPlayerList, so that the first rows are filled through it.
    PlayerList->DataSetEvent.Add(this, &PlayerInviteListPop::FriendDataSetSlot);
    SetPlayerList();
}

void PlayerInviteListPop::SetPlayerList() {
    PlayerList->ShowRows(int(Social().WaitCheckList.size()));
    btnAllNo->SetInteractable(PlayerList->totalCount > 0);
    NOList->SetActive(PlayerList->totalCount == 0);
    OverCountTip->SetActive(Social().MyFriendList.size() >= SocialSystem::kMostFriends);
}

void PlayerInviteListPop::TellOfNewFriend() {
    constexpr int kTitle = 952, kFriendsNow = 953;
    ShowNotice(kTitle, kFriendsNow);
}

void PlayerInviteListPop::FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e) {
    dynamic_cast<ScrollCell_Friend&>(cell).SetFriendData(Social().WaitCheckList.at(size_t(e.index)),
                                                         Enum_FriendMode::WaitCheck);
}

void PlayerInviteListPop::AllNoEvent() { Social().RejectAllWaitFriend(); }

// ---------------------------------------------------------------- parting

void FriendDelModePop::OnStart() {
    DelFriendList->DataSetEvent.Add(this, &FriendDelModePop::FriendDataSetSlot);
    DelFriendList->Clicked.Add(this, &FriendDelModePop::FriendSelClick);
    Social().FriendsChanged.Add(this, &FriendDelModePop::SetDelModeFriendList);
    SetDelModeFriendList();
}

void FriendDelModePop::SetDelModeFriendList() {
    // Friends may go while the popup is open. With 3 and 8 chosen and 3 gone, 8 stays and the
    // button says (1).
    std::erase_if(SelFriendIDList, [](int64_t player) { return !Social().Find(player); });
    size_t count = Social().MyFriendList.size();
    DelFriendList->ShowRows(int(count));
    FriendCount->SetText(std::to_string(count) + "/" + std::to_string(SocialSystem::kMostFriends));
    ShowChosen();
}

void FriendDelModePop::ShowChosen() {
    constexpr int kRemove = 575;
    size_t count = SelFriendIDList.size();
    DelText->SetText(Text(kRemove) + (count ? "(" + std::to_string(count) + ")" : ""));
    btnDel->SetInteractable(count > 0);
}

void FriendDelModePop::FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e) {
    const auto& other = Social().MyFriendList.at(size_t(e.index));
    auto& row = dynamic_cast<ScrollCell_Friend&>(cell);
    row.SetFriendData(other, Enum_FriendMode::Delete);
    // Set at each filling, as the row may have shown somebody else before.
    row.SetSelectMask(SelFriendIDList.contains(other->UserId));
}

void FriendDelModePop::FriendSelClick(ScrollCellBase& cell, MyButtonEventArgs) {
    auto& row = dynamic_cast<ScrollCell_Friend&>(cell);
    int64_t player = row.ThisData->UserId;
    // erase returns 1 for a player who was chosen, which makes this false and leaves them out; 0
    // means they weren't, and they are put in.
    bool chosen = SelFriendIDList.erase(player) == 0;
    if (chosen) SelFriendIDList.insert(player);
    row.SetSelectMask(chosen);
    ShowChosen();
}

void FriendDelModePop::DelSelFriends() {
    constexpr int kTitle = 576, kSure = 581;
    AskToConfirm(kTitle, Text(kSure), [self = Ref<FriendDelModePop>(this)] {
        // The choice is read at the confirmation, not when the question opens, so players whom
        // SetDelModeFriendList has dropped since aren't sent.
        if (self) Social().DelFriends({self->SelFriendIDList.begin(), self->SelFriendIDList.end()});
    });
}

// ---------------------------------------------------------------- on an isle

void MapFriendListPop::Initialize() {
    MapFriendList->DataSetEvent.Add(this, &MapFriendListPop::FriendDataSetSlot);
}

void MapFriendListPop::ReceiveMessage(const ValueList& parameters) {
    constexpr int kFriendsOn = 2201;
    // Expects the isle's name first and the friends on it second.
    _title->SetText(Format(Text(kFriendsOn), parameters.at(0).As<std::string>()));
    _friends = parameters.at(1).As<::FriendList>();
    tgGuild->SetInteractable(User().GuildSequenceId != 0);
    ShowThose();
}

Task<> MapFriendListPop::ShowThose() {
    auto guilds = System<GuildSystem>();
    if (tgGuild->IsOn()) co_await guilds->GetGuildDetailAsync();  // the guild may not be held yet
    if (!Alive()) co_return;
    // Starts from the full list, so a run with the filter off brings everybody back. The toggle is
    // read again after the wait: turned off meanwhile, it no longer filters.
    _shown = _friends;
    if (tgGuild->IsOn())
        std::erase_if(_shown, [&](auto& other) { return !guilds->TryGetSelfGuildMemberData(other->UserId); });
    constexpr int kNoFriends = 60806, kNoneInGuild = 60807;
    // If _friends has entries and _shown has none, the guild filter removed them.
    _nobodyText->SetText(Text(_friends.empty() ? kNoFriends : kNoneInGuild));
    _nobodyText->SetActive(_shown.empty());
    MapFriendList->totalCount = int(_shown.size());
    MapFriendList->RefillCells();
}

void MapFriendListPop::FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e) {
    dynamic_cast<ScrollCell_MapFriend&>(cell).SetFriendData(*_shown.at(size_t(e.index)));
}

void ScrollCell_MapFriend::SetFriendData(const FriendData& data) {
    constexpr int kStage = 1757;
    avatarSlot->SetSlotAsync(data);
    friendName->SetText(PlainText(data.Name));
    stageNum->SetText(Format(Text(kStage), StageOf(data.GameStage)));
}

void Slot_MapFriend::SetMapFriend(const std::string& FriendIconKey) {
    // Without a resource for the key the picture stays as it is.
    if (!ZVAddressable::GetResourceLocations<Sprite>({FriendIconKey}).empty())
        ShowPicture(FriendIcon, FriendIconKey);
}

COMPONENTS(PlayerInviteListPop, FriendDelModePop, MapFriendListPop, ScrollCell_MapFriend, Slot_MapFriend)
