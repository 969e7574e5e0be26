// A player's head: their avatar with a frame around it. Avatars go by content key, frames by item id.
//
//     _headIcon->SetSlotAsync(friendData);
#pragma once

#include "shell/Pictures.h"

class Slot_HeadIcon : public Component {
    PANEL(Slot_HeadIcon, Component, field(_avatarImage), field(_frameImage))

public:
    // In place of avatars and frames that there are no pictures of.
    static constexpr const char *NullCaseAvatarImageAssetId = "0_UserIcon",
                                *NullCaseFrameImageAssetId = "preset_HeadFrame";

    // Any record that tells how its player looks: the player's own, a friend's, an opponent's.
    template <class Record>
    void SetSlotAsync(const Record& record) {
        if constexpr (requires { record.m_UserHeadId; })
            SetAvatarImageAsync(record.m_UserHeadId), SetFrameImageAsync(record.m_UserHeadFrameId);
        else
            SetAvatarImageAsync(record.HeadMarkId), SetFrameImageAsync(record.HeadFrameId);
    }
    void SetAvatarImageAsync(const std::string& avatarAssetId) {
        ShowPicture(_avatarImage, avatarAssetId, NullCaseAvatarImageAssetId);
    }
    void SetFrameImageAsync(int32_t frameItemId) { SetFrameImageAsync(GetFrameAssetId(frameItemId)); }
    void SetFrameImageAsync(const std::string& frameAssetsId) {
        ShowPicture(_frameImage, frameAssetsId, NullCaseFrameImageAssetId);
    }

    static std::string GetFrameAssetId(int32_t itemId) { return std::to_string(itemId) + "_HeadFrame"; }

private:
    Ref<UIImage> _avatarImage, _frameImage;
};
