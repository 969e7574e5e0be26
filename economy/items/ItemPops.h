// The popups that tell about items and change nothing: one item, a list of them, the price of something.
#pragma once

#include "framework/ui/RecycleScrollRect.h"
#include "net/records/Rewards.h"
#include "shell/MessagePops.h"

// What an item is. [item id, what runs after closing (may be none)]
class ItemShowPop : public MessagePopBase {
    PANEL(ItemShowPop, MessagePopBase, field(_imageItemIcon), field(_textItemName), field(_textContent),
          action(Close))

public:
    static void Open(int itemId);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Close() override { CloseThen(callback); }

private:
    Ref<UIImage> _imageItemIcon;
    Ref<UIText> _textItemName, _textContent;
    Action0 callback;
};

// Where an ItemBackpackController shows its items.
struct ItemBackpackView {
    Ref<UIText> TextTitle;
    Ref<RecycleScrollRect> ScrollRect;
};

// Lists items with their quantities, in any panel that has such a view. Places without a quantity are empty.
class ItemBackpackController : public ControllerBase {
public:
    ItemBackpackController(Ref<ZVBehaviour> host, ItemBackpackView view)
        : ControllerBase(std::move(host)), m_ItemView(std::move(view)) {}
    void SetItemDatas(const std::vector<int>& itemIDs, const std::vector<int>& itemQuantitys);
    void UpdatePage();

protected:
    void Initialize() override;

private:
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);

    ItemBackpackView m_ItemView;
    std::vector<ZVItemList> _items;
};

// What a reward holds. [item ids, quantities, title] as two vectors of int and a text; without a title the
// last one stays.
class ItemBackpackUIPop : public MessagePopBase {
    PANEL(ItemBackpackUIPop, MessagePopBase, field(TitleText), field(_scrollRect), action(Close))

public:
    static void Open(std::vector<int> itemIds, std::vector<int> quantitys, std::string title = {});
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    void ZVEnable() override { GetController<ItemBackpackController>()->UpdatePage(); }
    void Close() override;

private:
    Ref<UIText> TitleText;
    Ref<RecycleVerticalScrollRect> _scrollRect;
};

// What something costs and what the player has of it: [content, title, cost, owned, what runs when the player
// agrees]. Open it through GameApplication::OpenitemComsumeUIPop.
class ItemUIPop : public MessagePopBase {
    PANEL(ItemUIPop, MessagePopBase, field(_textTitle), field(_textContent), field(_User_Gem_Count_Text),
          field(_Comsume_Gem_Count_Text), action(ForwardEvent), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void ForwardEvent() { CloseThen(callback); }

    Ref<UIText> _textTitle, _textContent, _User_Gem_Count_Text, _Comsume_Gem_Count_Text;
    Action0 callback;
};
