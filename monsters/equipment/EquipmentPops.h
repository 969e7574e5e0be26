// A piece of equipment with all that it does, and the choice of what a monster wears at a place.
#pragma once

#include "framework/ui/RecycleScrollRect.h"
#include "monsters/EquipmentCells.h"
#include "monsters/equipment/EquipmentWidgets.h"
#include "shell/MessagePops.h"

// Shows a piece: "Refine" for one that a monster wears, which can be refined and changed, or "Info".
class EquipmentConfirmPop : public MessagePopBase {
    PANEL(EquipmentConfirmPop, MessagePopBase, field(_icon), field(_textName), field(_textRank),
          field(_textArms), field(_imageArms), field(PropertyDatas), field(MaxPropertyDatas),
          field(_groupMax), field(_groupRefine), field(_groupInfo), field(Equipping), field(_buttonRefine),
          field(_textRefine), action(OpenRefinePop), action(OpenChangeEquipPop), action(Close))

public:
    static constexpr int kMaxRefineLevel = 9;
    static Task<> Open(std::string mode, EquipSystem::Piece piece);
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

private:
    void ShowPiece();
    void OpenRefinePop();
    void OpenChangeEquipPop();

    Ref<Slot_SimpleEquipment> _icon;
    Ref<UIText> _textName, _textRank, _textArms, _textRefine;
    Ref<UIImage> _imageArms;
    Ref<Slot_EquipPropertyData> PropertyDatas, MaxPropertyDatas;  // as it is, and at its highest level
    Ref<SceneObject> _groupMax, _groupRefine, _groupInfo;
    Ref<SceneObject> Equipping;  // somebody wears it
    Ref<UIButton> _buttonRefine;
    std::string SelGroup;
    EquipSystem::Piece OwnMonsterEqData;
};

// What a monster could wear at a place; a tap puts it on, or takes off what it wears.
class ChangeEquipmentPop : public MessagePopBase {
    PANEL(ChangeEquipmentPop, MessagePopBase, field(EquipList), field(EmptySet), action(Close))

public:
    static Task<> Open(Enum_EquipPlace place, int monsterSeqID, int arms);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OnPieceClicked(ScrollCellBase& cell, MyButtonEventArgs e);

    Ref<KivoRecycleVerticalScrollRect> EquipList;
    Ref<UIText> EmptySet;
    std::vector<EquipSystem::Piece> MonsterEqList;
    int SelfMonsSeqID = 0;
};

// How players tell ranks apart.
std::string EquipRankName(int rank);
Color EquipRankColor(int rank);
