// What a gift pack may hold, and how likely each thing is. [item id of the pack]
#pragma once

#include "data/tables/Shop.h"
#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"

class GoodRatePop : public MessagePopBase {
    PANEL(GoodRatePop, MessagePopBase, field(GoodRateList), field(Goodrate), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override { GoodRateList->DataSetEvent.Add(this, &GoodRatePop::FillCell); }

private:
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);

    Ref<RecycleVerticalScrollRect> GoodRateList;
    Ref<UIText> Goodrate;  // the sum of the chances
    std::vector<GiftPackProbabilityDataModel> list;
};

class ScrollCell_GoodRate : public ScrollCellBase {
    PANEL(ScrollCell_GoodRate, ScrollCellBase, field(ItemCount), field(ItemProbability))

public:
    void SetScrollCell(const GiftPackProbabilityDataModel& content);

protected:
    void OnClicked() override;

private:
    Ref<UIText> ItemCount, ItemProbability;
    int _itemId = 0;
};
