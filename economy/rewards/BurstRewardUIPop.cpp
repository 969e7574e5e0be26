/*
 * Shows a stage's present beside the monster that brings it, and on confirmation displays the gain
 * in a popup suited to its kind. ReceiveMessage has to come first, because it stores the present's
 * row and the item's record that the two buttons work from. If the record is missing, ShowItem
 * does nothing and Confirm merely closes.
 */
#include "economy/rewards/BurstRewardUIPop.h"

#include "data/tables/Items.h"
#include "data/tables/Stages.h"
#include "economy/items/ItemPops.h"
#include "economy/items/MessageGetItemPop.h"
#include "economy/items/MessageGetMonsterPop.h"
#include "framework/ZVDebugMsg.h"
#include "framework/ui/UIManager.h"
#include "shell/Services.h"

void BurstRewardUIPop::ReceiveMessage(const ValueList& parameters) {
    auto* present = parameters.at(0).Try<std::shared_ptr<BurstRewardDataModel>>();
    if (!present) return ZVDebugMsg::CustomDebugLog("傳入參數錯誤", "yellow");
    _burstRewardData = *present;
    int itemId = _burstRewardData->RewardItemId1;
    _itemData = SelectItem(itemId);
    // The row is stored before the item is looked up, so a set _itemData means that
    // _burstRewardData is set too. The button handlers rely on this and test _itemData alone.
    if (!_itemData) return ZVDebugMsg::CustomDebugLog("BurstRewardUIPop._itemData null", "yellow");
    ShowPicture(_monsterModelImage, _burstRewardData->MonsterImageId);
    _textDescription->SetText(DataText(_burstRewardData->MonsterTextId));
    _slotItem->SetItem(itemId, _burstRewardData->RewardQuantity1);
    _textItemName->SetText(DataText("ITEM_NAME_", itemId));
}

void BurstRewardUIPop::ShowItem() {
    if (_itemData) ItemShowPop::Open(_itemData->ItemId);
}

// Monsters are shown by themselves, as large as their rarity.
Task<> BurstRewardUIPop::Confirm() {
    constexpr int kYouGotText = 10008, kRewards = 10009, kLargeRarity = 3;
    if (_itemData && _itemData->ItemType == int(ItemType::Monster)) {
        const ItemDataModel& item = *_itemData;
        // The monster is described from the item's own row, at a scale of 1.25 for rarity 3 and 1
        // for the others.
        SimpleMonsterData monster(item.MonsterId, item.OccupationId, item.RarityId, item.RoleLevel, item.Star,
                                  0, 0, item.RarityId == kLargeRarity ? 1.25f : 1);
        co_await UIManager::Instance()->OpenPopAsync<MessageGetMonsterPop>(
            [monster](MessageGetMonsterPop& pop) { pop.InitBySimpleMonsterData(monster); });
    } else if (_itemData) {
        co_await ShowReceived({{_itemData->ItemId, _burstRewardData->RewardQuantity1}}, Text(kYouGotText),
                              kRewards);
    }
    // The popup may have gone while the reward was on show, so it is touched again only if it is
    // still alive.
    if (Alive()) Close();
}

COMPONENTS(BurstRewardUIPop)
