#include "economy/shop/AdsSystem.h"

#include "economy/ItemSystem.h"
#include "shell/Notice.h"

bool AdsSystem::AdsRemoved() const {
    constexpr int AdsRemoveItemID = 701;
    return System<ItemSystem>()->GetOwnItemCount(AdsRemoveItemID) > 0;
}

void AdsSystem::PlayAD(Ref<Component> asker, Action0 AdsFinishEvent) {
    constexpr int kAdvertisement = 60350, kHowItEnds = 60351, kWatched = 60352, kFailed = 60353,
                  kWasSkipped = 60354, kHasFailed = 60355;
    if (AdsRemoved()) return AdsFinishEvent();
    GameApplication::Instance()->OpenMessageTextPop(
        {.title = Text(kAdvertisement),
         .content = Text(kHowItEnds),
         .button1 = Text(kFailed),
         .button2 = Text(kWatched),
         .showClose = true,
         .button1Callback = [] { ShowNotice(kAdvertisement, kHasFailed); },
         .button2Callback =
             [asker, AdsFinishEvent] {
                 if (asker) AdsFinishEvent();
             },
         .closeCallback = [] { ShowNotice(kAdvertisement, kWasSkipped); }});
}
