// A good that is offered by itself: a rare present, which asks before it goes for good, or today's.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "net/records/Shop.h"
#include "shell/MessagePops.h"

// The message is [BigGiftPopItem].
class BigGiftPop : public MessagePopBase {
    PANEL(BigGiftPop, MessagePopBase, field(_titleText), field(_contentText), field(_dialogText),
          field(_slotItems), field(_priceText), field(_oriPriceText), field(_watchAdIconImage),
          field(_buyButton), field(_buyButtonText), action(OnBuyCommodity), action(GoodsRenewed),
          action(OnClose))

public:
    enum GiftType { BIG_GIFT, DAILY_GIFT };
    struct BigGiftPopItem {
        std::shared_ptr<ZVCommodityList> Good;
        BigGiftPop::GiftType GiftType;
    };
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void ShowGood();
    void GoodsRenewed();
    void SetTextLanguage();
    void SetSlotItem();
    void SetTextPrice();
    Task<> OnBuyCommodity();
    void OnClose();

    Ref<UIText> _titleText, _contentText, _dialogText, _priceText, _oriPriceText, _buyButtonText;
    std::vector<Ref<Slot_Item>> _slotItems;
    Ref<UIImage> _watchAdIconImage;
    Ref<UIButton> _buyButton;
    BigGiftPopItem _itemToPop;
};
