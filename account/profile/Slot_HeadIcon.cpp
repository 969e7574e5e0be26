/*
 * Sets both pictures side by side and calls back once both are done, unless the slot is gone by
 * then.
 */
#include "account/profile/Slot_HeadIcon.h"

Task<> Slot_HeadIcon::Show(std::string avatarAssetId, int32_t frameItemId, Callback callback) {
    co_await WhenAll({SetAvatarImageAsync(avatarAssetId), SetFrameImageAsync(frameItemId)});
    if (Alive() && callback) callback(*this);
}

COMPONENTS(Slot_HeadIcon)
