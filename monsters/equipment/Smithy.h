// The smithy: all kinds of equipment, place by place, and how many the player has to spare. Pieces are to be
// made here one day; until then its screens say so.
#pragma once

#include "economy/items/CountChooser.h"
#include "framework/ui/RecycleScrollRect.h"
#include "monsters/equipment/EquipmentWidgets.h"
#include "shell/MessagePops.h"

class ScrollCell_EquipmentSelect : public ScrollCellBase {
    PANEL(ScrollCell_EquipmentSelect, ScrollCellBase, field(_piece), field(EquipCount), field(SelectObj))

public:
    void SetEquipSelSlot(const MonsterEquipDataModel& kind, int count);
    void SetSelected(bool selected) { SelectObj->SetActive(selected); }

private:
    Ref<Slot_SimpleEquipment> _piece;
    Ref<UIText> EquipCount;
    Ref<SceneObject> SelectObj;
};

class SmithyPage : public UIPageBase {
    PANEL(SmithyPage, UIPageBase, field(_places), field(MakeMenuList), field(Sel_WantMakeEq),
          field(WantMakeEqName), field(WantEqRank), field(GroupPropertyDatas), field(NoSelEqIcon),
          field(MakeBtn), action(OpenMakeEquipPop), action(ClosePage))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;

private:
    void ResetPage();
    void ShowPlace(Enum_EquipPlace place);
    void ShowSelected();
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OnKindClicked(ScrollCellBase& cell, MyButtonEventArgs e);
    void OpenMakeEquipPop();
    void ClosePage();

    std::vector<Ref<ZVToggle>> _places;  // from the weapon on
    Ref<KivoRecycleVerticalScrollRect> MakeMenuList;
    Ref<Slot_SimpleEquipment> Sel_WantMakeEq;
    Ref<UIText> WantMakeEqName, WantEqRank;
    Ref<Slot_EquipPropertyData> GroupPropertyDatas;
    Ref<SceneObject> NoSelEqIcon;
    Ref<UIButton> MakeBtn;
    std::vector<MonsterEquipDataModel> MenuListDatas;
    std::optional<MonsterEquipDataModel> SelData;
    int SaveOriMoneyCount = -1;  // the gold when the page was last filled
};

// What would be made, and how many.
class MakeEquipmentPop : public MessagePopBase {
    PANEL(MakeEquipmentPop, MessagePopBase, field(_piece), field(_textName), field(MakeCount), action(Close))

public:
    static Task<> Open(MonsterEquipDataModel kind);
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Ref<Slot_SimpleEquipment> _piece;
    Ref<UIText> _textName;
    Ref<CountChooser> MakeCount;
};

// Three pieces melt into a fourth, and a new one comes out of the fire.
class VFX_100068 : public Component {
    PANEL(VFX_100068, Component, field(Materials), field(Finial_Item))

public:
    Task<> SetDataToSlotAndStart(int MaterialEqID, int FinalEqID);

private:
    std::vector<Ref<Slot_SimpleEquipment>> Materials;
    Ref<Slot_SimpleEquipment> Finial_Item;
};

// A piece that has been made. A tap skips how that happens.
class MakeEqResultPage : public UIPageBase {
    PANEL(MakeEqResultPage, UIPageBase, field(Name), field(Rank), field(FinalEqGroup), field(FinalEq),
          field(MakeEqVFX), action(DoubleClickSkip))

public:
    // `closed` runs however the page is left.
    static Task<> Open(int materialEqID, int smithyEqID, Enum_EquipRank rank, Action0 closed);
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Routine ShowResult(int materialEqID, int smithyEqID);
    void DoubleClickSkip();
    void ClosePage();

    Ref<UIText> Name, Rank;
    Ref<SceneObject> FinalEqGroup;
    Ref<Slot_SimpleEquipment> FinalEq;
    Ref<VFX_100068> MakeEqVFX;
    Action0 AfterEvet;
    bool bCanSkip = false;
};
