/*
 * Claims the free gift and has another popup show what came. On success the user's gift data and
 * items are brought up to date before that popup opens. The callback hears of either outcome,
 * after the player is done with the gift's popup or directly on an error.
 */
#include "economy/shop/ADGetItemPop.h"

#include "data/tables/Items.h"
#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "economy/shop/AdsSystem.h"
#include "shell/KivoExtension.h"
#include "story/help/HelperPops.h"

void ADGetItemPop::SetPop() {
    auto reward = SelectADReward(User().CrystalADPoint);
    if (!reward) return;
    ShowItemIcon(ItemIcon, reward->ItemId);
    ItemCount->SetText(KivoExtension::CountFormat(reward->Quantity));
    ADIcon->SetSprite(System<AdsSystem>()->AdsRemoved() ? NonADSprite : ADSprite);
}

void ADGetItemPop::SendGetReward() {
    // The window is hidden and the popup kept, since the packet object that sends the request is a
    // member of it.
    _window->SetActive(false);
    // The callback is copied, so it can still be told after this popup has closed.
    auto told = [callback = _adRewardResponseAction](int errorCode) {
        if (callback) callback(errorCode);
    };
    m_clientADPacket.GetRewardbyViewAD(
        [self = Ref<ADGetItemPop>(this), told](int errorCode, const auto& answer) {
            if (errorCode == 0 && answer) {
                constexpr int kTitle = 1302, kContent = 1601, kConfirm = 9903;
                // These two choose the next gift and restart the hour that the coordinator counts.
                User().CrystalADPoint = answer->_NextADId;
                User().LastCrystalADTime = answer->_LastCrystalADTime;
                System<ItemSystem>()->ModifyUserItems(answer->_DataList, QuantityChange::Add);
                GameApplication::Instance()->OpenMessageGetItemScrollUIPop(
                    ColumnOf(answer->_DataList, &ZVItemList::_ItemId),
                    ColumnOf(answer->_DataList, &ZVItemList::_Quantity), Text(kContent), Text(kTitle),
                    Text(kConfirm), false, [told] { told(0); });
            } else {
                told(errorCode);
            }
            // It closes after an error as well, since its window is already hidden.
            if (self) self->Close();
        });
}

void ADGetItemPop::LinkHelper() {
    if (ThisHelperPage) HelperPop::Open(ThisHelperPage);
}

COMPONENTS(ADGetItemPop)
