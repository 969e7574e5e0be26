// The player's name and number, and the avatars and frames to choose from. Those that the player doesn't own
// yet come last and can't be chosen.
#pragma once

#include "account/profile/Slot_HeadIcon.h"
#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"

class PersonalProfilePop : public MessagePopBase {
    PANEL(PersonalProfilePop, MessagePopBase, field(previewAvatarSlot), field(userNameText),
          field(userIdText), field(avatarScrollRect), field(avatarFrameScrollRect), field(confirmButton),
          action(ShowAvatars), action(ShowFrames), action(EditUserName), action(CopyUserId), action(Confirm),
          action(Close))

protected:
    void Initialize() override;
    void OnStart() override;
    // Asks first whether a new choice is to be saved.
    void Close() override;

private:
    struct Look {
        int32_t ItemId;
        std::string IconId;
        bool Unlocked;
    };
    // The avatars, or the frames.
    struct Choice {
        Ref<RecycleVerticalScrollRect> list;
        std::vector<Look> looks;
        int worn = -1, selected = -1;  // what the player wears, and what would be saved; places in `looks`
        template <class Rows, class Worn>
        void Fill(const Rows& rows, Worn isWorn);
        bool Changed() const { return selected != worn && selected >= 0; }
        const Look* Selected() const { return selected < 0 ? nullptr : &looks[size_t(selected)]; }
    };

    void Connect(Choice& choice, Ref<RecycleVerticalScrollRect> list);
    void ShowList(Choice& choice, bool shown);
    void ShowAvatars(bool isOn) { ShowList(_avatars, isOn); }
    void ShowFrames(bool isOn) { ShowList(_frames, isOn); }
    void Refresh();

    void EditUserName();
    void CopyUserId();
    void Confirm() { ConfirmChanged({}); }
    void ConfirmChanged(Action0 finished);

    Ref<Slot_HeadIcon> previewAvatarSlot;
    Ref<UIText> userNameText, userIdText;
    Ref<RecycleVerticalScrollRect> avatarScrollRect, avatarFrameScrollRect;
    Ref<UIButton> confirmButton;
    Choice _avatars, _frames;
};

// An avatar or a frame.
class ScrollCell_UserAvatar : public ScrollCellBase {
    PANEL(ScrollCell_UserAvatar, ScrollCellBase, field(selectGraphic), field(lockGraphic))

public:
    void SetScrollCell(const std::string& iconId, bool isHighlighted, bool isInteractable);

private:
    Ref<SceneObject> selectGraphic, lockGraphic;
};
