// A present for having won a certain stage, brought by a monster that has something to say. The player has it
// already. The message is [the row of the present].
#pragma once

#include "economy/items/ItemWidgets.h"
#include "shell/MessagePops.h"

struct BurstRewardDataModel;
struct ItemDataModel;

class BurstRewardUIPop : public MessagePopBase {
    PANEL(BurstRewardUIPop, MessagePopBase, field(_monsterModelImage), field(_slotItem), field(_textItemName),
          field(_textDescription), action(Confirm), action(ShowItem))

public:
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Task<> Confirm();
    void ShowItem();

    Ref<UIImage> _monsterModelImage;
    Ref<Slot_Item> _slotItem;
    Ref<UIText> _textItemName, _textDescription;
    std::shared_ptr<BurstRewardDataModel> _burstRewardData;
    std::shared_ptr<ItemDataModel> _itemData;
};
