// What the shop offers, and buying it.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Shop.h"

// Asks what a store offers, buys a commodity and changes diamonds into gold. The offer is read
// through AskAsync, the other two go through SendAsync. The list is asked for with the fixed
// kOtherPlatform, while a purchase carries the dealPlatform its caller names.
class ShopPacket : public PacketBase {
public:
    PURPOSES(ShopPacket, Commodity_List = 20801, Commodity_Pay = 20802, DiamondToGold = 20803)

    Task<bool> SendCommodityListGet(int storeType, PacketCallback<ZVRR_CommodityList> callback,
                                    bool isLoading, bool insists = false) {
        return AskAsync(NetSysEvt::Commodity_List, ZVR_CommodityListGet{storeType, kOtherPlatform},
                        std::move(callback), {.insists = insists, .isLoading = isLoading});
    }
    Task<bool> SendCommodityBuy(int commodityId, std::optional<std::string> platformDealKey,
                                PacketCallback<ZVRR_CommodityPayReward> callback, int dealPlatform) {
        // dealPlatform is the last parameter but the second member of the record. This request
        // also sets a timeOut of its own, where the others here keep the default.
        return SendAsync(NetSysEvt::Commodity_Pay,
                         ZVR_CommodityPay{commodityId, dealPlatform, std::move(platformDealKey)},
                         std::move(callback), {.timeOut = 200000});
    }
    Task<bool> SendDtoGTransfer(int quantity, PacketCallback<ZVRR_CommodityTransfer> callback) {
        return SendAsync(NetSysEvt::DiamondToGold, ZVR_CommodityTransfer{quantity}, std::move(callback));
    }

private:
    // The login record counts platforms differently: there, 0 stands for the others.
    static constexpr int kOtherPlatform = 3;  // neither of the two phone stores
};
