/*
 * Shows one item or piece of equipment and carries out the one use it has. ReceiveMessage comes
 * first, as it sets the kind, the id and the stack that the rest reads, and then has DataSet draw
 * them. UseOfIt works out the use anew whenever it is asked, by DataSet for the labels and by
 * Confirm for the action, so the two agree. After packs or an exchange, Refresh draws what is left
 * or closes.
 */
#include "economy/items/ItemConfirmPop.h"

#include "data/GiftPacks.h"
#include "data/tables/Items.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemWidgets.h"
#include "economy/shop/GoodRatePop.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "monsters/detail/MonsterFeedPop.h"
#include "shell/Services.h"

static constexpr int kItem = 1906, kOpen = 1352, kOpenPacks = 1351, kUse = 1909, kConfirm = 9903;
static constexpr int kNumber = 1907, kUntil = 1908;

void ItemConfirmPop::ReceiveMessage(const ValueList& parameters) {
    _ItemType = parameters.at(1).As<ItemConfirmType>();
    callback = CallbackIn(parameters, 2);
    // A piece of equipment is looked up by its sequence id to get the id for its icon and texts.
    // _itemData stays empty, which means no use and no info line.
    if (_ItemType == ItemConfirmType::MonsterEquip || _ItemType == ItemConfirmType::PackEquip) {
        _itemId = User().UserMonsterEquips.At(parameters.at(0).As<int>())->EquipID();
    } else {
        _itemData = parameters.at(0).As<ItemStack>();
        _itemId = _itemData->ItemId;
    }
    DataSet();
}

// The shelf decides as well as the row: a gift pack is opened from Giftpackage only. On the
// general shelf UseConsumable must be 1, and what is neither an exchange nor the shield is taken
// as food for a monster.
ItemConfirmPop::Use ItemConfirmPop::UseOfIt() const {
    if (!_itemData) return Use::None;
    const ItemDataModel& row = *_itemData->Data;
    bool exchange = row.ItemType == int(ItemType::Exchange);
    if (_ItemType == ItemConfirmType::Item && row.UseConsumable == 1)
        return exchange ? Use::Exchange : _itemId == kArenaShield ? Use::ArenaShield : Use::Feed;
    if (_ItemType == ItemConfirmType::Giftpackage) return exchange ? Use::Exchange : Use::OpenPacks;
    return Use::None;
}

std::string ItemConfirmPop::InfoLine() const {
    if (!_itemData) return {};
    // Only what passes shows its end, in red, and an empty line if it has none; everything else
    // shows its count.
    if (_ItemType != ItemConfirmType::Itemcycle) return Text(kNumber) + std::to_string(_itemData->Quantity);
    auto end = System<ItemSystem>()->RemoveTime({_itemId});
    return end ? "<color=#FF0000>" + Text(kUntil) + end->Local().ToString("MM/dd HH:mm") + "</color>" : "";
}

void ItemConfirmPop::DataSet() {
    Use use = UseOfIt();
    bool packs = use == Use::OpenPacks;
    ShowItemIcon(_imageItemIcon, _itemId);
    _textItemName->SetText(DataText("ITEM_NAME_", _itemId));
    _textContent->SetText(DataText("ITEM_INFO_", _itemId));
    _textInfo->SetText(InfoLine());
    _textTitle->SetText(Text(packs ? kOpen : kItem));
    _textConfirm->SetText(Text(packs ? kOpenPacks : use == Use::None ? kConfirm : kUse));
    // Without a use the confirm button just closes, so a second button for that is hidden.
    _buttonClose->SetActive(use != Use::None);
    _buttonConfirm->key = use == Use::None ? "escape" : "";  // it is the only way back then
    _buttonProbability->SetActive(packs);
    _giftPackage->SetActive(packs);
    // Begins at 1 again after each opening, and never offers more than the stack holds or than may
    // be opened at once.
    if (packs) _giftPackage->Begin(std::min(_itemData->Quantity, kMostPacksAtOnce));
}

void ItemConfirmPop::Refresh() {
    // The quantity is read from the stack itself, so it shows what the use has left; at 0 the
    // popup closes. For equipment nothing happens.
    if (_itemData) _itemData->Quantity < 1 ? Close() : DataSet();
}

void ItemConfirmPop::Confirm() {
    // The popup may be gone by the time the use is finished, hence the check.
    Action0 refresh = [self = Ref<ItemConfirmPop>(this)] {
        if (self) self->Refresh();
    };
    switch (UseOfIt()) {
        case Use::None:
            return Close();
        case Use::OpenPacks:
            return OpenGiftPacks(_itemId, _giftPackage->Count(), true, refresh);
        case Use::Exchange:
            return OpenExchange(_itemData, refresh);
        case Use::ArenaShield:
            // Closes whatever number is left, unlike packs and exchanges, which refresh.
            return UseArenaShield(_itemData, [self = Ref<ItemConfirmPop>(this)](int) {
                if (self) self->Close();
            });
        case Use::Feed:
            // While feeding is locked the popup stays open. Otherwise CloseThen is called
            // directly, not through Close, so the callback has to be run here, before the feeding
            // popup opens; both values are copied, as this popup is closing.
            if (MainMainPage::CheckUnLock(MonsterFeedPop::kOpensBehind))
                CloseThen([callback = callback, treat = _itemId] {
                    if (callback) callback();
                    MonsterFeedPop::Open(0, treat);
                });
    }
}

void ItemConfirmPop::OpenGoodRatePop() {
    UIManager::Instance()->OpenPopAsync<GoodRatePop>(
        [id = _itemId](GoodRatePop& pop) { pop.ReceiveMessage({id}); });
}

COMPONENTS(ItemConfirmPop)
