/*
 * Shows one entry's lock, stage number, tint and dot; a tip that comes while it is locked is
 * remembered and appears when Unlock has ended in SetLock(false, 0).
 */
#include "home/HomeEntry.h"

void HomeEntry::SetLock(bool locked, int unLockStage) {
    lockObj->SetActive(locked);
    stage->SetActive(unLockStage > 0);
    stage->SetText(std::to_string(unLockStage));
    SetImageColorByLock(locked);
    // Last, because SetTip reads lockObj's new state.
    SetTip(_waits);
}

void HomeEntry::SetTip(bool shown) {
    _waits = shown;
    tip->SetActive(shown && !lockObj->ActiveSelf());
}

void HomeEntry::SetImageColorByLock(bool locked) {
    for (auto& image : lockOnImage) image->SetColor(locked ? Color::Hex(0xA8A8A8FF) : Color());
}

Routine HomeEntry::Unlock() {
    lockAnim->SetTrigger("unlock");
    co_await WaitSeconds(float(lockAnim->ClipCount()));
    SetLock(false, 0);
}

COMPONENTS(HomeEntry)
