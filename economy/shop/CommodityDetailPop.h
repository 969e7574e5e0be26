// One good: what it is made of, what each thing is for, its price, and the button that buys it.
#pragma once

#include "economy/items/ItemCells.h"
#include "economy/shop/CostPreview.h"
#include "economy/shop/Purchase.h"
#include "shell/MessagePops.h"

// The message is [store, currency, good].
class CommodityDetailPop : public MessagePopBase {
    PANEL(CommodityDetailPop, MessagePopBase, field(CommodityName), field(CommodityInfo), field(InfoTitle),
          field(GoodInfo), field(guildLevelThresholdText), field(BuyText), field(_itemList), field(ItemName),
          field(ValidDate), field(ItemContent), field(ownedCountText), field(costPreview),
          field(GiftPackProbability), field(watchAdIconImage), field(price), field(priceIcon),
          field(priceText), field(purchaseButton), action(Buy), action(OpenGoodRatePop), action(GoodsRenewed),
          action(Close))

public:
    // `bought` is called once it is the player's. Without a good the player hears that it is sold out.
    static Task<> Open(Good good, Action0 bought = {});
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    void SetPop();
    Task<> CheckGuild();
    void UpdatePrice();
    void Choose(int index);
    void SetGroundItemString(int itemId);
    Task<> Buy();
    void GoodsRenewed();
    void OpenGoodRatePop();

    Ref<UIText> CommodityName, CommodityInfo, InfoTitle, GoodInfo, guildLevelThresholdText, BuyText, ItemName,
        ValidDate, ItemContent, ownedCountText;
    std::vector<Ref<ScrollCell_ToggleItem>> _itemList;  // the contents, and last the bonus
    Ref<Slot_CostPreview> costPreview;
    Ref<SceneObject> GiftPackProbability, price;
    Ref<UIImage> watchAdIconImage, priceIcon;
    Ref<UIText> priceText;
    Ref<UIButton> purchaseButton;

    Good SelCommodityData;
    Action0 _bought;
    bool _isBuying = false;
    int PackageItemID = 0;  // the pack among the contents; 0: none
};

// What was bought, with a word of thanks: [title, content, "ItemList", items and their quantities].
class SuccessBuyUIPop : public MessagePopBase {
    PANEL(SuccessBuyUIPop, MessagePopBase, field(Text_Title), field(Text_Content), field(BuyItem),
          field(Text_Talk), field(Text_Talk1), action(ExitUI))

public:
    using Items = OrderedMap<int, int>;
    static Task<> Open(std::string title, std::string content, Items items);
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void ExitUI() { Close(); }

    Ref<UIText> Text_Title, Text_Content, Text_Talk, Text_Talk1;
    std::vector<Ref<Slot_Item>> BuyItem;
};
