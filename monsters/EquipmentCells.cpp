/*
 * Fills one list cell for a piece of equipment: the two public setters turn who wears it into
 * Show's three switches, and Show sets icon, level, marks and border.
 */
#include "monsters/EquipmentCells.h"

#include "economy/items/ItemWidgets.h"

void ScrollCell_Equipment::SetEquipSlot(const UserMonsterEquipDataModel& piece, bool bSelf, bool isWorn) {
    // When bSelf is set, isWorn no longer matters: the cell offers removal and is neither marked
    // as worn nor gray.
    Show(piece, isWorn && !bSelf, bSelf, isWorn && !bSelf);
}

void ScrollCell_Equipment::SetPackEquip(const UserMonsterEquipDataModel& piece) {
    Show(piece, piece.EquipMonsterSeqID > 0, false, false);
}

void ScrollCell_Equipment::Show(const UserMonsterEquipDataModel& piece, bool worn, bool removable,
                                bool gray) {
    ShowItemIcon(slot_image, piece.EquipID());
    EqLevel->SetText("+" + std::to_string(piece.Level));
    Equipping->SetActive(worn);
    RemoveGroup->SetActive(removable);
    GrayMask->SetActive(gray);
    SetBorder(piece.EquipRank());
}

// Unknown ranks look like the first.
void ScrollCell_Equipment::SetBorder(int rank) {
    bool known = rank >= 0 && rank < int(RankBorders.size());
    EquipBg->SetSprite(RankBorders.at(known ? size_t(rank) : 0));
}

COMPONENTS(ScrollCell_Equipment)
