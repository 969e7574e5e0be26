/*
 * Puts an advertisement in the player's way and reports whether it was watched to the end. Watch
 * opens a message whose buttons stand for the possible endings and sleeps on a completion source
 * until one of them is chosen. PlayAD is built on Watch and turns its answer into a callback.
 */
#include "economy/shop/AdsSystem.h"

#include "economy/ItemSystem.h"
#include "shell/Notice.h"

bool AdsSystem::AdsRemoved() const {
    constexpr int AdsRemoveItemID = 701;
    return System<ItemSystem>()->GetOwnItemCount(AdsRemoveItemID) > 0;
}

Task<bool> AdsSystem::Watch() {
    constexpr int kAdvertisement = 60350, kHowItEnds = 60351, kWatched = 60352, kFailed = 60353,
                  kWasSkipped = 60354, kHasFailed = 60355;
    if (AdsRemoved()) co_return true;
    TaskCompletionSource<bool> watched;
    // Makes the callback for an ending without reward. The source is captured by copy, so it
    // outlives this scope, and the waiting caller gets its false without depending on the notice.
    auto fail = [watched](int why) {
        return [watched, why] {
            watched.SetResult(false);
            ShowNotice(kAdvertisement, why);
        };
    };
    GameApplication::Instance()->OpenMessageTextPop({.title = Text(kAdvertisement),
                                                     .content = Text(kHowItEnds),
                                                     .button1 = Text(kFailed),
                                                     .button2 = Text(kWatched),
                                                     .showClose = true,
                                                     .button1Callback = fail(kHasFailed),
                                                     .button2Callback = [watched] { watched.SetResult(true); },
                                                     .closeCallback = fail(kWasSkipped)});
    co_return co_await watched.GetTask();
}

Task<> AdsSystem::PlayAD(Ref<Component> asker, Action0 AdsFinishEvent) {
    // `asker` is tested after the wait, because it may have disappeared while the message was
    // open.
    if (co_await Watch() && asker) AdsFinishEvent();
}
