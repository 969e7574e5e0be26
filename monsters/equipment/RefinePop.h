// Refines a piece that a monster wears, level by level. Each try costs spice and may fail.
#pragma once

#include "monsters/detail/GrowthPopBase.h"
#include "monsters/equipment/EquipmentWidgets.h"

class RefinePop : public GrowthPopBase {
    PANEL(RefinePop, GrowthPopBase, field(_icon), field(_textName), field(_textRank), field(_textNow),
          field(_textNext), field(_now), field(_next), field(_groupNext), field(_imageMaterial),
          field(_textMaterial), field(_textChance), field(_textTip), action(RefineEvent), action(Close))

public:
    static Task<> Open(EquipSystem::Piece piece);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    int GrowCaption() const override;
    bool CanGrow() const override { return _isPaid && !_isBusy; }
    void Close() override;

private:
    void SetPop();
    int64_t PowerGain(const UserMonsterDataModel& wearer, const MonsterEquipDataModel& next) const;
    Task<> RefineEvent();
    Task<> PlayResult(bool worked, int sequenceId);

    Ref<Slot_SimpleEquipment> _icon;
    Ref<UIText> _textName, _textRank, _textNow, _textNext, _textMaterial, _textChance, _textTip;
    Ref<Slot_EquipPropertyData> _now, _next;
    Ref<SceneObject> _groupNext;  // what is there only while it can become finer
    Ref<UIImage> _imageMaterial;
    EquipSystem::Piece ThisMonsterEqData;
    bool _isPaid = false;  // the player has what a try costs
    bool _isBusy = false;  // a try is under way, or its result is seen
};
