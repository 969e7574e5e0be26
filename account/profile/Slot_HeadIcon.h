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

    // Any record that tells how its player looks: the player's own, a friend's, an opponent's. The tasks end
    // when the pictures are there.
    using Callback = std::function<void(Slot_HeadIcon&)>;
    template <class Record>
    Task<> SetSlotAsync(const Record& record, Callback callback = {}) {
        if constexpr (requires { record.m_UserHeadId; })
            return Show(record.m_UserHeadId, record.m_UserHeadFrameId, std::move(callback));
        else
            return Show(record.HeadMarkId, record.HeadFrameId, std::move(callback));
    }
    Task<> SetAvatarImageAsync(const std::string& avatarAssetId) {
        return ShowPicture(_avatarImage, avatarAssetId, NullCaseAvatarImageAssetId);
    }
    Task<> SetFrameImageAsync(int32_t frameItemId) {
        return SetFrameImageAsync(GetFrameAssetId(frameItemId));
    }
    Task<> SetFrameImageAsync(const std::string& frameAssetsId) {
        return ShowPicture(_frameImage, frameAssetsId, NullCaseFrameImageAssetId);
    }
    // The avatar alone: by a key, where one without a picture is an error, or a picture that is there
    // already.
    void SetSlot(const std::string& headMarkId) { ShowPicture(_avatarImage, headMarkId); }
    void SetAvatarImage(std::shared_ptr<Sprite> sprite) { ShowPicture(*_avatarImage, std::move(sprite)); }

    static std::string GetFrameAssetId(int32_t itemId) { return std::to_string(itemId) + "_HeadFrame"; }

private:
    Task<> Show(std::string avatarAssetId, int32_t frameItemId, Callback callback);

    Ref<UIImage> _avatarImage, _frameImage;
};
