// The suits of a class: their pieces, which of them a monster wears, and what a whole suit does.
#pragma once

#include "framework/ui/RecycleScrollRect.h"
#include "monsters/equipment/EquipmentWidgets.h"
#include "shell/MessagePops.h"

class ScrollCell_Suit : public ScrollCellBase {
    PANEL(ScrollCell_Suit, ScrollCellBase, field(Title), field(Effect), field(Count), field(SuitEqs),
          field(TitleActive), field(TitleNonActive), action(ShowSuitDetail))

public:
    void SetSuitSlot(const MonsterEquipSuitDataModel& suit, const std::vector<int>& wornIds);

private:
    void ShowSuitDetail();

    Ref<UIText> Title, Effect, Count;
    std::vector<Ref<Slot_SimpleEquipment>> SuitEqs;
    Color TitleActive, TitleNonActive;
    std::vector<int> SuitEquipIDs;
};

class SuitPop : public MessagePopBase {
    PANEL(SuitPop, MessagePopBase, field(list), field(_textNoClass), action(Close))

public:
    // By equipment ids, not those of the player's pieces.
    static Task<> Open(std::vector<int> wornIds, int arms);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    Ref<KivoRecycleVerticalScrollRect> list;
    Ref<SceneObject> _textNoClass;  // what sprouts see, as suits are for classes
    std::vector<MonsterEquipSuitDataModel> AllSuitDatas;
    std::vector<int> EquipedIDs;
};
