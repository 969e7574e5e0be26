/*
 * Carries out what a player can do with a held item: opening packs, exchanging it, or raising the
 * arena's shield. Packs and the shield go through a server request whose answer leads on to the
 * caller's callback, while an exchange hands the stack and the callback to its own popup. A
 * refused pack request is treated like packs with nothing in them, so that caller still continues.
 * A refused shield request reports nothing back.
 */
#include "economy/items/UseItems.h"

#include "data/UnLockLv.h"
#include "data/tables/Shop.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemExchangePop.h"
#include "economy/items/MessageGetItemPop.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "modes/arena/ArenaSystem.h"
#include "shell/Services.h"

// Whether something came out that the pack's list of contents marks as a surprise.
static bool IsSurprise(int packId, const std::vector<ZVItemList>& received) {
    // Items are matched by id alone, so the quantity received plays no part.
    for (const auto& content : SelectGiftPackProbability(packId))
        for (const ZVItemList& item : received)
            if (content.ShowType >= 1 && content.RewardItemId == item._ItemId) return true;
    return false;
}

static Task<> ShowContents(int packId, std::vector<ZVItemList> items, bool unwrap, Action0 then) {
    // With nothing received no popup opens and the callback runs straight away. Without unwrapping
    // the pack id is passed as 0 and the surprise is not even looked up.
    if (!items.empty())
        co_await ShowReceived(items, {}, kYouGot, unwrap ? packId : 0, unwrap && IsSurprise(packId, items));
    then();
}

void OpenGiftPacks(int itemId, int count, bool unwrap, Action0 then) {
    System<ItemSystem>()->SendGetGiftPackRewardPacket(
        itemId, count, [=](int errorCode, const std::shared_ptr<ZVRR_GetGiftPackReward>& answer) {
            // The answer is read only when the error code is 0.
            ShowContents(itemId, errorCode == 0 ? answer->_ItemList : std::vector<ZVItemList>(), unwrap,
                         then);
        });
}

void OpenExchange(const ItemStack& stack, Action0 then) {
    UIManager::Instance()->OpenPopAsync<ItemExchangePop>([=](ItemExchangePop& pop) {
        pop.ReceiveMessage({stack, then});
    });
}

void UseArenaShield(const ItemStack& stack, std::function<void(int left)> used) {
    // The request names no item, so this check is what ties it to the shield.
    if (stack->ItemId != kArenaShield || stack->Quantity < 1) return;
    if (!MainMainPage::CheckUnLock(arenaUnLockLv)) return;  // it would be lost for nothing
    System<ArenaSystem>()->SendArenaProtectAsync(
        [used](int errorCode, const std::shared_ptr<ZVRR_ArenaProtect>& answer) {
            if (errorCode == 0) used(answer->_ItemQuantity);
        });
}
