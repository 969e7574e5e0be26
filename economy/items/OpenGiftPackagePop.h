// All gift packs that the player has, to open many of a kind at once. It closes when none is left.
#pragma once

#include "economy/items/CountChooser.h"
#include "economy/items/UseItems.h"
#include "framework/ui/RecycleScrollRect.h"

class OpenGiftPackagePop : public MessagePopBase {
    PANEL(OpenGiftPackagePop, MessagePopBase, field(_Allcount), field(_scrollRectItem), action(OpenGiftPack),
          action(ExitPop))

protected:
    void Initialize() override;
    void OnStart() override;
    void Close() override { ExitPop(); }

private:
    void ExitPop() { CloseThen({}); }
    void SetPop();
    void Select(int index);
    void OpenGiftPack();
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void Choose(ScrollCellBase&, MyButtonEventArgs e) { Select(e.index); }

    Ref<CountChooser> _Allcount;
    Ref<RecycleVerticalScrollRect> _scrollRectItem;
    std::vector<ItemStack> _itemData;
    int selectindex = 0;
};
