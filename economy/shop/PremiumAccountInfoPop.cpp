/*
 * Shows until when the pass is valid, or offers to buy it. The state is worked out whenever the
 * popup gains focus, and again after a purchase, once the list of expiring items has been fetched.
 */
#include "economy/shop/PremiumAccountInfoPop.h"

#include "economy/ItemSystem.h"
#include "economy/shop/CommodityDetailPop.h"
#include "shell/GameSetting.h"

static Ref<ItemSystem> Items() { return System<ItemSystem>(); }

std::optional<DateTime> PremiumAccountInfoPop::HasPremiumAccountAvailabled() {
    return Items()->RemoveTime({ItemId}, GameSetting::CurrentTime());
}

void PremiumAccountInfoPop::CheckPremiumAccountAvailabled() {
    constexpr int kUntil = 982;
    auto end = HasPremiumAccountAvailabled();
    _expirationDateInfoText->SetActive(end.has_value());
    if (end) _expirationDateInfoText->SetText(Format(Text(kUntil), end->Local().ToString("MM/dd HH:mm")));
    // The button and the end date exclude each other: a valid pass can't be bought again from
    // here.
    _openBuyUiButton->SetActive(!end);
}

void PremiumAccountInfoPop::OnOpenBuyUiButtonClicked() {
    auto pass = System<ShopSystem>()->GetCommodity(EnumCurrencyType::TWD, CommodityId);
    // Open also handles a missing good, by telling the player it is sold out. The popup may be
    // gone by the time the purchase ends, so `self` is tested.
    CommodityDetailPop::Open(pass, [self = Ref<PremiumAccountInfoPop>(this)] {
        if (self) self->AfterPurchase();
    });
}

// The list of what runs out tells when.
Task<> PremiumAccountInfoPop::AfterPurchase() {
    co_await Items()->SendGetCycleItemListPacket({}, true);
    if (!Alive()) co_return;
    CheckPremiumAccountAvailabled();
    // The member is emptied before the call, so a later purchase doesn't call it again.
    if (auto told = std::exchange(_onSuccessfulPurchaseCallback, {})) told();
}

COMPONENTS(PremiumAccountInfoPop)
