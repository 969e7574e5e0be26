// What the shops offer now, as the tables say, and what players buy there.
#include "data/tables/Shop.h"

#include <cmath>

#include "data/state/UserData.h"
#include "data/tables/Equipment.h"
#include "data/tables/Stages.h"
#include "engine/core/DateTime.h"
#include "net/packets/ShopPacket.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
#include "server/Guilds.h"
#include "server/Mailbox.h"
#include "server/ShopOffers.h"
#include "server/TaskBook.h"

// Lists the goods that are open now, sells them, changes diamonds into gold and picks goods to put
// before a player. GetGoods, Buy and Offer work on the same table rows and share one count for
// each player and good, which BoughtOf keeps and starts again when its period ends. Price and
// guild level come from the same helpers for the list and for the purchase, so both follow one
// rule. Stage limits are only sent along with the list; Buy and Offer are what apply them.
static int GuildLevelFor(const CommodityDataModel& row) {
    constexpr int kGreatGuilds = 12, kGreat = 4;
    return row.GiftPackType == kGreatGuilds ? kGreat : 1;
}

// Goods on sale are cheaper only while the shop puts them forward.
static int DiscountNow(const CommodityDataModel& row) {
    // A result of 0 means no reduction, and Buy then takes the full Price. For goods on sale it
    // depends on the present weekday and hour, so the price may change between listing and buying.
    if (EnumCommodityType(row.CommodityType) != EnumCommodityType::OnSale) return row.DiscountPrice;
    DateTime now = DateTime::Now();
    auto forward = SelectDynamicPromotion(now.DayOfWeek(), now.Hour());
    return forward && forward->CommodityId == row.CommodityId ? row.DiscountPrice : 0;
}

static ZVCommodityList Good(const CommodityDataModel& row) {
    ZVCommodityList good;
// Copies fields that have the same name on both sides. Those that must be worked out or turned
// into text are set one by one below.
#define SAME(name) good._##name = row.name;
    FOR_EACH(SAME, CommodityId, GooglePlayId, AppleAppStoreId, CommodityType, CurrencyType, MaxBuy,
             SpecialItemId, AdBuy, Price, ShowOrderBy, ItemId1, Quantity1, ItemId2, Quantity2, ItemId3,
             Quantity3, ItemId4, Quantity4, ItemId5, Quantity5, BonusItem, BonusQuantity, StageOpen,
             StageClose, GiftPackType, IconId)
#undef SAME
    good._DiscountPrice = DiscountNow(row);
    // Times go out as text in the format of the tables.
    good._OpenTime = row.OpenTime.ToString(Zavel::Data::kTableTime);
    good._CloseTime = row.CloseTime.ToString(Zavel::Data::kTableTime);
    if (EnumCurrencyType(row.CurrencyType) == EnumCurrencyType::GuildCoin)
        good._GuildLimitLevel = GuildLevelFor(row);
    if (EnumCurrencyType(row.CurrencyType) != EnumCurrencyType::EquipCoupon) return good;
    // Only goods for equipment coupons get this far. Without a row for the first item, frame and
    // arms stay unset.
    if (auto piece = SelectRow<MonsterEquipDataModel>({row.ItemId1, 0})) {
        // The frames are numbered one above the rank: rank 2 gives "3_EqptBorder".
        good._FrameId = std::to_string(piece->EquipRank + 1) + "_EqptBorder";
        good._ArmsId = std::to_string(piece->Arms);
    }
    return good;
}

// The event's goods are for everyone.
static bool SuitsStage(Player& player, const CommodityDataModel& row) {
    // _GameStage is the stage to be played next. With StageOpen 10 and StageClose 20 the good
    // suits a player who has cleared 10 to 19, so whose _GameStage is 11 to 20.
    int cleared = player.Part<ZVRR_AccountAUTH>()._GameStage - 1;
    return EnumCurrencyType(row.CurrencyType) == EnumCurrencyType::ActivityPay ||
           (row.StageOpen <= cleared && cleared < row.StageClose);
}

static bool IsOpen(const CommodityDataModel& row) {
    DateTime now = DateTime::Now();
    // An empty closing time means that the good never closes. Otherwise the closing moment itself
    // is already too late.
    return row.OpenTime <= now && (row.CloseTime == DateTime() || now < row.CloseTime);
}

// ---------------------------------------------------------------- how much of a good one may buy

struct Bought {
    int32_t _CommodityId = 0;
    // How many were bought in the period that ends at _Until.
    int32_t _Count = 0;
    int64_t _Until = 0;  // ticks; then it counts from 0 again
    WIRE(Bought, property(_CommodityId), property(_Count), property(_Until))
};
// Holds an entry for each good that was looked up through BoughtOf, even if none was bought.
struct BoughtList {
    std::vector<Bought> _DataList;
    WIRE(BoughtList, plain(_DataList))
};
// The day on which each kind of offer was made last.
struct OffersMade {
    // Ticks of that day's midnight; 0 until the first offer is asked for.
    int64_t _Present = 0;
    int64_t _Rare = 0;
    WIRE(OffersMade, property(_Present), property(_Rare))
};
WIRE_RECORDS(Bought, BoughtList, OffersMade)

static int64_t NextPeriod(int commodityType) {
    DateTime today = DateTime::Today();
    switch (EnumCommodityType(commodityType)) {
        case EnumCommodityType::Daily:
        case EnumCommodityType::DailyMutiTime:
            return (today + TimeSpan::FromDays(1)).Ticks();
        case EnumCommodityType::Weekly:  // on Monday
            // Counts the days since Monday and takes them from 7. On a Wednesday (3) that is 7 - 2
            // = 5 days; on a Monday it is a full 7, so the period never ends on the day it began.
            return (today + TimeSpan::FromDays(7 - (today.DayOfWeek() + 6) % 7)).Ticks();
        case EnumCommodityType::Monthly:
            // In December 12 / 12 adds a year and 12 % 12 + 1 gives January; in November nothing
            // is added and the month becomes 12.
            return DateTime(today.Year() + today.Month() / 12, today.Month() % 12 + 1, 1).Ticks();
        default:
            // Any other type has no period, so its count is never dropped.
            return INT64_MAX;
    }
}

// Finds the player's count for this good or starts one at 0. The reference points into the list,
// and another call may erase or append there, so it must not be used after one.
static Bought& BoughtOf(Player& player, const CommodityDataModel& row) {
    auto& list = player.Part<BoughtList>()._DataList;
    // Ended periods go first, whatever their good; otherwise an old count would still use up
    // MaxBuy.
    std::erase_if(list, [](const Bought& bought) { return bought._Until <= DateTime::Now().Ticks(); });
    for (Bought& bought : list)
        if (bought._CommodityId == row.CommodityId) return bought;
    return list.emplace_back(Bought{row.CommodityId, 0, NextPeriod(row.CommodityType)});
}

static ZVRR_CommodityList GetGoods(RequestContext& context, Player& player,
                                   const ZVR_CommodityListGet& request) {
    ZVRR_CommodityList answer{request._StoreType, {}};
    for (const auto& row : SelectCommodityAll()) {
        if (row.ServerId != context.request._ServerId || row.StoreType != request._StoreType || !IsOpen(row))
            continue;
        // A MaxBuy of 0 means no limit. Such goods are listed with a count of 0, and no entry is
        // made for them here.
        int count = row.MaxBuy > 0 ? BoughtOf(player, row)._Count : 0;
        if (row.MaxBuy > 0 && count >= row.MaxBuy) continue;
        answer._DataList.push_back(Good(row));
        answer._DataList.back()._BuyCount = count;
    }
    return answer;
}

// ---------------------------------------------------------------- buying

// Each receipt of the store counts once, whoever sends it. False: it was used before.
static bool UseReceipt(RequestContext& context, Player& player, const ZVR_CommodityPay& request) {
    // The key must begin with the id of the good and a dash: for good 12 "12-" fits, while "120-"
    // doesn't.
    const std::string key = request._PlatformDealKey.value_or("");
    if (!key.starts_with(std::to_string(request._CommodityId) + "-")) throw ServerError(kBadRequest);
    auto& file = context.store.File();
    if (file.Query("SELECT 1 FROM receipts WHERE receipt = ?", key).Next()) return false;
    file.Run("INSERT INTO receipts VALUES (?, ?)", key, player.Id);
    return true;
}

static ZVRR_CommodityPayReward Buy(RequestContext& context, Player& player, const ZVR_CommodityPay& request) {
    auto row = SelectCommodity(request._CommodityId, context.request._ServerId);
    if (!row) throw ServerError(kBadRequest);
    auto currency = EnumCurrencyType(row->CurrencyType);
    // Goods with AdBuy 1 need no receipt, and further down no item is taken for them. They do have
    // to pass the checks for opening time, stage and limit.
    bool paid = IsRealMoney(currency) && row->AdBuy != 1;
    // What was paid for is given, even when it is no longer sold; given once, the store only has to hear it.
    if (paid && !UseReceipt(context, player, request)) return {};
    Bought& bought = BoughtOf(player, *row);
    if (!paid &&
        (!IsOpen(*row) || !SuitsStage(player, *row) || (row->MaxBuy > 0 && bought._Count >= row->MaxBuy)))
        throw ServerError(kSoldOut);
    if (currency == EnumCurrencyType::GuildCoin &&
        Guilds(context.world).Own(player.Id)._Level < GuildLevelFor(*row))
        throw ServerError(kNotAllowed);
    // Purchases with real money count too, though the limit doesn't stop them.
    ++bought._Count;
    int reduced = DiscountNow(*row);
    // PayingItem gives 0 when there is no item to take. With Price 100 and a reduced price of 80
    // it costs 80; with 0 it costs 100.
    if (int item = PayingItem(currency, row->SpecialItemId); item && row->AdBuy != 1)
        TakeItem(player, item, reduced > 0 ? reduced : row->Price);

    RewardItems goods = REWARDS_5(row->ItemId, row->Quantity);
    goods.push_back({row->BonusItem, row->BonusQuantity});
    CountForTasks(context, player, EnumConditionType::ShopBuyTimes);
    // Give gets only what MailWhatHasNoRoom hands back.
    return Give(player, MailWhatHasNoRoom(context.world, player, ItemsOf(goods)));
}

// At the rate of the last stage that the player has won; halves go to the even neighbour.
static ZVRR_CommodityTransfer Exchange(Player& player, const ZVR_CommodityTransfer& request) {
    if (request._Quantity < 1) throw ServerError(kBadRequest);
    // A player who still stands at stage 1 has won nothing and gets the rate of stage 1.
    auto rate = SelectOffLineReward(std::max(player.Part<ZVRR_AccountAUTH>()._GameStage - 1, 1));
    if (!rate) throw ServerError(kServerFailed);
    // 5 balls at a rate of 0.5 make 2.5, so 2 gold; 7 make 3.5, so 4.
    double gold = std::nearbyint(double(request._Quantity) * double(rate->TransferScale));
    // Tested before the conversion, since int can't hold a larger number, and before anything is
    // taken from the player.
    if (gold > INT32_MAX) throw ServerError(kBadRequest);
    TakeItem(player, kDiamondBalls, request._Quantity);
    AddItem(player, kSoulGold, int(gold));
    return {int(gold)};
}

SERVER_OPERATIONS({ShopPacket::NetSysEvt::Commodity_List, GetGoods},
                  {ShopPacket::NetSysEvt::Commodity_Pay, Buy},
                  {ShopPacket::NetSysEvt::DiamondToGold, Exchange})

// ---------------------------------------------------------------- offers

static int Offer(Player& player, int serverId, int64_t OffersMade::*last,
                 bool (*suits)(const CommodityDataModel&)) {
    int64_t today = DateTime::Today().Ticks();
    // The day is noted before the search, so it is used up even when no good is found. A second
    // call on that day returns 0.
    if (std::exchange(player.Part<OffersMade>().*last, today) == today) return 0;
    // The first fitting row of the table wins. A good without a limit counts here as if its MaxBuy
    // were 1: once bought, it isn't offered again in its period.
    for (const auto& row : SelectCommodityAll())
        if (row.ServerId == serverId && row.StoreType == int(EnumStoreType::CashShop) && suits(row) &&
            SuitsStage(player, row) && IsOpen(row) && BoughtOf(player, row)._Count < std::max(row.MaxBuy, 1))
            return row.CommodityId;
    return 0;
}

// Keeps its day in _Present, apart from _Rare, so that neither offer uses up the other's turn.
int PresentOfTheDay(Player& player, int serverId) {
    return Offer(player, serverId, &OffersMade::_Present, [](const CommodityDataModel& row) {
        return IsRealMoney(EnumCurrencyType(row.CurrencyType)) &&
               EnumCommodityType(row.CommodityType) == EnumCommodityType::Daily;
    });
}

int PresentAfterDefeat(Player& player, int serverId) {
    return Offer(player, serverId, &OffersMade::_Rare, [](const CommodityDataModel& row) {
        return EnumCommodityType(row.CommodityType) == EnumCommodityType::BigGift;
    });
}
