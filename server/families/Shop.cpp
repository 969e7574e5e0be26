// What the shops offer now, as the tables say.
#include "data/tables/Shop.h"

#include "data/tables/GameTables.h"
#include "engine/core/DateTime.h"
#include "net/packets/ShopPacket.h"
#include "server/GameServer.h"

static ZVCommodityList Good(const CommodityDataModel& row) {
    ZVCommodityList good;
#define SAME(name) good._##name = row.name;
    FOR_EACH(SAME, CommodityId, GooglePlayId, AppleAppStoreId, CommodityType, CurrencyType, MaxBuy,
             SpecialItemId, AdBuy, Price, DiscountPrice, ShowOrderBy, ItemId1, Quantity1, ItemId2, Quantity2,
             ItemId3, Quantity3, ItemId4, Quantity4, ItemId5, Quantity5, OpenTime, CloseTime, BonusItem,
             BonusQuantity, StageOpen, StageClose, GiftPackType, IconId)
#undef SAME
    return good;
}

static ZVRR_CommodityList GetGoods(RequestContext& context, Player&, const ZVR_CommodityListGet& request) {
    // Times are written so that their texts are in order.
    std::string now = DateTime::Now().ToString("yyyy/MM/dd HH:mm:ss fff");
    ZVRR_CommodityList answer{request._StoreType, {}};
    for (const auto& row : GameTables::Current().SelectCommodityAll())
        if (row.ServerId == context.request._ServerId && row.StoreType == request._StoreType &&
            row.OpenTime <= now && (row.CloseTime.empty() || now < row.CloseTime))
            answer._DataList.push_back(Good(row));
    return answer;
}

SERVER_OPERATIONS({ShopPacket::NetSysEvt::Commodity_List, GetGoods})
