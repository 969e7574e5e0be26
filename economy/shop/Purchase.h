// Buying a good, in whichever way it is paid for: with what the player owns, through the store for real
// money, or by watching an advertisement. Every screen that sells something goes this way.
//
//     if (co_await Purchase(good)) ShowBought(*good);
#pragma once

#include "economy/shop/ShopSystem.h"
#include "engine/core/Task.h"

using Good = std::shared_ptr<ZVCommodityList>;

inline bool IsForAdvertisement(const ZVCommodityList& good) { return good._AdBuy == 1; }
// Such a good whose advertisement the player will see: owners of the charm against them are spared it.
bool AsksToWatch(const ZVCommodityList& good);
inline int PriceOf(const ZVCommodityList& good) {
    return good._DiscountPrice > 0 ? good._DiscountPrice : good._Price;
}
inline std::string MoneyText(int price) { return std::to_string(price) + "$"; }
// The item that pays for it; 0 for real money.
int PayingItemOf(const ZVCommodityList& good);
int OwnedToPay(const ZVCommodityList& good);
// What it is made of, without the empty places and the bonus.
std::vector<ZVItemList> ContentsOf(const ZVCommodityList& good);

// Guilds sell some goods only to members of guilds of a certain level.
Task<bool> GuildAllows(ZVCommodityList good);
// False when it didn't come to it; the player knows why.
Task<bool> Purchase(Good good);
Task<> ShowBought(ZVCommodityList good, Action0 closed = {});
