// How lists show a piece of equipment.
#pragma once

#include "data/state/UserData.h"
#include "data/tables/Equipment.h"
#include "framework/Names.h"
#include "framework/ui/ScrollCellBase.h"

class ScrollCell_Equipment : public ScrollCellBase {
    PANEL(ScrollCell_Equipment, ScrollCellBase, field(EquipBg), field(EqLevel), field(Equipping),
          field(RemoveGroup), field(GrayMask), field(RankBorders))

public:
    // To be put on: `bSelf` when that monster wears it and can take it off, `isWorn` when another one does.
    void SetEquipSlot(const UserMonsterEquipDataModel& piece, bool bSelf, bool isWorn);
    void SetPackEquip(const UserMonsterEquipDataModel& piece);  // in the backpack

private:
    void Show(const UserMonsterEquipDataModel& piece, bool worn, bool removable, bool gray);
    void SetBorder(int rank);

    Ref<UIImage> EquipBg;
    Ref<UIText> EqLevel;
    Ref<SceneObject> Equipping, RemoveGroup, GrayMask;
    std::vector<std::shared_ptr<Sprite>> RankBorders;
};
