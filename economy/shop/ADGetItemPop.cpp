#include "economy/shop/ADGetItemPop.h"

#include "data/tables/Items.h"
#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "economy/shop/AdsSystem.h"
#include "shell/KivoExtension.h"

void ADGetItemPop::SetPop() {
    auto reward = SelectADReward(User().CrystalADPoint);
    if (!reward) return;
    ShowItemIcon(ItemIcon, reward->ItemId);
    ItemCount->SetText(KivoExtension::CountFormat(reward->Quantity));
    ADIcon->SetSprite(System<AdsSystem>()->AdsRemoved() ? NonADSprite : ADSprite);
}

void ADGetItemPop::SendGetReward() {
    _window->SetActive(false);
    m_clientADPacket.GetRewardbyViewAD([self = Ref<ADGetItemPop>(this)](int errorCode, const auto& answer) {
        if (errorCode == 0 && answer) {
            constexpr int kTitle = 1302, kContent = 1601;
            User().CrystalADPoint = answer->_NextADId;
            User().LastCrystalADTime = answer->_LastCrystalADTime;
            System<ItemSystem>()->ModifyUserItems(answer->_DataList, QuantityChange::Add);
            ShowReceived(answer->_DataList, Text(kContent), kTitle);
        }
        if (self) self->Close();
    });
}

COMPONENTS(ADGetItemPop)
