/*
 * Lets the player choose an avatar and a frame among those owned, previews them and saves both in
 * one request. Each of the two lists has a Choice, whose selected index follows the clicks and
 * whose worn index stands for what is saved. OnStart() fills both, a click leads through Refresh()
 * to the preview, and ConfirmChanged() sends the result and brings the indexes together. Close()
 * asks first if something is unsaved.
 */
#include "account/profile/PersonalProfilePop.h"

#include "account/AccountSystem.h"
#include "account/profile/InputTextUIPop.h"
#include "data/tables/Texts.h"
#include "framework/platform/PlatformBridges.h"
#include "framework/ui/UIManager.h"
#include "shell/Notice.h"
#include "shell/Services.h"

static constexpr int kNotSaved = 1121, kSaveIt = 1122, kDontSave = 1119, kSave = 1120, kCopied = 1034,
                     kIdCopied = 1035;
static constexpr int kEveryonesItems[] = {2500, 2601};  // an avatar and a frame

void PersonalProfilePop::Initialize() {
    Connect(_avatars, avatarScrollRect);
    Connect(_frames, avatarFrameScrollRect);
}

void PersonalProfilePop::Connect(Choice& choice, Ref<RecycleVerticalScrollRect> list) {
    choice.list = list;
    // The handlers keep a reference to the Choice and read its looks at each call, so they can be
    // connected before Fill() has run. The Choice must therefore live as long as the list.
    list->DataSetEvent.Add([&choice](ScrollCellBase& cell, const DataSetEventArgs& e) {
        const Look& look = choice.looks.at(size_t(e.index));
        dynamic_cast<ScrollCell_UserAvatar&>(cell).SetScrollCell(
            look.IconId, look.Unlocked && e.index == choice.selected, look.Unlocked);
    });
    list->Clicked.Add([this, &choice](ScrollCellBase&, const MyButtonEventArgs& e) {
        choice.selected = e.index;
        // The cells are redrawn, since the one selected before has to lose its highlight.
        choice.list->RefreshCells();
        Refresh();
    });
}

template <class Rows, class Worn>
void PersonalProfilePop::Choice::Fill(const Rows& rows, Worn isWorn) {
    for (const auto& [id, row] : rows)
        looks.push_back({row.ItemId, row.IconId, User().UserItem.Contains(row.ItemId)});
    // Owned looks move to the front and both halves keep their order: locked A, owned B, locked C,
    // owned D become B, D, A, C. The search has to follow, as worn is an index into the new order:
    // D is 1.
    std::stable_partition(looks.begin(), looks.end(), [](const Look& look) { return look.Unlocked; });
    auto found = std::find_if(looks.begin(), looks.end(), isWorn);
    if (found != looks.end()) worn = selected = int(found - looks.begin());
}

void PersonalProfilePop::OnStart() {
    UserDataModel& user = User();
    // Must come before Fill(), which marks a look as unlocked only if its item is in UserItem.
    for (int item : kEveryonesItems)
        if (!user.UserItem.Contains(item)) user.ReplaceUserItem(item, 1, QuantityChange::Add);
    // The model names the avatar by its icon and the frame by its item, so the two are matched by
    // different fields, just as ConfirmChanged() sends them.
    _avatars.Fill(SelectPlayerHeadAll(), [&](const Look& look) { return look.IconId == user.HeadMarkId; });
    _frames.Fill(SelectPlayerHeadFrameAll(),
                 [&](const Look& look) { return look.ItemId == user.HeadFrameId; });
    userNameText->SetText(PlainText(user.UserName));
    userIdText->SetText("ID: " + std::to_string(user.Id));
    ShowFrames(false);
    ShowAvatars(true);
    Refresh();
}

void PersonalProfilePop::ShowList(Choice& choice, bool shown) {
    choice.list->SetActive(shown);
    choice.list->totalCount = int(choice.looks.size());
    if (shown) choice.list->RefillCells();
}

void PersonalProfilePop::Refresh() {
    const Look *avatar = _avatars.Selected(), *frame = _frames.Selected();
    previewAvatarSlot->SetAvatarImageAsync(avatar ? avatar->IconId
                                                  : Slot_HeadIcon::NullCaseAvatarImageAssetId);
    previewAvatarSlot->SetFrameImageAsync(frame ? frame->IconId : Slot_HeadIcon::NullCaseFrameImageAssetId);
    confirmButton->SetInteractable(_avatars.Changed() || _frames.Changed());
}

// ---------------------------------------------------------------- saving

void PersonalProfilePop::ConfirmChanged(Action0 finished) {
    UserDataModel& user = User();
    const Look *avatar = _avatars.Selected(), *frame = _frames.Selected();
    std::string headMarkId = avatar ? avatar->IconId : user.HeadMarkId;
    int32_t headFrameId = frame ? frame->ItemId : user.HeadFrameId;
    System<AccountSystem>()->SendAccountModifyPacket(
        user.UserName, headMarkId, headFrameId, user.UserIntroduction,
        [&user, headMarkId, headFrameId, finished, self = Ref<PersonalProfilePop>(this)](int errorCode) {
            // The model is updated even if the pop has gone; only the indexes and the view need it
            // alive.
            if (errorCode == 0) user.HeadMarkId = headMarkId, user.HeadFrameId = headFrameId;
            if (errorCode == 0 && self) {
                self->_avatars.worn = self->_avatars.selected;
                self->_frames.worn = self->_frames.selected;
                self->Refresh();
            }
            // Runs after a failure as well, so a pop that is closing still closes.
            if (finished) finished();
        });
}

void PersonalProfilePop::Close() {
    if (!_avatars.Changed() && !_frames.Changed()) return CloseThen({});
    // Calls CloseThen() and not Close(), which would ask again if the save had failed.
    Action0 close = [self = Ref<PersonalProfilePop>(this)] {
        if (self) self->CloseThen({});
    };
    Action0 save = [self = Ref<PersonalProfilePop>(this), close] {
        if (self) self->ConfirmChanged(close);
    };
    GameApplication::Instance()->OpenMessageTextPop({.title = Text(kNotSaved),
                                                     .content = Text(kSaveIt),
                                                     .button1 = Text(kDontSave),
                                                     .button2 = Text(kSave),
                                                     .showClose = true,
                                                     .button1Callback = close,
                                                     .button2Callback = save});
}

void PersonalProfilePop::CopyUserId() {
    ClipboardTools::CopyTextToClipboard(std::to_string(User().Id));
    ShowNotice(kCopied, kIdCopied);
}

void PersonalProfilePop::EditUserName() {
    MessageReceiver renamed = [self = Ref<PersonalProfilePop>(this)](const ValueList&) {
        // RenamePlayer() has stored the new name by the time this runs, so the message itself can
        // be ignored.
        if (self) self->userNameText->SetText(PlainText(User().UserName));
    };
    UIManager::Instance()->OpenPopAsync<InputTextUIPop>([renamed](InputTextUIPop& pop) {
        pop.ReceiveMessage({"EditUserName", renamed});
    });
}

void ScrollCell_UserAvatar::SetScrollCell(const std::string& iconId, bool isHighlighted,
                                          bool isInteractable) {
    ShowPicture(slot_image, iconId);
    // Each state is set both ways, because the cell may have shown another look before.
    selectGraphic->SetActive(isHighlighted);
    lockGraphic->SetActive(!isInteractable);
    slot_Button->SetInteractable(isInteractable);
}

COMPONENTS(PersonalProfilePop, ScrollCell_UserAvatar)
