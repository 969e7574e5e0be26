/*
 * Fills one cell of a shop's list from a ZVCommodityList. SetGood is the way in: it sets pictures
 * and name, hands over to SetPrice and SetBuyCount, then works out _period, which SetTimeLeft
 * reads each minute to show how long the present period still lasts.
 */
#include "economy/shop/ScrollCell_Good.h"

#include "data/MonsterKeys.h"
#include "economy/items/ItemWidgets.h"
#include "engine/core/Number.h"
#include "shell/GameSetting.h"

// How the goods of a shop's pages are renewed (_GiftPackType).
enum Period { kBonus = 2, kDaily, kWeekly, kMonthly };

void ScrollCell_Good::SetGood(const ZVCommodityList& good) {
    ShowPicture(slot_image, good._IconId);
    EqFrame->SetActive(good._FrameId.ends_with("_EqptBorder"));
    if (EqFrame->IsActive()) ShowPicture(EqFrame, good._FrameId);
    int arms = TryParse<int32_t>(good._ArmsId).value_or(0);
    monsterArmsIconImage->SetActive(arms > 0);
    if (arms > 0) ShowPicture(monsterArmsIconImage, ClassIconKey(arms));
    GoodName->SetText(DataText("COMMODITY_NAME_", good._CommodityId));
    SetPrice(good);
    SetBuyCount(good._BuyCount, good._MaxBuy);

    auto type = EnumCommodityType(good._CommodityType);
    // A renewed bonus takes its period from its commodity type, which is one above the number in
    // Period: a _CommodityType of 4 gives 3, kDaily. For other goods _GiftPackType is the period
    // itself.
    bool renewedBonus = good._GiftPackType == kBonus && type >= EnumCommodityType::Daily &&
                        type <= EnumCommodityType::Monthly;
    _period = renewedBonus ? good._CommodityType - 1 : good._GiftPackType;
    bool renewed = _period >= kDaily && _period <= kMonthly;
    TimeLeft->SetActive(renewed);
    TimeLeft->SetColor(renewedBonus ? color2 : color1);
    constexpr float kMinute = 60;
    // Comes first because SetGood can run again on the same cell: an old timer would otherwise go
    // on for a good that isn't renewed.
    CancelRepeat(&ScrollCell_Good::SetTimeLeft);
    if (renewed) Repeat(this, &ScrollCell_Good::SetTimeLeft, 0, kMinute);
}

void ScrollCell_Good::SetPrice(const ZVCommodityList& good) {
    bool money = IsRealMoney(EnumCurrencyType(good._CurrencyType)), reduced = good._DiscountPrice > 0;
    DiscountPic->SetActive(reduced);
    GoodOriPrice->SetActive(reduced);
    GoodOriPrice->SetText(money ? MoneyText(good._Price) : std::to_string(good._Price));
    GoodPrice->SetText(money ? MoneyText(PriceOf(good)) : std::to_string(PriceOf(good)));
    watchAdCurrencyIconImage->SetActive(AsksToWatch(good));
    image_Currency->SetActive(!money);
    if (!money) ShowItemIcon(image_Currency, PayingItemOf(good));
    GoodPrice->SetColor(!money && OwnedToPay(good) < PriceOf(good) ? shortColor : priceColor);
}

void ScrollCell_Good::SetBuyCount(int BuyCount, int MaxCount) {
    constexpr int kLeft = 613;
    std::string left = Format("{0}/{1}", MaxCount - BuyCount, MaxCount);
    // Without a limit (MaxCount below 1) the text is blank; with 2 of 5 bought it shows 3/5.
    GoodBuyTimes->SetText(MaxCount < 1 ? "" : Format(Text(kLeft), left));
}

// By the game's clock, with which the shop renews its goods.
void ScrollCell_Good::SetTimeLeft() {
    constexpr int kHoursLeft = 2459, kDaysLeft = 2460;
    DateTime now = GameSetting::CurrentTime(), today = now.Date();
    // The end is the next midnight, Monday or first of the month. With Sunday as 0, Wednesday is
    // 3: (3 + 6) % 7 = 2 days since Monday, so 5 remain. December gives year + 1 and month 12 % 12
    // + 1 = 1.
    DateTime end = _period == kDaily ? today + TimeSpan::FromDays(1)
                   : _period == kWeekly
                       ? today + TimeSpan::FromDays(7 - (today.DayOfWeek() + 6) % 7)
                       : DateTime(today.Year() + today.Month() / 12, today.Month() % 12 + 1, 1);
    TimeSpan left = end - now;
    TimeLeft->SetText(_period == kDaily ? Format(Text(kHoursLeft), left.Hours(), left.Minutes())
                                        : Format(Text(kDaysLeft), left.Days(), left.Hours(), left.Minutes()));
}

COMPONENTS(ScrollCell_Good)
